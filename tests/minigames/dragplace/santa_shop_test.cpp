#include "minigames/dragplace/santa_shop.h"

#include <gtest/gtest.h>

#include "engine/player/player.h"

namespace lumo::DragPlace {

class SantaShop : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(player.LoadScene("Stage") && player.LoadScene("SantaShop"));
    player.Wait(1);
    player.Tap(Vec2{});
    player.Wait(6);
    toys = FindAll<ItemProduct_SantaShop>();
    ASSERT_EQ(toys.size(), 4u);
  }
  static Ref<ItemBox_SantaShop> BoxOf(const Ref<ItemDrag>& toy) {
    for (auto& box : FindAll<ItemBox_SantaShop>())
      if (box->SR_Icon->sprite->Name() == "toyframe_" + toy->objectID) return box;
    return nullptr;
  }
  Player player;
  std::vector<Ref<ItemProduct_SantaShop>> toys;
};

TEST_F(SantaShop, TheExtraToyLeavesTheFingerWhenTheLastBoxCloses) {
  auto extra = *std::ranges::find_if(toys, [](auto& toy) { return !BoxOf(toy); });
  Vec3 spot = extra->Position();
  player.Press(spot, 1);
  player.MoveTo({0, 6}, 1);
  for (auto& toy : toys)
    if (toy != extra) player.Drag(toy, BoxOf(toy));
  ASSERT_EQ(extra->state, ItemDrag::kDragged);
  player.Wait(0.6f);
  EXPECT_LT(Distance(extra->Position(), spot), 0.01f);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("fx_sparklesdrag"));
}

TEST_F(SantaShop, TheBeltMovesOnlyWhileItRuns) {
  auto belt = FindFirst<ConveyorSystem>();
  auto movesInAFrame = [&] {
    Vec4 before = belt->renderer1->material->GetVector("_Offset");
    player.Step();
    return belt->renderer1->material->GetVector("_Offset") != before;
  };
  EXPECT_FALSE(movesInAFrame());
  belt->Play();
  EXPECT_TRUE(movesInAFrame());
}

TEST_F(SantaShop, AllPresentsComeBackClosedForTheParty) {
  for (int round = 0; round < 4; ++round) {
    auto boxes = FindAll<ItemBox_SantaShop>();
    std::ranges::sort(boxes, {}, [](auto& box) { return box->Position().x; });  // the last one is the first to leave
    for (auto& box : boxes)
      for (auto& toy : FindAll<ItemProduct_SantaShop>())
        if (BoxOf(toy) == box) player.Drag(toy, box);
    player.Wait(10);
  }
  for (auto& box : FindAll<ItemBox_SantaShop>()) EXPECT_TRUE(box->SR_BodyTop->object->IsActiveInHierarchy());
}

class SantaShopOnATablet : public SantaShop {
 protected:
  void SetUp() override {
    Screen::SetSize(1024, 768);
    SantaShop::SetUp();
  }
};

TEST_F(SantaShopOnATablet, SantaComesToCelebrate) {
  Ref<Transform> santa = FindFirst<MiniGame_SantaShop>()->TR_Santa;
  EXPECT_FALSE(santa->object->IsActive());
  for (int round = 0; round < 4; ++round) {
    for (auto& toy : FindAll<ItemProduct_SantaShop>())
      if (BoxOf(toy)) player.Drag(toy, BoxOf(toy));
    player.Wait(10);
  }
  EXPECT_TRUE(santa->object->IsActive());
  EXPECT_LT(std::abs(santa->Position().x), 1);
}

}  // namespace lumo::DragPlace
