#pragma once

#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/analytics/event_logger.h"

namespace lumo {

// Shows records to developers while they come in, two a second: posts each as a short text to the log servers.
template <class Logger, class Record>
class NetworkLogger : public QueuedLogger<Logger, Record> {
  FIELDS(Component, enableLogging, urls)
  METHODS(Component, Ping_all)
  bool enableLogging = false;  // always on in development builds
  std::vector<std::string> urls;

  // Asks every host of the local network whether it is a log server. Only development builds do that.
  void Ping_all();
  void MakeRequest(const std::string& text) const;
  void RecordEvent(const std::shared_ptr<Record>& record) override {
    if (enableLogging) this->Keep(record);
  }
  void OnFirstFrame() override;

 private:
  Routine PingPort(std::string host);
};

class ServerLogger : public NetworkLogger<LoggerBase, IGameEvent> {
 public:
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void LogEvent(const std::string& name, const std::string& parameterName, const Data& value) override;
  void SetProperty(const GameProperty& property) override;

 private:
  void AddParameter(const std::string& name, const Data& value) override;
  std::string _parameterBuilder;
};

class CrashServerLogger : public NetworkLogger<CrashLoggerBase, ICrashEvent> {
 public:
  void SetCustomKey(const CrashCustomKey& key) override;
  void Log(const CrashMessage& message) override;
  void LogException(const CrashException& exception) override;
  void SetUserId(const CrashUserId& userId) override;
};

}  // namespace lumo
