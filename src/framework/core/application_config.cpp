#include "framework/core/application_config.h"

#include "framework/core/json_handler.h"

namespace lumo {

REGISTER_TYPE(StoreAccessConfig)
REGISTER_TYPE(ShareLinksConfig)
REGISTER_TYPE(NotificationConfig)
REGISTER_TYPE(PlatformSpecificData)
REGISTER_TYPE(ApplicationConfig)
REGISTER_TYPE(ApplicationConfigProvider)

std::string StoreAccessConfig::GetStoreURL(RuntimePlatform platform, const std::string& storeSpecificID) const {
  auto found = std::ranges::find(_storeConfigDataList, platform, &StoreConfigData::Platform);
  if (found == _storeConfigDataList.end()) {
    Log::Error("StoreConfigData not found for platform " + std::string(EnumName(platform)));
    return "";
  }
  return StringUtils::Fill(found->StoreUrlSchema, {storeSpecificID});
}

std::string ShareLinksConfig::GetLocalizedShareLink() const {
  auto found =
      std::ranges::find(arrayDataShareLinks, LocalizationManager::ActiveLanguage(), &DataShareLink::localLanguageType);
  return found == arrayDataShareLinks.end() ? "" : found->shareSimple;
}

Ref<PlatformSpecificData> ApplicationConfig::TryGetPlatformSpecificData(RuntimePlatform runtimePlatform) const {
  for (auto& data : _platformSpecificDataList)
    if (std::ranges::find(data->_platformList, runtimePlatform) != data->_platformList.end()) return data;
  Log::Warning("PlatformSpecificData for " + std::string(EnumName(runtimePlatform)) + " not found!");
  return nullptr;
}

std::string ApplicationConfig::Text(std::string PlatformSpecificData::* field) const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data ? (*data).*field : "";
}

std::string ApplicationConfig::GetStoreUrl() const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data ? _storeAccessConfig->GetStoreURL(_runtimePlatform, data->_storeSpecificID) : "";
}

std::string ApplicationConfig::GetAppShareURl() const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data && data->_shareLinkConfig ? data->_shareLinkConfig->GetLocalizedShareLink() : "";
}

Ref<NotificationConfig> ApplicationConfig::GetNotificationConfig() const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data ? data->_notificationConfig : nullptr;
}

std::string ApplicationConfig::GetFullGroupID() const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data ? data->FullGroupID() : "";
}

std::string ApplicationConfig::DeepLink(const char* action, const std::string& from) const {
  Ref<PlatformSpecificData> data = TryGetPlatformSpecificData();
  return data ? data->_bundleID + action + (from.empty() ? "" : "?from=" + from) : "";
}

}  // namespace lumo
