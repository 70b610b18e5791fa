#include "modules/occupations/occupations_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"
#include "framework/ui/audio/manager_sounds.h"
#include "modules/occupations/audio_player.h"
#include "modules/occupations/occupations_lobby.h"

namespace lumo::Occupations {

REGISTER_TYPE(OccupationsController)
REGISTER_TYPE(OccupationsSceneLoader)

static constexpr std::array kAddedScenes{kLobbyScene, kCharacterScene, kPlayScene};  // numbers 1 to 3

void OccupationsController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  auto category = std::ranges::find(_occupationsDataList, _activeModuleGame, &OccupationsData::dataGames);
  if (category == _occupationsDataList.end())
    Log::Error("No trade for " + _activeModuleGame->DisplayName());
  else
    PrefManager::SetValue(PrefManager::kCharacter, category->characterType);
  StartRoutine(LoadOccupationsGame());
}

Routine OccupationsController::LoadOccupationsGame() {
  _exitButtonInstance = Copy(_exitButtonTemplate, transform);
  _exitButtonInstance->AddListener({this, &OccupationsController::OnGameExit});
  _exitButtonInstance->Show();
  co_await Seconds(_loadGameDelay);
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  co_await OccupationsSceneLoader::Load(kCharacterScene);
  if (!Scenes::IsLoaded(kCharacterScene)) {
    SharedSceneResources::SetPhysicsRaycasterActive(false);
    co_return UnloadOwnScene();  // the lobby takes over again
  }
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  co_await NextFrame();
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
}

void OccupationsController::OnGameExit() {
  if (std::exchange(_isLeaving, true)) return;
  StopRoutines();
  OccupationsSceneLoader::UnloadAll();
  AudioPlayer::StopAudioPLayer();
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  SharedSceneResources::SetPhysicsRaycasterActive(false);
  _exitButtonInstance->Hide();
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::GameExit();
  UnloadOwnScene();
}

void OccupationsSceneLoader::UnloadScene(std::vector<std::string> scenesToUnload, std::string sceneToLoad,
                                         Callback<> onLoaded) {
  if (IsChanging()) return;
  _instance->_change = _instance->StartRoutine(
      _instance->Change(std::move(scenesToUnload), std::move(sceneToLoad), std::move(onLoaded)));
}

void OccupationsSceneLoader::LoadScene(SceneName sceneName) {
  if (!IsChanging()) _instance->_change = _instance->StartRoutine(_instance->ChangeByNumber(sceneName));
}

Routine OccupationsSceneLoader::ChangeByNumber(SceneName sceneName) {
  co_await BringLoadingUp();
  ObjectPool::ClearPool();
  for (const char* name : kAddedScenes)
    if (Scenes::IsLoaded(name)) co_await Scenes::Unload(name);
  if (sceneName != SceneName::Pw_Main_Scene) co_await Load(kAddedScenes.at(static_cast<size_t>(sceneName) - 1));
  _frontPage->SetActive(sceneName == SceneName::Pw_Main_Scene);
  co_await BringLoadingDown();
}

void OccupationsSceneLoader::GoToLobby() {
  if (IsChanging()) return;
  AudioPlayer::StopAudioPLayer();
  EventController::OnReactionSfxRequest.TriggerEvent(CharacterReactionType::Farewell);
  UnloadScene({kPlayScene, kCharacterScene}, kLobbyScene, [] { FindFirst<OccupationsLobby>(true)->SetActive(true); });
}

Routine OccupationsSceneLoader::Change(std::vector<std::string> scenesToUnload, std::string sceneToLoad,
                                       Callback<> onLoaded) {
  co_await BringLoadingUp();
  ObjectPool::ClearPool();
  for (auto& name : scenesToUnload)
    if (Scenes::IsLoaded(name)) co_await Scenes::Unload(name);
  if (!Scenes::IsLoaded(sceneToLoad)) co_await Load(sceneToLoad);
  onLoaded();
  co_await BringLoadingDown();
}

Routine OccupationsSceneLoader::BringLoadingUp() {
  _panel->SetActive(true);
  co_await Fade(1);
}

Routine OccupationsSceneLoader::BringLoadingDown() {
  co_await Fade(0);
  _panel->SetActive(false);
}

// The panel keeps touches off only while it fades: a load that hangs leaves the way out free.
Routine OccupationsSceneLoader::Fade(float alpha) {
  constexpr float seconds = 0.4f;
  _fadeImage->touchTarget = true;
  _panel->alpha = 1 - alpha;
  Tween::Fade(_panel, alpha, seconds);
  co_await Seconds(seconds);
  _fadeImage->touchTarget = false;
}

void OccupationsSceneLoader::OnUpdate() {
  constexpr float degreesASecond = -240;
  if (_panel->object->IsActive())
    _iconTransform->SetAngle(_iconTransform->LocalAngles().z + degreesASecond * Time::Delta());
}

Routine OccupationsSceneLoader::Load(std::string sceneName) {
  if (const Ref<CharacterModel> trade = Trades::Selected()) {
    const auto& place = sceneName == kPlayScene ? trade->playPlace : trade->characterPlace;
    if (place.backgroundSprite) WantWholePicture(*place.backgroundSprite);  // shown at once, and not named by the scene
  }
  _instance->currentSceneName = sceneName;
  SceneOperation load = _instance->_load = Scenes::Load(sceneName);
  co_await load;
  if (!load.Succeeded()) Log::Error("Failed To Load Scene named: " + sceneName);
}

void OccupationsSceneLoader::UnloadAll() {
  _instance->StopRoutines();
  _instance->_frontPage->SetActive(false);
  ObjectPool::ClearPool();
  if (!_instance->_load.IsDone()) Scenes::Unload(_instance->currentSceneName);
  for (const char* name : kAddedScenes)
    if (Scenes::IsLoaded(name)) Scenes::Unload(name);
}

}  // namespace lumo::Occupations
