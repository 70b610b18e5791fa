#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>

namespace lumo {

class Object;

// Outlives its object, so that every Ref can tell that the object is gone.
struct ObjectHandle {
  Object* object = nullptr;  // none once the memory is freed
  bool destroyed = false;
  uint32_t refs = 0;
  uint32_t holds = 0;  // running code that still reads the object's fields
};

// Base of all that scenes and assets hold: scene objects, components, assets.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  virtual const std::string& Name() const;  // of the scene object or asset; empty for others

  bool IsDestroyed() const { return handle_->destroyed; }
  ObjectHandle* Handle() const { return handle_; }

 protected:
  // From here on every Ref tests as none; the memory goes at the end of the frame.
  void MarkDestroyed() { handle_->destroyed = true; }

 private:
  ObjectHandle* handle_;
};

[[noreturn]] void ThrowMissingReference(const char* type);
void ReleaseHandle(ObjectHandle* handle);

// Keeps an object's memory (not its life) while code that was running in it goes on.
class MemoryHold {
 public:
  MemoryHold() = default;
  explicit MemoryHold(const Object* object) : handle_(object ? object->Handle() : nullptr) {
    if (handle_) ++handle_->holds, ++handle_->refs;
  }
  MemoryHold(MemoryHold&& other) noexcept : handle_(other.handle_) { other.handle_ = nullptr; }
  MemoryHold(const MemoryHold& other) : handle_(other.handle_) {
    if (handle_) ++handle_->holds, ++handle_->refs;
  }
  MemoryHold& operator=(MemoryHold other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~MemoryHold() {
    if (handle_) --handle_->holds, ReleaseHandle(handle_);
  }

 private:
  ObjectHandle* handle_ = nullptr;
};

// The way to keep an object: tests as none once its target is destroyed, throws when used unset or freed.
// T may also be an interface that components implement.
template <class T>
class Ref {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target), handle_(HandleOf(target)) { Retain(); }
  Ref(const Ref& other) : target_(other.target_), handle_(other.handle_) { Retain(); }
  Ref(Ref&& other) noexcept : target_(other.target_), handle_(other.handle_) {
    other.target_ = nullptr;
    other.handle_ = nullptr;
  }
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : target_(other.Raw()), handle_(other.Handle()) {
    Retain();
  }
  ~Ref() {
    if (handle_) ReleaseHandle(handle_);
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(target_, other.target_);
    std::swap(handle_, other.handle_);
    return *this;
  }

  explicit operator bool() const { return handle_ && !handle_->destroyed; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!handle_ || !handle_->object) ThrowMissingReference(typeid(T).name());
    return *target_;
  }
  // None once destroyed; for code that looks once and goes on.
  T* Get() const { return *this ? target_ : nullptr; }

  template <class U>
  Ref<U> As() const {
    return Ref<U>(*this ? dynamic_cast<U*>(target_) : nullptr);
  }

  T* Raw() const { return handle_ && handle_->object ? target_ : nullptr; }
  ObjectHandle* Handle() const { return handle_; }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    ObjectHandle* mine = *this ? handle_ : nullptr;
    ObjectHandle* theirs = other ? other.Handle() : nullptr;
    return mine == theirs;
  }
  template <class U>
    requires std::is_convertible_v<U*, const T*> || std::is_convertible_v<T*, const U*>
  bool operator==(U* other) const {
    return *this == Ref<U>(other);
  }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  static ObjectHandle* HandleOf(T* target) {
    if (!target) return nullptr;
    if constexpr (std::is_convertible_v<T*, const Object*>) {
      return static_cast<const Object*>(target)->Handle();
    } else {
      return dynamic_cast<const Object*>(target)->Handle();
    }
  }
  void Retain() {
    if (handle_) ++handle_->refs;
  }

  T* target_ = nullptr;
  ObjectHandle* handle_ = nullptr;
};

}  // namespace lumo

template <class T>
struct std::hash<lumo::Ref<T>> {
  size_t operator()(const lumo::Ref<T>& ref) const { return std::hash<void*>()(ref ? ref.Handle() : nullptr); }
};
