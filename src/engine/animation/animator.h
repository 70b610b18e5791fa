#pragma once

#include <map>

#include "engine/assets/assets.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/ease.h"

namespace lumo {

// Keys over time for fields of the objects below the animator, and calls of methods by name.
struct AnimationTrack {
  std::string target;    // path below the animator's object; empty for itself
  std::string property;  // "position.x", "angle", "scale", "active", "SpriteRenderer.color.a", "SpriteRenderer.sprite" ...
  Curve curve;
  std::vector<std::pair<float, std::string>> steps;  // time and text value, for sprites and the like
};
struct AnimationCall {
  float time = 0;
  std::string method;  // found on any component of the animator's object
  Data argument;
};

class AnimationClip : public Asset {
 public:
  float length = 0;
  bool loop = false;
  std::vector<AnimationTrack> tracks;
  std::vector<AnimationCall> calls;
};

class AnimatorController;  // states, transitions and parameters, from content/animations/<name>.json

// Plays the states of its controller. Writes only what its clips hold; starts afresh when shown again.
class Animator : public Component {
  FIELDS(Component, controller, speed)
 public:
  Ref<AnimatorController> controller;
  float speed = 1;

  void SetTrigger(std::string_view name);  // kept until a transition uses it, even when set before the first frame
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  bool GetBool(std::string_view name) const;
  void SetNumber(std::string_view name, float value);
  float GetNumber(std::string_view name) const;
  void Play(std::string_view state, int layer = 0, float normalizedTime = 0);

  bool IsInState(std::string_view state, int layer = 0) const;
  std::string ClipName(int layer = 0) const;
  float ClipLength(int layer = 0) const;
  float StateTime(int layer = 0) const;  // loops done and the share of the present one
  bool IsInTransition(int layer = 0) const;

  Animator();
  ~Animator() override;
  void OnEnable() override;
  void OnDisable() override;

  struct State;

 private:
  friend void UpdateAnimators();
  std::unique_ptr<State> state_;
};

}  // namespace lumo
