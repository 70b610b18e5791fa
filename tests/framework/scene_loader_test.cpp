#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"

namespace lumo {

using testing::ElementsAre;

class SceneLoading : public testing::Test {
 protected:
  Routine SayLater(std::string word) {
    co_await Seconds(0.5f);
    said.push_back(word);
  }
  Callback<> Say(const std::string& word) {
    return [this, word] { said.push_back(word); };
  }
  Player player;
  std::vector<std::string> said;
};

TEST_F(SceneLoading, OneOfTwoThingsFollows) {
  for (auto scene : {"Backdrop", "NoSuchScene"}) {
    SceneLoader::LoadScene(scene, LoadSceneMode::Additive, Say("here"), Say("failed"));
    player.Wait(0.4f);
    SceneLoader::UnloadSceneAsync(scene);
    player.Wait(0.4f);
    SceneLoader::LoadScene(scene, LoadSceneMode::Additive, SayLater("here later"), SayLater("failed later"));
    player.Wait(1);
  }
  EXPECT_THAT(said, ElementsAre("here", "here later", "failed", "failed later"));
  EXPECT_THAT(player.errors, testing::Contains("Failed To Load Scene named: NoSuchScene").Times(2));
  EXPECT_TRUE(SceneLoader::IsSceneLoaded("Backdrop"));
  EXPECT_FALSE(SceneLoader::IsSceneLoaded("backdrop"));
}

TEST_F(SceneLoading, WhatIsGoneAlreadyStillHasItsFollowUp) {
  SceneLoader::UnloadSceneAsync("Backdrop", Say("at once"));
  EXPECT_THAT(said, ElementsAre("at once"));
  EXPECT_TRUE(player.warnings.empty());
  SceneLoader::UnloadScene("Backdrop");
  SceneLoader::UnloadScene("Backdrop", Say("warned"));
  SceneLoader::UnloadScene("Backdrop", SayLater("later"));
  player.Wait(1);
  EXPECT_THAT(said, ElementsAre("at once", "warned", "later"));
  std::string warning = "Scene named: \"Backdrop\" is already unloaded";
  EXPECT_THAT(player.warnings, ElementsAre("Scene is already unloaded", warning, warning));
}

TEST_F(SceneLoading, StoppedLoadsArriveWithoutFollowUp) {
  SceneLoader::LoadScene("Backdrop", LoadSceneMode::Additive, Say("here"), Say("failed"));
  SceneLoader::StopLoadingAll();
  player.Wait(1);
  EXPECT_TRUE(SceneLoader::IsSceneLoaded("Backdrop"));
  EXPECT_TRUE(said.empty());
}

TEST_F(SceneLoading, TheMainScenesCameraAndEventsServeAll) {
  SharedSceneResources::SetPhysicsRaycasterActive(true);  // of nobody
  ASSERT_TRUE(player.LoadScene("TwoStages"));
  EXPECT_THAT(FindAll<Camera>(), ElementsAre(FindObject("Main")->Get<Camera>()));
  EXPECT_THAT(FindAll<EventSystem>(), ElementsAre(FindObject("MainEvents")->Get<EventSystem>()));
  Ref<WorldRaycaster> main = FindObject("Main")->Get<WorldRaycaster>(),
                      game = FindObject("Game")->Get<WorldRaycaster>();
  for (bool active : {false, true}) {
    SharedSceneResources::SetPhysicsRaycasterActive(active);
    EXPECT_EQ(main->Enabled(), active);
    EXPECT_FALSE(game->Enabled());
  }
}

}  // namespace lumo
