#pragma once

#include "educational/framework/items/keepsakes.h"
#include "educational/shapes/time/clocks.h"
#include "toolkit/education/item_interactable.h"

// Six clocks show six hours; the child drags each time to its clock. First one to six, then seven to twelve.
namespace lumo::Educational::Shapes::Times {

struct TimePuzzleClockTD {
  float SGStartDelay = 0.2f, SGPanelSpawnDuration = 0.4f, SGAfterPanelSpawnDelay = 0.4f;
  float SGClockAnimationDuration = 0.4f, SGAnalogClockSpawnDelay = 0.2f, SGDigitalClockSpawnDelay = 0.25f;
  float DragCollisionDistance = 3.5f, RFCardFinishAnimationDelay = 0.4f, RFGameEndDelay = 1.6f;
  Ref<AudioClip> SGClockAnimationSound, SGDraggingSound;
  RECORD(SGStartDelay, SGPanelSpawnDuration, SGClockAnimationDuration, SGDigitalClockSpawnDelay, SGClockAnimationSound,
         SGDraggingSound, SGAnalogClockSpawnDelay, SGAfterPanelSpawnDelay, DragCollisionDistance,
         RFCardFinishAnimationDelay, RFGameEndDelay)
};

// It lies between a clock and the empty window below it, so that a drop on either counts.
class DigitalClockSpot : public Component {
  FIELDS(Component, _spriteRenderer)
  int Index = 0;                        // the hour that it takes
  Ref<SpriteRenderer> _spriteRenderer;  // the window
};

class ItemCard : public Component {
  FIELDS(Component, Interactable, SortingBehaviour, _backgroundImage, _confettiParticle, _hourLabel, _helperGlow, _deed)
  void SetData(Color color, int hour);
  void PutInCorrectPosition(Vec3 place);
  void GetBackToPosition();

  int Index = 0;  // its hour
  Vec3 InitialPosition;
  bool IsOnSpot = false;
  Ref<ItemInteractable> Interactable;
  Ref<ItemInteractableSortingBehaviour> SortingBehaviour;
  Ref<SpriteRenderer> _backgroundImage;
  Ref<ItemParticleSystem> _confettiParticle;
  Ref<Label> _hourLabel;
  Ref<HelperGlow> _helperGlow;
  Ref<HourDeed> _deed;  // above the time, and beside the clock once the card is right
};

class Game_PuzzleClock : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _tweaker, _spritePanelGO, _analogClocksList, _itemSpotsList, _pointTransformsList,
         _clockData, _cardTemplate, _mice)
  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override;

 private:
  Routine RoundStartSequence();
  Routine ShowClocks();
  void DealCard(Vec3 place);
  void OnDragStart(Ref<ItemInteractable> item);
  void OnDragEnd(Ref<ItemInteractable> item);
  void Accept(const Ref<ItemCard>& card, const Ref<DigitalClockSpot>& spot);
  void StrikeTogether();
  void Strike(const Ref<ItemCard>& card);
  Routine RoundEndSequence();
  const Ref<ClockBase_TimesGames>& ClockFor(const Ref<ItemCard>& card) const;
  std::vector<Ref<ItemCard>> WaitingCards() const;

  TimePuzzleClockTD _tweaker;
  Ref<SceneObject> _spritePanelGO;
  std::vector<Ref<ClockBase_TimesGames>> _analogClocksList;
  std::vector<Ref<DigitalClockSpot>> _itemSpotsList;  // one for each clock
  std::vector<Ref<Transform>> _pointTransformsList;   // where cards wait
  ClockData _clockData;
  Ref<ItemCard> _cardTemplate;
  Ref<Keepsakes> _mice;  // each clock that strikes wakes one

  std::vector<Ref<ItemCard>> _itemCardsList;
  std::vector<size_t> _undealtClocks;
  int _roundsPlayed = 0;
};

}  // namespace lumo::Educational::Shapes::Times
