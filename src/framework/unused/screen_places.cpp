/*
 * Places objects by fractions of the screen. SafeAreaSides moves a panel's anchors towards the
 * safe area, while the other two components turn an anchor into world units through FromCentre and
 * add position. AutoPositionNotchUI first shifts its anchor according to the device's orientation.
 */
#include "framework/unused/screen_places.h"

#include <ctime>

namespace lumo {

REGISTER_TYPE(SafeAreaSides)
REGISTER_TYPE(SelfPositionableUI)
REGISTER_TYPE(AutoPositionNotchUI)

float Common::PPU() {
  Ref<Camera> camera = Camera::Main();
  if (_oldPpu == 0 && camera) _oldPpu = 2 * camera->halfHeight / static_cast<float>(Screen::Height());
  return _oldPpu;
}

double Common::TimeNow_Seconds() {
  double now = Time::Unix();
  std::time_t seconds = static_cast<std::time_t>(now);
  std::tm local{};
  localtime_r(&seconds, &local);
  // Adds the local offset from UTC in seconds, 7200 at two hours ahead.
  return now + static_cast<double>(local.tm_gmtoff);
}

Rect SafeAreaSides::WatchedArea() const {
  return ScreenUtils::GetScreenSafeRect({_includeLeft, _includeRight, _includeTop, _includeBottom});
}

void SafeAreaSides::Fit() {
  ScreenPart safe = SafePart();
  // Weight 0 keeps a side at the parent's edge and 1 puts it at the safe one: a safe top of 0.9 at
  // weight 0.5 gives 0.95.
  _safeAreaPanelRT->SetAnchors({Lerp(0.0f, safe.min.x, _effectWeightLeft), Lerp(0.0f, safe.min.y, _effectWeightBottom)},
                               {Lerp(1.0f, safe.max.x, _effectWeightRight), Lerp(1.0f, safe.max.y, _effectWeightTop)});
}

// On 1000 by 2000 pixels at 0.005 units each, the anchor {1, 0.5} gives {2.5, 0}.
static Vec2 FromCentre(Vec2 anchor, float unitsPerPixel) {
  return (anchor - Vec2{0.5f, 0.5f}) * ScreenUtils::RuntimeScreenSize() * unitsPerPixel;
}

float SelfPositionableUI::PPU() {
  Ref<Camera> camera = Camera::Main();
  return camera ? 2 * camera->halfHeight / static_cast<float>(Screen::Height()) : 0;
}

Vec2 SelfPositionableUI::Place() const { return FromCentre(anchor, PPU()) + position; }

void SelfPositionableUI::OnWake() { transform->SetPosition(Vec3(Place())); }

void SelfPositionableUI::ChangePosition(Vec2 p) {
  position = p;
  transform->SetLocalPosition(Vec3(Place()));
}

void AutoPositionNotchUI::ChangePosition(Vec2 p) {
  position = p;
  Refresh();
}

void AutoPositionNotchUI::Refresh() {
  ScreenPart safe = SafePart();
  Vec2 at = anchor;
  switch (Device::ScreenOrientation()) {
    case Orientation::Portrait:
      // Only anchors in the upper half give way: with a safe top of 0.95, 0.9 becomes 0.85.
      if (at.y > 0.5f) at.y -= 1 - safe.max.y;
      break;
    case Orientation::PortraitUpsideDown:
      if (at.y < 0.5f) at.y += safe.min.y;
      break;
    // The left half moves by the whole inset, the right half by its own inset times offsetEdge.x,
    // so 0 there leaves it in place.
    case Orientation::LandscapeLeft: at.x += at.x < 0.5f ? safe.min.x : -(1 - safe.max.x) * offsetEdge.x; break;
    case Orientation::LandscapeRight: at.x += at.x > 0.5f ? -(1 - safe.max.x) : safe.min.x * 0.2f * offsetEdge.x; break;
    case Orientation::Auto: return;
  }
  Vec2 place = FromCentre(at, Common::PPU()) + position;
  // A place that isn't finite is dropped, and the object stays where it was.
  if (std::isfinite(place.x) && std::isfinite(place.y)) transform->SetLocalPosition(Vec3(place));
}

}  // namespace lumo
