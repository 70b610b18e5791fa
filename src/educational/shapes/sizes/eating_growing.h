/*
 * Declares the tuning values, the start data and the classes of a feeding game. Game_EatingGrowing
 * takes its animals from the start data and uses them up one by one, while a single
 * ItemEatingAnimal and a fixed set of ItemFood are dressed anew for each round. The animal has to
 * be given its data before it enters, and has to eat before its grown picture is handed to
 * _grownUps.
 */
#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/sizes/size_game.h"
#include "toolkit/effects/effects.h"
#include "toolkit/layout/item_sprite_sizer.h"

// A young animal hops in, eats the longer or the shorter food, and grows up.
namespace lumo::Educational::Shapes::Sizes {

struct EatingGrowingTD {
  int AnimalJumpCount = 6, AnimalExitJumpCount = 6;
  float DelayBeforeRoundStart = 0.3f, AnimalJumpInSceneDuration = 1.5f, AnimalJumpHeight = 1;
  float DelayAfterAnimalJumpInScene = 1.5f, DelayBeforeFoodSpawn = 0.1f, FoodSpawnTime = 0.4f;
  float DelayAfterFoodSpawn = 0.5f, FoodScaleTime = 0.4f, FoodJumpTime = 0.4f, DelayBeforeAnimalGrow = 0.5f;
  float AnimalGrowValue = 1.2f, AnimalGrowTime = 0.4f, DelayBeforeFoodHide = 0.4f, FoodHideTime = 0.4f;
  float DelayAfterFoodHide = 0.5f, DelayBeforeAnimalExit = 1, AnimalExitSceneDuration = 1.5f, AnimalExitJumpHeight = 1;
  float DelayAfterAnimalExitScene = 1.5f, DelayBeforeRoundEnd = 1.4f, DelayAfterRoundEnd = 0.8f;
  Ease FoodSpawnEase = Ease::InSine, FoodJumpEase = Ease::InSine, AnimalGrowEase = Ease::InSine;
  Ease FoodHideEase = Ease::InSine;
  Ref<AudioClip> FoodSpawnSound, FoodJumpSound, FoodHideSound;
  RECORD(DelayBeforeRoundStart, AnimalJumpCount, AnimalJumpInSceneDuration, AnimalJumpHeight,
         DelayAfterAnimalJumpInScene, DelayBeforeFoodSpawn, FoodSpawnTime, FoodSpawnEase, FoodSpawnSound,
         DelayAfterFoodSpawn, FoodJumpSound, FoodScaleTime, FoodJumpTime, FoodJumpEase, DelayBeforeAnimalGrow,
         AnimalGrowValue, AnimalGrowTime, AnimalGrowEase, DelayBeforeFoodHide, FoodHideTime, FoodHideEase,
         FoodHideSound, DelayAfterFoodHide, DelayBeforeAnimalExit, AnimalExitJumpCount, AnimalExitSceneDuration,
         AnimalExitJumpHeight, DelayAfterAnimalExitScene, DelayBeforeRoundEnd, DelayAfterRoundEnd)
};

struct EatingSpritesData {
  Ref<Sprite> FoodSprite;
  std::string FoodSpriteID, FoodSpriteType;  // its size id and its kind
  RECORD(FoodSprite, FoodSpriteID, FoodSpriteType)
};

// A round with two foods drops the medium one, so the list must still hold a small and a big food
// without it.
struct EatingGrowingData {
  Ref<Sprite> AnimalSprite, AnimalGrownUpSprite;
  std::string AnimalSound;                               // of the grown one
  std::vector<EatingSpritesData> EatingSpritesDataList;  // one of each size
  RECORD(AnimalSprite, AnimalGrownUpSprite, AnimalSound, EatingSpritesDataList)
};

class SizeGames_EatingGrowingData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, EatingGrowingDataList)
  std::vector<EatingGrowingData> EatingGrowingDataList;
};

// Adds no state of its own: the size id it is given serves as its ID, and its kind decides how the
// picture is stretched.
class ItemFood : public ItemSizesComparable {
  FIELDS(ItemSizesComparable)
  void SetSpriteBasedOnType(const EatingSpritesData& food);
};

class ItemEatingAnimal : public Component {
  FIELDS(Component, _spriteSizer, _mouthPosition, _shadowRenderer, _smokeParticle, _startParticle, _targetPosition,
         _objectGO, _youngEyes, _grownEyes)
  void SetData(const EatingGrowingData& animal);  // it waits beyond the right edge
  void EnterScene(float jumpTime, int jumpCount, float jumpHeight);
  void ExitScene(float jumpTime, int jumpCount, float jumpHeight);
  // This is the live renderer, so until EatAndGrow has changed the picture it still shows the
  // young animal.
  const Ref<SpriteRenderer>& GrownUp() const { return _spriteSizer->SR_Sprite; }  // once it has eaten
  // Each movement switches the shadow off, and the game switches it on again once the animal has
  // arrived.
  void SetShadowEnabled(bool enabled) { _shadowRenderer->SetActive(enabled); }
  Routine EatAndGrow(Ref<ItemSizesComparable> food, EatingGrowingTD td);

 private:
  Routine AnimateMovement(float endX, int numberOfJumps, float maxJumpHeight, float totalJumpDuration);
  // Changes figure and eyes together, so that young eyes never stay on a grown figure.
  void Show(const Ref<Sprite>& figure, bool isGrown);

  Ref<ItemSpriteSizer> _spriteSizer;
  // Movement acts on the component's own transform and growth on _objectGO, so hopping and scaling
  // don't disturb each other.
  Ref<Transform> _mouthPosition, _targetPosition, _objectGO;
  Ref<SpriteRenderer> _shadowRenderer, _youngEyes, _grownEyes;
  Ref<ParticleElement> _smokeParticle;
  Ref<ItemParticleSystem> _startParticle;
  // Kept from SetData until EatAndGrow shows it.
  Ref<Sprite> _grownUpSprite;
  std::string _sound;
};

class Game_EatingGrowing : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _eatingAnimal, _itemFoodsList, _grownUps)
  void Activate(const StartData& startData) override;

 private:
  // In these rounds SetData leaves out the medium food, so small is compared with big.
  int RoundsWithTwo() const override { return 2; }
  void SetData() override;
  Routine StartGameSequence() override;
  Routine RoundEndSequence() override;

  EatingGrowingTD _tweaker;
  Ref<ItemEatingAnimal> _eatingAnimal;
  std::vector<Ref<ItemFood>> _itemFoodsList;
  Ref<Keepsakes> _grownUps;                               // they gather in the yard
  // Refilled by Activate and shortened by one in each SetData.
  std::vector<EatingGrowingData> _eatingGrowingDataList;  // the animals that haven't come yet
};

}  // namespace lumo::Educational::Shapes::Sizes
