#include "engine/time/routine.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/player/census.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"

namespace lumo {

struct RoutineState : std::enable_shared_from_this<RoutineState> {
  std::vector<Routine::Frame> frames;  // inner ones last
  RoutineWait wait;
  std::shared_ptr<void> kept;
  Component* owner = nullptr;
  int64_t waitsSince = 0;  // the frame
  std::vector<std::shared_ptr<RoutineState>> waiters;
  bool running = false, stopped = false, done = false;
  bool failed = false;  // what ended last

  ~RoutineState() { FreeFrames(); }

  void FreeFrames() {
    while (!frames.empty()) {
      Routine::Frame frame = frames.back();
      frames.pop_back();
      frame.destroy();
    }
    kept = nullptr;
    wait = {};
    waiters.clear();  // they never go on; their owners free them
  }
};

namespace {

using StatePtr = std::shared_ptr<RoutineState>;
constexpr double kRounding = 1e-6;  // sums of frame times are never exact

struct TimedCall {
  CallId id;
  Component* owner;
  double due;
  double interval;
  Callback<> call;
};

struct Scheduler {
  std::vector<StatePtr> waiting, endOfFrame;  // in the order in which their waits began
  std::unordered_map<Component*, std::vector<StatePtr>> byOwner;
  std::vector<std::shared_ptr<TimedCall>> calls;
  CallId nextCall = 1;
} scheduler;

void Forget(const StatePtr& state) {
  auto owned = scheduler.byOwner.find(state->owner);
  if (owned == scheduler.byOwner.end()) return;
  auto& states = owned->second;
  auto found = std::find(states.begin(), states.end(), state);
  if (found == states.end()) return;
  *found = std::move(states.back());
  states.pop_back();
  if (states.empty()) scheduler.byOwner.erase(owned);
}

void Resume(const StatePtr& state);

void Finish(const StatePtr& state) {
  state->done = true;
  state->kept = nullptr;
  Forget(state);
  for (auto& waiter : std::exchange(state->waiters, {}))
    if (!waiter->stopped) Resume(waiter);
}

void Suspend(const StatePtr& state) {
  state->waitsSince = Time::Frame();
  switch (state->wait.kind) {
    case RoutineWait::Kind::EndOfFrame: scheduler.endOfFrame.push_back(state); break;
    case RoutineWait::Kind::Routine: state->wait.other->waiters.push_back(state); break;
    default: scheduler.waiting.push_back(state);
  }
}

// Runs to the next wait. A routine stopped meanwhile, even by itself, still gets there and is freed then.
void Resume(const StatePtr& state) {
  state->wait = {};
  state->running = true;
  while (!state->frames.empty()) {
    size_t depth = state->frames.size();
    Routine::Frame frame = state->frames.back();
    frame.resume();
    if (frame.done()) {
      state->frames.pop_back();
      frame.destroy();
    } else if (state->frames.size() == depth) {
      break;  // it waits
    }
    if (state->stopped) break;
  }
  state->running = false;
  if (state->stopped) return state->FreeFrames();
  if (state->frames.empty()) return Finish(state);
  Suspend(state);
}

bool IsDue(const RoutineState& state) {
  const RoutineWait& wait = state.wait;
  if (wait.kind == RoutineWait::Kind::EndOfFrame) return true;
  if (state.waitsSince == Time::Frame()) return false;  // whatever it waits for, it lasts a frame
  switch (wait.kind) {
    case RoutineWait::Kind::Seconds: return Time::Now() >= wait.due - kRounding;
    case RoutineWait::Kind::RealSeconds: return Time::Real() >= wait.due - kRounding;
    case RoutineWait::Kind::Condition: return !wait.keepWaiting();
    default: return true;
  }
}

void ResumeDue(std::vector<StatePtr>& list) {
  std::vector<StatePtr> asked = std::exchange(list, {}), later;
  for (auto& state : asked) {  // one by one: what a routine does may hold up the next
    if (state->stopped) continue;
    bool isDue = true;
    state->running = true;                    // a condition may stop its own routine
    Guarded([&] { isDue = IsDue(*state); });  // one that fails must not hold it for good
    state->running = false;
    if (state->stopped) {
      state->FreeFrames();
    } else if (isDue) {
      Resume(state);
    } else {
      later.push_back(std::move(state));
    }
  }
  list.insert(list.begin(), later.begin(), later.end());  // before the waits that began meanwhile
}

void StopState(const StatePtr& state) {
  if (state->stopped || state->done) return;
  state->stopped = true;
  Forget(state);
  if (!state->running) state->FreeFrames();
}

}  // namespace

Routine::~Routine() {
  if (frame_) frame_.destroy();
}

bool RoutineHandle::IsRunning() const { return state_ && !state_->done && !state_->stopped; }

void RoutineHandle::Stop() {
  if (state_) StopState(state_);
}

void Routine::promise_type::unhandled_exception() {
  state->failed = true;
  LogCurrentException(("routine" + (state->owner ? " of " + Described(*state->owner) : "")).c_str());
}

void Routine::promise_type::CountFailure() {
  constexpr int kMostInAFrame = 100;
  if (std::exchange(failuresAt, Time::Frame()) != Time::Frame()) failures = 0;
  if (++failures == kMostInAFrame) throw std::runtime_error("it goes on and on with what fails at once");
}

void Routine::promise_type::InnerWaiter::await_resume() {
  if (std::exchange(promise->state->failed, false)) promise->CountFailure();
}

void Routine::promise_type::Waiter::await_suspend(Frame) { promise->state->wait = std::move(wait); }

void Routine::promise_type::InnerWaiter::await_suspend(Frame) {
  inner.promise().state = promise->state;
  promise->state->frames.push_back(inner);
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(Seconds wait) {
  if (wait.seconds <= 0) return await_transform(NextFrame());
  return {this, {.kind = RoutineWait::Kind::Seconds, .due = Time::Now() + wait.seconds}};
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(RealSeconds wait) {
  if (wait.seconds <= 0) return await_transform(NextFrame());
  return {this, {.kind = RoutineWait::Kind::RealSeconds, .due = Time::Real() + wait.seconds}};
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(NextFrame) {
  return {this, {.kind = RoutineWait::Kind::NextFrame}};
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(EndOfFrame) {
  return {this, {.kind = RoutineWait::Kind::EndOfFrame}};
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(Until wait) {
  double end = wait.timeOut < 0 ? 1e300 : Time::Now() + wait.timeOut;
  return WaitWhile(
      [condition = std::move(wait.condition), end] { return Time::Now() < end - kRounding && !condition(); });
}

Routine::promise_type::Waiter Routine::promise_type::await_transform(const RoutineHandle& handle) {
  if (handle && handle.State()->done && handle.State()->failed) CountFailure();
  if (!handle || handle.State()->done) return {this, {}};
  return {this, {.kind = RoutineWait::Kind::Routine, .other = handle.State()}};
}

Routine::promise_type::Waiter Routine::promise_type::WaitWhile(std::function<bool()> keepWaiting) {
  return {this, {.kind = RoutineWait::Kind::Condition, .keepWaiting = std::move(keepWaiting)}};
}

Routine::promise_type::InnerWaiter Routine::promise_type::await_transform(Routine&& inner) {
  return {this, inner.Release()};
}

RoutineHandle Component::StartRoutine(Routine routine) { return StartRoutine(std::move(routine), nullptr); }

RoutineHandle Component::StartRoutine(Routine routine, std::shared_ptr<void> kept) {
  if (IsDestroyed() || !object->IsActiveInHierarchy()) {
    Log::Error("a routine can't start on \"" + object->name + "\", which is hidden");
    return {};
  }
  auto state = std::make_shared<RoutineState>();
  state->owner = this;
  state->kept = std::move(kept);
  Routine::Frame frame = routine.Release();
  frame.promise().state = state.get();
  state->frames.push_back(frame);
  scheduler.byOwner[this].push_back(state);
  Resume(state);
  return RoutineHandle(state);
}

void Component::StopRoutines() { StopRoutinesOf(this); }

void StopRoutinesOf(Component* component) {
  auto owned = scheduler.byOwner.find(component);
  if (owned == scheduler.byOwner.end()) return;
  std::vector<StatePtr> states = owned->second;
  for (auto& state : states) StopState(state);
}

CallId Component::CallRepeating(float firstSeconds, float interval, Callback<> call) {
  if (IsDestroyed()) return 0;
  CallId id = scheduler.nextCall++;
  scheduler.calls.push_back(
      std::make_shared<TimedCall>(TimedCall{id, this, Time::Now() + firstSeconds, interval, std::move(call)}));
  return id;
}

void Component::CancelCall(CallId id) {
  for (auto& call : scheduler.calls)
    if (call->id == id && call->owner == this) call->owner = nullptr;
}

void Component::CancelCalls() { DropCallsOf(this); }

void DropCallsOf(Component* component) {
  for (auto& call : scheduler.calls)
    if (call->owner == component) call->owner = nullptr;
}

static void RunTimedCalls() {
  auto calls = scheduler.calls;  // they may add and cancel others
  for (auto& call : calls) {
    while (call->owner && call->due <= Time::Now() + kRounding) {
      bool repeats = call->interval > 0;
      call->due += repeats ? call->interval : 0;
      if (!repeats) call->owner = nullptr;
      Guarded([&] { call->call(); });
    }
  }
  std::erase_if(scheduler.calls, [](auto& call) { return !call->owner; });
}

void ResumeRoutines() {
  ResumeDue(scheduler.waiting);
  RunTimedCalls();
}

void ResumeEndOfFrameRoutines() { ResumeDue(scheduler.endOfFrame); }

std::vector<Activity> RunningRoutines() {
  std::vector<Activity> routines;
  for (auto& [owner, states] : scheduler.byOwner)
    for (auto& state : states) routines.push_back({reinterpret_cast<uintptr_t>(state.get()), owner});
  return routines;
}

std::vector<Activity> WaitingCalls() {
  std::vector<Activity> calls;
  for (auto& call : scheduler.calls)
    if (call->owner) calls.push_back({static_cast<uint64_t>(call->id), call->owner});
  return calls;
}

void EndRoutines() {
  while (!scheduler.byOwner.empty()) StopRoutinesOf(scheduler.byOwner.begin()->first);
  scheduler = {};
}

}  // namespace lumo
