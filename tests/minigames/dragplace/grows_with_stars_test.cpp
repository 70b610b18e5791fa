#include "toolkit/scenery/grows_with_stars.h"

#include "minigames/round_game_test.h"

namespace lumo {

using GrowsWithStarsTest = RoundGameTest;

TEST_F(GrowsWithStarsTest, EachStarBringsItsShareAndTheLastTheWhole) {
  Open<RoundGame>("DuckLake");
  Ref<GrowsWithStars> rainbow = FindFirst<GrowsWithStars>();
  Ref<ProgressIndicator> stars = rainbow->stars;
  ASSERT_TRUE(child.IdleUntil([&] { return stars->Count() == 4; }));
  int wholes = 0;
  rainbow->whole.Add(&*rainbow, [&] { ++wholes; });
  std::vector<std::ptrdiff_t> bands;
  for (int star = 0; star <= 4; ++star) {
    if (star > 0) stars->AddPoint();
    child.Idle(4);
    bands.push_back(std::ranges::count_if(rainbow->parts, [](auto& band) { return band->object->IsActive(); }));
    EXPECT_EQ(wholes, star == 4 ? 1 : 0);
  }
  EXPECT_EQ(bands, (std::vector<std::ptrdiff_t>{0, 1, 3, 4, 6}));
}

}  // namespace lumo
