#pragma once

#include "engine/engine.h"

namespace lumo {

using CloudParameters = std::vector<std::pair<std::string, Data>>;

// The mobile cloud: analytics, crash reports, installation id. Where there is none, all that would be sent lies in
// readable files of the data folder's "cloud" folder.
class CloudServices {
 public:
  // Answers on a worker thread whether the services can be used.
  static void CheckDependencies(std::function<void(bool available)> answer);

  static void LogEvent(const std::string& name, const CloudParameters& parameters);
  static void SetUserProperty(const std::string& name, const std::string& value);
  static std::string ScreenViewEvent() { return "screen_view"; }
  static void ReportCrash(const std::string& kind, const Data& value);
  static std::string InstallationID();
};

}  // namespace lumo
