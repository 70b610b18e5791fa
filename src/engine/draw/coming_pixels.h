#pragma once

#include "engine/draw/render_texture.h"
#include "engine/time/worker_result.h"

namespace lumo {

// What a large texture holds now. A worker reads it, for that takes longer than a frame has. In a routine:
//
//   const ComingPixels photo(texture);
//   co_await photo;
//   Save(photo.Take());
class ComingPixels {
 public:
  explicit ComingPixels(const Ref<RenderTexture>& texture);  // which nothing may change or destroy meanwhile
  bool KeepWaiting() const { return read_.KeepWaiting(); }
  Pixels Take() const;

 private:
  Ref<RenderTexture> texture_;
  WorkerResult<Pixels> read_;
};

}  // namespace lumo
