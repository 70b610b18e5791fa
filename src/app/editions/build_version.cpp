/*
 * Selects the edition the app runs as, and fills in the Android manifest template. Select makes
 * the edition's application config and server environments active together. The manifest is built
 * as text first and written by a separate call, so a refused build writes nothing by itself.
 */
#include "app/editions/build_version.h"

#include <cstdlib>

#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(BuildVersionData)
REGISTER_TYPE(AndroidManifestBuilder)
REGISTER_TYPE(BuildVersionConfig)

static std::string FromEnvironment(const char* name) {
  // getenv gives null for an unset variable, from which no std::string may be made; such a
  // password comes out empty.
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::string BuildVersionData::KeyStorePass() { return FromEnvironment("LUMO_KEY_STORE_PASS"); }
std::string BuildVersionData::KeyAliasPass() { return FromEnvironment("LUMO_KEY_ALIAS_PASS"); }

bool BuildVersionConfig::Select(const std::string& versionID) {
  auto found = std::ranges::find(_appVersionList, versionID, [](auto& version) { return version->VersionID; });
  // An unknown id returns before anything is changed, so the edition active until then stays
  // whole.
  if (found == _appVersionList.end()) return false;
  ActiveBuildVersion = *found;
  ApplicationConfigProvider::DefaultInstance()->SetActiveApplicationConfig(ActiveBuildVersion->ApplicationConfig);
  _serverEnvironmentConfig->SetServerConfigEnvironment(ActiveBuildVersion->Development, ActiveBuildVersion->Production);
  return true;
}

static bool Refuse(const char* why) {
  Log::Error(why);
  return false;
}

bool AndroidManifestBuilder::TryBuildAndroidManifest(const Ref<PlatformSpecificData>& platformSpecificData,
                                                     const PlatformList* targetPlatformDataList,
                                                     std::string& androidManifest) const {
  // Cleared first, so a refusal never leaves the caller an older manifest.
  androidManifest.clear();
  if (!platformSpecificData) return Refuse("PlatformSpecificData is null");
  if (!targetPlatformDataList) return Refuse("TargetPlatformDataList is null");
  // Without targets no query would be collected, and the formatters' placeholders would stay in
  // the text.
  if (targetPlatformDataList->empty()) return Refuse("TargetPlatformDataList is empty");

  androidManifest = _androidManifestTemplate;
  ReplaceAll(androidManifest, "{AppLinkHost}", platformSpecificData->_appLinkHost);
  ReplaceAll(androidManifest, "{AppLinkPathPrefix}", platformSpecificData->_appLinkPathPrefix);
  ReplaceAll(androidManifest, "{LocalPackageName}", platformSpecificData->_bundleID);

  // Gathers the queries of all targets under their key, because a placeholder can be replaced only
  // once: after the first target's text it would be gone for the second.
  std::map<std::string, std::string> queries;
  for (auto& target : *targetPlatformDataList) {
    for (auto& formatter : _manifestBuildFormatters) {
      std::string query = formatter.QuerySchema;
      ReplaceAll(query, "{PackageName}", target->_bundleID);
      auto [collected, isFirst] = queries.try_emplace(formatter.FormatKey, query + "\n");
      if (!isFirst) collected->second += query;
    }
  }
  for (auto& [key, query] : queries) ReplaceAll(androidManifest, "{" + key + "}", query);
  return true;
}

void AndroidManifestBuilder::SaveToAndroidManifest(const std::string& androidManifest) {
  Files::Write("Plugins/Android/AndroidManifest.xml", androidManifest);
}

}  // namespace lumo
