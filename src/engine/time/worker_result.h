#pragma once

#include <functional>
#include <memory>

#include "engine/app.h"

namespace lumo {

// What a worker makes while the frames go on. In a routine:
//
//   WorkerResult<Data> read([text] { return Data::Parse(text); });
//   co_await read;
//   Use(read.Value());
template <class T>
class WorkerResult {
 public:
  explicit WorkerResult(std::function<T()> make) : state_(std::make_shared<State>()) {
    App::OnWorker([state = state_, make = std::move(make)] { state->value = make(); },
                  [state = state_] { state->isDone = true; });
  }
  bool KeepWaiting() const { return !state_->isDone; }
  T& Value() const { return state_->value; }  // an empty one when the work failed

 private:
  struct State {
    T value{};
    bool isDone = false;
  };
  std::shared_ptr<State> state_;
};

}  // namespace lumo
