#pragma once

#include "framework/core/analytics/event_logger.h"
#include "framework/core/singleton.h"

namespace lumo {

// The one way in for analytics: every event goes to every registered logger, with the registered providers' parameters
// behind its own.
class AnalyticsManager : public GenericSingletonClass<AnalyticsManager> {
  FIELDS(SingletonClass, _loggerBaseList)

  static void RegisterEventListener(IEventLogger* logger);
  static void UnregisterEventListener(IEventLogger* logger);
  static void RegisterParameterProvider(IParameterProvider* provider);
  static void UnregisterParameterProvider(IParameterProvider* provider);

  static void LogEvent(EventName name, const GameParameterBuilder& parameters = {});
  template <class V>
  static void LogEvent(EventName name, EventName parameterName, const V& value) {
    LogEvent(std::move(name), GameParameterBuilder().Add(std::move(parameterName), value));
  }
  static void SetProperty(const std::string& propertyName, const std::string& value);
  static void RecordEvent(const std::shared_ptr<IGameEvent>& event);

  void OnInstanceAwake() override;

 private:
  std::vector<Ref<LoggerBase>> _loggerBaseList;
};

// The events that several screens send.
class SharedAnalyticsManager {
 public:
  static void LogAdsEvent(const std::string& eventName, const std::string& source);
  static void RateReturnEvent(const std::string& eventName, int64_t activationTime);  // INT64_MIN: no duration
  static void SetScene(const std::string& screenName, const std::string& screenClass);
  static void PopUpAd_Click(const std::string& action, const std::string& appID, const std::string& testID);
  static void PopUpAd_InstallClick(const std::string& action, const std::string& appID, const std::string& testID,
                                   bool isInstalled);
  static void PopUpAd_InstallPass(const std::string& appID, const std::string& testID, const std::string& firstAppID,
                                  const std::string& firstAppTestID, bool isInstalled);
  static void PopUpAd_Close(const std::string& appID, const std::string& testID, int closestate, int seconds);
  static void PopUpAd_Change(const std::string& appID, const std::string& testID, const std::string& firstAppID,
                             const std::string& firstAppTestID, int index);
  static void Installed(const std::string& appID, const std::string& testID, const std::string& from);
  static void PopupBannerShow(const std::string& popUp);
  static void PopupBannerIconClick(const std::string& appID, const std::string& testID, bool isInstalled,
                                   const std::string& popUp);
  static void InstallSave(const std::string& appID, const std::string& testID, const std::string& from);
};

}  // namespace lumo
