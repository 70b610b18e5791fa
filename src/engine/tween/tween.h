#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/math.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/ease.h"

namespace lumo {

class Renderer;
class Label;
class Image;
class SpriteRenderer;
class Voice;
class RectTransform;
class CanvasGroup;
struct TweenState;

enum class LoopType { Restart, Yoyo, Incremental };
enum class TurnMode { Shortest, FullTurn, Add };  // FullTurn takes the angles as given, beyond 360 too

// Whatever moves: an object, a component on it, or its transform. The tween's target is the transform.
class Mover {
 public:
  template <class T>
  Mover(const Ref<T>& target) : Mover(&*target) {}
  Mover(Transform* transform) : transform(transform) {}
  Mover(SceneObject* object) : transform(object->transform) {}
  Mover(Component* component) : transform(component->transform) {}
  Ref<Transform> transform;
};

struct JumpOptions {
  float power = 1;  // height of each arc
  int jumps = 1;
  float duration = 1;
};
struct ShakeOptions {
  float duration = 1;
  float strength = 1;
  int vibrato = 10;
  float randomness = 90;
  bool fadeOut = true;
};
struct PunchOptions {
  float duration = 1;
  int vibrato = 10;
  float elasticity = 1;
};

// A value on its way. This is a handle: cheap to copy, harmless when the tween is over.
//
//   Tween::Move(card, place->Position(), 0.4f).SetEase(Ease::OutBack).OnComplete(this, &Game::CardHome);
//
// It starts by itself in this frame unless it becomes a step of a Sequence. Start values are read when it first runs.
class Tween {
 public:
  Tween() = default;

  static Tween Move(const Mover& target, Vec3 to, float duration);
  static Tween MoveX(const Mover& target, float to, float duration);
  static Tween MoveY(const Mover& target, float to, float duration);
  static Tween MoveZ(const Mover& target, float to, float duration);
  static Tween MoveLocal(const Mover& target, Vec3 to, float duration);
  static Tween MoveLocalX(const Mover& target, float to, float duration);
  static Tween MoveLocalY(const Mover& target, float to, float duration);
  static Tween Jump(const Mover& target, Vec3 to, JumpOptions options);
  static Tween JumpLocal(const Mover& target, Vec3 to, JumpOptions options);
  static Tween Path(const Mover& target, std::vector<Vec3> points, float duration, bool curved = true);

  static Tween Rotate(const Mover& target, Vec3 toDegrees, float duration, TurnMode mode = TurnMode::Shortest);
  static Tween RotateLocal(const Mover& target, Vec3 toDegrees, float duration, TurnMode mode = TurnMode::Shortest);
  static Tween Scale(const Mover& target, Vec3 to, float duration);
  static Tween Scale(const Mover& target, float to, float duration) {
    return Scale(target, Vec3{to, to, to}, duration);
  }
  static Tween ScaleX(const Mover& target, float to, float duration);
  static Tween ScaleY(const Mover& target, float to, float duration);

  static Tween ShakePosition(const Mover& target, ShakeOptions options);
  static Tween ShakeRotation(const Mover& target, ShakeOptions options);
  static Tween ShakeScale(const Mover& target, ShakeOptions options);
  static Tween PunchPosition(const Mover& target, Vec3 by, PunchOptions options);
  static Tween PunchRotation(const Mover& target, Vec3 byDegrees, PunchOptions options);
  static Tween PunchScale(const Mover& target, Vec3 by, PunchOptions options);

  // Sprites, labels and UI pictures alike.
  static Tween Color(const Ref<Renderer>& target, lumo::Color to, float duration);
  static Tween Fade(const Ref<Renderer>& target, float alpha, float duration);
  static Tween Fade(const Ref<CanvasGroup>& target, float alpha, float duration);
  static Tween FontSize(const Ref<Label>& target, float to, float duration);
  static Tween Fill(const Ref<Image>& target, float to, float duration);
  static Tween Size(const Ref<SpriteRenderer>& target, Vec2 to, float duration);
  static Tween Size(const Ref<RectTransform>& target, Vec2 to, float duration);
  static Tween Volume(const Ref<Voice>& target, float to, float duration);
  static Tween Value(std::function<float()> get, std::function<void(float)> set, float to, float duration);
  static Tween Value(float from, float to, float duration, std::function<void(float)> set);

