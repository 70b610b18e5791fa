#include "app/mini_games_lobby/object_effects_handler.h"
#include "bench/visit.h"
#include "launch.h"

namespace lumo {

using testing::Contains;
using testing::IsEmpty;
using testing::StartsWith;

class MiniGamesLobby : public testing::Test, protected Parent {
 protected:
  void Open(size_t games) {
    ListInSmallEdition(std::vector(games, game));
    StartEdition(player, "minigames");
    Press("StartButton");
    player.Wait(2);
  }
  long Count(const std::string& sound) const { return std::ranges::count(player.sounds, sound); }

  Ref<ModuleViewGameData> game = Assets::Find<ModuleViewData>("TestNumbersView")->ModuleViewGameDataList().at(0);
};

TEST_F(MiniGamesLobby, AGameIsStartedOnceAndLeadsBackToTheTilesAgainAndAgain) {
  Open(16);
  auto tiles = FindAll<ItemCategoryElement>();
  ASSERT_EQ(tiles.size(), 15u);
  for (int round = 1; round <= 2; ++round) {
    player.Press(tiles[3]->Position(), 0);
    player.Press(tiles[9]->Position(), 1);
    player.Step();
    player.Release(0);
    player.Release(1);
    ASSERT_TRUE(player.WaitUntil([] { return !LobbyShows<SceneMapGrid>(); }, 3));
    player.Wait(3);
    EXPECT_EQ(FindAll<GameControllerBase>().size(), 1u);
    for (int tries = 0; tries < 5 && !player.WaitUntil(LobbyShows<SceneMapGrid>, 2); ++tries) TakeWayOut(player);
    player.Wait(1);
    EXPECT_FALSE(FindObject("StartButton"));
    EXPECT_EQ(Count("music_toys"), round + 1);
  }
  EXPECT_THAT(player.errors, IsEmpty());
}

TEST_F(MiniGamesLobby, AfterAFailedLoadItTakesTapsAgain) {
  Open(4);
  ASSERT_EQ(FindAll<ItemCategoryElement>().size(), 4u);
  Ref<ModuleData> module = Assets::Find<ModuleData>("SmallEdition");
  for (std::string scene : {"NoSuchScene", "MiniGames"}) {
    Set(module, "{\"_sharedScene\": \"" + scene + "\"}");
    Press("Tile 2");
    player.Wait(2);
    EXPECT_EQ(LobbyShows<SceneMapGrid>(), scene == "NoSuchScene");
  }
}

TEST_F(MiniGamesLobby, AWildChildBreaksNothing) {
  ListInSmallEdition(std::vector(15, game));
  StartEdition(player, "minigames");
  player.PlayWildly(40);
  EXPECT_THAT(player.errors, IsEmpty());
}

TEST_F(MiniGamesLobby, ABalloonBurstsInItsColour) {
  StartEdition(player, "minigames");
  Ref<ItemBalloonStart> balloon = FindFirst<ItemBalloonStart>();
  balloon->SetData(Assets::Find<Sprite>("fairballoon_2"), {8, 0}, 1, 0.5f, 0);
  player.Wait(0.4f);
  EXPECT_EQ(balloon->Position().y, 0);
  player.Wait(1.1f);
  EXPECT_NEAR(balloon->Position().y, 1, 0.05f);
  player.Tap(balloon);
  EXPECT_THAT(player.sounds.back(), StartsWith("fx_balloons"));
  EXPECT_NEAR(balloon->GetInChildren<ParticleSystem>()->colors.at(0).r, 235 / 255.0f, 0.001f);
}

TEST(ObjectEffects, AnUnknownAnimationStopsTheRunningOne) {
  Player player;
  Ref<ObjectEffectsHandler> toy = SceneObject::Create("Toy")->Add<ObjectEffectsHandler>();
  toy->AvailableAnimationsList = {{"grow",
                                   MakeAsset<ObjectAnimatorBase>(R"({"type": "ObjectScaleAnimator",
    "AnimationEndScaleValue": [2, 2, 1], "ScaleAnimationCurve": "Linear"})"),
                                   {},
                                   {}}};
  int ends = 0;
  toy->PlayAnimation("grow", [&] { ++ends; });
  player.Wait(0.5f);
  toy->PlayAnimation("fly");
  player.Wait(1);
  EXPECT_NEAR(toy->transform->LocalScale().x, 1.5f, 0.05f);
  EXPECT_THAT(player.warnings, Contains("Couldn't find animation on object: Toy, with id: fly"));
  toy->PlayAnimation("grow", [&] { ++ends; });
  player.Wait(1.1f);
  EXPECT_EQ(ends, 1);
}

TEST_F(MiniGamesLobby, AskedToTheTilesComeInInTheOrderOfTheirGames) {
  Open(15);
  auto tiles = FindAll<ItemCategoryElement>();
  auto hidden = [&] {
    return std::ranges::count_if(tiles, [](auto& tile) { return tile->transform->LocalScale().x == 0; });
  };
  FindFirst<GameCategoryPanel>()->DoAnimationScale();
  player.Wait(0.3f + 3.5f * 0.08f);
  EXPECT_EQ(hidden(), 11);
  player.Wait(1.5f);
  EXPECT_EQ(hidden(), 0);
}

TEST_F(MiniGamesLobby, ALovelyButtonRestsSoonAfterItIsLetGo) {
  Ref<ButtonScaleLovely> button = SceneObject::Create("Button")->Add<ButtonScaleLovely>();
  PointerEvent finger;
  player.Step();
  for (bool isPanelsTap : {false, true}) {
    button->OnPointerDown(finger);
    player.Wait(0.15f);
    EXPECT_FLOAT_EQ(button->transform->LocalScale().x, 1.2f);
    isPanelsTap ? void(button->IsPointClick([] { ADD_FAILURE(); })) : button->OnPointerUp(finger);
    player.Wait(0.15f);
    EXPECT_FLOAT_EQ(button->transform->LocalScale().x, 1);
  }
}

}  // namespace lumo
