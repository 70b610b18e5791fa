#pragma once

#include "pets/yard/pet.h"
#include "pets/yard/wish_bubble.h"
#include "toolkit/scenery/candy_rain.h"

namespace lumo::Pets {

// Drops from above the screen with a toy on its end, swings, and goes up again.
class BallRope : public Component {
  FIELDS(Component, posY, PosYTablet, interval, rotationDeg, SR_objectOnRope, Dropease, RotationEase, _arrayfxRope)
  Routine Dangle(Ref<Sprite> toy, float x);

 private:
  float posY = 0, PosYTablet = 0, interval = 0.5f, rotationDeg = 8;
  Ref<SpriteRenderer> SR_objectOnRope;
  Ease Dropease = Ease::Linear, RotationEase = Ease::Linear;
  std::vector<std::string> _arrayfxRope{"fx_piu1", "fx_piu2", "fx_piu3"};
};

// The little scenes that follow when the pet is given food, a drink or a toy; one at a time.
class Pets_Animations_Yard : public Component {
  FIELDS(Component, _itemPet, _wishBubble, _itemBowlFood, _itemBowlWater, _ballRope, _candyRainFood, _candyRainToy,
         _starParticle, _smokeParticleElement, _pointATransform, _pointBTransform, _boneTransform, _eatingSoundArray,
         _cheerSoundArray)
  Event<bool> AnimationStateAction;  // false when one starts, true when it is over

  void FoodAnimation(Ref<ScrollableItem> food);
  void ToyAnimation(Ref<ScrollableItem> toy);

 private:
  using Item = Ref<ScrollableItem>;
  Routine React(Item item, WishBubble::Kind kind, Routine scene);
  Routine PlayFoodPack(Item food);
  Routine PlayFoodAnimation(Item food);
  Routine Eat();
  Routine PlayDrinkAnimation(Item drink);
  Routine ToyScene(const Item& toy);
  Routine PlayRopingAnimation(Item toy);
  Routine PlayBallRollingAnimation(Item toy);
  Routine PlayRollingAnimation(Item toy, std::string anim);
  Routine PlayMouse(Item toy);
  Routine PlayThrowing(Item toy, std::string anim);
  Routine PlayCandy(Item toy);
  Routine PlayPlayingAnimation(std::string anim, int playTimes, Ref<Sprite> held);
  Routine JumpAndVanish(Item toy, Vec3 to, std::string sound);
  void Cheer();
  PetFigure& Pet() const { return *_itemPet->figure; }

  Ref<ItemPet> _itemPet;
  Ref<WishBubble> _wishBubble;
  Ref<ItemBowl> _itemBowlFood, _itemBowlWater;
  Ref<BallRope> _ballRope;
  Ref<CandyRain> _candyRainFood, _candyRainToy;
  Ref<ItemParticleSystem> _starParticle;
  Ref<ParticleElement> _smokeParticleElement;
  Ref<Transform> _pointATransform, _pointBTransform, _boneTransform;
  std::vector<std::string> _eatingSoundArray{"fx_eat1", "fx_eat2"}, _cheerSoundArray{"fx_children_chear2", "fx_cheers"};
};

}  // namespace lumo::Pets
