/*
 * Tells the texture store and the shaders what will be drawn, and for which view. Assets are
 * sorted out by their type, while renderers are looked at through a PictureSpotter, either below a
 * given root or where what they show has changed. Requests for pictures end in Want, which also
 * notes the frame in which a texture was new. Without a texture store that note is all that Want
 * does.
 */
#include "engine/draw/scene_pictures.h"

#include "engine/draw/batcher.h"
#include "engine/draw/camera.h"
#include "engine/draw/picture_spotter.h"
#include "engine/draw/texture_store.h"
#include "engine/puppet/puppet.h"
#include "engine/scene/scenes.h"
#include "engine/time/time.h"
#include "engine/window/screen.h"

namespace lumo {

namespace {

int64_t lastFrameWithNew = -1;

void Want(const Texture* texture, int view, bool isSeenSmall = true) {
  if (!texture) return;
  // A negative wantedAt marks a texture as new; from here on it holds the frame of this first
  // request.
  if (texture->wantedAt < 0) lastFrameWithNew = texture->wantedAt = Time::Frame();
  if (TextureStore* store = TextureStore::Get()) store->Want(*texture, view, isSeenSmall);
}

void WantLooksOf(const PuppetDesign& design, const std::string& skin, int view) {
  // A name with a colon belongs to the skin before it: for the skin "red", both "hat" and
  // "red:hat" are wanted, but "blue:hat" isn't.
  for (auto& [name, picture] : design.pictures) {
    const bool mayBeWorn = name.find(':') == name.npos || name.starts_with(skin + ":");
    if (mayBeWorn) Want(picture.texture.Get(), view);
  }
}

// A lobby may hold the tiles of all games, and show eight.
bool IsFarAway(const Renderer& renderer, const Rect& view) {
  // Measured between centres and on both axes: in a view 20 wide, a renderer 41 to the side is far
  // away, one at 40 isn't.
  constexpr float kScreens = 2;
  const Vec2 way = renderer.WorldBounds().Center() - view.Center();
  return std::abs(way.x) > kScreens * view.width || std::abs(way.y) > kScreens * view.height;
}

// Returns whether it is near enough to be read. It is taken as it is when it has faded in.
bool Look(Renderer& renderer, int view) {
  const Ref<Camera> camera = Camera::Main();
  const Rect seen = camera ? camera->View() : Rect::Around({}, {27.3f, 15.36f});
  if (IsFarAway(renderer, seen)) return false;
  const float alpha = std::exchange(renderer.color.a, 1.0f);
  // The scale is screen pixels per unit of the world: 720 pixels over a view 15.36 high make about
  // 46.9.
  PictureSpotter spotter(Screen::Size().y / seen.height,
                         [view](const Texture& texture, bool isSeenSmall) { Want(&texture, view, isSeenSmall); });
  spotter.Look(renderer);
  renderer.color.a = alpha;
  WantShaderOf(renderer.material.Get());
  const auto* puppet = dynamic_cast<const Puppet*>(&renderer);
  if (puppet && puppet->design) WantLooksOf(*puppet->design, puppet->WornSkin(), view);
  return true;
}

bool IsAwake(const Renderer& renderer) {
  // Asks just the topmost object, so a renderer below an inactive child still counts, while one
  // below an inactive root, or a root without a scene, doesn't.
  Ref<Transform> root = renderer.transform;
  while (Ref<Transform> parent = root->Parent()) root = parent;
  return root->object->IsActive() && root->object->scene();
}

}  // namespace

int BeginView() { return ++TextureStore::view; }

void EndView(const Scene& left) {
  // Leaving a scene that isn't the newest view changes nothing. Otherwise the last loaded scene
  // gets a fresh number, and its pictures are wanted again under that number.
  if (left.view != TextureStore::view) return;
  if (TextureStore* store = TextureStore::Get()) store->DropUnread();
  const std::vector<Scene*> loaded = Scenes::Loaded();
  if (loaded.empty()) return;
  loaded.back()->view = BeginView();
  for (auto& root : loaded.back()->Roots()) WantPicturesBelow(*root);
}

void WantShaderOf(const Object* found) {
  const auto* material = dynamic_cast<const Material*>(found);
  if (material && Batcher::Get()) Batcher::Get()->AllShaders().Expect(material->shader);
}

void WantPicturesOf(const Object* found) {
  WantShaderOf(found);
  if (const auto* sprite = dynamic_cast<const Sprite*>(found)) return Want(sprite->texture.Get(), TextureStore::view);
  if (const auto* texture = dynamic_cast<const Texture*>(found)) return Want(texture, TextureStore::view);
  if (const auto* design = dynamic_cast<const PuppetDesign*>(found))
    return WantLooksOf(*design, design->skin, TextureStore::view);
  const auto* material = dynamic_cast<const Material*>(found);
  if (!material) return;
  for (auto& [name, texture] : material->textures) Want(texture.Get(), TextureStore::view);
}

void WantWholePicture(const Sprite& sprite) { Want(sprite.texture.Get(), TextureStore::view, false); }

void WantPicturesBelow(const SceneObject& root) {
  root.VisitChildren(true, [](const SceneObject& object) {
    for (auto& component : object.Components())
      if (auto* renderer = dynamic_cast<Renderer*>(&*component)) Look(*renderer, TextureStore::view);
    return true;
  });
}

void WantShownPictures() {
  for (size_t i = 0; i < Listed<Renderer>::Count(); ++i) {
    Renderer& renderer = *Listed<Renderer>::At(i);
    const uintptr_t shown = renderer.ShownNow();
    if (renderer.shownBefore == shown || renderer.IsDestroyed() || !IsAwake(renderer)) continue;
    // What is shown is noted only after a look from near enough, so a renderer far away is tried
    // again at the next call until it has come close.
    if (Look(renderer, renderer.object->scene()->view)) renderer.shownBefore = shown;
  }
}

int64_t LastFrameWithNewPictures() { return lastFrameWithNew; }

bool ArePicturesThere() {
  return !TextureStore::Get() || (TextureStore::Get()->HasAll() && Batcher::Get()->AllShaders().HasCompiledAll());
}

}  // namespace lumo
