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

TEST(ConveyorSystem, AllPiecesOfABeltMoveTogetherAndGoBackWhenItIsSwitchedOff) {
  Player player;
  const Ref<Material> rubber = Material::Create("scroll");
  auto belt = SceneObject::Create("Belt")->Add<ConveyorSystem>();
  belt->renderer1 = belt->object->Add<SpriteRenderer>();
  auto otherPiece = SceneObject::Create("Other piece")->Add<SpriteRenderer>();
  belt->renderer1->material = otherPiece->material = rubber;
  player.Step();
  belt->Play();
  player.Wait(1);
  EXPECT_NE(otherPiece->material->GetVector("_Offset"), Vec4());
  belt->SetActive(false);
  EXPECT_EQ(otherPiece->material->GetVector("_Offset"), Vec4());
}

}  // namespace lumo::DragPlace
