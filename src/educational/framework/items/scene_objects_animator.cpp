#include "educational/framework/items/scene_objects_animator.h"

namespace lumo::Educational {

void SceneObjectsAnimator::OverruleWaiting(const Row& newer) {
  std::erase_if(_rows, [](auto& row) { return row.expired(); });
  for (auto& row : _rows) {
    for (Step& step : *row.lock()) {
      auto again = std::ranges::find(newer, step.object, &Step::object);
      if (again != newer.end()) step = *again;
    }
  }
}

Routine SceneObjectsAnimator::OneByOne(Row steps, float delay) {
  auto row = std::make_shared<Row>(std::move(steps));
  _rows.push_back(row);
  for (Step& step : *row) {
    if (step.object) {
      Sounds::Play(step.sound);
      Tween::Scale(step.object, step.scale, step.duration);
    }
    co_await Seconds(delay);
  }
}

}  // namespace lumo::Educational
