#pragma once

#include "framework/core/persistent_variable.h"
#include "framework/core/server/server_answers.h"
#include "framework/core/server/server_environment.h"

namespace lumo {

// Fetches the maker's answers one after the other at each start; without a network the last good ones hold.
class ServerDataLoadManager : public Component {
  FIELDS(Component, _environmentConfig, _configData, _initData, _moduleConfig, _abstractUserData)
  void Initialize();  // the answers of earlier runs; call it before the first fetch
  void StartFetchingData() { StartRoutine(StartFetchingServerData()); }
  // Asked for while it runs: it runs once more.
  Routine StartFetchingServerData();
  bool IsFetching() const { return _isFetchOperationInProgress; }
  void OnDestroy() override { _configData->ResetData(); }

 private:
  Routine FetchAll();
  Routine FetchAnswers();

  Ref<ServerEnvironmentConfig> _environmentConfig;
  Ref<ServerConfigData> _configData;
  Ref<ServerInitData> _initData;
  Ref<ModuleConfig> _moduleConfig;
  Ref<AbstractUserData> _abstractUserData;
  PersistentBoolean _developmentEnvPref{"remote_development_environment_pref", false};
  bool _isFetchOperationInProgress = false, _isDataRefetchRequested = false;
};

}  // namespace lumo
