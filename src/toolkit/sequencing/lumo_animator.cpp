/*
 * Runs clips of timed steps. LumoAnimator finds a clip by its id and passes Play, Stop and Revert
 * on to it; the clip starts the steps that are due at once and leaves the rest to its time line.
 * LumoAnimatorManager moves that line on: each update goes from the manager through its animators
 * and their clips to the steps. An animator joins the manager's list in Initialize, so a clip with
 * delayed steps needs that call before it can advance.
 */
#include "toolkit/sequencing/lumo_animator.h"

namespace lumo {

REGISTER_TYPE(LumoAnimation)
REGISTER_TYPE(LumoAnimator)
REGISTER_TYPE(LumoAnimatorManager)

void LumoAnimation::Initialize() {
  for (auto& action : _actionsList) action->Initialize();
}

void LumoAnimation::Play(bool playAnim, Callback<> animCompleteEvent, const ActionEvent& actionStartEvent,
                         const ActionEvent& actionEndEvent) {
  // Playing a clip that still runs replaces its callback, and the earlier one is then not called.
  _animCompleteEvent = std::move(animCompleteEvent);
  _playAnim = playAnim;
  _actionsOn = false;
  _totalAnimationTime = _timeLine = 0;
  bool isPending = false;
  for (auto& action : _actionsList) {
    action->Reset();
    // With a clip delay of 0.5, a step at 0.2 that lasts 0.3 starts at 0.7 and ends at 1.0. The
    // latest such end becomes the total time.
    float start = _animationDelay + action->AnimLocalStartTime();
    _totalAnimationTime = std::max(_totalAnimationTime, start + action->AnimDuration());
    action->SetAnimStartTime(start, actionStartEvent, actionEndEvent);
    // A step due at 0 plays inside this call rather than a frame later.
    if (start > 0) {
      isPending = true;
    } else {
      action->Play(playAnim);
    }
  }
  // With playAnim the end is left to EnterFrame, even for an empty clip. Without it, a clip whose
  // steps all start at 0 completes right here.
  _actionsOn = isPending || playAnim;
  if (!_actionsOn) _animCompleteEvent();
}

void LumoAnimation::EnterFrame() {
  if (!_actionsOn) return;
  _timeLine += Time::Delta();
  for (auto& action : _actionsList) {
    action->CheckAction(_playAnim, _timeLine);
    if (!_actionsOn) return;  // a callback stopped the clip
  }
  // The steps' states decide the end, not the total time: a step that waits for another clip keeps
  // this one open for longer.
  for (auto& action : _actionsList)
    if (action->CurrentActionState() != AnimationAction::ActionState::DONE) return;
  // Cleared before the callback, which may play this same clip again; cleared afterwards, it would
  // halt the new run.
  _actionsOn = false;
  _animCompleteEvent();
}

// Does not call _animCompleteEvent, so whoever waits for the clip's end hears nothing from here.
void LumoAnimation::Stop() {
  _actionsOn = false;
  for (auto& action : _actionsList) action->Stop();
}

void LumoAnimation::Revert() {
  // The steps are stopped first, so that no running one writes over the restored values.
  Stop();
  for (auto& action : _actionsList) action->Revert();
}

void LumoAnimation::Reset() {
  _actionsOn = false;
  for (auto& action : _actionsList) action->Reset();
}

void LumoAnimator::OnWake() {
  if (_autoInitialization == Initialization::ON_AWAKE) Initialize();
}
void LumoAnimator::OnFirstFrame() {
  if (_autoInitialization == Initialization::ON_START) Initialize();
}
void LumoAnimator::OnEnable() {
  if (_autoInitialization == Initialization::ON_ENABLE) Initialize();
}

// May be called more than once, as the manager lists an animator a single time. With
// Initialization::NONE the owner has to call it.
void LumoAnimator::Initialize() {
  for (auto& clip : _actionCliptList) clip->Initialize();
  LumoAnimatorManager::AddAnimator(this);
}

bool LumoAnimator::TryGetActionClip(const std::string& actionID, Ref<LumoAnimation>& clip) const {
  // The first clip with the id wins. On a miss, clip is left as it was.
  for (auto& each : _actionCliptList)
    if (each->ActionID() == actionID) return clip = each, true;
  return false;
}

bool LumoAnimator::Play(const std::string& actionID, bool playAnim, Callback<> animCompleteEvent,
                        const ActionEvent& actionStartEvent, const ActionEvent& actionEndEvent) {
  Ref<LumoAnimation> clip;
  if (!TryGetActionClip(actionID, clip)) {
    // An unknown id still completes, so a step or caller that waits for the end does not hang.
    animCompleteEvent();
    LogActionNotFountWarning("Unable to play", actionID);
    return false;
  }
  clip->Play(playAnim, std::move(animCompleteEvent), actionStartEvent, actionEndEvent);
  return true;
}

void LumoAnimator::Stop(const std::string& actionID) {
  Ref<LumoAnimation> clip;
  TryGetActionClip(actionID, clip) ? clip->Stop() : LogActionNotFountWarning("Unable to stop", actionID);
}

bool LumoAnimator::Revert(const std::string& actionID) {
  Ref<LumoAnimation> clip;
  if (!TryGetActionClip(actionID, clip)) return LogActionNotFountWarning("Unable to play", actionID), false;
  clip->Revert();
  return true;
}

float LumoAnimator::GetAnimationDuration(const std::string& actionID) const {
  Ref<LumoAnimation> clip;
  return TryGetActionClip(actionID, clip) ? clip->TotalAnimationTime() : 0;
}

void LumoAnimator::LogActionNotFountWarning(const std::string& lead, const std::string& actionID) const {
  Log::Warning(lead + " LumoAnimation with actionID: " + actionID + " not fount in actionCliptList");
}

void LumoAnimator::EnterFrame() {
  for (auto& clip : _actionCliptList) clip->EnterFrame();
}

Ref<LumoAnimatorManager> LumoAnimatorManager::Create() {
  if (_manager) return _manager;
  _manager = SceneObject::Create("LumoAnimatorManager")->Add<LumoAnimatorManager>();
  _manager->object->OutliveScene();
  return _manager;
}

void LumoAnimatorManager::AddAnimator(const Ref<LumoAnimator>& animator) {
  Create();
  // An animator listed twice would get Time::Delta() twice a frame and run at double speed.
  if (std::ranges::find(_animatorsList, animator) == _animatorsList.end()) _animatorsList.push_back(animator);
}

void LumoAnimatorManager::OnUpdate() {
  // Backwards, so that an erased entry shifts only those already visited, and animators added
  // meanwhile wait for the next update. An empty list ends the loop before i is used.
  for (size_t i = _animatorsList.size(); i-- > 0;) {
    // A copy, since EnterFrame may add an animator and make the vector move its entries.
    Ref<LumoAnimator> animator = _animatorsList[i];
    if (!animator) {
      _animatorsList.erase(_animatorsList.begin() + static_cast<std::ptrdiff_t>(i));
    } else {
      Guarded([&] { animator->EnterFrame(); });  // one with broken content holds up no other
    }
  }
}

}  // namespace lumo