  Tween& SetEase(Ease ease, float overshootOrAmplitude = 0, float period = 0);
  Tween& SetEase(Curve curve);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, LoopType type = LoopType::Restart);  // -1 never ends
  Tween& SetRelative(bool relative = true);                       // the end value adds to the start value
  Tween& SetFrom(Vec3 start);                                     // set at once
  Tween& SetFrom(float start);                                    // a number goes into all axes that move
  template <std::same_as<lumo::Color> C>
  Tween& SetFrom(const C& start) {
    return SetFrom(start.r, start.g, start.b, start.a);
  }
  Tween& SetId(std::string id);
  Tween& SetId(const Ref<Object>& id);
  Tween& SetTarget(const Ref<Object>& target);  // killed with it, and ends with it
  Tween& SetUnscaled(bool unscaled = true);

  template <class... A>
  Tween& OnStart(A&&... call) {
    return SetCallback(0, Callback<>(std::forward<A>(call)...));
  }
  template <class... A>
  Tween& OnUpdate(A&&... call) {
    return SetCallback(1, Callback<>(std::forward<A>(call)...));
  }
  template <class... A>
  Tween& OnComplete(A&&... call) {
    return SetCallback(2, Callback<>(std::forward<A>(call)...));
  }
  template <class... A>
  Tween& OnEndedOrKilled(A&&... call) {  // runs inside the kill; not when the target is destroyed
    return SetCallback(3, Callback<>(std::forward<A>(call)...));
  }

  bool IsActive() const;   // neither over nor killed
  bool IsPlaying() const;  // active and not paused
  void Pause();
  void Play();
  void Kill();      // leaves the value where it is
  void Complete();  // jumps to the end and completes; an endless one just stops
  bool KeepWaiting() const { return IsActive(); }

  // These count what they ended. The target is the exact transform or renderer a tween works on, or what SetTarget
  // said: not its children, not steps inside a sequence. An object or a component of a game stands for its transform
  // too.
  static int KillTarget(const Ref<Object>& target, bool complete = false);
  static int KillId(std::string_view id, bool complete = false);
  static int KillId(const Ref<Object>& id, bool complete = false);
  static int KillAll();
  static bool IsTweening(const Ref<Object>& target);
  static int RunningCount();

  explicit Tween(TweenState& state);
  TweenState* State() const;  // none when it is over

 protected:
  Tween& SetCallback(int which, Callback<> call);
  Tween& SetFrom(float x, float y, float z, float w);

  TweenState* state_ = nullptr;
  uint32_t life_ = 0;  // the state's memory serves other tweens later
};

// Steps at times of their own, looped, eased, paused and killed as one. Each loop runs all callbacks again. A step is
// set up (length, delay, loops) before it is added.
class Sequence : public Tween {
 public:
  Sequence();  // starts by itself in this frame, empty or not; steps can be added until it runs
  Sequence(const Tween& built) : Tween(built) {}  // Sequence s = Sequence().Append(a).SetLoops(2);

  Sequence& Append(const Tween& step);              // after all that is there
  Sequence& Join(const Tween& step);                // together with the step added last
  Sequence& Insert(float time, const Tween& step);  // seconds from the start
  Sequence& AppendInterval(float seconds);
  template <class... A>
  Sequence& AppendCallback(A&&... call) {
    return AddCallback(-1, Callback<>(std::forward<A>(call)...));
  }
  template <class... A>
  Sequence& InsertCallback(float time, A&&... call) {
    return AddCallback(time, Callback<>(std::forward<A>(call)...));
  }

 private:
  Sequence& AddCallback(float time, Callback<> call);
};

}  // namespace lumo
