#pragma once

#include "engine/engine.h"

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

// Where things set out from, and how long until the next may.
struct DataSpawnPoint {
  Vec2 p1, p2;
  float h = 0;
  float time = 0;
  float minSpeedY = 0, maxSpeedY = 0;

  static DataSpawnPoint Create(Vec2 p1, float minSpeedY = 0, float maxSpeedY = 0) {
    return {.p1 = p1, .p2 = {}, .minSpeedY = minSpeedY, .maxSpeedY = maxSpeedY};
  }
  void EnterFrame() {
    if (time > 0) time -= Time::Delta();
  }
  float GetSpeedScale() const { return Random::Range(minSpeedY, maxSpeedY); }
};

// A row of such places across the screen, taken at random. Around one that was used none is free for a moment, so that
// nothing overlaps.
class SpawnPlaces {
 public:
  void Build();  // as wide as the screen is now
  void Reset();  // all are free
  void EnterFrame();
  bool HasFree() const { return _freeIndex != -1; }
  const DataSpawnPoint& Free() const { return _points.at(static_cast<size_t>(_freeIndex)); }
  void UseFree(float rest) { FillSpawnPointTimes(std::exchange(_freeIndex, -1), rest); }
  const std::vector<DataSpawnPoint>& Points() const { return _points; }

 private:
  int FreeSpawnPlace() const;
  void FillSpawnPointTimes(int index, float rest);

  std::vector<DataSpawnPoint> _points;
  int _freeIndex = -1;  // serves next
};

}  // namespace lumo
