#include "minigames/rocket/gems/loading.h"

#include "toolkit/effects/floating_item.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(ItemRocker_RocketAdventurePart2)
REGISTER_TYPE(RocketHood_RocketAdventurePart2)
REGISTER_TYPE(ItemCharacter_RocketAdventurePart2)
REGISTER_TYPE(ItemStartButton_RocketAdventurePart2)

// ---- the rocket

void ItemRocker_RocketAdventurePart2::Take(const Ref<ItemDrag>& product) {
  product->Get<ItemDragable_RocketAdventurePart2>()->LetGo();
  product->transform->SetParent(_visual);
  if (product->Get<RocketHood_RocketAdventurePart2>()) {
    StartRoutine(Close());
  } else if (auto character = product->Get<ItemCharacter_RocketAdventurePart2>()) {
    _character = character;
    StartRoutine(Load(character, {0.19f, 3.18f}, 4, 0.814f));
  } else {
    StartRoutine(Load(product->Get<ItemDragable_RocketAdventurePart2>(), {0, 1.5f}, 7, 0.7f));
  }
}

Routine ItemRocker_RocketAdventurePart2::Load(Ref<ItemDragable_RocketAdventurePart2> cargo, Vec2 seat, float jumpPower,
                                              float scale) {
  Tween jump = Tween::JumpLocal(cargo, seat, {.power = jumpPower, .duration = 1});
  Tween::Scale(cargo, scale, 0.7f);
  co_await Seconds(0.6f);
  cargo->PutDown();  // behind the hull
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect("fx_drag1");
  ManagerSounds::PlayEffect("fx_cartoonwink3");
  _takeParticles->Play();
  co_await jump;
  Landed();
}

void ItemRocker_RocketAdventurePart2::Landed() {
  ++_landed;
  CallBack.Raise("", this);
}

void ItemRocker_RocketAdventurePart2::SpawnHood(Vec2 pos) {
  CallLater(_takeParticles->time, {this, [this, pos] { hood->Spawn(pos); }});
}

Routine ItemRocker_RocketAdventurePart2::Close() {
  co_await hood->Emplace();
  Destroy(Ref<SceneObject>(_character->object));
  _dummyBear->SetActive(true);
  Landed();
}

Routine ItemRocker_RocketAdventurePart2::Fly(Callback<> onLiftOff) {
  ManagerSounds::PlayBackground("fx_rocketengine");
  Rumble(_ship, 0.15f, 2);
  _smokes->Play();
  co_await Seconds(2);
  _smokes->Stop(true);
  onLiftOff();
  Tween::Scale(_shadow, 0.35f, 2).OnComplete(this, [this] { _shadow->SetActive(false); });
  ManagerSounds::PlayEffect("fx_rocketlaunch");
  Flicker(_flyFire, 0.8f, 0.15f);
  Tween climb = LiftOff(_ship);
  co_await Seconds(0.8f);
  _dummyBear->Say(ManagerSounds::PlayEffect("fx_tx_bye_bye"));
  co_await Seconds(0.7f);
  ManagerSounds::StopSound("fx_rocketengine", 0.5f);
  co_await climb;
  Tween::KillTarget(_flyFire);
  _flyFire->SetActive(false);
  Utils::LookToward(_ship, _targetPlanet);
  Tween::Scale(_ship, 0.1f, 4);
  co_await Tween::Jump(_ship, _targetPlanet->Position(), {.power = 2, .duration = 4});
}

// ---- its hood

void RocketHood_RocketAdventurePart2::Spawn(Vec2 pos) {
  _placedPosition = Position();
  transform->SetLocalPosition(pos);
  Init();
  _spawnParticles->SetPosition(Position());
  SetPosition(Position() + Vec2{0, 5});
  SetActive(true);
  ManagerSounds::PlayEffect("fx_smoke1", 0, 0.248f);
  ManagerSounds::PlayEffect("fx_piu1", 0, 0.281f);
  ManagerSounds::PlayEffect("fx_tx_gem_hunt_hood", 0, 0.75f);
  CallLater(0.281f, {_spawnParticles, &ItemParticleSystem::Play});
  Tween::MoveLocal(this, pos, 0.75f).SetEase(Ease::OutBounce);
  SetState(kReady);
}

Routine RocketHood_RocketAdventurePart2::Emplace() {
  Tween::Scale(this, 1.0f, 0.2f);  // it was taken in by a swollen hull
  co_await Tween::Jump(this, _placedPosition + Vec2{0, 2.2f}, {.power = 2.5f, .duration = 0.5f}).SetEase(Ease::InSine);
  PutDown();
  co_await Tween::Move(this, _placedPosition - Vec2{0, 0.2f}, 0.65f).SetEase(Ease::InSine).SetDelay(0.03f);
  _stroke->SetActive(false);
  ManagerSounds::PlayEffect("fx_dooropen");
  ManagerSounds::PlayEffect("fx_successhigh6", 0, 0.1f);
  _emplaceParticles->Play();
}

// ---- the bear

void ItemCharacter_RocketAdventurePart2::Spawn() {
  RollIn(transform, -20, 3);
  WalkAnimation();
  CallLater(1.8f, {this, [this] {
                     puppet->Say(ManagerSounds::PlayEffect("fx_tx_bear_hello3"));
                     GlobalBehaviours::PopupTalkBox(_chatbox, 0.5f);
                   }});
}

void ItemCharacter_RocketAdventurePart2::WalkAnimation() {
  StopRoutines();
  StartRoutine(Walk());
}

// On the moon one hops.
Routine ItemCharacter_RocketAdventurePart2::Walk() {
  constexpr float hop = 0.7f;
  while (true) {
    puppet->Loop("walk");
    co_await Seconds(Random::Range(0.85f, 1.15f) - hop);
    ManagerSounds::PlayEffect("fx_rubber5");
    co_await Seconds(puppet->PlayFor("jump", hop));
  }
}

void ItemCharacter_RocketAdventurePart2::IdleAnimation() {
  StopRoutines();
  puppet->Rest();
}

// ---- the start button

void ItemStartButton_RocketAdventurePart2::OnUpdate() {
  if (!IsWaiting() || !IsPressed(_collider)) return;
  _collider->SetActive(false);
  _enabledForm->SetActive(true);
  ManagerSounds::PlayEffect("fx_take1");
  clickCallback.Raise();
}

Routine ItemStartButton_RocketAdventurePart2::RunIntro() {
  size_t left = _numbers.size();
  for (auto& digit : _numbers) {
    digit->SetActive(true);
    ManagerSounds::PlayEffect("fx_tx_" + std::to_string(left--), 0, 0.5f);
    co_await Tween::Scale(digit, 1.0f, 1).SetFrom(0.0f);
    co_await Seconds(0.1f);
    digit->SetActive(false);
  }
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect("fx_talk_go");
}

}  // namespace lumo::RocketAdventure
