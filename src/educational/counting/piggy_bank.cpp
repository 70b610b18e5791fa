/*
 * Runs each round as a chain: a number is drawn, the coins are labelled, and a timed routine
 * brings everything in before the child may drag. A coin dropped on the bank jumps into the slot,
 * and its landing, not the drop, leads to the check for the end of the round. The end routine then
 * locks, hides and resets the coins, which serve for the whole game.
 */
#include "educational/counting/piggy_bank.h"

#include "toolkit/effects/dancing.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_PiggyBank)
REGISTER_TYPE(Item_PiggyBank)
REGISTER_TYPE(Item_Coin)

// ---- the rules

void Game_PiggyBank::Activate(const StartData& startData) {
  ReadStartData(startData);
  // Both ends are included. The list is filled once and only shrinks, so no number is asked twice.
  for (int number = _minimumAnswerValue; number <= _maximumAnswerValue; ++number)
    _numbersList.push_back(std::to_string(number));
  RepeatOnTapsAtTheGuide();
  Init();
  PrepareRound();
}

void Game_PiggyBank::Init() {
  _dragSound = _tweaker.DragSound->name;
  _drag = {.ease = Ease::InOutExpo};
  _removeCorrectlyPlaced = _disableCorrectPlace = false;  // the one place takes coin after coin
  for (auto& coin : _coinList) {
    coin->Init();
    coin->SetCanDrag(false);
    AddListeners(coin);
    _draggableBaseList.push_back(coin);
  }
  _placesBaseList.push_back(_piggyBank);
}

void Game_PiggyBank::PrepareRound() {
  CountingGamesDraggingBase::PrepareRound();
  _draggingCount = 0;
  SetData();
  StartRoutine(RoundStartSequence());
}

// With six coins and three to drag, three different wrong numbers and three copies of the answer
// make six labels, one for each coin. The answer leaves _numbersList before the wrong numbers are
// drawn, so none of them can equal it.
void Game_PiggyBank::SetData() {
  _correctAnswer = Utils::GetRandomElementAndRemove(_numbersList);
  _piggyBank->SetID(_correctAnswer);
  std::vector<std::string> labels =
      Utils::GetElementsDistinctRandomly(_numbersList, static_cast<int>(_coinList.size()) - _itemsToDrag);
  labels.insert(labels.end(), _itemsToDrag, _correctAnswer);
  for (auto& coin : _coinList) {
    coin->SetID(Utils::GetRandomElementAndRemove(labels));
    coin->SetText(coin->GetID());
  }
}

Routine Game_PiggyBank::RoundStartSequence() {
  const PiggyBankTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  if (_isFirstRound) {
    CallLater(0.1f, [sound = td.PiggyBankJumpInSound] { Sounds::Play(sound); });
    _piggyBank->JumpInScene(td.PiggyBankJumpPower, td.PiggyBankJumpTime, td.PiggyBankJumpEase);
    co_await Seconds(td.DelayAfterPiggyBankJump);
  }
  Sounds::Play(td.CoinSpawnSound);
  for (auto& coin : _coinList) coin->Spawn(1, td.CoinSpawnTime, td.CoinSpawnEase);
  co_await Seconds(td.DelayCoinSpawnTime);
  if (_isFirstRound) co_await Sounds::Say(gameIntroductionAudio());
  ChooseQuestion();
  co_await Seconds(td.DelayAfterQuestionBubbleSpawn);
  for (auto& coin : _coinList) coin->SetCanDrag(true);
  _piggyBank->EnableCollider(true);
  SetRoundOpen(true);
}

void Game_PiggyBank::TakeDraggableToCorrectPosition(Draggable coin, Place) {
  const PiggyBankTD& td = _tweaker;
  constexpr float kFitsTheSlot = 0.68f;
  coin->SetSortingAfterTime(td.CoinJumpTime / 2, CountingDraggableBase::kAtRest);  // it falls behind the slot's edge
  // With a jump of 0.6 seconds, the shrinking is over after 0.3, just as the sorting changes.
  Tween::Scale(coin, kFitsTheSlot, td.CoinJumpTime / 2);
  Sounds::Play(td.CoinJumpSound);
  coin->MoveToLocationWithJump(_piggyBank->_correctPlaceTR->Position(), td.CoinJumpHeight, td.CoinJumpTime, false,
                               {this, [this, coin] { CoinFell(coin); }});
}

void Game_PiggyBank::CoinFell(const Draggable& coin) {
  const PiggyBankTD& td = _tweaker;
  coin->Activate(false);
  CorrectAction();
  CallLater(0.2f, [sound = td.CoinFallSound] { Sounds::Play(sound); });
  // The shake has to come before Fatten: it kills the tweens of the pivot that Fatten scales, and
  // would cut the growth short.
  _piggyBank->ShakePiggyBank(td.PiggyBankShakeMinimumRotation, td.PiggyBankShakeMaximumRotation,
                             td.PiggyBankSingleShakeTime);
  _piggyBank->Fatten();
  _correctParticle->Play();
  CheckForRoundCompletion();
}

Routine Game_PiggyBank::RoundEndSequence() {
  const PiggyBankTD& td = _tweaker;
  _piggyBank->EnableCollider(false);
  for (auto& coin : _coinList) {
    // A coin still in the hand is let go before it is locked and hidden.
    coin->EndDrag();
    coin->SetCanDrag(false);
  }
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& coin : _coinList) coin->Hide(td.CoinHideTime, td.CoinHideEase);
  onQuestionHide();
  co_await Seconds(td.DelayAfterQUestionBubbleHide);
  // The default wait of 0.7 seconds outlasts the 0.4 of hiding, so no coin is reset while it still
  // shrinks.
  for (auto& coin : _coinList) coin->Reset();
  CheckForGameCompletion();
}

void Game_PiggyBank::CheckForGameCompletion() {
  if (IsLastRound()) KeepHopping(_piggyBank->transform, 0.5f);  // its coins fly about it
  CountingGamesDraggingBase::CheckForGameCompletion();
}

// ---- its things

// One that is on its way home would grow back.
void Item_Coin::Hide(float time, Ease ease) {
  StopRoutines();
  Tween::KillTarget(transform);
  SetSortingOrder(kAtRest);
  ItemAnswerDraggable::Hide(time, ease);
}

// By default it swings to 10, to -10 and back to 0, 0.1 seconds each. The last step rights the
// bank even if this shake cut another off halfway.
void Item_PiggyBank::ShakePiggyBank(float shakeMinimum, float shakeMaximum, float singleShakeTime) {
  Tween::KillTarget(_objectPivotWithoutShadow);
  Sequence rocking = Sequence().SetTarget(_objectPivotWithoutShadow);
  for (float angle : {shakeMaximum, shakeMinimum, 0.0f})
    rocking.Append(Tween::Rotate(_objectPivotWithoutShadow, {0, 0, angle}, singleShakeTime));
}

// Adds to the remembered _girth, not to the scale of the moment, so a growth cut short by the next
// shake is made up: three coins aim at 1.02, 1.04 and 1.06 of the width.
void Item_PiggyBank::Fatten() {
  const Vec3 aCoin{0.02f, 0};  // its feet stay on the sand
  _girth += aCoin;
  Tween::Scale(_objectPivotWithoutShadow, _girth, 0.4f).SetEase(Ease::OutBack);
}

}  // namespace lumo::Educational::Counting
