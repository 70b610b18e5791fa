/*
 * Plays the games about outlines: puzzles, counting of sides and corners, and the shape train. The
 * puzzle tests look at where pieces lie and at the praise at the end. The counting tests follow
 * the spoken numbers, the labels on the shape and the marks on its corners, also when an answer
 * cuts the counting short. The train test takes the asked shape from the game's question event and
 * follows the cards into their seats.
 */
#include <gmock/gmock.h>

#include "../../hosted.h"
#include "educational/shapes/outlines/outline_puzzles.h"
#include "educational/shapes/outlines/sides_and_corners.h"
#include "educational/shapes/outlines/train_and_shapes.h"
#include "framework/core/localization_manager.h"

namespace lumo::Educational::Shapes::Outlines {

TEST(OutlineGames, TheSecondPuzzleHasItsBoardAndItsPiecesBesideIt) {
  lumo::Player child;
  auto game = Host<Game_Puzlle>(child, "Shapes", "SolidsPuzzle");
  ASSERT_TRUE(WaitForRound(child));
  std::vector<Vec3> homes;
  // The places of the first puzzle are kept here and compared by index with those of the second,
  // after every piece of the first has been placed by hint.
  for (auto& piece : game->_draggableItemBasesList) homes.push_back(piece->Position());
  child.Wait(0.5f);
  for (auto& outline : game->_dragTargetItemsBasesList) EXPECT_FLOAT_EQ(outline->transform->LocalScale().x, 0.975f);
  for (size_t i = 0; i < homes.size(); ++i) {
    child.Wait(0.6f);
    ASSERT_TRUE(FollowHint(child));
  }
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_FLOAT_EQ(FindObject("Puzzle board")->transform->LocalScale().x, 1);
  for (size_t i = 0; i < homes.size(); ++i)
    EXPECT_LT((game->_draggableItemBasesList[i]->Position() - homes[i]).Length(), 0.01f);
}

TEST(OutlineGames, WhoHasFilledAllBoardsHasDoneWell) {
  for (const char* name : {"SolidsPuzzle", "FillTheBoard"}) {
    lumo::Player child;
    Host(child, "Shapes", name);
    EXPECT_TRUE(PlayToTheEnd(child));
    EXPECT_EQ(std::ranges::count(child.sounds, "fx_tx_lumo_well_done"), 1) << name;
  }
}

// Also where the words last longer than the pace.
static void ExpectAskedAndCountedAloud(const std::string& name, const std::string& question, std::string language) {
  // The expected numbers are written out here and not asked of the shape, so a wrong count in the
  // shape itself is noticed. A shape with an unlisted ID makes at() throw.
  const std::map<std::string, int> counts = {{"triangle", 3}, {"square", 4},   {"rectangle", 4},
                                             {"diamond", 4},  {"pentagon", 5}, {"hexagon", 6}};
  lumo::Player child;
  // The language is chosen before the game is hosted, so the first question is already spoken in
  // it.
  LocalizationManager::SetActiveLanguage(
      LocalizationManagerConfig::DefaultInstance()->GetLanguageFromUniversalID(language));
  auto game = Host(child, "Shapes", name);
  for (int round = 0; round < 5; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_THAT(child.sounds, testing::Contains(question));
    auto shape = FindFirst<ItemShapeWithSides>();
    int count = counts.at(shape->GetID());
    child.Wait(4.3f);  // the answer comes in the middle of a blink
    // What was said before the answer is dropped, so the checks below look at the answer and the
    // counting that follows it.
    child.sounds.clear();
    child.infos.clear();
    for (auto& button : FindAll<Counting::Item_Answer>())
      if (button->_answerText->text == std::to_string(count)) child.Tap(button);
    EXPECT_TRUE(child.Heard(Sounds::Number(count))) << "the answer";
    // The labels inside the shape are the numbers that have been counted out so far.
    auto numbers = [&] { return static_cast<int>(shape->GetAllInChildren<Label>().size()); };
    ASSERT_TRUE(child.WaitUntil([&] { return numbers() == count; }, 12));
    // Leaves time for a number too many to show up. The labels may already be going away by then,
    // which is why the check below allows fewer than the count.
    child.Wait(1.2f);
    // For a triangle the words for 1, 2 and 3 must each have begun, and the word for 4 must not be
    // among the sounds.
    for (int number = 1; number <= count; ++number)
      EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr(Sounds::Number(number) + " (name) begins")));
    EXPECT_LE(numbers(), count);
    EXPECT_THAT(child.sounds, testing::Not(testing::Contains(Sounds::Number(count + 1))));
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
}
TEST(OutlineGames, SidesAreCountedAloud) { ExpectAskedAndCountedAloud("CountSides", "fx_tx_how_many_sides", "en"); }
TEST(OutlineGames, CornersAreCountedAloud) {
  ExpectAskedAndCountedAloud("CountCorners", "fx_tx_how_many_corners", "ar");
}

