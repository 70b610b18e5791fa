#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/framework/tap_game.h"
#include "engine/puppet/puppet.h"

// A dotted line runs across the shape on each card; on one of them through its middle, and two friends share that one.
namespace lumo::Educational::Shapes::Fractions {

class Item_Card : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _dottedLineMask, _minOffset, _maxOffset, _halves, _normalBackgroundSprite)
  void SetData(const TapItemBaseParameters& parameters) override;
  void ShareWith(const std::vector<Ref<Puppet>>& friends);

 private:
  void SetNormal();
  void SetDottedLineLocation();
  void ShowWhole(bool isWhole);
  Ref<SpriteMask> _dottedLineMask;
  Ref<Sprite> _normalBackgroundSprite;       // in rounds that give it no other; none keeps the last one
  float _minOffset = 0.75f, _maxOffset = 1;  // of a wrong line, to either side
  std::vector<Ref<Transform>> _halves;       // each with the picture and its stroke, half hidden
};

struct MirroredShape {
  Ref<Sprite> Body, Stroke;
  RECORD(Body, Stroke)
};

class Game_Equals : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _lumoAnimator, _shapes, _colors, _questionSprite, _friends)

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;

  Ref<LumoAnimator> _lumoAnimator;
  std::vector<MirroredShape> _shapes;  // each round takes one of each out
  std::vector<ColorsSharedData> _colors;
  Ref<Sprite> _questionSprite;
  std::vector<Ref<Puppet>> _friends;
  FairDraw<Ref<EducationalTapItemBase>> _rightCard;
};

}  // namespace lumo::Educational::Shapes::Fractions
