#include <gmock/gmock.h>

#include "balloon/minigames/item_drag.h"
#include "educational/letters/cards/elements.h"
#include "play/child.h"
#include "toolkit/interaction/interactable_items.h"

namespace lumo {

// Whatever follows a finger, in whichever family of games, follows only the one that took it.
class HeldThings : public testing::TestWithParam<const char*> {
 protected:
  HeldThings() {
    EXPECT_TRUE(child.LoadScene("HeldThings"));
    thing = FindObject(GetParam());
    for (auto& other : Scenes::Find("HeldThings")->Roots())
      if (other != thing && other->Get<Collider>()) other->SetActive(false);
    if (auto letter = thing->Get<Educational::Letters::ElementDrag>()) letter->IsCompleted = false;
    if (auto item = thing->Get<LumoInteractions::DragItemBase>()) item->Reset();
    if (auto piece = thing->Get<BalloonAdventure::ItemDrag>()) piece->Init(), piece->Spawn();
    child.Wait(0.5f);
    child.Press({0, 0});
    child.MoveTo({0.5f, 0});
    MoveFinger(0, {4, 0});
    EXPECT_NEAR(thing->transform->Position().x, 4, 0.6f);
  }
  ~HeldThings() override { EXPECT_THAT(child.errors, testing::IsEmpty()); }

  void MoveFinger(int finger, Vec2 to) {
    child.MoveTo(to, finger);
    child.Step(2);
  }
  // Where it has come to rest, the finger doesn't move it.
  void ExpectItIsFree() {
    child.Wait(2);
    const Vec3 place = thing->transform->Position();
    child.Press({-6, 5});  // or goes there, if it is still down
    MoveFinger(0, {-3, 2});
    EXPECT_EQ(thing->transform->Position(), place);
  }

  Child child;
  Ref<SceneObject> thing;
};

TEST_P(HeldThings, ASecondFingerDoesNotTakeIt) {
  child.Press({4, 0}, 1);
  MoveFinger(1, {4, 5});
  EXPECT_NEAR(thing->transform->Position().y, 0, 0.1f);
  child.Release(1);
  MoveFinger(0, {4, -3});
  EXPECT_NEAR(thing->transform->Position().y, -3, 0.1f) << "and the first one keeps it";
}

TEST_P(HeldThings, ACancelledTouchLetsItGo) {
  Input::Cancel(0);
  ExpectItIsFree();
}

TEST_P(HeldThings, HiddenInTheHandItIsLost) {
  thing->SetActive(false);
  child.Step(2);
  thing->SetActive(true);
  ExpectItIsFree();  // the same finger is still down
  child.Release();
  ExpectItIsFree();
}

TEST_P(HeldThings, DestroyedInTheHandItIsNotMissed) {
  Destroy(thing);
  MoveFinger(0, {2, 0});
  child.Release();
}

INSTANTIATE_TEST_SUITE_P(All, HeldThings,
                         testing::Values("Item", "Among many", "Lesson item", "Matched item", "Letter",
                                         "Piece of the ride", "Tool"),
                         [](auto& kind) {
                           std::string name = kind.param;
                           std::erase(name, ' ');
                           return name;
                         });

}  // namespace lumo
