#include "engine/draw/picture_spotter.h"

#include "engine/text/label.h"

namespace lumo {

PictureSpotter::PictureSpotter(float pixelsPerUnitSeen, Spot spot) : spot_(std::move(spot)) {
  pixelsPerUnit = pixelsPerUnitSeen;
}

void PictureSpotter::Look(Renderer& renderer) {
  if (dynamic_cast<Label*>(&renderer)) return;  // of which no letter is in a file
  try {
    renderer.Draw(*this);
  } catch (const std::exception&) {  // the frame that shows it tells what is wrong
  }
}

void PictureSpotter::Triangles(const Texture* texture, const Vertex* vertices, size_t, const uint16_t* indices,
                               size_t indexCount) {
  if (texture) spot_(*texture, IsSeenSmall(*texture, vertices, {indices, indexCount}, pixelsPerUnit));
}

}  // namespace lumo
