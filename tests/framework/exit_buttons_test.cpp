/*
 * Plays with three kinds of exit button in one loaded scene and counts how often each reports an
 * exit. The fixture loads the scene and runs two frames, then Watch hangs a counter on the button
 * under test. The tests tap, drag or hold with several fingers and compare the counter, the sounds
 * and the resting place of the moved part.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "framework/unused/buttons.h"

namespace lumo {

class ExitButtonsTest : public testing::Test {
 protected:
  ExitButtonsTest() {
    EXPECT_TRUE(player.LoadScene("ExitButtons"));
    player.Step(2);
  }
  template <class T>
  Ref<T> Watch() {
    Ref<T> button = FindFirst<T>();
    button->AddListener([this] { ++exits; });
    return button;
  }
  Player player;
  int exits = 0;
};

TEST_F(ExitButtonsTest, TheWrapperSharesItsEventWithTheButtonInside) {
  auto wrapper = Watch<ExitButtonAB>();
  auto tap = [&] {
    // Without this, the sound of the first tap would still count as heard after the second.
    player.sounds.clear();
    player.Tap(FindFirst<ButtonScale>());
  };
  tap();
  EXPECT_EQ(exits, 1);
  EXPECT_TRUE(player.Heard("fx_page16"));
  EXPECT_TRUE(FindObject("Confetti")) << "what the scene binds to the wrapper's event";

  wrapper->RemoveAllListeners();
  tap();
  EXPECT_EQ(exits, 1);
  EXPECT_TRUE(player.Heard("fx_page16")) << "what the scene binds stays";
}

TEST_F(ExitButtonsTest, TheKnobIsDraggedMostOfItsWay) {
  Watch<SwipeExitButton>();
  Ref<RectTransform> knob = FindObject("Knob")->Get<RectTransform>();
  struct Case {
    const char* name;
    float to;  // where the knob is let go; its track runs from -3 to 3
    // The track is 6 long, so 0.54 lies (0.54 + 3) / 6 = 59 % along it and 0.66 lies 61 %.
    int exits;
  } cases[] = {{"59 %", 0.54f, 0}, {"61 %", 0.66f, 1}, {"beyond the end in one go", 3.5f, 0}};
  for (auto& each : cases) {
    exits = 0;
    player.Press({-3, 0});
    player.MoveTo({-2, 0});
    player.MoveTo({-1.8f, 0});
    // The knob may not have followed the first moves in full, so the finger goes on from -1.8 by
    // just what the knob still lacks.
    player.MoveTo({-1.8f + each.to - knob->AnchoredPosition().x, 0});
    player.Release();
    EXPECT_EQ(exits, each.exits) << each.name;
    EXPECT_EQ(knob->AnchoredPosition(), Vec2(-3, 0)) << each.name;
    EXPECT_FALSE(FindObject("Hint")) << each.name;
  }
  player.Tap(knob);
  EXPECT_EQ(exits, 0);
  EXPECT_TRUE(FindObject("Hint")) << "tells what to do";
}

TEST_F(ExitButtonsTest, TheSliderFollowsTheFingerThatHoldsIt) {
  auto slider = Watch<ExitSystem>();
  Ref<SceneObject> handle = FindObject("Handle");
  Vec2 start{0.3f, -4}, nearlyThere{2.6f, -4}, end{3, -4};
  struct Case {
    const char* name;
    std::function<void()> act;
    int exits;
  } cases[] = {
      {"nobody showed it", [&] { player.Drag(start, end); }, 0},
      {"to its end", [&] { slider->Show(), player.Drag(start, end); }, 1},
      {"nearly", [&] { player.Drag(start, nearlyThere); }, 0},
      {"a second finger at the end", [&] { player.Press(start), player.Tap(end, 1), player.Release(); }, 0},
      {"a second finger stays at the start",
       [&] { player.Press({0, 4}, 1), player.Drag(start, end), player.Release(1); }, 1},
  };
  for (auto& each : cases) {
    exits = 0;
    each.act();
    player.Wait(0.1f);
    EXPECT_EQ(exits, each.exits) << each.name;
    EXPECT_EQ(handle->transform->LocalPosition(), Vec3()) << each.name;
  }
}

}  // namespace lumo
