#include "framework/core/analytics/analytics_manager.h"

#include "framework/core/cloud/cloud_services.h"

namespace lumo {

REGISTER_TYPE(AnalyticsManager)

static PerRun<std::vector<IEventLogger*>> _EventLoggersList;
static PerRun<std::vector<IParameterProvider*>> _DefaultAnalyticsProviderList;

template <class T>
static void AddOnce(std::vector<T*>& list, T* entry) {
  if (std::ranges::find(list, entry) == list.end()) list.push_back(entry);
}

void AnalyticsManager::RegisterEventListener(IEventLogger* logger) { AddOnce(_EventLoggersList, logger); }
void AnalyticsManager::UnregisterEventListener(IEventLogger* logger) { std::erase(_EventLoggersList, logger); }
void AnalyticsManager::RegisterParameterProvider(IParameterProvider* provider) {
  AddOnce(_DefaultAnalyticsProviderList, provider);
}
void AnalyticsManager::UnregisterParameterProvider(IParameterProvider* provider) {
  std::erase(_DefaultAnalyticsProviderList, provider);
}

LoggerBase::~LoggerBase() { AnalyticsManager::UnregisterEventListener(this); }

void AnalyticsManager::OnInstanceAwake() {
  for (auto& logger : _loggerBaseList) RegisterEventListener(&*logger);
}

void AnalyticsManager::LogEvent(EventName name, const GameParameterBuilder& parameters) {
  auto event = std::make_shared<MultiParameterEvent>(std::move(name));
  event->ParameterBuilder().Add(parameters);
  for (IParameterProvider* provider : _DefaultAnalyticsProviderList)
    event->ParameterBuilder().Add(provider->GetParameters());
  RecordEvent(event);
}

void AnalyticsManager::SetProperty(const std::string& propertyName, const std::string& value) {
  RecordEvent(std::make_shared<GameProperty>(propertyName, value));
}

void AnalyticsManager::RecordEvent(const std::shared_ptr<IGameEvent>& event) {
  for (IEventLogger* logger : std::vector(_EventLoggersList)) logger->RecordEvent(event);
}

void SharedAnalyticsManager::LogAdsEvent(const std::string& eventName, const std::string& source) {
  AnalyticsManager::LogEvent(eventName, "category_name", source);
}

void SharedAnalyticsManager::RateReturnEvent(const std::string& eventName, int64_t activationTime) {
  if (activationTime == INT64_MIN) return AnalyticsManager::LogEvent(eventName);
  AnalyticsManager::LogEvent(eventName, "sec", activationTime);
}

void SharedAnalyticsManager::SetScene(const std::string& screenName, const std::string& screenClass) {
  AnalyticsManager::LogEvent(EventName::Uncleaned(CloudServices::ScreenViewEvent()), screenName, screenClass);
}

void SharedAnalyticsManager::PopUpAd_Click(const std::string& action, const std::string& appID,
                                           const std::string& testID) {
  AnalyticsManager::LogEvent(action, GameParameterBuilder().Add("aid", appID).Add("tid", testID));
}

void SharedAnalyticsManager::PopUpAd_InstallClick(const std::string& action, const std::string& appID,
                                                  const std::string& testID, bool isInstalled) {
  AnalyticsManager::LogEvent(
      action, GameParameterBuilder().Add("aid", appID).Add("tid", testID).Add("inst", isInstalled ? 1 : 0));
}

void SharedAnalyticsManager::PopUpAd_InstallPass(const std::string& appID, const std::string& testID,
                                                 const std::string& firstAppID, const std::string& firstAppTestID,
                                                 bool isInstalled) {
  AnalyticsManager::LogEvent("p_ad_inst", GameParameterBuilder()
                                              .Add("aid", appID)
                                              .Add("tid", testID)
                                              .Add("f_aid", firstAppID)
                                              .Add("f_tid", firstAppTestID)
                                              .Add("inst", isInstalled ? 1 : 0));
}

void SharedAnalyticsManager::PopUpAd_Close(const std::string& appID, const std::string& testID, int closestate,
                                           int seconds) {
  AnalyticsManager::LogEvent(
      "p_ad_cl",
      GameParameterBuilder().Add("aid", appID).Add("tid", testID).Add("act", closestate).Add("sec", seconds));
}

void SharedAnalyticsManager::PopUpAd_Change(const std::string& appID, const std::string& testID,
                                            const std::string& firstAppID, const std::string& firstAppTestID,
                                            int index) {
  AnalyticsManager::LogEvent("p_ad_cha", GameParameterBuilder()
                                             .Add("aid", appID)
                                             .Add("tid", testID)
                                             .Add("f_aid", firstAppID)
                                             .Add("f_tid", firstAppTestID)
                                             .Add("ind", index));
}

void SharedAnalyticsManager::Installed(const std::string& appID, const std::string& testID, const std::string& from) {
  AnalyticsManager::LogEvent("inst_stats", GameParameterBuilder().Add("aid", appID).Add("tid", testID).Add("f", from));
}

void SharedAnalyticsManager::PopupBannerShow(const std::string& popUp) {
  AnalyticsManager::LogEvent("show_app_banner", "p", popUp);
}

void SharedAnalyticsManager::PopupBannerIconClick(const std::string& appID, const std::string& testID, bool isInstalled,
                                                  const std::string& popUp) {
  AnalyticsManager::LogEvent(
      "p_b_c",
      GameParameterBuilder().Add("p", popUp).Add("aid", appID).Add("tid", testID).Add("inst", isInstalled ? 1 : 0));
}

void SharedAnalyticsManager::InstallSave(const std::string& appID, const std::string& testID, const std::string& from) {
  Preferences::SetString(appID, testID + "|" + from);
  Preferences::Save();
}

}  // namespace lumo
