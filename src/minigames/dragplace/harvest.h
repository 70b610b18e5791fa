#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/item_wheel.h"
#include "minigames/dragplace/sort_size.h"

// Sorting by size at harvest time: a tractor brings three crates, drives off when they are full and comes back empty.
// The fifth load stays.

namespace lumo::DragPlace {

// Lies still on the ground.
class ItemProduct_SortSize_KW2 : public ItemProduct_SortSize {
  FIELDS(ItemProduct_SortSize)
  ItemProduct_SortSize_KW2() { _manner.pickUpSound = "fx_take1"; }

 private:
  void StartIdling() override {}
};

// A crate: it lights up under a product.
class ItemBox_SortSize_KW2 : public ItemBox_SortSize {
  FIELDS(ItemBox_SortSize, SR_Light)
  Ref<SpriteRenderer> SR_Light;

  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
};

// Its object's place is its nose; it drives to the right.
class ItemVehicle_SortSize : public Component {
  FIELDS(Component, arrayWheels, arrayBoxes, AN_Char, timeMoveIn, timeMoveOut)
  std::vector<Ref<ItemWheel>> arrayWheels;
  std::vector<Ref<ItemBox_SortSize>> arrayBoxes;
  Ref<Puppet> AN_Char;
  float timeMoveIn = 2.4f, timeMoveOut = 2;
  Event<std::string> CallBack;  // Told::kIn once it has parked, Told::kOut once it is out of sight

  void Init();
  void MoveIn(float screenEdge);
  void MoveOut(float screenEdge);
  void Moveing(bool bl);

 private:
  void Greet();

  float _parkingX = 0;
};

class MiniGame_SortSize_KW2 : public MiniGame_SortSize {
  FIELDS(MiniGame_SortSize, SC_ItemVehicle, SC_OpeningVehicle, PS_SmokeFromBack)
  MiniGame_SortSize_KW2() { _rounds = 5; }
  Ref<ItemVehicle_SortSize> SC_ItemVehicle;
  Ref<ItemVehicle_SortSize> SC_OpeningVehicle;  // the tractor alone, on its way to fetch the crates
  Ref<ItemParticleSystem> PS_SmokeFromBack;

 private:
  Routine StartGame() override;
  void DriveAcross();
  Routine DelayTryNext() override;
  void Reward(bool isLastRound) override;
  float ScreenEdge() const { return gameCamera->ScreenToWorld(Screen::Size()).x; }
};

}  // namespace lumo::DragPlace
