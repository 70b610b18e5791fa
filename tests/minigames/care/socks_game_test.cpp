#include "minigames/care/socks_game.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Care {

static std::vector<Ref<ItemProduct_Sock>> Tappable() {
  std::vector<Ref<ItemProduct_Sock>> socks = FindAll<ItemProduct_Sock>();
  std::erase_if(socks, [](auto& sock) { return sock->state != ItemProduct_Sock::kTappable; });
  return socks;
}

static void FindAPair(Child& child) {
  if (Ref<SceneObject> play = FindObject("Play")) return child.Tap(play);
  const std::vector<Ref<ItemProduct_Sock>> socks = Tappable();
  for (auto& sock : socks) {
    if (sock == socks[0] || sock->SR_Body->sprite != socks[0]->SR_Body->sprite) continue;
    child.Tap(socks[0]->TR_PointCenter);
    child.Tap(sock->TR_PointCenter);
    return child.Idle(0.5f);
  }
}
HOW_TO_PLAY(MiniGame_Socks, {.move = FindAPair})

TEST(Socks, WhoGoesOnTappingAfterAWrongPairGetsThatSockInHand) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("SocksGame"));
  const Ref<MiniGame_Socks> game = FindFirst<MiniGame_Socks>();
  game->Trigger_ButtonClick_StartGame();
  ASSERT_TRUE(child.IdleUntil([] { return Tappable().size() == 10; }));
  child.Idle(1);
  const std::vector<Ref<ItemProduct_Sock>> socks = Tappable();
  const auto other =
      std::ranges::find_if(socks, [&](auto& sock) { return sock->SR_Body->sprite != socks[0]->SR_Body->sprite; });
  auto isInHand = [&](const Ref<ItemProduct_Sock>& sock) {
    return game->arrayGlows[0]->transform->IsChildOf(sock->transform);
  };
  child.Tap(socks[0]->TR_PointCenter);
  EXPECT_TRUE(isInHand(socks[0]));
  for (int taps = 0; taps < 8; ++taps) {
    child.Tap((*other)->TR_PointCenter);
    child.Wait(0.2f);
  }
  EXPECT_TRUE(isInHand(*other));
}

}  // namespace lumo::Care
