#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "minigames/care/socks_game.h"
#include "minigames/dragplace/box_colors.h"
#include "minigames/dragplace/numbers_game.h"
#include "minigames/story/fridge_game.h"

// Rules that neither the helpful nor the wild child would miss.

namespace lumo::DragPlace {

using namespace Care;

class GameRules : public testing::Test {
 protected:
  template <class Game>
  Ref<Game> Open(const std::string& scene) {
    EXPECT_TRUE(player.LoadScene("Stage") && player.LoadScene(scene));
    return FindFirst<Game>();
  }
  Player player;
};

TEST_F(GameRules, ANumberOfTheSumTakesNoCard) {
  auto game = Open<MiniGame_Numbers_KW2>("SumGame");
  ASSERT_TRUE(player.WaitUntil([&] { return game->arrayItemProducts[2]->state == ItemDrag::kReady; }));
  auto wrongCard = game->arrayItemProducts[1];
  game->arrayPlaces[0]->placeID = wrongCard->objectID;
  player.Drag(wrongCard, game->arrayPlaces[0]);
  EXPECT_TRUE(player.Heard("fx_wrong7"));
  player.Wait(1);
  EXPECT_EQ(wrongCard->state, ItemDrag::kReady);
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 0);
}

TEST_F(GameRules, TheLastToyWinsTheColourBoxesAfterAMoment) {
  auto game = Open<MiniGame_BoxColors>("BoxColors");
  bool won = false;
  game->CallBack_OnGameEnd.Add([&](std::string) { won = true; });
  double lastToyLanded = 0;
  for (auto& box : game->arrayBoxes)
    box->CallBack.Add([&](std::string, Ref<ItemPlaceBase>) { lastToyLanded = Time::Now(); });
  while (!won && Time::Now() < 300) {
    for (auto& toy : game->arrayItemProducts)
      for (auto& box : game->arrayBoxes)
        if (toy->state == ItemDrag::kReady && box->placeID == toy->objectID) player.Drag(toy, box, 0.1f);
    player.Step();
  }
  EXPECT_NEAR(Time::Now() - lastToyLanded, 0.7, 0.05);
  EXPECT_FALSE(player.Heard("fx_tx_sort_by_color")) << "who is so quick needn't be told";
}

// As a window tells of it: 120 moves a second, and all that a frame has missed at once.
static void Flick(Player& player, Vec2 from, Vec2 to, double frame) {
  constexpr double kSeconds = 0.15, kReport = 1.0 / 120;
  player.Press(from);
  double told = 0;
  for (double now = frame; told < kSeconds; now += frame) {
    for (; told < std::min(now, kSeconds); told += kReport) {
      const float share = std::min(static_cast<float>((told + kReport) / kSeconds), 1.0f);
      Input::MoveTo(0, Camera::Main()->WorldToScreen(Lerp(from, to, share)));
    }
    if (told >= kSeconds) Input::Release(0);
    player.PassFrame(frame);
  }
}

TEST_F(GameRules, AQuickFlickPutsAToyIntoItsBox) {
  auto game = Open<MiniGame_BoxColors>("BoxColors");
  auto& toys = game->arrayItemProducts;
  for (double frame : {Player::kFrame, Player::kLongFrame}) {
    auto isReady = [](auto& toy) { return toy->state == ItemDrag::kReady; };
    ASSERT_TRUE(player.WaitUntil([&] { return std::ranges::any_of(toys, isReady); }));
    auto toy = *std::ranges::find_if(toys, isReady);
    auto box = *std::ranges::find(game->arrayBoxes, toy->objectID, [](auto& each) { return each->placeID; });
    const Rect inside = box->colliderBox->WorldBounds(), size = toy->colliderProduct->WorldBounds();
    const Vec2 justReachesIn{inside.Center().x, inside.Max().y + size.height / 2 - 0.4f};
    toy->SetPosition(justReachesIn + Vec2{0, 8});
    Flick(player, toy->Position(), justReachesIn, frame);
    player.Step(2);
    EXPECT_EQ(box->currentItemProduct, toy) << frame;
  }
}

TEST_F(GameRules, WhoCarriesAToyAboutIsShownWhereThatOneBelongs) {
  auto game = Open<MiniGame_BoxColors>("BoxColors");
  auto isReady = [](auto& toy) { return toy->state == ItemDrag::kReady; };
  for (auto& toy : game->arrayItemProducts) {
    ASSERT_TRUE(player.WaitUntil([&] { return std::ranges::all_of(game->arrayItemProducts, isReady); }));
    const Vec2 away = Vec2(toy->Position()) + Vec2{0, 2};
    player.Press(Vec2(toy->Position()));
    player.MoveTo(away);
    ASSERT_TRUE(player.WaitUntil([&] { return game->SC_ChildHelper->ShownHint().has_value(); }));
    EXPECT_EQ(Vec2(game->SC_ChildHelper->ShownHint()->from), Vec2(toy->Position())) << toy->objectID;
    player.Release();
  }
}

TEST_F(GameRules, ASockFoundRightAfterAWrongPairStaysInTheBasket) {
  auto game = Open<MiniGame_Socks>("SocksGame");
  game->TriggerGame();
  auto& socks = game->arrayItemProducts;  // the sixth is the twin of the first
  ASSERT_TRUE(player.WaitUntil([&] { return player.Heard("fx_show1"); }));
  for (size_t i : {0, 1, 0, 5}) {
    player.Press(Vec2(socks[i]->TR_PointCenter->Position()), static_cast<int>(i));
    player.Step();
    player.Release(static_cast<int>(i));
  }
  player.Wait(3);
  EXPECT_EQ(socks[0]->state, ItemProduct_Sock::kBusy);
  EXPECT_EQ(socks[0]->transform->Parent(), game->SC_Basket->TR_Content);
}

TEST_F(GameRules, TheFridgeShowsNoHintWhileNothingIsOrdered) {
  auto game = Open<Story::MiniGame_Fridge>("FridgeGame");
  player.Step(2);
  game->SC_ChildHelper->Trigger_Help();
  EXPECT_FALSE(game->SC_ChildHelper->ShownHint());
  ASSERT_TRUE(player.WaitUntil([&] { return game->SC_ChildHelper->ShownHint().has_value(); }));
  EXPECT_TRUE(game->SC_ItemChar->canTake);
}

}  // namespace lumo::DragPlace
