/*
 * Looks sounds up by name and gathers their clips.
 */
#include "framework/unused/local_voice.h"

namespace lumo {

REGISTER_TYPE(LocalVoice)

DataSound* LocalVoice::GetSound(std::string_view soundID) { return FindByName(arraySounds, soundID); }

void LocalVoice::LoadIn() {
  // Clearing first keeps a second call from doubling the clips.
  _arrayClips.clear();
  for (auto& sound : arraySounds) _arrayClips.push_back(sound.sound);
}

}  // namespace lumo
