#include "educational/framework/click_game.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemClickableBase)

void EducationalGames_CommonActionsBase::CorrectAction() {
  onCorrectAction();
  Sounds::PlayUnlessPlaying(Sounds::Success());
  Sounds::PlayUnlessPlaying("fx_correct1");
  Sounds::Play(Sounds::Praise());
}

Routine EducationalGames_CommonActionsBase::GameFinish() {
  onCelebrate();
  Sounds::Play("fx_tx_lumo_well_done");
  Sounds::Play("fx_successhigh2");
  co_await Seconds(0.5f);
  onComplete();
}

void EducationalGamesCommonMethodsBase::OnClickableClicked(Ref<ItemClickableBase> clickable) {
  if (!_initialized) return;
  ResetHelper();
  Sounds::PlayIfNumber(clickable->GetID());
  if (clickable->GetID() != _correctAnswer) {
    WrongAction();
    clickable->EnableCollider(false);
    return clickable->ShakeObject({this, [this, clickable] {
                                     if (_initialized && clickable) clickable->EnableCollider(true);
                                   }});
  }
  CorrectAction();
  clickable->CorrectAction();
  PlayParticle(clickable->GetContentTransform());
  StartRoutine(RoundEndSequence());
  SetRoundOpen(false);  // only now, for what can be touched is counted first
}

void EducationalGamesCommonMethodsBase::CheckForGameCompletion() {
  _isFirstRound = false;
  if (++_roundsPlayed != _roundsToPlay) return PrepareRound();
  StartRoutine(GameFinish());
}

void EducationalGamesCommonMethodsBase::PlayParticle(const Ref<Transform>& particleTransform) {
  if (!_correctParticle) return;
  _correctParticle->SetPosition(particleTransform->Position());
  _correctParticle->Play();
}

}  // namespace lumo::Educational
