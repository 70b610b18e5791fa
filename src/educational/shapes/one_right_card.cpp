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

Routine OneRightCardGame::NextRoundOrFinish() {
  if (++_roundsPlayed < _roundsToPlay) co_return StartRound();
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  co_await Seconds(0.5f);
  onComplete();
}

void OneRightCardGame::CheckCardHit(Ref<Clickable> clickable) {
  Ref<OneRightCard> card = _initialized && clickable ? clickable->Get<OneRightCard>() : nullptr;
  if (!card) return;
  ResetHelper();
  if (!card->IsCorrect) {
    card->ShowWrong();
    CallLater(0.5f, {&*card, &OneRightCard::SetNormal});
    return Mistake();
  }
  SetRoundOpen(false);
  card->ShowCorrect();
  Sounds::Play("fx_successhigh1");
  StartRoutine(RoundEndSequence());
}

Ref<OneRightCard> OneRightCardGame::CorrectCard() const {
  return *std::ranges::find_if(_itemCardsList, [](auto& card) { return card->IsCorrect; });
}

std::optional<Move> OneRightCardGame::NextMove() const {
  return Move{.from = CorrectCard()->Position(), .glow = CorrectCard()->_helperGlow};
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
