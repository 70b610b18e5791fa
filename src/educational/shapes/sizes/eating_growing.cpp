/*
 * Runs a game in which an animal enters, gets the right food and grows. For a round, SetData draws
 * an animal and deals its foods, StartGameSequence brings them in and opens the round, and
 * RoundEndSequence feeds the animal and sends it off. The animal's movements and its meal run
 * beside the game's routine and are not awaited, so the delays in the tweaker must be long enough
 * to cover them.
 */
#include "educational/shapes/sizes/eating_growing.h"

#include "educational/framework/items/motions.h"

namespace lumo::Educational::Shapes::Sizes {

REGISTER_TYPE(Game_EatingGrowing)
REGISTER_TYPE(SizeGames_EatingGrowingData)
REGISTER_TYPE(ItemFood)
REGISTER_TYPE(ItemEatingAnimal)

static constexpr float kOffScreen = 25;

// ---- the rules

void Game_EatingGrowing::Activate(const StartData& startData) {
  // Filled before the base's Activate, so that SetData has animals to draw from once a round
  // begins. Assigning afresh also brings back those used up in an earlier game.
  _eatingGrowingDataList = StartDataAs<SizeGames_EatingGrowingData>(startData).EatingGrowingDataList;
  Game_SizesBase::Activate(startData);
}

void Game_EatingGrowing::SetData() {
  // Drawing removes the animal from the list, which therefore needs one entry for each round. The
  // result is a copy, so thinning its foods below touches no other data.
  EatingGrowingData animal = Utils::GetRandomElementAndRemove(_eatingGrowingDataList);
  std::vector<EatingSpritesData>& foods = animal.EatingSpritesDataList;
  if (_comparableCount == 2) std::erase_if(foods, [](auto& food) { return food.FoodSpriteID == kMedium; });
  UseFirst(_itemFoodsList);
  for (size_t i = 0; i < _activeList.size(); ++i) {
    _itemFoodsList[i]->SetSpriteBasedOnType(Utils::GetRandomElementAndRemove(foods));
    _activeList[i]->SetPositionWithPivot(Places().at(i)->Position());
    _activeList[i]->SetShadow(1);
  }
  _eatingAnimal->SetData(animal);
}

// EnterScene returns at once. The delay after it has to last as long as the hops, or the shadow
// would appear under an animal in mid-air; by default both are 1.5 seconds.
Routine Game_EatingGrowing::StartGameSequence() {
  const EatingGrowingTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  _eatingAnimal->EnterScene(td.AnimalJumpInSceneDuration, td.AnimalJumpCount, td.AnimalJumpHeight);
  co_await Seconds(td.DelayAfterAnimalJumpInScene);
  _eatingAnimal->SetShadowEnabled(true);
  co_await Seconds(td.DelayBeforeFoodSpawn);
  co_await SpawnAll(td.FoodSpawnSound, td.FoodSpawnTime, td.FoodSpawnEase, td.DelayAfterFoodSpawn, false, true);
  co_await AskQuestion();
  SetRoundOpen(true);
}

Routine Game_EatingGrowing::RoundEndSequence() {
  const EatingGrowingTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundEnd);
  Sounds::Play(td.FoodJumpSound);
  Ref<ItemSizesComparable> eaten = CorrectItem();
  // Taken off the list before HideAll, because EatAndGrow shrinks and hides this food itself.
  std::erase(_activeList, eaten);
  // Runs on while the other foods hide. GrownUp is read further down, so the new picture must be
  // in place by then: by default it comes after 0.5 seconds, and the two delays below already add
  // up to 1.4.
  StartRoutine(_eatingAnimal->EatAndGrow(eaten, td));
  co_await Seconds(td.DelayBeforeFoodHide);
  co_await HideAll(td.FoodHideSound, td.FoodHideTime, td.FoodHideEase, td.DelayAfterFoodHide);
  co_await Seconds(td.DelayBeforeAnimalExit);
  if (IsLastRound()) {  // it joins the others without leaving first
    _grownUps->Add(_eatingAnimal->GrownUp());
    Tween::Scale(_eatingAnimal, 0.0f, 0.1f);
  } else {
    _eatingAnimal->ExitScene(td.AnimalExitSceneDuration, td.AnimalExitJumpCount, td.AnimalExitJumpHeight);
    _grownUps->Add(_eatingAnimal->GrownUp()->sprite, {}, td.AnimalExitSceneDuration);
  }
  co_await Seconds(td.DelayAfterAnimalExitScene);
  co_await LeaveRound(td.DelayAfterRoundEnd);
}

// ---- a food

