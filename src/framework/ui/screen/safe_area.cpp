#include "framework/ui/screen/safe_area.h"

namespace lumo {

REGISTER_TYPE(SafeArea)
REGISTER_TYPE(SafeAreaNotch)
REGISTER_TYPE(NotchPopup)
REGISTER_TYPE(SafeAreaWorld)
REGISTER_TYPE(RecalculateLayout)

ScreenPart SafePart(Rect safe, Vec2 size) {
  return {{safe.x / size.x, safe.y / size.y}, {safe.Max().x / size.x, safe.Max().y / size.y}};
}

// What the notch's strip leaves, and the strip itself.
struct SplitScreen {
  ScreenPart free, notch;
};

static std::optional<SplitScreen> SplitAtNotch(float weight) {
  ScreenPart safe = SafePart();
  SplitScreen split;
  switch (Device::ScreenOrientation()) {
    case Orientation::Portrait: split.free.max.y = split.notch.min.y = safe.max.y; break;
    case Orientation::PortraitUpsideDown: split.free.min.y = split.notch.max.y = safe.min.y; break;
    case Orientation::LandscapeLeft: split.free.min.x = split.notch.max.x = Lerp(0.0f, safe.min.x, weight); break;
    case Orientation::LandscapeRight: split.free.max.x = split.notch.min.x = Lerp(1.0f, safe.max.x, weight); break;
    case Orientation::Auto: return std::nullopt;
  }
  return split;
}

void ScreenFitter::Refresh(bool forceRecalculation) {
  Rect area = WatchedArea();
  Orientation orientation = Device::ScreenOrientation();
  if (!forceRecalculation && area == _lastSafeArea && orientation == _lastScreenOrientation) return;
  _lastSafeArea = area;
  _lastScreenOrientation = orientation;
  Fit();
}

void ScreenFitter::DefaultSafeArea(RectTransform& rectTransform, Rect safeRect, Vec2 screenSize) {
  ScreenPart safe = SafePart(safeRect, screenSize);
  rectTransform.SetAnchors(safe.min, safe.max);
}

void SafeArea::Fit() {
  if (auto split = SplitAtNotch(effectWeight)) _safeAreaPanel->SetAnchors(split->free.min, split->free.max);
}

void SafeAreaNotch::OnWake() {
  Refresh();
  _safeAreaPanel->SetActive(true);
}

void SafeAreaNotch::Fit() {
  if (auto split = SplitAtNotch(effectWeight)) _safeAreaPanel->SetAnchors(split->notch.min, split->notch.max);
}

void NotchPopup::Show() {
  if (!_Instance) _Instance = Copy(FindTemplate("NotchPopup"))->Get<NotchPopup>();
}

void NotchPopup::Hide() {
  if (_Instance) Destroy(Ref<SceneObject>(_Instance->object));
}

void SafeAreaWorld::OnEnable() {
  if (_refreshOnEnable) Refresh(true);
}

void SafeAreaWorld::Fit() {
  if (Camera::Main()) transform->SetPosition(Vec3(GetPosition()));
}

Vec2 SafeAreaWorld::GetPosition() const {
  Rect screen = ScreenUtils::GetScreenRect();
  Rect area = _ignoreSafeArea ? screen : Screen::SafeArea();
  if (_ignoreLeftArea) area.x = 0;
  if (_ignoreBottomArea) area.y = 0;
  if (_ignoreRightArea) area.width = screen.width;
  if (_ignoreTopArea) area.height = screen.height;
  Vec2 end{std::min(area.Max().x, screen.width), std::min(area.Max().y, screen.height)};
  Vec2 point{Lerp(area.x, end.x, _anchor.x), Lerp(area.y, end.y, _anchor.y)};
  return Vec2(Camera::Main()->ScreenToWorld(point)) + _offest;
}

}  // namespace lumo
