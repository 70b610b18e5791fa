#include "educational/shapes/dance_floor/dance_floor.h"

#include <gmock/gmock.h>

#include "educational/maths/beat_detector.h"
#include "engine/player/player.h"

namespace lumo::Educational::Shapes::DanceFloor {

TEST(DanceFloor, WhoeverIsTappedDancesToTheirTuneAndGoesHome) {
  lumo::Player child;
  if (!FindFirst<ManagerSounds>()) Copy(FindTemplate("Sounds"));
  ASSERT_TRUE(child.LoadScene("DanceFloor"));
  child.Step(3);
  auto dancers = FindAll<DanceFloorCharacter>();
  auto tap = [&](size_t i) { child.Tap(Vec2(dancers[i]->Position()) + Vec2{0, 2}); };
  auto plays = [&](size_t i) { return Sounds::IsPlaying(dancers[i]->CharacterBackgroundAudio); };
  auto reachesTheFloor = [&](size_t i) {
    return child.WaitUntil([&] { return std::abs(dancers[i]->Position().x) < 0.01f; });
  };
  int beats = 0;
  FindFirst<Maths::AudioSyncTester>()->OnBeatEvent.Add([&] { ++beats; });
  EXPECT_TRUE(reachesTheFloor(0)) << "the first comes unasked";
  child.Wait(10);
  EXPECT_GT(beats, 3) << "the lights follow the tune";

  Vec3 home = dancers[1]->Position();
  tap(1), tap(2);
  child.Wait(0.5f);
  EXPECT_TRUE(plays(1));
  EXPECT_FALSE(plays(0));
  EXPECT_FALSE(plays(2)) << "tapped too soon after the other";
  EXPECT_TRUE(reachesTheFloor(1));
  child.Wait(1);
  tap(1);
  child.Wait(20);
  EXPECT_LT((dancers[1]->Position() - home).Length(), 0.01f) << "though tapped again on the floor";
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

}  // namespace lumo::Educational::Shapes::DanceFloor
