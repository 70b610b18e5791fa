#include "educational/letters/tracing/audio_sources.h"

#include "educational/framework/sounds.h"
#include "educational/letters/tracing/shapes_manager.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(AudioSources)

void AudioSources::PlayBackgroundMusic() {
  if (!instance || instance->backgroundMusic.empty()) return;
  if (DataManager::IsMusicMuted()) return Sounds::Stop(instance->backgroundMusic);
  ManagerSounds::PlayBackground(instance->backgroundMusic, 1, 0, 0.25f);
}

void AudioSources::PlaySFXClip(const std::string& clip, bool stopCurrentClip) {
  if (!instance || clip.empty() || DataManager::IsSFXMuted()) return;
  if (stopCurrentClip)
    for (auto& played : std::exchange(instance->_played, {})) Sounds::Stop(played);
  instance->_played.insert(clip);
  Sounds::Play(clip);
}

void AudioSources::Play(std::string AudioSources::* clip, bool stopCurrentClip) {
  if (instance) PlaySFXClip((*instance).*clip, stopCurrentClip);
}

}  // namespace lumo::Educational::Letters::Tracing
