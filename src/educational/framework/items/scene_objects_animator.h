#pragma once

#include "educational/framework/sounds.h"

namespace lumo::Educational {

// Brings a game's items in or takes them out, together or one after the other. An item that still waits for its turn
// when it is named again gets the scale, time and sound of that newer call; the rest of its row is not touched.
class SceneObjectsAnimator {
 public:
  // One after the other, each item has the sound whatever `playSound` says.
  template <class T>
  static void AnimateObjects(const Ref<Component>& creator, const std::vector<Ref<T>>& objectsList, Vec3 targetScale,
                             float duration, const Sounds::Sound& spawnAudio, bool playSound = true,
                             bool isSequential = false, float sequentialAnimationDelay = 0) {
    Row row;
    for (auto& object : objectsList) row.push_back({Mover(object).transform, targetScale, duration, spawnAudio.name});
    OverruleWaiting(row);
    if (isSequential) return (void)creator->StartRoutine(OneByOne(std::move(row), sequentialAnimationDelay));
    if (playSound) Sounds::Play(spawnAudio.name);
    for (auto& step : row) Tween::Scale(step.object, step.scale, step.duration);
  }

 private:
  struct Step {
    Ref<Transform> object;
    Vec3 scale;
    float duration;
    std::string sound;
  };
  using Row = std::vector<Step>;
  static void OverruleWaiting(const Row& newer);
  static Routine OneByOne(Row steps, float delay);

  static inline PerRun<std::vector<std::weak_ptr<Row>>> _rows;  // each lives as long as its routine
};

}  // namespace lumo::Educational
