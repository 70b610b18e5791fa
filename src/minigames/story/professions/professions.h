/*
 * Declares the level and its sun. The level keeps each vehicle in one of three places: not yet in
 * play, ready because its professional floats, or current. Vehicles reach it through
 * VehicleReports, which leads to the score or to the next arrival. The sun just runs two endless
 * tweens once Init is called.
 */
#pragma once

#include "minigames/story/professions/vehicles.h"
#include "toolkit/scenery/clouds.h"

// Professions: professionals float above the road, and each vehicle that comes waits for its own. Nine of them.

namespace lumo::Story {

class ItemSun_Professions : public Component {
  FIELDS(Component, _rays, _disco, _minScale, _maxScale, _scalingAnimationDuration, _raysRotationCycleTime, _discoEase,
         _raysEase)
  void Init();

 private:
  Ref<Transform> _rays, _disco;
  // Seconds for the two durations: the rays make a full turn in 30, which is 12 degrees a second.
  float _minScale = 0.95f, _maxScale = 1.05f, _scalingAnimationDuration = 1.5f, _raysRotationCycleTime = 30;
  Ease _discoEase = Ease::Linear, _raysEase = Ease::Linear;
};

class Minigame_Professions : public StoryGame {
  FIELDS(StoryGame, _onCharacterPlaceInCarParticles, _finalCelebrationParticles, _clouds, _sun, _arrayVehicles,
         _characterPositions, arrayCharacterSpawnSfx, _celebrationSfx, _titleSfx)
  void Init() override;
  void OnFirstFrame() override;

 private:
  Routine RunLevel();
  Routine SpawnCharactersOnStart();
  Ref<ItemCharacter_Professions> SpawnCharacter(Vec2 point);
  void SpawnVehicle();
  void VehicleReports(std::string what, Ref<ItemPlaceBase>);
  void ManageScore();
  Routine ManageTraffic();
  Routine FinishLevel();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;

  Ref<ItemParticleSystem> _onCharacterPlaceInCarParticles, _finalCelebrationParticles;
  Ref<CloudsContainer> _clouds;
  Ref<ItemSun_Professions> _sun;
  std::vector<Ref<ItemVehicle_Professions>> _arrayVehicles;  // whose professionals haven't appeared yet
  // One professional drops in at each when the level starts, so their count is also how many float
  // at first.
  std::vector<Vec2> _characterPositions;
  std::vector<std::string> arrayCharacterSpawnSfx{"fx_rubber3", "fx_rubber4", "fx_rubber6"};
  std::string _celebrationSfx = "fx_chearing2", _titleSfx = "fx_tx_title_occupations";

  std::vector<Ref<ItemVehicle_Professions>> _arrayReadyVehicles;  // whose professionals float
  // Null until the first vehicle comes. It keeps pointing to a vehicle that leaves until
  // SpawnVehicle picks the next.
  Ref<ItemVehicle_Professions> _currentSpawnedVehicle;
  int _currentScore = 0;
};

}  // namespace lumo::Story
