/*
 * Checks that panels, buttons and objects of the world keep clear of the notch. The tests set a
 * screen size, a safe area and an orientation, let the components react, and compare the result in
 * pixels or as anchors, which are fractions of the screen. Most use the same margins of 100 pixels
 * on the left, 60 on the right, 40 at the bottom and 60 at the top, all different, so that a
 * mixed-up side shows in the numbers.
 */
#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/screen/safe_area.h"
#include "framework/unused/screen_places.h"
#include "moody_server.h"

namespace lumo {

template <class T>
static Ref<T> MakeFitter(const Ref<RectTransform>& panel, float weight) {
  Ref<SceneObject> holder = SceneObject::Create("Fitter");
  // Kept inactive until weight and panel are set, so the component doesn't start without them.
  holder->SetActive(false);
  Ref<T> fitter = holder->Add<T>();
  fitter->effectWeight = weight;
  fitter->SetSafeAreaPlane(panel);
  holder->SetActive(true);
  return fitter;
}

static void HoldPhone(Orientation orientation) {
  bool isUpright = orientation == Orientation::Portrait || orientation == Orientation::PortraitUpsideDown;
  Device::SetScreenOrientation(orientation);
  Screen::SetSize(isUpright ? 500 : 2000, 1000);
  // The margins stay the same in both shapes: 2000 wide leaves 1840, 500 wide leaves 340. The
  // width is taken from the screen, so the size must be set first.
  Screen::SetSafeArea({100, 40, Screen::Size().x - 160, 900});
}

TEST(SafeArea, LeavesTheNotchFreeWhereverItIs) {
  struct Case {
    Orientation orientation;
    float weight;
    Rect free, notch;  // in pixels
  };
  Player player;
  Screen::SetSize(2000, 1000);
  Screen::SetSafeArea({100, 40, 1840, 900});
  Device::SetScreenOrientation(Orientation::Auto);
  Ref<RectTransform> panel = CreateUi("Panel", nullptr), cover = CreateUi("Cover", nullptr);
  auto area = MakeFitter<SafeArea>(panel, 1);
  auto notch = MakeFitter<SafeAreaNotch>(cover, 1);
  auto inPixels = [](const Ref<RectTransform>& rect) {
    Vec2 min = rect->AnchorMin() * Screen::Size(), max = rect->AnchorMax() * Screen::Size();
    // Rounded, because anchors are fractions and the rectangles are compared exactly.
    return Rect{std::round(min.x), std::round(min.y), std::round(max.x - min.x), std::round(max.y - min.y)};
  };
  // Only the side with the notch gives way. Sideways the weight scales the margin: on the right 60
  // * 0.5 = 30 leaves 1970. Upright it doesn't: with 0.5 the whole 60 at the top stay free.
  for (auto& [orientation, weight, free, strip] :
       {Case{Orientation::LandscapeLeft, 1, {100, 0, 1900, 1000}, {0, 0, 100, 1000}},
        Case{Orientation::LandscapeRight, 0.5f, {0, 0, 1970, 1000}, {1970, 0, 30, 1000}},
        Case{Orientation::Portrait, 0.5f, {0, 0, 500, 940}, {0, 940, 500, 60}},
        Case{Orientation::PortraitUpsideDown, 1, {0, 40, 500, 960}, {0, 0, 500, 40}},
        Case{Orientation::LandscapeLeft, 0, {0, 0, 2000, 1000}, {0, 0, 0, 1000}}}) {
    area->effectWeight = notch->effectWeight = weight;
    HoldPhone(orientation);
    player.Step();
    EXPECT_EQ(inPixels(panel), free) << EnumName(orientation);
    EXPECT_EQ(inPixels(cover), strip) << EnumName(orientation);
  }
}

TEST(SafeArea, EachSideCountsAsMuchAsItShould) {
  Player player;
  Screen::SetSize(2000, 1000);
  Screen::SetSafeArea({100, 40, 1840, 900});
  Ref<RectTransform> panel = CreateUi("Panel", nullptr);
  auto sides = SceneObject::Create("Sides")->Add<SafeAreaSides>();
  sides->SetSafeAreaPlane(panel);
  Set(sides, R"({"_effectWeightRight": 0.5, "_effectWeightBottom": 0, "_includeLeft": true})");
  sides->Refresh(true);
  // Left 100 / 2000 = 0.05 and bottom 0 by its weight. Right keeps half of 60, so 1970 / 2000 =
  // 0.985, and the top is at 940 / 1000 = 0.94.
  EXPECT_NEAR(Distance(panel->AnchorMin(), {0.05f, 0}), 0, 1e-4f);
  EXPECT_NEAR(Distance(panel->AnchorMax(), {0.985f, 0.94f}), 0, 1e-4f);
  Screen::SetSafeArea({200, 40, 1740, 900});
  // No Refresh this time: the component must notice the new area by itself.
  player.Step();
  EXPECT_NEAR(panel->AnchorMin().x, 0.1f, 1e-4f);
}

TEST(SafeArea, ButtonsGiveWayToTheNotch) {
  struct Case {
    Orientation orientation;
    Vec2 anchor, shift;  // in pixels
  };
  Player player;
  Screen::SetSize(2000, 1000);
  player.LoadScene("TestMain");
  Screen::SetSafeArea({100, 40, 1840, 900});
  auto button = SceneObject::Create("Button")->Add<AutoPositionNotchUI>();
  button->offsetEdge = {0.5f, 0};
  for (auto& [orientation, anchor, shift] :
       {Case{Orientation::Portrait, {0, 1}, {0, -60}}, Case{Orientation::Portrait, {0, 0}, {0, 0}},
        Case{Orientation::PortraitUpsideDown, {1, 0}, {0, 40}}, Case{Orientation::PortraitUpsideDown, {1, 1}, {0, 0}},
        Case{Orientation::LandscapeLeft, {0, 1}, {100, 0}}, Case{Orientation::LandscapeLeft, {1, 1}, {-30, 0}},
        Case{Orientation::LandscapeRight, {1, 0}, {-60, 0}}, Case{Orientation::LandscapeRight, {0, 0}, {10, 0}}}) {
    HoldPhone(orientation);
    button->anchor = anchor;
    // The position passed in is the button's offset from its corner, and it is taken off again
    // below.
    button->ChangePosition({1, -1});
    // 1000 pixels are 15.36 units high. In Portrait, the anchor {0, 1} of a 500 by 1000 screen is
    // at (-250, 500) from the middle, and the shift of -60 puts the button at (-250, 440).
    Vec2 pixels = (Vec2(button->Position()) - Vec2{1, -1}) * (1000 / 15.36f);
    EXPECT_NEAR(Distance(pixels, (anchor - Vec2{0.5f, 0.5f}) * Screen::Size() + shift), 0, 0.1f)
        << EnumName(orientation) << " " << anchor.x << " " << anchor.y;
  }
}

TEST(SafeArea, ThingsOfTheWorldStandInItsCorners) {
  Player player;
  Screen::SetSize(2000, 1000);
  player.LoadScene("TestMain");
  player.LoadScene("Corners");
  // Free on the right and at the bottom, with 100 pixels lost on the left and 50 at the top. From
  // the middle, the safe corner is thus at 100 - 1000 = -900 and 950 - 500 = 450.
  Screen::SetSafeArea({100, 0, 1900, 950});
  player.Step();
  float unit = 15.36f / 1000;  // a pixel
  struct Case {
    const char* name;
    Vec2 pixels;  // from the middle
  };
  for (auto& [name, pixels] : {Case{"Safe", {-900, 450}}, Case{"TopOfTheScreen", {-900, 500}},
                               Case{"Screen", {1000, -500}}, Case{"Ui", {-900, 500}}}) {
    EXPECT_NEAR(FindObject(name)->transform->Position().x, pixels.x * unit, 0.01f) << name;
    EXPECT_NEAR(FindObject(name)->transform->Position().y, pixels.y * unit, 0.01f) << name;
  }
  // Hiding what was never shown must not create it.
  NotchPopup::Hide();
  EXPECT_FALSE(FindFirst<NotchPopup>(true));
  NotchPopup::Show();
  EXPECT_NEAR(FindObject("Cover")->Get<Image>()->WorldBounds().width, 100 * unit, 0.01f);
  NotchPopup::Hide();
  EXPECT_FALSE(FindObject("Cover"));
  // Shown once more so that there is a cover for the change of scene to remove.
  NotchPopup::Show();
  SceneOperation load = Scenes::LoadAlone("TestMain");
  player.WaitUntil([&] { return load.IsDone(); });
  EXPECT_FALSE(FindObject("Cover")) << "it belongs to the scene that is gone";
}

TEST(SafeArea, APanelCanBeAnchoredToAnyPartOfAScreen) {
  Player player;
  Ref<RectTransform> panel = CreateUi("Panel", nullptr);
  // The screen size is passed in, so the real one plays no part. 500 / 2000 and 1500 / 2000 give
  // 0.25 and 0.75, 125 / 1000 and 875 / 1000 give 0.125 and 0.875; floats hold these exactly, so
  // they can be compared without a tolerance.
  SafeArea::DefaultSafeArea(*panel, {500, 125, 1000, 750}, {2000, 1000});
  EXPECT_EQ(panel->AnchorMin(), Vec2(0.25f, 0.125f));
  EXPECT_EQ(panel->AnchorMax(), Vec2(0.75f, 0.875f));
}

}  // namespace lumo
