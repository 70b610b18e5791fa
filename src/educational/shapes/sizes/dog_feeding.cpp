#include "educational/shapes/sizes/dog_feeding.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(Game_DogFeeding)
REGISTER_TYPE(Item_Food)

static constexpr float kBeat = 0.2f;

// ---- the rules

void Game_DogFeeding::Activate(const StartData& startData) {
  if (!_itemAnimal) _itemAnimal = GetInChildren<Item_Animal>();
  onWrongAction.Add(_itemAnimal, &Item_Animal::PlaySad);
  Game_SizesBase::Activate(startData);
}

void Game_DogFeeding::SetData() {
  bool bowls = IsBowlRound();
  bowls ? UseFirst(_itemBowlList) : UseFirst(_foodList);
  bowls ? SetQuestionValues("MORE", "LESS") : SetQuestionValues("BIGG", "SMALL");
  _useSuffix = !bowls;
  Utils::Shuffle(_twoObjectTransformsList);
  for (size_t i = 0; i < _activeList.size(); ++i) {
    const DogFeeding_LevelData& data = _dogFeeding_LevelsList.at(_roundsPlayed).FeedingLevelDataList.at(i);
    _activeList[i]->SetID(data.ObjectValue);
    (data.ObjectValue == kBig ? _biggerQuestionSfx : _smallerQuestionSfx) = data.QuestionSfx;
    if (bowls) {
      _itemBowlList[i]->ResetBowl();
      _itemBowlList[i]->RepaintBowl(_roundsPlayed == kWaterBowls);
    } else {
      _foodList[i]->SetData(data);
      _foodList[i]->SetPositionWithPivot(Places().at(i)->Position());
      _foodList[i]->SetShadow(1);
    }
  }
}

Routine Game_DogFeeding::StartGameSequence() {
  Routine opening = IsBowlRound() ? StartGameSequenceBowls() : BringFoods();
  co_await std::move(opening);
  co_await AskQuestion();
  _itemAnimal->Bark();
  co_await Seconds(kBeat);
  SetRoundOpen(true);
}

Routine Game_DogFeeding::BringFoods() {
  const DogFeedingTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  co_await SpawnAll(td.FoodSpawnSound, td.FoodSpawnTime, td.FoodSpawnEase, td.DelayAfterFoodSpawn, false, true);
}

Routine Game_DogFeeding::StartGameSequenceBowls() {
  const DogFeedingTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeBowlsRoundStart);
  co_await SpawnAll(td.BowlSpawnSound, td.BowlSpawnTime, td.BowlSpawnEase, td.DelayAfterBowlSpawn, true, false);
  _itemFood->SetBoundSize();
  _itemFood->EnableShadow(false);
  co_await Seconds(td.DelayBeforeFillingBowls);
  for (auto& bowl : _itemBowlList) {
    _itemFood->SetPositionToFill(bowl->GetFillTr()->Position(), td);
    co_await Seconds(td.DelayAfterFoodJump);
    _roundsPlayed == kWaterBowls ? bowl->FillBowlWater(td.WaterFillTime, td.WaterFillEase)
                                 : bowl->FillBowlFood(td.FoodFillTime, td.FoodFillEase);
    co_await Seconds(td.DelayAfterBowlsFill);
  }
  Sounds::Play("fx_smoke1");
  _smokeParticle->SetPosition(_itemFood->GetContentTransform()->Position());
  _smokeParticle->Play();
  _itemFood->HideAtOnce();
  _itemFood->transform->SetAngle(0);
}

Routine Game_DogFeeding::RoundFinishSequence() {
  const DogFeedingTD& td = _tweaker;
  _itemFood = CorrectItem().As<Item_Food>();
  co_await Seconds(td.DelayBeforeRoundEnd);
  for (auto& food : _foodList)
    if (food != _itemFood) food->Hide(td.FoodHideTime, td.FoodHideEase);
  Sounds::Play(td.FoodHideSound);
  co_await Seconds(td.DelayAfterAllFoodHide);
  _itemFood->JumpToPosition(_correctFoodPlace->Position(), td.CorrectFoodJumpPower, td.CorrectFoodJumpTime,
                            td.CorrectFoodJumpEase);
  co_await Seconds(td.DelayAfterCorrectFoodJump);
  if (_roundsPlayed == kBottles) {
    _itemFood->OpenBottle();
    co_await Seconds(1);
  }
  co_await LeaveRound(td.DelayAfterRoundEnd);
}

