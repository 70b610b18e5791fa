#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/swelling_place.h"

// Farm or forest: twelve animals come one by one, the last of them as shadows, and each moves to the island where it
// lives.

namespace lumo::DragPlace {

// Where the scene puts it, and how big, is how it stands on its island.
class ItemProduct_SortAnimals : public Product {
  FIELDS(Product, Shadow, AN, life, soundNameEffect, soundEffect)
  Ref<SceneObject> Shadow;
  Ref<Puppet> AN;
  std::string life;                          // the clip of what it does at home
  std::string soundNameEffect, soundEffect;  // its name, its call

  ItemProduct_SortAnimals();
  void Init() override;
  void GrowAt(Vec2 point);
  Routine MoveIn(Ref<Transform> island);
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.5f}; }

 private:
  void StartIdling() override { AN->Play("call"); }

  Vec3 _spot;
  float _scaleOnIsland = 1;
  int defaultLayer = 0;
};

class ItemIsland_SortAnimals : public SwellingPlace {
  FIELDS(SwellingPlace, SC_ParticleWin, PS_Splash, IslandAnimator, soundName)
  Ref<ItemParticleSystem> SC_ParticleWin, PS_Splash;
  Ref<Animator> IslandAnimator;
  std::string soundName;

  ItemIsland_SortAnimals() { _swell = 1.2f; }
  void Show(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  Routine Welcome(Ref<ItemProduct_SortAnimals> animal);
};

class MiniGame_SortAnimals : public RoundGame {
  FIELDS(RoundGame, SC_ParticleSmoke, arrayItemProducts, arrayIslands, TR_PointAnimal)
  Ref<ParticleElement> SC_ParticleSmoke;
  std::vector<Ref<ItemProduct_SortAnimals>> arrayItemProducts;  // for twelve spots or more
  std::vector<Ref<ItemIsland_SortAnimals>> arrayIslands;
  Ref<Transform> TR_PointAnimal;

  void OnFirstFrame() override;

 private:
  void ChooseAnimals();
  Routine DelayIslands();
  Routine DelayGrow(float delay);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;

  int _levelIndex = 0;
};

}  // namespace lumo::DragPlace
