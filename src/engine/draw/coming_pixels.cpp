#include "engine/draw/coming_pixels.h"

namespace lumo {

static constexpr int kPixelsOfStrip = 1 << 19;

ComingPixels::ComingPixels(const Ref<RenderTexture>& texture) : state_(std::make_shared<State>()) {
  state_->texture = texture;
}

bool ComingPixels::KeepWaiting() const {
  auto& [texture, rgba, rows] = *state_;
  if (rows == texture->height) return false;
  const int count = std::min(texture->height - rows, std::max(1, kPixelsOfStrip / texture->width));
  const Pixels strip = texture->Read(0, rows, texture->width, count);
  for (int y = 0; y < count; ++y) rgba.insert(rgba.end(), strip.At(0, y), strip.At(0, y) + 4 * strip.width);
  rows += count;
  return rows < texture->height;
}

Pixels ComingPixels::Take() const {
  return Pixels::From(state_->texture->width, state_->texture->height, std::move(state_->rgba));
}

}  // namespace lumo
