#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"
#include "toolkit/minigame/round_records.h"

// Sorting by size: one picture comes small, middling and big, and each goes into the box of its size, which keeps it.
// Six rounds, on the beach and in the orchard; harvest.h plays it on a tractor.

namespace lumo::DragPlace {

// Sways while it waits.
class ItemProduct_SortSize : public Product {
  FIELDS(Product)
  ItemProduct_SortSize();

  void Init() override { _mainParent = transform->Parent(); }
  void SetPlant(const Ref<Sprite>& sprite, Vec2 home, float size);
  void Appear();

 private:
  void StartIdling() override;
  void StopIdling() override;
  Ref<Transform> _mainParent;
};

// Floats, and swells more in the hand.
class ItemProduct_SortSize_KW1 : public ItemProduct_SortSize {
  FIELDS(ItemProduct_SortSize)
  ItemProduct_SortSize_KW1() { _autoScaleValue = 1.3f; }

 private:
  void StartIdling() override { FloatInAir(0.15f); }
};

// Stands with its foot on its object's place.
class ItemBox_SortSize : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, TR_Box, AN_Main, SC_ParticleSmoke, SC_ParticleWin, showSound, dropSound, fullSound,
         jumpTime, sinksTo)
  Ref<Transform> TR_Content;  // holds the box and what it took
  Ref<Transform> TR_Box;      // has the box's size; TR_Point lies in it
  Ref<Animator> AN_Main;      // these two may be missing
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  std::string showSound = "fx_smoke1", dropSound = "fx_page11", fullSound = "fx_cartoonsuccess1";
  float jumpTime = 0.3f;
  float sinksTo = 0;  // this height, in its own size, when the next thing comes; or it stays

  void SetData(float size);
  void Show(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  void ResetContent();
  void Moveing(bool bl);  // it rocks on the way
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2.5f}; }

 private:
  void Win();
  int _indexZProduct = 15;  // each product is drawn over those before it
};

class MiniGame_SortSize : public RoundGame {
  FIELDS(RoundGame, arrayItemProducts, arrayBoxes, arraySpritesData, arrayTransformPoints, owners)
  std::vector<Ref<ItemProduct_SortSize>> arrayItemProducts;  // three for each round, used in turn
  std::vector<Ref<ItemBox_SortSize>> arrayBoxes;
  std::vector<DataSpriteSound> arraySpritesData;     // one for each round at least
  std::vector<Ref<Transform>> arrayTransformPoints;  // the three spots; their scales are the three sizes
  std::vector<Ref<Puppet>> owners;                   // of the smallest box to the biggest, behind them; or nobody

  void OnFirstFrame() override;

 protected:
  virtual Routine StartGame();
  virtual Routine DelayTryNext();
  virtual void Reward(bool isLastRound);
  void SizeBoxes();
  Routine ShowBoxes();
  void CreateLevel();
  Routine DelayGrow(float delay);

  size_t _rounds = 6;
  float _pauseBetweenRounds = 1;
  size_t _levelIndex = 0;  // rounds done

 private:
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  size_t SizeOf(const Ref<ItemPlaceBase>& box) const;  // 0 is the smallest

  std::vector<Ref<ItemProduct_SortSize>> _inPlay;
  size_t _boxesCount = 0;
};

// No title and no praise; star and win come at once.
class MiniGame_SortSize_KW1 : public MiniGame_SortSize {
  FIELDS(MiniGame_SortSize)
  MiniGame_SortSize_KW1() { _pauseBetweenRounds = 1.2f; }

 private:
  Routine StartGame() override;
  void Reward(bool isLastRound) override;
};

}  // namespace lumo::DragPlace
