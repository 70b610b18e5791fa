#pragma once

#include "minigames/rocket/cargo.h"

namespace lumo::RocketAdventure {

class ItemGem_RocketAdventurePart2 : public ItemDragable_RocketAdventurePart2 {
  FIELDS(ItemDragable_RocketAdventurePart2, _visual, _trailParticles, _afterHideStar)
  ItemGem_RocketAdventurePart2() { _manner.saysTryAgain = TryAgain::WhenRefused; }
  Ref<Sprite> Visual() const { return _visual->sprite; }

  void Spawn(Vec2 pos);  // glides in with the ground
  void Hide(bool anim) override;
  void GoBackToAirAftercartRecieve();
  void OnCartEnter();
  void PlayEmplaceSfx();
  void TouchDown() override;
  void CheckConditions() override;

 private:
  void StartIdling() override { StartFloatingInAir(); }
  void StartFloatingInAir();
  void StopFloatingInAir();
  Routine FlyOff();

  Ref<SpriteRenderer> _visual;
  Ref<ItemParticleSystem> _trailParticles;
  Ref<Transform> _afterHideStar;
};

// What the cart wishes for: three bubbles lead to a cloud.
class ItemCloud_RocketAdventurePart2 : public Component {
  FIELDS(Component, _dots, _messageBox, _demandedGemRenderer, _dotTweenDuration)
  void Show(const Ref<Sprite>& gem);
  void Hide();

 private:
  Routine Open();

  std::vector<Ref<Transform>> _dots;
  Ref<Transform> _messageBox;  // like the dots, it rests at its parent's place
  Ref<SpriteRenderer> _demandedGemRenderer;
  float _dotTweenDuration = 0.03f;
};

class ItemAntena_RocketAdventurePart2 : public Component {
  FIELDS(Component, _head, _signal)
  void SearchGemsWithLowSignal();
  void IncreaseSignalWhenGemsFound();
  void StopAnimating() { TurnTo(0); }

 private:
  Tween TurnTo(float degrees);  // and falls silent
  Routine Beep(float pause, float shown);

  Ref<Transform> _head, _signal;
};

// The full cart, to be dragged into the rocket.
class CartAsDragable_RocketAdventurePart2 : public ItemDragable_RocketAdventurePart2 {
  FIELDS(ItemDragable_RocketAdventurePart2, _rope)
  void MakeDragable();
  void HideRope() { _rope->SetActive(false); }

 private:
  void StartIdling() override { StartScaling(); }
  void StopIdling() override { HideRope(); }
  void StartScaling();

  Ref<Transform> _rope;
};

// Takes the gem that it asks for, and tells how far it is.
class ItemGemCart_RocketAdventurePart2 : public ItemPlace_RocketAdventurePart2 {
  FIELDS(ItemPlace_RocketAdventurePart2, cloud, antena, _pickedGemsContainer, _gemPositions, _wheels, _gemTakeParticles,
         _body)
  static constexpr const char *kTakes = "instantly", *kHasIt = "catch", *kOthersMayGo = "hide", *kIsReady = "finish";
  Ref<ItemCloud_RocketAdventurePart2> cloud;
  Ref<ItemAntena_RocketAdventurePart2> antena;

  void Spawn();
  void Animate();  // it rolls
  void StopAnimating();
  void DemandGem(const Ref<ItemGem_RocketAdventurePart2>& gem);
  void Take(const Ref<ItemDrag>& product) override;
  bool IsFull() const { return _gemPositionsIndex == _gemPositions.size(); }
  Ref<CartAsDragable_RocketAdventurePart2> ConverToDragable();  // this component goes soon after

 private:
  Routine Catch(Ref<ItemGem_RocketAdventurePart2> gem);

  Ref<Transform> _pickedGemsContainer, _body;
  std::vector<Vec2> _gemPositions;
  std::vector<Ref<Transform>> _wheels;
  Ref<ItemParticleSystem> _gemTakeParticles;
  size_t _gemPositionsIndex = 0;
};

}  // namespace lumo::RocketAdventure
