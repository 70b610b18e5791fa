#include "educational/counting/find_the_number_blackboard.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_FindTheNumberBlackboard)
REGISTER_TYPE(ItemChalk)
REGISTER_TYPE(ItemNumber)

// ---- the rules

void Game_FindTheNumberBlackboard::Activate(const StartData& startData) {
  _roundsToPlay = ReadStartData(startData).RoundCount;
  RepeatOnTapsAtTheGuide();
  _itemChalk->Init();
  Utils::Shuffle(_drawings);
  AddAnswer(_numberFirst);
  AddAnswer(_numberSecond);
  PrepareRound();
}

std::pair<int, int> Game_FindTheNumberBlackboard::DrawNumbers(int min, int max) {
  int asked = Random::Range(min, max + 1), other = Random::Range(min, max + 1);
  if (other != asked) return {asked, other};
  if (asked == max) return {asked, asked - Random::Range(1, 3)};
  return {asked, asked + (asked == min ? Random::Range(1, 3) : 1)};
}

void Game_FindTheNumberBlackboard::PrepareRound() {
  CountingGamesBase::PrepareRound();
  _amount->PutAway();
  auto [first, second] = DrawNumbers(_minimumAnswerValue, _maximumAnswerValue);
  _correctAnswer = std::to_string(first);
  if (Utils::GetRandomBoolean()) std::swap(first, second);
  _numberFirst->SetNumber(first);
  _numberSecond->SetNumber(second);
  StartRoutine(RoundStartSequence());
}

Routine Game_FindTheNumberBlackboard::RoundStartSequence() {
  const FindTheNumberBlackboardTD& td = _tweaker;
  if (_isFirstRound) co_await DivideTheBoard();
  co_await Write(_numberFirst);
  co_await Write(_numberSecond);
  Sounds::Play(td.MoveChalkToDefaultPositionSound);
  _itemChalk->GoToDefaultPosition(td.MoveChalkToDefaultPositionTime, td.MoveCHalkToDefaultPositionEase);
  co_await Sounds::Say(gameIntroductionAudio());
  AskByVoice();
  co_await Seconds(td.DelayAfterQuestionBubbleSpawn);
  SetRoundOpen(true);
}

Routine Game_FindTheNumberBlackboard::DivideTheBoard() {
  const FindTheNumberBlackboardTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  Sounds::Play(td.ChalkSpawnSound);
  _itemChalk->SpawnChalk(td.ChalkSpawnTime, td.ChalkSpawnEase);
  co_await Seconds(td.DelayAfterChalkSpawn);
  Sounds::Play(td.ChalkJumpSound);
  _itemChalk->DrawChalkDots(td);
  co_await Seconds(td.ChalkJumpTime);
  Sounds::Loop(td.ChalkDrawSound);
  co_await Seconds(td.ChalkDrawTime - td.ChalkJumpTime);
  Sounds::Stop(td.ChalkDrawSound);
}

Routine Game_FindTheNumberBlackboard::Write(Ref<ItemNumber> number) {
  const FindTheNumberBlackboardTD& td = _tweaker;
  Sounds::Play(td.MoveChalkToNumberPositionSound);
  number->MoveChalkTOStart(_itemChalk->transform, td.MoveChalkToNumberPositionTime, td.MoveChalkToNumberPositionEase);
  co_await Seconds(td.DelayBeforeWritingNumber);
  Sounds::Play(td.WriteNumberSound);
  number->Spawn(td.NumberSpawnTime, 1, Ease::OutQuad);
  number->WriteWithChalk(_itemChalk->transform, td.ChlakWriteTime);
  co_await Seconds(td.ChlakWriteTime);
}

void Game_FindTheNumberBlackboard::OnUpdate() {
  if (!_initialized) return;
  _idleTime += Time::Delta();
  if (_idleTime <= _maxIdleTimeToHelp) return;
  _idleTime = 0;
  if (!Speech::IsNobodyThere()) Sounds::Play(AskedNumber());
}

void Game_FindTheNumberBlackboard::OnClickableClicked(Ref<ItemClickableBase> clickable) {
  _idleTime = 0;
  CountingGamesBase::OnClickableClicked(clickable);
}

Routine Game_FindTheNumberBlackboard::RoundEndSequence() {
  const FindTheNumberBlackboardTD& td = _tweaker;
  co_await CountInChalk(WithID(_countingClickableList, _correctAnswer)->Position().x, std::stoi(_correctAnswer));
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& number : _countingClickableList) {
    Sounds::Play(td.NumberHideSound);
    number->Hide(td.NumberHideTime, 0, td.NumberHideEase);
    co_await Seconds(td.DelayAfterNumberHide);
  }
  onQuestionHide();
  co_await Seconds(td.DelayAfterQuestionHide);
  CheckForGameCompletion();
}

