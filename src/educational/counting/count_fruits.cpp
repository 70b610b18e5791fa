#include "educational/counting/count_fruits.h"

#include "toolkit/effects/dancing.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_CountFruits)
REGISTER_TYPE(Item_Basket)

// ---- the rules

void Game_CountFruits::Activate(const StartData& startData) {
  auto& data = StartDataAs<CountingGamesDataMultiple>(startData);
  _countingNumbersDataList = data.CountingGamesDataList;
  _countingGameContentSpritesList = data.CountingGameContentSpriteList;
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void Game_CountFruits::Init() {
  for (auto& fruit : _fruitList) AddCountable(fruit);
  for (auto& basket : _basketList) {
    basket->Init();
    AddAnswer(basket);
  }
}

void Game_CountFruits::PrepareRound() {
  CountingGamesBase::PrepareRound();
  TakeFruitsBack();
  ChooseRandomSprite();
  ChooseNumber();
  StartRoutine(RoundStartSequence());
}

void Game_CountFruits::ChooseRandomSprite() {
  Ref<Sprite> picture = TakeRandomSprite().CountingSprite;
  for (auto& fruit : _fruitList) fruit->SetSprite(picture);
}

void Game_CountFruits::ChooseNumber() {
  const CountingDataPair& range = _countingNumbersDataList.at(_roundsPlayed);
  _minimumAnswerValue = range.MinimumNumber;
  _maximumAnswerValue = range.MaximumNumber;
  _fruitActiveList = Utils::GetElementsDistinctRandomly(_fruitList, DealNumbers());
}

Routine Game_CountFruits::RoundStartSequence() {
  const CountFruitsTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  for (auto& fruit : _fruitActiveList) {
    GrowIn(fruit->transform, 1, td.FruitsSpawnTime, td.FruitsSpawnEase);
    Sounds::Play(td.FruitsSpawnSound);
    co_await Seconds(td.DelayAfterSingleFruitsSpawn);
  }
  co_await Seconds(td.DelayAfterAllFruitsSpawn);
  for (auto& basket : _basketList) {
    basket->JumpInScene(td.BasketJumpPower, td.BasketJumpTime, td.BasketJumpEase);
    CallLater(0.1f, [sound = td.BasketJumpSound] { Sounds::Play(sound); });
    co_await Seconds(td.DelayAfterSingleBasketJump);
  }
  co_await Sounds::Say(gameIntroductionAudio());
  SetRoundOpen(true);
}

Routine Game_CountFruits::RoundEndSequence() {
  const CountFruitsTD& td = _tweaker;
  Ref<Item_Basket> right = WithID(_basketList, _correctAnswer);
  co_await Seconds(td.DelayBeforeRoundEnd);
  co_await FillBasket(right);
  for (auto& basket : _basketList) {
    if (basket == right) continue;
    basket->Hide(td.BasketHideTime, 0, td.BasketHideEase);
    co_await Seconds(td.DelayAfterSingleBasketHide);
  }
  co_await Seconds(td.DelayBeforeCorrectBasketHide);
  if (!IsLastRound()) {
    KeepForTheParty(right);
    Sounds::Play(td.CorrectBasketHideSound);
    right->HideCorrect(td.CorrectBasketHideTime, td.CorrectBasketHideEase, td.CorrectBasketJumpPower);
  }
  co_await Seconds(td.DelayAfterCorrectBasketHide);
  CheckForGameCompletion();
  if (_roundsPlayed == _roundsToPlay) BringHarvest(right);
}

// The baskets that have left are back, and the last one joins their row.
void Game_CountFruits::BringHarvest(const Ref<Item_Basket>& last) {
  constexpr float kWay = 0.5f, kHop = 0.4f;
  const Ref<Transform>& place = _harvestPlaces.back();
  Tween::Scale(last, place->LocalScale(), kWay);
  Tween::Jump(last, place->Position(), {.power = 1, .duration = kWay}).OnComplete(this, [last] {
    KeepHopping(last->transform, kHop);
  });
  _harvest->AddAll();
}

void Game_CountFruits::KeepForTheParty(const Ref<Item_Basket>& basket) {
  const auto place = std::ranges::find_if(_harvestPlaces, [](auto& each) { return each->Children().empty(); });
  if (place != _harvestPlaces.end()) Copy(basket->_contentPivotGO, *place)->SetLocalPosition(Vec3());
}

void Game_CountFruits::TakeFruitsBack() {
  for (auto& fruit : _fruitActiveList) {
    fruit->Activate(false);
    fruit->transform->SetParent(_fruitContainerTransform);
    fruit->GoToPosition({}, false, 0, Ease::Linear, true);
  }
}

Routine Game_CountFruits::FillBasket(Ref<Item_Basket> basket) {
  constexpr float kScaleInBasket = 0.6f;
  const CountFruitsTD& td = _tweaker;
  basket->RefillPlaces(_fruitActiveList.size());
  auto moveIn = [&](size_t number) {
    const Ref<ItemCountable>& fruit = _fruitActiveList[number];
    fruit->transform->SetParent(basket->_contentPivotGO);
    fruit->ResetCountable();
    fruit->GoToPosition(basket->GetRandomPosition(), true, td.FruitHideTime, td.FruitHideEase);
    fruit->ScaleOverTime(kScaleInBasket, true, td.FruitHideTime);
    Sounds::Play(td.FruitHideSound);
  };
  co_await CountAloud(_fruitActiveList.size(), moveIn, {.beat = td.DelayAfterSingleFruitHide});
}

void Game_CountFruits::SetRoundOpen(bool open) {
  CountingGamesBase::SetRoundOpen(open);
  for (auto& fruit : _fruitActiveList) fruit->EnableCollider(open);
}

// ---- a basket

void Item_Basket::Init() {
  _defPosition = Position();
  _pivotScale = _contentPivotGO->LocalScale();
}

// The first spots are the lowest: no fruit hovers over an empty one.
void Item_Basket::RefillPlaces(size_t fruits) {
  _fruitsPlaceTransformsActiveList = _fruitsPlaceTransformList;
  _fruitsPlaceTransformsActiveList.resize(std::min(_fruitsPlaceTransformList.size(), fruits));
}

void Item_Basket::ShakeObject(Callback<> afterRotatingAction) {
  RockInRed(transform, _contentRenderersList, std::move(afterRotatingAction));
}

void Item_Basket::Hide(float time, float scale, Ease ease, Callback<> AfterHideAction) {
  Sounds::Play("fx_page17");
  Tween::Scale(_contentPivotGO, scale, time).SetEase(ease).OnComplete(this, [this, AfterHideAction] {
    SetActive(false);
    AfterHideAction();
    _contentPivotGO->SetLocalScale(_pivotScale);
  });
}

void Item_Basket::HideCorrect(float time, Ease ease, float jumpPower) {
  constexpr float kOutOfSight = 30;
  Tween::Jump(this, Vec3(kOutOfSight, Position().y), {.power = jumpPower, .duration = time})
      .SetEase(ease)
      .OnComplete(this, [this] { SetActive(false); });
}

}  // namespace lumo::Educational::Counting
