#include "engine/draw/coming_pictures.h"

#include <algorithm>
#include <functional>

#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/texture_store.h"
#include "engine/text/label.h"

namespace lumo {

namespace {

// Takes what renderers draw, and only looks at the pictures.
class Viewer : public DrawList {
 public:
  explicit Viewer(std::function<void(const Texture&, bool)> see) : see_(std::move(see)) {
    if (const Ref<Camera> camera = Camera::Main()) view_ = camera->View();
    pixelsPerUnit = Screen::Size().y / view_.height;
  }

  void Look(const SceneObject& object) {
    for (auto& component : object.Components()) {
      auto* renderer = dynamic_cast<Renderer*>(&*component);
      const bool isText = dynamic_cast<Label*>(renderer);  // of which no letter is in a file
      if (renderer && renderer->Enabled() && !isText) Look(*renderer);
    }
    for (auto& child : object.transform->Children())
      if (child->object->IsActive()) Look(*child->object);
  }
  void Triangles(const Texture* texture, const Vertex* vertices, size_t, const uint16_t* indices,
                 size_t indexCount) override {
    if (texture) see_(*texture, IsSeenSmall(*texture, vertices, {indices, indexCount}, pixelsPerUnit));
  }

 private:
  void Look(Renderer& renderer) {
    try {
      if (view_.Overlaps(renderer.WorldBounds())) renderer.Draw(*this);
    } catch (const std::exception&) {  // the frame that shows it tells what is wrong
    }
  }

  std::function<void(const Texture&, bool)> see_;
  Rect view_ = Rect::Around({}, {15.36f * Screen::Aspect(), 15.36f});
};

}  // namespace

void ComingPictures::Add(const Ref<Sprite>& sprite) {
  if (sprite && sprite->texture) pictures_.push_back({sprite->texture, false});
}

void ComingPictures::AddView(const SceneObject& root) {
  if (!TextureStore::Get()) return;
  Viewer([&](const Texture& texture, bool isSeenSmall) {
    if (texture.backend->file.empty()) return;
    auto known = std::ranges::find_if(pictures_, [&](auto& each) { return each.texture.Get() == &texture; });
    if (known == pictures_.end()) known = pictures_.insert(known, {Ref<Texture>(const_cast<Texture*>(&texture)), true});
    known->isSeenSmall &= isSeenSmall;
  }).Look(root);
}

bool ComingPictures::KeepWaiting() const {
  TextureStore* store = TextureStore::Get();
  return store && std::ranges::count_if(pictures_, [&](auto& each) {
                    return each.texture && store->IsAwaited(*each.texture, each.isSeenSmall);
                  }) > 0;
}

Routine ReadAhead(ComingPictures pictures) { co_await pictures; }

}  // namespace lumo
