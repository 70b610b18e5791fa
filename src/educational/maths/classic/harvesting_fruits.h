#pragma once

#include "educational/maths/classic/classic_drag_game.h"
#include "educational/maths/classic/fruit_basket.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

struct HarvestingFruitsTD {
  std::string GSFruitSpawnAudio = "fx_pop1", GSBasketAnimationSound = "fx_cartoonjump1";
  std::string RFBasketAnimationSound = "fx_successhigh2", RFFruitAnimationSound = "fx_page15";
  std::string FGWinParticlesSound = "fx_successhigh5", DEReturningSound = "fx_cartoonjump1",
              DECorrectSound = "fx_successhigh1";
  float GSStartDelay = 0.2f, GSFruitSpawnDelay = 0.12f, GSBasketAnimationDelay = 0.3f,
        GSBasketAnimationJumpHeight = 1.5f;
  float GSBasketAnimationDuration = 0.7f, GSDelayAfterBasketSpawns = 0.4f, GSDelayAfterQuestionAudio = 0.3f;
  float RFStartDelay = 0.9f, RFDelayAfterSuccessAudio = 0.5f, RFDelayAfterBasketAnimation = 0.9f;
  float RFDelayAfterFruitAnimation = 0.6f, FGStartDelay = 0.9f, FGDelayAfterWinParticles = 1.6f;
  float DEAnimationJumpHeight = 1.5f, DEAnimationDuration = 0.5f;
  int GSFruitSpawnSoundRate = 1;
  RECORD(GSFruitSpawnSoundRate, GSFruitSpawnAudio, GSBasketAnimationSound, RFBasketAnimationSound,
         RFFruitAnimationSound, FGWinParticlesSound, DEReturningSound, DECorrectSound, GSStartDelay, GSFruitSpawnDelay,
         GSBasketAnimationDelay, GSBasketAnimationJumpHeight, GSBasketAnimationDuration, GSDelayAfterBasketSpawns,
         GSDelayAfterQuestionAudio, RFStartDelay, RFDelayAfterSuccessAudio, RFDelayAfterBasketAnimation,
         RFDelayAfterFruitAnimation, FGStartDelay, FGDelayAfterWinParticles, DEAnimationJumpHeight, DEAnimationDuration)
};

// Two numbers for each round, never the same two; the required ones are among them.
std::vector<int> DrawHarvests(std::vector<int> required, const std::vector<int>& optional, int rounds);

// Asks for one kind of fruit, and counts what it gets.
class ItemObjectsBasket : public ItemBasket {
  FIELDS(ItemBasket, _neededObject, _missing, SC_TargetChangeParticles)
  std::string FruitID;
  Ref<ItemSpriteSizer> _neededObject;
  Ref<PictureGroup> _missing;  // how many more it asks for, each pale, where it will lie
  Ref<ItemParticleSystem> SC_TargetChangeParticles;

  void SetData(int number, int id, const Ref<Sprite>& sprite);
  void Take(const DragItem& fruit, float jumpHeight, float duration);
  int GetCount() const { return _count; }
  bool IsFull() const { return _count >= Number; }

 private:
  int _count = 0;
};

// Pick the fruit of two trees into the baskets that show it.
class Game_HarvestingFruits : public ClassicDragGame {
  FIELDS(ClassicDragGame, _tweaker, arrayAvailableSprites, SC_ArrayTrees, SC_ArrayBaskets, SC_WinParticles,
         GO_ItemFruitObject)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine RoundStartSequence();
  Routine RoundFinishedSequence();
  Routine GameFinishedSequence();
  void FillTrees();
  void OnDragStart(const DragItem& fruit) override;
  void OnDrag(const DragItem& fruit) override;
  void OnDragEnd(const DragItem& fruit) override;
  void ReturnToTree(const DragItem& fruit);
  Ref<ItemObjectsBasket> BasketFor(const DragItem& fruit) const;

  HarvestingFruitsTD _tweaker;
  std::vector<SpriteWithStroke> arrayAvailableSprites;
  std::vector<Ref<Transform>> SC_ArrayTrees;  // their children are where fruit may hang
  std::vector<Ref<ItemObjectsBasket>> SC_ArrayBaskets;
  Ref<ItemParticleSystem> SC_WinParticles;
  DragItem GO_ItemFruitObject;
  std::vector<DragItem> _arrayActiveFruits;
  std::vector<int> _arrayNumbersToPlay;
};

}  // namespace lumo::Educational::Maths
