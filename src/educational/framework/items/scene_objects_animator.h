#pragma once

#include "educational/framework/sounds.h"

namespace lumo::Educational {

// Brings a game's items in or takes them out, together or one after the other. A row that is still on its way goes on
// with the scale, time and sound of the newest call.
class SceneObjectsAnimator {
 public:
  // One after the other, each item has the sound whatever `playSound` says.
  template <class T>
  static void AnimateObjects(const Ref<Component>& creator, const std::vector<Ref<T>>& objectsList, Vec3 targetScale,
                             float duration, const Sounds::Sound& spawnAudio, bool playSound = true,
                             bool isSequential = false, float sequentialAnimationDelay = 0) {
    _targetScale = targetScale;
    _scaleAnimationDuration = duration;
    _spawnAudio = spawnAudio.name;
    std::vector<Mover> objects(objectsList.begin(), objectsList.end());
    if (!isSequential) return Together(objects, playSound);
    creator->StartRoutine(OneByOne(std::move(objects), sequentialAnimationDelay));
  }

 private:
  static void Together(const std::vector<Mover>& objects, bool playSound);
  static Routine OneByOne(std::vector<Mover> objects, float delay);

  static inline Vec3 _targetScale;
  static inline float _scaleAnimationDuration = 0;
  static inline std::string _spawnAudio;
};

}  // namespace lumo::Educational
