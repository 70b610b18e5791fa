#include "framework/core/game_controller_base.h"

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
  for (auto& voice : Audio::Playing())
    if (std::ranges::find(ringingOut, voice) == ringingOut.end()) voice->Stop();
}

void ModuleEndEvent::Raise(Ref<ModuleGameData> game, Ref<ModuleData> module) const {
  StopSoundsOfModule();
  Event::Raise(game, module);
}

template <class E, class... Arguments>
static std::function<void()> RaisedLater(E& event, Arguments... arguments) {
  return [taken = std::make_shared<E>(std::move(event)), arguments...] { taken->Raise(arguments...); };
}

std::function<void()> GameControllerBase::TakeExitEvent(GameParameterBuilder parameters) {
  return RaisedLater(ExitFromGameplayEvent, _activeModuleGame, _moduleData, parameters);
}

std::function<void()> GameControllerBase::TakeUnloadEvent() {
  return RaisedLater(UnloadGameplaySceneEvent, _activeModuleGame, _moduleData);
}

void GameControllerBase::UnloadOwnScene() {
  SceneLoader::UnloadSceneAsync(object->scene()->name, [unloaded = TakeUnloadEvent()] {
    unloaded();
    Assets::FreeUnused();
  });
}

}  // namespace lumo
