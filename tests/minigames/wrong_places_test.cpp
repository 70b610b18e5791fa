#include "minigames/round_game_test.h"

// Where places lie close, with real fingers. Of all other games the helpful child's play measures the distances.

namespace lumo {

struct CloseGame {
  const char* scene;
  size_t things;
};

class WrongPlaces : public RoundGameTest, public testing::WithParamInterface<CloseGame> {
 protected:
  static std::vector<Ref<ItemPlaceBase>> Swollen() {
    auto places = FindAll<ItemPlaceBase>();
    std::erase_if(places, [](auto& place) { return place->transform->LocalScale().y < 1.01f; });
    return places;
  }
};

TEST_P(WrongPlaces, AloneSwellAndSendTheThingHome) {
  Open<MiniGameBase>(GetParam().scene);
  for (auto& thing : Ready(GetParam().things)) {
    for (auto& place : FindAll<ItemPlaceBase>()) {
      if (place->placeID == thing->objectID) continue;
      SCOPED_TRACE(thing->objectID + " on " + place->placeID);
      child.Press(thing->HelpPoint());
      child.Wait(0.1f);
      child.MoveTo(place->HelpPoint());
      child.Wait(0.2f);
      EXPECT_EQ(Swollen(), std::vector{place});
      child.Release();
      ASSERT_TRUE(child.IdleUntil([&] { return thing->state == ItemDrag::kReady; }, 3));
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Close, WrongPlaces,
                         testing::Values(CloseGame{"BuildHive", 3}, CloseGame{"AnimalShapes", 3},
                                         CloseGame{"OrchardBaskets", 3}, CloseGame{"Dinner", 2}),
                         [](auto& game) { return std::string(game.param.scene); });

}  // namespace lumo
