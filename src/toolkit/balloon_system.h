#pragma once

#include "framework/ui/utils.h"
#include "toolkit/item_balloon.h"

namespace lumo {

// Counts down to a random moment.
struct DataTimer {
  std::string timerID;
  float TimeMin = 0.3f, TimeMax = 0.8f;
  RECORD(timerID, TimeMin, TimeMax)

  void EnterFrame() { _timeValue -= Time::Delta(); }
  bool Done() const { return _timeValue <= 0; }
  void Reset(float scale = 1) { _timeValue = Random::Range(TimeMin * scale, TimeMax * scale); }

 private:
  float _timeValue = 0;
};

// Balloons rise from below the screen for the child to pop.
class BalloonSystem : public Component {
  FIELDS(Component, speedMin, speedMax, spawnTimer, arraySoundsSimple, arrayColors, arrayBalloonLibs)
  static inline float balloonSpeedScale = 1;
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
  int FreeSpawnPlace() const;
  Ref<ItemBalloon> GetRandomBalloon();
  void FillSpawnPointTimes(int index);
  void ResetAllBalloonPositions();
  void DisableSpawn() { _state = kNoNewOnes; }
  void Hide(int animType);
  void OnUpdate() override;

 private:
  enum { kOff = 0, kSpawning = 1, kNoNewOnes = 99 };
  struct SpawnPoint {
    float p = 0;
    float time = 0;  // until it may serve again
  };
  void PopTouched();
  void MoveBalloons();
  bool Start(float x, float speedScale);

  std::vector<SpawnPoint> arraySpawnPoints;
  std::vector<Ref<ItemBalloon>> _arrayBalloonLive;
  int _freeIndex = -1;
  int _state = kOff;
  WorldBox _bounds;
  bool _init = false;
};

}  // namespace lumo
