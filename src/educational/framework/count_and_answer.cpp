#include "educational/framework/count_and_answer.h"

namespace lumo::Educational {

REGISTER_TYPE(CountableObject)

Routine CountAndAnswerGame::ShowBalloons(std::vector<int> wrongValues, std::string sound, float delay) {
  int wrongCount = static_cast<int>(SC_ArrayAnswers.size()) - 1;
  std::vector<int> values = Utils::GetElementsDistinctRandomly(wrongValues, wrongCount);
  values.push_back(_currentAnswer);
  _rightPlace.Next([&] {
    Utils::Shuffle(values);
    return std::ranges::find(values, _currentAnswer) - values.begin();
  });
  std::vector<SpriteColorCombo> looks = ItemAnswerBalloon::Looks();
  Utils::Shuffle(looks);
  for (size_t i = 0; i < values.size(); ++i) {
    SC_ArrayAnswers[i]->SetData(std::to_string(values[i]), looks.at(i), GameType::MATH);
    Sounds::Play(sound);
    co_await Seconds(delay);
  }
  _countedSoFar = 0;
  SetRoundOpen(true);
}

bool CountAndAnswerGame::IsAnswer(const Ref<ItemAnswerBalloon>& balloon) const {
  return balloon->Symbol == std::to_string(_currentAnswer);
}

void CountAndAnswerGame::PopAnswer(const Ref<ItemAnswerBalloon>& balloon) {
  SetRoundOpen(false);
  onCorrectAction();
  balloon->Pop();
  ++_roundsPlayed;
  ReportProgress();
}

void CountAndAnswerGame::RefuseAnswer(const Ref<ItemAnswerBalloon>& balloon) {
  Sounds::PlayIfNumber(balloon->Symbol);
  balloon->PlayWrongAnimation();
  Mistake();
}

void CountAndAnswerGame::Count(const Ref<CountableObject>& thing) {
  if (thing->Number == 0) thing->ShowCount(++_countedSoFar);
  Sounds::Play(Sounds::Number(thing->Number));
}

std::optional<Move> CountAndAnswerGame::NextMove() const {
  auto& balloon = *std::ranges::find_if(SC_ArrayAnswers, [this](auto& each) { return IsAnswer(each); });
  return Move{.from = balloon->Position(), .glow = balloon->SC_HelperGlow};
}

// ---- one kind among a crowd

std::vector<int> NearMisses(int answer, int largest) {
  std::vector<int> values;
  for (int offset : {-3, -2, 1, 2}) values.push_back(std::clamp(answer + offset, 1, largest));
  std::erase(values, answer);
  return values;
}

void CountInCrowdGame::Activate(const StartData&) {
  ListenToTheGuide();
  onWishBubbleTap.Set(this, [this] {
    if (MayRepeat()) Sounds::Play(_round.nameLine);
  });
  for (auto& balloon : SC_ArrayAnswers) balloon->SetDefaultVariables();
  for (auto& thing : _crowd) thing->SetDefaultVariables();
  ReportProgress();
  StartRoutine(StartGameSequence());
}

void CountInCrowdGame::PlayQuestionAudio() {
  if (MayRepeat()) Sounds::Play(_round.questionLine);
}

bool CountInCrowdGame::MayRepeat() const {
  return _initialized && !Sounds::IsPlaying(_round.questionLine) && !Sounds::IsPlaying(_round.nameLine);
}

Routine CountInCrowdGame::StartGameSequence() {
  co_await Seconds(_tweaker.SGStartDelay);
  Utils::Shuffle(_crowd);
  _round = DealRound();
  _currentAnswer = _round.answer;
  for (auto& thing : _crowd) thing->FlyIn();
  Sounds::Play(_tweaker.SGMoveToLocationSound);
  co_await Seconds(_tweaker.SGDelayAfterMoveToLocation);
  Sounds::Play(_round.questionLine);
  co_await Seconds(_tweaker.SGDelayAfterQuestionAudio);
  onQuestionUpdated(_round.question);
  co_await LetQuestionSinkIn(_round.questionLine);
  _currentHelperCountdown = maxHelperCountdown;
  co_await ShowBalloons(NearMisses(_currentAnswer, _round.largestBalloon), _tweaker.SGAnswerSpawnSound,
                        _tweaker.SGAnswerSpawnDelay);
}

Routine CountInCrowdGame::LetQuestionSinkIn(std::string) { co_await Seconds(_tweaker.SGDelayAfterBubbleShow); }

// A finger may slide from one to the next.
void CountInCrowdGame::OnUpdate() {
  if (_initialized && _currentHelperCountdown > 0 && (_currentHelperCountdown -= Time::Delta()) <= 0)
    StartRoutine(ShowHelperSequence());
  _fingers.Follow([this](Vec2 point, int finger) {
    if (_initialized) TouchAt(point, finger);
  });
}

void CountInCrowdGame::TouchAt(Vec2 point, int finger) {
  if (Ref<CountableObject> thing = ItemAt<CountableObject>(point)) {
    if (std::ranges::count(Asked(), thing) == 0) return TouchOther(thing);
    if (!thing->PlayBumpAnimation(_tweaker.InsectClickedBumpAnimationScale,
                                  _tweaker.InsectClickedBumpAnimationDuration))
      return;
    ResetHelper();
    Sounds::Play(_tweaker.InsectClickedBumpAnimationSound);
    if (thing->Number == 0) _currentHelperCountdown = maxHelperCountdown;
    return Count(thing);
  }
  Ref<ItemAnswerBalloon> balloon = ItemAt<ItemAnswerBalloon>(point);
  if (!balloon || _fingers.HasTried(finger, balloon)) return;
  if (IsAnswer(balloon)) {
    PopAnswer(balloon);
    StartRoutine(RoundFinishedSequence());
    return;
  }
  _fingers.NoteTry(finger, balloon);
  RefuseAnswer(balloon);
}

Routine CountInCrowdGame::ShowHelperSequence() {
  Highlight(true);
  co_await Seconds(helpShowDuration);
  Highlight(false);
  _currentHelperCountdown = maxHelperCountdown;
}

std::vector<Mover> CountInCrowdGame::ThingsToCount() const {
  std::vector<Mover> pictures;  // the things themselves sway
  for (auto& thing : std::span(_crowd).first(static_cast<size_t>(_currentAnswer)))
    pictures.emplace_back(thing->Picture());
  return pictures;
}

void CountInCrowdGame::Highlight(bool on) {
  for (auto& thing : Asked()) on ? thing->PS_GlowParticles->Play() : thing->PS_GlowParticles->Stop(true);
  for (auto& thing : Others()) thing->Dim(on);
}

Routine CountInCrowdGame::RoundFinishedSequence() {
  Highlight(false);
  Sounds::Play(Praise());
  co_await Seconds(_tweaker.RFStartDelay);
  for (auto& thing : Others()) thing->StepAside();
  for (auto& balloon : SC_ArrayAnswers) Tween::Scale(balloon, 0.0f, _tweaker.RFBalloonAnimationDuration);
  co_await Seconds(_tweaker.RFDelayAfterBalloonSpawnAnimation);
  co_await CountInARow();
  for (auto& thing : Asked()) thing->FlyAway();
  co_await Seconds(_tweaker.RFDelayAfterCountFinished);
  if (RoundsRemain()) {
    StartRoutine(StartGameSequence());
    co_return;
  }
  co_await Seconds(_tweaker.GFStartDelay);
  co_await Celebrate(_tweaker.GFDelayAfterWellDoneSound);
}

Routine CountInCrowdGame::CountInARow() {
  constexpr float kStep = 3.2f;
  Vec3 place = _countingRow->Position() - Vec3(kStep * static_cast<float>(_currentAnswer - 1) / 2, 0);
  for (auto& thing : Asked()) {
    thing->MoveToPosition(place, _tweaker.RFMoveToPositionAnimationDuration);
    thing->HideCount();
    place.x += kStep;
  }
  onQuestionHide();
  co_await Seconds(_tweaker.RFDelayAfterMoveToPositionAnimation);
  int number = 0;
  for (auto& thing : Asked()) {  // its pace is fixed, so CountAloud is no help
    thing->ShowCount(++number);
    thing->PlayJumpAnimation();
    Sounds::Play(_tweaker.RFMoveToCountSound);
    co_await Seconds(Sounds::Play(Sounds::Number(number)) + _tweaker.RFDelayAfterCountAudio);
  }
}

// ---- what is counted

Vec3 CountableObject::FarOff(float least) {
  auto far = [least] { return static_cast<float>(Utils::RandomDirection()) * Random::Range(least, least + 5); };
  return {far(), far(), 0};
}

void CountableObject::ShowCount(int number) {
  Number = number;
  Text_Number->text = std::to_string(number);
  Tween::Scale(GO_Number, 1, 0.2f);
}

void CountableObject::HideCount() {
  Number = 0;
  Tween::Scale(GO_Number, 0.0f, 0.2f);
}

bool CountableObject::PlayBumpAnimation(float scale, float duration) {
  if (_bump.IsActive()) return false;
  _bump = Tween::PunchScale(Picture(), {scale, scale, scale}, {.duration = duration});
  return true;
}

void CountableObject::FlyIn() {
  Tween::KillTarget(transform);
  SetPosition(_startingPosition + FarOff(20));
  Tween::Scale(this, 1, 0.35f);
  Tween::Move(this, _startingPosition, 1).OnComplete(this, &CountableObject::SetIdle);
}

void CountableObject::FlyAway() {
  HideCount();
  MoveToPosition(Position() + FarOff(20), 2);
}

void CountableObject::MoveToPosition(Vec3 point, float time) {
  Tween::KillTarget(transform);
  Tween::Move(this, point, time);
}

void CountableObject::PlayJumpAnimation() {
  Tween::MoveLocalY(this, transform->LocalPosition().y + 1, 0.25f).SetLoops(2, LoopType::Yoyo);
}

}  // namespace lumo::Educational
