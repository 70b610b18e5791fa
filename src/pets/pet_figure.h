#pragma once

#include "framework/ui/audio/item_audio_source.h"
#include "pets/pets_data.h"
#include "toolkit/pieces/pet_pieces.h"

namespace lumo::Pets {

// What the child sees and hears of a pet, wherever it is.
class PetFigure : public Component {
  FIELDS(Component, puppet, dirt)
  Ref<Puppet> puppet;
  Ref<ManagerDirt> dirt;
  Ref<PetProfile> profile;

  void Become(const Ref<PetProfile>& pet);
  bool IsCat() const { return profile->petType == PetType::CAT; }
  const PetsFxActionsSO& Actions() const { return *profile->actions; }
  Vec3 Mouth() const { return puppet->Bone("mouth")->Position(); }

  void PlayTalk();
  void PlaySad();
  void PlayHappy(float delay, bool playSound = true);
  Routine WaitBeforeAnim(std::string trigger, int playTimes = 1);
  Routine WaitForRest();
  void Wear(SlotType type, const std::string& id);  // an empty id takes it off
  static std::string SlotOf(SlotType type);         // empty but for accessories

 private:
  Ref<Voice> _happyVoice;
};

}  // namespace lumo::Pets
