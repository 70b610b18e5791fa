#pragma once

#include "minigames/care/bear_family/bears.h"

namespace lumo::Care {

// A day with three bears. Each gets the bucket, the soap, the chair, the soup and the pillow of its size.
class Minigame_BearFamily : public StoryGame {
 public:
  using Items = std::vector<Ref<ItemDragable_BearFamily>>;
  FIELDS(StoryGame, SC_ConfettiExplosion, SC_BubblesBigParticles, _dissapearSmokeParticles, _fadingObj, _clock, table,
         dinningRoom, bedRoom, arrayBears, arrayBeds, tempParentForDragables, bearSpawnBoundsX, bedSpawnBoundsX,
         _spawnMiddleOnZeroX, _indicatorCount, _useAnimation)
  Ref<ItemParticleSystem> SC_ConfettiExplosion, SC_BubblesBigParticles;
  Ref<ParticleElement> _dissapearSmokeParticles;
  Ref<SpriteRenderer> _fadingObj;
  Ref<ItemClock_BearFamily> _clock;
  Ref<ItemTable_BearFamily> table;
  Ref<SceneObject> dinningRoom, bedRoom;
  std::vector<Ref<ItemBear_BearFamily>> arrayBears;
  std::vector<Ref<ItemBed_BearFamily>> arrayBeds;
  Ref<Transform> tempParentForDragables;  // at the height of the row where items wait
  Vec2 bearSpawnBoundsX, bedSpawnBoundsX;
  bool _spawnMiddleOnZeroX = false;  // the second bear stands there, the others one gap away from it
  int _indicatorCount = 5;           // stars, one for each stage
  bool _useAnimation = true;         // they come one by one

  void Init() override;
  void OnFirstFrame() override;

 private:
  using Kind = ItemDragable_BearFamily::Kind;
  Routine RunTheDay();
  Routine Welcome();
  Routine WashHands();
  Routine SitDown();
  Routine Dine();
  Routine Eat();
  Routine EndDinning();
  Routine ChangeRoom();
  Routine GoToBed();

  Routine SpawnPlaces(std::vector<Ref<ItemPlace_BearFamily>> places, Vec2 band, bool middleOnZero, float delay);
  Routine SpawnDragables(Kind kind);
  Routine AllReport(std::string message);
  void Reported(std::string message, Ref<ItemPlaceBase> place);
  void PutAwayBuckets();
  void Cheer();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;

  std::map<Kind, Items> _items;
  Items _spawnedDragablesForHelper;
  std::vector<Ref<ItemPlace_BearFamily>> _spawnedPlaces;  // left to right
  std::map<std::string, size_t> _reports;
};

}  // namespace lumo::Care
