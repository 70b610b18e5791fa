#include "educational/counting/count_on.h"

#include "educational/framework/items/round_story.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_CountBackwards)
REGISTER_TYPE(Game_CountForward)
REGISTER_TYPE(ItemFlagPlace)
REGISTER_TYPE(ItemTrain)
REGISTER_TYPE(ItemWagon)

// ---- the rules

void CountOnBase::Activate(const StartData& startData) {
  _roundsToPlay = ReadStartData(startData).RoundCount;
  _dragSound = Timings().DragSound->name;
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void CountOnBase::Init() {
  for (auto& plate : _draggableAnswersList) {
    plate->SetCanDrag(false);
    plate->Init();
    AddListeners(plate);
  }
}

void CountOnBase::DealPlates(std::vector<Place> places, int first, int step) {
  _placesBaseList = places;
  for (int i = 0; auto& place : places) place->SetID(std::to_string(first + step * i++));
  _draggableBaseList.clear();
  for (auto& plate : _draggableAnswersList) {
    plate->SetID(Utils::GetRandomElementAndRemove(places)->GetID());
    plate->SetText(plate->GetID());
    _draggableBaseList.push_back(plate);
  }
}

Routine CountOnBase::SpawnPlates() {
  const CountOnTD& td = Timings();
  for (auto& plate : _draggableAnswersList) {
    plate->Spawn(1, td.AnswerSpawnTime, td.AnswerSpawnEase);
    Sounds::Play(td.AnswerSpawnSound);
    co_await Seconds(td.DelayAfterAnswerSpawn);
  }
}

Routine CountOnBase::AskQuestion() {
  co_await Sounds::Say(gameIntroductionAudio());
  for (auto& plate : _draggableAnswersList) plate->SetCanDrag(true);
  SetRoundOpen(true);
}

void CountOnBase::SendOff(const Draggable& plate, const Ref<Transform>& spot, float flightTime, Callback<> landed) {
  plate->transform->SetParent(spot);
  plate->SetSortingAfterTime(flightTime, CountingDraggableBase::kAtRest);
  Tween::MoveLocal(plate, {}, flightTime).OnComplete(this, [=, this] {
    landed();
    CheckForRoundCompletion();
    CorrectlyPlacedDraggableAction(plate);
    PlayParticle(plate->transform);
    CorrectAction();
  });
}

// ---- backwards

constexpr int kGivenFlags = 2;

void Game_CountBackwards::Init() {
  CountOnBase::Init();
  for (auto& flag : _flagPlaceList) flag->Init();
  _floatingRope->Init();
  _floatingRope->StartFLoat();
}

void Game_CountBackwards::PrepareRound() {
  CountOnBase::PrepareRound();
  int lowestStart = _minimumAnswerValue + static_cast<int>(_flagPlaceList.size()) - 1;
  _start = Random::Range(lowestStart, _maximumAnswerValue + 1);
  std::vector<std::string> colors = _answerTextColorsList;
  for (int i = 0; i < kGivenFlags; ++i) {
    Color color;
    Color::TryParse(Utils::GetRandomElementAndRemove(colors), color);
    _flagPlaceList.at(i)->SetCorrectAnswer(color, std::to_string(_start - i));
    _flagPlaceList.at(i)->EnableCollider(false);
  }
  DealPlates({_flagPlaceList.begin() + kGivenFlags, _flagPlaceList.end()}, _start - kGivenFlags, -1);
  for (auto& plate : _draggableAnswersList) plate->SetColor(Utils::GetRandomElementAndRemove(colors));
  StartRoutine(RoundStartSequence());
}

Routine Game_CountBackwards::RoundStartSequence() {
  const CountBackwardsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  for (auto& flag : _flagPlaceList) {
    flag->Spawn(td.FlagSpawnTime, td.FlagSpawnEase);
    Sounds::Play(td.FlagSpawnSound);
    co_await Seconds(td.DelayAfterSingleFlagSpawn);
  }
  for (auto& open : _placesBaseList) open->EnableCollider(true);
  co_await Seconds(td.DelayAfterAllFlagsSpawn);
  co_await SpawnPlates();
  co_await Seconds(td.DelayAfterAllAnswersSpawn);
  co_await AskQuestion();
}

void Game_CountBackwards::TakeDraggableToCorrectPosition(Draggable plate, Place place) {
  Ref<ItemFlagPlace> flag = place.As<ItemFlagPlace>();
  SendOff(plate, flag->_correctPlaceTR, _tweaker.FlagMoveTime, [this, plate, flag] {
    Sounds::Play(_tweaker.CorrectSound);
    plate->Activate(false);
    flag->SetCorrectAnswer(plate.As<ItemAnswerDraggable>()->GetColor(), plate->GetID());
  });
  Tween::RotateLocal(plate, {}, _tweaker.FlagMoveTime - 0.2f);
}

Routine Game_CountBackwards::RoundEndSequence() {
  const CountBackwardsTD& td = _tweaker;
  RoundStory::GoOn(*this, _roundsPlayed + 1);
  auto launch = [this](size_t flag) {
    SwellWhenCounted(_flagPlaceList[flag]->_contentTR);
    _rockets.at(flag)->Play();
    Sounds::Play(AnyOf("fx_balloons", 3));
  };
  co_await CountAloud(_flagPlaceList.size(), launch, {.first = _start, .step = -1});
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& flag : _flagPlaceList) {
    if (!IsLastRound()) {
      flag->Hide(td.FlagHideTime, td.FlagHideEase);
      Sounds::Play(td.FlagHideSound);
    }
    co_await Seconds(td.DelayAfterSingleFlagHide);
  }
  if (!IsLastRound()) {
    co_await Seconds(td.FlagHideTime);  // the last ones still shrink
    for (auto& plate : _draggableAnswersList) plate->ResetDraggable();
    for (auto& flag : _flagPlaceList) flag->ResetFlag();
  }
  CheckForGameCompletion();
}

