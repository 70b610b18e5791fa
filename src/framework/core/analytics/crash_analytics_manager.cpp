/*
 * Passes crash records on to a shared list of loggers, and turns lines from the exception listener
 * into records of the same kind. The list has no lock, so a line from another thread is moved to
 * the main thread before it is handled. At the end of the path a record calls back the cloud
 * logger, which sends it under the name of its kind.
 */
#include "framework/core/analytics/crash_analytics_manager.h"

#include <set>
#include <stdexcept>
#include <thread>

#include "framework/core/cloud/cloud_services.h"

namespace lumo {

REGISTER_TYPE(CrashAnalyticsManager)
REGISTER_TYPE(CrashCloudLogger)

static PerRun<std::vector<ICrashLogger*>> _CrashLoggersList;

void CrashAnalyticsManager::RegisterEventListener(ICrashLogger* logger) {
  // A logger that stood in the list twice would get each record twice.
  if (std::ranges::find(_CrashLoggersList, logger) == _CrashLoggersList.end()) _CrashLoggersList.push_back(logger);
}
void CrashAnalyticsManager::UnregisterEventListener(ICrashLogger* logger) { std::erase(_CrashLoggersList, logger); }

CrashLoggerBase::~CrashLoggerBase() { CrashAnalyticsManager::UnregisterEventListener(this); }

void CrashAnalyticsManager::OnInstanceAwake() {
  for (auto& logger : _loggerBaseList) RegisterEventListener(&*logger);
}

void CrashAnalyticsManager::Record(const std::shared_ptr<ICrashEvent>& event) {
  // The loop runs over a copy, so a logger that registers or unregisters during the call can't
  // break the iteration.
  for (ICrashLogger* logger : std::vector(_CrashLoggersList)) logger->RecordEvent(event);
}

// What fails in every frame is told once.
static void ReportError(const std::string& line) {
  static PerRun<std::set<std::string>> reported;
  const std::string& game = CrashAnalyticsManager::CurrentGame;
  const std::string report = (game.empty() ? "no game" : game) + ", version " + Device::AppVersion() + ": " + line;
  // Game and version belong to the compared text, so the same line is told again once another game
  // is current.
  if (reported.insert(report).second) CrashAnalyticsManager::LogException(std::runtime_error(report));
}

[[maybe_unused]] static const bool isListening = [] {
  SetExceptionListener([mainThread = std::this_thread::get_id()](const std::string& line) {
    if (std::this_thread::get_id() == mainThread) return ReportError(line);
    // The line is captured by value, as the reference may no longer be valid when the main thread
    // gets to it.
    App::OnMainThread([line] { ReportError(line); });
  });
  return true;
}();

void CrashCloudLogger::Log(const CrashMessage& message) {
  CloudServices::ReportCrash("message", Data(message.Message));
}
void CrashCloudLogger::LogException(const CrashException& exception) {
  CloudServices::ReportCrash("exception", Data(exception.Exception));
}
void CrashCloudLogger::SetUserId(const CrashUserId& userId) {
  CloudServices::ReportCrash("user_id", Data(userId.UserId));
}
void CrashCloudLogger::SetCustomKey(const CrashCustomKey& key) {
  Data entry = Data::Object();
  entry.Set(key.Key, Data(key.Value));
  CloudServices::ReportCrash("key", entry);
}

}  // namespace lumo
