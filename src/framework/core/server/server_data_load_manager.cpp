#include "framework/core/server/server_data_load_manager.h"

#include "framework/core/manager_time.h"
#include "framework/core/remote/remote_config_manager.h"

namespace lumo {

REGISTER_TYPE(ServerDataLoadManager)

void ServerDataLoadManager::Initialize() {
  _moduleConfig->ResetData();
  _initData->ResetData();
  _configData->LoadDataFromMemory();
  _initData->LoadDataFromMemory();
  _moduleConfig->LoadDataFromMemory();
  if (_developmentEnvPref) _configData->MarkAsDirty();
}

Routine ServerDataLoadManager::StartFetchingServerData() {
  _isDataRefetchRequested = _isFetchOperationInProgress;
  if (_isFetchOperationInProgress) co_return;
  struct Lock {  // opens even when the routine is given up
    bool& isLocked;
    explicit Lock(bool& flag) : isLocked(flag) { isLocked = true; }
    ~Lock() { isLocked = false; }
  } lock(_isFetchOperationInProgress);
  do {
    _isDataRefetchRequested = false;
    co_await FetchAll();
  } while (_isDataRefetchRequested);
}

Routine ServerDataLoadManager::FetchAll() {
  co_await FetchAnswers();
  // Whatever came: else nobody would find the way back from development servers that are gone.
  co_await WaitForDone(10, RemoteConfigManager::IsLoadFinished);
  bool isDevelopment = false;
  if (RemoteConfigManager::TryGetBool("server_dev_env", isDevelopment)) _developmentEnvPref.SetValue(isDevelopment);
}

Routine ServerDataLoadManager::FetchAnswers() {
  BaseRequestHandler::SetUserData(_abstractUserData);
  BaseRequestHandler::SetInitData(_initData);
  _environmentConfig->Initialize(_developmentEnvPref);
  if (_environmentConfig->ConfigURL().empty()) co_return;

  if (!_configData->isLoaded()) co_await _configData->GetDataFromServer(_environmentConfig->ConfigURL());
  if (!_configData->isLoaded()) co_return;
  co_await _initData->GetDataFromServer(_environmentConfig->GetInitializationURL(_configData->urlEndpoint()));
  if (_initData->isLoaded() && !_moduleConfig->isLoaded()) co_await _moduleConfig->GetDataFromServer(_initData->config);
}

}  // namespace lumo
