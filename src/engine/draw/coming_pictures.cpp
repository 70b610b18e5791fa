/*
 * Collects the textures that a sprite or a tree of objects will need and keeps a routine waiting
 * while the store still awaits any of them. AddView draws the tree into a spotter instead of a
 * batcher, which reports each texture and whether it is seen small.
 */
#include "engine/draw/coming_pictures.h"

#include <algorithm>

#include "engine/draw/batcher.h"
#include "engine/draw/camera.h"
#include "engine/draw/picture_spotter.h"
#include "engine/draw/texture_store.h"

namespace lumo {

namespace {

Rect MainView() {
  const Ref<Camera> camera = Camera::Main();
  // Without a main camera it takes the height that a camera sees by default, twice 7.68.
  return camera ? camera->View() : Rect::Around({}, {15.36f * Screen::Aspect(), 15.36f});
}

// The object's own active flag isn't asked, so a hidden root is looked through; children that are
// switched off themselves are left out with all below them.
void Look(const SceneObject& object, const Rect& view, PictureSpotter& spotter) {
  for (auto& component : object.Components()) {
    auto* renderer = dynamic_cast<Renderer*>(&*component);
    if (renderer && renderer->Enabled()) {
      spotter.Look(*renderer, view);
      if (renderer->material) Batcher::Get()->Expect(*renderer->material);
    }
    const auto* mask = dynamic_cast<const SpriteMask*>(&*component);
    if (mask && mask->sprite && mask->Enabled()) {
      const Sprite& sprite = *mask->sprite;
      DrawSprite(spotter, sprite, DrawMode::Simple, sprite.Area(sprite.Size()), mask->transform->World(), Color::White);
    }
  }
  for (auto& child : object.transform->Children())
    if (child->object->IsActive()) Look(*child->object, view, spotter);
}

}  // namespace

void ComingPictures::Add(const Ref<Sprite>& sprite) {
  if (sprite && sprite->texture) pictures_.push_back({sprite->texture, false});
}

void ComingPictures::AddView(const SceneObject& root) {
  if (!TextureStore::Get()) return;
  const Rect view = MainView();
  PictureSpotter spotter(Screen::Size().y / view.height, [&](const Texture& texture, bool isSeenSmall) {
    // A texture that comes from no file has nothing to be read.
    if (texture.backend->file.empty()) return;
    auto known = std::ranges::find_if(pictures_, [&](auto& each) { return each.texture.Get() == &texture; });
    if (known == pictures_.end()) known = pictures_.insert(known, {Ref<Texture>(const_cast<Texture*>(&texture)), true});
    // One large sight is enough to need the full size. A new entry therefore starts as true, and
    // one made by Add stays false.
    known->isSeenSmall &= isSeenSmall;
  });
  Look(root, view, spotter);
}

bool ComingPictures::KeepWaiting() const {
  TextureStore* store = TextureStore::Get();
  // Counting asks the store about every picture at each call, where a search would stop at the
  // first that is awaited.
  return store && std::ranges::count_if(pictures_, [&](auto& each) {
                    return each.texture && store->IsAwaited(*each.texture, each.isSeenSmall);
                  }) > 0;
}

Routine ReadAhead(ComingPictures pictures) { co_await pictures; }

}  // namespace lumo
