#include "toolkit/interaction/asks_again.h"

#include <gtest/gtest.h>

#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo {

// It was asked once. A tablet that is left lying falls silent.
TEST(AsksAgain, WhoTouchesNothingHearsThreeTimesMoreWhatToDo) {
  struct Case {
    const char *path, *question;
    int again = 3;
    bool thumbRests = false;
  };
  for (auto [path, question, again, thumbRests] :
       {Case{"AlphabetCards/LetterCards", "fx_tx_cards_pick"},
        {"AlphabetCards/AlphabetTracing", "fx_tx_trace_choose"},
        {"Colouring/ColouringToy", "fx_tx_colouring_pick"},
        {"Puzzles/PuzzleUniverse", "fx_tx_puzzle_map_universe", 0},  // only its name
        {"Colours/BoxColors", "fx_tx_sort_by_color"},
        {"Occupations/OccupationCook", "fx_tx_trade_cook_work"},
        {"GuidedNumbers/NumbersLobby/CountTheObjects", "fx_tx_count_the_objects"},
        {"GuidedNumbers/NumbersLobby/MatchingAmount", "fx_tx_matching_amounts"},
        {"AlphabetCards/LetterCards", "fx_tx_cards_pick", 3, true},
        {"GuidedNumbers/NumbersLobby/CountTheObjects", "fx_tx_count_the_objects", 3, true}}) {
    SCOPED_TRACE(path);
    const ListedGame game = FindGame(path);
    Child child;
    child.game = game;
    ASSERT_TRUE(OpenAlone(child, game.tile));
    if (auto open = RulesFor(game, false).open) open(child);
    child.IdleUntil([&] { return child.Heard(question); }, 15);
    if (thumbRests) child.Press(Camera::Main()->View().Min() + Vec2{0.3f, 0.3f}, Child::kFreeFinger);
    child.sounds.clear();
    child.Idle(300);
    const auto isSaid = [](const std::string& sound) {
      const bool isCounting =
          sound.starts_with("fx_tx_lumo_") && std::isdigit(sound.back());  // what the question is about
      return sound.starts_with("fx_tx_") && !isCounting;
    };
    EXPECT_EQ(std::ranges::count_if(child.sounds, isSaid), again);
  }
}

}  // namespace lumo
