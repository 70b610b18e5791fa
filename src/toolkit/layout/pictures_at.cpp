#include "toolkit/layout/pictures_at.h"

namespace lumo {

ComingPictures PicturesAt(Component& thing, Vec2 place) {
  const Vec3 now = thing.Position();
  thing.SetPosition(place);
  const ComingPictures pictures(*thing.object);
  thing.SetPosition(now);
  return pictures;
}

Routine AppearOnceRead(Ref<SceneObject> thing) {
  const ComingPictures pictures(*thing);
  if (pictures.KeepWaiting()) co_await pictures;
  thing->SetActive(true);
}

}  // namespace lumo
