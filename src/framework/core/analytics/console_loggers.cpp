#include "framework/core/analytics/console_loggers.h"

namespace lumo {

REGISTER_TYPE(SimpleLogger)
REGISTER_TYPE(CrashSimpleLogger)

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

void CrashSimpleLogger::Log(const CrashMessage& message) { lumo::Log::Error("Crash Message : " + message.Message); }

void CrashSimpleLogger::LogException(const CrashException& exception) {
  lumo::Log::Error("Crash Exception : " + exception.Exception);
}

void CrashSimpleLogger::SetCustomKey(const CrashCustomKey& key) {
  lumo::Log::Error("Crash Set Custom Key /n Key : " + key.Key + ",/n Value: " + key.Value);
}

void CrashSimpleLogger::SetUserId(const CrashUserId& userId) {
  lumo::Log::Error("Crash Set User Id : " + userId.UserId);
}

}  // namespace lumo
