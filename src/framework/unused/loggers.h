#pragma once

#include "framework/core/analytics/event_logger.h"

namespace lumo {

// An event with one parameter. A logger that is no LoggerBase hears its name alone.
template <class T>
class SimpleParameterEvent : public SimpleEvent {
 public:
  SimpleParameterEvent(lumo::EventName name, lumo::EventName parameterName, T value)
      : SimpleEvent(std::move(name)), Value(std::move(value)), _parameterName(std::move(parameterName)) {}
  std::string ParameterName() const { return _parameterName.Get(); }
  void InvokeLog(IEventLogger& logger) const override;
  const T Value;

 private:
  lumo::EventName _parameterName;
};

using StringEvent = SimpleParameterEvent<std::string>;
using LongEvent = SimpleParameterEvent<int64_t>;
using DoubleEvent = SimpleParameterEvent<double>;

// The place of a second analytics service.
class SilentLogger : public LoggerBase {
 public:
  void RecordEvent(const std::shared_ptr<IGameEvent>&) override {}
  void LogEvent(const SimpleEvent&) override {}
  void LogEvent(const MultiParameterEvent&) override {}
  void LogEvent(const std::string&, const std::string&, const Data&) override {}
  void SetProperty(const GameProperty&) override {}
  void AddParameter(const std::string&, const Data&) override {}
};

}  // namespace lumo
