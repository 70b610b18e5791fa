#pragma once

#include "minigames/rocket/builder/launch_pad.h"
#include "toolkit/effects/fireworks.h"
#include "toolkit/effects/floating_item.h"
#include "toolkit/scenery/clouds.h"

namespace lumo::RocketAdventure {

// Lifts its children, the launch site and the rockets, for the launch.
class SceneRepositioner_RocketAdventurePart1 : public Component {
  FIELDS(Component, _repositionTime, _repositionOffset)
  Tween RepositionUp() { return MoveTo(_repositionOffset); }
  Tween RepositionDown() { return MoveTo(0); }

 private:
  Tween MoveTo(float y) { return Tween::MoveLocalY(this, y, _repositionTime).SetEase(Ease::Linear); }
  float _repositionTime = 0.6f, _repositionOffset = 1.5f;
};

// Four rockets, one after the other: put it together, seat the bear of its colour, press three stars, and off it goes.
class Minigame_RocketAdventurePart1 : public StoryGame {
  FIELDS(StoryGame, _puzzle_ShapePieces, _onRocketConstructParticles, _celebrationParticles, _clouds, _floatingClouds,
         _rocketStarter, _sceneRepositioner, _rockets, _bears, _fireworks, _firstRocketType)
  static constexpr int INDICATOR_COUNT = 4;

  void Init() override;
  void RemoveGame() override;
  void OnFirstFrame() override;

 private:
  Routine RunStartUp();
  void SpawnRocket();
  Routine Constructed();
  void Boarding(std::string message, Ref<ItemPlaceBase> rocket);
  Routine ShowLaunchPad();
  Routine Flown();
  void FinishLevel();
  Routine RunCelebrationFxes();
  bool RocketIsConstructing() const { return !_spawnedRocket->object->IsActive(); }  // the puzzle stands in for it
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;
  void ShowPieceHint(const Ref<SliceItemDrag>& tapped);

  Ref<Puzzle_ShapePiecesNew> _puzzle_ShapePieces;
  Ref<ItemParticleSystem> _onRocketConstructParticles, _celebrationParticles;  // their `time` is a pause of the game
  Ref<CloudsContainer> _clouds;
  Ref<FloatingItemsContainer> _floatingClouds;
  Ref<RocketStarter_RocketAdventurePart1> _rocketStarter;
  Ref<SceneRepositioner_RocketAdventurePart1> _sceneRepositioner;
  std::vector<Ref<ItemRocket_RocketAdventurePart1>> _rockets;  // those still to be built
  std::vector<Ref<ItemBear_RocketadventurePart1>> _bears;      // those still to fly
  Ref<Fireworks> _fireworks;
  std::string _firstRocketType;  // the colour of the first rocket after the app's start

  static inline PerRun<bool> oneHasSpawned = false;
  Ref<ItemRocket_RocketAdventurePart1> _spawnedRocket;
  int _currentScore = 0;
};

}  // namespace lumo::RocketAdventure
