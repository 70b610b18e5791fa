#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/dragplace/swelling_place.h"

// Three animals come and are named, three foods pop up, and each goes to the animal that eats it; four rounds.

namespace lumo::DragPlace {

class ItemProduct_FeedAnimals : public Product {
  FIELDS(Product, TR_Shadow, soundProductName, TR_Content)
  Ref<Transform> TR_Shadow;
  std::string soundProductName;
  Ref<Transform> TR_Content;  // wobbles while it waits

 private:
  void StartIdling() override;
  void StopIdling() override;
};

class ItemAnimal_FeedAnimals : public SwellingPlace {
  FIELDS(SwellingPlace, SC_ParticleSmoke, SC_ParticleWin, GO_Item, An_Animal, soundAnimal, soundAnimalName)
  Ref<ParticleElement> SC_ParticleSmoke;
  Ref<ItemParticleSystem> SC_ParticleWin;
  Ref<SceneObject> GO_Item;  // its food, shown once it is fed; that lands on the child "Sprite", if there is one
  Ref<Puppet> An_Animal;
  std::string soundAnimal, soundAnimalName;

  ItemAnimal_FeedAnimals() {
    _swell = 1.2f;
    _hoverSound = "fx_pop1";
  }
  void Init() override;
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Take(const Ref<ItemDrag>& food) override;

 private:
  void Eat();
};

class MiniGame_FeedAnimals : public RoundGame {
 public:
  struct DataAnimalFeed {
    std::vector<Ref<ItemAnimal_FeedAnimals>> arrayPlaces;
    std::vector<Ref<ItemProduct_FeedAnimals>> arrayProducts;
    RECORD(arrayPlaces, arrayProducts)
  };
  FIELDS(RoundGame, arrayProductRows)
  std::vector<DataAnimalFeed> arrayProductRows;  // one for each round; the first tells where all stand

  void OnFirstFrame() override;

 private:
  Routine Introduce();
  void CreateLevel();
  Routine DelayGrow(float delay);
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine DelayTryNext();

  DataAnimalFeed _row;
  std::vector<Vec3> _arrayBoxPositions, _arrayProductPositions;
  size_t _levelIndex = 0;  // rounds done
  size_t _boxesCount = 0;
};

}  // namespace lumo::DragPlace