RoutineHandle Game_FindTheNumberBlackboard::CountInChalk(float middle, int number) {
  constexpr float kBetween = 1.25f;
  _amount->SetPosition(Vec2(middle - kBetween * static_cast<float>(number - 1) / 2, _amount->Position().y));
  const auto& drawing = _drawings.at(static_cast<size_t>(_roundsPlayed) % _drawings.size());
  for (auto& picture : _amount->GetAllInChildren<SpriteRenderer>(true)) picture->sprite = drawing;
  return _amount->Count(number);
}

void Game_FindTheNumberBlackboard::CheckForGameCompletion() {
  CountingGamesBase::CheckForGameCompletion();
  if (_roundsPlayed != _roundsToPlay) return;
  _amount->PutAway();
  _itemChalk->Hide(_tweaker.ChalkHideTime, _tweaker.ChalkHideEase);
  Sounds::Play(_tweaker.ChalkHideSound);
}

// ---- the chalk

void ItemChalk::Init() {
  _chalkDefaultPosition = Position();
  _defaultRotation = transform->Angles();
}

void ItemChalk::DrawChalkDots(const FindTheNumberBlackboardTD& td) {
  Tween::Rotate(this, {}, td.ChalkRotationTime);
  Tween::Move(this, _chalkDotStartTR->Position(), td.ChalkJumpTime)
      .SetEase(td.ChalkJumpEase)
      .OnComplete(this, [this, td] { DrawDown(td); });
}

void ItemChalk::DrawDown(const FindTheNumberBlackboardTD& td) {
  auto rock = [this, td](float to) {
    return Tween::Rotate(this, {0, 0, to}, td.ChalkRotationTime).SetEase(td.ChalkRotationEase);
  };
  rock(td.ChalkRotationMinAngle).OnComplete(this, [rock, to = td.ChalkRotationMaxAngle] {
    rock(to).SetLoops(4, LoopType::Yoyo);
  });
  Tween::Move(this, _chalkDotEndTR->Position(), td.ChalkDrawTime);
  float length = _chalkDotStartTR->Position().y - _chalkDotEndTR->Position().y;
  _chalkDotsRenderer->SetActive(true);
  Tween::Size(_chalkDotsRenderer, {_chalkDotsRenderer->size.x, length}, td.ChalkDrawTime - 0.2f).SetEase(Ease::Linear);
}

void ItemChalk::GoToDefaultPosition(float time, Ease ease) {
  Tween::KillTarget(transform);
  Tween::Rotate(this, _defaultRotation, time - 0.1f).SetEase(ease);
  Tween::Move(this, _chalkDefaultPosition, time).SetEase(ease);
}

void ItemChalk::Hide(float time, Ease ease) {
  Tween::Scale(this, 0.0f, time).SetEase(ease);
  Tween::Fade(_chalkDotsRenderer, 0, time);  // the whole board is needed now
}

// ---- a number

void ItemNumber::MoveChalkTOStart(const Ref<Transform>& chalkTR, float time, Ease ease) {
  Tween::KillTarget(chalkTR);
  Tween::Rotate(chalkTR, {}, time);
  Tween::Move(chalkTR, _chalkUpTR->Position(), time).SetEase(ease);
}

void ItemNumber::WriteWithChalk(const Ref<Transform>& chalkTR, float time) {
  Vec3 end = _chalkDownTR->Position();
  Tween::MoveX(chalkTR, end.x + Random::Range(-2.0f, 2.0f), time / 6).SetLoops(3, LoopType::Yoyo);
  Tween::MoveY(chalkTR, end.y, time / 2);
}

void ItemNumber::Spawn(float time, float, Ease) {
  transform->SetLocalScale(1);
  _answerText->SetAlpha(0);
  _eyes->SetActive(false);
  SetActive(true);
  Tween::Color(_answerText, Color::White, time);
}

void ItemNumber::CorrectAction() {
  _eyes->SetActive(true);
  DoScaleObject(0.4f, Ease::InCirc, Ease::OutCirc, Blush({_answerText}, kRightGreen));
}

void ItemNumber::ShakeObject(Callback<> afterRotatingAction) {
  RockInRed(transform, {_answerText}, std::move(afterRotatingAction));
}

}  // namespace lumo::Educational::Counting
