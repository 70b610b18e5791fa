#pragma once

#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/core/object.h"

namespace lumo {

class Component;
struct RoutineState;

// Waits of at least one frame; those due in the same frame go on in the order in which they began.
struct Seconds {
  float seconds;
};
struct RealSeconds {
  float seconds;
};
struct NextFrame {};
struct EndOfFrame {};
// Ends when the condition holds, asked once a frame, or after the time-out in game seconds.
struct Until {
  std::function<bool()> condition;
  float timeOut = -1;
};

// Stops or watches a started routine. Does no harm when the routine is long over.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<RoutineState> state) : state_(std::move(state)) {}
  bool IsRunning() const;
  void Stop();
  explicit operator bool() const { return state_ != nullptr; }
  const std::shared_ptr<RoutineState>& State() const { return state_; }

 private:
  std::shared_ptr<RoutineState> state_;
};

// Code that waits across frames:
//
//   Routine Game::ShowBoxes(float delay) {
//     co_await Seconds(delay);
//     for (auto& box : boxes) { box->Show(); co_await Seconds(0.6f); }
//   }
//
// Start it with StartRoutine, or co_await it inside another one. Take arguments by value: they must outlive the waits.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  explicit Routine(Frame frame) : frame_(frame) {}
  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Routine();
  Frame Release() { return std::exchange(frame_, nullptr); }

 private:
  Frame frame_;
};

struct RoutineWait {
  enum class Kind : uint8_t { None, Seconds, RealSeconds, NextFrame, EndOfFrame, Condition, Routine };
  Kind kind = Kind::None;
  double due = 0;                     // game or real time
  std::function<bool()> keepWaiting;  // asked once a frame
  std::shared_ptr<RoutineState> other;
};

struct Routine::promise_type {
  promise_type() = default;
  // A routine that is a method keeps its object's memory, so that it may finish its step after a Destroy.
  template <class T, class... A>
    requires std::is_base_of_v<Object, std::remove_cvref_t<T>>
  explicit promise_type(T& self, A&&...) : hold(&self) {}
  template <class T, class... A>
    requires(!std::is_base_of_v<Object, std::remove_cvref_t<T>>)
  explicit promise_type(T&&, A&&...) {}

  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  struct Waiter {
    promise_type* promise;
    RoutineWait wait;
    bool await_ready() { return wait.kind == RoutineWait::Kind::None; }
    void await_suspend(Frame);
    void await_resume() {}
  };
  struct InnerWaiter {
    promise_type* promise;
    Frame inner;
    bool await_ready() { return false; }
    void await_suspend(Frame);
    void await_resume();
  };

  Waiter await_transform(Seconds wait);
  Waiter await_transform(RealSeconds wait);
  Waiter await_transform(NextFrame);
  Waiter await_transform(EndOfFrame);
  Waiter await_transform(Until wait);
  Waiter await_transform(const RoutineHandle& handle);
  InnerWaiter await_transform(Routine&& inner);
  InnerWaiter await_transform(Routine& inner) { return await_transform(std::move(inner)); }
  // Anything that says each frame whether to go on waiting: loads, requests, waits of one's own.
  template <class W>
    requires requires(W& wait) {
      { wait.KeepWaiting() } -> std::convertible_to<bool>;
    }
  Waiter await_transform(W wait) {
    auto kept = std::make_shared<W>(std::move(wait));
    return WaitWhile([kept] { return static_cast<bool>(kept->KeepWaiting()); });
  }
  Waiter WaitWhile(std::function<bool()> keepWaiting);

  // What it waited for has failed. In a loop, one that fails before it ever waits would hold the frame for good.
  void CountFailure();

  MemoryHold hold;
  RoutineState* state = nullptr;
  int64_t failuresAt = -1;  // frame
  int failures = 0;
};

using CallId = uint64_t;

}  // namespace lumo
