#pragma once

#include "educational/framework/count_and_answer.h"
#include "educational/shapes/flat/shape_kinds.h"

namespace lumo::Educational::Shapes::Flat {

// A counted shape stays a little larger; those of other kinds shrink away.
class ItemCountableShape : public CountableObject {
  FIELDS(CountableObject, _shapeObject, FlyUpSound, CountingShapesSpawnTime, IncorrectShapeHideTime, FlyUpTime)
  void OnWake() override { _startScale = _shapeObject->transform->LocalScale(); }
  void SetData(const ShapePropertiesData& shape);
  const std::string& GetID() const { return _shapeObject->_shapeID; }

  bool PlayBumpAnimation(float scale, float duration) override;
  void FlyIn() override;
  void FlyAway() override;
  void StepAside() override;
  void Dim(bool) override {}
  Ref<Transform> Picture() const override { return _shapeObject->transform; }
  void MoveToPosition(Vec3 point, float time) override;

 private:
  Ref<ShapeObject> _shapeObject;
  Vec3 _startScale;
  std::string FlyUpSound = "fx_swoosh1";
  float CountingShapesSpawnTime = 1, IncorrectShapeHideTime = 0.4f, FlyUpTime = 0.5f;
};

// How many triangles are there among the shapes?
class Game_CountShapes : public CountInCrowdGame {
  FIELDS(CountInCrowdGame, _shapeObjectHelper, _questionPrefix, CountingShapeSpawnSound)
  void Activate(const StartData& startData) override;

 private:
  Round DealRound() override;
  Routine LetQuestionSinkIn(std::string line) override;
  void TouchOther(const Ref<CountableObject>& other) override;

  Ref<ShapeObjectHelper> _shapeObjectHelper;
  std::string _questionPrefix, CountingShapeSpawnSound = "fx_swoosh1";
  std::vector<std::string> _arraySymbolsToPlay, _arrayOptionalSymbols;
};

}  // namespace lumo::Educational::Shapes::Flat
