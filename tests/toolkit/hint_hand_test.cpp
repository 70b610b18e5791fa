#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/core/application_config.h"
#include "toolkit/minigame/round_game.h"

namespace lumo {

class HintHandTest : public testing::Test {
 protected:
  HintHandTest() {
    EXPECT_TRUE(player.LoadScene("Referee"));
    player.Step(2);
    hand = FindFirst<ChildHelper>();
    hand->totalTimeToWait = {2, 4};
    hand->timeMove = 1;
    hand->CallBackHelpNeeded.Set([this] { ++asked; });
  }
  Player player;
  Ref<ChildHelper> hand;
  int asked = 0;
};

TEST_F(HintHandTest, ShowsTheWayTwiceThenWaitsLonger) {
  hand->Activate(Vec3{-2, 0}, Vec3{2, 0});
  struct Moment {
    float time, x, alpha;
  };
  float now = 0;
  for (auto& [time, x, alpha] : {Moment{0.05f, -2, 0.6f}, Moment{0.4f, -2, 1}, Moment{1, 1, 1}, Moment{1.8f, 2, 1},
                                 Moment{2.5f, 2, 0}, Moment{3.3f, -2, 1}, Moment{4.1f, 1, 1}, Moment{5.5f, 2, 0}}) {
    player.Wait(time - now);
    now = time;
    EXPECT_NEAR(hand->TR_Hand->Position().x, x, 0.05f) << "at " << time;
    EXPECT_NEAR(hand->SR_Hand->Alpha(), alpha, 0.1f) << "at " << time;
  }
  player.Wait(1);
  EXPECT_FALSE(hand->ShownHint());
  player.Wait(3.5f);
  EXPECT_EQ(asked, 0);
  player.Wait(0.5f);
  EXPECT_EQ(asked, 1);
}

TEST_F(HintHandTest, EndsOnWhatMovesMeanwhile) {
  Vec3 cup{2, 0};  // it turns away on a wheel
  hand->PointTheWay(Vec3{-2, 0}, [&] { return cup; });
  for (int showing = 0; showing < 2; ++showing) {
    player.Wait(1);
    cup.y += 2;
    player.Wait(0.9f);
    EXPECT_NEAR(Distance(hand->TR_Hand->Position(), cup), 0, 0.01f) << showing;
    EXPECT_NEAR(Distance(hand->ShownHint()->to, cup), 0, 0.01f) << showing;
    player.Wait(1.2f);
  }
}

TEST_F(HintHandTest, StaysWhenAPauseEndsDuringWhichTheChildAskedForIt) {
  MiniGameBase::childHelper = hand;
  hand->StartRoutine(Pause(1));
  player.Wait(0.5f);
  hand->Activate(Vec3());
  player.Wait(1);
  EXPECT_TRUE(hand->ShownHint());
}

TEST_F(HintHandTest, IsALeftHandForALeftHandedChild) {
  for (bool isRight : {true, false}) {
    ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->SetHandSide(isRight);
    hand->Stop();
    hand->Activate(Vec3());
    EXPECT_EQ(hand->SR_Hand->Get<SpriteRenderer>()->flipX, !isRight);
  }
}

TEST_F(HintHandTest, WaitsWhileTheGameIsBusy) {
  int told = 0;
  struct Step {
    const char* name;
    std::function<void()> act;
    float wait;
    int asked;
  } steps[] = {
      {"the first wait", [&] { hand->Playing(); }, 1.5f, 0},
      {"the game shows something", [&] { hand->StopHelperHandCountDown(); }, 5, 0},
      {"what was left of the wait", [&] { hand->ContinueHelperHandCountDown(); }, 0.4f, 0},
      {"is over", [] {}, 0.2f, 1},
      {"it asks once", [] {}, 9, 1},
      {"the child asks while the game is busy", [&] { hand->StopHelperHandCountDown(), hand->Trigger_Help(); }, 0, 2},
      {"a hint with a follow-up: nothing counts", [&] { hand->Playing(), hand->Activate(Vec3(), [&] { ++told; }); },
       4.3f, 2},
      {"then it waits anew", [] {}, 3.9f, 2},
      {"the longest time", [] {}, 0.4f, 3},
  };
  for (auto& step : steps) {
    step.act();
    player.Wait(step.wait);
    EXPECT_EQ(asked, step.asked) << step.name;
  }
  EXPECT_EQ(told, 1);
}

}  // namespace lumo
