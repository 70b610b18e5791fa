#include <gtest/gtest.h>

#include "engine/player/player.h"
#include "framework/ui/safe_area.h"

namespace lumo {

template <class T>
static Ref<T> MakeFitter(const Ref<RectTransform>& panel, float weight) {
  Ref<SceneObject> holder = SceneObject::Create("Fitter");
  holder->SetActive(false);
  Ref<T> fitter = holder->Add<T>();
  fitter->effectWeight = weight;
  fitter->SetSafeAreaPlane(panel);
  holder->SetActive(true);
  return fitter;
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
    Vec2 min = rect->AnchorMin() * Vec2{2000, 1000}, max = rect->AnchorMax() * Vec2{2000, 1000};
    return Rect{std::round(min.x), std::round(min.y), std::round(max.x - min.x), std::round(max.y - min.y)};
  };
  for (auto& [orientation, weight, free, strip] :
       {Case{Orientation::LandscapeLeft, 1, {100, 0, 1900, 1000}, {0, 0, 100, 1000}},
        Case{Orientation::LandscapeRight, 0.5f, {0, 0, 1970, 1000}, {1970, 0, 30, 1000}},
        Case{Orientation::Portrait, 0.5f, {0, 0, 2000, 940}, {0, 940, 2000, 60}},
        Case{Orientation::PortraitUpsideDown, 1, {0, 40, 2000, 960}, {0, 0, 2000, 40}},
        Case{Orientation::LandscapeLeft, 0, {0, 0, 2000, 1000}, {0, 0, 0, 1000}}}) {
    area->effectWeight = notch->effectWeight = weight;
    Device::SetScreenOrientation(orientation);
    player.Step();
    EXPECT_EQ(inPixels(panel), free) << EnumName(orientation);
    EXPECT_EQ(inPixels(cover), strip) << EnumName(orientation);
  }
}

TEST(SafeArea, ThingsOfTheWorldStandInItsCorners) {
  Player player;
  Screen::SetSize(2000, 1000);
  player.LoadScene("TestMain");
  player.LoadScene("Corners");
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
  NotchPopup::Hide();
  EXPECT_FALSE(FindFirst<NotchPopup>(true));
  NotchPopup::Show();
  EXPECT_NEAR(FindObject("Cover")->Get<Image>()->WorldBounds().width, 100 * unit, 0.01f);
  NotchPopup::Hide();
  EXPECT_FALSE(FindObject("Cover"));
}

}  // namespace lumo
