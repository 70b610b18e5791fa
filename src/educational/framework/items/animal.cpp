#include "educational/framework/items/animal.h"

namespace lumo::Educational {

REGISTER_TYPE(Item_Animal)

static constexpr float kQuiet = 0.3f;
static constexpr float kLead = 0.3f;  // seconds from a trigger until its animation shows

void Item_Animal::SpawnPet() {
  _animalPivotGO->transform->SetLocalScale(0);
  SetActive(true);
  Tween::Scale(_animalPivotGO, 1, 0.2f).SetEase(Ease::OutSine);
}

void Item_Animal::Bark() {
  ManagerSounds::PlayEffect(_animalSound, 0, kLead);
  _petAnimator->SetTrigger(_talkAnimation);
}

void Item_Animal::PlayHappy() {
  _petAnimator->SetTrigger("Happy2");
  if (!Sounds::IsPlaying(_happySound)) ManagerSounds::PlayEffect(_happySound, 0, kLead);
}

void Item_Animal::PlaySad() {
  if (std::exchange(_isPetPlaying, true)) return;
  ManagerSounds::PlayEffect(_sadSound, 0, 0, false, {}, kQuiet);
  _petAnimator->SetTrigger("Negative");
  StopRoutines();
  StartRoutine(Recover());
}

Routine Item_Animal::Recover() {
  co_await Seconds(kLead);
  co_await Seconds(_petAnimator->ClipLength());
  _isPetPlaying = false;
}

void Item_Animal::Feed(const std::string& sound, const std::string& trigger) {
  _isPetPlaying = true;
  Sounds::Loop(sound, kQuiet);
  _petAnimator->SetTrigger(trigger);
}

void Item_Animal::StopAnimalEatingSounds() {
  Sounds::Stop("fx_drink1");
  Sounds::Stop("fx_eat2");
}

void Item_Animal::OnPointerClick(PointerEvent&) {
  if (!_isPetPlaying) PlayHappy();
}

}  // namespace lumo::Educational
