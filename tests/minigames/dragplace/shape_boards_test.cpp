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
