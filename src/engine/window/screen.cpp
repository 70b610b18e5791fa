#include "engine/window/screen.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <optional>

#include "engine/core/per_run.h"
#include "engine/device/device.h"
#include "engine/window/display.h"
#include "engine/window/window.h"

namespace lumo {

static int width = 1280, height = 720;  // of the window
static PerRun<std::optional<Rect>> safeArea;
static PerRun<std::optional<float>> keptAspect;

static constexpr float kSquarest = 4.0f / 3, kLongest = 20.0f / 9;

static bool IsUpright() {
  Orientation orientation = Device::ScreenOrientation();
  return orientation == Orientation::Portrait || orientation == Orientation::PortraitUpsideDown;
}

static int AtMost(int side, int otherSide, float ratio) {
  return std::min(side, static_cast<int>(std::ceil(static_cast<float>(otherSide) * ratio - 0.01f)));
}

int Screen::Width() { return AtMost(width, height, keptAspect.value_or(IsUpright() ? 1 / kSquarest : kLongest)); }
int Screen::Height() { return AtMost(height, width, 1 / keptAspect.value_or(IsUpright() ? 1 / kLongest : kSquarest)); }
void KeepPictureShape(bool keeps) {
  keptAspect = keeps && !IsUpright() ? std::optional(Screen::Aspect()) : std::nullopt;
}

Vec2 WindowSize() { return {static_cast<float>(width), static_cast<float>(height)}; }

Rect PictureInWindow() {
  const Vec2 size = Screen::Size(), bars = (WindowSize() - size) / 2;
  return {std::floor(bars.x), std::floor(bars.y), size.x, size.y};
}

Rect Screen::SafeArea() { return safeArea.value_or(Rect{0, 0, Size().x, Size().y}); }
void Screen::SetSafeArea(const Rect& area) { safeArea = area; }

// As on a phone of 6 inches, or a tablet of 10, where the picture is too square for a phone. LUMO_INCHES tells
// otherwise.
float Screen::DotsPerInch() {
  constexpr float kLongestTablet = 1.65f;  // length to breadth; many have 16:10
  const float ratio = Size().x / Size().y;
  const float usual = std::max(ratio, 1 / ratio) < kLongestTablet ? 10 : 6;
  const char* told = std::getenv("LUMO_INCHES");
  const float inches = told ? std::strtof(told, nullptr) : 0;
  return Size().Length() / (inches > 0 ? inches : usual);
}

// Back to the very size that it had, unless somebody has changed it meanwhile. One that was upright anyway stays so.
void TurnWindow(bool upright) {
  static PerRun<std::optional<Vec2>> before, turned;
  const Display* display = Display::Get();
  const std::optional<Vec2> lying = before;
  before = std::nullopt;
  if (!display || upright == (height > width) || (!upright && !lying)) return;
  const std::optional<Vec2> size = !upright && turned == WindowSize() ? lying : display->SizeWhenTurned();
  if (!size) return;
  if (upright) before = WindowSize();
  Screen::SetSize(static_cast<int>(size->x), static_cast<int>(size->y));
  turned = WindowSize();
}

void Screen::SetSize(int newWidth, int newHeight) {
  if (newWidth < 1 || newHeight < 1 || (width == newWidth && height == newHeight)) return;
  width = newWidth;
  height = newHeight;
  safeArea.reset();
  if (Display* display = Display::Get()) display->Resize(width, height);
}

}  // namespace lumo
