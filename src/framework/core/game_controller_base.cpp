#include "framework/core/game_controller_base.h"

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

}  // namespace lumo
