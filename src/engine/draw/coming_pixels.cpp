/*
 * Copies a render texture into memory one strip of rows per call, with the progress in a state
 * that copies of the object share.
 */
#include "engine/draw/coming_pixels.h"

namespace lumo {

static constexpr int kPixelsOfStrip = 1 << 18;

ComingPixels::ComingPixels(const Ref<RenderTexture>& texture) : state_(std::make_shared<State>()) {
  state_->texture = texture;
  state_->rgba.reserve(static_cast<size_t>(texture->width) * static_cast<size_t>(texture->height) * 4);
}

bool ComingPixels::KeepWaiting() const {
  auto& [texture, rgba, rows] = *state_;
  if (rows == texture->height) return false;
  // A texture 1024 wide gives 256 rows a strip; one wider than a whole strip still gives one row,
  // so reading always advances.
  const int count = std::min(texture->height - rows, std::max(1, kPixelsOfStrip / texture->width));
  texture->Read(0, rows, texture->width, count).AppendTo(rgba);
  rows += count;
  return rows < texture->height;
}

// Moves the pixels out, so call it once, after KeepWaiting has returned false.
Pixels ComingPixels::Take() const {
  return Pixels::From(state_->texture->width, state_->texture->height, std::move(state_->rgba));
}

}  // namespace lumo
