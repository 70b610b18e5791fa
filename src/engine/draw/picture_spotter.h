#pragma once

#include <functional>

#include "engine/draw/draw_list.h"

namespace lumo {

class Texture;

// Takes what renderers draw, and only looks at the pictures.
class PictureSpotter : public DrawList {
 public:
  using Spot = std::function<void(const Texture&, bool isSeenSmall)>;
  PictureSpotter(float pixelsPerUnitSeen, Spot spot);
  void Look(Renderer& renderer);
  void Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                 size_t indexCount) override;

 private:
  Spot spot_;
};

}  // namespace lumo
