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

}  // namespace lumo::DragPlace
