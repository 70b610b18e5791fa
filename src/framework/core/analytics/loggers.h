#pragma once

#include "framework/core/analytics/event_logger.h"
#include "framework/core/analytics/queued_logger.h"
#include "framework/core/cloud/cloud_services.h"

namespace lumo {

// Sends events to the cloud analytics service.
class CloudLogger : public CloudQueueLogger<LoggerBase, IGameEvent> {
 public:
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void SetProperty(const GameProperty& property) override;
  void HandleParameter(const StringParameter& parameter) override;
  void HandleParameter(const LongParameter& parameter) override;
  void HandleParameter(const DoubleParameter& parameter) override;

 private:
  CloudParameters _parameterBuilder;
};

class SimpleLogger : public PlatformLogger<LoggerBase, IGameEvent> {
 public:
  void LogEvent(const SimpleEvent& event) override;
  void LogEvent(const MultiParameterEvent& event) override;
  void SetProperty(const GameProperty& property) override;
  void HandleParameter(const StringParameter& parameter) override;
  void HandleParameter(const LongParameter& parameter) override;
  void HandleParameter(const DoubleParameter& parameter) override;

 private:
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
