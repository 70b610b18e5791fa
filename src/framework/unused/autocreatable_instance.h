#pragma once

#include "framework/core/singleton.h"

namespace lumo {

class AutocreatableInstanceBase : public Component {
 public:
  virtual void InitContent() {}  // once, right after it was made
};

// The one T there is, copied from a template when it is first asked for.
template <class T>
class AutocreatableInstance : public AutocreatableInstanceBase {
 public:
  static Ref<T> GetInstance(std::string_view path) {
    if (_instance) return _instance;
    Ref<SceneObject> original = FindTemplate(path);
    if (!original || !original->template Get<T>()) {
      Log::Error("Couldn't instantiate prefab of type " + SimpleTypeName<T>());
      return nullptr;
    }
    _instance = Copy(original)->template Get<T>();
    _instance->InitContent();
    return _instance;
  }

 private:
  static inline Ref<T> _instance;
};

}  // namespace lumo
