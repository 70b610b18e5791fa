#pragma once

#include "engine/engine.h"
#include "engine/puppet/puppet.h"

namespace lumo {

// Goes on in the same frame where there is nothing to wait for.
Routine UntilRead(ComingPictures pictures);

// What a thing will show once it has come into view, to this place. Where it waits, nothing of it is seen yet.
ComingPictures PicturesAt(Component& thing, Vec2 place);

// What will be seen of a thing that is to fade in.
ComingPictures PicturesFadedIn(Renderer& thing);

// What a puppet will show in that skin.
ComingPictures PicturesInSkin(Puppet& puppet, const std::string& skin);

// What a SpriteRenderer or an Image will show with that sprite.
template <class Picture>
ComingPictures PicturesWith(Picture& picture, const Ref<Sprite>& sprite) {
  const Ref<Sprite> now = std::exchange(picture.sprite, sprite);
  const ComingPictures pictures(*picture.object);
  picture.sprite = now;
  return pictures;
}

// It shows what it showed until the other sprite has been read.
template <class Picture>
Routine ShowOnceRead(Ref<Picture> picture, Ref<Sprite> sprite) {
  co_await UntilRead(PicturesWith(*picture, sprite));
  picture->sprite = sprite;
}

// It stays hidden until what it shows has been read.
Routine AppearOnceRead(Ref<SceneObject> thing);

// What all of them will show where they are, hidden as they may be.
template <class T>
ComingPictures PicturesOf(const std::vector<Ref<T>>& things) {
  ComingPictures pictures;
  for (auto& thing : things) pictures.AddView(*thing->object);
  return pictures;
}

}  // namespace lumo
