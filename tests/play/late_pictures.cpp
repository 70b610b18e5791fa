#include "late_pictures.h"

#include "engine/draw/picture_spotter.h"
#include "engine/draw/scene_order.h"
#include "engine/engine.h"

namespace lumo {

std::string FindLatePicture() {
  constexpr int kLarge = 800 * 800;  // pixels; a smaller one is read from its half in two milliseconds
  WantShownPictures();
  const Ref<Camera> camera = Camera::Main();
  static int lastView = 0;
  const int view = Scenes::Loaded().back()->view;
  const bool hasOpened = std::exchange(lastView, view) != view;  // where it is drawn, it waited for its pictures
  if (!camera || hasOpened || LastFrameWithNewPictures() < Time::Frame()) return "";
  std::string late;
  PictureSpotter spotter(1, [&](const Texture& texture, bool) {
    if (texture.wantedAt == Time::Frame() && texture.width * texture.height > kLarge) late = texture.name;
  });
  SceneOrder order;
  order.Update({camera->View()});
  for (const SceneOrder::Entry* entry : order.BackToFront()) spotter.Look(*entry->renderer);
  return late;
}

}  // namespace lumo
