#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/time/routine.h"

namespace lumo {

class SceneObject;
class Sprite;
class Texture;

// Pictures that will be shown soon. They are read, and their shaders compiled, beside the frames, so that no frame has
// to wait for them:
//
//   co_await ComingPictures(*page);
//   page->SetActive(true);
class ComingPictures {
 public:
  ComingPictures() = default;
  explicit ComingPictures(const SceneObject& root) { AddView(root); }
  void Add(const Ref<Sprite>& sprite);    // in the size of its file
  void AddView(const SceneObject& root);  // all that it will show, hidden or asleep as it may be
  bool KeepWaiting() const;               // not while the app doesn't draw

 private:
  struct Picture {
    Ref<Texture> texture;
    bool isSeenSmall;
  };
  std::vector<Picture> pictures_;
};

// For StartRoutine, when nobody waits: they are to be shown within five seconds.
Routine ReadAhead(ComingPictures pictures);

}  // namespace lumo
