#pragma once

#include <cstdint>
#include <memory>

namespace lumo {

struct FilmPicture {
  double time = 0;  // from when it is shown
  int width = 0, height = 0, rowPixels = 0;
  float aspect = 1;                 // a film's pixels need not be square
  std::unique_ptr<uint8_t[]> rgba;  // none while the app doesn't draw
};

}  // namespace lumo
