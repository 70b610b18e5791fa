#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"
#include "toolkit/minigame/round_records.h"

// Eat it or wear it: one thing after the other goes into the fridge or the wardrobe, until both are full.

namespace lumo::DragPlace {

class ItemProduct_SortFoodAndWardrobe : public Product {
  FIELDS(Product)
  ItemProduct_SortFoodAndWardrobe() { _manner = {.restOrder = 25, .heldOrder = 30, .saysTryAgain = TryAgain::Never}; }
  void Appear(const DataSpriteSound& data);
  void ShakeAndBack() override;
};

// It reports "Finished" for each thing that it has taken.
class Container_SortFoodAndWardrobe : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, SC_ProgressIndicator, SC_ParticleCorrect, animatorContainer, GO_DoorClosed, GO_DoorOppened,
         arrayStock, standing, lodger)
  Ref<ProgressIndicatorSimple> SC_ProgressIndicator;  // its count is how many things fill it
  Ref<ItemParticleSystem> SC_ParticleCorrect;
  Ref<Animator> animatorContainer;
  Ref<SceneObject> GO_DoorClosed, GO_DoorOppened;
  std::vector<Ref<SpriteRenderer>> arrayStock;  // show what was put away, behind the open door
  std::vector<Ref<Sprite>> standing;            // things that fill these from the last one: boots don't hang
  Ref<Puppet> lodger;                           // moves in when it is half full, and looks out

  void Activate();
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  void Win();
  Ref<Sprite> Latest() const { return _latest; }

 private:
  Routine PutAway(Ref<ItemDrag> product);
  Ref<SpriteRenderer> RoomFor(const Ref<Sprite>& thing) const;
  Routine ShowLodger();
  void SetOpen(bool isOpen);

  size_t _stored = 0;
  Ref<Sprite> _latest;
  bool _isOpen = false;
};

class MiniGame_SortFoodAndWardrobe : public RoundGame {
  FIELDS(RoundGame, SC_ParticleSmoke, currentProduct, arrayContainers, arraySpritesData, child, basket)
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemProduct_SortFoodAndWardrobe> currentProduct;
  std::vector<Ref<Container_SortFoodAndWardrobe>> arrayContainers;
  std::vector<DataSpriteSound> arraySpritesData;  // still to be sorted; pictures tell the kind: "sort_food_apple"
  Ref<Puppet> child;                              // in pyjamas, and hungry
  Ref<Transform> basket;                          // everything comes in it

  void OnFirstFrame() override;
  void TouchDownProductDetails(Vec2 point) override;
  void TouchUpProductDetails(const Ref<ItemDrag>& itemDrag) override;

 private:
  void Dance();
  void FillTheBasket();
  Routine DelayStartGame();
  Routine DelayTryNext(float time);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void GoOn(float time);
  void Eat(const std::string& food);

  int _countCorrects = 0;
  bool _alreadyClicked = false;
};

}  // namespace lumo::DragPlace
