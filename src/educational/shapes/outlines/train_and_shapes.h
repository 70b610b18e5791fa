#pragma once

#include "educational/framework/tap_game.h"

namespace lumo::Educational::Shapes::Outlines {

// Tapped rightly, it leaves a mere picture of itself in its place.
class TapShape : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase)
  Ref<SceneObject> InstantiatedShape;  // until the game takes it

  void SetCorrect(bool doesScale = true) override;
};

struct TwoDimensionalTranAndShapesTD {
  float SGDelay = 0, SGShapeAnimationTime = 0, SGShapeAnimationDelay = 0;
  float RFDelayAfterAnswer = 0, RFShapeToTrainAnimationTime = 0;
  Ref<AudioClip> SGShapeAnimationSound, RFSuccessSound;
  RECORD(SGDelay, SGShapeAnimationTime, SGShapeAnimationSound, SGShapeAnimationDelay, RFDelayAfterAnswer,
         RFShapeToTrainAnimationTime, RFSuccessSound)
};

// The guide asks for a shape; found, it takes the next seat of the train.
class Game_TrainAndShapes : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker, _colorDataList, _shapeDataList, _avaliableEmojisList,
         _avaliableTransformsList, _train)
  struct ShapeData {
    Ref<AudioClip> ShapeSound;
    Ref<Sprite> ShapeSprite;
    RECORD(ShapeSound, ShapeSprite)
  };

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void Deal();
  void Ask(const ShapeData& shape);
  void Seat(const Ref<SceneObject>& passenger);
  Routine Leave();

  TwoDimensionalTranAndShapesTD _tweaker;
  Ref<ColorDataContainer> _colorDataList;
  std::vector<ShapeData> _shapeDataList;
  std::vector<Ref<Sprite>> _avaliableEmojisList;         // what the shapes lie on
  std::vector<Ref<Transform>> _avaliableTransformsList;  // the seats, in the order in which they are taken
  Ref<Animator> _train;                                  // with the states "leave" and "arrive"
  std::vector<Ref<SceneObject>> _instantiatedShapes;     // all passengers so far
};

}  // namespace lumo::Educational::Shapes::Outlines
