#pragma once

#include "educational/shapes/sizes/bowl.h"
#include "educational/shapes/sizes/size_game.h"
#include "toolkit/effects/effects.h"

// The child picks a cat, and chooses for it by size a shirt, something to eat, a toy and a bowl of water.
namespace lumo::Educational::Shapes::Sizes {

struct CatCaringTD {
  float DelayBeforeRoundStart = 0.3f, CatCaringItemSpawnTime = 0.4f, DelayAfterSingleItemSpawn = 0.5f;
  float DelayBeforeBowlRoundStart = 0.3f, BowlSpawnTime = 0.4f, DelayAfterSingleBowlSpawn = 0.5f;
  float DelayAfterRoundEnd = 0.7f, DelayBeforeCatRoundEnd = 0.2f, DelayBeforeCatJumpToCenter = 1.4f;
  float DelayAfterCatJumpToCenter = 1.2f, JumpPower = 2, JumpTime = 0.5f, DelayBeforeClothesRoundEnd = 1.2f;
  float WrongClothesHideTime = 0.4f, CorrectClothesScaleValue = 0.3f, CorrectClothesJumpPower = 2;
  float CorrectClothesJumpTime = 0.4f, DelayAfterClothesJump = 0.4f, DelayAfterCatGetsDressed = 0.1f;
  float DelayAfterCatPlaysHappyAnimation = 1.4f, DelayBeforeToyRoundEnd = 1.2f, WrongToysHideTime = 0.4f;
  float CorrectToyJumpPower = 2, CorrectToyJumpTime = 0.4f, DelayAfterCorrectToyJump = 0.4f;
  float DelayAfterCatPlayinAnimation = 1.8f, CorrectToyHideTime = 0.4f, DelayAfterCorrectToyHide = 0.5f;
  float DelayBeforeWaterRundEnd = 1.2f, DrainBowlWaterTime = 2.1f, DelayBeforeCatStartsDrinking = 0.2f;
  float BowlHideTime = 0.4f, DelayAfterSingleBowlHide = 0.5f;
  Ease CatCaringItemSpawnEase = Ease::OutSine, BowlSpawnEase = Ease::OutSine, JumpEase = Ease::InSine;
  Ease WrongClothesHideEase = Ease::InSine, CorrectClothesScaleEase = Ease::OutQuad;
  Ease CorrectClothesJumpEase = Ease::OutQuad, WrongToysHideEase = Ease::InSine, CorrectToyScaleEase = Ease::InSine;
  Ease CorrectToyJumpEase = Ease::OutQuad, CorrectToyHideEase = Ease::InSine, DrainBowlWaterEase = Ease::OutCirc;
  Ease BowlHideEase = Ease::InSine;
  Ref<AudioClip> CatCaringItemSpawnSound, BowlSpawnSound, CorrectClotheSound, CorrectToySound, CorrectToyHideSound;
  Ref<AudioClip> BowlHideSound;
  RECORD(DelayBeforeRoundStart, CatCaringItemSpawnTime, CatCaringItemSpawnEase, CatCaringItemSpawnSound,
         DelayAfterSingleItemSpawn, DelayBeforeBowlRoundStart, BowlSpawnTime, BowlSpawnEase, BowlSpawnSound,
         DelayAfterSingleBowlSpawn, DelayAfterRoundEnd, DelayBeforeCatRoundEnd, DelayBeforeCatJumpToCenter,
         DelayAfterCatJumpToCenter, JumpPower, JumpTime, JumpEase, DelayBeforeClothesRoundEnd, WrongClothesHideTime,
         WrongClothesHideEase, CorrectClotheSound, CorrectClothesScaleValue, CorrectClothesScaleEase,
         CorrectClothesJumpPower, CorrectClothesJumpTime, CorrectClothesJumpEase, DelayAfterClothesJump,
         DelayAfterCatGetsDressed, DelayAfterCatPlaysHappyAnimation, DelayBeforeToyRoundEnd, WrongToysHideTime,
         WrongToysHideEase, CorrectToySound, CorrectToyScaleEase, CorrectToyJumpPower, CorrectToyJumpTime,
         CorrectToyJumpEase, DelayAfterCorrectToyJump, DelayAfterCatPlayinAnimation, CorrectToyHideSound,
         CorrectToyHideTime, CorrectToyHideEase, DelayAfterCorrectToyHide, DelayBeforeWaterRundEnd, DrainBowlWaterTime,
         DrainBowlWaterEase, DelayBeforeCatStartsDrinking, BowlHideSound, BowlHideTime, BowlHideEase,
         DelayAfterSingleBowlHide)
};

struct LevelQuestions {
  std::string BiggerValueQuestion, SmallerValueQuestion, BiggerQuestionSfx, SmallerQuestionSfx;
  RECORD(BiggerValueQuestion, SmallerValueQuestion, BiggerQuestionSfx, SmallerQuestionSfx)
};

class Item_Cat : public Item_Animal {
  FIELDS(Item_Animal, _bodyTr, _collider2D, _defPos)
  Event<Ref<Item_Cat>> CatClickEvent;  // until it is chosen