void Game_CountBackwards::CheckForGameCompletion() {
  CountOnBase::CheckForGameCompletion();
  if (_roundsPlayed == _roundsToPlay) _floatingRope->StopFloat();
}

void ItemFlagPlace::Spawn(float time, Ease ease) {
  Tween::KillTarget(transform);
  GrowIn(transform, 1, time, ease).OnComplete(this, &ItemFlagPlace::StartShakingFlag);
}

void ItemFlagPlace::StartShakingFlag() {
  constexpr float kDegrees = 1.7f;
  auto swing = [this](float by) { return Tween::Rotate(this, {0, 0, _zRotation + by}, 1.2f).SetEase(Ease::InSine); };
  swing(-kDegrees).OnComplete(this, [=] { swing(kDegrees).SetLoops(-1, LoopType::Yoyo); });
}

void ItemFlagPlace::Hide(float time, Ease ease) { Tween::Scale(this, 0.0f, time).SetEase(ease); }

void ItemFlagPlace::SetCorrectAnswer(Color col, const std::string& number) {
  _contentRenderer->color = col;
  _flagText->outlineColor = Darker(col, 0.2f);
  _flagText->text = number;
}

void ItemFlagPlace::ResetFlag() {
  SetActive(false);
  SetCorrectAnswer(Color::White, "");
  Tween::KillTarget(transform);
  transform->SetAngle(_zRotation);
}

// ---- forward

void Game_CountForward::Init() {
  CountOnBase::Init();
  _itemTrain->Init();
}

void Game_CountForward::PrepareRound() {
  CountOnBase::PrepareRound();
  _itemTrain->GoOffScene();
  _itemTrain->InvitePassengers();
  auto& wagons = _itemTrain->_wagonList;
  int highestStart = _maximumAnswerValue - static_cast<int>(_draggableAnswersList.size());
  _start = Random::Range(_minimumAnswerValue, highestStart + 1);
  wagons.at(0)->SetFirstWagon(std::to_string(_start));
  DealPlates({wagons.begin() + 1, wagons.end()}, _start + 1, 1);
  for (auto& open : _placesBaseList) open.As<ItemWagon>()->Reset();
  StartRoutine(RoundStartSequence());
}

Routine Game_CountForward::RoundStartSequence() {
  const CountForwardsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  _itemTrain->BeforeMovingTrain(td.WagonSingleFloatTime, td.WagonSingleFloatEase, td.WheelSingleRotationTime,
                                td.WheelSIngleRotationEase);
  _itemTrain->EnterScene(td.TrainMoveTime, td.TrainMoveEase);
  co_await Chug(td.TrainMoveSound, td.DelayAfterTrainMove);
  co_await SpawnPlates();
  co_await AskQuestion();
}

void Game_CountForward::TakeDraggableToCorrectPosition(Draggable plate, Place place) {
  constexpr float kFlightTime = 0.8f, kScaleAboard = 0.6f;
  Ref<ItemWagon> wagon = place.As<ItemWagon>();
  Tween::KillTarget(plate);
  SendOff(plate, wagon->_correctPlaceTR, kFlightTime, [wagon] {
    wagon->ActivateContent(false);
    wagon->Board();
  });
  Tween::Scale(plate, kScaleAboard, kFlightTime);
}

Routine Game_CountForward::RoundEndSequence() {
  const CountForwardsTD& td = _tweaker;
  const auto& wagons = _itemTrain->_wagonList;
  co_await Seconds(td.DelayBeforeRoundEnd);
  co_await CountAloud({wagons.begin(), wagons.end()}, {.first = _start});
  if (IsLastRound())
    co_await Seconds(td.DelayBeforeTrainLeave + td.DelayAfterTrainLeave);
  else
    co_await Leave();
  CheckForGameCompletion();
}

