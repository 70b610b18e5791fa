#pragma once

#include "framework/core/game_controller_base.h"
#include "framework/core/scene_loader.h"

namespace lumo {

// For a controller that goes with the scene: the lobby's listeners are taken out of `ended` and hear of it afterwards.
inline void UnloadModuleScene(const std::string& scene, ModuleEndEvent&& ended, Ref<ModuleGameData> game,
                              Ref<ModuleData> module) {
  SceneLoader::UnloadSceneAsync(scene, [unloaded = std::make_shared<ModuleEndEvent>(std::move(ended)), game, module] {
    unloaded->Raise(game, module);
    Assets::FreeUnused();
  });
}

}  // namespace lumo
