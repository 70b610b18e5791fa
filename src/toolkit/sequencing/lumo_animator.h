#pragma once

#include "toolkit/sequencing/animation_action.h"

namespace lumo {

// A clip: timed steps, played together. Its object's name is the id by which it is asked for.
class LumoAnimation : public Component {
  FIELDS(Component, _animationDelay, _actionsList)
  enum class Initialization { NONE = 0, ON_AWAKE = 1, ON_START = 2, ON_ENABLE = 3 };
  using ActionEvent = AnimationAction::ActionEvent;

  void Initialize();
  void Play(bool playAnim, Callback<> animCompleteEvent, const ActionEvent& actionStartEvent,
            const ActionEvent& actionEndEvent);
  void Stop();
  void Revert();
  void Reset();
  void EnterFrame();

  const std::string& ActionID() const { return Name(); }
  const std::vector<Ref<AnimationAction>>& ActionList() const { return _actionsList; }
  float TotalAnimationTime() const { return _totalAnimationTime; }

 private:
  float _animationDelay = 0;
  std::vector<Ref<AnimationAction>> _actionsList;
  float _totalAnimationTime = 0;
  bool _actionsOn = false;  // the time line runs
  bool _playAnim = false;
  Callback<> _animCompleteEvent;
  float _timeLine = 0;
};

// Plays the clips of one object by their ids:
//
//   { "name": "Bear", "LumoAnimator": { "_actionCliptList": "Clips/*" }, "children": [
//     { "name": "Clips", "children": [
//       { "name": "Correct", "LumoAnimation": { "_actionsList": "./*" }, "children": [
//         { "name": "Grow", "Anim_Scale": { "_objectTR": "Bear", "_toScaleValue": 1.5, "_animDuration": 0.2 } },
//         { "name": "Cheer", "Action_SoundPlayer": { "_audioTrack": "Hooray", "_animLocalStartTime": 0.2 } }
//       ] } ] } ] }
class LumoAnimator : public Component {
  FIELDS(Component, _actionCliptList, _autoInitialization)
  METHODS(Component, PlayNoReturn, Stop, Revert)
  using Initialization = LumoAnimation::Initialization;
  using ActionEvent = AnimationAction::ActionEvent;

  void Initialize();
  // Completes at once, inside the call, when nothing is left to wait for. False when there is no such clip.
  bool Play(const std::string& actionID, bool playAnim = true, Callback<> animCompleteEvent = nullptr,
            const ActionEvent& actionStartEvent = nullptr, const ActionEvent& actionEndEvent = nullptr);
  void PlayNoReturn(const std::string& actionID) { Play(actionID); }
  void Stop(const std::string& actionID);
  bool Revert(const std::string& actionID);                       // back to how things were at first
  float GetAnimationDuration(const std::string& actionID) const;  // known once it was played
  bool TryGetActionClip(const std::string& actionID, Ref<LumoAnimation>& clip) const;
  void LogActionNotFountWarning(const std::string& lead, const std::string& actionID) const;
  void EnterFrame();
  const std::vector<Ref<LumoAnimation>>& ActionClipList() const { return _actionCliptList; }

  void OnWake() override;
  void OnFirstFrame() override;
  void OnEnable() override;

 private:
  std::vector<Ref<LumoAnimation>> _actionCliptList;
  Initialization _autoInitialization = Initialization::ON_AWAKE;
};

// Moves all animators on, shown or hidden.
class LumoAnimatorManager : public Component {
  FIELDS(Component)
  static Ref<LumoAnimatorManager> Create();
  static void AddAnimator(const Ref<LumoAnimator>& animator);
  void OnUpdate() override;

 private:
  static inline PerRun<std::vector<Ref<LumoAnimator>>> _animatorsList;
  static inline Ref<LumoAnimatorManager> _manager;
};

}  // namespace lumo
