/*
 * Plays the game in which coloured pieces are dragged onto shapes. The tests cover a piece dropped
 * on a wrong and then on its own shape, a first round cut down to two shapes, and a round of five
 * shapes where four pieces lie out at a time.
 */
#include "educational/shapes/fractions/fill_the_fraction.h"

#include <gtest/gtest.h>

#include "../altered_game.h"

namespace lumo::Educational::Shapes::Fractions {

TEST(FillTheFraction, APieceFitsOnlyItsOwnShape) {
  lumo::Player child;
  Host(child, "Fractions", "FillTheFraction");
  ASSERT_TRUE(WaitForRound(child));
  auto shapes = FindAll<Item_Shape>();
  Ref<DraggableShape> piece = shapes[0]->Draggable;
  for (int drop = 1; drop <= 2; ++drop) {
    // The second shape is a wrong target for the first piece, so after each drop the piece must be
    // back at its start and at its waiting scale of 0.75.
    child.Drag(piece->Position(), shapes[1]->CorrectLocation());
    child.Wait(0.7f);
    EXPECT_LT((piece->Position() - piece->StartingPosition).Length(), 0.01f);
    EXPECT_FLOAT_EQ(piece->transform->LocalScale().x, 0.75f);
    // The hand stays hidden after the first wrong drop and shows after the second.
    EXPECT_EQ(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(), drop == 2);
  }
  child.Drag(piece->Position(), shapes[0]->CorrectLocation());
  child.Wait(0.7f);
  for (auto& part : FindAll<FractionPart>()) {
    if (part->GetInParents<Item_Shape>() != shapes[0]) continue;
    EXPECT_EQ(part->DraggableImage->color, piece->DraggableImage->color) << "the shape is whole";
  }
}

TEST(FillTheFraction, NoMorePiecesAreHeardThanCome) {
  lumo::Player child;
  HostAltered(child, "Fractions", "FillTheFraction", [](Template game, Start) {
    // With two shapes left in the round, the sound of an arriving piece must be heard twice and no
    // more.
    Field<std::vector<RoundData>>(game->Get<Game_DragAndFill>(), "_roundDataList").at(0).ItemShapeList.resize(2);
  });
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_EQ(FindAll<DraggableShape>().size(), 2u);
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_drag1"), 2);
}

TEST(FillTheFraction, TheFifthPieceComesToThePlaceJustFreed) {
  lumo::Player child;
  Host(child, "Fractions", "FillTheFraction");
  // Hints are followed until a round with five shapes turns up. The limit of 200 moves ends the
  // loop if none does, and the check of the size below then fails.
  for (int move = 0; move < 200 && FindAll<Item_Shape>().size() < 5; ++move) FollowHint(child), child.Wait(0.4f);
  ASSERT_TRUE(WaitForRound(child));
  auto shapes = FindAll<Item_Shape>();
  ASSERT_EQ(shapes.size(), 5u);
  EXPECT_EQ(FindAll<DraggableShape>().size(), 4u);
  Vec3 freed = shapes[1]->Draggable->Position();
  child.Drag(freed, shapes[1]->CorrectLocation());
  child.Wait(0.7f);
  // One piece has left the count and one has joined it, so the number stays at four. The newcomer
  // belongs to the last shape and lies where the placed piece lay.
  EXPECT_EQ(FindAll<DraggableShape>().size(), 4u);
  EXPECT_LT((shapes[4]->Draggable->Position() - freed).Length(), 0.01f);
}

}  // namespace lumo::Educational::Shapes::Fractions
