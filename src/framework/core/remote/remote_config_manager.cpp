/*
 * Brings the service's values into the app's variables at start-up and answers look-ups by key.
 * Two strands begin in OnFirstFrame and meet in _isAsyncLoadFinished: one fetches once the cloud
 * reports in, the other waits for that flag or the time-out, then copies the values or locks the
 * variables. After that _IsLoadFinished is set and the event raised. Look-ups before this point
 * still answer, but are logged as too early. UseVariable reports to analytics that a remote value
 * is in use.
 */
#include "framework/core/remote/remote_config_manager.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/cloud/cloud_dependency_resolver.h"
#include "framework/core/manager_time.h"

namespace lumo {

REGISTER_TYPE(RemoteConfigManager)

static const std::string kCloud = CloudServices::kName;

void RemoteConfigManager::OnInstanceAwake() {
  // If there are no default settings either, the time-out stays as it was and Variables returns an
  // empty list.
  if (!_Settings) _Settings = RemoteConfigSettings::DefaultInstance();
  if (_Settings) _TimeOutInSeconds = static_cast<float>(_Settings->TimeOutInSeconds());
}

void RemoteConfigManager::OnFirstFrame() {
  // Started before the listener is added, so the time-out also covers the time the cloud itself
  // needs to come up.
  StartRoutine(LoadValues());
  CloudDependencyResolver::AddInitializationListener({this, &RemoteConfigManager::OnCloudInitialize}, true);
}

void RemoteConfigManager::OnCloudInitialize(bool available) {
  _IsCloudInitialized = true;
  if (!available) {
    // Without the cloud no fetch will answer. The flag ends the wait in LoadValues early, and as
    // nothing was fetched the variables get locked.
    _isAsyncLoadFinished = true;
    return;
  }
  try {
    Fetch();
  } catch (const std::exception& error) {
    // An exception takes the path of a failed fetch, so LoadValues needn't sit out the time-out.
    OnFetched(error.what());
  }
  _UserInstallationID = CloudServices::InstallationID();
  Log::Info("Installations ID " + _UserInstallationID);
}

// What is stored here stands for what the service doesn't know.
void RemoteConfigManager::Fetch() {
  std::vector<RemoteValue> defaults;
  for (auto& variable : Variables()) {
    if (!variable->IsEnabled()) continue;
    // Has to come before ToString, so that the default handed over is the stored value.
    variable->UpdateValueFromPref();
    defaults.push_back({variable->Key(), variable->ToString(), RemoteValue::Origin::Default});
  }
  CloudServices::SetRemoteDefaults(std::move(defaults));
  float interval = _Settings ? static_cast<float>(_Settings->FetchIntervalInSeconds()) : 0;
  CloudServices::FetchRemoteValues(_TimeOutInSeconds, interval, {this, &RemoteConfigManager::OnFetched});
}

// An empty problem means success. An answer after the time-out still sets both flags, but
// LoadValues has moved on by then and doesn't copy the values any more.
void RemoteConfigManager::OnFetched(std::string problem) {
  _isAsyncLoadFinished = true;
  _isFetched = problem.empty();
  if (!_isFetched) Log::Error(kCloud + " Remote Config data fetch error " + problem);
}

Routine RemoteConfigManager::LoadValues() {
  co_await WaitForDoneRealtime(_TimeOutInSeconds, [this] { return _isAsyncLoadFinished; });
  if (_isFetched) {
    SetFetchedValues();
  } else {
    LockAllVariable();
  }
  Preferences::Save();
  co_await EndOfFrame();
  co_await EndOfFrame();
  // Set before the event, so that listeners can look up values without being logged as too early,
  // provided the cloud has reported in as well.
  _IsLoadFinished = true;
  OnLoadFinishedEvent.Raise();
}

static void UpdateRemoteVariable(RemoteVariable& variable, const RemoteValue& fetched) {
  // A unique variable keeps the first value it was given: later fetches change neither the value
  // nor its origin.
  if (variable.IsUnique() && variable.IsDataValueAssigned()) return;
  variable.SetValue(fetched);
  // The defaults handed over in Fetch can come back among the fetched values. This flag tells them
  // apart, and ActivateVariable reports only the remote ones.
  variable.SetRemoteValue(fetched.origin == RemoteValue::Origin::Remote);
  variable.SetDataValueAssigned(true);
}

static void LogFetched(const RemoteVariable& variable, const RemoteValue& fetched) {
  Log::Info("Data Fetched: " + variable.Key() + " " + std::string(EnumName(fetched.origin)) + " " +
            (variable.IsRemoteValue() ? "True " : "False ") + variable.ToString());
}

// A value of the wrong type ends it: the variables behind keep what they had.
void RemoteConfigManager::SetFetchedValues() {
  const std::vector<RemoteValue>& all = CloudServices::RemoteValues();
  // Takes in every fetched value, also those whose key has no variable in the settings.
  ProcessAllFetchedData(all);
  try {
    for (auto& variable : Variables()) {
      if (!variable->IsEnabled()) continue;
      auto fetched = std::ranges::find(all, variable->Key(), &RemoteValue::key);
      if (fetched != all.end()) {
        UpdateRemoteVariable(*variable, *fetched);
        if (Device::IsDevelopmentBuild()) LogFetched(*variable, *fetched);
      } else {
        // The service doesn't know this key. The variable counts as assigned with the value it
        // has, which settles a unique one.
        variable->SetDataValueAssigned(true);
        variable->SetRemoteValue(false);
      }
    }
  } catch (const std::exception& error) {
    Log::Error(kCloud + " Fetched Data Load Error Into Remote Config Fail " + error.what());
  }
}

static std::string Padded(std::string text, size_t length) {
  // Only lengthens: "ab" padded to 4 gets two spaces, while a text longer than the length stays
  // whole.
  text.resize(std::max(text.size(), length), ' ');
  return text;
}

// Those that can be read as yes or no are that, all others are texts.
static std::unique_ptr<RemoteVariable> MakeVariable(const RemoteValue& fetched) {
  // Tried first, so a text that reads as yes or no becomes a boolean and won't be found by
  // GetStringFetchedValuesFromPrefix.
  if (auto answer = fetched.AsBool()) return RemoteBoolVariable::Create(fetched.key, *answer);
  return RemoteStringVariable::Create(fetched.key, fetched.text);
}

void RemoteConfigManager::ProcessAllFetchedData(const std::vector<RemoteValue>& all) {
  if (all.empty()) Log::Error("Unable To Fetch Data, Error there are no values");
  size_t longest = 0;
  for (auto& fetched : all) longest = std::max(longest, fetched.key.size());
  std::string listing = "Remote Config Variables:\n";
  for (auto& fetched : all) {
    auto& variable = _allFetchedVariables.emplace_back(MakeVariable(fetched));
    variable->SetRemoteValue(fetched.origin == RemoteValue::Origin::Remote);
    // Values are cut to ten characters and then padded to ten, which keeps the columns aligned.
    listing += "Key: " + Padded(fetched.key, longest) + ", Value: " + Padded(variable->ToString().substr(0, 10), 10) +
               " Source: " + std::string(EnumName(fetched.origin)) + ", Type: " + variable->TypeCode() + "\n";
  }
  if (!all.empty()) Log::Info(listing);
}

const std::vector<Ref<RemoteVariable>>& RemoteConfigManager::Variables() {
  // Static, because the method returns a reference that has to outlive the call even without
  // settings.
  static const std::vector<Ref<RemoteVariable>> none;
  return _Settings ? _Settings->RemoteVariableList() : none;
}

// Without an answer each value is taken as given, and no use of it is told any more.
void RemoteConfigManager::LockAllVariable() {
  // Disabled variables are locked too. Being marked as assigned, a unique one is skipped by
  // UpdateRemoteVariable from then on.
  for (auto& variable : Variables()) {
    variable->SetActivationEventSent(true);
    variable->SetDataValueAssigned(true);
  }
}

static std::string TooEarly(const char* doing, const std::string& key) {
  return std::string(doing) + " \"" + key + "\" before initializing RemoteConfig or " + kCloud +
         " components may cause unexpected behaviour";
}

static void ActivateVariable(RemoteVariable& variable) {
  // Reports a remote value once: the sent flag set at the end keeps later uses silent. The stored
  // value is read again first, so that analytics gets what the app will read.
  if (variable.IsRemoteValue() && !variable.IsActivationEventSent()) {
    variable.UpdateValueFromPref();
    AnalyticsManager::SetProperty(variable.Key(), variable.ToString());
    AnalyticsManager::LogEvent(variable.eventName);
    variable.SetActivationEventSent(true);
  } else if (variable.IsUnique() && !variable.IsDataValueAssigned()) {
    variable.SetActivationEventSent(true);
    variable.SetDataValueAssigned(true);
  }
}

void RemoteConfigManager::UseVariable(const std::string& key) {
  Instance();
  if (!_IsLoadFinished || !_IsCloudInitialized) {
    Log::Info(TooEarly("Sending activation event", key));
    // One early use locks all variables, not just this one, so none of them is reported while its
    // sent flag stands.
    LockAllVariable();
  } else if (Ref<RemoteVariable> variable = TryGetRemoteVariable(key)) {
    ActivateVariable(*variable);
  } else {
    Log::Error("Remote Variable With Key " + key + " not fount in remote variable list");
    return;
  }
  Preferences::Save();
}

Ref<RemoteVariable> RemoteConfigManager::TryGetRemoteVariable(const std::string& key) {
  Instance();
  // Being early only adds a line to the log; the look-up goes on and returns the variable with its
  // present value.
  if (!_IsLoadFinished || !_IsCloudInitialized) {
    std::string line = TooEarly("Getting values", key);
    Device::IsDevelopmentBuild() ? Log::Info(line) : Log::Warning(line);  // developers open scenes alone
  }
  if (!_Settings) {
    Log::Error(
        "ManagerRemoteConfig: There is no DataRemote Instance under Resources folder, Create using RemoteConfigEditor");
    return nullptr;
  }
  Ref<RemoteVariable> variable = _Settings->TryGetVariable(key);
  if (!variable) Log::Error("ManagerRemoteConfig: Variable Named " + key + " Not Found In Remote Varable List");
  return variable;
}

template <class Variable, class T>
bool RemoteConfigManager::TryGet(const std::string& key, T& value, bool sendActivationEvent) {
  // Reset first, so that after a false result the caller holds false, 0 or an empty text, not what
  // was in there before.
  value = {};
  Ref<Variable> variable = TryGetRemoteVariable(key).As<Variable>();
  if (!variable) return false;
  // Comes before the value is read, because activation may load the variable again from the
  // preferences.
  if (sendActivationEvent) UseVariable(key);
  value = static_cast<T>(variable->GetRemoteValue());
  return true;
}

bool RemoteConfigManager::TryGetBool(const std::string& key, bool& value, bool sendActivationEvent) {
  return TryGet<RemoteBoolVariable>(key, value, sendActivationEvent);
}
bool RemoteConfigManager::TryGetString(const std::string& key, std::string& value, bool sendActivationEvent) {
  return TryGet<RemoteStringVariable>(key, value, sendActivationEvent);
}
// The variable holds a double, which is narrowed to float on the way out.
bool RemoteConfigManager::TryGetFloat(const std::string& key, float& value, bool sendActivationEvent) {
  return TryGet<RemoteDoubleVariable>(key, value, sendActivationEvent);
}
// The variable holds a long, so a number beyond the range of int doesn't come through intact.
bool RemoteConfigManager::TryGetInt(const std::string& key, int& value, bool sendActivationEvent) {
  return TryGet<RemoteLongVariable>(key, value, sendActivationEvent);
}

// Searches what was fetched, not the settings, so keys without a configured variable are found
// too. The prefix is case-sensitive, and the result is empty until fetched values have been
// processed.
std::vector<StringTuple> RemoteConfigManager::GetStringFetchedValuesFromPrefix(const std::string& prefix) {
  std::vector<StringTuple> found;
  for (auto& variable : Instance()->_allFetchedVariables) {
    auto* text = dynamic_cast<RemoteStringVariable*>(variable.get());
    if (text && text->Key().starts_with(prefix)) found.push_back({text->Key(), text->GetRemoteValue()});
  }
  return found;
}

void RemoteConfigManager::DeleteUserData() {
  CloudServices::DeleteInstallation([] { Log::Error("Deleted User Data"); });
}

}  // namespace lumo
