#pragma once

#include "educational/maths/classic/math_balloon.h"
#include "educational/shapes/flat/shape_kinds.h"

namespace lumo::Educational::Shapes::Flat {

// Template "ShapeBalloon". Its shape outlasts the pop.
class ItemShapeBalloon : public Maths::ItemMathBalloon {
  FIELDS(Maths::ItemMathBalloon, _shapeObject, _autoGenerateColor)
  void OnWake() override;
  void SetData(const ShapePropertiesData& data);
  void Spawn(float time, Ease ease) { Tween::Scale(this, 1, time).SetFrom(0.0f).SetEase(ease); }
  void PopRight(const Ref<Transform>& target);  // without a target the shape stays where it is
  void PopWrong(float time, float angle, Ease fallEase);
  void ResetShape(bool useAnim) { _shapeObject->Activate(false, useAnim, 0, false); }

 private:
  Ref<ShapeObject> _shapeObject;
  Vec3 _shapeStartingPosition, _shapeScale;
  bool _autoGenerateColor = false;  // else it is white
};

struct FindTheShapeTD {
  std::string BalloonSpawnSound = "fx_pop1", BalloonFlyAwaySound = "fx_swoosh1";
  float GameStartDelay = 0.3f, BalloonSpawnTime = 0.3f, BalloonSpawnDelay = 0.35f;
  float DelayBeforeRoundEnd = 0.3f, BalloonFlyAwayTime = 2, DelayAfterBalloonsFlewAway = 0.8f;
  float DelayAfterGoodJob = 0.3f, DelayAfterSuccessSounds = 1, DelayBeforeRestarting = 0.6f;
  Ease BalloonSpawnEase = Ease::InSine;
  RECORD(BalloonSpawnSound, BalloonFlyAwaySound, GameStartDelay, BalloonSpawnTime, BalloonSpawnDelay,
         DelayBeforeRoundEnd, BalloonFlyAwayTime, DelayAfterBalloonsFlewAway, DelayAfterGoodJob,
         DelayAfterSuccessSounds, DelayBeforeRestarting, BalloonSpawnEase)
};

struct PickSimilarShapesTD : FindTheShapeTD {
  FIELDS(FindTheShapeTD, ShapeFallTime, ShapeRotateMinimum, ShapeRotateMaximum, ShapeFallEase)
  float ShapeFallTime = 0.8f, ShapeRotateMinimum = -10, ShapeRotateMaximum = 10;
  Ease ShapeFallEase = Ease::InSine;
};

// The guide shows a shape: pop the balloon that carries one of its kind, or all that do.
class Game_FindTheShape : public Maths::BalloonPickGame {
  FIELDS(Maths::BalloonPickGame, _tweaker, _shapeObjectHelper, _correctAnswerMinInc, _correctAnswerMaxExc,
         _isDuplicateAnswers, _randomizeSymbol, _shouldChangePosition, _popAllBalloons, _things, _sentences)
  Game_FindTheShape() { _help.idle = Help::Idle::Each; }
  void Activate(const StartData& startData) override;

 private:
  Routine StartSequence();
  Routine RoundFinishedSequence() override;
  std::vector<std::string> DealRound();  // the last one is for the question
  void ClearTheSky();
  std::string WakeThing();
  bool IsAsked(const Ref<Maths::ItemMathBalloon>& balloon) const override;
  std::string AskedLine() const override { return SpokenName(_currentCorrectID); }
  void PopBalloon(const Ref<Maths::ItemMathBalloon>& balloon) override;
  void PlayQuestionAudio() override;
  bool MayRepeat() const;
  bool AsksAnew() const;

  PickSimilarShapesTD _tweaker;
  Ref<ShapeObjectHelper> _shapeObjectHelper;
  int _correctAnswerMinInc = 2, _correctAnswerMaxExc = 4;
  bool _isDuplicateAnswers = false;     // several balloons are right
  bool _randomizeSymbol = false;        // each round asks with another drawing of its kind
  bool _shouldChangePosition = false;   // popped shapes fly to the question
  bool _popAllBalloons = false;         // the wrong ones burst at the end, instead of flying away
  std::vector<Ref<Transform>> _things;  // in the landscape, each with the name of the shape that brings it
  std::vector<std::string> _sentences;  // "The tent is a triangle.", one for each thing, or none at all
  std::vector<Ref<ItemShapeBalloon>> _balloons;
  std::vector<std::string> _arraySymbolsToPlay, _arrayOptionalSymbols;
  std::string _currentCorrectID;
  bool _asksEveryRound = false;  // else the bubble stays until another kind is asked
};

}  // namespace lumo::Educational::Shapes::Flat
