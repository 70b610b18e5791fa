#include "minigames/dragplace/shape_boards.h"

#include <gmock/gmock.h>

#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

using ShapeBoards = RoundGameTest;

TEST_F(ShapeBoards, AnAnimalTakenOnItsWayInAndRefusedEndsInItsSlotAtItsSize) {
  Open<MiniGame_FarmShape>("FarmShapes");
  auto animal = Ready(1).front();
  child.Wait(0.1f);
  Vec3 size = animal->transform->LocalScale();
  DragTo(animal, PlaceFor(animal, false));
  child.Wait(1);
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_NEAR(animal->transform->LocalScale().y, size.y, 0.001);
  EXPECT_NEAR(animal->Position().y, 5, 0.001);
}

TEST_F(ShapeBoards, AFingerTakesTheAnimalInItsSlotAndNotTheOneThatFliesBy) {
  Open<MiniGame_FarmShape>("FarmShapes");
  auto animals = Ready(3);
  child.Idle(1);
  std::ranges::sort(animals, {}, [](auto& animal) { return animal->Position().y; });
  Place(animals[2]);
  auto isUnderFinger = [&](auto& animal) { return animal->colliderProduct->Contains(animals[0]->Position()); };
  ASSERT_TRUE(child.WaitUntil([&] { return std::ranges::count_if(FindAll<BoardAnimal>(), isUnderFinger) == 2; }));
  child.Press(animals[0]->Position());
  EXPECT_EQ(animals[0]->state, ItemDrag::kDragged);
  EXPECT_EQ(std::ranges::count(FindAll<BoardAnimal>(), ItemDrag::kDragged, &ItemDrag::state), 1);
}

TEST_F(ShapeBoards, TwoAnimalsPlacedAtOnceAreBothReplacedAndAnswerATap) {
  Open<MiniGame_AnimalShapes>("AnimalShapes");
  auto animals = Ready(3);
  child.Idle(1);
  Place(animals[0]);
  Place(animals[1]);
  child.Idle(3);
  EXPECT_EQ(Ready(1).size(), 3u);
  child.sounds.clear();
  child.Tap(animals[0]);
  EXPECT_TRUE(child.Heard(animals[0]->Get<BoardAnimal>()->soundEffect));
}

// The praise comes a second after the right answer.
TEST_F(ShapeBoards, WhoIsWrongMeanwhileIsPraisedOnlyForTheNextRightAnswer) {
  Open<MiniGame_AnimalShapes>("AnimalShapes");
  auto animals = Ready(3);
  child.Idle(2);
  child.infos.clear();
  auto isPraised = testing::Contains(testing::HasSubstr("(praise) begins"));
  Place(animals[0]);
  child.Wait(0.4f);
  DragTo(animals[1], PlaceFor(animals[1], false));
  child.Idle(3);
  EXPECT_THAT(child.infos, testing::Not(isPraised));
  Place(animals[1]);
  child.Idle(3);
  EXPECT_THAT(child.infos, isPraised);
}

TEST_F(ShapeBoards, AHiddenShapeTakesItsAnimalOnlyOnceItIsShownAgain) {
  Open<MiniGame_AnimalShapes>("AnimalShapes");
  auto animal = Ready(3).front();
  child.Idle(1);
  auto shape = PlaceFor(animal);
  shape->Hide(true);
  DragTo(animal, shape);
  child.Idle(2);
  EXPECT_EQ(animal->state, ItemDrag::kReady);
  shape->Show(true);
  child.Idle(1);
  DragTo(animal, shape);
  EXPECT_EQ(animal->state, ItemDrag::kTaken);
}

TEST(BoardWithAScrollPoint, LetsAnimalsInBelowItAndOnTheFarmTheyStandAboveIt) {
  for (bool isFarm : {false, true}) {
    Child child;
    ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene(isFarm ? "FarmShapes" : "AnimalShapes"));
    auto game = FindFirst<ShapeBoardGame>();
    game->TR_ItemsScrollPoint = SceneObject::Create("Point", game->TR_WoodBack)->transform;
    Ref<BoardAnimal> animal;
    ASSERT_TRUE(child.WaitUntil([&] { return (animal = FindFirst<BoardAnimal>()) != nullptr; }, 30));
    EXPECT_NEAR(animal->transform->LocalPosition().x, 0, 0.3f);
    child.Wait(1);
    EXPECT_NEAR(animal->transform->LocalPosition().x, isFarm ? 0 : -2.45f, 0.01f);
  }
}

}  // namespace lumo::DragPlace
