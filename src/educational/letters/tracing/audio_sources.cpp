#include "educational/letters/tracing/audio_sources.h"

#include "educational/framework/sounds.h"
#include "educational/letters/tracing/shapes_manager.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(AudioSources)

void AudioSources::PlayBackgroundMusic() const {
  if (backgroundMusic.empty()) return;
  if (DataManager::IsMusicMuted()) return Sounds::Stop(backgroundMusic);
  ManagerSounds::PlayBackground(backgroundMusic, 1, 0, 0.25f);
}

void AudioSources::PlaySFXClip(const std::string& clip) const {
  if (!DataManager::IsSFXMuted()) Sounds::Play(clip);
}

}  // namespace lumo::Educational::Letters::Tracing
