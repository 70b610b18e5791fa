/*
 * Presses, slides and releases simulated fingers on the buttons of a scene and checks their clicks
 * and their size. Button finds a component by the name of its object and lets it count into
 * clicks, which the tables of cases reset before each row. A row acts, waits until the animation
 * is over and then compares, so a button left pressed or enlarged by one row would spoil the next.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/buttons/button_scale.h"

namespace lumo {

class ButtonsTest : public testing::Test {
 protected:
  ButtonsTest() {
    // EXPECT and not ASSERT, because GoogleTest's ASSERT macros return from the function and can't
    // be used in a constructor.
    EXPECT_TRUE(player.LoadScene("Buttons"));
    player.Step(2);
  }
  template <class T>
  Ref<T> Button(const char* name) {
    Ref<T> button = FindObject(name)->Get<T>();
    button->onClick.Set([this] { ++clicks; });
    return button;
  }
  Player player;
  int clicks = 0;
};

TEST_F(ButtonsTest, OfTheInterfaceGrowWhileHeldAndComeBack) {
  auto button = Button<ButtonScale>("Play");
  Vec2 on{-6, 4}, away{0, 6};
  struct Case {
    const char* name;
    std::function<void()> act;
    // The button rests at 0.8 and grows by a fifth while held: 0.8 * 1.2 = 0.96. Whatever breaks
    // off the press brings it back to 0.8 before the finger is lifted.
    float scale;  // right after
    int clicks;   // once all is over
  } cases[] = {
      {"held and let go", [] {}, 0.96f, 1},
      {"slid off", [&] { player.MoveTo(away), player.Wait(0.2f); }, 0.8f, 0},
      {"the app is left", [] { App::SetPaused(true), App::SetPaused(false); }, 0.8f, 0},
      {"hidden and shown", [&] { button->SetActive(false), button->SetActive(true), player.MoveTo(away); }, 0.8f, 0},
      {"switched off before", [] {}, 0.8f, 0},
  };
  for (auto& each : cases) {
    clicks = 0;
    // The std::string makes this compare the text, not two pointers.
    button->buttonEnabled = each.name != std::string("switched off before");
    player.Press(on);
    player.Wait(0.2f);
    each.act();
    EXPECT_FLOAT_EQ(button->transform->LocalScale().x, each.scale) << each.name;
    player.Release();
    player.Wait(0.5f);
    EXPECT_FLOAT_EQ(button->transform->LocalScale().x, 0.8f) << each.name;
    EXPECT_EQ(clicks, each.clicks) << each.name;
  }
  int confirmed = 0;
  // Relies on the last row, which pressed the button while it was off. The callback is given time
  // to run before confirmed is checked.
  EXPECT_TRUE(button->IsPointClick([&] { ++confirmed; })) << "it was pressed, though it is off";
  EXPECT_FALSE(button->IsPointClick({})) << "once for each press";
  player.Wait(0.2f);
  EXPECT_EQ(confirmed, 1);
}

TEST_F(ButtonsTest, AmongThePicturesFollowTheFingerThatPressed) {
  auto flower = Button<ButtonPhysics>("Flower");
  Vec2 on{-0.5f, 0}, away{-4, -4};
  struct Case {
    const char* name;
    std::function<void()> act;
    int clicks;
  } cases[] = {
      {"tapped", [&] { player.Tap(on); }, 1},
      {"slid off", [&] { player.Press(on), player.MoveTo(away), player.Release(); }, 0},
      {"slid onto it", [&] { player.Press(away), player.MoveTo(on), player.Release(); }, 0},
      {"a second finger taps", [&] { player.Press(on), player.Tap(on, 1), player.MoveTo(away), player.Release(); }, 0},
      {"a thumb rests on it", [&] { player.Press(on, 1), player.Wait(2), player.Tap(on), player.Release(1); }, 1},
      {"the call comes in", [&] { player.Press(on), Input::Cancel(0), player.Step(2); }, 0},
      {"tapped by another finger afterwards", [&] { player.Tap(on, 1); }, 1},
      {"below a panel", [&] { player.Tap(Vec2{0.8f, 0}); }, 0},
      {"switched off", [&] { flower->SetButtonEnabled(false), player.Tap(on), flower->SetButtonEnabled(true); }, 0},
  };
  // The order of the rows matters: after the cancelled touch of finger 0, a tap of finger 1 has to
  // work, so the button must not go on waiting for the first finger.
  for (auto& each : cases) {
    clicks = 0;
    each.act();
    player.Wait(0.3f);
    EXPECT_EQ(clicks, each.clicks) << each.name;
    EXPECT_FLOAT_EQ(flower->transform->LocalScale().x, 0.5f) << each.name;
  }
}

TEST_F(ButtonsTest, ALeafCoversTheLid) {
  auto lid = Button<ButtonPhysicsUI>("Lid");
  // At 6.8 the leaf lies over the lid and takes the tap; at 5.8 the lid is free.
  player.Tap(Vec2{6.8f, 0});
  EXPECT_EQ(clicks, 0);
  player.Tap(Vec2{5.8f, 0});
  EXPECT_EQ(clicks, 1);
  lid->SetButtonEnabled(false);
  player.Tap(Vec2{5.8f, 0});
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(Query::At({5.8f, 0})) << "it goes on covering what lies below";
}

}  // namespace lumo