TEST(OutlineGames, ATappedShapeIsCountedAndAfterTwoMistakesItIsAskedAgain) {
  for (std::string name : {"CountSides", "CountCorners"}) {
    SCOPED_TRACE(name);
    lumo::Player child;
    Host(child, "Shapes", name);
    ASSERT_TRUE(WaitForRound(child));
    auto shape = FindFirst<ItemShapeWithSides>();
    const int count = shape->GetCornerAndSideCount();
    child.Wait(3);
    child.Tap(shape);
    // A tap on the shape starts the counting without any answer being given, and the last number
    // heard is the shape's full count.
    EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(Sounds::Number(count)); }, 12));
    child.Wait(3);
    // The question was already heard when the round began, so it has to be forgotten before
    // waiting for it to be asked again.
    child.sounds.clear();
    int mistakes = 0;
    for (auto& button : FindAll<Counting::Item_Answer>()) {
      // Passes over the right answer and, once two wrong ones have been tapped, over all that is
      // left.
      if (mistakes == 2 || button->GetID() == std::to_string(count)) continue;
      child.Tap(button);
      ++mistakes;
    }
    const std::string question = name == "CountSides" ? "fx_tx_how_many_sides" : "fx_tx_how_many_corners";
    EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(question); }, 12));
  }
}

TEST(OutlineGames, AShapeTellsWhenItHasBlinked) {
  lumo::Player child;
  Host(child, "Shapes", "CountCorners");
  ASSERT_TRUE(WaitForRound(child));
  auto shape = FindFirst<ItemShapeWithSides>();
  for (bool sides : {true, false}) {
    bool hasBlinked = false;
    shape->HelperBlink(sides, [&] { hasBlinked = true; });
    // Half a second is too early for the blink to be over, so a callback that is made at once
    // fails here. The wait that follows also keeps the flag alive until the callback has set it.
    child.Wait(0.5f);
    EXPECT_FALSE(hasBlinked);
    EXPECT_TRUE(child.WaitUntil([&] { return hasBlinked; }, 6));
  }
}

TEST(OutlineGames, WhoAnswersWhileCornersAreCountedLeavesNoneMarked) {
  lumo::Player child;
  Host(child, "Shapes", "CountCorners");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(3);
  auto shape = FindFirst<ItemShapeWithSides>();
  // A corner counts as marked when it is switched on and has a scale above zero, so one that is
  // still shrinking is included.
  const auto marked = [&] {
    return std::ranges::count_if(shape->transform->Find("Corners")->Children(),
                                 [](auto& corner) { return corner->object->IsActive() && corner->LocalScale().x > 0; });
  };
  child.Tap(shape);
  // Two marks mean that the counting is under way but not finished, as even a triangle has three
  // corners. The first wrong answer found is then tapped into the middle of it.
  ASSERT_TRUE(child.WaitUntil([&] { return marked() == 2; }));
  for (auto& button : FindAll<Counting::Item_Answer>())
    if (button->GetID() != std::to_string(shape->GetCornerAndSideCount())) {
      child.Tap(button);
      break;
    }
  child.Wait(0.5f);
  EXPECT_EQ(marked(), 0);
}

TEST(OutlineGames, TheShapeThatIsShownAndSpokenBoardsTheTrain) {
  lumo::Player child;
  auto game = Host<Game_TrainAndShapes>(child, "Shapes", "ShapeTrain");
  Ref<Sprite> shown;
  // The question event tells which shape is asked for, so the test does not depend on the card
  // that the game itself holds to be right.
  game->onQuestionUpdated.Add(game.Get(),
                              [&](LumoQuestion it) { shown = it.shapePropertiesData.ShapeData.ShapeSprite; });
  for (int round = 0; round < 6; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(1);
    // The names differ in their beginning only: the picture figure_circle goes with the sound
    // fx_tx_shape_train_circle.
    EXPECT_THAT(child.sounds, testing::Contains("fx_tx_shape_train_" + shown->name.substr(strlen("figure_"))));
    child.sounds.clear();
    for (auto& item : game->_tapItemsList)
      if (item->_objectImage->sprite == shown) child.Tap(item);
    child.Wait(1);
    // The six rounds use the seats 1, 2, 3, 4, 1, 2. The same numbers are expected as the count of
    // seated shapes, so the train must be empty again after the fourth.
    child.Tap(FindObject("Seat " + std::to_string(round % 4 + 1)));
    // A shape is taken as seated when it is in the lower half of the scene and almost at full
    // scale.
    auto isSeated = [](auto& card) { return card->Position().y < 0 && card->transform->LocalScale().x > 0.9f; };
    EXPECT_EQ(std::ranges::count_if(game->GetAllInChildren<Collider>(), isSeated), round % 4 + 1);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
}

}  // namespace lumo::Educational::Shapes::Outlines
