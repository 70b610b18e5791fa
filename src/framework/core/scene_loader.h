#pragma once

#include "engine/engine.h"

namespace lumo {

enum class LoadSceneMode { Single, Additive };

// Loads and unloads scenes by name; what follows runs when it is done or has failed.
class SceneLoader : public Component {
 public:
  static void Init();
  static void LoadScene(const std::string& name, LoadSceneMode loadScene);
  static void LoadScene(const std::string& name, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                        Callback<> sceneLoadFailedEvent = {});
  // For a caller that runs it on its own component.
  static Routine LoadSceneAsync(std::string sceneName, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                                Callback<> sceneLoadFailedEvent = {});
  static void UnloadScene(const std::string& name);
  static void UnloadScene(const std::string& name, Callback<> onSceneUnloadAction);  // warns when it is not there
  static void UnloadSceneAsync(const std::string& name, Callback<> sceneUnloadEvent = {});
  static bool IsSceneLoaded(const std::string& name);  // exactly this name
  static void StopLoadingAll();  // scenes still come and go, but nothing follows

  void OnWake() override;
  void OnDisable() override { StopRoutines(); }

 private:
  static Routine UnloadAndCall(std::string name, Callback<> action);
  static inline Ref<SceneLoader> _Instance;
};

}  // namespace lumo
