#pragma once

#include "toolkit/layout/spawn_places.h"

namespace lumo::BalloonAdventure {

// Balloons rise from the lower edge in the classic level, and drift past the vehicle in all others.
enum class BalloonMode { VERTICAL, ANGLE };

// A smile is sent when nothing else is due.
enum class SpawnKind { value, weather, fun, vehicleaction, secondary, smile };

struct DataTimer {
  SpawnKind timerID = SpawnKind::value;
  float TimeMin = 1, TimeMax = 1;
  RECORD(timerID, TimeMin, TimeMax)
  float timeValue = 0;  // the further below zero, the longer it has been due

  void Reset(float scale) { timeValue = Random::Range(TimeMin * scale, TimeMax * scale); }
};

struct ItemSpawnPoint {
  Vec2 initialOffset;  // from the lower right corner of a 4:3 screen
  float speedScaleMin = 1, speedScaleMax = 1;
  RECORD(initialOffset, speedScaleMin, speedScaleMax)
};

// When the next balloon is due, of which kind and where.
struct SpawnPlan {
  struct Spawn {
    SpawnKind kind;
    DataSpawnPoint point;
  };
  float spawnTime = 1;  // between two balloons
  std::vector<DataTimer> arrayDataTimer;
  float delayTime = 3;  // by which one kind pushes back the others
  std::vector<ItemSpawnPoint> arrayItemSpawnPoints;
  float balloonSpaceX = 2, classicLineY = -9;
  RECORD(spawnTime, arrayDataTimer, delayTime, arrayItemSpawnPoints, balloonSpaceX, classicLineY)

  void Start(BalloonMode mode, Vec2 corner);  // the upper right one of the view
  // `hurry` is taken off the wait for the next balloon; `scale` stretches the waits that begin.
  std::optional<Spawn> EnterFrame(float hurry, float scale);
  const std::vector<DataSpawnPoint>& Points() const { return _arraySpawnPoints; }

 private:
  void CreateNewLines(Vec2 corner);
  std::optional<size_t> FreeSpawnPlace() const;
  void FillSpawnPointTimes(size_t index);
  void ActivateTimersBut(std::vector<SpawnKind> ids);
  DataTimer* GetNextTimer();
  void DelayTimeToItems(SpawnKind id);

  BalloonMode _balloonMode = BalloonMode::ANGLE;
  std::vector<DataTimer> _timers;  // of the kinds that this mode has
  std::vector<DataSpawnPoint> _arraySpawnPoints;
  std::optional<size_t> _freeIndex;
  float _untilSpawn = 0;
};

}  // namespace lumo::BalloonAdventure
