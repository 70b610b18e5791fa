#pragma once

#include "engine/engine.h"

namespace lumo {

template <class T>
std::string SimpleTypeName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(0, text.rfind(']'));
  return std::string(text.substr(text.find_last_of(" :") + 1));
}

class SingletonClass : public Component {
  FIELDS(Component, _dontDestroyOnLoad)
 public:
  bool _dontDestroyOnLoad = false;  // the instance survives scene changes

  // In place of OnWake and OnDestroy, which the base occupies.
  virtual void OnInstanceAwake() {}
  virtual void OnInstanceDestroy() {}
};

// One live component of its class, from a scene or made on first use. Derive as
// class ManagerApp : public GenericSingletonClass<ManagerApp>.
template <class T>
class GenericSingletonClass : public SingletonClass {
 public:
  static Ref<T> Instance() { return DefaultInstance(); }

  static Ref<T> DefaultInstance() {
    if (!_Instance) _Instance = FindFirst<T>(true);  // one that stands in a scene but has not woken yet
    if (!_Instance) {
      Ref<T> made = SceneObject::Create(SimpleTypeName<T>() + "  Auto Generated Singleton")->template Add<T>();
      _Instance = made;
    }
    return _Instance;
  }

  // Never makes one.
  static bool IsInitialized() { return static_cast<bool>(_Instance); }

  void OnWake() final {
    if (!_Instance) _Instance = static_cast<T*>(this);
    if (_Instance != static_cast<T*>(this)) {
      Log::Warning("Removing Duplicate Instance Of " + SimpleTypeName<T>());
      Destroy(Ref<SceneObject>(object));
      return;
    }
    OnInstanceAwake();
    if (_dontDestroyOnLoad && !IsDestroyed()) object->OutliveScene();
  }
  void OnDestroy() final { OnInstanceDestroy(); }

 private:
  static inline Ref<T> _Instance;
};

}  // namespace lumo
