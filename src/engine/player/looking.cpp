/*
 * Reads single pixels back from an app that draws, for tests of what a frame showed.
 */
#include "engine/player/looking.h"

#include "engine/draw/camera.h"
#include "engine/draw/surface.h"
#include "engine/window/display.h"

namespace lumo {

AppOptions WithDrawing(int width, int height) {
  AppOptions options = Player::Quiet();
  options.draws = true;
  options.width = width;
  options.height = height;
  return options;
}

Color SeenAt(Vec2 world) {
  // Without a display there is no picture to read, so a wrongly started app throws here.
  if (!Display::Get()) throw std::logic_error("the app doesn't draw: start it WithDrawing");
  const Vec2 pixel = Camera::Main()->WorldToScreen(world);
  Display::Get()->BeginFrame();
  return ReadBound(static_cast<int>(pixel.x), static_cast<int>(pixel.y), 1, 1).ColorAt(0, 0);
}

}  // namespace lumo
