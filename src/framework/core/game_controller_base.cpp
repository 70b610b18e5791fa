/*
 * Stops a module's sound and then tells listeners that the module has ended. ModuleEndEvent::Raise
 * keeps that order, whether it is called on the controller's own event or through the function
 * from TakeUnloadEvent. UnloadOwnScene takes that function before the unload starts and runs it
 * afterwards, so by then it needs nothing from the controller.
 */
#include "framework/core/game_controller_base.h"

#include "framework/core/analytics/crash_analytics_manager.h"
#include "framework/core/scene_loader.h"
#include "framework/ui/audio/audio_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

static void StopTracks() {
  if (!AudioManager::IsInitialized()) return;
  AudioManager::Instance()->StopRoutines();  // sequences would go on with their next track
  AudioManager::StopAllSounds();
}

static void StopSoundsOfModule() {
  StopTracks();
  ManagerSounds::UnloadTempAudio();
  std::vector<Ref<Voice>> ringingOut;
  for (auto& voice : FindAll<ItemAudioSource>()) {
    if (voice->source && voice->source->IsLooping()) voice->StopSound();
    ringingOut.push_back(voice->source);
  }
  // Stops the voices that no ItemAudioSource holds. The loops stopped above are on the list too
  // and need no second stop.
  for (auto& voice : Audio::Playing())
    if (std::ranges::find(ringingOut, voice) == ringingOut.end()) voice->Stop();
}

void ModuleEndEvent::Raise(Ref<ModuleGameData> game, Ref<ModuleData> module) const {
  StopSoundsOfModule();
  CrashAnalyticsManager::CurrentGame = {};
  Event::Raise(game, module);
}

void GameControllerBase::SetMainCameraActive(bool value) {
  if (_mainCamera) _mainCamera->SetActive(value);
}

void GameControllerBase::SetEventSystemActive(bool value) {
  if (_eventSystem) _eventSystem->SetActive(value);
}

std::function<void()> GameControllerBase::TakeUnloadEvent() {
  // A std::function must be copyable, so the moved event sits behind a shared pointer and all
  // copies share one set of listeners.
  auto taken = std::make_shared<ModuleEndEvent>(std::move(UnloadGameplaySceneEvent));
  return [taken, game = _activeModuleGame, module = _moduleData] { taken->Raise(game, module); };
}

void GameControllerBase::UnloadOwnScene() {
  SceneLoader::UnloadSceneAsync(object->scene()->name, [unloaded = TakeUnloadEvent()] {
    unloaded();
    Assets::FreeUnused();
  });
}

}  // namespace lumo
