/*
 * Runs the loading of the first lobby once for each row of a table, and checks which loader is
 * chosen, which lobby and music follow, and what is saved for next time. The choice rests on two
 * inputs, the saved lobby and whether this is the first session, so both are set before the scene
 * loads. A separate test fills an Android manifest template from platform data.
 */
#include <gtest/gtest.h>

#include "app/scenes/scene_controller.h"
#include "app/startup/app_controller.h"
#include "engine/player/player.h"
#include "framework/core/application_session_info.h"

// Which lobby opens first, for each edition and each launch.

namespace lumo {

// One row: savedLobby and isFirst go in, the other three are expected. An empty savedLobby stands
// for an app that has saved none.
struct Launch {
  const char* name;
  const char* savedLobby;
  bool isFirst;
  const char* loader;
  const char* lobby;
  const char* music;
};
// Lets a failed test print the row's name instead of its raw bytes.
std::ostream& operator<<(std::ostream& out, const Launch& launch) { return out << launch.name; }

class EveryLaunch : public testing::TestWithParam<Launch> {};

TEST_P(EveryLaunch, OpensItsLobbyAndRemembersIt) {
  const Launch& launch = GetParam();
  Player player;
  Preferences::SetString("saved_map_name", launch.savedLobby);
  ApplicationSessionInfo::IsFistSession = launch.isFirst;
  ASSERT_TRUE(player.LoadScene("Editions"));
  Ref<SplashScreenLoader> loader = FindFirst<MainSceneController>()->ActiveSplashLoader();
  ASSERT_EQ(loader->Name(), launch.loader);

  // The wait for the lobby is started by hand here, after the choice of loader has been checked.
  loader->StartRoutine(loader->WaitForTargetScene());
  player.Wait(6);
  EXPECT_EQ(SceneController::CurrentScene()->currentSceneID()->SceneName(), launch.lobby);
  EXPECT_EQ(Scenes::Loaded().size(), 2u) << "the main scene and the lobby";
  // The lobby that opened is saved even if nothing was before: FirstOfAll goes in with "" and
  // leaves "OwnLobby".
  EXPECT_EQ(Preferences::GetString("saved_map_name"), launch.lobby);
  EXPECT_TRUE(player.Heard(launch.music));
}

// Without a saved lobby the chooser decides: a first session gets OwnLobby, a later one SeaLobby.
INSTANTIATE_TEST_SUITE_P(
    Launches, EveryLaunch,
    testing::Values(Launch{"SeaAsLastTime", "SeaLobby", false, "Sea first", "SeaLobby", "music_clouds"},
                    Launch{"OwnAsLastTime", "OwnLobby", false, "Own first", "OwnLobby", "music_toys"},
                    Launch{"FirstOfAll", "", true, "Chooser", "OwnLobby", "music_toys"},
                    Launch{"AfterAnUpdate", "", false, "Chooser", "SeaLobby", "music_clouds"}),
    [](auto& launch) { return std::string(launch.param.name); });

TEST(BuildVersion, TheManifestNamesTheAppAndThoseItAsksFor) {
  Player player;
  Data spec = Data::Parse(R"({"type": "AndroidManifestBuilder",
    "_androidManifestTemplate": "<{LocalPackageName} {AppLinkHost}{AppLinkPathPrefix}>{queries}",
    "_manifestBuildFormatters": [{"FormatKey": "queries", "QuerySchema": "[{PackageName}]"}]})",
                          "test");
  Ref<AndroidManifestBuilder> builder = dynamic_cast<AndroidManifestBuilder*>(Assets::Make(spec, "test"));
  PlatformSpecificData app, other, third;
  app._bundleID = "app", app._appLinkHost = "host", app._appLinkPathPrefix = "/go";
  other._bundleID = "other", third._bundleID = "third";
  AndroidManifestBuilder::PlatformList none, targets{&other, &third};
  std::string text;
  EXPECT_TRUE(builder->TryBuildAndroidManifest(&app, &targets, text));
  // The query pattern is filled once for each target and the results are joined by a line break.
  // The app's own data fills the rest.
  EXPECT_EQ(text, "<app host/go>[other]\n[third]");
  // An empty list of targets is an error, and the text of the successful call before must not
  // remain.
  EXPECT_FALSE(builder->TryBuildAndroidManifest(&app, &none, text));
  EXPECT_EQ(text, "");
  EXPECT_EQ(player.errors.back(), "TargetPlatformDataList is empty");
}

}  // namespace lumo
