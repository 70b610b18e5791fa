#include <gmock/gmock.h>

#include "balloon/minigames/minigame_provider.h"
#include "balloon/minigames/stops.h"
#include "balloon/ride/game_controller.h"
#include "balloon/ride/indicator_memory.h"
#include "balloon/ride/splash.h"

namespace lumo::BalloonAdventure {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using State = ModifiedBalloonSystem::State;

// Presses buttons by what they say. With LUMO_PICTURES=folder it leaves its last picture there.
class Developer : public Child {
 public:
  explicit Developer(std::string scene) : Child(Options()), _scene(std::move(scene)) {
    drawsEveryFrame = false;
    EXPECT_TRUE(LoadScene("Stage") && LoadScene(_scene));
    Step(2);
  }
  ~Developer() override {
    if (const char* folder = std::getenv("LUMO_PICTURES")) SavePicture(std::string(folder) + "/" + _scene + ".png");
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_THAT(warnings, IsEmpty());
  }

  static Ref<Button> Sees(const std::string& caption) {
    for (auto& button : FindAll<Button>())
      if (button->transform->Children().at(0)->Get<Label>()->text == caption) return button;
    return nullptr;
  }
  void Click(const std::string& caption) {
    if (!IdleUntil([&] { return static_cast<bool>(Sees(caption)); }, 10)) throw std::runtime_error("no " + caption);
    Step(2);
    Tap(Sees(caption));
    Step(2);
  }
  void Choose(const std::string& menu, const std::string& choice) {
    Click("Open " + menu);
    Click(choice);
    for (auto& button : FindAll<Button>())
      EXPECT_EQ(button->Get<Image>()->color == (Color{0, 1, 0, 1}), button == Sees(choice));
    Click("Close " + menu);
  }
  void SpawnLevel(const std::string& level) {
    Choose("Levels", level);
    Click("Spawn " + level);
    Idle(4);
  }

