/*
 * Draws random shapes and colours, each from its own pool that refills once empty.
 */
#include "educational/shapes/sizes/newer/shape_content_generator.h"

#include "framework/ui/utils.h"

namespace lumo::Educational::Shapes {

REGISTER_TYPE(ShapeContentGenerator)

template <class T>
static T Draw(std::vector<T>& unused, const std::vector<T>& pool) {
  // The last element before a refill may come again right after it.
  if (unused.empty()) unused = pool;
  return Utils::GetRandomElementAndRemove(unused);
}

void ShapeContentGenerator::Init() {
  _unusedShapes.clear();
  _unusedColors.clear();
}

GameData ShapeContentGenerator::GenerateContent() {
  GameData first;
  // With a ResultItemCount of 3, the second and third picks still use up shapes and colours.
  for (int i = 0; i < ResultItemCount; ++i) {
    RandShapeData = Draw(_unusedShapes, _shapeDataList);
    RandColorData = Draw(_unusedColors, _colorsDataList->ColorsDatasList);
    if (i == 0) first.MainData.MainSprite = RandShapeData.ShapeImage;
  }
  return first;
}

}  // namespace lumo::Educational::Shapes
