#include "minigames/dragplace/santa_delivery.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::DragPlace {

static void OpenABallOrGiveAGift(Child& child) {
  for (auto& kid : FindAll<ItemChar_Santa1>()) {
    if (kid->state == ItemChar_Santa1::kSnowball) return child.Tap(kid->HelpPoint());
    for (auto& gift : FindAll<ItemProduct_Santa1>())
      if (gift->state == ItemDrag::kReady && gift->objectID == kid->placeID)
        return child.Drag(Vec2(gift->Position()), kid->HelpPoint());
  }
}
HOW_TO_PLAY(MiniGame_Santa1, {.move = OpenABallOrGiveAGift})

TEST(SantaDelivery, DropsEveryGiftThoughOneFramePassesAllPoints) {
  Player player;
  ASSERT_TRUE(player.LoadScene("Stage") && player.LoadScene("SantaDelivery"));
  player.Wait(3);
  for (auto& kid : FindAll<ItemChar_Santa1>()) player.Tap(kid->HelpPoint());
  auto santa = FindFirst<ItemSanta_Santa1>();
  ASSERT_TRUE(player.WaitUntil([&] { return santa->Position().x < 20; }));
  ASSERT_TRUE(FindAll<ItemProduct_Santa1>().empty());
  Tween::KillTarget(santa, true);
  player.Step(2);
  std::vector<float> places;
  for (auto& gift : FindAll<ItemProduct_Santa1>()) places.push_back(gift->Position().x);
  std::ranges::sort(places);
  EXPECT_EQ(places, (std::vector{-5.5f, 0.0f, 5.5f}));
}

TEST(SantaDelivery, AQuickChildHearsEveryColorBeforeTheThanks) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("SantaDelivery"));
  child.Wait(3);
  auto kids = FindAll<ItemChar_Santa1>();
  for (auto& kid : kids) child.Tap(kid->HelpPoint());
  auto areAllReady = [] {
    return std::ranges::count(FindAll<ItemProduct_Santa1>(), ItemDrag::kReady, &ItemDrag::state) == 3;
  };
  ASSERT_TRUE(child.WaitUntil(areAllReady));
  for (size_t gift = 0; gift < kids.size(); ++gift) OpenABallOrGiveAGift(child);
  auto isHeard = [](const std::string& line) {
    return std::ranges::any_of(Audio::Playing(),
                               [&](auto& voice) { return voice->HasBegun() && voice->Clip()->name.starts_with(line); });
  };
  ASSERT_TRUE(
      child.WaitUntil([&] { return isHeard("fx_tx_thanks") || isHeard("fx_tx_color_" + kids.back()->placeID); }));
  EXPECT_FALSE(isHeard("fx_tx_thanks"));
}

TEST(SantaDelivery, TheSledHoversAtThePartyOfAQuickChild) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("SantaDelivery"));
  bool isWon = false;
  FindFirst<MiniGame_Santa1>()->CallBack_OnGameEnd.Add([&](std::string) { isWon = true; });
  ASSERT_TRUE(child.WaitUntil([&] { return OpenABallOrGiveAGift(child), isWon; }, 120));
  child.Wait(4);
  const Ref<Transform> sled = FindFirst<ItemSanta_Santa1>()->TR_Content;
  const float height = sled->LocalPosition().y;
  child.Wait(0.3f);
  EXPECT_NE(sled->LocalPosition().y, height);
}

}  // namespace lumo::DragPlace
