#pragma once

#include <string_view>
#include <vector>

#include "engine/core/register.h"
#include "engine/time/routine.h"

namespace lumo {

class SceneObject;
class Transform;

// What scene objects are made of. Override the engine's calls publicly; there is no need to call the base.
class Component : public Object {
 public:
  template <class Visitor>
  static void Fields(Visitor& visitor) {
    visitor.template Field<&Component::enabled_>("enabled");
  }
  template <class Visitor>
  static void Methods(Visitor&) {}
  // Smaller numbers run earlier within a phase of the frame; redeclare it in the class to change it.
  static constexpr int kOrder = 0;

  virtual void OnWake() {}        // once, when first active in the hierarchy
  virtual void OnEnable() {}      // at each switch to active and enabled, the first time after OnWake
  virtual void OnFirstFrame() {}  // after everything in the scene woke, before the first OnUpdate
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnAppPause(bool paused) { (void)paused; }
  virtual void OnAppFocus(bool focused) { (void)focused; }

  SceneObject* object = nullptr;
  Transform* transform = nullptr;
  const std::string& Name() const override;  // the object's

  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  // Shorthands for what games ask all the time.
  Vec3 Position() const;
  void SetPosition(Vec3 world);
  void SetPosition(Vec2 world);
  void SetActive(bool active);

  template <class T>
  Ref<T> Get() const;  // on the same object
  template <class T>
  Ref<T> GetInChildren(bool hiddenToo = false) const;
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(bool hiddenToo = false) const;
  template <class T>
  Ref<T> GetInParents() const;

  // Runs to its first wait inside the call. Ends when stopped, when the object is hidden, or destroyed.
  RoutineHandle StartRoutine(Routine routine);
  // For a lambda that is a routine itself: what it captured lives as long as it runs.
  template <class F>
    requires std::is_same_v<std::invoke_result_t<F&>, Routine>
  RoutineHandle StartRoutine(F function) {
    auto kept = std::make_shared<F>(std::move(function));
    return StartRoutine((*kept)(), kept);
  }
  void StopRoutines();

  // Timed calls go on while the object is hidden and catch up after long frames.
  CallId CallLater(float seconds, Callback<> call) { return CallRepeating(seconds, -1, std::move(call)); }
  CallId CallRepeating(float firstSeconds, float interval, Callback<> call);
  void CancelCall(CallId id);
  void CancelCalls();

 private:
  friend class SceneObject;
  friend class World;
  RoutineHandle StartRoutine(Routine routine, std::shared_ptr<void> kept);

  bool enabled_ = true;
  bool woken_ = false;
  bool running_ = false;  // between its enabled and its disabled call
  bool started_ = false;
  bool waitsForStart_ = false;
  bool dying_ = false;  // its last calls run, or have run
  unsigned calls_ = 0;
  int order_ = 0;
  uint64_t serial_ = 0;
};

// Which engine calls a class answers, so that only those are made.
enum EngineCall : unsigned { kCallsUpdate = 1, kCallsLateUpdate = 2, kCallsAppPause = 4, kCallsAppFocus = 8 };

template <class T>
unsigned CallsOf() {
  unsigned calls = 0;
  if (!std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>) calls |= kCallsUpdate;
  if (!std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>) calls |= kCallsLateUpdate;
  if (!std::is_same_v<decltype(&T::OnAppPause), void (Component::*)(bool)>) calls |= kCallsAppPause;
  if (!std::is_same_v<decltype(&T::OnAppFocus), void (Component::*)(bool)>) calls |= kCallsAppFocus;
  return calls;
}

}  // namespace lumo
