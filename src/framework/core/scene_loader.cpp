#include "framework/core/scene_loader.h"

namespace lumo {

REGISTER_TYPE(SceneLoader)

void SceneLoader::Init() {
  if (!_Instance) SceneObject::Create("Scene Load Manager")->Add<SceneLoader>();
}

void SceneLoader::OnWake() {
  if (!_Instance) _Instance = this;
  if (_Instance != this) Destroy(Ref<SceneObject>(object));
}

static SceneOperation StartLoad(const std::string& name, LoadSceneMode mode) {
  return mode == LoadSceneMode::Additive ? Scenes::Load(name) : Scenes::LoadAlone(name);
}

void SceneLoader::LoadScene(const std::string& name, LoadSceneMode loadScene) { StartLoad(name, loadScene); }

void SceneLoader::LoadScene(const std::string& name, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                            Callback<> sceneLoadFailedEvent) {
  Init();
  _Instance->StartRoutine(LoadSceneAsync(name, loadScene, std::move(sceneLoadDone), std::move(sceneLoadFailedEvent)));
}

Routine SceneLoader::LoadSceneAsync(std::string sceneName, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                                    Callback<> sceneLoadFailedEvent) {
  SceneOperation load = StartLoad(sceneName, loadScene);
  co_await load;
  if (load.Succeeded()) {
    sceneLoadDone();
    co_return;
  }
  Log::Error("Failed To Load Scene named: " + sceneName);
  sceneLoadFailedEvent();
}

void SceneLoader::UnloadScene(const std::string& name) {
  if (!IsSceneLoaded(name)) return Log::Warning("Scene is already unloaded");
  Scenes::Unload(name);
}

Routine SceneLoader::UnloadAndCall(std::string name, Callback<> action) {
  if (IsSceneLoaded(name)) co_await Scenes::Unload(name);
  action();
}

void SceneLoader::UnloadScene(const std::string& name, Callback<> onSceneUnloadAction) {
  if (!IsSceneLoaded(name)) Log::Warning("Scene named: \"" + name + "\" is already unloaded");
  UnloadSceneAsync(name, std::move(onSceneUnloadAction));
}

void SceneLoader::UnloadSceneAsync(const std::string& name, Callback<> sceneUnloadEvent) {
  Init();
  _Instance->StartRoutine(UnloadAndCall(name, std::move(sceneUnloadEvent)));
}

bool SceneLoader::IsSceneLoaded(const std::string& name) {
  Scene* scene = Scenes::Find(name);
  return scene && scene->name == name;
}

void SceneLoader::StopLoadingAll() {
  if (_Instance) _Instance->StopRoutines();
}

}  // namespace lumo
