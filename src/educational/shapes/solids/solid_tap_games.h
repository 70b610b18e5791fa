#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/framework/tap_game.h"
#include "engine/puppet/puppet.h"

// Games in which the child taps a solid shape.
namespace lumo::Educational::Shapes::Solids {

struct ThreeDimensionalSphereTD {
  Ref<AudioClip> SGShapeAnimationSound, RFSuccessSound;
  float SGShapeAnimationTime = 0, SGShapeAnimationDelay = 0, RFDelayAfterAnswer = 0;
  RECORD(SGShapeAnimationSound, SGShapeAnimationTime, SGShapeAnimationDelay, RFSuccessSound, RFDelayAfterAnswer)
};

// One sphere stands among other solids, which all have a second colour.
class Game_Sphere : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker, _availableSprites, _colorDataList, _correctSprite, _questionSprite, _balls)

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) override;
  void Deal();
  Routine Bowl(Ref<EducationalTapItemBase> sphere);

  ThreeDimensionalSphereTD _tweaker;
  std::vector<Ref<Sprite>> _availableSprites;
  Ref<ColorDataContainer> _colorDataList;  // two for each round
  Ref<Sprite> _correctSprite, _questionSprite;
  Ref<Keepsakes> _balls;  // each sphere that is found becomes one
};

struct ThreeDimensionalShapesInLifeTD {
  Ref<AudioClip> SGShapeAnimationSound, RFSuccessSound;
  float SGDelay = 0, SGShapeAnimationDuration = 0, SGShapeAnimationDelay = 0, RFDelayAfterAnswer = 0;
  RECORD(SGDelay, SGShapeAnimationDuration, SGShapeAnimationSound, SGShapeAnimationDelay, RFDelayAfterAnswer,
         RFSuccessSound)
};

// A thing from real life, the solid whose shape it has, and who plays with it once it is found.
struct ShapesData {
  Ref<EducationalTapItemBase> ItemShape;
  Ref<Puppet> Guest;
  Ref<Sprite> ShapeInGame, ShapeInQuestion;
  Ref<AudioClip> Question, Sound;  // the latter is the thing's own
  std::string Sentence;            // "The ball is a sphere."
  RECORD(ItemShape, Guest, ShapeInGame, ShapeInQuestion, Question, Sound, Sentence)
};

// The guide thinks of a solid; the child finds the thing that has its shape, which then goes to a guest of the party.
class Game_ShapesInLife : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker, _shapeDataList, _spriteNotToUse)
  void Activate(const StartData& startData) override;

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void ShowDecoration();
  void WelcomeGuest(const ShapesData& thing);

  ThreeDimensionalShapesInLifeTD _tweaker;
  std::vector<ShapesData> _shapeDataList;  // those not yet asked for
  std::vector<Ref<SpriteRenderer>> _spriteNotToUse;
  ShapesData _asked;
  std::vector<Ref<Puppet>> _guests;
};

}  // namespace lumo::Educational::Shapes::Solids
