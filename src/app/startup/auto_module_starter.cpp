/*
 * Runs a module's games from its shared scene. On the first frame a routine finds the game
 * controller, the module's view data, a camera and an event system, then fills a grid with the
 * module's games. A press in the grid shows the loader and starts the game through the controller.
 * From there the controller's events lead: this object goes inactive when loading ends, its camera
 * and event system go off while the game plays, and they come back when the gameplay scene
 * unloads.
 */
#include "app/startup/auto_module_starter.h"

#include "framework/core/application_config.h"
#include "framework/ui/popups/loader.h"

namespace lumo {

REGISTER_TYPE(AutoModuleStarter)
REGISTER_TYPE(AutoScale)

void PlayModuleAlone() {
  if (FindFirst<GameControllerBase>() && !FindFirst<AutoModuleStarter>(true)) Copy(FindTemplate("ModuleStarter"));
}

void AutoModuleStarter::OnFirstFrame() {
  // In a scene that isn't the active one Start doesn't run, so no grid is built and the controller
  // isn't initialised from here.
  if (object->scene() == Scenes::Active()) StartRoutine(Start());
}

Ref<ModuleViewData> AutoModuleStarter::FirstModuleOf(const std::string& scene) const {
  for (auto& module : *_modules)
    if (module->ModuleData()->SharedScene() == scene) return module;
  return nullptr;
}

Routine AutoModuleStarter::Start() {
  _gameController = FindFirst<GameControllerBase>(true);
  // View data set in the fields goes first. The search takes the name of the controller's scene,
  // not of this object's.
  if (!_moduleViewData) _moduleViewData = FirstModuleOf(_gameController->object->scene()->name);
  if (!_moduleViewData) co_return Log::Error("No module has the scene " + _gameController->object->scene()->name);
  _moduleViewData->Initialize(ApplicationConfigProvider::DefaultInstance()->CurrentConfig());
  _mainCamera = GetInChildren<Camera>(true);
  if (!_mainCamera) _mainCamera = FindFirst<Camera>(true);
  _eventSystem = FindFirst<EventSystem>(true);
  // An event system outside the controller's scene replaces the first find; with several of them
  // the last one counts.
  for (auto& each : FindAll<EventSystem>(true))  // the game may need its own
    if (each->object->scene() != _gameController->object->scene()) _eventSystem = each;
  SetCameraActive(true);
  SetEventSystemActive(true);
  _scrollCanvas->SetActive(true);  // it follows the main camera by itself

  _moduleData =
      _gameController->ModuleIdentifier() ? _gameController->ModuleIdentifier() : _moduleViewData->ModuleData();
  _gameController->Initialize(_moduleData, _exitButtonTemplate);
  _itemGridLobby = Copy(_moduleViewData->GetModuleGridItemTemplate(Utils::GetDeviceType()), _spawnParentTR)
                       ->GetInChildren<ModuleGridPanelBase>(true);
  _itemGridLobby->SetModuleIdentifier(_moduleViewData);
  _itemGridLobby->UpdateGridElements(false);
  _itemGridLobby->StartModuleGameEvent.Add(this, &AutoModuleStarter::OnStartModuleGame_ButtonClick);
  co_await NextFrame();
  RebuildLayout(_spawnParentTR);
}

void AutoModuleStarter::OnStartModuleGame_ButtonClick(std::shared_ptr<IModuleViewStartData>,
                                                      std::shared_ptr<IModuleStartData> startData) {
  Loader::Show("TEXT_LOADING");
  StartRoutine(StartGame(std::move(startData)));
}

Routine AutoModuleStarter::StartGame(std::shared_ptr<IModuleStartData> startData) {
  // The reference is empty once the controller went with its scene. The module's shared scene is
  // then loaded again, and the new controller gets the same data as the first one did in Start.
  if (!_gameController) {  // some leave with their scene
    co_await Scenes::Load(_moduleData->SharedScene());
    _gameController = FindFirst<GameControllerBase>(true);
    _gameController->Initialize(_moduleData, _exitButtonTemplate);
  }
  // Bound for each game anew, as the controller may be a fresh one.
  _gameController->FinishLoadingSceneEvent.Set(this, [this] { SetActive(false); });
  _gameController->StartGameplayEvent.Set(this, &AutoModuleStarter::OnGameplayStart);
  _gameController->ExitFromGameplayEvent.Clear();
  _gameController->UnloadGameplaySceneEvent.Set(this, &AutoModuleStarter::OnGameplaySceneUnload);
  _gameController->StartGame(startData);
}

void AutoModuleStarter::OnGameplayStart() {
  SetCameraActive(false);
  SetEventSystemActive(false);
  Loader::Hide();
}

// Hiding the loader here also covers a game that unloads before OnGameplayStart could hide it.
void AutoModuleStarter::OnGameplaySceneUnload() {
  SetCameraActive(true);
  SetEventSystemActive(true);
  SetActive(true);
  Loader::Hide();
}

void AutoModuleStarter::SetCameraActive(bool active) {
  if (!_mainCamera) return Log::Error(GetError("Camera", object->scene()->name));
  _mainCamera->SetActive(active);
}

void AutoModuleStarter::SetEventSystemActive(bool active) {
  if (!_eventSystem) return Log::Error(GetError("EventSystem", object->scene()->name));
  _eventSystem->SetActive(active);
}

std::string AutoModuleStarter::GetError(const std::string& component, const std::string& sceneName) {
  return "Unable to detect " + component + " in " + sceneName + " scene, Please add " + component + " in " + sceneName +
         " scene for this component to work properly";
}

void AutoScale::OnUpdate() {
  // With aspect at 0 the first frame that has a main camera logs; after that only a changed value
  // does.
  if (!Camera::Main() || Screen::Aspect() == aspect) return;
  aspect = Screen::Aspect();
  Log::Info(std::to_string(aspect));
}

}  // namespace lumo
