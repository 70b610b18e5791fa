#pragma once

#include "educational/counting/counting_drag_game.h"
#include "engine/puppet/puppet.h"

// Count forward on the wagons of a train, count backwards on a line of flags: a row of numbers is begun, and the child
// drags the three that go on with it to their places.
namespace lumo::Educational::Counting {

struct CountOnTD {
  float DelayBeforeRoundStart = 0.3f, AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.4f, DelayBeforeRoundEnd = 0.3f;
  Ease AnswerSpawnEase = Ease::InSine;
  Ref<AudioClip> AnswerSpawnSound, DragSound;
  RECORD(DelayBeforeRoundStart, AnswerSpawnTime, DelayAfterAnswerSpawn, DelayBeforeRoundEnd, AnswerSpawnEase,
         AnswerSpawnSound, DragSound)
};

class CountOnBase : public CountingGamesDraggingBase {
  FIELDS(CountingGamesDraggingBase, _draggableAnswersList)
  void Activate(const StartData& startData) override;

 protected:
  virtual const CountOnTD& Timings() const = 0;
  void Init() override;
  // The places take `first`, `first + step` ..., the plates the same numbers in any order.
  void DealPlates(std::vector<Place> places, int first, int step);
  Routine SpawnPlates();
  Routine AskQuestion();
  void SendOff(const Draggable& plate, const Ref<Transform>& spot, float flightTime, Callback<> landed);

  std::vector<Ref<ItemAnswerDraggable>> _draggableAnswersList;
  int _start = 0;  // the first number of the round
};

class ItemFlagPlace : public GrowingPlace {
  FIELDS(GrowingPlace, _contentRenderer, _flagText)
  Ref<SpriteRenderer> _contentRenderer;
  Ref<Label> _flagText;

  void Init() { _zRotation = transform->LocalAngles().z; }
  void Spawn(float time, Ease ease);
  void Hide(float time, Ease ease);
  void SetCorrectAnswer(Color col, const std::string& number);
  void ResetFlag();

 private:
  void StartShakingFlag();
  float _zRotation = 0;
};

struct CountBackwardsTD : CountOnTD {
  FIELDS(CountOnTD, FlagSpawnTime, DelayAfterSingleFlagSpawn, DelayAfterAllFlagsSpawn, DelayAfterAllAnswersSpawn,
         FlagHideTime, DelayAfterSingleFlagHide, FlagMoveTime, FlagSpawnEase, FlagHideEase, FlagSpawnSound,
         FlagHideSound, CorrectSound)
  float FlagSpawnTime = 0.4f, DelayAfterSingleFlagSpawn = 0.4f, DelayAfterAllFlagsSpawn = 0.3f;
  float DelayAfterAllAnswersSpawn = 0.1f, FlagHideTime = 0.4f, DelayAfterSingleFlagHide = 0.4f, FlagMoveTime = 0.5f;
  Ease FlagSpawnEase = Ease::InSine, FlagHideEase = Ease::InSine;
  Ref<AudioClip> FlagSpawnSound, FlagHideSound, CorrectSound;
};

class Game_CountBackwards : public CountOnBase {
  FIELDS(CountOnBase, _tweaker, _flagPlaceList, _floatingRope, _rockets)

 private:
  const CountOnTD& Timings() const override { return _tweaker; }
  void Init() override;
  void PrepareRound() override;
  Routine RoundStartSequence() override;
  void TakeDraggableToCorrectPosition(Draggable plate, Place place) override;
  Routine RoundEndSequence() override;
  void CheckForGameCompletion() override;

  CountBackwardsTD _tweaker;
  std::vector<Ref<ItemFlagPlace>> _flagPlaceList;  // the highest number first
  Ref<FloatingRope> _floatingRope;                 // they hang on it
  std::vector<Ref<ItemParticleSystem>> _rockets;   // burst as their flags are counted
};

class ItemWagon : public GrowingPlace {
  FIELDS(GrowingPlace, _correctPlaceholderGO, _wagonGO, _wagonText, _passenger)
  Ref<SceneObject> _correctPlaceholderGO;  // the empty slot
  Ref<SceneObject> _wagonGO;               // what bobs on the wheels
  Ref<Label> _wagonText;
  Ref<Puppet> _passenger;

