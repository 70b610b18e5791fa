#pragma once

#include "educational/maths/numbers/identify_numbers.h"

namespace lumo::Educational::Maths {

// A stroke of a number's figure.
class ItemNumberDrag : public DraggableItemBase {
  FIELDS(DraggableItemBase, SR_TargetRenderer)
  Ref<SpriteRenderer> SR_TargetRenderer;  // its outline in the figure
  bool IsTargetHighlighted = false;

  void TakePicture(Color color);  // of its outline
  void SetTargetHighlighted(bool on);
  float RestingScale() const;  // small enough for its place beside the others
};

// The number falls into its strokes: put it together again. Its figure is the template "NumberFigure7" for a seven.
class Game_ReassembleTheNumbers : public MathGames_MiniGameBase {
  FIELDS(MathGames_MiniGameBase, TR_NumberSpawnLocation, arrayPartsPanelLocations, arrayPartsPanelLocations_Long,
         arrayAvailableColors)
  std::optional<Move> NextMove() const override;

 private:
  Routine IntroSequence() override;
  Routine FinishSequence();
  void WakeUp();
  void MakeFigure();
  void OnDragStart(const DragItem& piece) override { piece->ScaleUp(); }
  void OnDrag(const DragItem& piece) override;
  void OnDragEnd(const DragItem& piece) override;

  Ref<Transform> TR_NumberSpawnLocation;
  std::vector<Ref<Transform>> arrayPartsPanelLocations, arrayPartsPanelLocations_Long;
  std::vector<Color> arrayAvailableColors;
  Ref<SceneObject> _figure;
  std::vector<Ref<ItemNumberDrag>> _pieces;
};

}  // namespace lumo::Educational::Maths
