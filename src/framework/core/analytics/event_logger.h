/*
 * Defines analytics events, the interface of the loggers that receive them and a common base for
 * those loggers. An event's InvokeLog picks the logger operation for its type. For an event with
 * parameters, the logger then has each parameter call back HandleParameter, and the base turns the
 * three value types into one AddParameter call that a concrete logger implements.
 */
#pragma once

#include "framework/core/analytics/game_parameters.h"

namespace lumo {

// What is sent: an event calls back the logger's operation for its kind.
class IGameEvent {
 public:
  virtual ~IGameEvent() = default;
  virtual void InvokeLog(IEventLogger& logger) const = 0;
};

class SimpleEvent : public IGameEvent {
 public:
  // The type is written with its namespace because the method EventName below hides it inside this
  // class.
  explicit SimpleEvent(lumo::EventName name) : _eventName(std::move(name)) {}
  std::string EventName() const { return _eventName.Get(); }
  void InvokeLog(IEventLogger& logger) const override;

 private:
  lumo::EventName _eventName;
};

class MultiParameterEvent : public SimpleEvent {
 public:
  using SimpleEvent::SimpleEvent;
  GameParameterBuilder& ParameterBuilder() { return _parameterBuilder; }
  const GameParameters& ParametersList() const { return _parameterBuilder.GetParameters(); }
  // Of repeated names the last value, where the name first stood.
  GameParameters LastOfEachName() const;
  // Needed although the base has one: inherited, it would choose the overload for SimpleEvent and
  // the parameters would be lost.
  void InvokeLog(IEventLogger& logger) const override;

 private:
  GameParameterBuilder _parameterBuilder;
};

class GameProperty : public IGameEvent {
 public:
  // Takes both texts as they are; unlike an event's name, the property name doesn't pass through
  // the name validator.
  GameProperty(std::string propertyName, std::string value)
      : PropertyName(std::move(propertyName)), Value(std::move(value)) {}
  void InvokeLog(IEventLogger& logger) const override;
  const std::string PropertyName, Value;
};

class IEventLogger {
 public:
  virtual ~IEventLogger() = default;
  virtual void RecordEvent(const std::shared_ptr<IGameEvent>& event) = 0;
  virtual void LogEvent(const SimpleEvent& event) = 0;
  virtual void LogEvent(const MultiParameterEvent& event) = 0;
  virtual void SetProperty(const GameProperty& property) = 0;
  virtual void HandleParameter(const StringParameter& parameter) = 0;
  virtual void HandleParameter(const LongParameter& parameter) = 0;
  virtual void HandleParameter(const DoubleParameter& parameter) = 0;
};

class IParameterProvider {
 public:
  virtual ~IParameterProvider() = default;
  virtual GameParameterBuilder GetParameters() = 0;
};

class LoggerBase : public Component, public IEventLogger {
 public:
  ~LoggerBase() override;  // no event reaches it any more
  using IEventLogger::LogEvent;
  // Declaring this overload would hide the two inherited ones, which is why they are brought in
  // above.
  virtual void LogEvent(const std::string& name, const std::string& parameterName, const Data& value) = 0;
  // The name is asked for at this moment, so a supplied name has its value from when the event is
  // sent, not from when it was built.
  void HandleParameter(const StringParameter& p) override { AddParameter(p.GetParameterName(), Data(p.Value)); }
  void HandleParameter(const LongParameter& p) override { AddParameter(p.GetParameterName(), Data(p.Value)); }
  void HandleParameter(const DoubleParameter& p) override { AddParameter(p.GetParameterName(), Data(p.Value)); }

 protected:
  virtual void AddParameter(const std::string& name, const Data& value) = 0;
  static std::string InWords(const Data& value) { return value.IsText() ? value.AsText() : value.ToText(); }
};

}  // namespace lumo
