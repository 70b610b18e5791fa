#pragma once

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/object.h"

namespace lumo {

// Runs code of a game; an exception is logged and ends that call alone.
void LogCurrentException(const char* where);
// Gets each such line, on the thread where it happened. Set before the app starts.
void SetExceptionListener(std::function<void(const std::string& line)> listener);

template <class F>
void Guarded(F&& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException("callback");
  }
}

// Which method of which class: enough to find a listener again.
struct MethodId {
  const void* type = nullptr;
  unsigned char bytes[16] = {};

  template <class C, class R, class... A>
  static MethodId Of(R (C::*method)(A...)) {
    static_assert(sizeof(method) <= sizeof(bytes));
    MethodId id;
    id.type = &typeid(C);
    std::memcpy(id.bytes, &method, sizeof(method));
    return id;
  }
  bool operator==(const MethodId& other) const {
    return type == other.type && std::memcmp(bytes, other.bytes, sizeof(bytes)) == 0;
  }
};

// A function with an owner: skipped once the owner is destroyed. A method may take fewer arguments than are given.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class T, class C, class R, class... A>
  Callback(T* owner, R (C::*method)(A...)) : owner_(owner), owned_(true), method_(MethodId::Of(method)) {
    Bind(static_cast<C*>(owner), method);
  }
  template <class T, class C, class R, class... A>
  Callback(const Ref<T>& owner, R (C::*method)(A...)) : Callback(&*owner, method) {}

  template <class F>
    requires std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>
  Callback(Object* owner, F function) : owner_(owner), owned_(true) {
    BindFunction(std::move(function));
  }
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callback> &&
             (std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>))
  Callback(F function) {
    if constexpr (std::is_constructible_v<bool, F&>) {
      if (!static_cast<bool>(function)) return;
    }
    BindFunction(std::move(function));
  }

  // Runs even when its owner is gone by then, and keeps the owner's fields readable until it is dropped.
  template <class T, class C, class R, class... A>
  static Callback EvenAfter(T* owner, R (C::*method)(A...)) {
    Callback callback(owner, method);
    callback.owned_ = false;
    callback.hold_ = MemoryHold(owner);
    return callback;
  }

  explicit operator bool() const { return function_ && (!owned_ || owner_); }
  void operator()(Args... args) const {
    if (!*this) return;
    auto function = function_;  // it may replace or drop this very callback
    (*function)(args...);
  }

  bool Is(const Object* owner, const MethodId& method) const {
    return owner_.Raw() == owner && method_ == method && method.type;
  }
  // The same method of the same object.
  bool Is(const Callback& other) const { return Is(other.owner_.Raw(), other.method_); }

 private:
  template <class C, class R, class... A>
  void Bind(C* target, R (C::*method)(A...)) {
    if constexpr (sizeof...(A) == 0) {
      Set([target, method](Args...) { (target->*method)(); });
    } else {
      Set([target, method](Args... args) { (target->*method)(args...); });
    }
  }
  template <class F>
  void BindFunction(F function) {
    if constexpr (std::is_invocable_v<F&, Args...>) {
      Set(std::move(function));
    } else {
      Set([function = std::move(function)](Args...) mutable { function(); });
    }
  }

  using Function = std::function<void(Args...)>;
  void Set(Function function) { function_ = std::make_shared<Function>(std::move(function)); }

  std::shared_ptr<Function> function_;  // shared by all copies, so that a lambda that counts goes on counting
  Ref<Object> owner_;
  bool owned_ = false;
  MethodId method_;
  MemoryHold hold_;
};

// A method bound by name in content; the listener made from it is remade for each copy of the object.
struct BoundCall;

// Many listeners, called in order of adding. Those bound by content come first and outlast Set and Clear.
template <class... Args>
class Event {
 public:
  using Listener = Callback<Args...>;

  Event() = default;
  Event(const Event&) {}  // a copied object starts without the original's listeners
  Event& operator=(const Event&) { return *this; }
  Event(Event&&) = default;  // one that only moves, as in a list that grows, keeps them
  Event& operator=(Event&&) = default;

  void Add(Listener listener) {
    if (listener) listeners_.push_back(std::move(listener));
  }
  template <class T, class M>
  void Add(T&& owner, M method) {
    Add(Listener(std::forward<T>(owner), method));
  }
  template <class T, class C, class R, class... A>
  void Remove(T* owner, R (C::*method)(A...)) {
    Remove(Listener(owner, method));
  }
  void Remove(const Listener& listener) {
    for (size_t i = listeners_.size(); i-- > 0;)
      if (listeners_[i].Is(listener)) return static_cast<void>(listeners_.erase(listeners_.begin() + i));
  }
  void Set(Listener listener) {
    listeners_.clear();
    Add(std::move(listener));
  }
  template <class T, class M>
  void Set(T&& owner, M method) {
    Set(Listener(std::forward<T>(owner), method));
  }
  void Clear() { listeners_.clear(); }

  bool HasListeners() const {
    for (auto& bound : bound_)
      if (bound.listener) return true;
    for (auto& listener : listeners_)
      if (listener) return true;
    return false;
  }
  explicit operator bool() const { return HasListeners(); }

  // Calls those who listened when it began, whatever they change meanwhile.
  void Raise(Args... args) const {
    std::vector<Listener> listeners;
    listeners.reserve(bound_.size() + listeners_.size());
    for (auto& bound : bound_) listeners.push_back(bound.listener);
    for (auto& listener : listeners_) listeners.push_back(listener);
    for (auto& listener : listeners) Guarded([&] { listener(args...); });
  }
  void operator()(Args... args) const { Raise(args...); }

  struct Bound {
    std::shared_ptr<const BoundCall> call;
    Listener listener;
  };
  std::vector<Bound>& BoundByContent() { return bound_; }
  const std::vector<Bound>& BoundByContent() const { return bound_; }

 private:
  std::vector<Bound> bound_;
  std::vector<Listener> listeners_;
};

// The common ones are compiled once.
extern template class Callback<>;
extern template class Event<>;

}  // namespace lumo
