#pragma once

#include "educational/framework/tap_game.h"

// A dotted line runs across the shape on each card; on one of them through its middle.
namespace lumo::Educational::Shapes::Fractions {

class Item_Card : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _dottedLineMask, _minOffset, _maxOffset)
  void SetData(const TapItemBaseParameters& parameters) override;

 private:
  void SetDottedLineLocation();
  Ref<SpriteMask> _dottedLineMask;
  float _minOffset = 0.75f, _maxOffset = 1;  // of a wrong line, to either side
};

struct MirroredShape {
  Ref<Sprite> Body, Stroke;
  RECORD(Body, Stroke)
};

class Game_Equals : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _lumoAnimator, _shapes, _colors, _questionSprite)

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;

  Ref<LumoAnimator> _lumoAnimator;
  std::vector<MirroredShape> _shapes;  // each round takes one of each out
  std::vector<ColorsSharedData> _colors;
  Ref<Sprite> _questionSprite;
};

}  // namespace lumo::Educational::Shapes::Fractions
