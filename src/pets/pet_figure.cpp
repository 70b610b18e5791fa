#include "pets/pet_figure.h"

#include "pets/pets_pieces.h"

namespace lumo::Pets {

REGISTER_TYPE(PetsFxActionsSO)
REGISTER_TYPE(PetProfile)
REGISTER_TYPE(Pets_Yard_Scriptable)
REGISTER_TYPE(PetsParallaxScriptable)
REGISTER_TYPE(PetFigure)

void PetFigure::Become(const Ref<PetProfile>& pet) {
  profile = pet;
  puppet->design = pet->design;
}

void PetFigure::PlayTalk() {
  puppet->SetTrigger(IsCat() ? "Meow" : "Bark1");
  Play(Actions().HelloSoundFx, 1, 0.7f);
}

void PetFigure::PlaySad() {
  puppet->SetTrigger("Negative");
  Play(Actions().SadSoundFx, IsCat() ? 0.5f : 1);
}

void PetFigure::PlayHappy(float delay, bool playSound) {
  puppet->SetTrigger("Happy2");
  if (playSound && !IsHeard(_happyVoice)) _happyVoice = Play(Actions().HappySoundFx, 1, delay);
}

Routine PetFigure::WaitBeforeAnim(std::string trigger, int playTimes) {
  for (int i = 0; i < playTimes; ++i) {
    puppet->SetTrigger(trigger);
    co_await Seconds(0.3f + puppet->ClipLength());
  }
}

Routine PetFigure::WaitForRest() {
  while (!puppet->IsResting()) co_await NextFrame();
}

std::string PetFigure::SlotOf(SlotType type) {
  return type >= SlotType::Glasses && type <= SlotType::moustache ? std::string(EnumName(type)) : "";
}

void PetFigure::Wear(SlotType type, const std::string& id) {
  if (type == SlotType::Clothes) return puppet->SetSkin(id.empty() ? "clothes_0" : id);
  if (std::string slot = SlotOf(type); !slot.empty()) puppet->SetAttachment(slot, id);
}

}  // namespace lumo::Pets