 private:
  static AppOptions Options() {
    AppOptions options = Quiet();
    options.draws = std::getenv("LUMO_PICTURES");
    return options;
  }
  std::string _scene;
};

TEST(RideTestingScenes, AVehicleComesDoesItsTricksAndGoes) {
  Developer developer("TryVehicles");
  developer.Choose("Menu", "Traktor");
  developer.Click("Spawn Traktor");
  developer.Click("Start");
  Ref<VehicleBase> vehicle = FindFirst<VehicleBase>();
  for (const char* trick : {"Flip", "Dance", "Boost"}) {
    developer.Click(trick);
    EXPECT_TRUE(vehicle->IsDoingAction()) << trick;
    EXPECT_TRUE(developer.IdleUntil([&] { return !vehicle->IsDoingAction(); }));
  }
  developer.Click("Stop");
  EXPECT_FALSE(Developer::Sees("Flip"));
  developer.Choose("Menu", "Submarine");
  developer.Click("Spawn Submarine");
  EXPECT_THAT(FindAll<VehicleBase>(), ElementsAre(vehicle)) << "one at a time";
  developer.Click("Hide Traktor");
  EXPECT_FALSE(vehicle);
  developer.Click("Spawn Submarine");
  developer.Click("Start");
}

TEST(RideTestingScenes, TheLevelThatWasLoadedIsTheOneThatGoes) {
  Developer developer("TryLevels");
  developer.SpawnLevel("sea");
  for (const char* command : {"Start", "Boost", "Stop"}) developer.Click(command);
  EXPECT_FALSE(Developer::Sees("Boost") || FindFirst<VehicleBase>());
  developer.Choose("Levels", "farm");
  developer.Click("Hide sea");
  EXPECT_FALSE(FindFirst<LevelManager>());
  developer.Click("Spawn farm");
  developer.Click("Open Levels");
  EXPECT_TRUE(Scenes::IsLoaded("farm"));
}

TEST(RideTestingScenes, EveryLevelButTheClassicOneGetsAVehicle) {
  Developer developer("TryLevelsWithVehicles");
  for (std::string level :
       {"jungle", "dino", "safari", "yard", "farm", "underwater", "air", "arctic", "sea", "classic"}) {
    developer.SpawnLevel(level);
    developer.Click("Start");
    EXPECT_EQ(FindAll<VehicleBase>().size(), level == "classic" ? 0u : 1u) << level;
    EXPECT_EQ(static_cast<bool>(Developer::Sees("Flip")), level != "classic") << level;
    developer.Click("Hide " + level);
  }
}

TEST(RideTestingScenes, BalloonsAreRememberedFlyOffBeforeAStopAndGoOnAfterIt) {
  Developer developer("TryBalloons");
  developer.SpawnLevel("yard");
  developer.Click("Start");
  Ref<ModifiedBalloonSystem> balloons = FindFirst<ModifiedBalloonSystem>();
  Ref<IndicatorMemory> memory = FindFirst<IndicatorMemory>();
  for (int i = 0; i < 300 && memory->BlownBalloons().empty(); ++i) {
    developer.Idle(0.3f);
    for (auto balloon : std::vector(balloons->LiveBalloons()))
      if (balloon->balloonType == BalloonType::value && Vec2(balloon->Position()).Length() < 4) developer.Tap(balloon);
  }
  ASSERT_THAT(memory->BlownBalloons(), testing::Not(IsEmpty()));
  EXPECT_EQ(memory->BlownBalloons().front().sound, "fx_tx_1");

  size_t collected = balloons->IndexValue();
  developer.Click("Stop");
  developer.Idle(7);
  EXPECT_EQ(balloons->GetState(), State::Paused);
  EXPECT_TRUE(Developer::Sees("Flip"));
  developer.Idle(1);
  EXPECT_FALSE(Developer::Sees("Flip"));
  for (const char* command : {"Start", "Stop", "Start"}) {
    developer.Click(command);
    developer.Wait(0.6f);  // they take each other's place, and a double tap presses only the first
  }
  developer.Idle(8);
  EXPECT_TRUE(Developer::Sees("Flip")) << "the second stop was called off";
  EXPECT_EQ(balloons->GetState(), State::Running);
  EXPECT_GE(balloons->IndexValue(), collected);
}

TEST(RideTestingScenes, ALittleGameCanBePlayedOrTakenAway) {
  Developer developer("TryLittleGames");
  developer.Choose("games", "StopColorsSilhouette");
  developer.Click("Spawn");
  for (int i = 0; i < 100 && MoveInLittleGame(developer);) ++i;
  EXPECT_EQ(std::ranges::count(developer.sounds, "fx_drop2"), 3);
  developer.Choose("games", "StopCrackEggs");
  developer.Click("Spawn");
  developer.Idle(2);
  EXPECT_TRUE(FindFirst<CrackedEgg>());
  developer.Click("Hide");
  EXPECT_FALSE(FindFirst<MinigameManager>(true));
  developer.Click("Spawn");
  developer.Idle(2);
}

TEST(RideTestingScenes, AWholeRideStartsAndItsFramesAreCounted) {
  Developer developer("TryRide");
  developer.Click("Start");
  EXPECT_TRUE(developer.IdleUntil([] { return !FindFirst<ModifiedBalloonSystem>()->LiveBalloons().empty(); }));
  EXPECT_TRUE(FindFirst<VehicleBase>());
  Ref<Label> rate = FindObject("Rate")->Get<Label>();
  developer.Wait(1);
  EXPECT_EQ(rate->text, "60");
  for (bool isShown : {false, true}) {
    developer.Click("Frames");
    EXPECT_EQ(rate->object->IsActiveInHierarchy(), isShown);
  }
}

TEST(RideTestingScenes, TheSplashPlaysItsBalloonFliesOffAndThePumpPumpsUntilStopped) {
  Developer developer("TrySplash");
  ASSERT_TRUE(developer.IdleUntil([] { return static_cast<bool>(FindFirst<ItemBalloonFake>()); }));
  EXPECT_EQ(std::ranges::count(developer.sounds, "fx_balloons1"), 3);
  EXPECT_TRUE(developer.Heard("fx_tx_welcome"));
  developer.Idle(3.1f);
  EXPECT_FALSE(FindFirst<ItemBalloonFake>());
  EXPECT_NEAR(FindFirst<ItemBalloonFake>(true)->transform->Child(0)->Position().x, 3, 0.01f);

  developer.Click("Pump");
  developer.Idle(3);
  developer.Click("Rest");
  developer.Idle(3);
  EXPECT_NEAR(FindObject("Neck")->transform->LocalScale().x, 0.86f, 0.02f);

  Ref<SceneObject> blower = FindObject("Blower");
  for (float way : {2.3f, 2.6f}) {
    developer.Drag(Vec2{5, -6}, Vec2{5 + way, -6});
    developer.Idle(0.2f);
    EXPECT_EQ(blower->IsActiveInHierarchy(), way < 2.48f);
  }
  EXPECT_FALSE(developer.Heard("fx_page16"));
  developer.Click("Show");
  EXPECT_TRUE(blower->IsActiveInHierarchy());
}

TEST(RideMinigameProvider, GamesComeInTheirOrderAfterEveryThirdPopAndNoMoreThanAllowed) {
  Player player;
  auto provider = MinigameProvider::Create({{2, "b"}, {0, "x"}, {1, "a"}, {2, "c"}}, 2, 0);
  provider->Init();
  auto popNine = [&] {
    std::string seen;
    for (int pop = 0; pop < 9; ++pop) seen += provider->IsTimeforMinigame() ? provider->NextMinigame() : ".";
    return seen;
  };
  EXPECT_EQ(popNine(), "..a..b...");
  provider->ResetValues();
  EXPECT_EQ(popNine(), "..c.....");
}

}  // namespace
}  // namespace lumo::BalloonAdventure
