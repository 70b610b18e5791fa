#include "educational/shapes/one_right_card.h"

namespace lumo::Educational::Shapes {

void OneRightCardGame::Activate(const StartData&) {
  _clickDetector->ClickDetectedEvent.Set(this, &OneRightCardGame::CheckCardHit);
  _clickDetector->SetClickEnabled(true);
  ListenToTheGuide();
  StartRound();
}

void OneRightCardGame::StartRound() {
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  StartRoutine(RoundStartSequence());
}

void OneRightCardGame::OpenRound() {
  _initialized = true;
  if (_roundsPlayed == 0 && _helper) _helper->ActivateHelper();
}

Routine OneRightCardGame::NextRoundOrFinish() {
  if (++_roundsPlayed < _roundsToPlay) co_return StartRound();
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  co_await Seconds(0.5f);
  co_await Party();
  onComplete();
}

void OneRightCardGame::CheckCardHit(Ref<Clickable> clickable) {
  Ref<OneRightCard> card = _initialized && clickable ? clickable->Get<OneRightCard>() : nullptr;
  if (!card) return;
  if (!card->IsCorrect) {
    StartRoutine(AnswerMistake(card));
    return;
  }
  _initialized = false;
  DisableHelper();
  card->ShowCorrect();
  Sounds::Play("fx_successhigh1");
  StartRoutine(RoundEndSequence());
}

Routine OneRightCardGame::AnswerMistake(Ref<OneRightCard> card) {
  ResetHelper();
  card->ShowWrong();
  Sounds::Play("fx_wrong7");
  bool needsHelp = CountMistake();
  if (needsHelp) CallHelper(true);
  co_await Seconds(0.5f);
  if (needsHelp && _initialized) Sounds::Play("fx_tx_try_again");  // not into the praise
  card->SetNormal();
}

Ref<OneRightCard> OneRightCardGame::CorrectCard() const {
  return *std::ranges::find_if(_itemCardsList, [](auto& card) { return card->IsCorrect; });
}

void OneRightCardGame::CallHelper(bool isForced) {
  if (!CanHint()) return;
  CorrectCard()->AnimateHelper(2);
  _helper->ShowTapHelper(CorrectCard()->Position(), isForced);
}

void OneRightCard::ShowCorrect() {
  TurnToCorrect();
  _correctPaticles->Play();
}

void OneRightCard::ScaleTo(float scale, float duration, const Ref<AudioClip>& sound) {
  Tween::Scale(this, scale, duration);
  Sounds::Play(sound);
}

}  // namespace lumo::Educational::Shapes
