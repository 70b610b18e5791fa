#include "minigames/dragplace/shelf_toys.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::DragPlace {

// The toy whose shadow a bubble shows.
static Ref<ItemProduct_ShelfToys> ToyFor(const Ref<ShelfKid>& kid) {
  if (!kid->SR_IconProduct->object->IsActiveInHierarchy() || kid->currentItemProduct) return nullptr;
  for (auto& toy : FindAll<ItemProduct_ShelfToys>())
    if (toy->state == ItemDrag::kReady && toy->SR_Body->sprite == kid->SR_IconProduct->sprite) return toy;
  return nullptr;
}

static void ServeAChild(Child& child) {
  for (auto& kid : FindAll<ShelfKid>())
    if (auto toy = ToyFor(kid)) return child.Drag(toy, kid->TR_Point);
}
HOW_TO_PLAY(MiniGame_ShelfToys2, {.move = ServeAChild})

TEST(ShelfToys, AChildTakesOnlyTheToyOfItsShadow) {
  for (const char* scene : {"ShelfToys", "ShelfToys2", "ShelfToys3"}) {
    SCOPED_TRACE(scene);
    Child child;
    ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene(scene));
    Ref<ShelfKid> kid = FindFirst<ShelfKid>();
    ASSERT_TRUE(child.IdleUntil([&] { return static_cast<bool>(ToyFor(kid)); }));
    child.Idle(1);
    Ref<ItemProduct_ShelfToys> wanted = ToyFor(kid);
    for (auto& toy : FindAll<ItemProduct_ShelfToys>()) {
      if (toy == wanted) continue;
      Vec3 place = toy->Position();
      child.Drag(toy, kid->TR_Point);
      child.Idle(1);
      // Among several children, a neighbour may have reached for it.
      if (toy->state == ItemDrag::kReady) EXPECT_LT(Distance(toy->Position(), place), 0.01f);
      EXPECT_FALSE(kid->currentItemProduct);
    }
    child.Drag(wanted, kid->TR_Point);
    child.Idle(0.7f);
    EXPECT_TRUE(kid->currentItemProduct == wanted);
    EXPECT_TRUE(child.Heard("fx_tx_" + wanted->objectID));
  }
}

TEST(ShelfToys, OnceAllChildrenHaveTheirToyNoneCanBePickedUp) {
  for (const char* scene : {"ShelfToys", "ShelfToys2", "ShelfToys3"}) {
    SCOPED_TRACE(scene);
    Child child;
    ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene(scene));
    bool isWon = false;
    FindFirst<MiniGameBase>()->CallBack_OnGameEnd.Add([&](std::string) { isWon = true; });
    const auto kids = FindAll<ShelfKid>();
    ASSERT_TRUE(child.IdleUntil(
        [&] {
          ServeAChild(child);
          const bool isLevelDone =
              std::ranges::all_of(kids, [](auto& kid) { return kid->currentItemProduct != nullptr; });
          return isWon || (kids.size() > 1 && isLevelDone);
        },
        120));
    child.Idle(0.6f);
    child.sounds.clear();
    for (auto& toy : FindAll<ItemProduct_ShelfToys>()) child.Drag(toy, kids.front()->TR_Point, 0.2f);
    EXPECT_FALSE(child.Heard("fx_drag2"));
  }
}

}  // namespace lumo::DragPlace
