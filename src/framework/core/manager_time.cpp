/*
 * Turns delays, frame counts and conditions into routines and starts them on one shared component
 * or on a component the caller names. Small coroutines hold the wait and then the call; the public
 * overloads wrap them and mostly hand back the handle of the started routine. StopRoutines
 * addresses the shared component alone. Apart from this, a queue behind a mutex carries actions
 * from other threads to OnUpdate, which takes out at most one per call.
 */
#include "framework/core/manager_time.h"

namespace lumo {

REGISTER_TYPE(ManagerTime)
REGISTER_TYPE(MainThreadRunner)

Ref<ManagerTime> ManagerTime::Instance() {
  if (!_instance) Log::Error("You got what you wanted, ha ha it's null");
  return _instance;
}

Ref<ManagerTime> ManagerTime::Shared() {
  // Nothing is assigned here: the new component has to enter itself in OnWake, which is why the
  // instance is checked a second time below.
  if (!_instance) SceneObject::Create("Manager Time Auto Instance")->Add<ManagerTime>();
  if (!_instance) {
    Log::Error("Instance Of ManagerTime is null, Make Sure you instantiate ManagerTime current inside scene");
  }
  return _instance;
}

void ManagerTime::OnWake() {
  if (!_instance) _instance = this;
  // A second instance takes its whole scene object with it, including other components there,
  // whereas a second MainThreadRunner removes only itself.
  if (_instance != this) Destroy(Ref<SceneObject>(object));
}

static Routine WaitAndCall(float seconds, Callback<> action) {
  co_await Seconds(seconds);
  action();
}

static Routine WaitFramesAndCall(int frames, Callback<> action) {
  // A count of 2 calls the action after the second end of frame; 0 or less calls it without
  // waiting.
  for (int i = 0; i < frames; ++i) co_await EndOfFrame();
  action();
}

static Routine WaitForAndCall(std::function<bool()> condition, Callback<> action) {
  co_await Until(std::move(condition));
  action();
}

static Routine WaitDoneAndCall(WaitForDone wait, Callback<> action) {
  co_await std::move(wait);
  action();
}

// The vector is taken by value so that the coroutine owns the routines while it is suspended. The
// pause also follows the last one: three routines with a delay of 0.5 add 1.5 seconds in all.
static Routine RunInTurn(std::vector<Routine> routines, float delay) {
  for (auto& routine : routines) {
    co_await routine;
    co_await Seconds(delay);
  }
}

RoutineHandle ManagerTime::Delay(float seconds, Callback<> action) {
  return Delay(WaitAndCall(seconds, std::move(action)));
}

RoutineHandle ManagerTime::Delay(Routine routine) {
  Ref<ManagerTime> runner = Shared();
  return runner ? runner->StartRoutine(std::move(routine)) : RoutineHandle();
}

RoutineHandle ManagerTime::DelayFrame(int frameTime, Callback<> action) {
  return Delay(WaitFramesAndCall(frameTime, std::move(action)));
}

RoutineHandle ManagerTime::CallOnMainThread(std::function<bool()> condition, Callback<> action) {
  return Delay(WaitForAndCall(std::move(condition), std::move(action)));
}

void ManagerTime::StopRoutines() {
  // The static method hides the base's method of the same name, so without the qualifier this
  // would call itself. It reads the instance directly, so that stopping doesn't create one.
  if (_instance) _instance->Component::StopRoutines();
}

static bool CanRunOn(const Ref<Component>& component) {
  if (!component) {
    Log::Error("Passed component is null");
    return false;
  }
  if (component->object->IsActiveInHierarchy()) return true;
  Log::Error("Unable To Run action on gameobject " + component->Name() + " which is not enabled");
  return false;
}

RoutineHandle ManagerTime::DelayUntil(const Ref<Component>& component, float timeOut, std::function<bool()> pred,
                                      Callback<> onComplete) {
  // The action runs in both cases, when the condition holds and when the time is up.
  return Delay(component, WaitDoneAndCall(WaitForDone(timeOut, std::move(pred)), std::move(onComplete)));
}

RoutineHandle ManagerTime::Delay(const Ref<Component>& component, Routine routine) {
  return CanRunOn(component) ? component->StartRoutine(std::move(routine)) : RoutineHandle();
}

RoutineHandle ManagerTime::Delay(float seconds, const Ref<Component>& component, Callback<> action) {
  return component->StartRoutine(WaitAndCall(seconds, std::move(action)));
}

void ManagerTime::StartRoutines(const Ref<Component>& component, std::vector<Routine> routines, float delay) {
  component->StartRoutine(RunInTurn(std::move(routines), delay));
}

void MainThreadRunner::OnWake() {
  if (!_instace) {
    _instace = this;
    // Other threads read the flag in ExecuteOnMainThread, so it is written under the same mutex.
    std::lock_guard lock(_mutex);
    _initialized = true;
  } else if (_instace != this) {
    Destroy(Ref<Component>(this));
  }
}

void MainThreadRunner::OnUpdate() {
  std::shared_ptr<ActionAsyncData> next;
  {
    std::lock_guard lock(_mutex);
    if (_actionsToExecute.empty()) return;
    next = std::move(_actionsToExecute.front());
    _actionsToExecute.pop();
  }
  // The lock is released by now, so an action may queue another one without blocking on the mutex.
  // The flag goes up before the call: it tells that the action was taken, not that it has
  // returned.
  next->isExecuted = true;
  if (next->action) next->action();
}

std::shared_ptr<MainThreadRunner::ActionAsyncData> MainThreadRunner::ExecuteOnMainThread(std::function<void()> action) {
  auto data = std::make_shared<ActionAsyncData>();
  std::lock_guard lock(_mutex);
  if (!_initialized) {
    Log::Error("Instance Of MainThreadRunner is null, Make Sure to Instantiate it In The Game Scene");
    // Marked as executed so that a caller polling the flag doesn't wait for a call that won't
    // come.
    data->isExecuted = true;
    return data;
  }
  data->action = std::move(action);
  _actionsToExecute.push(data);
  return data;
}

}  // namespace lumo