// Worms have a picture for each length; the other foods are stretched, if their size is known.
void ItemFood::SetSpriteBasedOnType(const EatingSpritesData& food) {
  const std::string &size = food.FoodSpriteID, &kind = food.FoodSpriteType;
  const bool isSized = size == kSmall || size == kMedium || size == kBig;
  // Whatever is neither small nor medium counts as big, so isSized has to be checked before the
  // result is used.
  auto bySize = [&](float small, float medium, float big) {
    return size == kSmall ? small : size == kMedium ? medium : big;
  };
  float stretch = 1;
  if (isSized && kind == "carrot") stretch = bySize(0.75f, 1, 1.35f);
  if (isSized && kind == "corn") stretch = bySize(0.6f, 0.9f, 1.15f);
  SetID(size);
  SetPicture(food.FoodSprite, {stretch, 1});
  // Mode and size are set for every kind, since the item is used again in later rounds and would
  // otherwise keep a bone's settings. A small bone gets 4 by 2.42, while a small carrot stays
  // Simple with its width scaled by 0.75.
  _objectRenderer->mode = kind == "bone" ? DrawMode::Sliced : DrawMode::Simple;
  _objectRenderer->size = isSized && kind == "bone" ? Vec2{bySize(4, 5.1f, 8), 2.42f} : Vec2{};
}

// ---- the animal

void ItemEatingAnimal::SetData(const EatingGrowingData& animal) {
  Vec3 target = _targetPosition->Position();
  SetActive(false);
  Tween::KillTarget(transform);  // the last one may still be hopping away
  SetPosition(target + Vec3(target.x + kOffScreen, 0));
  // EatAndGrow left the last animal enlarged, by default to 1.2.
  _objectGO->SetLocalScale(1);
  Show(animal.AnimalSprite, false);
  _grownUpSprite = animal.AnimalGrownUpSprite;
  _sound = animal.AnimalSound;
}

// The eyes are pictures of their own, so that they can blink.
void ItemEatingAnimal::Show(const Ref<Sprite>& figure, bool isGrown) {
  _spriteSizer->SetSprite(figure);
  _youngEyes->SetActive(!isGrown);
  _grownEyes->SetActive(isGrown);
}

void ItemEatingAnimal::EnterScene(float jumpTime, int jumpCount, float jumpHeight) {
  SetActive(true);
  StartRoutine(AnimateMovement(_targetPosition->Position().x, jumpCount, jumpHeight, jumpTime));
}

void ItemEatingAnimal::ExitScene(float jumpTime, int jumpCount, float jumpHeight) {
  StartRoutine(AnimateMovement(Position().x - kOffScreen, jumpCount, jumpHeight, jumpTime));
}

// HopAlong moves the animal while the loop only keeps time for the sounds: 6 hops in 1.5 seconds
// give one every 0.25. The shadow goes off here and is not put back, so the caller must do that
// after landing.
Routine ItemEatingAnimal::AnimateMovement(float endX, int numberOfJumps, float maxJumpHeight, float totalJumpDuration) {
  float hop = totalJumpDuration / static_cast<float>(numberOfJumps);
  SetShadowEnabled(false);
  HopAlong(transform, endX, numberOfJumps, maxJumpHeight, totalJumpDuration);
  for (int i = 0; i < numberOfJumps; ++i) {
    Sounds::Play("fx_page17");
    co_await Seconds(hop);
  }
}

// Food and tuning values come by value, so they stay valid while the routine is suspended. By
// default the food reaches the mouth after 0.4 seconds, the picture changes at 0.5 and the sound
// of the grown animal follows at 0.9.
Routine ItemEatingAnimal::EatAndGrow(Ref<ItemSizesComparable> food, EatingGrowingTD td) {
  food->Scale(0.2f, td.FoodScaleTime, Ease::OutQuad);
  Tween::Jump(food, _mouthPosition->Position(), {.power = 1, .duration = td.FoodJumpTime})
      .SetEase(td.FoodJumpEase)
      .OnComplete(this, [food] { food->Hide(0.4f, Ease::OutSine); });
  _startParticle->SetPosition(_mouthPosition->Position());
  _startParticle->Play();
  co_await Seconds(td.DelayBeforeAnimalGrow);
  Sounds::Play("fx_smoke1");
  _smokeParticle->Play();
  Show(_grownUpSprite, true);
  Tween::Scale(_objectGO, td.AnimalGrowValue, td.AnimalGrowTime).SetEase(td.AnimalGrowEase);
  co_await Seconds(td.AnimalGrowTime);
  Sounds::Play(_sound);
}

}  // namespace lumo::Educational::Shapes::Sizes
