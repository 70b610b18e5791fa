/*
 * Keeps the size and safe area of the screen in two statics and passes a new size on to the
 * display, if there is one.
 */
#include <optional>

#include "engine/draw/camera.h"
#include "engine/draw/display.h"

namespace lumo {

static int width = 1280, height = 720;
static std::optional<Rect> safeArea;

int Screen::Width() { return width; }
int Screen::Height() { return height; }

Rect Screen::SafeArea() { return safeArea.value_or(Rect{0, 0, Size().x, Size().y}); }
void Screen::SetSafeArea(const Rect& area) { safeArea = area; }

// As on a phone of 6 inches.
float Screen::DotsPerInch() {
  constexpr float kDiagonal = 6;
  return Size().Length() / kDiagonal;
}

void Screen::SetSize(int newWidth, int newHeight) {
  if (newWidth < 1 || newHeight < 1 || (width == newWidth && height == newHeight)) return;
  width = newWidth;
  height = newHeight;
  // The old area belongs to the old size, so SetSafeArea has to follow SetSize; until then the
  // whole screen counts.
  safeArea.reset();
  if (Display* display = Display::Get()) display->Resize(width, height);
}

}  // namespace lumo
