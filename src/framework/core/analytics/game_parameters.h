/*
 * Provides names, typed parameters, a builder that collects them, and a store for values shared
 * between events. A name is either cleaned when it is constructed or fetched from a supplier at
 * each use. The builder keeps parameters in the order they were added and accepts repeated names.
 * Whoever sends the list decides what to do with those.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

class IEventLogger;

// At most 40 letters, digits and underscores; one error line when something had to go.
class LoggerNameValidator {
 public:
  static std::string ValidateName(const std::string& name);
};

// A fixed name, cleaned once, or one that is asked for at each use and never cleaned.
class EventName {
 public:
  EventName(const std::string& name) : _name(LoggerNameValidator::ValidateName(name)) {}
  // A string literal needs this constructor: going through std::string to EventName would take two
  // user-defined conversions, and the language allows one.
  EventName(const char* name) : EventName(std::string(name)) {}
  EventName(std::function<std::string()> supplier) : _supplier(std::move(supplier)) {}
  static EventName Uncleaned(std::string name) {
    // Wraps the text in a supplier, which is the path that skips the validator.
    return EventName([name = std::move(name)] { return name; });
  }
  // The supplier wins when there is one; its result is returned without cleaning, and it may
  // differ from call to call.
  std::string Get() const { return _supplier ? _supplier() : _name; }

 private:
  std::string _name;
  std::function<std::string()> _supplier;
};

class IGameParameter {
 public:
  virtual ~IGameParameter() = default;
  virtual std::string GetParameterName() const = 0;
  virtual void UserParameter(IEventLogger& logger) const = 0;
};

template <class T>
class BaseParameter : public IGameParameter {
 public:
  BaseParameter(EventName name, T value) : Value(std::move(value)), _name(std::move(name)) {}
  std::string GetParameterName() const override { return _name.Get(); }
  void UserParameter(IEventLogger& logger) const override;
  // Constant, since the same parameter object can be shared by several builders and events.
  const T Value;

 private:
  EventName _name;
};
using StringParameter = BaseParameter<std::string>;
using LongParameter = BaseParameter<int64_t>;
using DoubleParameter = BaseParameter<double>;

using GameParameters = std::vector<std::shared_ptr<IGameParameter>>;

// Collects parameters in order: GameParameterBuilder().Add("sec", 12).Add("module", name).
class GameParameterBuilder {
 public:
  static GameParameterBuilder Empty() { return {}; }

  GameParameterBuilder& Add(EventName name, const std::string& value) {
    return Add(std::make_shared<StringParameter>(std::move(name), value));
  }
  // The value must not be null, as a std::string is built from it.
  GameParameterBuilder& Add(EventName name, const char* value) { return Add(std::move(name), std::string(value)); }
  GameParameterBuilder& Add(EventName name, int64_t value) {
    return Add(std::make_shared<LongParameter>(std::move(name), value));
  }
  // Without this overload an int would be ambiguous between int64_t and double.
  GameParameterBuilder& Add(EventName name, int value) { return Add(std::move(name), static_cast<int64_t>(value)); }
  GameParameterBuilder& Add(EventName name, double value) {
    return Add(std::make_shared<DoubleParameter>(std::move(name), value));
  }
  GameParameterBuilder& Add(std::shared_ptr<IGameParameter> parameter) {
    _gameParametersList.push_back(std::move(parameter));
    return *this;
  }
  // Appends the other builder's pointers, so both share the same parameter objects. It must not be
  // given itself, because a vector can't insert its own range.
  GameParameterBuilder& Add(const GameParameterBuilder& others) {
    _gameParametersList.insert(_gameParametersList.end(), others._gameParametersList.begin(),
                               others._gameParametersList.end());
    return *this;
  }
  // The reference is to the builder's own list and changes with later Add and Clear calls.
  const GameParameters& GetParameters() const { return _gameParametersList; }
  void Clear() { _gameParametersList.clear(); }

 private:
  GameParameters _gameParametersList;
};

// Values that events of the whole app share for the run.
struct ConstantKey {
  std::string text;
};
struct AnalyticConstant {
  static inline const ConstantKey LoadOrigin{"LoadOrigin"};  // how the present game was reached
};
class AnalyticsDictionary {
 public:
  static void StoreValue(const ConstantKey& key, const std::string& value) {
    // A later value replaces the earlier one under the same key.
    _GlobalAnalyticsParameters[key.text] = value;
  }
  static std::string GetValue(const ConstantKey& key) {
    auto found = _GlobalAnalyticsParameters.find(key.text);
    // A key that was never stored yields the text "null", and that text then goes out as the
    // parameter's value.
    return found == _GlobalAnalyticsParameters.end() ? "null" : found->second;
  }

 private:
  static inline PerRun<std::map<std::string, std::string>> _GlobalAnalyticsParameters;
};

}  // namespace lumo
