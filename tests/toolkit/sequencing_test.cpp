/*
 * Plays the named clips of the scene "Clips" on the bear's LumoAnimator and checks where things
 * end up, how long a clip takes and which callbacks it makes. TimeOf starts a clip and measures
 * the time until its end is reported, while small helpers turn positions, angles and colours into
 * text that can be compared and printed. Within a test the clips share one scene, so what an
 * earlier clip changed is still there for the next unless it is reverted.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "toolkit/sequencing/lumo_animator.h"
#include "toolkit/sequencing/tween_actions.h"

namespace lumo {

class SequencingTest : public testing::Test {
 protected:
  SequencingTest() {
    EXPECT_TRUE(player.LoadScene("Clips"));
    animator = FindObject("Bear")->Get<LumoAnimator>();
  }
  // Seconds until the clip reports its end; 0 inside the call, -1 never.
  float TimeOf(const std::string& clip, bool animated) {
    // Play may report the end before it returns, which gives 0. Otherwise the game runs on for up
    // to 3 seconds, so a longer clip counts as one without an end.
    bool done = false;
    animator->Play(clip, animated, [&done] { done = true; });
    double start = Time::Now();
    if (done) return 0;
    return player.WaitUntil([&] { return done; }, 3) ? static_cast<float>(Time::Now() - start) : -1;
  }

  Player player;
  Ref<LumoAnimator> animator;
};

// Rounds to hundredths, so that tiny float errors don't matter: 0.25 becomes "25 " and -3 becomes
// "-300 ". Each number is followed by a space, which the expected texts need as well.
static std::string Numbers(std::initializer_list<float> values) {
  std::string text;
  for (float value : values) text += std::to_string(std::lround(value * 100)) + " ";
  return text;
}
static std::string Place(const char* name) {
  Vec3 at = FindObject(name)->transform->Position();
  return Numbers({at.x, at.y});
}
static std::string Angle(const char* name) { return Numbers({FindObject(name)->transform->LocalAngles().z}); }
// Red, blue and alpha only; green is left out. "100 0 25 " is full red, no blue and a quarter of
// the opacity.
static std::string Tint(const Ref<Renderer>& renderer) {
  Color color = renderer->color;
  return Numbers({color.r, color.b, color.a});
}

TEST_F(SequencingTest, EachStepReachesItsEndMovingOrAtOnceAndGoesBack) {
  auto bear = [] { return FindObject("Bear"); };
  // The state is a function because it is read anew after each stage of the test.
  struct Case {
    const char* clip;
    std::function<std::string()> state;
    std::string end;
  } cases[] = {
      {"Move", [] { return Place("Bear"); }, "400 200 "},
      {"Jump", [] { return Place("Bear"); }, "400 200 "},
      {"Blast", [] { return Place("Bear"); }, "500 0 "},
      {"BlastNew", [] { return Place("Bear"); }, "500 0 "},
      {"Turn", [] { return Angle("Bear"); }, "9000 "},
      {"TurnOn", [] { return Angle("Star"); }, "5000 "},
      {"Grow", [&] { return Numbers({bear()->transform->LocalScale().x}); }, "200 "},
      {"Shake", [] { return Angle("Star"); }, "3000 "},
      {"Tint", [&] { return Tint(bear()->Get<SpriteRenderer>()); }, "0 100 100 "},
      {"Fade", [&] { return Tint(bear()->Get<SpriteRenderer>()); }, "100 0 25 "},
      {"Words", [] { return Tint(FindFirst<Label>()); }, "0 100 100 "},
      {"Hide", [] { return std::to_string(!!FindObject("Hat")); }, "0"},
      {"Off", [&] { return std::to_string(bear()->Get<BoxCollider>()->Enabled()); }, "0"},
      {"Front", [&] { return std::to_string(bear()->Get<SortingGroup>()->order); }, "9"},
  };
  for (auto& each : cases) {
    const std::string start = each.state();
    Ref<LumoAnimation> clip;
    ASSERT_TRUE(animator->TryGetActionClip(each.clip, clip));
    // Tells tweens from instant steps by the first action: tweens are expected to take 0.5
    // seconds, instant steps about none.
    const bool takesTime = clip->ActionList()[0]->AnimDuration() > 0;

    EXPECT_NEAR(TimeOf(each.clip, true), takesTime ? 0.5f : 0, 0.04f) << each.clip;
    EXPECT_EQ(each.state(), each.end) << each.clip;
    // Reverting must restore the exact start, as later cases begin from it.
    EXPECT_TRUE(animator->Revert(each.clip));
    EXPECT_EQ(each.state(), start) << each.clip << " reverted";

    // Started again and, while it runs, overtaken by the same clip without animation, which has to
    // finish inside the call.
    animator->Play(each.clip);
    player.Wait(0.2f);
    if (takesTime) EXPECT_NE(each.state(), each.end) << each.clip << " half-way";
    EXPECT_EQ(TimeOf(each.clip, false), 0) << each.clip;
    EXPECT_EQ(each.state(), each.end) << each.clip << " at once";
    // The tween had 0.3 seconds left when it was overtaken. Had it gone on, it would have moved
    // things by now.
    player.Wait(0.6f);
    EXPECT_EQ(each.state(), each.end) << each.clip << " still there after the moment the tween would have ended";
    animator->Revert(each.clip);
    EXPECT_EQ(each.state(), start) << each.clip;
  }
  // The message is only built when the check fails, so errors[0] isn't read from an empty list.
  EXPECT_TRUE(player.errors.empty()) << player.errors[0];
}

// "Late" lasts 1.75 seconds animated and 1.5 without: leaving out the animation saves the last
// 0.25, but not the wait before it. A value of -1 marks clips that report no end within the 3
// seconds of TimeOf.
TEST_F(SequencingTest, AClipEndsWhenItsLastStepDoes) {
  const float frame = 1 / 60.0f;
  struct Case {
    const char* clip;
    bool animated;
    float seconds;
  } cases[] = {
      {"Hide", true, frame},                                                      // instant steps: not inside the call
      {"Empty", true, frame}, {"Empty", false, 0},        {"Late", false, 1.5f},  // later steps wait in any case
      {"Ask", true, 0.5f},                                                        // the other's clip counts
      {"Tell", true, frame},  {"StopOther", true, frame}, {"Swing", true, -1},   {"Spin", true, -1},
  };
  for (auto& each : cases) EXPECT_NEAR(TimeOf(each.clip, each.animated), each.seconds, 0.04f) << each.clip;

  animator->Play("Late");
  EXPECT_FLOAT_EQ(animator->GetAnimationDuration("Late"), 1.75f);

  // "Swing" still runs from the loop above; once stopped, the hat must hold still.
  animator->Stop("Swing");
  // The argument true also finds inactive objects, and "Hide" has switched the hat off by now.
  Vec2 hat = FindObject("Hat", true)->transform->Position();
  player.Wait(0.13f);
  EXPECT_EQ(Vec2(FindObject("Hat", true)->transform->Position()), hat);
}

TEST_F(SequencingTest, AStepMayOvershootAndComeBack) {
  float farthest = 0;
  bool done = false;
  double start = Time::Now();
  animator->Play("Beyond", true, [&done] { done = true; });
  // The condition is asked again as time goes on, so it doubles as the place to record the
  // farthest point.
  player.WaitUntil(
      [&] {
        farthest = std::max(farthest, FindObject("Bear")->transform->Position().x);
        return done;
      },
      3);
  EXPECT_NEAR(Time::Now() - start, 1, 0.05) << "there and back";
  EXPECT_GT(farthest, 5);
  EXPECT_EQ(Place("Bear"), "0 0 ");
}

// Ids are case-sensitive: "Move" exists, "move" doesn't. Play then returns false but still calls
// the end callback before returning, so whoever waits for the clip can go on.
TEST_F(SequencingTest, AMissingClipIsToldAndHoldsNobodyUp) {
  bool done = false;
  EXPECT_FALSE(animator->Play("move", true, [&] { done = true; }));
  EXPECT_TRUE(done);
  animator->Stop("move");
  EXPECT_FALSE(animator->Revert("move"));
  EXPECT_EQ(animator->GetAnimationDuration("move"), 0);
  // Compared letter for letter, so it has to be spelled just as the animator writes it.
  const std::string rest = " LumoAnimation with actionID: move not fount in actionCliptList";
  // Four calls leave three warnings: one of the last two, Revert or GetAnimationDuration, keeps
  // quiet.
  EXPECT_EQ(player.warnings,
            (std::vector<std::string>{"Unable to play" + rest, "Unable to stop" + rest, "Unable to play" + rest}));
}

TEST_F(SequencingTest, StepsReportOnceAndAStoppedClipStaysStopped) {
  std::vector<std::string> events;
  // The text is captured by value because the parameter is gone when the event fires; the list is
  // shared by reference.
  auto note = [&](std::string what) {
    return AnimationAction::ActionEvent(
        [&events, what](Ref<AnimationAction> action) { events.push_back(what + action->Name()); });
  };
  animator->Play("StopOther", true, nullptr, note("start "), note("end "));
  player.Wait(0.1f);
  EXPECT_EQ(events, (std::vector<std::string>{"start 1", "end 1"}));

  // Stopped by the very step that begins: the later one must not begin any more.
  events.clear();
  animator->Play(
      "Late", true, [&] { events.push_back("done"); },
      [&](Ref<AnimationAction>) {
        events.push_back("start");
        animator->Stop("Late");
      });
  // Longer than the whole clip of 1.75 seconds, so a second "start" or a "done" would have turned
  // up.
  player.Wait(3);
  EXPECT_EQ(events, std::vector<std::string>{"start"});

  // Retargeted on its way in.
  animator->Play("Move", true, nullptr,
                 [](Ref<AnimationAction> action) { action.As<Anim_MoveTo>()->SetToPoint({-3, 1}); });
  player.Wait(0.6f);
  // Without the new target, set when the step starts, the bear would stand at 400 200.
  EXPECT_EQ(Place("Bear"), "-300 100 ");
}

}  // namespace lumo
