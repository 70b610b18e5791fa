/*
 * Declares the steps of a clip that switch objects, components, parents, sprites, sorting, sounds
 * or other clips. Each overrides ActionPlay with its effect. Those that can be undone also
 * override ActionRevert, which either applies the opposite value or puts back one that Initialize
 * has stored, so Initialize has to come before the first ActionPlay.
 */
#pragma once

#include "framework/ui/audio/audio_track.h"
#include "toolkit/sequencing/lumo_animator.h"

// The steps that switch something the moment they start. Leave their duration at 0: nothing ends them otherwise.

namespace lumo {

class Action_GOActivation : public AnimationAction {
  FIELDS(AnimationAction, _gameObjectsList, _isActive)
  void ActionPlay() override { Switch(_isActive); }
  // Sets the opposite of _isActive, not what each object had before: with _isActive true, an
  // object that was already on is off after a revert.
  void ActionRevert() override { Switch(!_isActive); }

 private:
  void Switch(bool active);
  std::vector<Ref<SceneObject>> _gameObjectsList;
  bool _isActive = false;
};

class Action_ComponentActivation : public AnimationAction {
  FIELDS(AnimationAction, _componentsList, _isActive)
  void ActionPlay() override { Switch(_isActive); }
  // The opposite flag again, so list only components that share one state before the step.
  void ActionRevert() override { Switch(!_isActive); }

 private:
  void Switch(bool enabled);
  std::vector<Ref<Component>> _componentsList;  // "Bear:BoxCollider"
  bool _isActive = false;
};

class Action_ChangeParrent : public AnimationAction {
  // Has no ActionRevert of its own: the former parent is not stored anywhere here.
  FIELDS(AnimationAction, _mainTR, _newParentTR)
  void ActionPlay() override { _mainTR->SetParent(_newParentTR); }

 private:
  Ref<Transform> _mainTR, _newParentTR;
};

class Action_FunctionCaller : public AnimationAction {
  FIELDS(AnimationAction, Event)
  lumo::Event<> Event;
  void ActionPlay() override { Event.Raise(); }
};

class Action_ParticlePlayer : public AnimationAction {
  FIELDS(AnimationAction, _particleSystemList, _playParticles)
  void ActionPlay() override;

 private:
  std::vector<Ref<ParticleSystem>> _particleSystemList;
  // False stops the emission of the listed systems instead of starting them.
  bool _playParticles = false;
};

class Action_SetZIndex : public AnimationAction {
  FIELDS(AnimationAction, _mainSG, _newZIndex, _initialZIndex)
  void Initialize() override { _initialZIndex = _mainSG->order; }
  void ActionPlay() override { _mainSG->order = _newZIndex; }
  void ActionRevert() override { _mainSG->order = _initialZIndex; }

 private:
  Ref<SortingGroup> _mainSG;
  int _newZIndex = 0, _initialZIndex = 0;
};

class Action_SRSprite : public AnimationAction {
  // Works like the sorting step: the sprite found by Initialize is the one that ActionRevert gives
  // back.
  FIELDS(AnimationAction, _mainSR, _targetSprite, _initialSprite)
  void Initialize() override { _initialSprite = _mainSR->sprite; }
  void ActionPlay() override { _mainSR->sprite = _targetSprite; }
  void ActionRevert() override { _mainSR->sprite = _initialSprite; }
  // Only changes what the next ActionPlay will show; a sprite already on the renderer stays.
  void SetSprite(const Ref<Sprite>& sprite) { _targetSprite = sprite; }

 private:
  Ref<SpriteRenderer> _mainSR;
  Ref<Sprite> _targetSprite, _initialSprite;
};

class Action_SoundPlayer : public AnimationAction {
  FIELDS(AnimationAction, _audioTrack, _playSound)
  void ActionPlay() override;

 private:
  Ref<AudioTrackBaseSO> _audioTrack;
  // False turns the step into one that stops the track.
  bool _playSound = true;
};

class Action_TriggerEngineAnimation : public AnimationAction {
  FIELDS(AnimationAction, _animator, _triggerID)
  void ActionPlay() override { _animator->SetTrigger(_triggerID); }

 private:
  Ref<Animator> _animator;
  std::string _triggerID;
};

// Drives another animator's clip, and waits for its end unless told not to.
class Action_LumoAnimatorCaller : public AnimationAction {
  FIELDS(AnimationAction, _lumoAnimator, _animationID, _playWithAnim, _noCallBack, _callerType)
  enum class CallerType { PLAY = 0, REVERT = 1, STOP = 2 };
  void ActionPlay() override;

 private:
  void PlayClip();
  Ref<LumoAnimator> _lumoAnimator;
  std::string _animationID;
  // _playWithAnim is handed to the other clip as its playAnim; _noCallBack lets this step finish
  // without waiting for that clip.
  bool _playWithAnim = false, _noCallBack = false;
  CallerType _callerType = CallerType::PLAY;
};

}  // namespace lumo
