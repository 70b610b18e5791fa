#pragma once

#include "framework/core/date_time.h"

namespace lumo {

// A value kept across runs under one preference key. The default is written on first read; while the integer under the
// key + "_Lock" is 0, writes are refused.
class PersistentVariable {
 public:
  PersistentVariable() = default;
  explicit PersistentVariable(std::string parameterID) : _parameterID(std::move(parameterID)) {}
  bool IsLocked() const { return Preferences::GetInt(_parameterID + "_Lock", 1) == 0; }
  bool isInitialized() const { return Preferences::Has(_parameterID); }  // ever written
  static int BoolToInt(bool value) { return value ? 1 : 0; }

 protected:
  std::string _parameterID;
  bool _isValueUpdated = false;
};

// How one kind of value lies in the store.
void StoreValue(const std::string& key, bool value);
void StoreValue(const std::string& key, int value);
void StoreValue(const std::string& key, float value);
void StoreValue(const std::string& key, const std::string& value);
void StoreValue(const std::string& key, const DateTime& value);
void LoadValue(const std::string& key, bool& value);
void LoadValue(const std::string& key, int& value);
void LoadValue(const std::string& key, float& value);
void LoadValue(const std::string& key, std::string& value);
void LoadValue(const std::string& key, DateTime& value);  // an unreadable text leaves the value

template <class T>
class PersistentValue : public PersistentVariable {
 public:
  PersistentValue() = default;
  PersistentValue(std::string parameterID, T defaultValue)
      : PersistentVariable(std::move(parameterID)), _runtimeValue(std::move(defaultValue)) {}

  const T& GetValue() const {
    if (_isValueUpdated) return _runtimeValue;
    auto* self = const_cast<PersistentValue*>(this);
    self->_isValueUpdated = true;
    if (!isInitialized()) self->SetValue(_runtimeValue, false);
    LoadValue(_parameterID, self->_runtimeValue);
    return _runtimeValue;
  }
  void SetValue(const T& value, bool writesPrefsToDisk = false) {
    if (IsLocked()) return;
    StoreValue(_parameterID, value);
    _runtimeValue = value;
    _isValueUpdated = true;
    if (writesPrefsToDisk) Preferences::Save();
  }
  operator const T&() const { return GetValue(); }

  RECORD(_parameterID, _runtimeValue)

 private:
  T _runtimeValue{};
};

using PersistentBoolean = PersistentValue<bool>;
using PersistentInteger = PersistentValue<int>;
using PersistentString = PersistentValue<std::string>;
using PersistentTime = PersistentValue<DateTime>;

}  // namespace lumo
