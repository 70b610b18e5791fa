#pragma once

#include "educational/framework/start_data.h"

namespace lumo::Educational::Shapes {

// Hands out shapes and pairs of colours, none a second time before all have come.
class ShapeContentGenerator : public GameContentBaseSO {
  FIELDS(GameContentBaseSO, ResultItemCount, _colorsDataList, _shapeDataList)
  int ResultItemCount = 1;  // picks of one call; the first is its content
  ShapeData RandShapeData;  // picked last
  ColorsSharedData RandColorData;
  Ref<ColorDataContainer> _colorsDataList;
  std::vector<ShapeData> _shapeDataList;

  void Init() override;  // a game starts: all may come again
  GameData GenerateContent() override;

 private:
  std::vector<ShapeData> _unusedShapes;
  std::vector<ColorsSharedData> _unusedColors;
};

}  // namespace lumo::Educational::Shapes
