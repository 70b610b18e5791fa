#pragma once

#include "engine/draw/render_texture.h"

namespace lumo {

// What a large texture holds now, read in strips, for all of it would take longer than a frame has. In a routine:
//
//   const ComingPixels photo(texture);
//   co_await photo;
//   Save(photo.Take());
class ComingPixels {
 public:
  explicit ComingPixels(const Ref<RenderTexture>& texture);  // which nothing may change or destroy meanwhile
  bool KeepWaiting() const;                                  // reads a strip whenever it is asked
  Pixels Take() const;

 private:
  struct State {
    Ref<RenderTexture> texture;
    std::vector<uint8_t> rgba;
    int rows = 0;
  };
  std::shared_ptr<State> state_;
};

}  // namespace lumo
