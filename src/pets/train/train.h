#pragma once

#include "framework/ui/buttons/exit_buttons.h"
#include "pets/train/ride.h"
#include "toolkit/effects/balloon_system.h"
#include "toolkit/minigame/child_helper.h"
#include "toolkit/scenery/clouds.h"

namespace lumo::Pets {

// The pet rides with two friends. At five stops they board, get clothes, accessories and food, and go home.
// Pet, wagon and house of the same index belong together.
class MiniGamePetsParallax : public Component {
  FIELDS(Component, _parallaxDraggableItemList, _petsActiveList, _petHouses_dog, _petHouses_cat, _petHouseTransformList,
         _itemVehicle, _cloudSystem, _parallaxMovingContent, _childHelper, _balloonSystem, _confettiParticle, _party,
         _petsPositionArray, _backButton)
  METHODS(Component, Trigger_ButtonClick_Unload)
  void InitData(const Ref<PetProfile>& yardPet, const Ref<PetsParallaxScriptable>& parallaxScriptable);
  void ActivateScene();
  void Trigger_ButtonClick_Unload(bool sound) { Leave(false, sound); }

 private:
  static constexpr size_t kPets = 3;
  void PopulateWagons(const Ref<PetProfile>& yardPet);
  Routine MainGameStages();
  Routine Board();
  Routine GiveItems(std::vector<Content> content, std::string instruction);
  std::vector<Ref<Item_Parallax>> PopulateContent(std::vector<Content> arrayContent);
  Routine ActivateWish(Ref<Item_Parallax> item, float openingSeconds);  // until it is fulfilled
  Routine GoHome();
  Routine EndStage();
  Routine RideToNextStop();
  Routine Ride();
  Routine FinishLevel(size_t targets);
  void PlayConfetti();
  void ActivateHelper(bool active);
  void HelpNeeded();
  void Leave(bool isDone, bool playSound);

  std::vector<Ref<Item_Parallax>> _parallaxDraggableItemList;
  std::vector<Ref<Item_Pet_Parallax>> _petsActiveList;
  std::vector<Ref<Item_Wagon>> _petHouses_dog, _petHouses_cat;  // templates
  std::vector<Ref<Item_Wagon>> _petHousesList;
  std::vector<Ref<Transform>> _petHouseTransformList, _petsPositionArray;
  Ref<ItemVehicle> _itemVehicle;
  Ref<CloudSystem> _cloudSystem;
  Ref<Transform> _parallaxMovingContent;
  Ref<ChildHelper> _childHelper;
  Ref<BalloonSystem> _balloonSystem;
  Ref<ItemParticleSystem> _confettiParticle;
  Ref<Transform> _party;  // what is put up for it
  Ref<AbstractExitButton> _backButton;
  Ref<PetsParallaxScriptable> _parallaxScriptable;
  size_t _objectSnappedCount = 0;
};

}  // namespace lumo::Pets
