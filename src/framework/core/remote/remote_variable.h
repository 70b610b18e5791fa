#pragma once

#include "framework/core/cloud/cloud_services.h"
#include "framework/core/persistent_variable.h"
#include "framework/core/scriptable_config.h"

namespace lumo {

// A value that the maker can change without a new release. Readers get what is stored on this installation.
class RemoteVariable : public DataAsset {
  FIELDS(DataAsset, dataVariableKey, eventName, _isEnabled, _isUnique)
  std::string dataVariableKey = "RemoteValue";
  std::string eventName;           // told once, when a value from the service is first used
  bool isDynamicVariable = false;  // made from what was fetched, not declared

  const std::string& Key() const { return dataVariableKey; }
  std::string PrefKey() const { return dataVariableKey + (isDynamicVariable ? "_dynamic" : ""); }
  bool IsEnabled() const { return _isEnabled; }
  bool IsUnique() const { return _isUnique; }  // keeps the first value that this installation was given

  bool IsDataValueAssigned() const { return Flag("_isDataAssigned"); }
  void SetDataValueAssigned(bool value) { SetFlag("_isDataAssigned", value); }
  bool IsRemoteValue() const { return Flag("_isRemote"); }
  void SetRemoteValue(bool value) { SetFlag("_isRemote", value); }
  bool IsActivationEventSent() const { return Flag("_isSent"); }
  void SetActivationEventSent(bool value) { SetFlag("_isSent", value); }

  void SetVariableKey(const std::string& newKey) { dataVariableKey = eventName = newKey; }
  virtual void UpdateValueFromPref() = 0;
  virtual void SaveValueToPref() = 0;
  virtual void SetValue(const RemoteValue& fetched) = 0;  // throws when it is of another type
  virtual std::string TypeCode() const = 0;
  virtual std::string ToString() const = 0;
  void OnLoaded() override { UpdateValueFromPref(); }

 private:
  bool Flag(const char* name) const { return Preferences::GetInt(PrefKey() + name) == 1; }
  void SetFlag(const char* name, bool value) { Preferences::SetInt(PrefKey() + name, value ? 1 : 0); }
  bool _isEnabled = true, _isUnique = false;
};

// The store holds smaller numbers than the variable gives.
template <class T, class Stored>
class TypedRemoteVariable : public RemoteVariable {
  FIELDS(RemoteVariable, value)
  T value{};

  const T& GetRemoteValue() {
    Stored stored = static_cast<Stored>(value);
    LoadValue(PrefKey(), stored);
    return value = stored;
  }
  void SetValue(const T& newValue) {
    Stored stored = static_cast<Stored>(newValue);
    value = stored;
    StoreValue(PrefKey(), stored);
  }
  void UpdateValueFromPref() override { GetRemoteValue(); }
  void SaveValueToPref() override { SetValue(T(value)); }
  void SetValue(const RemoteValue& fetched) override;
  std::string TypeCode() const override;
  std::string ToString() const override;

  static std::unique_ptr<RemoteVariable> Create(const std::string& key, const T& value) {
    auto variable = std::make_unique<TypedRemoteVariable>();
    variable->SetVariableKey(key);
    variable->isDynamicVariable = true;
    variable->value = value;
    return variable;
  }
};

using RemoteBoolVariable = TypedRemoteVariable<bool, bool>;
using RemoteLongVariable = TypedRemoteVariable<int64_t, int>;
using RemoteDoubleVariable = TypedRemoteVariable<double, float>;
using RemoteStringVariable = TypedRemoteVariable<std::string, std::string>;

extern template class TypedRemoteVariable<bool, bool>;
extern template class TypedRemoteVariable<int64_t, int>;
extern template class TypedRemoteVariable<double, float>;
extern template class TypedRemoteVariable<std::string, std::string>;

// All remote variables that the app declares, with their defaults.
class RemoteConfigSettings : public ScriptableConfig<RemoteConfigSettings> {
  FIELDS(DataAsset, _timeOutInSeconds, _fetchIntervalInSeconds, _remoteVariableList)
  int TimeOutInSeconds() const { return _timeOutInSeconds; }
  int FetchIntervalInSeconds() const { return _fetchIntervalInSeconds; }
  const std::vector<Ref<RemoteVariable>>& RemoteVariableList() const { return _remoteVariableList; }
  // Spaces and the case of letters don't matter.
  Ref<RemoteVariable> TryGetVariable(const std::string& key) const;
  void Add(const Ref<RemoteVariable>& variable) { _remoteVariableList.push_back(variable); }
  void Clear() { _remoteVariableList.clear(); }

 private:
  int _timeOutInSeconds = 15, _fetchIntervalInSeconds = 1;
  std::vector<Ref<RemoteVariable>> _remoteVariableList;
};

}  // namespace lumo