Routine Game_DogFeeding::RoundFinishBowlsSequence() {
  const DogFeedingTD& td = _tweaker;
  Ref<Item_Bowl> bowl = CorrectItem().As<Item_Bowl>();
  bool eats = _roundsPlayed == kFoodBowls;
  Vec3 home = _itemAnimal->Position();
  HopTo(_itemAnimal, bowl->PetPlace());
  co_await Seconds(td.DelayBeforeBowlRoundEnd);
  eats ? bowl->DrainBowlFood(td.FoodDrainTime, td.FoodDrainEase)
       : bowl->DrainBowlWater(td.WaterDrainTime, td.WaterDrainEase);
  co_await Seconds(kBeat);
  eats ? _itemAnimal->Eat() : _itemAnimal->Drink();
  co_await Seconds(td.DelayAfterDrain);
  FinishMeal(_itemAnimal);
  bowl->StopParticles();
  co_await Seconds(kBeat);
  co_await HideAll(td.BowlHideSound, td.BowlHideTime, td.BowlHideEase, td.DelayAfterBowlHide);
  HopTo(_itemAnimal, home);
  if (_roundsPlayed == kWaterBowls) _itemAnimal->_petAnimator->Loop("dance");
  co_await LeaveRound(td.DelayAfterBowlRoundEnd);
}

void Game_DogFeeding::Cleanup() {
  _itemAnimal->StopAnimalEatingSounds();
  Sounds::Stop("fx_pourwater");
}

// ---- a bag or a bottle

void Item_Food::SetData(const DogFeeding_LevelData& data) {
  SetPicture(data.ObjectSprite, {data.ObjectDefSize, data.ObjectDefSize});
  SetOutline(data.ObjectSpriteOutline);
  _additionalRenderer->sprite = data.OptionalSprite;
  _additionalRenderer->transform->SetLocalPosition(data.OptionalSpritePosition);
}

void Item_Food::JumpToPosition(Vec3 place, float jumpPower, float time, Ease ease) {
  ManagerSounds::PlayEffect("fx_tinyjump", 0, 0, false, {}, 0.5f);
  Tween::Jump(this, place, {.power = jumpPower, .duration = time}).SetEase(ease);
}

// Tilted, its height lies along x: so its mouth is over the target.
void Item_Food::SetPositionToFill(Vec3 target, const DogFeedingTD& td) {
  Tween::KillTarget(transform);
  Tween::Rotate(this, {0, 0, 90}, td.FoodRotationTime).SetEase(td.FoodRotationEase);
  JumpToPosition(target + Vec3(_objBoundY, 0), td.FoodJumpPower, td.FoodJumpTime, td.FoodJumpEase);
}

void Item_Food::OpenBottle() {
  Ref<Transform> cap = _additionalRenderer->transform;
  Vec3 start = cap->Position();
  Sequence()
      .Append(Tween::Rotate(cap, {0, 90, 0}, 0.1f).SetEase(Ease::InExpo))
      .Append(Tween::Rotate(cap, {}, 0.1f).SetEase(Ease::InExpo).SetLoops(2))
      .SetTarget(cap);
  Tween::MoveY(cap, start.y + 0.8f, 0.4f).SetEase(Ease::InSine).OnComplete(this, [this, cap, start] {
    Sounds::Play("fx_tinyjump");
    Tween::Jump(cap, {start.x + 7, Position().y, 0}, {.power = 5, .duration = 0.3f}).SetEase(Ease::OutSine);
    Tween::Scale(cap, 0.0f, 0.2f).SetDelay(0.3f);
  });
}

}  // namespace lumo::Educational::Shapes::Sizes
