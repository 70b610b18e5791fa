/*
 * Loads and unloads scenes and runs a follow-up afterwards. The overloads with a follow-up wrap
 * callbacks into routines through Call, so that callbacks and routines share LoadAndGoOn and
 * UnloadAndGoOn. Run starts these on the single instance, which it creates on demand;
 * LoadSceneAsync instead returns the routine for the caller to start.
 */
#include "framework/core/scene_loader.h"

namespace lumo {

REGISTER_TYPE(SceneLoader)

void SceneLoader::Init() {
  if (!_Instance) SceneObject::Create("Scene Load Manager")->Add<SceneLoader>();
}

void SceneLoader::OnWake() {
  if (!_Instance) _Instance = this;
  // A second loader removes its whole scene object, not just this component, and leaves the first
  // in charge.
  if (_Instance != this) Destroy(Ref<SceneObject>(object));
}

static SceneOperation StartLoad(const std::string& name, LoadSceneMode mode) {
  return mode == LoadSceneMode::Additive ? Scenes::Load(name) : Scenes::LoadAlone(name);
}

void SceneLoader::Run(Routine routine) {
  // The next line uses _Instance at once, so OnWake must have set it by the time Add returns.
  Init();
  _Instance->StartRoutine(std::move(routine));
}

Routine SceneLoader::Call(Callback<> action) {
  action();
  co_return;
}

// The name is taken by value because the routine goes on after the caller's string may be gone.
// One of the two follow-ups is awaited, never both.
Routine SceneLoader::LoadAndGoOn(std::string name, LoadSceneMode mode, Routine done, Routine failed) {
  SceneOperation load = StartLoad(name, mode);
  co_await load;
  if (load.Succeeded()) {
    co_await done;
    co_return;
  }
  Log::Error("Failed To Load Scene named: " + name);
  co_await failed;
}

Routine SceneLoader::UnloadAndGoOn(std::string name, Routine action) {
  if (IsSceneLoaded(name)) co_await Scenes::Unload(name);
  co_await action;
}

// Needs no instance: nothing waits for the operation, so a failure isn't logged here.
void SceneLoader::LoadScene(const std::string& name, LoadSceneMode loadScene) { StartLoad(name, loadScene); }

void SceneLoader::LoadScene(const std::string& name, LoadSceneMode loadScene, Routine loadCompleteAction,
                            Routine loadFailedAction) {
  Run(LoadAndGoOn(name, loadScene, std::move(loadCompleteAction), std::move(loadFailedAction)));
}

void SceneLoader::LoadScene(const std::string& name, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                            Callback<> sceneLoadFailedEvent) {
  Run(LoadSceneAsync(name, loadScene, std::move(sceneLoadDone), std::move(sceneLoadFailedEvent)));
}

Routine SceneLoader::LoadSceneAsync(const std::string& sceneName, LoadSceneMode loadScene, Callback<> sceneLoadDone,
                                    Callback<> sceneLoadFailedEvent) {
  return LoadAndGoOn(sceneName, loadScene, Call(std::move(sceneLoadDone)), Call(std::move(sceneLoadFailedEvent)));
}

void SceneLoader::UnloadScene(const std::string& name) {
  if (!IsSceneLoaded(name)) return Log::Warning("Scene is already unloaded");
  Scenes::Unload(name);
}

void SceneLoader::UnloadScene(const std::string& name, Routine onSceneUnloadAction) {
  // Unlike the overload without a follow-up, this goes on after the warning: UnloadAndGoOn skips
  // the unloading and still runs the action.
  if (!IsSceneLoaded(name)) Log::Warning("Scene named: \"" + name + "\" is already unloaded");
  Run(UnloadAndGoOn(name, std::move(onSceneUnloadAction)));
}

void SceneLoader::UnloadScene(const std::string& name, Callback<> onSceneUnloadAction) {
  UnloadScene(name, Call(std::move(onSceneUnloadAction)));
}

void SceneLoader::UnloadSceneAsync(const std::string& name, Callback<> sceneUnloadEvent) {
  Run(UnloadAndGoOn(name, Call(std::move(sceneUnloadEvent))));
}

bool SceneLoader::IsSceneLoaded(const std::string& name) {
  Scene* scene = Scenes::Find(name);
  // The name is compared again so that a scene found under a different spelling doesn't count.
  return scene && scene->name == name;
}

void SceneLoader::StopLoadingAll() {
  if (_Instance) _Instance->StopRoutines();
}

}  // namespace lumo
