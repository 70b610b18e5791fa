#pragma once

#include "framework/core/localization_manager.h"
#include "framework/core/persistent_variable.h"
#include "framework/core/scriptable_config.h"

namespace lumo {

enum class RuntimePlatform { Linux, Android, IPhone };

class StoreAccessConfig : public DataAsset {
 public:
  struct StoreConfigData {
    RuntimePlatform Platform = RuntimePlatform::Linux;
    std::string StoreUrlSchema;  // with {0} for the app's id in the store
    RECORD(Platform, StoreUrlSchema)
  };
  FIELDS(DataAsset, _storeConfigDataList)
  std::string GetStoreURL(RuntimePlatform platform, const std::string& storeSpecificID) const;

 private:
  std::vector<StoreConfigData> _storeConfigDataList;
};

class ShareLinksConfig : public DataAsset {
 public:
  struct DataShareLink {
    Ref<LanguageIdentifier> localLanguageType;
    std::string shareSimple;
    RECORD(localLanguageType, shareSimple)
  };
  FIELDS(DataAsset, arrayDataShareLinks)
  std::vector<DataShareLink> arrayDataShareLinks;
  std::string GetLocalizedShareLink() const;  // in the active language
};

class NotificationConfig : public DataAsset {
  FIELDS(DataAsset, _notificationTitle, _notificationMessagesArray, _notificationData)
  const std::string& NotificationTitle() const { return _notificationTitle; }
  const std::vector<std::string>& NotificationMessagesArray() const { return _notificationMessagesArray; }
  const std::string& NotificationData() const { return _notificationData; }

 private:
  std::string _notificationTitle, _notificationData;
  std::vector<std::string> _notificationMessagesArray;
};

// What the app is called, where it lives and whom it links to, on some platforms.
class PlatformSpecificData : public DataAsset {
  FIELDS(DataAsset, _platformList, _dynamicLinkURL, _appLinkHost, _appLinkPathPrefix, _associatedDomain,
         _privacyPolicyUrl, _termsOfUseUrl, _teamID, _groupID, _bundleID, _storeSpecificID, _shareLinkConfig,
         _notificationConfig)
  std::vector<RuntimePlatform> _platformList;
  std::string _dynamicLinkURL, _appLinkHost, _appLinkPathPrefix, _associatedDomain;
  std::string _privacyPolicyUrl, _termsOfUseUrl;
  std::string _teamID, _groupID;
  std::string _bundleID;  // also the scheme of its links
  std::string _storeSpecificID;
  Ref<ShareLinksConfig> _shareLinkConfig;
  Ref<NotificationConfig> _notificationConfig;
  std::string FullGroupID() const { return _teamID + "." + _groupID; }
};

// One edition of the app.
class ApplicationConfig : public DataAsset {
  FIELDS(DataAsset, _configID, _appDisplayIconSprite, _storeAccessConfig, _platformSpecificDataList,
         _targetAppSpecificDataList)

  Ref<PlatformSpecificData> TryGetPlatformSpecificData(RuntimePlatform runtimePlatform) const;  // none with a warning
  Ref<PlatformSpecificData> TryGetPlatformSpecificData() const { return TryGetPlatformSpecificData(_runtimePlatform); }

  const Ref<StoreAccessConfig>& GetStoreAccessData() const { return _storeAccessConfig; }
  std::string GetStoreUrl() const;
  std::string GetAppShareURl() const;
  Ref<NotificationConfig> GetNotificationConfig() const;
  std::string GetPrivacyPolicyUrl() const { return Text(&PlatformSpecificData::_privacyPolicyUrl); }
  std::string GetTermsOfUseUrl() const { return Text(&PlatformSpecificData::_termsOfUseUrl); }
  std::string GetBundleID() const { return Text(&PlatformSpecificData::_bundleID); }
  std::string GetOpenDeepLinkUrl(const std::string& from) const { return DeepLink("://open", from); }
  std::string GetInitDeepLinkUrl(const std::string& from) const { return DeepLink("://init", from); }
  std::string GetStoreSpecificID() const { return Text(&PlatformSpecificData::_storeSpecificID); }
  std::string GetGroupID() const { return Text(&PlatformSpecificData::_groupID); }
  std::string GetFullGroupID() const;
  std::string GetTeamID() const { return Text(&PlatformSpecificData::_teamID); }
  std::string GetAssociatedDomain() const { return Text(&PlatformSpecificData::_associatedDomain); }

  // Keys of the texts that the editions share.
  std::string VersionKey() const { return _configID + "_Version"; }
  std::string UserSignInStatusKey() const { return _configID + "_UserSignInStatus"; }
  std::string UserTokenKey() const { return _configID + "_UserToken"; }
  std::string UserEmailKey() const { return _configID + "_UserEmail"; }
  std::string DeviceIDKey() const { return _configID + "_DeviceID"; }
  std::string OpenToTargetAppKey() const { return _configID + "_OpenToNewApp"; }

  std::string DisplayName() const { return Texts::Get("TEXT_APP_" + _configID); }
  const std::vector<Ref<ApplicationConfig>>& TargetApplicationConfigList() const { return _targetAppSpecificDataList; }
  const Ref<Sprite>& AppDisplayIcon() const { return _appDisplayIconSprite; }
  int AgeGroup() const { return _ageGroup; }
  void SetAgeGroup(int value) { _ageGroup.SetValue(value); }
  bool HandSide() const { return _handSide; }
  void SetHandSide(bool value) { _handSide.SetValue(value); }

 private:
  std::string Text(std::string PlatformSpecificData::* field) const;
  std::string DeepLink(const char* action, const std::string& from) const;

  std::string _configID;
  Ref<Sprite> _appDisplayIconSprite;
  RuntimePlatform _runtimePlatform = RuntimePlatform::Linux;
  Ref<StoreAccessConfig> _storeAccessConfig;
  std::vector<Ref<PlatformSpecificData>> _platformSpecificDataList;
  std::vector<Ref<ApplicationConfig>> _targetAppSpecificDataList;
  PersistentInteger _ageGroup{"Age_Group", 0};
  PersistentBoolean _handSide{"HandSide", true};
};

class ApplicationConfigProvider : public ScriptableConfig<ApplicationConfigProvider> {
  FIELDS(DataAsset, _applicationConfig)
  const Ref<ApplicationConfig>& CurrentConfig() const { return _applicationConfig; }
  void SetActiveApplicationConfig(const Ref<ApplicationConfig>& config) { _applicationConfig = config; }

 private:
  Ref<ApplicationConfig> _applicationConfig;
};

}  // namespace lumo
