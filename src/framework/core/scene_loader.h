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
  // Routines run here to their end, whatever becomes of the caller.
  static void LoadScene(const std::string& name, LoadSceneMode loadScene, Routine loadCompleteAction,
                        Routine loadFailedAction = Call({}));
  // For a caller that runs it on its own component.
  static Routine LoadSceneAsync(const std::string& sceneName, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                                Callback<> sceneLoadFailedEvent = {});
  static void UnloadScene(const std::string& name);
  static void UnloadScene(const std::string& name, Callback<> onSceneUnloadAction);  // warns when it is not there
  static void UnloadScene(const std::string& name, Routine onSceneUnloadAction);
  static void UnloadSceneAsync(const std::string& name, Callback<> sceneUnloadEvent = {});
  static bool IsSceneLoaded(const std::string& name);  // exactly this name
  static void StopLoadingAll();                        // scenes still come and go, but nothing follows

  void OnWake() override;
  void OnDisable() override { StopRoutines(); }

 private:
  static void Run(Routine routine);
  static Routine Call(Callback<> action);
  static Routine LoadAndGoOn(std::string name, LoadSceneMode mode, Routine done, Routine failed);
  static Routine UnloadAndGoOn(std::string name, Routine action);
  static inline Ref<SceneLoader> _Instance;
};

}  // namespace lumo
