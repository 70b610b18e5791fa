#pragma once

#include "engine/core/math.h"

// Games are made for screens from 4:3 to 20:9, upright while a portrait orientation is forced. In a window of another
// shape the picture lies in the middle, between bars; `Screen` is the picture alone. Both in whole pixels.
namespace lumo {

Vec2 WindowSize();
Rect PictureInWindow();  // from the lower left

}  // namespace lumo
