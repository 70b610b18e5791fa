#pragma once

#include <functional>
#include <type_traits>
#include <vector>

namespace lumo {

// Sets back what belonged to the run that ends. Filled as the values come to be.
inline std::vector<std::function<void()>>& PerRunResets() {
  static auto& resets = *new std::vector<std::function<void()>>;  // outlives every static object
  return resets;
}

template <class T>
struct PlainValue {
  T value;
  operator T&() { return value; }
  operator const T&() const { return value; }
  T operator->() const
    requires std::is_pointer_v<T>
  {
    return value;
  }
};

// A static value that belongs to one run of the app: when that ends, it becomes again what it was at first.
//   static inline PerRun<Event<>> OnShopOpen;
//   static PerRun<int> visits = 3;
// It is used like a T. A lone static Ref needs none of this: it turns to none with its object.
template <class T>
class PerRun : public std::conditional_t<std::is_class_v<T>, T, PlainValue<T>> {
  using Value = std::conditional_t<std::is_class_v<T>, T, PlainValue<T>>;

 public:
  PerRun(T first = {}) : Value(first) {
    PerRunResets().push_back([this, first = std::move(first)] { *this = first; });
  }
  PerRun(const PerRun&) = delete;

  PerRun& operator=(T value) {
    static_cast<Value&>(*this) = Value(std::move(value));
    return *this;
  }
  PerRun& operator=(const PerRun&)
    requires false;  // so that `= {}` means a T
};

}  // namespace lumo
