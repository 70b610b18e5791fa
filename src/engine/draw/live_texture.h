#pragma once

#include "engine/draw/sprite.h"

namespace lumo {

// A texture whose pixels change all the time, as a film's do: it shares no page and has no smaller versions. Only while
// the app draws.
std::unique_ptr<Texture> MakeLiveTexture(int width, int height);
// Four bytes a pixel, premultiplied, top row first; rows begin `rowPixels` apart.
void ReplacePixels(Texture& live, const uint8_t* rgba, int rowPixels);

}  // namespace lumo
