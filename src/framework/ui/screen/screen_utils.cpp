#include "framework/ui/screen/screen_utils.h"

namespace lumo {

REGISTER_TYPE(ScrollRectFast)
REGISTER_TYPE(UIProgressSlider)

static Rect ChosenArea(SafeSides sides) {
  Rect safe = Screen::SafeArea(), screen = ScreenUtils::GetScreenRect();
  float left = sides.left ? safe.x : 0, bottom = sides.bottom ? safe.y : 0;
  float right = sides.right ? safe.x + safe.width : screen.width;
  float top = sides.top ? safe.y + safe.height : screen.height;
  return {left, bottom, right - left, top - bottom};
}

Rect ScreenUtils::GetScreenSafeRect(SafeSides sides) {
  return Rect::Around(GetScreenRect().Center(), ChosenArea(sides).Size());
}

WorldBox ScreenUtils::GetScreenBounds(SafeSides sides, const Ref<Camera>& camera) {
  if (!camera) return {};
  Rect area = ChosenArea(sides);
  return {camera->ScreenToWorld(area.Center()), camera->ScreenToWorld(GetScreenRect().Center() + area.Size() / 2)};
}

float ScreenUtils::LeftCutOff() {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->ScreenToWorld(Screen::SafeArea().Min()).x - camera->ScreenToWorld({}).x : 0;
}

void UIProgressSlider::UpdateProgress(float value) {
  _progressFill->SetSize({Clamp01(value) * _progressFillArea->Size().x, _progressFill->Size().y});
}

}  // namespace lumo
