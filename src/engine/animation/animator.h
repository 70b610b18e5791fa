#pragma once

#include <memory>

#include "engine/animation/controller.h"
#include "engine/core/listed.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// Plays the states of its controller. Writes only what its clips hold. Hiding the object forgets state and parameters:
// shown again, it starts afresh. Switched off by itself, it keeps its pose and goes on from there.
class Animator : public Component, public Listed<Animator> {
  FIELDS(Component, controller, speed)
 public:
  Ref<AnimatorController> controller;
  float speed = 1;

  void SetTrigger(std::string_view name);  // kept until a transition uses it, even when set before the first frame
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  void SetNumber(std::string_view name, float value);

  // From its start or a later share of its clip; in any layer, unless one is named. Seen in this frame.
  void Play(std::string_view state, int layer = -1, float normalizedTime = 0);

  bool IsInState(std::string_view state, int layer = 0) const;
  std::string StateName(int layer = 0) const;
  std::string ClipName(int layer = 0) const;
  float ClipLength(int layer = 0) const;
  float StateTime(int layer = 0) const;  // loops done and the share of the present one

  Animator();
  ~Animator() override;
  void OnDisable() override;

 private:
  struct Playback;
  friend void UpdateAnimators();
  Playback* Played() const;  // none without a controller

  bool IsDue() const;
  void Update(float seconds);
  void Forget();

  mutable std::shared_ptr<Playback> playback_;
  uint64_t age_;             // smaller in older ones
  int64_t updatedIn_ = -1;   // frame
  bool isForgotten_ = true;  // hidden since it could last run
};

}  // namespace lumo
