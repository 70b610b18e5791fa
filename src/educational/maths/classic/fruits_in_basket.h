#pragma once

#include "educational/maths/classic/classic_drag_game.h"
#include "educational/maths/classic/fruit_basket.h"
#include "educational/maths/classic/picture_group.h"

namespace lumo::Educational::Maths {

struct FruitsInBasketTD {
  std::string GSFruitAnimationSound = "fx_pop1", GSBasketAnimationSound = "fx_cartoonjump1";
  std::string GSBasketSecondaryAnimationSound = "fx_page15", RFWinParticlesSound = "fx_successhigh5";
  float GSStartDelay = 0, GSDelayBeforeIntroAudio = 0, GSFruitAnimationDuration = 0.35f, GSFruitSpawnDelay = 0.25f,
        GSBasketAnimationDelay = 0.3f;
  float GSBasketAnimationJumpHeight = 1.5f, GSBasketAnimationDuration = 0.6f,
        GSBasketSecondaryAnimationDuration = 0.35f;
  float RFStartDelay = 0.8f, RFDelayAfterWinParticles = 1, RFObjectsScaleDownAnimationTime = 0.35f;
  float RFDelayAfterAnimationsStart = 0.5f, FGStartDelay = 0.9f, FGDelayAfterWellDone = 1.8f;
  RECORD(GSFruitAnimationSound, GSBasketAnimationSound, GSBasketSecondaryAnimationSound, RFWinParticlesSound,
         GSStartDelay, GSDelayBeforeIntroAudio, GSFruitAnimationDuration, GSFruitSpawnDelay, GSBasketAnimationDelay,
         GSBasketAnimationJumpHeight, GSBasketAnimationDuration, GSBasketSecondaryAnimationDuration, RFStartDelay,
         RFDelayAfterWinParticles, RFObjectsScaleDownAnimationTime, RFDelayAfterAnimationsStart, FGStartDelay,
         FGDelayAfterWellDone)
};

// Put each bunch of fruit into the basket with its number.
class Game_FruitsInBasket : public ClassicDragGame {
  FIELDS(ClassicDragGame, _tweaker, SC_ArrayItemBaskets, SC_ArrayItemFruits, arrayAvailableSprites, SC_WinParticles)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine StartGame();
  Routine BringBaskets();
  Routine NextRoundSequence();
  Routine FinishGameSequence();
  void DealBunches();
  void ProcessClick(Vec2 point) override;
  void OnDragStart(const DragItem& bunch) override;
  void OnDrag(const DragItem& bunch) override;
  void OnDragEnd(const DragItem& bunch) override;
  void Place(const DragItem& bunch, const Ref<ItemBasket>& basket);
  void SetUnplacedDraggable(bool draggable);
  bool IsOver(const DragItem& bunch, const Ref<ItemBasket>& basket) const;  // a filled one is out of reach
  Ref<ItemBasket> BasketFor(const DragItem& bunch) const;

  FruitsInBasketTD _tweaker;
  std::vector<Ref<ItemBasket>> SC_ArrayItemBaskets, _filledBaskets;
  std::vector<DragItem> SC_ArrayItemFruits;  // each holds a PictureGroup
  std::vector<SpriteWithStroke> arrayAvailableSprites;
  Ref<ItemParticleSystem> SC_WinParticles;
  std::vector<int> _arrayRequiredNumbers;
};

}  // namespace lumo::Educational::Maths
