/*
 * Declares the logger that sends to the cloud; the base class does the queueing, and these methods
 * run when a record is sent.
 */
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
  void LogEvent(const std::string& name, const std::string& parameterName, const Data& value) override;
  void SetProperty(const GameProperty& property) override;

 private:
  // Reached through HandleParameter while an event's parameters are visited one after another.
  void AddParameter(const std::string& name, const Data& value) override {
    _parameterBuilder.emplace_back(name, value);
  }
  // Holds the parameters of one event and is cleared before the next.
  CloudParameters _parameterBuilder;
};

}  // namespace lumo
