#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/effects/fireworks.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"
#include "toolkit/scenery/clouds.h"
#include "toolkit/story/story_game.h"

// Baby animals: three babies float in the air, a parent hops in and asks for its own. Ten families.

namespace lumo::Story {

class BabyAnimals_ItemBabyAnimal;
class BabyAnimals_ItemParent;

class Minigame_BabyAnimals : public StoryGame {
  FIELDS(StoryGame, _cloudsContainer, _sun, _onBabyTakeParticles, _finalCelebrationConfetti, _fireWorksParticles,
         _parents, _babyAnimals, _babyPositions)
  enum class IdType { Chicken, Cow, Duck, Elephant, Horse, Lion, Pig, Penguin, Sheep, Snake };

  void Init() override;
  void OnFirstFrame() override;

 private:
  Routine RunStartUp();
  Routine SpawnNextBaby(Vec3 spot);
  Routine SpawnCurrentParent();
  void ParentReports(std::string what, Ref<ItemPlaceBase> parent);
  Routine ManageLevel();
  void FinishLevel();
  Routine Celebrate();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;

  Ref<CloudsContainer> _cloudsContainer;
  Ref<ItemSun_BeesAndFlowers> _sun;
  Ref<ItemParticleSystem> _onBabyTakeParticles, _finalCelebrationConfetti;
  Ref<Fireworks> _fireWorksParticles;
  std::vector<Ref<BabyAnimals_ItemParent>> _parents;
  std::vector<Ref<BabyAnimals_ItemBabyAnimal>> _babyAnimals;
  std::vector<Ref<Transform>> _babyPositions;

  std::vector<Ref<BabyAnimals_ItemBabyAnimal>> _unspawnedBabies, _currentSpawnedBabies;
  Ref<BabyAnimals_ItemParent> _currentParent;
  Vec3 _releaseBabySpawnPos;
  int _currentScore = 0;
};

// In the scene it stands where it will stand beside its parent.
class BabyAnimals_ItemBabyAnimal : public StoryDragItem {
  FIELDS(StoryDragItem, _idType, _puppet, _dragParticles, _shadow)
  bool IsSpawned = false;

  void Init() override;
  void Spawn(Vec3 spawnPos);
  Sequence GoToParent(const Ref<Transform>& parentShadow);
  void OnParentEnter();

 private:
  Ref<Renderer> Picture() const override { return _puppet; }
  void SetCarried(bool carried) override;
  void StartIdling() override;
  void StopIdling() override { _asFloating->StopFloatingInTheAir(true); }

  Minigame_BabyAnimals::IdType _idType{};
  Ref<Puppet> _puppet;
  Ref<ItemParticleSystem> _dragParticles;
  Ref<Transform> _shadow;
  Ref<FloatingItem> _asFloating;
  Vec3 _posWithParent;
  static inline PerRun<size_t> _spawneeNumber = 0;
};

// Full size on the ground, half of it at the top of a hop.
class BabyAnimals_ItemShadow : public Component {
 public:
  void Init(const Ref<Transform>& originObject);
  void UpdateScale(float minPosY, float maxPosY);

 private:
  Ref<Transform> _originObj;
  Vec3 _maxScale;
};

class Animator_BabyAnimals : public Component {
  FIELDS(Component, _parentAnimator, _babyAnimator)
  Routine AnimateOnTake();
  Ref<Puppet> _parentAnimator, _babyAnimator;
};

// Tells as it takes its baby, has it and leaves. The last one stays.
class BabyAnimals_ItemParent : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _visual, _shadow, _animator, _idType)
  static constexpr const char *kTakes = "start", *kHasIt = "particles", *kLeaves = "finish";
  Ref<BabyAnimals_ItemBabyAnimal> Baby;
  bool IsSpawned = false, isLast = false;

  void Init() override;
  void Spawn();
  void Touching() override { HighlightPlace(_touching, this, 1.1f, 0.1f); }
  void Take(const Ref<ItemDrag>& item) override;
  Vec2 HelpPoint() const override { return _visual->Position(); }
  Minigame_BabyAnimals::IdType Kind() const { return _idType; }

 private:
  Sequence Hop(float toX);
  Routine LeaveWithBaby();
  void SetOpen(bool open);

  Ref<Transform> _visual;
  Ref<BabyAnimals_ItemShadow> _shadow;
  Ref<Animator_BabyAnimals> _animator;
  Minigame_BabyAnimals::IdType _idType{};
  Vec3 _posInMiddle;
  float _beyondScene = 0;  // x to either side
};

}  // namespace lumo::Story
