#include "toolkit/layout/spawn_places.h"

#include "framework/ui/utils.h"

namespace lumo {

void SpawnPlaces::Build() {
  constexpr float distance = 1.6f;
  float halfWidth = Utils::ScreenBorders2D().x;
  int count = static_cast<int>(2 * halfWidth / distance) - 1;
  _points.clear();
  for (int i = 1; i <= count; ++i)
    _points.push_back(DataSpawnPoint::Create({static_cast<float>(i) * distance - halfWidth, 0}));
  _freeIndex = -1;
}

void SpawnPlaces::Reset() {
  for (auto& point : _points) point.time = 0;
  _freeIndex = -1;
}

void SpawnPlaces::EnterFrame() {
  if (_freeIndex == -1) _freeIndex = FreeSpawnPlace();
  for (auto& point : _points) point.EnterFrame();
}

int SpawnPlaces::FreeSpawnPlace() const {
  if (_points.empty()) return -1;
  int index = Random::Range(0, static_cast<int>(_points.size()));
  return _points[static_cast<size_t>(index)].time <= 0 ? index : -1;
}

void SpawnPlaces::FillSpawnPointTimes(int index, float rest) {
  constexpr float _arrayTimeFills[] = {0.2f, 0.5f, 1.0f, 0.5f, 0.2f};  // the used one in the middle of its neighbours
  for (int k = 0; k < 5; ++k) {
    int place = index - 2 + k;
    if (place >= 0 && place < static_cast<int>(_points.size()))
      _points[static_cast<size_t>(place)].time = rest * _arrayTimeFills[k];
  }
}

}  // namespace lumo
