/*
 * Plays the music and the voices of a scene, on static calls as well as on events. What depends on
 * the component's own state goes through _instance and returns quietly without it, while Say,
 * Teach and WaitFor do without one. Say also hands the voice to the speaker, if there is one. The
 * introduction is a routine whose handle is kept, so that it can be cut short.
 */
#include "modules/occupations/audio_player.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Occupations {

REGISTER_TYPE(AudioPlayer)

void AudioPlayer::Listen(bool listens) {
  EventController::OnPlaySfxRequest.Listen(listens, this, &AudioPlayer::PlaySfx);
  EventController::OnItemClickSfxRequest.Listen(listens, this, &AudioPlayer::PlaySfx);
  EventController::OnPlaySfxParallelRequest.Listen(listens, this, &AudioPlayer::PlaySfxParallel);
  EventController::OnCharacterDscrptnSfxRequest.Listen(listens, this, &AudioPlayer::PlayCharacterDscrptnSfx);
  EventController::OnReactionSfxRequest.Listen(listens, this, &AudioPlayer::PlayReactionSfx);
  EventController::OnRequestParallelSfxLoop.Listen(listens, this, &AudioPlayer::PlayLoopSfxParallel);
}

void AudioPlayer::StartBackgroundMusic(const Place& place) {
  if (!_instance) return;
  std::string& music = _instance->_currentBackgroundSound;
  // A name of one character counts as none, just like an empty one. The choice is stored because
  // FadeOutBackground has to stop the same clip.
  music = place.clipName.size() > 1 ? place.clipName : Utils::GetRandomElement(_instance->clipNames);
  ManagerSounds::PlayBackground(music, 0, 0, _instance->clipVolume);
}

void AudioPlayer::FadeOutBackground(float fadeOutTime) {
  if (!_instance) return;
  // This ends a running introduction too, as it was started on this component.
  _instance->StopRoutines();
  ManagerSounds::StopSound(_instance->_currentBackgroundSound, fadeOutTime);
}

void AudioPlayer::StopAudioPLayer() {
  if (!_instance) return;
  _instance->StopRoutines();
  ManagerSounds::StopAllSounds();
}

void AudioPlayer::Say(const std::string& line) {
  Ref<ItemAudioSource> voice = ManagerSounds::PlayEffect(line);
  if (speaker) speaker->Say(voice);
}

void AudioPlayer::Teach(const std::string& line) {
  // The stored gender is that of the character on the scene, which CharacterScene writes on its
  // first frame.
  if (PrefManager::GetValue<Gender>(PrefManager::kGender) == Gender::Female) return Say(line);
  ManagerSounds::PlayEffect(line);
}

void AudioPlayer::PlaySfx(const std::string& clipName, float) {
  // A request for a clip that is still playing is dropped, not queued.
  if (!ManagerSounds::GetPlayingAudioSource(clipName)) Say(clipName);
}

void AudioPlayer::PlayCharacterDscrptnSfx(CharacterType characterType) {
  if (auto character = Trades::Of(characterType)) Say(character->descriptionClipName);
}

void AudioPlayer::PlaySfxParallel(const std::string& clipName, float volume) {
  ManagerSounds::PlayEffect(clipName, 0, 0, false, {}, volume);
}

Ref<ItemAudioSource> AudioPlayer::PlayLoopSfxParallel(const std::string& clipName) {
  return ManagerSounds::PlayEffect(clipName, 0, 0, true);
}

// Takes the line by value, because the routine lives on after the caller's string may be gone. A
// line that isn't playing ends the wait at once.
Routine AudioPlayer::WaitFor(std::string line) {
  while (ManagerSounds::GetPlayingAudioSource(line)) co_await NextFrame();
}

void AudioPlayer::PlayReactionSfx(CharacterReactionType reaction) {
  auto gender = PrefManager::GetValue<Gender>(PrefManager::kGender);
  for (auto& lines : reactionClips) {
    if (lines.reactionType != reaction || lines.gender != gender) continue;
    // The first entry that fits decides, and its clip is remembered for StopReactionSound. If none
    // fits, nothing is said.
    return Say(_reactionSound = Utils::GetRandomElement(lines.audioClips));
  }
}

void AudioPlayer::StopReactionSound() {
  if (_instance && !_instance->_reactionSound.empty()) ManagerSounds::StopSound(_instance->_reactionSound);
}

void AudioPlayer::PlayCharacterIntroSfx(const Ref<CharacterModel>& character) {
  if (!_instance) return;
  _instance->_introduced = character;
  _instance->_introduction = _instance->StartRoutine(Introduce(character));
}

Routine AudioPlayer::Introduce(Ref<CharacterModel> character) {
  Say(character->clipName);
  co_await WaitFor(character->clipName);
  Say(character->descriptionClipName);
  co_await WaitFor(character->descriptionClipName);
  // Brings on the tools. An introduction that is stopped never gets here, so whoever stops it has
  // to raise the event if the tools should still come.
  EventController::OnCharacterEnteredScene.TriggerEvent();
}

void AudioPlayer::StopCharacterIntroduction() {
  if (!_instance || !_instance->_introduction) return;
  // Empties the handle as it stops the routine, so a second call returns at the check above. Both
  // clips are stopped, since either may be the one playing.
  std::exchange(_instance->_introduction, {}).Stop();
  ManagerSounds::StopSound(_instance->_introduced->clipName);
  ManagerSounds::StopSound(_instance->_introduced->descriptionClipName);
}

}  // namespace lumo::Occupations
