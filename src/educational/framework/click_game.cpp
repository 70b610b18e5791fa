#include "educational/framework/click_game.h"

#include "educational/framework/items/round_story.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemClickableBase)

void EducationalGames_CommonActionsBase::CorrectAction() {
  onCorrectAction();
  Sounds::PlayUnlessPlaying(Sounds::Success());
  Sounds::PlayUnlessPlaying("fx_correct1");
  Sounds::Play(Sounds::Praise());
}

void EducationalGames_CommonActionsBase::WrongAction() {
  Sounds::Play("fx_wrong7");
  if (!CountMistake()) return;
  Sounds::Play("fx_tx_lumo_try_again");
  if (_helper) {
    _helper->ActivateHelper();
    ForceHelper();
  }
  onWrongAction();
}

Routine EducationalGames_CommonActionsBase::GameFinish() {
  DisableHelper();
  constexpr float kGuideDances = 0.5f;
  co_await Party(kGuideDances);
  onCelebrate();
  Sounds::Play("fx_tx_lumo_well_done");
  Sounds::Play("fx_successhigh2");
  co_await Seconds(kGuideDances);
  onComplete();
}

void EducationalGamesCommonMethodsBase::PrepareRound() {
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  _enableColliderAfterReset = true;
  _isHelperDisabled = _isRoundOver = false;
}

void EducationalGamesCommonMethodsBase::OnClickableClicked(Ref<ItemClickableBase> clickable) {
  if (_isRoundOver) return;
  ResetHelper();
  Sounds::PlayIfNumber(clickable->GetID());
  if (clickable->GetID() != _correctAnswer) {
    WrongAction();
    clickable->EnableCollider(false);
    auto allowAgain = [this, clickable] {
      if (_enableColliderAfterReset && clickable) clickable->EnableCollider(true);
    };
    return clickable->ShakeObject({this, allowAgain});
  }
  CorrectAction();
  RoundStory::GoOn(*this, _roundsPlayed + 1);
  _enableColliderAfterReset = false;
  clickable->CorrectAction();
  PlayParticle(clickable->GetContentTransform());
  _isHelperDisabled = _isRoundOver = true;
  DisableHelper();
  StartRoutine(RoundEndSequence());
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
