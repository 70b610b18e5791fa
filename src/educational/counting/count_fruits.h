#pragma once

#include "educational/counting/counting_game.h"
#include "educational/framework/items/keepsakes.h"

// Count the fruits on the tree and tap the basket with their number: they fly into it, and it hops away.
namespace lumo::Educational::Counting {

class Item_Basket : public ItemCountingClickable {
  FIELDS(ItemCountingClickable, _contentPivotGO, _fruitsPlaceTransformList, _contentRenderersList)
  Ref<Transform> _contentPivotGO;  // carries the fruits

  void Init();
  void JumpInScene(float power, float time, Ease ease) { JumpInFromBelow(transform, _defPosition, power, time, ease); }
  void ShakeObject(Callback<> afterRotatingAction) override;
  void Hide(float time, float scale, Ease ease, Callback<> AfterHideAction = {}) override;
  void HideCorrect(float time, Ease ease, float jumpPower);
  void RefillPlaces(size_t fruits);
  Vec3 GetRandomPosition() { return Utils::GetRandomElementAndRemove(_fruitsPlaceTransformsActiveList)->Position(); }

 private:
  std::vector<Ref<Transform>> _fruitsPlaceTransformList, _fruitsPlaceTransformsActiveList;  // all, and the free ones
  Pictures _contentRenderersList;
  Vec3 _defPosition, _pivotScale;
};

struct CountFruitsTD {
  float DelayBeforeRoundStart = 0.1f, FruitsSpawnTime = 0.4f, DelayAfterSingleFruitsSpawn = 0.2f;
  float DelayAfterAllFruitsSpawn = 0.2f, BasketJumpPower = 5, BasketJumpTime = 0.4f, DelayAfterSingleBasketJump = 0.4f;
  float DelayBeforeRoundEnd = 1.4f, FruitHideTime = 0.2f, DelayAfterSingleFruitHide = 0.2f, BasketHideTime = 0.4f;
  float DelayAfterSingleBasketHide = 0.4f, DelayBeforeCorrectBasketHide = 0.2f, CorrectBasketHideTime = 0.6f;
  float CorrectBasketJumpPower = 8, DelayAfterCorrectBasketHide = 0.6f;
  Ease FruitsSpawnEase = Ease::InSine, BasketJumpEase = Ease::InSine, FruitHideEase = Ease::InQuad;
  Ease BasketHideEase = Ease::InSine, CorrectBasketHideEase = Ease::InSine;
  Ref<AudioClip> FruitsSpawnSound, BasketJumpSound, FruitHideSound, CorrectBasketHideSound;
  RECORD(DelayBeforeRoundStart, FruitsSpawnTime, DelayAfterSingleFruitsSpawn, DelayAfterAllFruitsSpawn, BasketJumpPower,
         BasketJumpTime, DelayAfterSingleBasketJump, DelayBeforeRoundEnd, FruitHideTime, DelayAfterSingleFruitHide,
         BasketHideTime, DelayAfterSingleBasketHide, DelayBeforeCorrectBasketHide, CorrectBasketHideTime,
         CorrectBasketJumpPower, DelayAfterCorrectBasketHide, FruitsSpawnEase, BasketJumpEase, FruitHideEase,
         BasketHideEase, CorrectBasketHideEase, FruitsSpawnSound, BasketJumpSound, FruitHideSound,
         CorrectBasketHideSound)
};

class Game_CountFruits : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _basketList, _fruitList, _fruitContainerTransform, _harvest, _harvestPlaces)
  void Activate(const StartData& startData) override;

 private:
  void Init() override;
  void PrepareRound() override;
  void TakeFruitsBack();
  void ChooseRandomSprite() override;
  void ChooseNumber();
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;
  Routine FillBasket(Ref<Item_Basket> basket);
  void KeepForTheParty(const Ref<Item_Basket>& basket);
  void BringHarvest(const Ref<Item_Basket>& last);
  void SetRoundOpen(bool open) override;

  CountFruitsTD _tweaker;
  std::vector<Ref<Item_Basket>> _basketList;
  std::vector<Ref<ItemCountable>> _fruitList, _fruitActiveList;
  Ref<Transform> _fruitContainerTransform;
  Ref<Keepsakes> _harvest;  // the full baskets of earlier rounds
  std::vector<Ref<Transform>> _harvestPlaces;
  std::vector<CountingDataPair> _countingNumbersDataList;  // a range for each round
};

}  // namespace lumo::Educational::Counting
