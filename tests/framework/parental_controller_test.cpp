/*
 * Drives the parental gate through a simulated player and checks how it ends, how often it calls
 * back, what it plays and where it stands. Gate owns the player and the list of outcomes: Ask
 * opens the popup with callbacks that append to that list, Tap reads the question to pick a
 * button, and the tests then let time pass and compare. The fixtures inherit Gate, so each test
 * starts with its own player and an empty list. Time counts throughout, because closing, time-out
 * and rest are observed by waiting just short of a moment and then past it.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/popups/parental_controller.h"

// A grown-up, or a child, at the gate.

namespace lumo {

class Gate {
 public:
  Gate() { player.LoadScene("TestMain"); }

  // Appends "passed" or the name of the cancellation reason, so one list shows both which callback
  // ran and how often. The 0.3 s are part of every time measured after it: a gate left alone for
  // 7.7 s more has been up for about 8.
  void Ask(Vec2 at = {}) {
    ParentalController::Activate(
        at, [this] { outcomes.push_back("passed"); }, "",
        [this](CancellationReason why) { outcomes.emplace_back(EnumName(why)); });
    player.Wait(0.3f);
  }
  bool IsOpen() const { return static_cast<bool>(FindFirst<ParentalController>()); }

  // The first, second and third digit that the question asks for, the number that isn't asked for, or beside the gate.
  void Tap(char what) {
    if (what == 'o') return player.Tap(Vec2{9, 6});
    std::string question = FindObject("Question")->Get<Label>()->text;
    // The tag is 8 characters long, so the code is the 3 characters right behind it. The gate must
    // be open and showing a code when Tap is called with anything but 'o'.
    std::string code = question.substr(question.find("#c1ff3d>") + 8, 3);
    for (auto& button : FindAll<ButtonAnswer>()) {
      // With the code 482, the button 8 is found at place 1 and answers to 'b', while a button 5
      // isn't found and answers to 'x'.
      size_t place = code.find(std::to_string(button->answerValue));
      if (what == (place == std::string::npos ? 'x' : "abc"[place])) return player.Tap(button);
    }
  }

  Player player;
  std::vector<std::string> outcomes;
};

struct Answer {
  const char* name;
  const char* taps;
  float closesAfter;  // seconds; 0 never
  const char* outcome;
  const char* sound;
};
class GateAnswers : public testing::TestWithParam<Answer>, protected Gate {};

// The clock starts after the last tap. For 0.65 the gate must still be open and silent at 0.55 s
// and gone at 0.75 s; a time of 0.1 or less skips that check and expects it gone straight after
// the tap.
TEST_P(GateAnswers, EndOnce) {
  auto& [name, taps, closesAfter, outcome, sound] = GetParam();
  Ask();
  for (const char* tap = taps; *tap; ++tap) Tap(*tap);
  // A first right digit stops the time-out: the gate that would have closed after 7.7 s is still
  // open after a minute.
  if (closesAfter == 0) {
    player.Wait(60);
    EXPECT_TRUE(IsOpen() && outcomes.empty());
    return;
  }
  if (closesAfter > 0.1f) {
    player.Wait(closesAfter - 0.1f);
    EXPECT_TRUE(IsOpen());
    EXPECT_TRUE(outcomes.empty());
    player.Wait(0.2f);
  }
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(outcomes, std::vector<std::string>{outcome});
  EXPECT_TRUE(player.Heard(sound));
  ParentalController::SetParentalActiveForDebug(true);  // hides it again
  // Hiding a gate that has already ended must not call back a second time.
  EXPECT_EQ(outcomes.size(), 1);
  EXPECT_TRUE(player.errors.empty());
}

INSTANTIATE_TEST_SUITE_P(Table, GateAnswers,
                         testing::Values(Answer{"Right", "abc", 0.65f, "passed", "fx_successhigh5"},
                                         Answer{"TheOtherNumber", "x", 0.5f, "WRONG_COMBINATION", "fx_parentalfail"},
                                         Answer{"OutOfOrder", "b", 0.5f, "WRONG_COMBINATION", "fx_parentalfail"},
                                         Answer{"TheFirstTwice", "aa", 0.5f, "WRONG_COMBINATION", "fx_parentalfail"},
                                         Answer{"None", "", 7.7f, "TIME_OUT", "fx_parentalfail"},
                                         Answer{"OneAndNoMore", "a", 0, "", ""},
                                         Answer{"Beside", "o", 0.01f, "TIME_OUT", "fx_page14"},
                                         Answer{"RightThenBeside", "abco", 0.01f, "passed", "fx_page14"}),
                         [](auto& info) { return std::string(info.param.name); });

class GateTest : public testing::Test, protected Gate {};

// The success callback opens the next gate while the first is still finishing, and frames run
// inside it because Ask waits. The closing of the first must not take the second along. Only the
// second one records "passed".
TEST_F(GateTest, TheAnswerMayBeTheNextQuestion) {
  ParentalController::Activate({}, [this] { Ask(); });
  player.Wait(0.3f);
  for (char tap : {'a', 'b', 'c'}) Tap(tap);
  player.Wait(2);
  EXPECT_TRUE(IsOpen());
  for (char tap : {'a', 'b', 'c'}) Tap(tap);
  player.Wait(1);
  EXPECT_EQ(outcomes, std::vector<std::string>{"passed"});
}

// No cancel callback is given here, and the arrow name "2_2" must not lead to an error line.
TEST_F(GateTest, OpensWithoutAnArrowToo) {
  ParentalController::Activate({}, [this] { outcomes.push_back("passed"); }, "2_2");
  player.Wait(0.3f);
  for (char tap : {'a', 'b', 'c'}) Tap(tap);
  player.Wait(1);
  EXPECT_EQ(outcomes, std::vector<std::string>{"passed"});
  EXPECT_TRUE(player.errors.empty());
}

TEST_F(GateTest, RestsAfterThreeWrongTriesAndThenAsksAgain) {
  // The digits asked for stand in a colour tag, so a question without one is a gate that is
  // resting.
  auto isAsking = [] { return FindObject("Question")->Get<Label>()->text.find("<color") != std::string::npos; };
  for (int wrong = 1; wrong <= 3; ++wrong) {
    Ask();
    ASSERT_TRUE(isAsking()) << "two slips are nobody's fault";
    Tap('x');
    // A wrong answer closes the gate after about 0.5 s, so it is gone before the next Ask.
    player.Wait(1.1f);
  }
  Ask();
  EXPECT_FALSE(isAsking());
  player.PlayWildly(5);
  // Wild play may have closed the gate or added outcomes, so both are put back to a known state
  // before the wait.
  outcomes.clear();
  if (!IsOpen()) Ask();
  player.Wait(6);
  ASSERT_TRUE(isAsking()) << "by itself";
  for (char tap : {'a', 'b', 'c'}) Tap(tap);
  player.Wait(1);
  EXPECT_EQ(outcomes, std::vector<std::string>{"passed"});
  // A right answer clears the count of slips, or this gate would rest too.
  Ask();
  EXPECT_TRUE(isAsking());
}

TEST_F(GateTest, WhatIsTypedOnAfterAWrongDigitTouchesNothingBelow) {
  Ask();
  Tap('x');
  ASSERT_TRUE(player.WaitUntil([this] { return !IsOpen(); }, 1));
  // Each round takes 0.25 s. The first two presses, at 0 and 0.25 s after closing, must not show
  // up as touches; the third, at about 0.5 s, must.
  for (bool counts : {false, false, true}) {
    player.Press({});
    EXPECT_NE(Input::Touches().empty(), counts);
    player.Release();
    player.Wait(0.25f);
  }
}

TEST_F(GateTest, SwitchedOffLetsEverybodyPass) {
  ParentalController::SetParentalActiveForDebug(false);
  Ask();
  EXPECT_EQ(outcomes, std::vector<std::string>{"passed"});
  EXPECT_FALSE(IsOpen());
}

// Finger 1 stays on a button, which grows, while another finger gives a wrong answer. The release
// comes after the gate has closed, and the same button is measured again in the next gate.
TEST_F(GateTest, ANumberHeldWhileTheGateClosesHasItsSizeNextTime) {
  Ask();
  Ref<ButtonAnswer> held = FindFirst<ButtonAnswer>();
  float size = held->transform->LocalScale().x;
  player.Press(held->position(), 1);
  player.Wait(0.2f);
  ASSERT_GT(held->transform->LocalScale().x, size);
  Ref<ButtonAnswer> other = FindAll<ButtonAnswer>().back();
  player.Tap(other);
  // A digit has one place in the code, so the same button twice is wrong even if the first tap was
  // right.
  player.Tap(other);  // wrong by now, whatever the code
  player.Wait(1);
  player.Release(1);
  ASSERT_FALSE(IsOpen());
  Ask();
  EXPECT_FLOAT_EQ(held->transform->LocalScale().x, size);
}

TEST_F(GateTest, FollowsAWindowThatChangesItsShape) {
  auto isSeenWhole = [] {
    const Rect panel = FindObject("Panel")->Get<Image>()->WorldBounds(), screen = Camera::Main()->View();
    return panel.x >= screen.x && panel.Max().x <= screen.Max().x;
  };
  Screen::SetSize(1280, 720);
  // The button keeps its distance from the left edge, so its place in the world moves with the
  // width. The view is 15.36 units high: at 1280 by 720 the left edge is at -13.65 and the button
  // at -12.05, at 960 by 720 they are at -10.24 and -8.64.
  const float fromEdge = 1.6f;
  Ask({fromEdge - Camera::Main()->View().width / 2, 6.5f});
  for (int width : {960, 1600, 1280}) {
    Screen::SetSize(width, 720);
    player.Wait(0.1f);
    const Vec2 button{fromEdge - Camera::Main()->View().width / 2, 6.5f};
    const Vec2 tip = FindObject("Back_Arrow_4_0")->transform->Find("Point")->Position();
    EXPECT_NEAR(Distance(tip, button), 0, 0.02f) << width;
    EXPECT_TRUE(isSeenWhole()) << width;
  }
  Device::SetScreenOrientation(Orientation::Portrait);
  Screen::SetSize(540, 1200);
  player.Wait(0.1f);
  EXPECT_TRUE(isSeenWhole()) << "upright";
}

class GateOnScreens : public testing::TestWithParam<float>, protected Gate {};

// Nothing is answered between the cases, so each Ask meets the gate of the one before and has to
// swap its arrow. At 16:9 the point {0.9, 0.85} becomes about (12.29, 6.53), and the tip of arrow
// 4_4 must lie there.
TEST_P(GateOnScreens, PointsAtWhoAskedAndIsSeenWhole) {
  struct Case {
    Vec2 at;  // -1 to 1, from the middle of the screen to its edges
    const char* arrow;
  };
  float aspect = GetParam();
  Screen::SetSize(static_cast<int>(720 * aspect), 720);
  for (auto& [at, arrow] : {Case{{0, 0}, "4_2"}, Case{{-0.9f, 0}, "2_0"}, Case{{-0.91f, 0.85f}, "4_0"},
                            Case{{0.9f, 0.85f}, "4_4"}, Case{{0.9f, -0.5f}, "1_4"}, Case{{-0.9f, -0.85f}, "0_0"},
                            Case{{0.3f, 0.3f}, "3_4"}, Case{{0, -0.5f}, "1_4"}, Case{{-0.91f, -0.3f}, "1_0"}}) {
    Vec2 point = at * Vec2{7.68f * aspect, 7.68f};
    Ask(point);
    Ref<SceneObject> shown = FindObject(std::string("Back_Arrow_") + arrow);
    ASSERT_TRUE(shown) << arrow;
    EXPECT_NEAR(Distance(shown->transform->Find("Point")->Position(), point), 0, 0.01f) << arrow;
    Rect panel = FindObject("Panel")->Get<Image>()->WorldBounds(), screen = Camera::Main()->View();
    // The part on the screen is as large as the panel only if nothing of it sticks out.
    EXPECT_NEAR(panel.Intersection(screen).width, panel.width, 0.01f) << arrow;
    EXPECT_NEAR(panel.Intersection(screen).height, panel.height, 0.01f) << arrow;
  }
}

INSTANTIATE_TEST_SUITE_P(Table, GateOnScreens, testing::Values(4 / 3.0f, 16 / 9.0f, 20 / 9.0f));

}  // namespace lumo
