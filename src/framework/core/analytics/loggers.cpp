/*
 * Connects events to the matching logger operations and sends them to the cloud service. For an
 * event with parameters, repeated names are reduced first, then each parameter adds itself to the
 * logger's list, and the list goes out with the event's name.
 */
#include "framework/core/analytics/loggers.h"

namespace lumo {

REGISTER_TYPE(CloudLogger)

void SimpleEvent::InvokeLog(IEventLogger& logger) const { logger.LogEvent(*this); }
void MultiParameterEvent::InvokeLog(IEventLogger& logger) const { logger.LogEvent(*this); }
void GameProperty::InvokeLog(IEventLogger& logger) const { logger.SetProperty(*this); }

// Replaces in place: a=1, b=2, a=3 becomes a=3, b=2. Callers can therefore append extras that
// override a standard value.
GameParameters MultiParameterEvent::LastOfEachName() const {
  GameParameters kept;
  for (auto& parameter : ParametersList()) {
    auto known = std::ranges::find_if(
        kept, [&](auto& other) { return other->GetParameterName() == parameter->GetParameterName(); });
    if (known == kept.end()) {
      kept.push_back(parameter);
    } else {
      *known = parameter;
    }
  }
  return kept;
}

void CloudLogger::LogEvent(const SimpleEvent& event) { CloudServices::LogEvent(event.EventName(), {}); }

// The try covers the whole body, so an exception from a name supplier or the service is logged and
// costs only this event.
void CloudLogger::LogEvent(const MultiParameterEvent& event) try {
  // Parameters of an event that failed halfway may still be here.
  _parameterBuilder.clear();
  for (auto& parameter : event.LastOfEachName()) parameter->UserParameter(*this);
  CloudServices::LogEvent(event.EventName(), _parameterBuilder);
} catch (const std::exception& error) {
  Log::Info(error.what());
}

void CloudLogger::LogEvent(const std::string& name, const std::string& parameterName, const Data& value) {
  CloudServices::LogEvent(name, {{parameterName, value}});
}

void CloudLogger::SetProperty(const GameProperty& property) {
  CloudServices::SetUserProperty(property.PropertyName, property.Value);
}

}  // namespace lumo
