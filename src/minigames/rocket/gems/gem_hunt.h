#pragma once

#include "minigames/rocket/gems/gem_cart.h"
#include "minigames/rocket/gems/loading.h"
#include "toolkit/effects/fireworks.h"
#include "toolkit/scenery/space_scenery.h"

namespace lumo::RocketAdventure {

// Slides the pictures below it, each at the speed of its material.
class GroundController : public Component {
 public:
  void StartScrolling() { _isPaused = false; }
  void StopScrolling() { _isPaused = true; }
  void OnWake() override { _strips = GetAllInChildren<Renderer>(); }
  void OnUpdate() override;

 private:
  std::vector<Ref<Renderer>> _strips;
  float _time = 0;
  bool _isPaused = true;
};

// A bear pulls a cart over the moon. Five times three gems come, and the cart wishes for one of them. Then bear and
// cart go into a rocket, the hood goes on top, and they fly home.
class Minigame_RocketAdventurePart2 : public StoryGame {
  FIELDS(StoryGame, _character, _gemCart, _ground, _rocket, _arrayGems, _startButton, _arrayGemSpawnPositions, _ufoShip,
         _earth, _earthMask, _fireworks, _home, _treasure)
  static constexpr int INDICATOR_COUNT = 5;

  void Init() override;
  void OnFirstFrame() override;

 private:
  using Gem = Ref<ItemGem_RocketAdventurePart2>;

  Routine RunLevel();
  Routine ScrollGround();
  void AppearGems();
  void DemandGem();
  void CartTold(std::string message, Ref<ItemPlaceBase> cart);
  Routine HideSpawnedGems();
  Routine cartRoutine();
  Routine rocketRoutine();
  void PointHelperOnRocket();
  void RocketTook();
  Routine OfferStart();
  Routine FinishGame();
  void ArriveHome();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;
  Ref<ItemDrag> NextCargo() const;

  Ref<ItemCharacter_RocketAdventurePart2> _character;
  Ref<ItemGemCart_RocketAdventurePart2> _gemCart;
  Ref<GroundController> _ground;
  Ref<ItemRocker_RocketAdventurePart2> _rocket;
  std::vector<Gem> _arrayGems;  // those not collected yet; at least seven at first
  Ref<ItemStartButton_RocketAdventurePart2> _startButton;
  std::vector<Vec2> _arrayGemSpawnPositions;
  Ref<ItemUfoShip_RocketAdventurePart2> _ufoShip;
  Ref<ItemPlanet_RocketAdventurePart2> _earth;
  Ref<SpriteMask> _earthMask;  // hides the rocket as it flies behind the Earth
  Ref<Fireworks> _fireworks;
  Ref<Transform> _home;                        // the Earth from near by, with the bear on it
  std::vector<Ref<SpriteRenderer>> _treasure;  // there; one for each collected gem

  Gem _demandedGem;
  std::vector<Ref<Sprite>> _collected;
  std::vector<Gem> _otherGems;  // of this round
  Ref<CartAsDragable_RocketAdventurePart2> _dragableGemCart;
};

}  // namespace lumo::RocketAdventure
