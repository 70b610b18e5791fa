#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/core/manager_time.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "toolkit/minigame/drag_example.h"
#include "toolkit/minigame/mini_game_controller.h"

// Plays a module of three small games as the lobby starts it and a child would.

namespace lumo {

class MiniGame_Test : public MiniGameBase {
  FIELDS(MiniGameBase, hat, bear)
  Ref<ItemDrag_Test> hat;
  Ref<ItemPlace_Test> bear;

  void OnFirstFrame() override {
    ManagerSounds::PlayBackground("music_toys");
    hat->Init();
    hat->Activate(transform, hat->Position());
    hat->SetState(ItemDrag::kReady);
    bear->placeID = "hat";
    bear->state = 1;
    bear->CallBack.Add(this, [this](std::string, Ref<ItemPlaceBase>) { CallBack_OnGameEnd.Raise("Win"); });
    SC_ChildHelper->CallBackHelpNeeded.Add(this,
                                           [this] { SC_ChildHelper->Activate(hat->HelpPoint(), bear->HelpPoint()); });
    SC_ChildHelper->Playing();
  }
};
REGISTER_TYPE(MiniGame_Test)

class MiniGamesTest : public testing::Test {
 protected:
  MiniGamesTest() {
    player.LoadScene("TestMain");
    module = Assets::Find<ModuleData>("TestModule");
    module->Init();
  }

  void StartModule(size_t game) {
    ASSERT_TRUE(player.LoadScene(module->SharedScene()));
    controller = FindFirst<GameControllerBase>();
    events.clear();
    gamesSeen = 0;
    controller->FinishLoadingSceneEvent.Set([this] { events.push_back("loaded"); });
    controller->StartGameplayEvent.Set([this] {
      events.push_back("play");
      Loader::Hide();  // as a lobby does
    });
    controller->ExitFromGameplayEvent.Set([this] { events.push_back("exit"); });
    controller->UnloadGameplaySceneEvent.Set([this] {
      events.push_back("unloaded");
      Scenes::Unload("MiniGames");
    });
    controller->Initialize(module, FindTemplate("ExitButton")->Get<AbstractExitButton>());
    controller->StartGame(std::make_shared<ModuleStartData>(module->ModuleGameDataList()[game], module, Vec3()));
  }
  Ref<MiniGame_Test> WaitForGame() {
    EXPECT_TRUE(player.WaitUntil([&] { return std::ranges::count(events, "play") > gamesSeen; }));
    ++gamesSeen;
    return FindFirst<MiniGame_Test>();
  }
  void Win(const Ref<MiniGame_Test>& game) {
    player.Drag(game->hat, game->bear);
    EXPECT_TRUE(player.WaitUntil([&] { return player.Heard("fx_children_chear2"); }, 3));
    std::erase(player.sounds, "fx_children_chear2");
  }
  static std::string SceneOf(const Ref<MiniGame_Test>& game) { return game->object->scene()->name; }

  void ExpectNothingLeft() {
    player.Wait(1);
    EXPECT_EQ(Scenes::Loaded().size(), 1u);
    EXPECT_EQ(Tween::RunningCount(), 0);
    EXPECT_FALSE(FindFirst<MiniGameBase>(true));
    for (auto& voice : Audio::Playing()) EXPECT_EQ(voice->Clip()->name, "fx_tx_bye_bye");
    EXPECT_TRUE(player.errors.empty()) << player.errors[0];
  }

