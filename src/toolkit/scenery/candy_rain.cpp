#include "toolkit/scenery/candy_rain.h"

#include "engine/time/sixtieths.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(BalloonAdventure::ItemCandy)
REGISTER_TYPE(CandyRain)

namespace BalloonAdventure {

void ItemCandy::Activate(const Ref<Sprite>& sprite, Vec3 position) {
  SetActive(true);
  SR->sprite = sprite;
  _timeValue = Random::Range(0.0f, 4.5f);
  _accelerationY = 0;
  Sway();
  _position = position;
  SetPosition(position);
  active = true;
  transform->SetLocalScale(1.2f);
}

void ItemCandy::Sway() { SR->transform->SetAngles({0, 0, powerRotation * std::sin(_timeValue)}); }

void ItemCandy::EnterFrame() {
  if (!active) return;
  _timeValue += Time::Delta() * speedRotation;
  Sway();
  _accelerationY += gravityY * Time::Delta();
  _position.y += _accelerationY * Sixtieths();
  SetPosition(_position);
}

void ItemCandy::Hide() {
  SetActive(false);
  active = false;
}

}  // namespace BalloonAdventure

void CandyRain::Init() {
  if (std::exchange(_init, true)) return;
  _spawnPlaces.Build();
}

void CandyRain::Play() {
  Init();
  _spawnPlaces.Reset();
  SetActive(true);
  _candyTimeValue = candyTime;
  _state = kRaining;
  dataTimer.Reset();
}

void CandyRain::Hide() {
  SetActive(false);
  _state = kOff;
}

void CandyRain::OnUpdate() {
  if (_state == kOff) return;
  _spawnPlaces.EnterFrame();
  bool anyFalls = MoveCandies();
  dataTimer.EnterFrame();
  if (_state == kRaining && dataTimer.Done() && _spawnPlaces.HasFree()) DropOne();
  _candyTimeValue -= Time::Delta();
  if (_candyTimeValue > 0) return;
  if (_state == kFinishing && !anyFalls) return Hide();
  _state = kFinishing;
}

bool CandyRain::MoveCandies() {
  constexpr float ground = -9;
  bool anyFalls = false;
  for (auto& candy : arrayItemCandy) {
    candy->EnterFrame();
    if (candy->Position().y <= ground) candy->Hide();
    anyFalls = anyFalls || candy->active;
  }
  return anyFalls;
}

Ref<BalloonAdventure::ItemCandy> CandyRain::GetFreeCandy() const {
  for (auto& candy : arrayItemCandy)
    if (!candy->active) return candy;
  return nullptr;
}

void CandyRain::DropOne() {
  constexpr float sky = 8.4f, restOfPlace = 0.2f;
  Ref<BalloonAdventure::ItemCandy> candy = GetFreeCandy();
  if (!candy) return;
  candy->Activate(Utils::GetRandomElement(arraySprites), {_spawnPlaces.Free().p1.x, sky});
  _spawnPlaces.UseFree(restOfPlace);
  dataTimer.Reset();
}

}  // namespace lumo
