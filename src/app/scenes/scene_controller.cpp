#include "app/scenes/scene_controller.h"

#include "framework/core/scene_loader.h"

namespace lumo {

REGISTER_TYPE(SceneController)
REGISTER_TYPE(SceneControllerConfig)

static bool IsSceneOf(const Ref<SceneBase>& scene, const Ref<SceneIdentifierData>& identifier) {
  return scene && scene->currentSceneID() == identifier;
}

Ref<SceneController> SceneController::Instance() {
  if (!_Instance) SceneObject::Create("Scene Controller Auto Instance")->Add<SceneController>();
  return _Instance;
}

void SceneController::OnWake() {
  if (!_Instance) {
    _Instance = this;
    object->OutliveScene();
  } else if (_Instance != this) {
    Destroy(Ref<SceneObject>(object));
  }
}

void SceneController::AddScene(const Ref<SceneBase>& lobbyBase) {
  std::erase_if(_LoadedSceneList, [](auto& scene) { return !scene; });
  if (Utils::Contains(_LoadedSceneList, lobbyBase)) {
    return Log::Warning("#SceneController Already Contains Lobby \"" + lobbyBase->Name() + "\"");
  }
  _LoadedSceneList.push_back(lobbyBase);
  Ref<SceneIdentifierData> identifier = lobbyBase->currentSceneID();
  if (_LoadedSceneList.size() == 1) SetActiveScene(identifier);
  if (identifier) identifier->IsLoaded = true;
  NewSceneAddedEvent.Raise(lobbyBase);
}

Ref<SceneBase> SceneController::SetActiveScene(const Ref<SceneIdentifierData>& sceneIDToActivate) {
  Ref<SceneBase> next = GetScene(sceneIDToActivate);
  if (!next) {
    std::string name = sceneIDToActivate ? sceneIDToActivate->SceneName() : "";
    Log::Error("Unable to find scene base with identifier " + name + " in LoadedSceneList ");
    return nullptr;
  }
  if (_CurrentScene && _CurrentScene != next) _CurrentScene->Deactivate();
  _CurrentScene = next;
  if (next->IsActivated()) {
    if (Device::IsDevelopmentBuild()) Log::Warning(sceneIDToActivate->SceneName() + " is Already Activated");
    return next;
  }
  next->Activate();
  SceneChangedEvent.Raise(sceneIDToActivate);
  return next;
}

Ref<SceneBase> SceneController::GetScene(const Ref<SceneIdentifierData>& lobbyType) {
  auto found = std::ranges::find_if(_LoadedSceneList, [&](auto& scene) { return IsSceneOf(scene, lobbyType); });
  return found == _LoadedSceneList.end() ? nullptr : *found;
}

void SceneController::WarnMissing(const std::string& typeName) {
  Log::Warning("Unable To Find Lobby Of Type " + typeName);
}

void SceneController::LoadScene(const Ref<SceneIdentifierData>& sceneIdentifierData, bool initOnLoad,
                                SceneLoadEnd onLobbyLoadEnd) {
  Instance()->StartRoutine(LoadSceneAsync(sceneIdentifierData, initOnLoad, std::move(onLobbyLoadEnd)));
}

Routine SceneController::LoadSceneAsync(Ref<SceneIdentifierData> sceneIdentifierData, bool initOnLoad,
                                        SceneLoadEnd onLobbyLoadEnd) {
  const std::string& name = sceneIdentifierData->SceneName();
  if (SceneLoader::IsSceneLoaded(name)) {
    Ref<SceneBase> scene = GetScene(sceneIdentifierData);
    sceneIdentifierData->IsLoaded = true;
    onLobbyLoadEnd(static_cast<bool>(scene), scene);
    co_return;
  }
  co_await SceneLoader::LoadSceneAsync(name, LoadSceneMode::Additive, {});
  Ref<SceneBase> scene = FindSceneInGame(sceneIdentifierData);
  if (!scene) {
    onLobbyLoadEnd(false, nullptr);
    co_return;
  }
  if (!Utils::Contains(_LoadedSceneList, scene)) _LoadedSceneList.push_back(scene);
  if (initOnLoad) scene->Init();
  sceneIdentifierData->IsLoaded = true;
  onLobbyLoadEnd(true, scene);
}

void SceneController::LoadAndActivateSceneAsync(const Ref<SceneIdentifierData>& sceneIdentifierData,
                                                SceneLoadEnd activationFinishedEvent) {
  if (!sceneIdentifierData) {
    Log::Error("sceneIdentifierData parameter is null");
    return activationFinishedEvent(false, nullptr);
  }
  LoadScene(sceneIdentifierData, true, [=](bool loaded, Ref<SceneBase> scene) {
    if (loaded) {
      SetActiveScene(sceneIdentifierData);
    } else {
      Log::Info("Unable to activate scene: " + sceneIdentifierData->SceneName() + ", because scene loading failed...");
    }
    activationFinishedEvent(loaded, scene);
  });
}

void SceneController::UnloadScene(const Ref<SceneIdentifierData>& sceneIdentifier) {
  if (Ref<SceneBase> scene = GetScene(sceneIdentifier)) {
    sceneIdentifier->IsLoaded = false;
    scene->Deactivate();
    std::erase(_LoadedSceneList, scene);
  }
  Scenes::Unload(sceneIdentifier->SceneName());
}

Ref<SceneBase> SceneController::FindSceneInGame(const Ref<SceneIdentifierData>& sceneIdentifierData) {
  for (auto& scene : FindAll<SceneBase>(true))
    if (IsSceneOf(scene, sceneIdentifierData)) return scene;
  return nullptr;
}

bool SceneControllerConfig::TryGetSceneIdentifierByName(const std::string& sceneName,
                                                        Ref<SceneIdentifierData>& sceneID) const {
  auto found = std::ranges::find_if(_gameSceneList, [&](auto& each) { return each->SceneName() == sceneName; });
  sceneID = found == _gameSceneList.end() ? nullptr : *found;
  return static_cast<bool>(sceneID);
}

}  // namespace lumo
