#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"

// One, two or three hungry animals: they want the plate with one piece for each. Eight kinds of animals.

namespace lumo::DragPlace {

class ItemAnimal_FeedEveryone : public Component {
  FIELDS(Component, AN_Animal, SR_Food, Particle_Smoke, PS_Stars, jumpSide)
  Ref<Puppet> AN_Animal;  // has a skin for each kind; its object is what swells
  Ref<SpriteRenderer> SR_Food;
  Ref<ParticleElement> Particle_Smoke;
  Ref<ItemParticleSystem> PS_Stars;
  int jumpSide = 0;  // -1, 0, 1: where it leaves

  void Show(const std::string& kind);
  void Swell(float scale);
  void TakeFood(const Ref<SpriteRenderer>& piece);
  void JumpOut();
  void SitDown(const std::string& kind, const Transform& seat);
};

// A plate; its id is the number of its pieces.
class ItemProduct_FeedEveryone : public Product {
  FIELDS(Product, arrayItems)
  std::vector<Ref<SpriteRenderer>> arrayItems;

  ItemProduct_FeedEveryone() { _manner.flashesRed = false; }
  void Init() override;
  Tween DropIn(Vec2 point, const Ref<Sprite>& food);

 private:
  void StartIdling() override;
  void StopIdling() override { transform->SetAngle(0); }
};

class ItemGroup_FeedEveryone : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, arrayItemAnimals, arrayItemProducts, animal, food, soundAnimalName, soundAnimalVoice)
  std::vector<Ref<ItemAnimal_FeedEveryone>> arrayItemAnimals;  // left, middle, right
  std::vector<Ref<ItemProduct_FeedEveryone>> arrayItemProducts;
  std::string animal;  // their kind
  Ref<Sprite> food;
  std::string soundAnimalName, soundAnimalVoice;

  void Init() override { SetActive(false); }
  void Enter(int count);
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;
  void HideProducts();
  Routine Leave();
  void SendOne(const Ref<Transform>& seat);  // back to the party

 private:
  Routine DelayShow();
  Routine Eat();
  void Call();

  std::vector<Ref<ItemAnimal_FeedEveryone>> _arrayItemAnimalsFinal;  // those of this round
  static inline PerRun<bool> _isFirst = true;                        // the instruction is given once in a run
};

class MiniGame_FeedEveryone : public RoundGame {
  FIELDS(RoundGame, arrayGroups, arraySeats)
  std::vector<Ref<ItemGroup_FeedEveryone>> arrayGroups;
  std::vector<Ref<Transform>> arraySeats;  // on the cloth, for all kinds but the last one, which stays where it is

  void OnFirstFrame() override;

 private:
  Routine Open();
  Routine DelayTryNext();
  Routine WelcomeFriends();  // those fed in earlier rounds
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  void ShowHint() override;

  size_t _levelIndex = 0;
};

}  // namespace lumo::DragPlace