  void SetChosen() { _isChosen = true; }
  void ResetPet();  // at home and undressed, it can be chosen anew
  void EnableCollider(bool enabled) { _collider2D->SetEnabled(enabled); }
  Vec3 BodyPoint() const { return _bodyTr->Position(); }
  void JumpToPos(const Ref<Transform>& place, float jumpPower, float jumpTime, Ease jumpEase);
  void GetDressed();
  void PlayPlaying();
  void OnPointerClick(PointerEvent& event) override;

 private:
  Ref<Transform> _bodyTr;
  Ref<Collider> _collider2D;
  Vec3 _defPos;  // its home in its parent
  bool _isChosen = false;
};

// Resets its cats when it is switched off.
class ItemCat_CatContainer : public Component {
  FIELDS(Component, _catList)
  void OnDisable() override;

 private:
  std::vector<Ref<Item_Cat>> _catList;
};

class Game_CatCaring : public Game_SizesBase {
  FIELDS(Game_SizesBase, _tweaker, _itemCatStartingList, _catCaringObjectList, _itemBowlList, _levelQuestionsList,
         _smokeParticle, _starsParticle, _catCenterTR, _catBackgroundTR, _toyTransform, _wishes, _gameStartSfx)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;
  void Cleanup() override;

 private:
  enum Round { kCats, kClothes, kFood, kToy, kWater };
  void SetData() override;
  void PlaceObject(size_t index, const SizeGamesPairsData& thing, bool isFood);
  Routine StartGameSequence() override;
  Routine StartGameSequenceCats();
  Routine BringObjects();
  Routine StartGameSequenceBowls();
  void OnCatCLicked(Ref<Item_Cat> chosen);

  Routine RoundEndSequence() override;
  Routine Ending();
  Routine WelcomeCat();
  Routine Dress();
  Routine Feed();
  Routine PlayWithToy();
  Routine Drink();
  void HideWrongObject(float time, Ease ease);
  void HideWishes();
  void Toss(float scale, Ease scaleEase, Vec3 to, JumpOptions jump, Ease jumpEase);  // the right object

  CatCaringTD _tweaker;
  std::vector<Ref<Item_Cat>> _itemCatStartingList;
  SizeItems _catCaringObjectList;
  std::vector<Ref<Item_Bowl>> _itemBowlList;
  std::vector<LevelQuestions> _levelQuestionsList;  // from the clothes on, like the sets
  std::vector<SizeGamesPairs> _dataPairsList;
  Ref<ParticleElement> _smokeParticle;
  Ref<ItemParticleSystem> _starsParticle;
  Ref<Transform> _catCenterTR, _catBackgroundTR, _toyTransform;
  Ref<Transform> _wishes;  // the bubbles in which clothes and food are offered
  std::string _gameStartSfx;
  Ref<Item_Cat> _itemCat;  // the chosen one
};

}  // namespace lumo::Educational::Shapes::Sizes
