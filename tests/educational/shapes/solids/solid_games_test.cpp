/*
 * Plays the games about solids and identifies the things by the names of their pictures, not by
 * the games' own answers. Two tests tap, one through wrong items to the sphere and one straight to
 * the thing that matches the question. The third drags every piece to the box and compares the
 * game's verdict with the picture.
 */
#include <gmock/gmock.h>

#include "../../hosted.h"
#include "educational/shapes/solids/shapes_in_box.h"
#include "educational/shapes/solids/solid_tap_games.h"

namespace lumo::Educational::Shapes::Solids {

using testing::Contains;

TEST(SolidGames, OnlyTheOneSphereIsAccepted) {
  lumo::Player child;
  auto game = Host<Game_Sphere>(child, "Shapes", "FindTheSphere");
  for (int round = 1; round <= 5; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(1);
    // This is a copy, so the partition below reorders the test's list and leaves the game's alone.
    auto items = game->_tapItemsList;
    // Moves the other solids to the front and returns the rest, which are the spheres. The taps
    // therefore meet the wrong items first and the sphere last.
    auto spheres =
        std::ranges::partition(items, [](auto& it) { return it->_objectImage->sprite->name != "solid_sphere"; });
    ASSERT_EQ(spheres.size(), 1u);
    for (auto& item : items) child.Tap(item);
    // Three wrong items a round and no mistake for the sphere: 3 after the first round, 6 after
    // the second.
    EXPECT_EQ(game->GetMistakeCount(), 3 * round);
  }
}

TEST(SolidGames, AThingIsAskedForOnceByTheSolidWhoseShapeItHas) {
  std::map<std::string, std::string> things = {{"sphere", "solids_ball"},
                                               {"cube", "solids_present"},
                                               {"cone", "solids_hat"},
                                               {"cylinder", "solids_drum"},
                                               {"pyramid", "solids_tent"}};
  lumo::Player child;
  auto game = Host<Game_ShapesInLife>(child, "Shapes", "ShapesInLife");
  std::string shown;
  game->onQuestionUpdated.Add(game.Get(), [&](LumoQuestion question) { shown = question.spriteValue->name; });
  // Each solid is struck off once it has been asked for, so asking again makes at() throw. Four of
  // the five are played.
  while (things.size() > 1) {
    ASSERT_TRUE(WaitForRound(child));
    // Takes what follows the last underscore, so a name that ends in _cone gives cone.
    std::string solid = shown.substr(shown.rfind('_') + 1);
    EXPECT_THAT(child.sounds, Contains("fx_tx_solids_life_" + solid));
    for (auto& item : game->_tapItemsList)
      if (item->_objectImage->sprite->name == things.at(solid)) child.Tap(item);
    things.erase(solid);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
}

TEST(SolidGames, TheBoxShowsTheOnePieceThatItTakesAndNamesTheFirst) {
  lumo::Player child;
  auto game = Host<Game_ShapesInBox>(child, "Shapes", "SolidsInBox");
  auto box = game->_dragTargetItemsBasesList.at(0);
  std::set<std::string> asked;
  for (size_t round = 1; round <= 3; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(0.5f);
    asked.insert(box->ItemID);
    // The set grows by one per round only if the box never takes the same solid twice.
    EXPECT_EQ(asked.size(), round);
    EXPECT_EQ(box->_mainSpriteImage->sprite->name, "solid_shown_" + box->ItemID);
    // The name is spoken in the first round and must stay unheard for the solids of the later
    // ones.
    EXPECT_EQ(child.Heard("fx_tx_solids_box_" + box->ItemID), round == 1);
    auto pieces = game->_draggableItemBasesList;
    auto isOther = [&](auto& piece) { return piece->_mainSpriteImage->sprite->name != "solid_" + box->ItemID; };
    // The single matching piece ends up last, so the wrong ones are tried before it can complete
    // the round.
    ASSERT_EQ(std::ranges::partition(pieces, isOther).size(), 1u);
    for (auto& piece : pieces) {
      child.Drag(piece, box);
      child.Wait(0.6f);
      EXPECT_EQ(piece->IsOnCorrectLocation, !isOther(piece));
    }
  }
}

}  // namespace lumo::Educational::Shapes::Solids
