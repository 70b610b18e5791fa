#include <gmock/gmock.h>

#include "educational/framework/sounds.h"
#include "educational/maths/beat_detector.h"
#include "educational/maths/finish_screen.h"
#include "engine/player/player.h"

namespace lumo::Educational::Maths {

TEST(MathsFinishScreen, CoversTheGameUntilAButtonIsPressed) {
  lumo::Player child;
  Copy(FindTemplate("Sounds"));
  ASSERT_TRUE(child.LoadScene("MathsFinishShowcase"));
  auto screen = FindFirst<MathGames_FinishScreen>();
  std::string pressed;
  screen->onRestartClicked.Add([&] { pressed += "restart "; });
  screen->onExitClicked.Add([&] { pressed += "exit "; });
  screen->onNextClicked.Add([&] { pressed += "next"; });
  for (float button : {-4.0f, 0.0f, 4.0f}) {
    child.Wait(1);
    EXPECT_FALSE(FindFirst<ItemBalloon>());
    child.Tap(Vec2{0, 0});
    child.Wait(2);
    EXPECT_TRUE(FindFirst<ItemBalloon>());
    child.Tap(Vec2{button, 0});
  }
  child.Wait(1);
  EXPECT_EQ(pressed, "restart exit next");
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(MathsBeat, FollowsTheMusicAndRestsInSilence) {
  lumo::Player child;
  Copy(FindTemplate("Sounds"));
  ASSERT_TRUE(child.LoadScene("BeatShowcase"));
  int beats = 0;
  FindFirst<AudioSyncTester>()->OnBeatEvent.Add([&] { ++beats; });
  auto drumSize = [] { return FindFirst<AudioSyncScale>()->transform->LocalScale().x; };
  EXPECT_TRUE(child.WaitUntil([&] { return drumSize() > 1.7f; }, 4));
  EXPECT_NE(FindFirst<AudioSyncColor>()->Get<Renderer>()->color, Color::White);
  child.Wait(4);
  EXPECT_THAT(beats, testing::AllOf(testing::Ge(2), testing::Le(7)));
  Sounds::Stop("music_party");
  child.Wait(3);
  EXPECT_NEAR(drumSize(), 1.3f, 0.01f);
  beats = 0;
  child.Wait(2);
  EXPECT_EQ(beats, 0);
}

}  // namespace lumo::Educational::Maths