  Player player;
  Ref<ModuleData> module;
  Ref<GameControllerBase> controller;
  std::vector<std::string> events;
  long gamesSeen = 0;
};

TEST_F(MiniGamesTest, FiveGamesInARowThenBackToTheLobby) {
  StartModule(1);
  std::vector<std::string> played;
  for (int round = 0; round < 5; ++round) {
    Ref<MiniGame_Test> game = WaitForGame();
    ASSERT_TRUE(game);
    played.push_back(SceneOf(game));
    Win(game);
    player.Wait(11.2f);
  }
  EXPECT_EQ(played[0], "TestGameB") << "the one that was tapped";
  EXPECT_NE(played[1], played[0]);
  EXPECT_NE(played[2], played[1]);
  EXPECT_EQ(played[3], played[0]) << "after all others its turn comes again";
  EXPECT_TRUE(player.WaitUntil([&] { return !events.empty() && events.back() == "unloaded"; }, 3));
  EXPECT_EQ(Preferences::GetInt("FinishCount_TestGameB"), 2);
  EXPECT_TRUE(player.Heard("fx_tx_bye_bye"));
  ExpectNothingLeft();
}

TEST_F(MiniGamesTest, LeftHalfWayThenWonThenLeftByTheMapButton) {
  StartModule(0);
  Ref<MiniGame_Test> game = WaitForGame();
  player.Press(game->hat->Position());
  player.MoveTo({0, 0});
  player.Tap(FindFirst<ButtonScale>(), 1);
  player.Release();
  EXPECT_TRUE(player.WaitUntil([&] { return events.back() == "unloaded"; }, 3));
  EXPECT_EQ(events, (std::vector<std::string>{"loaded", "play", "exit", "unloaded"}));
  ExpectNothingLeft();

  StartModule(0);
  Win(WaitForGame());
  EXPECT_FALSE(FindObject("ToMap"));
  player.Wait(1.1f);
  player.Tap(FindObject("ToMap")->Get<ButtonScale>());
  EXPECT_TRUE(player.WaitUntil([&] { return events.back() == "unloaded"; }, 3));
  EXPECT_EQ(Preferences::GetInt("FinishCount_TestGameA"), 1);
  ExpectNothingLeft();
}

TEST_F(MiniGamesTest, HoweverASoundWasStartedItEndsWithTheModule) {
  StartModule(0);
  WaitForGame();
  ManagerSounds::PlayEffect("fx_page17", 0, 0, true);  // the app's own, as a loop
  ManagerSounds::PlayEffect("fx_tx_good_job", 0, 5);
  Asset* track = Assets::Make(Data::Parse(R"({"type": "AudioTrackSO", "_audioClip": "music_clouds"})"), "test");
  AudioManager::PlayBackground(dynamic_cast<AudioTrackSO*>(track));
  Audio::Play("fx_pop1", {.loop = true});
  ASSERT_EQ(Audio::Playing().size(), 5u);
  player.Tap(FindFirst<ButtonScale>());
  ASSERT_TRUE(player.WaitUntil([&] { return events.back() == "unloaded"; }, 3));
  EXPECT_TRUE(ManagerSounds::GetPlayingAudioSource("fx_tx_bye_bye")) << "the goodbye is heard to its end";
  ExpectNothingLeft();
}

TEST_F(MiniGamesTest, TheRefereeTellsTapsDropsAndPlaces) {
  StartModule(0);
  Ref<MiniGame_Test> game = WaitForGame();
  Vec2 home = game->hat->Position(), bear = game->bear->Position();
  struct Case {
    const char* name;
    Vec2 to;
    int state;  // of the hat, right after
    const char* heard;
  } cases[] = {
      {"a tap asks for help", home, ItemDrag::kRejected, "fx_wrong7"},
      {"a drop beside everything goes home", {0, 5}, ItemDrag::kRejected, "fx_wrong7"},
      {"on the bear it stays", bear, ItemDrag::kTaken, "fx_drop2"},
  };
  for (auto& each : cases) {
    player.sounds.clear();
    player.Drag(home, each.to);
    EXPECT_EQ(game->hat->state, each.state) << each.name;
    EXPECT_TRUE(player.Heard(each.heard)) << each.name;
    player.Wait(0.6f);
  }
}

TEST_F(MiniGamesTest, TheHandComesLaterEachTimeAndGoesWhenTheChildActs) {
  StartModule(0);
  Ref<ChildHelper> hand = WaitForGame()->SC_ChildHelper;
  hand->totalTimeToWait = {2, 3, 4};
  hand->indexTime = 0;
  hand->Playing();
  auto waitForHand = [&] {
    double start = Time::Now();
    player.WaitUntil([&] { return hand->TR_Hand->object->IsActive(); });
    return static_cast<int>(std::lround(Time::Now() - start));
  };
  for (int expected : {2, 3, 4, 4}) {
    EXPECT_EQ(waitForHand(), expected);
    hand->Playing();
    EXPECT_FALSE(hand->TR_Hand->object->IsActive());
  }
  hand->StopHelperHandCountDown();
  player.Wait(6);
  EXPECT_FALSE(hand->TR_Hand->object->IsActive());
  hand->Kill();
  hand->Playing();
  player.Wait(6);
  EXPECT_FALSE(hand->TR_Hand->object->IsActive());
}

TEST_F(MiniGamesTest, AHintOnAnObjectLeavesWithTheHandWhenTheObjectGoes) {
  StartModule(0);
  Ref<MiniGame_Test> game = WaitForGame();
  Ref<ChildHelper> hand = game->SC_ChildHelper;
  Ref<Transform> home = hand->TR_Hand->Parent();
  hand->Activate(game->hat->transform);
  EXPECT_EQ(hand->TR_Hand->Parent(), game->hat->transform);
  hand->Playing();
  EXPECT_EQ(hand->TR_Hand->Parent(), home);
  Destroy(game->hat->object);
  EXPECT_TRUE(hand->TR_Hand);
}

}  // namespace lumo
