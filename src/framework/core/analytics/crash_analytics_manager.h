/*
 * Defines crash records, the loggers that take them and the static entry points that create them.
 * A record goes to each registered logger through RecordEvent, which may send it at once or keep
 * it for later. When it is sent, InvokeLog calls the logger operation that fits the record's type,
 * so a queue can hold mixed kinds without knowing them. Loggers in the manager's own list are
 * registered when its instance awakes, and leave the list in their destructor.
 */
#pragma once

#include "framework/core/analytics/queued_logger.h"
#include "framework/core/singleton.h"

namespace lumo {

// Declared ahead because the logger interface names these types in its operations, while their
// inline InvokeLog bodies need the complete interface.
struct CrashMessage;
struct CrashException;
struct CrashCustomKey;
struct CrashUserId;

class ICrashLogger;

// A crash record calls back the logger's operation for its kind.
struct ICrashEvent {
  virtual ~ICrashEvent() = default;
  virtual void InvokeLog(ICrashLogger& logger) const = 0;
};

class ICrashLogger {
 public:
  virtual ~ICrashLogger() = default;
  // Takes the record as a shared pointer, since several loggers can hold the same one in their
  // queues at the same time.
  virtual void RecordEvent(const std::shared_ptr<ICrashEvent>& event) = 0;
  virtual void SetCustomKey(const CrashCustomKey& key) = 0;
  virtual void Log(const CrashMessage& message) = 0;
  virtual void LogException(const CrashException& exception) = 0;
  virtual void SetUserId(const CrashUserId& userId) = 0;
};

struct CrashMessage : ICrashEvent {
  explicit CrashMessage(std::string message) : Message(std::move(message)) {}
  void InvokeLog(ICrashLogger& logger) const override { logger.Log(*this); }
  std::string Message;
};
struct CrashException : ICrashEvent {
  // Copies the text, because a queued record can outlive the exception it was made from.
  explicit CrashException(const std::exception& exception) : Exception(exception.what()) {}
  void InvokeLog(ICrashLogger& logger) const override { logger.LogException(*this); }
  std::string Exception;
};
struct CrashCustomKey : ICrashEvent {
  CrashCustomKey(std::string key, std::string value) : Key(std::move(key)), Value(std::move(value)) {}
  void InvokeLog(ICrashLogger& logger) const override { logger.SetCustomKey(*this); }
  std::string Key, Value;
};
struct CrashUserId : ICrashEvent {
  explicit CrashUserId(std::string userId) : UserId(std::move(userId)) {}
  void InvokeLog(ICrashLogger& logger) const override { logger.SetUserId(*this); }
  std::string UserId;
};

class CrashLoggerBase : public Component, public ICrashLogger {
 public:
  ~CrashLoggerBase() override;  // no record reaches it any more
};

// Hands breadcrumbs, caught errors, keys and the user's id to every registered crash logger.
class CrashAnalyticsManager : public GenericSingletonClass<CrashAnalyticsManager> {
  FIELDS(SingletonClass, _loggerBaseList)
  static void RegisterEventListener(ICrashLogger* logger);
  // Does nothing for a logger that isn't in the list, so the destructor can call it in any case.
  static void UnregisterEventListener(ICrashLogger* logger);
  static void Log(const std::string& message) { Record(std::make_shared<CrashMessage>(message)); }
  static void LogException(const std::exception& exception) { Record(std::make_shared<CrashException>(exception)); }
  static void SetCustomKey(const std::string& key, const std::string& value) {
    Record(std::make_shared<CrashCustomKey>(key, value));
  }
  static void SetUserId(const std::string& userId) { Record(std::make_shared<CrashUserId>(userId)); }
  void OnInstanceAwake() override;

  // The last one that began in the open module; errors in the code are recorded with it.
  static inline PerRun<std::string> CurrentGame;

 private:
  // All four static calls above end here; with no logger registered the record is simply dropped.
  static void Record(const std::shared_ptr<ICrashEvent>& event);
  std::vector<Ref<CrashLoggerBase>> _loggerBaseList;
};

class CrashCloudLogger : public CloudQueueLogger<CrashLoggerBase, ICrashEvent> {
 public:
  void SetCustomKey(const CrashCustomKey& key) override;
  void Log(const CrashMessage& message) override;
  void LogException(const CrashException& exception) override;
  void SetUserId(const CrashUserId& userId) override;
};

}  // namespace lumo
