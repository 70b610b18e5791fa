#include "toolkit/layout/pictures_at.h"

namespace lumo {

Routine UntilRead(ComingPictures pictures) {
  if (pictures.KeepWaiting()) co_await pictures;
}

ComingPictures PicturesAt(Component& thing, Vec2 place) {
  const Vec3 now = thing.Position();
  thing.SetPosition(place);
  const ComingPictures pictures(*thing.object);
  thing.SetPosition(now);
  return pictures;
}

ComingPictures PicturesFadedIn(Renderer& thing) {
  const Color now = std::exchange(thing.color, Color::White);
  const ComingPictures pictures(*thing.object);
  thing.color = now;
  return pictures;
}

ComingPictures PicturesInSkin(Puppet& puppet, const std::string& skin) {
  const std::string now = std::exchange(puppet.skin, skin);
  const ComingPictures pictures(*puppet.object);
  puppet.skin = now;
  return pictures;
}

Routine AppearOnceRead(Ref<SceneObject> thing) {
  co_await UntilRead(ComingPictures(*thing));
  thing->SetActive(true);
}

}  // namespace lumo
