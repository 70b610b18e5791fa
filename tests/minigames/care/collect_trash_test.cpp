#include "minigames/care/collect_trash.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Care {

TEST(CollectTrash, APieceOnABinThatStillFallsGoesHome) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("CollectTrash"));
  ASSERT_TRUE(child.WaitUntil([] { return FindAll<ItemBucket_CollectTrash>().size() == 3; }));
  child.Wait(0.3f);
  auto bins = FindAll<ItemBucket_CollectTrash>();
  auto falling = *std::ranges::min_element(bins, {}, [](auto& bin) { return bin->state; });
  auto pieces = FindAll<ItemTrash_CollectTrash>();
  auto piece = *std::ranges::find(pieces, falling->placeID, [](auto& each) { return each->objectID; });
  child.Drag(piece, falling, 0.1f);
  ASSERT_TRUE(child.Heard("fx_drop2"));
  child.Wait(1);
  EXPECT_EQ(piece->state, ItemDrag::kReady);
  EXPECT_LT(Distance(Vec2(piece->Position()), piece->DefaultPosition()), 0.01f);

  child.Drag(piece, falling);
  child.Wait(1);
  EXPECT_FALSE(piece->object->IsActive());
  EXPECT_TRUE(child.Heard("fx_tx_trash_" + piece->objectID)) << "it is told what the piece is made of";
}

}  // namespace lumo::Care
