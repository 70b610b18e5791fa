#include "toolkit/balloon_system.h"

#include "framework/ui/screen_utils.h"

namespace lumo {

REGISTER_TYPE(BalloonSystem)

void BalloonSystem::Init() {
  constexpr float distance = 1.6f;
  SetActive(true);
  float halfWidth = Utils::ScreenBorders2D().x;
  int count = static_cast<int>(2 * halfWidth / distance) - 1;
  arraySpawnPoints.clear();
  for (int i = 1; i <= count; ++i) arraySpawnPoints.push_back({static_cast<float>(i) * distance - halfWidth, 0});
  _bounds = ScreenUtils::ScreenBounds2D();
  _init = true;
}

void BalloonSystem::Activate() {
  Init();
  poppedBalloonCount = 0;
  _freeIndex = -1;
  for (auto& balloon : std::exchange(_arrayBalloonLive, {})) BalloonBack(balloon);
  _state = kSpawning;
  CreateBunch();
}

bool BalloonSystem::Start(float x, float speedScale) {
  Ref<ItemBalloon> balloon = GetRandomBalloon();
  if (!balloon) return false;
  if (balloon->type != ItemBalloon::BalloonType::Star && !arrayColors.empty()) balloon->SetBodyData(Utils::GetRandomElement(arrayColors));
  if (!arraySoundsSimple.empty()) balloon->audioClip = Utils::GetRandomElement(arraySoundsSimple);
  balloon->Activate({x, _bounds.center.y - _bounds.extents.y - 2}, Random::Range(speedMin, speedMax) * speedScale);
  _arrayBalloonLive.push_back(balloon);
  return true;
}

void BalloonSystem::CreateBunch() {
  constexpr float openingSpeed = 1.4f;
  for (size_t i = 1; i < arraySpawnPoints.size(); i += 2)
    if (!Start(arraySpawnPoints[i].p, openingSpeed)) return;
  spawnTimer.Reset();
}

void BalloonSystem::OnUpdate() {
  if (!_init || _state == kOff) return;
  PopTouched();
  MoveBalloons();
  if (_state != kSpawning) return;
  if (_freeIndex == -1) _freeIndex = FreeSpawnPlace();
  spawnTimer.EnterFrame();
  for (auto& point : arraySpawnPoints)
    if (point.time > 0) point.time -= Time::Delta();
  if (!spawnTimer.Done() || _freeIndex == -1) return;
  if (!Start(arraySpawnPoints[static_cast<size_t>(_freeIndex)].p, 1)) return;
  spawnTimer.Reset();
  FillSpawnPointTimes(std::exchange(_freeIndex, -1));
}

void BalloonSystem::PopTouched() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began || touch.phase == TouchPhase::Moved) HitPoint(camera->ScreenToWorld(touch.position));
}

void BalloonSystem::MoveBalloons() {
  float top = _bounds.center.y + _bounds.extents.y + 2;
  for (size_t i = _arrayBalloonLive.size(); i-- > 0;) {
    Ref<ItemBalloon> balloon = _arrayBalloonLive[i];
    balloon->EnterFrame(ItemBalloon::Direction::DOWN);
    if (balloon->transform->LocalPosition().y <= top && balloon->GetState() != ItemBalloon::kDone) continue;
    _arrayBalloonLive.erase(_arrayBalloonLive.begin() + static_cast<std::ptrdiff_t>(i));
    BalloonBack(balloon);
  }
}

int BalloonSystem::FreeSpawnPlace() const {
  if (arraySpawnPoints.empty()) return -1;
  int index = Random::Range(0, static_cast<int>(arraySpawnPoints.size()));
  return arraySpawnPoints[static_cast<size_t>(index)].time <= 0 ? index : -1;
}

void BalloonSystem::FillSpawnPointTimes(int index) {
  constexpr float _arrayTimeFills[] = {0.2f, 0.5f, 1.0f, 0.5f, 0.2f};  // the used point in the middle of its neighbours
  Ref<Camera> camera = Camera::Main();
  float halfHeight = camera ? camera->halfHeight : 7.68f;
  float factor = std::clamp(0.2777778f * halfHeight - 1.3333334f, 0.8f, 1.2f);
  for (int k = 0; k < 5; ++k) {
    int place = index - 2 + k;
    if (place < 0 || place >= static_cast<int>(arraySpawnPoints.size())) continue;
    arraySpawnPoints[static_cast<size_t>(place)].time = factor * _arrayTimeFills[k];
  }
}

Ref<ItemBalloon> BalloonSystem::HitPoint(Vec2 p) {
  for (auto& collider : Query::AllAt(p)) {
    Ref<ItemBalloon> balloon = collider->Get<ItemBalloon>();
    if (!balloon || balloon->GetState() != ItemBalloon::kFlying) continue;
    ++poppedBalloonCount;
    balloon->Blow();
    return balloon;
  }
  return nullptr;
}

void BalloonSystem::BalloonBack(const Ref<ItemBalloon>& itemBallon) {
  itemBallon->Hide();
  if (!Utils::Contains(arrayBalloonLibs, itemBallon)) arrayBalloonLibs.push_back(itemBallon);
}

Ref<ItemBalloon> BalloonSystem::GetRandomBalloon() {
  return arrayBalloonLibs.empty() ? nullptr : Utils::GetRandomElementAndRemove(arrayBalloonLibs);
}

void BalloonSystem::ResetAllBalloonPositions() {
  for (auto& balloon : arrayBalloonLibs) balloon->ResetPosition();
}

void BalloonSystem::Hide(int) {
  _state = kOff;
  SetActive(false);
  for (auto& balloon : std::exchange(_arrayBalloonLive, {})) BalloonBack(balloon);
}

}  // namespace lumo
