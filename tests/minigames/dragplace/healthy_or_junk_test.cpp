#include "minigames/dragplace/healthy_or_junk.h"

#include <gmock/gmock.h>

#include "framework/ui/audio/manager_sounds.h"
#include "minigames/round_game_test.h"
#include "play/recorded.h"

namespace lumo::DragPlace {

using HealthyOrJunk = RoundGameTest;

TEST_F(HealthyOrJunk, PraiseComesAfterAQuestionAndNotIntoIt) {
  auto game = Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  const std::string question = "fx_tx_is_it_healthy";
  const Ref<AudioClip> recording = RecordedFor(1.5f, question);
  struct Case {
    const char* answered;
    float after;  // the food has appeared
    bool isAsked, isPraised;
  } cases[] = {{"before the first question", 0, false, false},
               {"into the question", 2.5f, true, false},
               {"after the question", 5, true, true},
               {"before the question of a later round", 0, false, true}};
  for (auto& each : cases) {
    auto food = Ready(1).front();
    child.sounds.clear();
    child.Idle(each.after);
    Place(food);
    child.Idle(1.5f);
    EXPECT_EQ(child.Heard(question), each.isAsked) << each.answered;
    auto praises = {"good_job", "great", "nice", "smart", "well_done", "wow"};
    EXPECT_EQ(std::ranges::any_of(praises, [&](std::string praise) { return child.Heard("fx_tx_" + praise); }),
              each.isPraised)
        << each.answered;
  }
}

TEST_F(HealthyOrJunk, AQuestionThatWaitsForTheKindWordIsntAskedOnceItIsAnswered) {
  Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  const Ref<AudioClip> kindWord = RecordedFor(3, "fx_tx_try_again");
  auto food = Ready(1).front();
  child.Idle(1.5f);
  DragTo(food, PlaceFor(food, false));
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_is_it_healthy"); }));
  child.infos.clear();
  Place(food);
  child.Idle(4);
  EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr("(praise) begins")));
  EXPECT_THAT(child.infos, testing::Not(testing::Contains(testing::HasSubstr("(question) begins"))));
}

TEST_F(HealthyOrJunk, EachBowlHasRoomForAllFoodsOfItsKind) {
  auto game = Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  for (auto& bowl : game->arrayIslands) {
    auto isOfItsKind = [&](auto& food) { return food->objectID == bowl->placeID; };
    EXPECT_LE(std::ranges::count_if(game->arrayItemProducts, isOfItsKind), std::ssize(bowl->arraySeats));
  }
}

TEST_F(HealthyOrJunk, TheGrocerCheersAtThePartyWithNothingInHerHand) {
  auto game = Open<MiniGame_HealthyOrJunk>("HealthyOrJunk");
  for (int round = 0; round < 12; ++round) Place(Ready(1).front());
  child.Idle(4);
  EXPECT_EQ(wins, 1);
  EXPECT_EQ(game->taster->ClipName(), "happy");
  EXPECT_EQ(game->taster->Shown("heldR"), "");
}

}  // namespace lumo::DragPlace
