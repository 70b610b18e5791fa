#pragma once

#include "minigames/story/delivery.h"
#include "toolkit/scenery/bees_and_flowers_scenery.h"

// A fire truck drives through the forest. Wherever it burns, the child lifts the animals on board, as the truck asks
// for them, and taps the fires out; after four such stretches all ride to the hospital.

namespace lumo::Story {

class ItemProduct_ForestFire : public Cargo {
  FIELDS(Cargo, objectExtraSound, AN_Animal)
  static constexpr int kWaiting = -1;  // a tap makes it jump
  std::string objectExtraSound;        // its call
  Ref<Animator> AN_Animal;
  ItemProduct_ForestFire() { _manner = {.pickUpSound = "fx_take1", .heldOrder = 32, .sparkle = Sparkle::None}; }

  void SetPlace(const Ref<Transform>& parent, Vec3 localPoint);
  void Play();
  void TouchDown() override;
  void OnUpdate() override;
  Vec2 HelpPoint() const override { return Position() + Vec3{0, 1.5f}; }

 private:
  void StartIdling() override { AN_Animal->SetTrigger("Play"); }
};

// A tree or a bush: scorched while its fire burns, and green again under the water.
class ForestPlant_ForestFire : public Component {
  FIELDS(Component, fire, picture)
  Ref<ItemFire> fire;
  Ref<SpriteRenderer> picture;
  void OnUpdate() override;

 private:
  bool _isBurning = false;
};

// A stretch of forest.
class ItemLand_ForestFire : public Component {
  FIELDS(Component, arraySpawnPoints, arrayFires)
  std::vector<Ref<Transform>> arraySpawnPoints;
  std::vector<Ref<ItemFire>> arrayFires;
  std::vector<Ref<ItemProduct_ForestFire>> arrayProducts;
  Event<Ref<ItemFire>> CallBackFire;  // tapped

  void Clear();
  void AddItem(const Ref<ItemProduct_ForestFire>& animal);
  void SetActiveFires();
  void EnableItems(bool on);
  std::vector<Ref<ItemFire>> FiresToTap() const;
  void OnUpdate() override;
};

// It faces right, and reports "Done" when its order is on board.
class ItemFireTruck_ForestFire : public LoadingVehicle {
  FIELDS(LoadingVehicle, TR_Hose, PS_WanterSplash, PS_WaterStream, TR_MovingContent, timeMoveIn, timeMoveToNext)
  Ref<Transform> TR_Hose;
  Ref<ItemParticleSystem> PS_WanterSplash, PS_WaterStream;
  Ref<Transform> TR_MovingContent;  // the camera, the sky and the stars
  float timeMoveIn = 2.5f, timeMoveToNext = 5;
  ItemFireTruck_ForestFire() {
    _touchSound = "fx_pop1";
    _swell = 1.2f;
  }

  Routine MoveIn(float xValue);
  Routine MoveToNext(float xValue);
  void Honk();
  void AskFor(const std::vector<Ref<ItemProduct_ForestFire>>& animals);  // one after the other
  void Take(const Ref<ItemDrag>& animal) override;
  Routine LetOut(Ref<Transform> ground);
  void ShootAt(Vec3 point, Callback<> onHit);
  void OnLateUpdate() override;

 private:
  Seat NextSeat() override;
  Routine Drive(float xValue, float seconds, Ease ease);
  Routine ShowIcon(float delay);

  std::vector<Ref<ItemProduct_ForestFire>> arrayLevel;
  size_t neededProductIndex = 0;
  int _onBoard = 0;
  int _shots = 0;  // on their way
  bool _cameraFollow = false;
};

class MiniGame_ForestFire : public RoundGame {
  FIELDS(RoundGame, arrayLands, arrayItemProducts, SC_ParticleFinish, SC_Traktor, TR_ItemHospital)
  METHODS(RoundGame, CangarooJump)
  std::vector<Ref<ItemLand_ForestFire>> arrayLands;            // used in turn
  std::vector<Ref<ItemProduct_ForestFire>> arrayItemProducts;  // at least nine; the first three open the story
  Ref<ItemParticleSystem> SC_ParticleFinish;
  Ref<ItemFireTruck_ForestFire> SC_Traktor;
  Ref<Transform> TR_ItemHospital;

  void OnFirstFrame() override;
  void CangarooJump() { StartRoutine(HopIn(Land()->arrayProducts.at(1))); }  // the opening's second animal
  Ref<ItemLand_ForestFire> Land() const { return arrayLands[_targetLandIndex]; }

 private:
  Routine Story();
  Routine AnimalsIntro();
  Routine HopIn(Ref<ItemProduct_ForestFire> animal);
  Routine Rescue();
  Routine DriveToNextFire();
  Routine DriveToHospital();
  void MoveLandAhead(float distance);
  void FireTapped(Ref<ItemFire> fire);
  void ShowHint() override;

  size_t _targetLandIndex = 0;
  bool _animalsSaved = false;
};

}  // namespace lumo::Story
