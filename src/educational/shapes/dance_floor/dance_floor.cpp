#include "educational/shapes/dance_floor/dance_floor.h"

namespace lumo::Educational::Shapes::DanceFloor {

REGISTER_TYPE(DanceFloorCharacter)
REGISTER_TYPE(ItemDanceFloorLight)
REGISTER_TYPE(ItemTreeLight)
REGISTER_TYPE(Game_DanceFloor)

static constexpr float kPauseBetweenTaps = 2;

void Game_DanceFloor::Activate(const StartData&) {
  _clickDetector->ClickDetectedEvent.Set(this, &Game_DanceFloor::CheckCharacterHit);
  _clickDetector->SetClickEnabled(true);
  Invite(_danceFloorCharactersList.at(0));
}

void Game_DanceFloor::CheckCharacterHit(Ref<Clickable> hit) {
  Ref<DanceFloorCharacter> character = hit.As<DanceFloorCharacter>();
  if (!character) return;
  StartRoutine(MoveToDancefloorSequence(character));
  Log::Info("In");
}

Routine Game_DanceFloor::MoveToDancefloorSequence(Ref<DanceFloorCharacter> character) {
  Log::Info("NNN");
  Invite(character);
  _clickDetector->SetClickEnabled(false);
  co_await Seconds(kPauseBetweenTaps);
  _clickDetector->SetClickEnabled(true);
}

void Game_DanceFloor::Invite(const Ref<DanceFloorCharacter>& character) {
  character->StartRoutine(character->SpeechSequence(_danceFloorLocation->Position(), _tweaker.AnimationTime));
  ManagerSounds::PlayBackground(character->CharacterBackgroundAudio->name);
}

Routine DanceFloorCharacter::SpeechSequence(Vec3 danceFloorLocation, float animationTime) {
  for (auto& line : _characterSpeechAudioList) co_await Say(line);
  Tween::Move(this, danceFloorLocation, animationTime);
  PlayMoveAnimation();
  co_await Seconds(animationTime);
  co_await Say(_countClip);
  Tween::Move(this, _home, animationTime);
  PlayMoveoutAnimation();
}

Routine DanceFloorCharacter::Say(Ref<AudioClip> line) {
  float length = Sounds::Play(line);
  _animator->Say(ManagerSounds::GetPlayingAudioSource(line->name));
  co_await Seconds(length);
}

}  // namespace lumo::Educational::Shapes::DanceFloor
