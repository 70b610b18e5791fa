#pragma once

#include <string>

#include "engine/core/math.h"
#include "engine/core/object.h"

// Games are made for screens from 4:3 to 20:9, upright while a portrait orientation is forced. In a window of another
// shape the picture lies in the middle, between bars; `Screen` is the picture alone. Both in whole pixels.
namespace lumo {

class RenderTexture;

Vec2 WindowSize();
Rect PictureInWindow();             // from the lower left
void KeepPictureShape(bool keeps);  // whatever shape the window gets; not an upright one

// A picture of the window's size, whose sides are seen beside a narrower game in place of bars; none: bars again.
void ShowBeside(const Ref<RenderTexture>& scenery);

struct Pixels;

// Before the app starts. A desktop groups windows by it and finds their menu entry: "com.example.app".
void SetWindowId(const std::string& id);
void TurnWindow(bool upright);  // a desktop's; on a phone the hand does it
void RaiseWindow();             // somebody opened the app again, from elsewhere
void AwaitWindow();             // a moment, or until something happens to it
void DressWindow(const std::string& title, const Pixels& icon);

}  // namespace lumo
