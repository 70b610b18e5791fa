#pragma once

#include "engine/engine.h"

namespace lumo {

using CloudParameters = std::vector<std::pair<std::string, Data>>;

// What the remote configuration says about one key.
struct RemoteValue {
  enum class Origin { Static, Remote, Default };
  std::string key, text;
  Origin origin = Origin::Remote;

  // None when the text doesn't say such a thing.
  std::optional<bool> AsBool() const;
  std::optional<int64_t> AsInteger() const;
  std::optional<double> AsNumber() const;
};

// The mobile cloud: analytics, crash reports, remote configuration, installation id. Where there is none, all that
// would be sent lies in readable files of the data folder's "cloud" folder, and a person sets remote values there.
class CloudServices {
 public:
  static constexpr const char* kName = "Cloud Services";

  // Answers on a worker thread whether the services can be used.
  static void CheckDependencies(std::function<void(bool available)> answer);

  static void LogEvent(const std::string& name, const CloudParameters& parameters);
  static void SetUserProperty(const std::string& name, const std::string& value);
  static std::string ScreenViewEvent() { return "screen_view"; }
  static void ReportCrash(const std::string& kind, const Data& value);
  static std::string InstallationID();
  static void DeleteInstallation(Callback<> done);  // what was sent so far

  // Campaign links that arrived since the last call: the lines of dynamic_links.txt.
  static std::vector<std::string> TakeDynamicLinks();

  // Remote configuration. The defaults stand for keys that the service doesn't know; two with one key throw.
  static void SetRemoteDefaults(std::vector<RemoteValue> defaults);
  // Brings fresh values; the callback gets why it failed, or an empty text. A file needs neither time-out nor interval.
  static void FetchRemoteValues(float timeOut, float smallestInterval, Callback<std::string> done);
  static const std::vector<RemoteValue>& RemoteValues();
};

}  // namespace lumo
