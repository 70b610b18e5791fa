#pragma once

#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/tween/ease.h"

namespace lumo {

// One property over time.
struct AnimationTrack {
  enum class Mode { Set, Add, Multiply };  // the last two start from the pose that the object had at first

  std::string target;    // path below the animator's object; empty for itself
  std::string property;  // "position.x", "angle", "scale.y", "active", "color.a", "SpriteRenderer.sprite" ...
  Mode mode = Mode::Set;
  bool optional = false;                      // some objects lack the target
  Curve curve;                                // when all values are numbers
  std::vector<std::pair<float, Data>> steps;  // time and value, for all that can't change smoothly
};

struct AnimationCall {
  float time = 0;
  std::string method;  // found on any component of the animator's object
  Data argument;
};

struct AnimationClip {
  std::string name;
  float length = 0;
  bool loop = false;
  std::vector<AnimationTrack> tracks;
  std::vector<AnimationCall> calls;
};

struct AnimatorParameter {
  enum class Kind { Trigger, Bool, Number };

  std::string name;
  Kind kind = Kind::Trigger;
  float value = 0;  // 1 for a set trigger and for true
};

// A number written in the file, or the parameter that holds it.
struct AnimatorNumber {
  float value = 0;
  int parameter = -1;
};

struct AnimatorTransition {
  enum class Test { IsSet, IsNotSet, Above, Below, Equals };
  struct Condition {
    int parameter = 0;
    Test test = Test::IsSet;
    float value = 0;
  };

  int target = 0;
  std::vector<Condition> conditions;  // all must hold
  float exitTime = -1;                // loops that the state has played at least; below 0: none needed
};

struct AnimatorState {
  std::string name;
  int clip = -1;
  bool loop = false;
  float blend = 0;                  // seconds from the pose before to this state's
  AnimatorNumber speed{1}, offset;  // the offset is a share of the clip
  std::vector<AnimatorTransition> transitions;
};

struct AnimatorLayer {
  std::vector<AnimatorState> states;  // it begins in the first
  std::vector<AnimatorTransition> fromAny;
};

// What an animator plays, and when: from content/animations/<name>.json, described in controller_file.cpp.
class AnimatorController : public Asset {
 public:
  std::vector<AnimatorParameter> parameters;
  std::vector<AnimatorLayer> layers;  // run side by side; later ones win a property
  std::vector<AnimationClip> clips;

  int FindParameter(std::string_view name) const;  // -1 when there is none
  // Throws DataError where something is wrong.
  static std::unique_ptr<AnimatorController> Read(const Data& data, const std::string& file);
};

}  // namespace lumo
