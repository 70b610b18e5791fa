#pragma once

#include "framework/ui/buttons/exit_buttons.h"
#include "pets/yard/pets_analytics.h"
#include "pets/yard/reactions.h"
#include "pets/yard/side_board.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo::Pets {

// The module's main screen: it wires the pet, its wishes, the reactions and the side board to one another.
class MiniGame_Pets_Yard : public Component {
  FIELDS(Component, _childHelper, _garden, _itemBowlFood, _itemBowlWater, _petsWishBubble, _petsAnimationsYard,
         _itemSideBoard, _itemButtonShower, _itemButtonParallax, _itemPet, _hearts)
  METHODS(Component, OnTubSceneButtonClick, Trigger_buttonClick_LoadParallax)
  Event<GameParameterBuilder> GameExitEvent;

  void StartGameWithPet(const Ref<Pets_Yard_Scriptable>& pet, const Ref<AbstractExitButton>& exitButton);
  const Ref<ItemPet>& GetCurrentPet() const { return _itemPet; }
  bool IsFree() const { return _isAnimationDone; }  // no reaction runs

  void OnTubSceneButtonClick();
  void Trigger_buttonClick_LoadParallax();
  void DeactivateScene();
  void ActivateScene(const Ref<ManagerDirt>& dirtFromBath);
  void AfterSceneActivation();

 private:
  void WirePet();
  void InitWishBubble();
  void WireSideBoard();
  void StartSounds();
  void SpawnBowls(bool spawn, bool anim);
  void SetBubbleSatisfied(bool satisfied);
  Routine ShowWishOutcome(bool satisfied);
  void OnAnimationState(bool state);
  void EnableWays(bool enabled);
  void ShowTutorials();
  void TapComplete();
  void OnGameExit();

  Ref<ChildHelper> _childHelper;
  Ref<SpriteRenderer> _garden;
  Ref<ItemBowl> _itemBowlFood, _itemBowlWater;
  Ref<WishBubble> _petsWishBubble;
  Ref<Pets_Animations_Yard> _petsAnimationsYard;
  Ref<ItemSideBoard> _itemSideBoard;
  Ref<ItemButton> _itemButtonShower, _itemButtonParallax;
  Ref<ItemPet> _itemPet;
  Ref<ItemParticleSystem> _hearts;  // when its wish has come true
  Ref<AbstractExitButton> _exitButton;
  RoutineHandle _outcome;
  bool _knowsTheTabs = false, _isAnimationDone = true;
};

}  // namespace lumo::Pets
