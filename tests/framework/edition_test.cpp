/*
 * Checks which language a configuration starts with, how a change of language is announced, and
 * which links are built for a platform. The configurations are made from JSON, while the language
 * of the device comes from the environment and the earlier choice from the preferences, so both
 * are set before Initialize reads them.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/application_config.h"
#include "moody_server.h"

namespace lumo {

using testing::ElementsAre;

TEST(Languages, TheOneToStartWith) {
  struct Case {
    const char* device;
    std::optional<int> stored;  // position in the list
    bool forced;
    const char* active;
    int storedAfter;
  };
  Player player;
  // Without a stored position the device decides, and an unknown "xx" gives English. A stored
  // position wins over the device, but -1 and 99 lie outside the list of three and give English,
  // even on a Georgian device. Forcing puts the default German, position 2, above a stored 0. The
  // result is written back, so a bad position is replaced.
  for (auto& [device, stored, forced, active, storedAfter] :
       {Case{"ka", {}, false, "ka", 1}, Case{"xx", {}, false, "en", 0}, Case{"ka", 2, false, "de", 2},
        Case{"ka", -1, false, "en", 0}, Case{"ka", 99, false, "en", 0}, Case{"ka", 0, true, "de", 2}}) {
    setenv("LUMO_LANGUAGE", device, 1);
    Preferences::Delete("LanguageID");
    // Asks whether there is a value, not whether it is zero: position 0 is stored as well.
    if (stored) Preferences::SetInt("LanguageID", *stored);
    auto config =
        MakeAsset<LocalizationManagerConfig>(R"({"type": "LocalizationManagerConfig", "_defaultLanguageID": "German",
        "_english": "English", "_languageIdentifierList": ["English", "Georgian", "German"], "_forceCurrent": )" +
                                             std::string(forced ? "true}" : "false}"));
    config->Initialize();
    EXPECT_EQ(config->ActiveLanguage()->UniversalLanguageID(), active);
    EXPECT_EQ(Preferences::GetInt("LanguageID"), storedAfter);
    EXPECT_EQ(Preferences::GetString("SelectedLanguageID"), active);
  }
}

TEST(Languages, AChangeIsTold) {
  Player player;
  std::vector<std::string> told;
  LocalizationManager::OnLanguageChangeEvent.Add([&](Ref<LanguageIdentifier> language) {
    told.push_back(language->UniversalLanguageID() + " " + Texts::Language());
  });
  EXPECT_TRUE(LocalizationManager::IsEnglish());
  // Choosing the active language again is announced again. The texts have already switched when
  // the listener runs, so both halves of each line say "ka".
  for (int i = 0; i < 2; ++i) LocalizationManager::SetActiveLanguage(LocalizationManager::Georgian());
  EXPECT_THAT(told, ElementsAre("ka ka", "ka ka"));
  EXPECT_FALSE(LocalizationManager::IsEnglish());
}

TEST(Edition, LinksOfThePlatform) {
  Player player;
  auto store = MakeAsset<StoreAccessConfig>(
      R"({"type": "StoreAccessConfig", "_storeConfigDataList": [{"Platform": "Linux", "StoreUrlSchema": "store://{0}?again={0}"}]})");
  // Each {0} is replaced, not just the first. A platform without an entry gives an empty link and
  // an error.
  EXPECT_EQ(store->GetStoreURL(RuntimePlatform::Linux, "1"), "store://1?again=1");
  EXPECT_EQ(store->GetStoreURL(RuntimePlatform::IPhone, "1"), "");
  EXPECT_THAT(player.errors, ElementsAre("StoreConfigData not found for platform IPhone"));

  Ref<ApplicationConfig> edition = ApplicationConfigProvider::DefaultInstance()->CurrentConfig();
  // An empty origin leaves out the "from" part altogether.
  EXPECT_EQ(edition->GetOpenDeepLinkUrl(""), "com.lumo.toddler://open");
  EXPECT_EQ(edition->GetInitDeepLinkUrl("pw"), "com.lumo.toddler://init?from=pw");
  auto nowhere = MakeAsset<ApplicationConfig>(R"({"type": "ApplicationConfig", "_configID": "KW1"})");
  EXPECT_EQ(nowhere->GetOpenDeepLinkUrl("pw"), "");
  EXPECT_THAT(player.warnings, ElementsAre("PlatformSpecificData for Linux not found!"));
}

}  // namespace lumo
