#include "educational/framework/items/scene_objects_animator.h"

namespace lumo::Educational {

void SceneObjectsAnimator::Together(const std::vector<Mover>& objects, bool playSound) {
  if (playSound) Sounds::Play(_spawnAudio);
  for (auto& object : objects) Tween::Scale(object, _targetScale, _scaleAnimationDuration);
}

Routine SceneObjectsAnimator::OneByOne(std::vector<Mover> objects, float delay) {
  for (auto& object : objects) {
    if (object.transform) Together({object}, true);
    co_await Seconds(delay);
  }
}

}  // namespace lumo::Educational
