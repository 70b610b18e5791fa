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

Routine AppearOnceRead(Ref<SceneObject> thing) {
  co_await UntilRead(ComingPictures(*thing));
  thing->SetActive(true);
}

}  // namespace lumo
