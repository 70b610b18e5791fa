#pragma once

#include "framework/core/application_config.h"
#include "framework/core/server/server_environment.h"

namespace lumo {

// An asset that takes another's place in the builds of one edition.
struct AssetData {
  std::string OriginalName, Asset;
  RECORD(OriginalName, Asset)
};

// One edition as it is built.
class BuildVersionData : public DataAsset {
  FIELDS(DataAsset, VersionID, ApplicationConfig, VersionSpecificAssetList, Development, Production,
         AndroidNotificationSprite)
  std::string VersionID;
  Ref<lumo::ApplicationConfig> ApplicationConfig;
  std::vector<AssetData> VersionSpecificAssetList;
  Ref<ServerEnvironmentData> Development, Production;
  Ref<Sprite> AndroidNotificationSprite;

  // Passwords of the signing key: the build's environment has them (LUMO_KEY_STORE_PASS, LUMO_KEY_ALIAS_PASS), no
  // asset.
  static std::string KeyStorePass();
  static std::string KeyAliasPass();
};

// Writes the Android manifest of a build. No tool asks for one yet.
class AndroidManifestBuilder : public DataAsset {
 public:
  struct ManifestBuildFormatter {
    std::string FormatKey, QuerySchema;
    RECORD(FormatKey, QuerySchema)
  };
  FIELDS(DataAsset, _androidManifestTemplate, _manifestBuildFormatters)
  using PlatformList = std::vector<Ref<PlatformSpecificData>>;

  bool TryBuildAndroidManifest(const Ref<PlatformSpecificData>& platformSpecificData,
                               const PlatformList* targetPlatformDataList, std::string& androidManifest) const;
  static void SaveToAndroidManifest(const std::string& androidManifest);  // below the data folder

 private:
  std::string _androidManifestTemplate;
  std::vector<ManifestBuildFormatter> _manifestBuildFormatters;
};

// All editions, and the one that this build is.
class BuildVersionConfig : public ScriptableConfig<BuildVersionConfig> {
  FIELDS(DataAsset, ActiveBuildVersion, _serverEnvironmentConfig, _androidManifestBuilder, _appVersionList)
  Ref<BuildVersionData> ActiveBuildVersion;
  // Makes the app the edition with this VersionID, before its first scene loads. False when there is none.
  bool Select(const std::string& versionID);
  const Ref<lumo::ServerEnvironmentConfig>& ServerEnvironmentConfig() const { return _serverEnvironmentConfig; }
  const Ref<lumo::AndroidManifestBuilder>& AndroidManifestBuilder() const { return _androidManifestBuilder; }
  const std::vector<Ref<BuildVersionData>>& AppVersionDataList() const { return _appVersionList; }

 private:
  Ref<lumo::ServerEnvironmentConfig> _serverEnvironmentConfig;
  Ref<lumo::AndroidManifestBuilder> _androidManifestBuilder;
  std::vector<Ref<BuildVersionData>> _appVersionList;
};

}  // namespace lumo
