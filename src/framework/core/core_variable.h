#pragma once

#include "engine/engine.h"

namespace lumo {

// A value that all who refer to the asset share during a run. Each run starts at the default; what shall stay belongs
// into a PersistentVariable.
class CoreVariableBase : public DataAsset {
  FIELDS(DataAsset)
};

template <class T>
class CoreVariable : public CoreVariableBase {
  FIELDS(CoreVariableBase, _defaultValue)

  T Value() const { return _runtimeValue; }
  void SetValue(const T& value) { _runtimeValue = value; }
  operator T() const { return Value(); }

  const T& GetDefaultValue() const { return _defaultValue; }
  void SetDefaultValue(const T& value, bool updateRuntimeValue) {
    _defaultValue = value;
    if (updateRuntimeValue) UpdateRuntimeValue();
  }
  void UpdateRuntimeValue() { _runtimeValue = _defaultValue; }
  void OnLoaded() override { UpdateRuntimeValue(); }

 private:
  T _defaultValue{}, _runtimeValue{};
};

using BooleanVariable = CoreVariable<bool>;
using IntegerVariable = CoreVariable<int>;
using FloatVariable = CoreVariable<float>;
using StringVariable = CoreVariable<std::string>;

}  // namespace lumo
