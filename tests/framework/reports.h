/*
 * Turns game events into short lines of text that tests can compare. An event comes in through
 * RecordEvent, calls back the LogEvent for its kind, and each parameter then calls the
 * HandleParameter for its type, which appends to the last line.
 */
#pragma once

#include "framework/core/analytics/analytics_manager.h"

namespace lumo {

// Events as "name a=1 b=x", without what all have and what the clock says.
class Reports : public IEventLogger {
 public:
  Reports() { AnalyticsManager::RegisterEventListener(this); }
  ~Reports() override { AnalyticsManager::UnregisterEventListener(this); }
  std::vector<std::string> lines;

  void RecordEvent(const std::shared_ptr<IGameEvent>& event) override { event->InvokeLog(*this); }
  void LogEvent(const SimpleEvent&) override {}
  void SetProperty(const GameProperty&) override {}
  void LogEvent(const MultiParameterEvent& event) override {
    lines.push_back(event.EventName());
    for (auto& parameter : event.ParametersList()) {
      std::string name = parameter->GetParameterName();
      // These differ from run to run or come with every event, so they would spoil a comparison.
      if (name.ends_with("_type") || name.starts_with("sec") || name == "idle_count") continue;
      lines.back() += " " + name + "=";
      parameter->UserParameter(*this);
    }
  }
  void HandleParameter(const StringParameter& p) override { lines.back() += p.Value; }
  void HandleParameter(const LongParameter& p) override { lines.back() += std::to_string(p.Value); }
  // Cut towards zero: 2.9 is written as 2.
  void HandleParameter(const DoubleParameter& p) override { lines.back() += std::to_string(int(p.Value)); }
};

}  // namespace lumo
