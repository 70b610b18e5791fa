#pragma once

#include "educational/framework/game_base.h"
#include "engine/puppet/puppet.h"

namespace lumo::Educational {

// Templates "AnimalCat" and "AnimalDog": a pet that the child feeds and answers to. While it eats, drinks or is sad it
// is busy: taps and mistakes pass it by.
class Item_Animal : public Component, public PointerClickHandler {
  FIELDS(Component, _petAnimator, _animalPivotGO, _animalMouthTR, _animalSound, _happySound, _sadSound, _talkAnimation)
  Ref<Puppet> _petAnimator;
  Ref<SceneObject> _animalPivotGO;
  Ref<Transform> _animalMouthTR;
  std::string _animalSound, _happySound, _sadSound, _talkAnimation;

  void SpawnPet();
  void Hide() { SetActive(false); }
  void Bark();
  void PlayHappy();
  void PlaySad();
  // These go on until the game calls StopAnimalEatingSounds and SetPlayingFalse.
  void Eat() { Feed("fx_eat2", "Eating"); }
  void Drink() { Feed("fx_drink1", "Drinking"); }
  void StopAnimalEatingSounds();
  void SetPlayingFalse() { _isPetPlaying = false; }
  bool GetIsPlaying() const { return _isPetPlaying; }
  const Ref<Transform>& GetMouthTr() const { return _animalMouthTR; }

  void OnPointerClick(PointerEvent& event) override;
  void OnDestroy() override { StopAnimalEatingSounds(); }

 protected:
  bool _isPetPlaying = false;

 private:
  void Feed(const std::string& sound, const std::string& trigger);
  Routine Recover();
};

}  // namespace lumo::Educational