  void Init();
  void SetFirstWagon(const std::string& number);
  void FloatWagon(float time, Ease ease);
  void StopFloating(float time);
  void ActivateContent(bool activate) { _correctPlaceholderGO->SetActive(activate); }
  void Reset();
  void Invite(const std::string& kind);
  void Board();  // the number is right

 private:
  float _defWagonPos = 0, _seat = 0;
};

// It comes from the right and leaves to the left.
class ItemTrain : public Component {
  FIELDS(Component, _wagonList, _wheelListTR, _smokeParticle, _passengers)
  std::vector<Ref<ItemWagon>> _wagonList;

  void Init();
  void GoOffScene();
  void InvitePassengers();  // the first is aboard, as its number is given
  void BeforeMovingTrain(float wagonFloatTime, Ease wagonFloatEase, float wheelRotationTime, Ease wheelRotationEase);
  void EnterScene(float time, Ease easing);
  void ExitScene(float time, Ease easing);

 private:
  void AnimateTrain(Vec3 pos, float time, Ease easing, Callback<> AfterAnimationDoneEvent);
  void RotateWheels(float rotationTime, Ease ease);
  void StopWheels(float rotationTime);
  void Halt(float time);
  std::vector<Ref<Transform>> _wheelListTR;
  Ref<ItemParticleSystem> _smokeParticle;
  std::vector<std::string> _passengers;
  Vec3 _defPos;
};

struct CountForwardsTD : CountOnTD {
  FIELDS(CountOnTD, WagonSingleFloatTime, WheelSingleRotationTime, TrainMoveTime, DelayAfterTrainMove,
         WagonSingleFloatTimeLeaving, WheelSingleRotationTimeLeaving, DelayBeforeTrainLeave, TrainLeaveTime,
         DelayAfterTrainLeave, WagonSingleFloatEase, WheelSIngleRotationEase, TrainMoveEase,
         WagonSingleFloatEaseLeaving, WheelSIngleRotationEaseLeaving, TrainEaseLeaving, TrainMoveSound,
         BeforeTrainLeaveSound, TrainLeaveSound)
  float WagonSingleFloatTime = 0.25f, WheelSingleRotationTime = 0.5f, TrainMoveTime = 2.3f, DelayAfterTrainMove = 2.5f;
  float WagonSingleFloatTimeLeaving = 0.25f, WheelSingleRotationTimeLeaving = 0.5f, DelayBeforeTrainLeave = 0.3f;
  float TrainLeaveTime = 2.3f, DelayAfterTrainLeave = 2.5f;
  Ease WagonSingleFloatEase = Ease::InCirc, WheelSIngleRotationEase = Ease::Linear, TrainMoveEase = Ease::InOutSine;
  Ease WagonSingleFloatEaseLeaving = Ease::InCirc, WheelSIngleRotationEaseLeaving = Ease::Linear;
  Ease TrainEaseLeaving = Ease::InOutSine;
  Ref<AudioClip> TrainMoveSound, BeforeTrainLeaveSound, TrainLeaveSound;
};

class Game_CountForward : public CountOnBase {
  FIELDS(CountOnBase, _tweaker, _itemTrain)

 private:
  const CountOnTD& Timings() const override { return _tweaker; }
  void Init() override;
  void PrepareRound() override;
  Routine RoundStartSequence() override;
  void TakeDraggableToCorrectPosition(Draggable plate, Place place) override;
  Routine RoundEndSequence() override;
  Routine Leave();
  Routine Chug(Ref<AudioClip> sound, float seconds);

  CountForwardsTD _tweaker;
  Ref<ItemTrain> _itemTrain;
};

}  // namespace lumo::Educational::Counting
