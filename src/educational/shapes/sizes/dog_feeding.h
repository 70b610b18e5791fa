/*
 * Sets out the data and classes of a size game whose rounds are of two kinds. Level data is held
 * as a list per round, and the same record type serves foods and bowls. The round counter picks
 * the ending: RoundEndSequence takes the bowl ending for 1 and 3 and the food ending for any other
 * value. The food chosen in one round stays in _itemFood for the next, so the rounds depend on
 * their order.
 */
#pragma once

#include "educational/shapes/sizes/bowl.h"
#include "educational/shapes/sizes/size_game.h"
#include "toolkit/effects/effects.h"

// The child picks a bag of food by size, and then the bowl with more or less of it, which the dog empties. Then the
// same with a bottle of water.
namespace lumo::Educational::Shapes::Sizes {

// The defaults hold matching values: DelayAfterBowlsFill is 1.2 like both fill times, and
// DelayAfterDrain is 2.1 like both drain times, so look at both sides when changing one. A new
// field belongs in the RECORD list too, where each of the present ones is named.
struct DogFeedingTD {
  float DelayBeforeRoundStart = 0.3f, FoodSpawnTime = 0.4f, DelayAfterFoodSpawn = 0.5f;
  float DelayBeforeBowlsRoundStart = 0.3f, BowlSpawnTime = 0.4f, DelayAfterBowlSpawn = 0.5f;
  float DelayBeforeFillingBowls = 0.2f, FoodRotationTime = 0.4f, FoodJumpPower = 2, FoodJumpTime = 0.4f;
  float DelayAfterFoodJump = 0.4f, WaterFillTime = 1.2f, FoodFillTime = 1.2f, DelayAfterBowlsFill = 1.2f;
  float DelayBeforeRoundEnd = 1.2f, FoodHideTime = 0.4f, DelayAfterAllFoodHide = 0.5f, CorrectFoodJumpPower = 2;
  float CorrectFoodJumpTime = 0.4f, DelayAfterCorrectFoodJump = 0.5f, DelayAfterRoundEnd = 0.8f;
  float DelayBeforeBowlRoundEnd = 1.2f, FoodDrainTime = 2.1f, WaterDrainTime = 2.1f, DelayAfterDrain = 2.1f;
  float BowlHideTime = 0.4f, DelayAfterBowlHide = 0.5f, DelayAfterBowlRoundEnd = 0.8f;
  Ease FoodSpawnEase = Ease::InSine, BowlSpawnEase = Ease::InSine, FoodJumpEase = Ease::InSine;
  Ease FoodRotationEase = Ease::OutSine, WaterFillEase = Ease::OutCirc, FoodFillEase = Ease::OutCirc;
  Ease FoodHideEase = Ease::InSine, CorrectFoodJumpEase = Ease::InSine, FoodDrainEase = Ease::OutCirc;
  Ease WaterDrainEase = Ease::OutCirc, BowlHideEase = Ease::InSine;
  Ref<AudioClip> FoodSpawnSound, BowlSpawnSound, FoodHideSound, BowlHideSound;
  RECORD(DelayBeforeRoundStart, FoodSpawnTime, FoodSpawnEase, FoodSpawnSound, DelayAfterFoodSpawn,
         DelayBeforeBowlsRoundStart, BowlSpawnTime, BowlSpawnEase, BowlSpawnSound, DelayAfterBowlSpawn,
         DelayBeforeFillingBowls, FoodRotationTime, FoodJumpPower, FoodJumpTime, FoodJumpEase, FoodRotationEase,
         DelayAfterFoodJump, WaterFillTime, WaterFillEase, FoodFillTime, FoodFillEase, DelayAfterBowlsFill,
         DelayBeforeRoundEnd, FoodHideTime, FoodHideEase, FoodHideSound, DelayAfterAllFoodHide, CorrectFoodJumpPower,
         CorrectFoodJumpTime, CorrectFoodJumpEase, DelayAfterCorrectFoodJump, DelayAfterRoundEnd,
         DelayBeforeBowlRoundEnd, FoodDrainTime, FoodDrainEase, WaterDrainTime, WaterDrainEase, DelayAfterDrain,
         BowlHideTime, BowlHideEase, BowlHideSound, DelayAfterBowlHide, DelayAfterBowlRoundEnd)
};

// One food or bowl of a round.
struct DogFeeding_LevelData {
  Ref<Sprite> ObjectSprite, ObjectSpriteOutline, OptionalSprite;  // the last one is a bottle's cap
  Vec2 OptionalSpritePosition;
  float ObjectDefSize = 1;
  std::string ObjectValue, QuestionSfx;  // its size id, and the line that asks for it
  RECORD(ObjectSprite, ObjectSpriteOutline, OptionalSprite, OptionalSpritePosition, ObjectDefSize, ObjectValue,
         QuestionSfx)
};

struct DogFeeding_levels {
  std::vector<DogFeeding_LevelData> FeedingLevelDataList;
  RECORD(FeedingLevelDataList)
};

class Item_Food : public ItemSizesComparable {
  FIELDS(ItemSizesComparable, _additionalRenderer)
  void SetData(const DogFeeding_LevelData& data);
  void JumpToPosition(Vec3 place, float jumpPower, float time, Ease ease);
  // Reads the picture's height at the moment of the call, so the picture must be set first. After
  // a change of picture the old height stays until this is called again.
  void SetBoundSize() { _objBoundY = PictureSize().y; }
  void SetPositionToFill(Vec3 target, const DogFeedingTD& td);
  void OpenBottle();

 private:
  Ref<SpriteRenderer> _additionalRenderer;
  // Stays 0 until SetBoundSize has run.
  float _objBoundY = 0;  // its height while upright
};

class Game_DogFeeding : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _itemAnimal, _itemBowlList, _foodList, _dogFeeding_LevelsList, _correctFoodPlace,
         _smokeParticle)
  Game_DogFeeding() { _shakesContent = false; }
  void Activate(const StartData& startData) override;
  void Cleanup() override;

 private:
  // Compared with _roundsPlayed. The value 0 has no name here: like 2 it fails both tests in
  // IsBowlRound, so both end as food rounds.
  static constexpr int kFoodBowls = 1, kBottles = 2, kWaterBowls = 3;  // rounds
  bool IsBowlRound() const { return _roundsPlayed == kFoodBowls || _roundsPlayed == kWaterBowls; }
  void SetData() override;
  Routine StartGameSequence() override;
  Routine BringFoods();
  Routine StartGameSequenceBowls();
  // Returns the chosen routine without awaiting it. The round is tested once, at the call, so a
  // later change of _roundsPlayed can't switch the ending midway.
  Routine RoundEndSequence() override { return IsBowlRound() ? RoundFinishBowlsSequence() : RoundFinishSequence(); }
  Routine RoundFinishSequence();
  Routine RoundFinishBowlsSequence();

  DogFeedingTD _tweaker;
  Ref<Item_Animal> _itemAnimal;
  std::vector<Ref<Item_Bowl>> _itemBowlList;
  std::vector<Ref<Item_Food>> _foodList;
  std::vector<DogFeeding_levels> _dogFeeding_LevelsList;  // one for each round
  Ref<Transform> _correctFoodPlace;
  Ref<ParticleElement> _smokeParticle;
  // Must outlive the end of a food round: if it were reset between rounds, the bowl round would
  // have nothing to pour.
  Ref<Item_Food> _itemFood;  // chosen in one round, poured in the next
};

}  // namespace lumo::Educational::Shapes::Sizes
