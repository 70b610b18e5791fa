#include "toolkit/effects/balloon_system.h"

#include "toolkit/effects/effects.h"

namespace lumo {

REGISTER_TYPE(BalloonSystem)

void BalloonSystem::Init() {
  SetActive(true);
  _spawnPlaces.Build();
  if (Ref<Camera> camera = Camera::Main()) _bounds = {camera->Position() - Position(), Utils::ScreenBorders2D()};
  _init = true;
}

void BalloonSystem::Activate() {
  Init();
  poppedBalloonCount = 0;
  for (auto& balloon : std::exchange(_arrayBalloonLive, {})) BalloonBack(balloon);
  _state = kSpawning;
  CreateBunch();
}

bool BalloonSystem::Start(float x, float speedScale) {
  Ref<ItemBalloon> balloon = GetRandomBalloon();
  if (!balloon) return false;
  if (balloon->type != ItemBalloon::BalloonType::Star && !arrayColors.empty())
    balloon->SetBodyData(Utils::GetRandomElement(arrayColors));
  if (!arraySoundsSimple.empty()) balloon->audioClip = Utils::GetRandomElement(arraySoundsSimple);
  balloon->Activate({_bounds.center.x + x, _bounds.center.y - _bounds.extents.y - 2},
                    Random::Range(speedMin, speedMax) * speedScale);
  _arrayBalloonLive.push_back(balloon);
  return true;
}

void BalloonSystem::CreateBunch() {
  constexpr float openingSpeed = 1.4f;
  auto& places = _spawnPlaces.Points();
  for (size_t i = 1; i < places.size(); i += 2)
    if (!Start(places[i].p1.x, openingSpeed)) return;
  spawnTimer.Reset();
}

void BalloonSystem::OnUpdate() {
  if (!_init || _state == kOff) return;
  PopTouched();
  MoveBalloons();
  if (_state != kSpawning) return;
  _spawnPlaces.EnterFrame();
  spawnTimer.EnterFrame();
  if (!spawnTimer.Done() || !_spawnPlaces.HasFree()) return;
  if (!Start(_spawnPlaces.Free().p1.x, 1)) return;
  spawnTimer.Reset();
  _spawnPlaces.UseFree(std::clamp(0.2777778f * Utils::ScreenBorders2D().y - 1.3333334f, 0.8f, 1.2f));
}

void BalloonSystem::PopTouched() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (const Touch& touch : Input::Touches())
    if (IsSweeping(touch)) HitPoint(camera->ScreenToWorld(touch.position));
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

// Who is still in the air shrinks there, and may be drawn again meanwhile.
void BalloonSystem::Hide(int) {
  _state = kOff;
  for (auto& balloon : std::exchange(_arrayBalloonLive, {})) {
    BalloonBack(balloon);
    balloon->SetActive(true);
    PopAway(balloon, 0.15f);
  }
}

}  // namespace lumo
