/*
 * Carries out the steps that act at the moment they start: each ActionPlay hands one switch to an
 * engine object. Only the step that plays another clip can stay open, through a callback from that
 * clip.
 */
#include "toolkit/sequencing/instant_actions.h"

namespace lumo {

REGISTER_TYPE(Action_GOActivation)
REGISTER_TYPE(Action_ComponentActivation)
REGISTER_TYPE(Action_ChangeParrent)
REGISTER_TYPE(Action_FunctionCaller)
REGISTER_TYPE(Action_ParticlePlayer)
REGISTER_TYPE(Action_SetZIndex)
REGISTER_TYPE(Action_SRSprite)
REGISTER_TYPE(Action_SoundPlayer)
REGISTER_TYPE(Action_TriggerEngineAnimation)
REGISTER_TYPE(Action_LumoAnimatorCaller)

void Action_GOActivation::Switch(bool active) {
  for (auto& object : _gameObjectsList) object->SetActive(active);
}

void Action_ComponentActivation::Switch(bool enabled) {
  for (auto& component : _componentsList) component->SetEnabled(enabled);
}

void Action_ParticlePlayer::ActionPlay() {
  for (auto& particles : _particleSystemList) {
    // The flag is the same for the whole list: it either starts every system or stops every one
    // from emitting.
    if (!_playParticles) {
      particles->StopEmitting();
      continue;
    }
    particles->SetActive(true);
    particles->Play();
  }
}

void Action_SoundPlayer::ActionPlay() {
  if (_playSound) {
    _audioTrack->Play(nullptr);
  } else {
    _audioTrack->Stop();
  }
}

void Action_LumoAnimatorCaller::ActionPlay() {
  // Revert and Stop are over when they return, so the step reports Done itself; only PLAY may have
  // to wait.
  switch (_callerType) {
    case CallerType::PLAY: return PlayClip();
    case CallerType::REVERT: _lumoAnimator->Revert(_animationID); return Done();
    case CallerType::STOP: _lumoAnimator->Stop(_animationID); return Done();
  }
}

void Action_LumoAnimatorCaller::PlayClip() {
  // A length keeps this step open until the other clip reports its end.
  _animDuration = _noCallBack ? 0 : 0.1f;
  // Set before Play, which may call Done inside the call, for example when the clip's id is
  // unknown.
  _animOn = !_noCallBack;
  Callback<> atEnd;
  if (!_noCallBack) atEnd = {this, &AnimationAction::Done};
  _lumoAnimator->Play(_animationID, _playWithAnim, atEnd);
}

}  // namespace lumo
