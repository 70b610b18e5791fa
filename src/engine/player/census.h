#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/assets.h"

// What the engine keeps going or loaded at this moment, for checks that nothing was left behind.

namespace lumo {

struct Activity {
  uint64_t id;        // among those of its kind, as long as it runs
  Ref<Object> owner;  // none for a tween that moves only a number
};

std::vector<Activity> RunningTweens();
std::vector<Activity> RunningRoutines();
std::vector<Activity> WaitingCalls();
std::vector<const Asset*> LoadedAssets();    // good until the next frame
std::vector<const Asset*> RenderTextures();  // likewise

}  // namespace lumo
