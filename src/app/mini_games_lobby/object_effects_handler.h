/*
 * Describes animations as data assets and ties each to an ID, particles and sounds, so that a
 * component can play them by name. The assets hold settings alone and are handed the transform to
 * work on with each call.
 */
#pragma once

#include "framework/ui/audio/audio_track.h"

namespace lumo {

class ObjectAnimatorBase : public DataAsset {
  FIELDS(DataAsset, AnimationTime)
  float AnimationTime = 1;
  // An implementation has to pass onComplete on to its tween, as the handler doesn't call it
  // itself.
  virtual void Play(const Ref<Transform>& owner, Callback<> onComplete) = 0;
  virtual void Stop(const Ref<Transform>& owner) = 0;
};

// Keeps no record of the tweens it starts, which is why Stop needs the owner again.
class ObjectScaleAnimator : public ObjectAnimatorBase {
  FIELDS(ObjectAnimatorBase, AnimationEndScaleValue, ScaleAnimationCurve)
  Vec3 AnimationEndScaleValue{1, 1, 1};
  Curve ScaleAnimationCurve;
  void Play(const Ref<Transform>& owner, Callback<> onComplete) override;
  // Kills by target, so tweens that other code started on the same transform end too.
  void Stop(const Ref<Transform>& owner) override { Tween::KillTarget(owner); }
};

// Start times are shares of the animation's time.
struct ParticlesData {
  Ref<ParticleSystem> Particles;
  float AnimationStartTime = 0;
  RECORD(Particles, AnimationStartTime)
};
struct SoundsData {
  Ref<AudioTrackBaseSO> AudioData;
  float AnimationStartTime = 0;
  RECORD(AudioData, AnimationStartTime)
};
// IDs should differ within a list: the search takes the first match, and a later duplicate is
// never reached.
struct ObjectAnimatorData {
  std::string ID;
  Ref<ObjectAnimatorBase> Animation;
  std::vector<ParticlesData> ParticlesDataList;
  std::vector<SoundsData> SoundsDataList;
  RECORD(ID, Animation, ParticlesDataList, SoundsDataList)
};

// Plays one of an object's named animations, with particles and sounds at their moments. No scene uses it yet.
class ObjectEffectsHandler : public Component {
  FIELDS(Component, AvailableAnimationsList)
  std::vector<ObjectAnimatorData> AvailableAnimationsList;
  void PlayAnimation(const std::string& animationID, Callback<> onComplete = {}, bool playSound = true,
                     bool playEffect = true);
};

}  // namespace lumo
