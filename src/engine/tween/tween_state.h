#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <vector>

#include "engine/tween/tween.h"

// Behind tween.h. What a tween is made of; motion.cpp knows its value at a moment, playback.cpp moves it through time,
// tween_list.cpp keeps all that run.
namespace lumo {

// Up to four numbers: a point, a colour, a rotation.
struct Values {
  float x = 0, y = 0, z = 0, w = 0;
  bool operator==(const Values&) const = default;
};
inline Values operator+(const Values& a, const Values& b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
inline Values operator-(const Values& a, const Values& b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
inline Values operator*(const Values& a, float s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }

// What of an object moves.
struct Property {
  Values (*read)(const TweenState&);
  void (*write)(const TweenState&, const Values&);
};
extern const Property kWorldAngles, kLocalAngles, kWorldRotation, kLocalRotation;

enum class Motion : uint8_t {
  Line,   // from start to end
  Turn,   // a rotation, the short way
  Jump,   // a line with arcs on top
  Path,   // along points, at an even speed
  Swing,  // from point to point, each one eased; ends where it began
};

enum class TweenCall : uint8_t { Start, Update, Complete, EndedOrKilled };

// A moment in the life of a sequence: a tween that begins, or a call.
struct SequenceStep {
  double start = 0;
  TweenState* tween = nullptr;
  Callback<> call;
};

struct TweenState {
  // What moves, and how
  const Property* property = nullptr;  // none: a sequence
  Ref<Object> moved;
  Motion motion = Motion::Line;
  Ease ease = kDefaultEase;
  bool relative = false, hasFrom = false, shortWay = false, curvedPath = false;
  float overshoot = 0, period = 0;
  Values start, end;  // read and worked out when it first runs
  float jumpPower = 0;
  int jumps = 1;

  // Where it stands
  double time = 0;  // seconds of its own, delay included
  double delay = 0, length = 0;
  int loops = 1;  // -1: endless
  LoopType loopType = LoopType::Restart;
  int64_t waitsFrame = -1;  // its time stands still in this frame: it was made or let go in it
  bool unscaled = false, paused = false;
  bool valuesRead = false;
  bool setAtOnce = false;  // has no length and was at its end before it ran
  bool begun = false, finished = false;
  bool over = false;           // ended or killed; the memory goes back to the pool after the next tween phase
  bool playing = false;        // inside its own callbacks, perhaps
  bool completeAsked = false;  // by one of these
  uint8_t calls = 0;           // which callbacks are set
  uint32_t life = 1;           // tells handles that it is another tween by now

  // Of a sequence
  TweenState* sequence = nullptr;  // which one runs it as a step
  std::vector<SequenceStep> steps;
  double playhead = kBeforeAll;
  double lastStart = 0;
  int pass = 0;

  // Who may end it
  Ref<Object> target;
  TweenState *previousOfTarget = nullptr, *nextOfTarget = nullptr;
  uint64_t targetSerial = 0;
  size_t place = 0;  // in the list of running tweens
  std::string id;
  Ref<Object> idObject;

  // As given, and what follows from it
  Values from, to;
  std::vector<Values> points;  // of a path or a swing, seen from the start value
  std::vector<float> marks;    // the share of the way, or of the time, at which each point is reached
  Curve curve;
  std::function<float()> get;
  std::function<void(float)> set;
  Callback<> callbacks[4];

  static constexpr double kBeforeAll = -1;  // moments at 0 are still to come
  bool IsSequence() const { return !property; }
  bool IsGone() const { return (moved.Handle() && !moved) || (target.Handle() && !target); }
  double Total() const { return loops < 0 ? std::numeric_limits<double>::infinity() : delay + length * loops; }
};

// Waits are as tolerant, so that a tween and a wait of one length end in the same frame.
constexpr double kTimeRounding = 1e-6;

// motion.cpp
void ReadStart(TweenState& tween);
// Position is 0 to 1. Incremental loops add the way of those that have passed.
void Show(const TweenState& tween, float position, int passed = 0);
float EasedPosition(const TweenState& tween, float position);
void GoOnFromHere(TweenState& tween);  // its next run adds the same way again
void PlanShake(TweenState& tween, const ShakeOptions& options);
void PlanPunch(TweenState& tween, Vec3 by, const PunchOptions& options);

// tween.cpp
void ReachEndAtOnce(TweenState& tween);  // one without length
void TakeBackEnd(TweenState& tween);

// playback.cpp
void Seek(TweenState& tween, double time);
void PutAtStart(TweenState& tween);
void ShowEnd(const TweenState& tween);  // after all its loops
void Call(TweenState& tween, TweenCall which);

// tween_list.cpp
TweenState& StartTween();
void SetTweenTarget(TweenState& tween, const Ref<Object>& target);
void BecomeStep(TweenState& tween, TweenState& sequence);  // runs with its sequence from here on
void KillTween(TweenState& tween);
void CompleteTween(TweenState& tween);

void EndTweensOf(const Object* object);  // it went: no callbacks

}  // namespace lumo
