#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "bench/visit.h"
#include "framework/core/core_variable.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "test_catalogue.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

namespace fs = std::filesystem;

class Kennel : public Component {
  FIELDS(Component, _dog, _width)
  Ref<SceneObject> _dog;
  Ref<FloatVariable> _width;
};
REGISTER_TYPE(Kennel)

// Somebody changes the content while the app runs, and presses the developer's button.
class ContentReload : public testing::Test {
 protected:
  ContentReload() {
    fs::copy(Player::content, folder_, fs::copy_options::recursive);
    Player::content = folder_;
  }
  ~ContentReload() override {
    Player::content = usual_;
    fs::remove_all(folder_);
  }

  void Write(const std::string& path, const std::string& text) {
    fs::create_directories((folder_ / path).parent_path());
    std::ofstream(folder_ / path) << text;
  }
  void PressReload() {
    ASSERT_TRUE(FindObject("Reload"));
    player->Tap(FindObject("Reload"));
    player->Wait(0.3f);
  }

  const std::string usual_ = Player::content;
  const fs::path folder_ = fs::temp_directory_path() / "content";
  std::unique_ptr<Player> player;
};

TEST_F(ContentReload, ASceneOpensAnewWithChangedTemplatesAndData) {
  auto describe = [&](const std::string& dog, const std::string& width, const std::string& place) {
    Write("yard/templates/Dog.json", R"({ "tag": ")" + dog + R"(" })");
    Write("yard/data/KennelWidth.json", R"({ "type": "FloatVariable", "_defaultValue": )" + width + " }");
    Write("yard/scenes/Kennels.json", R"({ "objects": [{ "tag": "MainCamera", "Camera": {} },
      { "name": "Kennel", "at": [)" + place +
                                          R"(, 0], "Kennel": { "_dog": "@Dog", "_width": "KennelWidth" } }] })");
  };
  auto seen = [] {
    Ref<Kennel> kennel = FindFirst<Kennel>();
    return kennel ? kennel->_dog->tag + " " + std::to_string(kennel->_width->Value()).substr(0, 3) + " " +
                        std::to_string(kennel->Position().x).substr(0, 3)
                  : "nothing";
  };
  describe("old", "1.5", "2.5");
  player = std::make_unique<Player>();
  for (auto scene : {"Stage", "Kennels", "DebugTools"}) ASSERT_TRUE(player->LoadScene(scene));
  ASSERT_EQ(seen(), "old 1.5 2.5");

  describe("new", "3.5", "4.5");
  PressReload();
  EXPECT_EQ(seen(), "new 3.5 4.5");
  EXPECT_THAT(player->errors, testing::IsEmpty());

  Write("yard/scenes/Kennels.json", R"({ "objects": [{ "nme": "Kennel" }] })");
  PressReload();
  EXPECT_EQ(seen(), "nothing");
  EXPECT_THAT(player->errors, testing::ElementsAre(testing::HasSubstr("Kennels.json:1")));
  describe("mended", "5.5", "6.5");
  PressReload();
  EXPECT_EQ(seen(), "mended 5.5 6.5");
}

TEST_F(ContentReload, AGameOfTheLobbyStartsAgain) {
  player = std::make_unique<Player>();
  UseTestCatalogue();
  ASSERT_TRUE(OpenGridLobby(*player));
  ASSERT_TRUE(player->LoadScene("DebugTools"));
  CatalogueEntry game = GamesOfCatalogue().at(0);
  ASSERT_TRUE(OpenFromLobby(*player, game));
  Ref<MiniGameBase> before = FindFirst<MiniGameBase>();

  const std::string file = Assets::FilesIn("scenes", game.tile->ModuleGameData()->SceneName() + ".json").at(0);
  std::string scene = Assets::ReadFile(file);
  const std::string list = "\"objects\": [";
  Write(file, scene.replace(scene.find(list), list.size(), list + R"({ "name": "Novelty" },)"));
  PressReload();
  EXPECT_TRUE(player->WaitUntil([] { return FindObject("Novelty") && FindFirst<MiniGameBase>(); }));
  EXPECT_FALSE(before);
  EXPECT_TRUE(player->WaitUntil([] { return static_cast<bool>(FindFirst<AbstractExitButton>()); }));
  EXPECT_THAT(player->errors, testing::IsEmpty());
}

}  // namespace lumo
