#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "engine/puppet/puppet.h"
#include "framework/ui/buttons/button_scale.h"
#include "toolkit/minigame/progress_indicator.h"
#include "toolkit/minigame/scene_finish.h"

namespace lumo {

class FinishTest : public testing::Test {
 protected:
  FinishTest() {
    EXPECT_TRUE(player.LoadScene("TestMain"));
    finish = Copy(FindTemplate("SceneFinish"))->Get<SceneFinish>();
    finish->CallBack_OnGameEnds.Set([this](bool byButton) { ends.push_back(byButton); });
  }
  Player player;
  Ref<SceneFinish> finish;
  std::vector<bool> ends;
};

TEST_F(FinishTest, EndsOnceHoweverOftenTheButtonIsTapped) {
  struct Case {
    const char* name;
    float tapsAt;
    bool byButton;
  };
  for (auto& [name, tapsAt, byButton] : {Case{"tapped", 5, true}, Case{"goes on by itself", 11.1f, false}}) {
    ends.clear();
    finish->Activate();
    player.Wait(tapsAt);
    for (int i = 0; i < 3; ++i) player.Tap(FindObject("ToMap")->Get<ButtonScale>());
    player.Wait(12);
    EXPECT_THAT(ends, testing::ElementsAre(byButton)) << name;
  }
}

TEST_F(FinishTest, WhoStandsIdleCheersUntilTheCurtainAndWhoSleepsSleepsOn) {
  Ref<Puppet> child = Copy(FindTemplate("CastMia"))->Get<Puppet>(),
              sleeper = Copy(FindTemplate("CastLeo"))->Get<Puppet>();
  sleeper->Loop("sleep");
  finish->Activate();
  float idle = 0, longest = 0;
  for (constexpr float step = 0.1f; ends.empty(); player.Wait(step)) {
    idle = child->IsResting() ? idle + step : 0;
    longest = std::max(longest, idle);
    ASSERT_EQ(sleeper->ClipName(), "sleep");
  }
  EXPECT_LT(longest, 4);
  player.Wait(5);
  EXPECT_TRUE(child->IsResting());
}

TEST_F(FinishTest, EachBalloonComesBackOnce) {
  Ref<BalloonSystem> balloons = finish->SC_BalloonSystem;
  size_t all = balloons->arrayBalloonLibs.size();
  finish->Activate();
  player.Wait(1.5f);
  balloons->DisableSpawn();
  Ref<ItemBalloon> popped;
  for (auto& balloon : FindAll<ItemBalloon>())
    if (balloon->Position().y > -6) popped = balloon;
  ASSERT_TRUE(popped);
  player.Tap(popped);
  EXPECT_EQ(balloons->poppedBalloonCount, 1);
  EXPECT_EQ(popped->GetState(), ItemBalloon::kBursting);
  player.Wait(1.8f);
  EXPECT_EQ(popped->GetState(), ItemBalloon::kBursting);
  player.Wait(0.3f);
  EXPECT_EQ(popped->GetState(), ItemBalloon::kIdle);
  balloons->Hide(0);
  balloons->Hide(0);
  EXPECT_EQ(balloons->arrayBalloonLibs.size(), all);
}

TEST_F(FinishTest, ARowOfPointsFillsRoundByRound) {
  Ref<ProgressIndicator> row = Copy(FindTemplate("ProgressRow"))->Get<ProgressIndicator>();
  auto lit = [&] {
    return std::ranges::count_if(row->arrayElements,
                                 [](auto& point) { return point->GO_Active->IsActiveInHierarchy(); });
  };
  for (bool anim : {false, true}) {
    row->SetTotalCount(3, anim);
    for (int round = 1; round <= 3; ++round) {
      EXPECT_FALSE(row->Win());
      row->AddPoint();
      player.Wait(0.3f);
      EXPECT_EQ(lit(), round);
    }
    EXPECT_TRUE(row->Win());
    EXPECT_EQ(row->GetAllInChildren<IndicatorElement>().size(), 3u);
  }
}

}  // namespace lumo
