#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/remote/remote_variable.h"

namespace lumo {

// Fetches the remote values once a start, within a time-out, and keeps them on this installation. Without an answer the
// stored values stay in force.
class RemoteConfigManager : public GenericSingletonClass<RemoteConfigManager> {
 public:
  static inline PerRun<Event<>> OnLoadFinishedEvent;
  static bool IsLoadFinished() { return _IsLoadFinished; }  // with or without fetched values
  static float TimeOutInSeconds() { return _TimeOutInSeconds; }
  static const std::string& UserInstallationID() { return _UserInstallationID; }

  // False and an empty value when no variable of that type is declared. The first use of a remote value can be told to
  // analytics.
  static bool TryGetBool(const std::string& key, bool& value, bool sendActivationEvent = false);
  static bool TryGetString(const std::string& key, std::string& value, bool sendActivationEvent = false);
  static bool TryGetFloat(const std::string& key, float& value, bool sendActivationEvent = false);
  static bool TryGetInt(const std::string& key, int& value, bool sendActivationEvent = false);
  static void UseVariable(const std::string& key);

  // All texts of the last fetch whose key starts so, declared or not.
  static std::vector<StringTuple> GetStringFetchedValuesFromPrefix(const std::string& prefix);

  void DeleteUserData();
  void SetDataRemoteVariable(const Ref<RemoteConfigSettings>& settings) { _Settings = settings; }

  void OnInstanceAwake() override;
  void OnFirstFrame() override;

 private:
  template <class Variable, class T>
  static bool TryGet(const std::string& key, T& value, bool sendActivationEvent);
  static Ref<RemoteVariable> TryGetRemoteVariable(const std::string& key);
  static const std::vector<Ref<RemoteVariable>>& Variables();
  static void LockAllVariable();

  void OnCloudInitialize(bool available);
  void Fetch();
  void OnFetched(std::string problem);
  Routine LoadValues();
  void SetFetchedValues();
  void ProcessAllFetchedData(const std::vector<RemoteValue>& all);

  static inline PerRun<bool> _IsLoadFinished = false, _IsCloudInitialized = false;
  static inline PerRun<float> _TimeOutInSeconds = 15;
  static inline PerRun<std::string> _UserInstallationID;
  static inline Ref<RemoteConfigSettings> _Settings;
  bool _isAsyncLoadFinished = false, _isFetched = false;
  std::vector<std::unique_ptr<RemoteVariable>> _allFetchedVariables;
};

}  // namespace lumo
