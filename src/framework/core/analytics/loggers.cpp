#include "framework/core/analytics/loggers.h"

namespace lumo {

REGISTER_TYPE(CloudLogger)
REGISTER_TYPE(SimpleLogger)
REGISTER_TYPE(SilentLogger)

void SimpleEvent::InvokeLog(IEventLogger& logger) const { logger.LogEvent(*this); }
void MultiParameterEvent::InvokeLog(IEventLogger& logger) const { logger.LogEvent(*this); }
void GameProperty::InvokeLog(IEventLogger& logger) const { logger.SetProperty(*this); }

template <class T>
void SimpleParameterEvent<T>::InvokeLog(IEventLogger& logger) const {
  auto* typed = dynamic_cast<LoggerBase*>(&logger);
  typed ? typed->LogEvent(EventName(), ParameterName(), Data(Value)) : logger.LogEvent(*this);
}
template class SimpleParameterEvent<std::string>;
template class SimpleParameterEvent<int64_t>;
template class SimpleParameterEvent<double>;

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

void CloudLogger::LogEvent(const MultiParameterEvent& event) try {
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

void SimpleLogger::LogEvent(const SimpleEvent& event) { Log::Error("Event: " + event.EventName()); }

void SimpleLogger::LogEvent(const MultiParameterEvent& event) {
  _parameterLines.clear();
  for (auto& parameter : event.LastOfEachName()) parameter->UserParameter(*this);
  Log::Error("Event: " + event.EventName() + ",\n" + _parameterLines);
}

void SimpleLogger::LogEvent(const std::string& name, const std::string& parameterName, const Data& value) {
  Log::Error("Event: " + name + ", Parameter: " + parameterName + ", Value: " + InWords(value));
}

void SimpleLogger::SetProperty(const GameProperty& property) {
  Log::Error("Set Property: " + property.PropertyName + ", value " + property.Value);
}

void SimpleLogger::AddParameter(const std::string& name, const Data& value) {
  _parameterLines += "    Parameter: " + name + ", Value: " + InWords(value) + "\n";
}

}  // namespace lumo
