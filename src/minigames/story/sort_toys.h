#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/fireworks.h"
#include "toolkit/story/story_game.h"

// Sort toys: three toys at a time lie on the floor, and each goes into the basket of its kind. Five stages.

namespace lumo::Story {

class SortToys_ItemToy : public StoryDragItem {
  FIELDS(StoryDragItem, _visualRender, _shadow, _dragTrail)
  SortToys_ItemToy() { _manner.jumpAfterShake = 0.21f; }
  void ShowAs(const Ref<Sprite>& toy) { _visualRender->sprite = toy; }
  void Spawn(Vec3 placePos);
  void OnBasketEnter(int sortingOrderChange);
  void DisableTrail();
  Vec2 HelpPoint() const override { return _visualRender->Position(); }

 private:
  Ref<Renderer> Picture() const override { return _visualRender; }
  void SetCarried(bool carried) override;

  Ref<SpriteRenderer> _visualRender;
  Ref<Transform> _shadow;
  Ref<ItemParticleSystem> _dragTrail;
};

// Reports each toy that has settled in it.
class SortToys_ItemBasket : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _visual, _lighting, _shadow, _hideParticles, _onTakeParticles, _toysContainer, signs)
  std::vector<Ref<SpriteRenderer>> signs;
  void Init() override { _toyPoints = _toysContainer->Children(); }
  void Spawn(Vec3 pos, const std::string& spawnSfx);
  void Hide(bool anim) override;  // with its toys
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& item) override;
  Vec2 HelpPoint() const override { return _visual->Position() + Vec3{0, 1.1f}; }

 private:
  Ref<Transform> _visual, _lighting, _shadow;
  Ref<ParticleElement> _hideParticles;  // or none
  Ref<ItemParticleSystem> _onTakeParticles;
  Ref<Transform> _toysContainer;
  std::vector<Ref<Transform>> _toyPoints;  // one for each toy of its kind
  size_t _toyPointsIndex = 0;
};

class Cat_SortToys : public Component {
  FIELDS(Component, _animator)
  METHODS(Component, Dissapear)
  bool IsHidden = false;
  void Hide();  // it meows, jumps and is gone
  void Dissapear();

 protected:
  virtual Ref<ParticleElement> Smoke() const = 0;
  Ref<Puppet> _animator;
};

class SittingCat_SortToys : public Cat_SortToys {
  FIELDS(Cat_SortToys, _smokeParticles)

 private:
  Ref<ParticleElement> Smoke() const override { return _smokeParticles; }
  Ref<ParticleElement> _smokeParticles;
};

class StandingCat_SortToys : public Cat_SortToys {
  FIELDS(Cat_SortToys, _hideParticles)
  float Show();  // the seconds of its smoke
  void Enjoy(bool isTidy) { _animator->Play(isTidy ? "play" : "nod"); }

 private:
  Ref<ParticleElement> Smoke() const override { return _hideParticles; }
  Ref<ParticleElement> _hideParticles;
};

struct ToyKind {
  std::vector<Ref<Sprite>> toys;  // the first ones are on the sign of their basket
  RECORD(toys)
};

class Minigame_SortToys : public StoryGame {
  FIELDS(StoryGame, _celebrateStageParticles, _sittingCat, _standingCat, _baskets, _toys, _toyDropPlaces,
         _finalCelebrationParticles, _playedWith, kinds)
  std::vector<ToyKind> kinds;                     // each play takes one for each basket
  std::vector<Ref<SortToys_ItemToy>> ActiveToys;  // dealt and not yet settled

  void Init() override;
  void OnFirstFrame() override;

 private:
  void ChooseKinds();
  Routine RunStartUp();
  Routine SpawnBaskets();
  Routine SpawnToys();
  void ToySettled(std::string, Ref<ItemPlaceBase> basket);
  Routine ManageLevel();
  void FinishLevel();
  Routine Celebrate();
  void RunSimpleCelebration();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;

  Ref<ItemParticleSystem> _celebrateStageParticles;
  Ref<SittingCat_SortToys> _sittingCat;
  Ref<StandingCat_SortToys> _standingCat;
  std::vector<Ref<SortToys_ItemBasket>> _baskets;
  std::vector<Ref<SortToys_ItemToy>> _toys;  // not yet dealt
  std::vector<Vec2> _toyDropPlaces;
  Ref<Fireworks> _finalCelebrationParticles;
  std::vector<Ref<SpriteRenderer>> _playedWith;  // in the end

  size_t _placedToysCount = 0;
  int _currentScore = 0;
};

}  // namespace lumo::Story
