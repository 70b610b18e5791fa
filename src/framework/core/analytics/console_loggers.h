#pragma once

#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/analytics/event_logger.h"

namespace lumo {

// Writes records to the platform log, at most twenty a second, when it is switched on.
template <class Logger, class Record>
class PlatformLogger : public QueuedLogger<Logger, Record> {
  FIELDS(Component, _enableLogging)
  bool _enableLogging = false;

  void RecordEvent(const std::shared_ptr<Record>& record) override {
    if (_enableLogging) this->Keep(record);
  }
  void OnEnable() override {
    if (_enableLogging) this->CallRepeating(0, 0.05f, {this, [this] { this->SendNext(); }});
  }
  void OnDisable() override { this->CancelCalls(); }
};

class SimpleLogger : public PlatformLogger<LoggerBase, IGameEvent> {
 public:
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void LogEvent(const std::string& name, const std::string& parameterName, const Data& value) override;
  void SetProperty(const GameProperty& property) override;

 private:
  void AddParameter(const std::string& name, const Data& value) override;
  std::string _parameterLines;
};

class CrashSimpleLogger : public PlatformLogger<CrashLoggerBase, ICrashEvent> {
 public:
  void SetCustomKey(const CrashCustomKey& key) override;
  void Log(const CrashMessage& message) override;
  void LogException(const CrashException& exception) override;
  void SetUserId(const CrashUserId& userId) override;
};

}  // namespace lumo
