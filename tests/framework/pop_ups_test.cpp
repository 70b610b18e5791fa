/*
 * Checks that popups and the loading screen end in the state that was asked for last, however the
 * calls overlap. Both tests run a table of small actions on one shared object, wait, and compare
 * what is visible, so each round has to leave the object hidden for the next.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

// Adds nothing to the base, so what the first test sees is the behaviour of PopUpBase.
class TestPopUp : public PopUpBase {
  FIELDS(PopUpBase)
};
REGISTER_TYPE(TestPopUp)

TEST(PopUps, EndAsTheyWereLastTold) {
  Player player;
  ASSERT_TRUE(player.LoadScene("PopUp"));
  Ref<TestPopUp> popUp = FindFirst<TestPopUp>();
  popUp->Init();
  int openings = 0;
  // Counts how often an opening reports its end. Showing at once reports nothing, an animated
  // opening reports once, even if it is closed halfway.
  popUp->CallBack_OnScaleEnds = [&] { ++openings; };
  auto show = [&](bool anim) { popUp->Show(anim); };
  auto hide = [&](bool anim) { popUp->Hide(anim); };
  struct Case {
    const char* name;
    std::function<void()> act;
    bool isOpen;
    // Counted from the start of the case, as the loop sets the counter to 0 first.
    int openings;
  } cases[] = {
      {"grows", [&] { show(true); }, true, 1},
      {"at once", [&] { show(false); }, true, 0},
      {"shrinks", [&] { show(false), hide(true); }, false, 0},
      {"reopened while it closes", [&] { show(false), hide(true), player.Step(2), show(true); }, true, 1},
      {"reopened at once while it closes", [&] { show(false), hide(true), player.Step(2), show(false); }, true, 0},
      {"told twice to close, then reopened", [&] { show(false), hide(true), hide(true), player.Step(), show(true); },
       true, 1},
      {"closed while it opens", [&] { show(true), player.Step(5), hide(true); }, false, 1},
      {"a game ends while it closes", [&] { show(false), hide(true), Tween::KillAll(); }, false, 0},
      {"a game ends while it opens", [&] { show(true), player.Step(2), Tween::KillAll(); }, true, 0},
      {"by its button", [&] { show(false), popUp->Trigger_ButtonClick_Close(); }, false, 0},
  };
  Ref<SceneObject> back = FindObject("Back", true), content = FindObject("Content", true);
  for (auto& each : cases) {
    openings = 0;
    each.act();
    // Half a second is enough for the animations of each case to end. After KillAll nothing is
    // left to animate, so the popup must have reached its final state without it.
    player.Wait(0.5f);
    EXPECT_EQ(popUp->object->IsActiveInHierarchy(), each.isOpen) << each.name;
    EXPECT_EQ(back->IsActiveInHierarchy(), each.isOpen) << each.name;
    EXPECT_EQ(openings, each.openings) << each.name;
    if (!each.isOpen) continue;
    // An interrupted animation must not leave a half-faded back or a half-grown content behind.
    EXPECT_FLOAT_EQ(back->Get<SpriteRenderer>()->Alpha(), 0.6f) << each.name;
    EXPECT_FLOAT_EQ(content->transform->LocalScale().x, 1.5f) << each.name;
    hide(false);
  }
}

TEST(LoadingScreen, StaysAsLongAsAsked) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  struct Case {
    const char* name;
    std::function<void()> act;
    float hides;  // seconds after that; 0 never
  } cases[] = {
      {"hidden before it was ever shown", [] { Loader::Hide(); }, -1},
      {"until it is told", [] { Loader::Show("TEXT_LOADING"); }, 0},
      {"for a while", [] { Loader::Show("TEXT_LOADING", 2); }, 2},
      {"the first time that was asked for counts",
       [&] {
         // Asked for 3 s, and 1 s is gone when the second call comes without a time, so 2 s
         // remain.
         Loader::Show("TEXT_LOADING", 3);
         player.Wait(1);
         Loader::Show("TEXT_LOADING");
       },
       2},
      {"unless there is a new message",
       [&] {
         Loader::Show("TEXT_LOADING", 2);
         player.Wait(1);
         // The new message calls off the hiding that was due 1 s later.
         Loader::SetMessage("TEXT_LOADING");
       },
       0},
      {"a colour alone", [] { Loader::Show(LoaderData::OnlyColor(Color::White, 2)); }, 2},
  };
  // The loader itself is found in either state; its label is found only while it is shown.
  auto isShown = [] { return FindFirst<Loader>()->GetInChildren<Label>() != nullptr; };
  for (auto& each : cases) {
    each.act();
    EXPECT_EQ(isShown(), each.hides >= 0) << each.name;
    // For 2 s this looks at 1.9 and at 2.1. Without a time it waits 5 s, longer than any time in
    // the table.
    player.Wait(each.hides > 0 ? each.hides - 0.1f : 5);
    EXPECT_EQ(isShown(), each.hides >= 0) << each.name;
    player.Wait(0.2f);
    EXPECT_EQ(isShown(), each.hides == 0) << each.name;
    Loader::Hide();
  }
}

}  // namespace lumo
