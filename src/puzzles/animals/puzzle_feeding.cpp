#include "puzzles/animals/puzzle_feeding.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/utils.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Feeding_VoiceLines)
REGISTER_TYPE(Puzzle_Feeding)

// Its own food, and any two that it doesn't eat.
static std::vector<PuzzleContent> PopulateFeedingArray(PuzzleContentFeeding menu) {
  Utils::Shuffle(menu.WrongContentArray);
  return {menu.correctContent, menu.WrongContentArray[0], menu.WrongContentArray[1]};
}

const PuzzleContentFeeding* Puzzle_Feeding::GetCorrectFeedingObject(const std::string& animalID) const {
  auto found = std::ranges::find(_animalsFeedingArray, animalID, &PuzzleContentFeeding::GetCorrectID);
  return found == _animalsFeedingArray.end() ? nullptr : &*found;
}

Routine Puzzle_Feeding::Play() {
  constexpr int helpings = 3;
  const std::string animal = currentObject->objectID;
  const PuzzleContentFeeding* menu = GetCorrectFeedingObject(animal);
  if (!menu || menu->WrongContentArray.size() < 2) {
    Log::Error("There is no menu for " + animal);
    CallBack_PuzzleDone(0, false);
    co_return;
  }
  if (_firstDelay) co_await Seconds(1);
  _FVL_voicelines->Play_WhatDoesAnimalEat(animal);
  co_await Seconds(2);
  for (int i = 0; i < helpings; ++i) {
    co_await BringIn(PopulateFeedingArray(*menu));
    co_await Seconds(0.1f);
    co_await AwaitDrop(animal);
    _FVL_voicelines->StopRoutines();  // the hand may have begun to ask again
    co_await PlayFoodAnimation(*menu);
    co_await PlayActionAfterSequence();
  }
  co_await Seconds(0.2f);
  _FVL_voicelines->Play_AnimalEats(animal);
  co_await Seconds(1.5f);
  CallBack_PuzzleDone(0, false);
}

void Puzzle_Feeding::ShowHint() {
  if (Wanted() && Speech::MayAskAgain()) _FVL_voicelines->Play_WhatDoesAnimalEat(currentObject->objectID);
  CarePuzzle::ShowHint();
}

void Puzzle_Feeding::OpenMouth(const PuzzleContentFeeding& menu) {
  constexpr int inFront = 100;
  _mouth = SceneObject::Create("Mouth", currentObject->TR_Picture)->Add<SpriteRenderer>();
  _mouth->sprite = _openMouth;
  _mouth->order = inFront;
  _mouth->transform->SetLocalPosition(menu.mouth);
  Tween::Scale(_mouth, menu.mouthWidth / _openMouth->Size().x, 0.3f).SetFrom(0.0f).SetEase(Ease::OutBack);
}

Routine Puzzle_Feeding::PlayFoodAnimation(const PuzzleContentFeeding& menu) {
  constexpr float flight = 0.6f, bite = 0.22f, closed = 0.2f;
  OpenMouth(menu);
  const Vec3 middle = _mouth->Position();
  ManagerSounds::PlayEffect("fx_cartoonslip", 0, 0, false, {}, 0.5f);
  Tween::Jump(_given, middle, {.power = 3, .duration = flight}).SetEase(Ease::InOutSine);
  Tween::Scale(_given, _given->transform->LocalScale() / 7, flight);
  co_await Seconds(flight);

  ManagerSounds::PlayEffect("fx_page17", 0, 0, false, {}, 0.5f);
  _IPS_starParticle->SetPosition(middle);
  _IPS_starParticle->Play();
  _given->SetActive(false);
  const Vec3 open = _mouth->transform->LocalScale();
  Tween::Scale(_mouth, {open.x, open.y * closed, 1}, bite).SetLoops(-1, LoopType::Yoyo);
  co_await Seconds(0.5f);

  currentObject->PlayActionAnimation();
  ManagerSounds::PlayEffect("fx_eat1");
  co_await Seconds(2);
  ManagerSounds::StopSound("fx_eat1");
  CloseMouth();
}

void Puzzle_Feeding::CloseMouth() {
  if (_mouth) Destroy(Ref<SceneObject>(_mouth->object));
}

void Puzzle_Feeding::Clear() {
  CarePuzzle::Clear();
  CloseMouth();
  _FVL_voicelines->StopRoutines();
  ManagerSounds::StopSound("fx_eat1");
  _IPS_starParticle->Hide();
}

const Animal_Sounds* Feeding_VoiceLines::SoundsOf(const std::string& animalID) const {
  auto found = std::ranges::find(_AS_arraySounds, animalID, &Animal_Sounds::animal_ID);
  if (found != _AS_arraySounds.end()) return &*found;
  Log::Error("not found sound");
  return nullptr;
}

void Feeding_VoiceLines::Play_WhatDoesAnimalEat(const std::string& animalID) {
  const Animal_Sounds* own = SoundsOf(animalID);
  if (!own) return;
  StopRoutines();
  StartRoutine(PlayVoiceSequence({own->useAn ? _AES_what_does_an : _AES_what_does_a, own->ES_animal_sound, _AES_eat}));
}

void Feeding_VoiceLines::Play_AnimalEats(const std::string& animalID) {
  if (const Animal_Sounds* own = SoundsOf(animalID))
    StartRoutine(PlayVoiceSequence({own->ES_animal_sound, _AES_eats, own->ES_food_sound}));
}

Routine Feeding_VoiceLines::PlayVoiceSequence(std::vector<EatSound> pieces) {
  for (auto& piece : pieces)
    if (auto voice = ManagerSounds::PlayEffect(piece.filename))
      co_await Seconds(voice->source->Clip()->length + piece.offset_ms);
}

}  // namespace lumo::Puzzles
