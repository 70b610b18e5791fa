#include <gtest/gtest.h>

#include <set>

#include "app/startup/auto_module_starter.h"
#include "engine/player/player.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

TEST(ModuleAlone, PlaysItsGamesWithoutALobby) {
  Player player;
  ASSERT_TRUE(player.LoadScene("ModuleAlone"));
  for (int visit = 0; visit < 2; ++visit) {
    player.Wait(0.5f);
    player.Tap(FindFirst<ModuleGameGridIcon>());
    ASSERT_TRUE(player.WaitUntil([] { return static_cast<bool>(FindFirst<AbstractExitButton>()); }, 10));
    EXPECT_FALSE(FindFirst<AutoModuleStarter>()) << "steps aside";
    player.Wait(1);
    player.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    EXPECT_TRUE(player.WaitUntil([] { return static_cast<bool>(FindFirst<AutoModuleStarter>()); }, 5));
  }
  EXPECT_TRUE(player.errors.empty()) << player.errors[0];

  Ref<AutoModuleStarter> lonely = SceneObject::Create("Lonely")->Add<AutoModuleStarter>();
  lonely->SetCameraActive(true);
  EXPECT_EQ(player.errors.back(), AutoModuleStarter::GetError("Camera", "ModuleAlone"));
}

// As "make inspect SCENE=Puzzles" does it.
TEST(ModuleAlone, EveryModulesSceneStartsByItself) {
  std::set<std::string> scenes;
  {
    Player player;
    for (auto& module : *Assets::Find<ModuleViewCollection>("LobbyModules"))
      scenes.insert(module->ModuleData()->SharedScene());
  }
  for (auto& scene : scenes) {
    Player player;
    ASSERT_TRUE(player.LoadScene("Stage") && player.LoadScene(scene)) << scene;
    PlayModuleAlone();
    player.Wait(1);
    ASSERT_TRUE(FindFirst<ModuleGameGridIcon>()) << scene;
    player.Tap(FindFirst<ModuleGameGridIcon>());
    EXPECT_TRUE(player.WaitUntil([] { return !FindFirst<AutoModuleStarter>(); }, 10)) << scene;
    player.Wait(3);
    EXPECT_TRUE(player.errors.empty()) << scene << ": " << player.errors[0];
    ASSERT_EQ(FindAll<EventSystem>().size(), 1u) << scene;
    EXPECT_NE(FindFirst<EventSystem>()->object->scene()->name, "Stage") << scene << " has its own way with touches";
  }
}

}  // namespace lumo
