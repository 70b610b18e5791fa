#include "puzzles/framework/puzzle_balloons.h"

#include "framework/ui/audio/manager_sounds.h"
#include "puzzles/scene/touch_input.h"
#include "toolkit/effects/any_of.h"

namespace lumo::Puzzles {

REGISTER_TYPE(ItemBalloon)
REGISTER_TYPE(BalloonSpawner)
REGISTER_TYPE(GameEndBalloonSpawner)

using Finger = CrossPlatformInputRoreDiziro;

void ItemBalloon::Init() {
  SR_Body->color = mainColor;
  _scale = transform->LocalScale();
}

void ItemBalloon::MakeLive() {
  KillLive();
  SetActive(true);
  Tween::Scale(this, _scale * 1.15f, 0.4f).SetLoops(-1, LoopType::Yoyo);
}

void ItemBalloon::KillLive() {
  SetActive(false);
  Tween::KillTarget(transform);
  transform->SetLocalScale(_scale);
}

void ItemBalloon::Sway() {
  constexpr float rotationSpeed = 8, rotationPower = 5.85f;
  transform->SetAngle(rotationPower * std::sin(static_cast<float>(Time::Now()) * rotationSpeed));
}

bool ItemBalloon::IsUnderFinger() const {
  return object->IsActive() && balloonCollider->Enabled() && balloonCollider->Contains(Finger::InputWorldPosition);
}

void ItemBalloon::Burst(const Ref<ItemParticleSystem>& pieces) {
  ManagerSounds::PlayEffect(AnyOf("fx_balloons", 3));
  pieces->SetPosition(Position());
  pieces->SetColor(mainColor);
  pieces->Play();
  KillLive();
}

void BalloonSpawner::OnWake() {
  for (auto& balloon : arrayBalloons) balloon->Init();
  ballonDates.assign(arrayBalloons.begin(), arrayBalloons.end());
}

void BalloonSpawner::SpawnBalloon(bool randomNotSpawn) {
  if (Random::Range(0, 2) == 1 && randomNotSpawn) return;
  int count = Random::Range(1, 4);
  OnBalloonsShowed(count);
  while (count--) Spawn();
}

void BalloonSpawner::Spawn() {
  constexpr size_t mostAtOnce = 5;
  constexpr float degreesPerSlot = 22.5f;
  if (ballonDates.empty()) return;
  Ref<ItemBalloon> balloon = ballonDates.front();
  ballonDates.pop_front();
  balloon->randomIndex = FreeSlot();
  _arrayActiveballoons.push_back(balloon);
  if (_arrayActiveballoons.size() > mostAtOnce) PopBalloon(_arrayActiveballoons.front());

  Vec2 direction = Rotated({1, 0}, static_cast<float>(balloon->randomIndex + 1) * degreesPerSlot);
  Vec2 end = balloonSpawnPosition + direction * Random::Range(forward.x, forward.y);
  balloon->SetPosition(balloonSpawnPosition);
  balloon->transform->SetAngle(0);
  balloon->balloonCollider->SetEnabled(false);
  balloon->SetActive(true);
  Tween::Jump(balloon, end, {.power = 1.4f, .duration = 0.4f}).OnComplete(this, [this, balloon] { Hover(balloon); });
}

int BalloonSpawner::FreeSlot() const {
  auto isUsed = [this](int slot) {
    return std::ranges::any_of(_arrayActiveballoons, [slot](auto& each) { return each->randomIndex == slot; });
  };
  int slot = Random::Range(0, 7);
  for (int lowest = 0; isUsed(slot); ++lowest) slot = lowest;
  return slot;
}

void BalloonSpawner::Hover(const Ref<ItemBalloon>& balloon) {
  balloon->balloonCollider->SetEnabled(true);
  Tween::MoveY(balloon, 0.6f, 1).SetRelative().SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  Tween::Rotate(balloon, {0, 0, 10}, 0.5f).SetEase(Ease::Linear).OnComplete(this, [balloon] {
    Tween::Rotate(balloon, {0, 0, -10}, 0.5f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
}

void BalloonSpawner::OnUpdate() {
  if (!Finger::InputClick) return;
  for (auto& balloon : arrayBalloons) {
    if (!balloon->IsUnderFinger()) continue;
    OnBalloonPopped();
    PopBalloon(balloon);
  }
}

void BalloonSpawner::PopBalloon(Ref<ItemBalloon> balloon) {
  auto index = static_cast<size_t>(std::ranges::find(arrayBalloons, balloon) - arrayBalloons.begin());
  balloon->Burst(arrayItemParticleSystem.at(index));
  std::erase(_arrayActiveballoons, balloon);
  ballonDates.push_back(balloon);
}

void BalloonSpawner::Hide() {
  while (!_arrayActiveballoons.empty()) PopBalloon(_arrayActiveballoons.front());
}

void GameEndBalloonSpawner::OnWake() {
  for (auto& balloon : arrayBalloons) balloon->Init();
  DisableBalloons();
}

void GameEndBalloonSpawner::StartBalloonAnimaton() {
  spawnTime = 0;
  SetEnabled(true);
}

void GameEndBalloonSpawner::DisableBalloons() {
  for (auto& balloon : arrayBalloons) balloon->KillLive();
  _balloonPool.assign(arrayBalloons.begin(), arrayBalloons.end());
  PS_BalloonParticle->Hide();
  SetEnabled(false);
}

void GameEndBalloonSpawner::SpawnBalloon(Vec2 pos) {
  if (_balloonPool.empty()) return;
  _balloonPool.front()->SetPosition(pos);
  _balloonPool.front()->SetActive(true);
  _balloonPool.pop_front();
}

void GameEndBalloonSpawner::OnUpdate() {
  const Rect view = Camera::Main()->View();
  if (spawnTime > spawnIntensity) {
    spawnTime = 0;
    SpawnBalloon({std::nearbyint(Random::Range(view.x + padingX, view.Max().x - padingX)), view.y + minOffset});
  }
  for (auto& balloon : arrayBalloons) {
    if (!balloon->object->IsActive()) continue;
    balloon->SetPosition(balloon->Position() + Vec2{0, ballonSpeed * Time::Delta()});
    balloon->Sway();
    if (balloon->Position().y > view.Max().y - minOffset) balloon->KillLive();
    if (Finger::InputClick && balloon->IsUnderFinger()) balloon->Burst(PS_BalloonParticle);
    if (!balloon->object->IsActive()) _balloonPool.push_back(balloon);
  }
  spawnTime += Time::Delta();
}

}  // namespace lumo::Puzzles
