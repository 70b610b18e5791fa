#pragma once

#include "framework/ui/utils.h"
#include "toolkit/effects/item_balloon.h"
#include "toolkit/layout/spawn_places.h"

namespace lumo {

// Balloons rise from below the screen for the child to pop.
class BalloonSystem : public Component {
  FIELDS(Component, speedMin, speedMax, spawnTimer, arraySoundsSimple, arrayColors, arrayBalloonLibs)
  static inline PerRun<float> balloonSpeedScale = 1;
  int poppedBalloonCount = 0;
  float speedMin = 2, speedMax = 4;
  DataTimer spawnTimer;
  std::vector<std::string> arraySoundsSimple;
  std::vector<Color> arrayColors;
  std::vector<Ref<ItemBalloon>> arrayBalloonLibs;  // those at rest

  void Init();
  void Activate();
  void CreateBunch();  // the opening wave
  Ref<ItemBalloon> HitPoint(Vec2 p);
  void BalloonBack(const Ref<ItemBalloon>& itemBallon);
  Ref<ItemBalloon> GetRandomBalloon();
  void ResetAllBalloonPositions();
  void DisableSpawn() { _state = kNoNewOnes; }
  void Hide(int animType);
  void OnUpdate() override;

 private:
  enum { kOff = 0, kSpawning = 1, kNoNewOnes = 99 };
  void PopTouched();
  void MoveBalloons();
  bool Start(float x, float speedScale);

  SpawnPlaces _spawnPlaces;
  std::vector<Ref<ItemBalloon>> _arrayBalloonLive;
  int _state = kOff;
  WorldBox _bounds;
  bool _init = false;
};

}  // namespace lumo
