#include "minigames/round_game_test.h"

// The two games with the closest places, played with real fingers. Of all others play/drops.h measures the distances.

namespace lumo {

class WrongPlaces : public RoundGameTest, public testing::WithParamInterface<const char*> {
 protected:
  static std::vector<Ref<ItemPlaceBase>> Swollen() {
    auto places = FindAll<ItemPlaceBase>();
    std::erase_if(places, [](auto& place) { return place->transform->LocalScale().y < 1.01f; });
    return places;
  }
};

TEST_P(WrongPlaces, SwellAloneAndSendTheThingHome) {
  Open<MiniGameBase>(GetParam());
  for (auto& thing : Ready(3)) {
    for (auto& place : FindAll<ItemPlaceBase>()) {
      if (place->placeID == thing->objectID) continue;
      SCOPED_TRACE(thing->objectID + " on " + place->placeID);
      child.Press(thing->HelpPoint());
      for (auto& over : {PlaceFor(thing), place}) {  // on the way its own place swells
        child.Wait(0.1f);
        child.MoveTo(over->HelpPoint());
        child.Wait(0.2f);
      }
      EXPECT_EQ(Swollen(), std::vector{place});
      child.Release();
      ASSERT_TRUE(child.IdleUntil([&] { return thing->state == ItemDrag::kReady; }, 3));
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Close, WrongPlaces, testing::Values("BuildHive", "AnimalShapes"),
                         [](auto& scene) { return std::string(scene.param); });

}  // namespace lumo
