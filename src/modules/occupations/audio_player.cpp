#include "modules/occupations/audio_player.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Occupations {

REGISTER_TYPE(AudioPlayer)

void AudioPlayer::StartBackgroundMusic(const Place& place) {
  if (!_instance) return;
  std::string music = place.clipName.size() > 1 ? place.clipName : Utils::GetRandomElement(_instance->clipNames);
  ManagerSounds::PlayBackground(music, 0, 0, _instance->clipVolume);
}

void AudioPlayer::StopAudioPLayer() {
  if (!_instance) return;
  _instance->StopRoutines();
  ManagerSounds::StopAllSounds();
}

void AudioPlayer::Say(const std::string& line) {
  if (ManagerSounds::GetPlayingAudioSource(line)) return;
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect(line);
  if (speaker) speaker->Say(voice);
}

Routine AudioPlayer::WaitFor(std::string line) {
  while (ManagerSounds::GetPlayingAudioSource(line)) co_await NextFrame();
}

void AudioPlayer::PlayReactionSfx(CharacterReactionType reaction) {
  if (!_instance) return;
  auto gender = PrefManager::GetValue<Gender>(PrefManager::kGender);
  for (auto& lines : _instance->reactionClips) {
    if (lines.reactionType != reaction || lines.gender != gender) continue;
    return Say(_instance->_reactionSound = Utils::GetRandomElement(lines.audioClips));
  }
}

void AudioPlayer::StopReactionSound() {
  if (_instance && !_instance->_reactionSound.empty()) ManagerSounds::StopSound(_instance->_reactionSound);
}

void AudioPlayer::PlayCharacterIntroSfx(const Ref<CharacterModel>& character, Callback<> onSaid) {
  if (!_instance) return;
  _instance->_introduced = character;
  _instance->_introduction = _instance->StartRoutine(Introduce(character, std::move(onSaid)));
}

Routine AudioPlayer::Introduce(Ref<CharacterModel> character, Callback<> onSaid) {
  Say(character->clipName);
  co_await WaitFor(character->clipName);
  Say(character->descriptionClipName);
  co_await WaitFor(character->descriptionClipName);
  onSaid();
}

void AudioPlayer::StopCharacterIntroduction() {
  if (!_instance || !_instance->_introduction) return;
  std::exchange(_instance->_introduction, {}).Stop();
  ManagerSounds::StopSound(_instance->_introduced->clipName);
  ManagerSounds::StopSound(_instance->_introduced->descriptionClipName);
}

}  // namespace lumo::Occupations
