#include "toolkit/interaction/asks_again.h"

#include <gtest/gtest.h>

#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo {

TEST(AsksAgain, WhoWaitsWhereThingsAreChosenHearsAgainWhatToDo) {
  for (auto [game, question] : {std::pair{"AlphabetCards/LetterCards", "fx_tx_cards_pick"},
                                {"Colouring/ColouringToy", "fx_tx_colouring_pick"},
                                {"Puzzles/PuzzleUniverse", "fx_tx_puzzle_map_universe"},
                                {"AnimalCare/AnimalCareIsland", "fx_tx_animal_care_map"}}) {
    SCOPED_TRACE(game);
    Visitor child(FindGame(game), kTablet);
    child.Open();
    child.IdleUntil([&] { return child.Heard(question); }, 5);
    child.sounds.clear();
    child.Idle(100);
    EXPECT_EQ(std::ranges::count(child.sounds, question), 3);
    child.Leave();
  }
}

}  // namespace lumo
