/*
 * Passes an event's name, parameter and value to a LoggerBase, and the event itself to other
 * loggers.
 */
#include "framework/unused/loggers.h"

namespace lumo {

REGISTER_TYPE(SilentLogger)

template <class T>
void SimpleParameterEvent<T>::InvokeLog(IEventLogger& logger) const {
  auto* typed = dynamic_cast<LoggerBase*>(&logger);
  typed ? typed->LogEvent(EventName(), ParameterName(), Data(Value)) : logger.LogEvent(*this);
}

// InvokeLog's body is visible only here, so a further value type needs its own line.
template class SimpleParameterEvent<std::string>;
template class SimpleParameterEvent<int64_t>;
template class SimpleParameterEvent<double>;

}  // namespace lumo
