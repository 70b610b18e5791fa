#pragma once

#include "framework/core/singleton.h"

namespace lumo {

class ScriptableConfigBase : public DataAsset {
  FIELDS(DataAsset)
 public:
  // Runs once, when the asset is first asked for.
  virtual void Initialize() { _isInitialized = true; }

 protected:
  bool _isInitialized = false;
};

// An asset with settings, one per class: content/data/<class name>.json.
template <class T>
class ScriptableConfig : public ScriptableConfigBase {
 public:
  static Ref<T> DefaultInstance(std::string fileName = "") {
    if (_DefaultInstance) return _DefaultInstance;
    if (fileName.empty()) fileName = SimpleTypeName<T>();
    Ref<T> loaded = Assets::Find<T>(fileName);
    if (!loaded) {
      Log::Error("Unable to load T from Resources path: \"" + fileName + "\"");
      return nullptr;
    }
    auto* config = static_cast<ScriptableConfig*>(&*loaded);
    if (!config->_isInitialized) config->Initialize();
    return _DefaultInstance = loaded;
  }

 private:
  static inline Ref<T> _DefaultInstance;
};

}  // namespace lumo
