#pragma once

#include "framework/core/analytics/event_logger.h"
#include "framework/core/cloud/cloud_services.h"

namespace lumo {

// Sends events to the cloud analytics service.
class CloudLogger : public LoggerBase {
  FIELDS(Component, _maxStoredEventCount)
  int _maxStoredEventCount = 100;

  void RecordEvent(const std::shared_ptr<IGameEvent>& event) override;
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void SetProperty(const GameProperty& property) override;
  void HandleParameter(const StringParameter& parameter) override;
  void HandleParameter(const LongParameter& parameter) override;
  void HandleParameter(const DoubleParameter& parameter) override;
  void StartLogging(bool available) { _gameEvents.isOpen = available; }
  void OnWake() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  SendQueue<IGameEvent> _gameEvents;
  CloudParameters _parameterBuilder;
};

// Writes events to the platform log, at most twenty a second, when it is switched on.
class SimpleLogger : public LoggerBase {
  FIELDS(Component, _enableLogging)
  bool _enableLogging = false;

  void RecordEvent(const std::shared_ptr<IGameEvent>& event) override;
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void SetProperty(const GameProperty& property) override;
  void HandleParameter(const StringParameter& parameter) override;
  void HandleParameter(const LongParameter& parameter) override;
  void HandleParameter(const DoubleParameter& parameter) override;
  void OnEnable() override;
  void OnDisable() override { CancelCalls(); }

 private:
  std::deque<std::shared_ptr<IGameEvent>> _gameEvents;
  std::string _parameterLines;
};

// The place of a second analytics service.
class SilentLogger : public LoggerBase {
 public:
  void RecordEvent(const std::shared_ptr<IGameEvent>&) override {}
  void LogEvent(const SimpleEvent&) override {}
  void LogEvent(const MultiParameterEvent&) override {}
  void SetProperty(const GameProperty&) override {}
  void HandleParameter(const StringParameter&) override {}
  void HandleParameter(const LongParameter&) override {}
  void HandleParameter(const DoubleParameter&) override {}
};

}  // namespace lumo
