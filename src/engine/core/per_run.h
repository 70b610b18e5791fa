#pragma once

#include <type_traits>
#include <utility>

namespace lumo {

// Sets a value back to what it was at first.
struct PerRunReset {
  void (*reset)(void* value, const void* first);
  void* value;
  const void* first;
};
void KeepForReset(PerRunReset reset);
void ResetPerRun();  // as the run ends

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
    KeepForReset({[](void* value, const void* first) { *static_cast<PerRun*>(value) = *static_cast<const T*>(first); },
                  this, new T(std::move(first))});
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
