#pragma once

#include "toolkit/effects/effects.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"
#include "toolkit/scenery/clouds.h"
#include "toolkit/story/story_game.h"

// Collect trash: litter lies in a clearing, and each piece goes into the bin of its kind.

namespace lumo::Care {

struct ISpawnable {
  virtual ~ISpawnable() = default;
  virtual void Spawn(Vec2 fallPos, int fallenNumber) = 0;  // the first to fall is number 1
};

class ItemTrash_CollectTrash : public StoryDragItem, public ISpawnable {
  FIELDS(StoryDragItem, TR_Shadow)
  void Init() override;
  void Spawn(Vec2 fallPos, int fallenNumber) override;
  void CheckConditions() override;
  void ToBack(bool anim) override;

 private:
  void SetCarried(bool carried) override;
  Ref<Transform> TR_Shadow, _trParent;
  Vec3 _defaultShadowScale;
};

// Reports "Done" when its piece has landed in it.
class ItemBucket_CollectTrash : public ItemPlaceBase, public ISpawnable {
  FIELDS(ItemPlaceBase, PS_Correct, TR_Shadow, TR_Bucket, PS_SmokeParticles, PS_TrailParticles)
  enum State { kFalling, kOpen, kFull };

  void Init() override { _defaultShadowScale = TR_Shadow->LocalScale(); }
  void Spawn(Vec2 fallPos, int fallenNumber) override;
  void Touching() override { HighlightPlace(_touching, TR_Bucket, 1.2f, 0.12f); }
  void TouchingOut(bool anim) override { UnhighlightPlace(_touching, TR_Bucket, anim, 0.12f); }
  void Take(const Ref<ItemDrag>& product) override;
  void Disappear();
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 2}; }

 private:
  void Swallow(const Ref<ItemDrag>& product);
  Ref<ItemParticleSystem> PS_Correct, PS_TrailParticles;
  Ref<Transform> TR_Shadow, TR_Bucket;
  Ref<ParticleElement> PS_SmokeParticles;
  Vec3 _defaultShadowScale;
};

struct DataGarbage {
  Ref<ItemBucket_CollectTrash> bucket;
  std::vector<Ref<ItemTrash_CollectTrash>> arrayTrash;
  Ref<ItemTrash_CollectTrash> RandomTrash() const { return Utils::GetRandomElement(arrayTrash); }
  RECORD(bucket, arrayTrash)
};

class MiniGame_CollectTrash : public StoryGame {
  FIELDS(StoryGame, _bear, _sun, _clouds, PS_FinalConfetti, _indicatorCount, _useAnimation, _bucketPositions,
         _garbagePositions, _arrayDataGarbage, _flowers)
  void Init() override;
  void OnFirstFrame() override;

 private:
  Routine RunStartup();
  Routine RunStage();
  void GetSpawningItems(size_t count);
  Routine SpawnItems(std::vector<ISpawnable*> spawnables, std::vector<Vec2> endPositions, float delayBetweenSpawn);
  void PieceBinned(std::string, Ref<ItemPlaceBase>);
  Routine RestartStage();
  Routine Bloom();
  void PlayFinalConfetti();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;

  Ref<Bear_BeesAndFlowers> _bear;
  Ref<ItemSun_BeesAndFlowers> _sun;
  Ref<CloudsContainer> _clouds;
  Ref<ItemParticleSystem> PS_FinalConfetti;
  int _indicatorCount = 5;  // stages
  bool _useAnimation = true;
  std::vector<Vec2> _bucketPositions, _garbagePositions;  // as many of each
  std::vector<DataGarbage> _arrayDataGarbage;
  std::vector<Ref<Transform>> _flowers;  // of each stage; they come up where it is clean

  std::vector<Ref<ItemBucket_CollectTrash>> _arraySpawnedBuckets;
  std::vector<Ref<ItemTrash_CollectTrash>> _arraySpawnedGarbages;
  size_t _trashDroppedCount = 0;
  int _stageDoneCount = 0;
};

}  // namespace lumo::Care
