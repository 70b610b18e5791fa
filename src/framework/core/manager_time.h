#pragma once

#include <atomic>
#include <mutex>
#include <queue>

#include "engine/engine.h"

namespace lumo {

// Ends when the condition holds or the time-out, counted in game time, has run out. Ask the condition again to learn
// which it was.
class WaitForDone {
 public:
  WaitForDone(float timeout, std::function<bool()> predicate) : m_Predicate(std::move(predicate)), m_timeout(timeout) {}
  bool KeepWaiting() {
    m_timeout -= Time::Delta();
    return m_timeout > 0 && !m_Predicate();
  }

 private:
  std::function<bool()> m_Predicate;
  float m_timeout;
};

// The same in real time.
class WaitForDoneRealtime {
 public:
  WaitForDoneRealtime(float realtimeInSeconds, std::function<bool()> predicate)
      : _predicate(std::move(predicate)), _timeTargetInRealTime(Time::Real() + realtimeInSeconds) {}
  bool KeepWaiting() const { return Time::Real() < _timeTargetInRealTime && !_predicate(); }

 private:
  std::function<bool()> _predicate;
  double _timeTargetInRealTime;
};

// The app's shared timers. A game's end stops them all. Give the action its owner, so that it is skipped when the owner
// is gone: ManagerTime::Delay(0.5f, {this, &Game::ShowNext}).
class ManagerTime : public Component {
 public:
  static Ref<ManagerTime> Instance();  // logs an error when there is none

  static RoutineHandle Delay(float seconds, Callback<> action);
  static RoutineHandle Delay(Routine routine);
  static RoutineHandle DelayFrame(int frameTime, Callback<> action);  // ends of frames
  static RoutineHandle CallOnMainThread(std::function<bool()> condition, Callback<> action);
  static void StopRoutines();

  // On a component of the caller's.
  static RoutineHandle DelayUntil(const Ref<Component>& component, float timeOut, std::function<bool()> pred,
                                  Callback<> onComplete);
  static RoutineHandle Delay(const Ref<Component>& component, Routine routine);
  static RoutineHandle Delay(float seconds, const Ref<Component>& component, Callback<> action);
  static void StartRoutines(const Ref<Component>& component, std::vector<Routine> routines, float delay);

  void OnWake() override;
  void OnDisable() override { Component::StopRoutines(); }

 private:
  static Ref<ManagerTime> Shared();
  static inline Ref<ManagerTime> _instance;
};

// Runs actions that other threads ask for, one a frame, in their order.
class MainThreadRunner : public Component {
 public:
  // Executed once the main thread has taken the action; at once, with an error and no call, where no runner ever was.
  struct ActionAsyncData {
    std::function<void()> action;
    std::atomic<bool> isExecuted = false;
  };
  static std::shared_ptr<ActionAsyncData> ExecuteOnMainThread(std::function<void()> action);

  void OnWake() override;
  void OnUpdate() override;

 private:
  static inline Ref<MainThreadRunner> _instace;
  static inline std::mutex _mutex;  // guards what follows
  static inline PerRun<bool> _initialized = false;
  static inline PerRun<std::queue<std::shared_ptr<ActionAsyncData>>> _actionsToExecute;
};

}  // namespace lumo
