#include "balloon/ride/spawn_plan.h"

#include "balloon/utils.h"

namespace lumo::BalloonAdventure {

void SpawnPlan::Start(BalloonMode mode, Vec2 corner) {
  _balloonMode = mode;
  CreateNewLines(corner);
  using enum SpawnKind;
  ActivateTimersBut(mode == BalloonMode::ANGLE ? std::vector{fun} : std::vector{secondary, vehicleaction});
  _untilSpawn = spawnTime;
  _freeIndex.reset();
}

void SpawnPlan::ActivateTimersBut(std::vector<SpawnKind> ids) {
  _timers = arrayDataTimer;
  std::erase_if(_timers, [&](const DataTimer& timer) { return std::ranges::count(ids, timer.timerID) > 0; });
  for (auto& timer : _timers) timer.Reset(1);
  Utils::Shuffle(_timers);
}

void SpawnPlan::CreateNewLines(Vec2 corner) {
  constexpr float kTabletEdge = 10.24f;
  _arraySpawnPoints.clear();
  if (_balloonMode == BalloonMode::ANGLE) {
    for (auto& point : arrayItemSpawnPoints) {
      Vec2 place{corner.x + corner.x / kTabletEdge * point.initialOffset.x, point.initialOffset.y - corner.y};
      _arraySpawnPoints.push_back(DataSpawnPoint::Create(place, point.speedScaleMin, point.speedScaleMax));
    }
    return;
  }
  int count = static_cast<int>((2.0 * corner.x - 2.0 * balloonSpaceX) / balloonSpaceX) + 1;
  for (int k = 1; k <= count; ++k)
    _arraySpawnPoints.push_back(
        DataSpawnPoint::Create({static_cast<float>(k) * balloonSpaceX - corner.x, classicLineY}, 2, 3));
}

std::optional<SpawnPlan::Spawn> SpawnPlan::EnterFrame(float hurry, float scale) {
  for (auto& point : _arraySpawnPoints) point.EnterFrame();
  if (!_freeIndex) _freeIndex = FreeSpawnPlace();
  _untilSpawn -= Time::Delta() + hurry;
  for (auto& timer : _timers) timer.timeValue -= Time::Delta();
  if (_untilSpawn > 0 || !_freeIndex) return std::nullopt;

  size_t index = *std::exchange(_freeIndex, std::nullopt);
  _untilSpawn = spawnTime * scale;
  FillSpawnPointTimes(index);
  DataTimer* timer = GetNextTimer();
  if (!timer) return Spawn{SpawnKind::smile, _arraySpawnPoints[index]};
  if (timer->timerID != SpawnKind::fun) DelayTimeToItems(timer->timerID);
  timer->Reset(scale);
  return Spawn{timer->timerID, _arraySpawnPoints[index]};
}

// The one that has been due for longest.
DataTimer* SpawnPlan::GetNextTimer() {
  auto next = std::ranges::min_element(_timers, {}, &DataTimer::timeValue);
  return next == _timers.end() || next->timeValue > 0 ? nullptr : &*next;
}

void SpawnPlan::DelayTimeToItems(SpawnKind id) {
  for (auto& other : _timers)
    if (other.timerID != id && other.timerID != SpawnKind::fun) other.timeValue += delayTime;
}

std::optional<size_t> SpawnPlan::FreeSpawnPlace() const {
  std::vector<size_t> free;
  for (size_t i = 0; i < _arraySpawnPoints.size(); ++i)
    if (_arraySpawnPoints[i].time <= 0) free.push_back(i);
  return free.empty() ? std::nullopt : std::optional(Utils::GetRandomElement(free));
}

// The place rests for a while, and so do its neighbours: in a row in the classic level, else in a ring.
void SpawnPlan::FillSpawnPointTimes(size_t index) {
  constexpr float kRest = 0.8f;
  bool isRing = _balloonMode == BalloonMode::ANGLE;
  std::vector<float> shares = isRing ? std::vector{0.1f, 1.0f, 0.1f} : std::vector{0.2f, 0.5f, 1.0f, 0.5f, 0.2f};
  int count = static_cast<int>(_arraySpawnPoints.size());
  int place = static_cast<int>(index) - static_cast<int>(shares.size() / 2);
  for (float share : shares) {
    int real = isRing ? lumo::Utils::Mod(place, count) : place;
    if (real >= 0 && real < count) _arraySpawnPoints[static_cast<size_t>(real)].time += share * kRest;
    ++place;
  }
}

}  // namespace lumo::BalloonAdventure