Routine Game_CountForward::Leave() {
  const CountForwardsTD& td = _tweaker;
  _itemTrain->BeforeMovingTrain(td.WagonSingleFloatTimeLeaving, td.WagonSingleFloatEaseLeaving,
                                td.WheelSingleRotationTimeLeaving, td.WheelSIngleRotationEaseLeaving);
  Sounds::Play(td.BeforeTrainLeaveSound);
  co_await Seconds(td.DelayBeforeTrainLeave);
  _itemTrain->ExitScene(td.TrainLeaveTime, td.TrainEaseLeaving);
  co_await Chug(td.TrainLeaveSound, td.DelayAfterTrainLeave);
  for (auto& plate : _draggableAnswersList) plate->Reset();
}

Routine Game_CountForward::Chug(Ref<AudioClip> sound, float seconds) {
  Sounds::Loop(sound, 0.5f);
  co_await Seconds(seconds);
  Sounds::Stop(sound);
}

constexpr float kTrainOutOfSight = 33;  // the x of its middle

void ItemTrain::Init() {
  _defPos = Position();
  for (auto& wagon : _wagonList) wagon->Init();
}

void ItemTrain::GoOffScene() {
  Tween::KillTarget(transform);  // it may still be leaving, and would come back from where it left to, in reverse
  SetPosition(Vec3(kTrainOutOfSight, _defPos.y));
}

void ItemTrain::InvitePassengers() {
  Utils::Shuffle(_passengers);
  for (size_t i = 0; i < _wagonList.size(); ++i) _wagonList[i]->Invite(_passengers.at(i));
  _wagonList.at(0)->Board();
}

void ItemTrain::BeforeMovingTrain(float wagonFloatTime, Ease wagonFloatEase, float wheelRotationTime,
                                  Ease wheelRotationEase) {
  SetActive(true);
  _smokeParticle->Play();
  for (auto& wagon : _wagonList) wagon->FloatWagon(wagonFloatTime, wagonFloatEase);
  RotateWheels(wheelRotationTime, wheelRotationEase);
}

void ItemTrain::RotateWheels(float rotationTime, Ease ease) {
  for (auto& wheel : _wheelListTR) {
    Tween::KillTarget(wheel);
    Tween::Rotate(wheel, {0, 0, 360}, rotationTime, TurnMode::FullTurn)
        .SetLoops(-1, LoopType::Incremental)
        .SetEase(ease);
  }
}

void ItemTrain::AnimateTrain(Vec3 pos, float time, Ease easing, Callback<> AfterAnimationDoneEvent) {
  Tween::Move(this, pos, time).SetEase(easing).OnComplete(this, [this, AfterAnimationDoneEvent] {
    _smokeParticle->Stop(false);
    AfterAnimationDoneEvent();
  });
}

void ItemTrain::EnterScene(float time, Ease easing) {
  AnimateTrain(_defPos, time, easing, [this] { Halt(0.5f); });
}

void ItemTrain::ExitScene(float time, Ease easing) {
  AnimateTrain({-kTrainOutOfSight, _defPos.y}, time, easing, [this] {
    Halt(0);
    SetActive(false);
  });
}

void ItemTrain::Halt(float time) {
  for (auto& wagon : _wagonList) wagon->StopFloating(time);
  StopWheels(time);
}

void ItemTrain::StopWheels(float rotationTime) {
  for (auto& wheel : _wheelListTR) {
    Tween::KillTarget(wheel);
    Tween::Rotate(wheel, {}, rotationTime);
  }
}

void ItemWagon::Init() {
  _defWagonPos = _wagonGO->transform->LocalPosition().y;
  _seat = _passenger->transform->LocalPosition().y;
}

void ItemWagon::Invite(const std::string& kind) {
  _passenger->SetActive(false);
  _passenger->SetSkin(kind);
}

void ItemWagon::Board() {
  constexpr float behindTheWagon = 2;
  _passenger->SetActive(true);
  _passenger->Play("happy");
  Tween::MoveLocalY(_passenger, _seat, 0.5f).SetFrom(_seat - behindTheWagon).SetEase(Ease::OutBack);
}

void ItemWagon::SetFirstWagon(const std::string& number) {
  _wagonText->text = number;
  EnableCollider(false);
}

void ItemWagon::FloatWagon(float time, Ease ease) {
  auto bob = [=, this](float by) { return Tween::MoveLocalY(_wagonGO, _defWagonPos + by, time).SetEase(ease); };
  Tween::KillTarget(_wagonGO);
  bob(Random::Range(0.04f, 0.1f)).OnComplete(this, [bob] {
    bob(-Random::Range(0.02f, 0.06f)).SetLoops(-1, LoopType::Yoyo);
  });
}

void ItemWagon::StopFloating(float time) {
  Tween::KillTarget(_wagonGO);
  Tween::MoveLocalY(_wagonGO, _defWagonPos, time);
}

void ItemWagon::Reset() {
  ActivateContent(true);
  EnableCollider(true);
}

}  // namespace lumo::Educational::Counting
