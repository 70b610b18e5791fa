#include "toolkit/scenery/halfway_guest.h"

#include "minigames/round_game_test.h"

namespace lumo {

using HalfwayGuests = RoundGameTest;

TEST_F(HalfwayGuests, ComeByOnceWhenHalfOfTheStarsAreLit) {
  for (auto& scene : {"SortAnimals", "BoxColors", "ToyChests", "NightToys", "DuckLake", "WinterLake"}) {
    SCOPED_TRACE(scene);
    Open<RoundGame>(scene);
    Ref<HalfwayGuest> guest = FindFirst<HalfwayGuest>();
    Ref<ProgressIndicator> stars = guest->stars;
    Ref<SceneObject> figure = guest->transform->Find("Figure")->object;
    auto isHere = [&] { return figure->IsActiveInHierarchy(); };
    ASSERT_TRUE(child.IdleUntil([&] { return stars->Count() > 0; }));
    while ((stars->AddedCount() + 1) * 2 < stars->Count()) stars->AddPoint();
    EXPECT_FALSE(child.WaitUntil(isHere, 8));
    stars->AddPoint();
    EXPECT_TRUE(child.WaitUntil(isHere, 15));
    child.Idle(12);
    stars->AddPoint();
    EXPECT_FALSE(child.WaitUntil(isHere, 8));
  }
}

}  // namespace lumo
