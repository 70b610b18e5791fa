#pragma once

#include "minigames/dragplace/box_colors.h"

// Three more games of colour boxes; each tells only what it does otherwise.

namespace lumo::DragPlace {

// Flower pots: no title and no praise, star and win come at once. A full row is watered.
class MiniGame_BoxColors_KW1 : public MiniGame_BoxColors {
  FIELDS(MiniGame_BoxColors, TR_Can, PS_Water)
  Ref<Transform> TR_Can;
  Ref<ParticleSystem> PS_Water;

  void OnFirstFrame() override;

 private:
  void Reward(bool isLastRound) override;
  Routine WaterTheRow();
};

// A box and the toys that have its placeID as their objectID.
struct DataToyColors {
  Ref<ItemBox_BoxColors> itemBox;
  std::vector<Ref<ItemProduct_BoxColors>> arrayProducts;
  RECORD(itemBox, arrayProducts)
};

// Toy chests: of four colours one is left out each round; the others bring their box and one of their toys.
class MiniGame_BoxColors1 : public MiniGame_BoxColors {
  FIELDS(MiniGame_BoxColors, arrayProductRows, TR_Cat)
  // The boxes of the first three rows and the first three toys of the first row stand where boxes and toys appear.
  std::vector<DataToyColors> arrayProductRows;
  Ref<Transform> TR_Cat;  // or none; it hides behind the chests

  void OnFirstFrame() override;

 protected:
  virtual float TimeToLookAt(const ItemProduct_BoxColors&) const { return 0.9f; }
  float _pauseBeforeInstruction = 0.3f;

 private:
  void TouchDownProductDetails(Vec2 point) override;
  Routine Introduce();
  void Reward(bool isLastRound) override;
  Routine LookOut();
  void CreateLevel() override;
  Routine DelayGrow(float delay) override;

  std::vector<Vec3> _arrayBoxPositions, _arrayProductPositions;
  bool _alreadyClicked = false;
};

// Says its name and floats.
class ItemProduct_BoxColors_KW2 : public ItemProduct_BoxColors {
  FIELDS(ItemProduct_BoxColors, soundName)
  std::string soundName;
  float nameSeconds = 0;  // as it was last spoken

  void Init() override;
  void Appear() override;

 private:
  void StartIdling() override { FloatInAir(); }
};

// Glows under a toy and says its colour when it takes one.
class ItemBox_BoxColors_KW2 : public ItemBox_BoxColors {
  FIELDS(ItemBox_BoxColors, SR_Glow, soundColor)
  ItemBox_BoxColors_KW2() { _shownScale = 1; }
  Ref<SpriteRenderer> SR_Glow;
  std::string soundColor;

  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
};

// Toys at night: the toy chests with toys and boxes that speak.
class MiniGame_BoxColors_KW2 : public MiniGame_BoxColors1 {
  FIELDS(MiniGame_BoxColors1)
  MiniGame_BoxColors_KW2() { _pauseBeforeInstruction = 0.8f; }

 private:
  float TimeToLookAt(const ItemProduct_BoxColors& toy) const override;
};

}  // namespace lumo::DragPlace
