/*
 * Looks up an animation by its ID, runs it on the object's own transform and books its particles
 * and sounds as delayed calls. A new request replaces the one before, including whatever of it was
 * still waiting to play.
 */
#include "app/mini_games_lobby/object_effects_handler.h"

namespace lumo {

REGISTER_TYPE(ObjectScaleAnimator)
REGISTER_TYPE(ObjectEffectsHandler)

void ObjectScaleAnimator::Play(const Ref<Transform>& owner, Callback<> onComplete) {
  Tween::Scale(owner, AnimationEndScaleValue, AnimationTime).SetEase(ScaleAnimationCurve).OnComplete(onComplete);
}

void ObjectEffectsHandler::PlayAnimation(const std::string& animationID, Callback<> onComplete, bool playSound,
                                         bool playEffect) {
  // Stopping comes before the lookup, so an unknown ID also ends what was running. After Play it
  // would kill the new tween.
  for (auto& each : AvailableAnimationsList) each.Animation->Stop(transform);
  CancelCalls();
  auto entry = std::ranges::find(AvailableAnimationsList, animationID, &ObjectAnimatorData::ID);
  if (entry == AvailableAnimationsList.end())
    return Log::Warning("Couldn't find animation on object: " + Name() + ", with id: " + animationID);
  entry->Animation->Play(transform, std::move(onComplete));
  // With an animation of 2 seconds, a start of 0.25 fires after 0.5 seconds.
  float seconds = entry->Animation->AnimationTime;
  for (auto& [particles, start] : entry->ParticlesDataList)
    if (playEffect) CallLater(start * seconds, {this, [particles] { particles->Play(); }});
  for (auto& [track, start] : entry->SoundsDataList)
    if (playSound && track) CallLater(start * seconds, {this, [track] { track->Play(); }});
}

}  // namespace lumo
