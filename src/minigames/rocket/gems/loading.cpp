#include "minigames/rocket/gems/loading.h"

#include "minigames/rocket/gems/sfx_name.h"
#include "toolkit/effects/effects.h"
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
    StartRoutine(Load(character, {0.19f, 3.18f}, 4, 0.814f, SfxName::CharacterEmplaceInRocket));
  } else {
    _dragableCart = product->Get<ItemDragable_RocketAdventurePart2>();
    StartRoutine(Load(_dragableCart, {0, 1.5f}, 7, 0.7f, SfxName::GemCartEmplaceInRocket));
  }
}

Routine ItemRocker_RocketAdventurePart2::Load(Ref<ItemDragable_RocketAdventurePart2> cargo, Vec2 seat, float jumpPower,
                                              float scale, const char* sound) {
  Tween jump = Tween::JumpLocal(cargo, seat, {.power = jumpPower, .duration = 1});
  Tween::Scale(cargo, scale, 0.7f);
  co_await Seconds(0.6f);
  cargo->PutDown();  // behind the hull
  co_await Seconds(0.3f);
  ManagerSounds::PlayEffect(sound);
  ManagerSounds::PlayEffect(SfxName::RocketTake);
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
  co_await hood->MoveInAir();
  hood->PutDown();
  co_await Seconds(0.03f);
  co_await Tween::Move(hood, hood->PlacedPos() - Vec2{0, 0.2f}, 0.65f).SetEase(Ease::InSine);
  _dummyBear->SetActive(true);  // until now the bear itself looks out of the hull
  Destroy(Ref<SceneObject>(_character->object));
  Destroy(Ref<SceneObject>(_dragableCart->object));
  hood->HideStroke();
  hood->PlayEmplaceFxs();
  Landed();
}

Routine ItemRocker_RocketAdventurePart2::Fly(Callback<> onLiftOff) {
  ManagerSounds::PlayBackground(SfxName::RocketEngine);
  Rumble(_ship, 0.15f, 2);
  _smokes->Play();
  co_await Seconds(2);
  _smokes->Stop(true);
  onLiftOff();
  Tween::Scale(_shadow, 0.35f, 2).OnComplete(this, [this] { _shadow->SetActive(false); });
  ManagerSounds::PlayEffect(SfxName::RocketLaunch);
  Flicker(_flyFire, 0.8f, 0.15f);
  Tween climb = LiftOff(_ship);
  co_await Seconds(0.8f);
  _dummyBear->Say(ManagerSounds::PlayEffect(SfxName::Byebye));
  co_await Seconds(0.7f);
  ManagerSounds::StopSound(SfxName::RocketEngine, 0.5f);
  co_await climb;
  Tween::KillTarget(_flyFire);
  _flyFire->SetActive(false);
  _dummyBear->SetActive(false);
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
  PopUp(this, 0.2f);
  ManagerSounds::PlayEffect(SfxName::RocketHoodSpawn, 0, 0.248f);
  ManagerSounds::PlayEffect(SfxName::RocketHoodSpawnPiu, 0, 0.281f);
  CallLater(0.75f, {this, [this] {
                      if (state != kHidden) ManagerSounds::PlayEffect("fx_tx_gem_hunt_hood");  // else it is on already
                    }});
  CallLater(0.281f, {_spawnParticles, &ItemParticleSystem::Play});
  Tween::MoveLocal(this, pos, 0.75f).SetEase(Ease::OutBounce);
  SetState(kReady);
}

Tween RocketHood_RocketAdventurePart2::MoveInAir() {
  Tween::Scale(this, 1.0f, 0.2f);  // it was taken in by a swollen hull
  return Tween::Jump(this, _placedPosition + Vec2{0, 2.2f}, {.power = 2.5f, .duration = 0.5f}).SetEase(Ease::InSine);
}

void RocketHood_RocketAdventurePart2::PlayEmplaceFxs() {
  auto [main, secondary] = SfxName::GetRocketHoodEmplace();
  ManagerSounds::PlayEffect(main);
  ManagerSounds::PlayEffect(secondary, 0, 0.1f);
  _emplaceParticles->Play();
}

// ---- the bear

void ItemCharacter_RocketAdventurePart2::Spawn() {
  RollIn(transform, -20, 3);
  WalkAnimation();
  CallLater(1.8f, {this, [this] {
                     puppet->Say(ManagerSounds::PlayEffect(SfxName::CharacterHello));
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
    if (UseJumpSfx) ManagerSounds::PlayEffect(SfxName::CosmonautJump);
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
  ManagerSounds::PlayEffect(SfxName::StartButtonClick);
  clickCallback.Raise();
}

Routine ItemStartButton_RocketAdventurePart2::RunIntro() {
  size_t count = 0;
  for (auto& digit : _numbers) {
    ManagerSounds::PlayEffect(SfxName::CountDownSounds.at(count++), 0, 0.5f);
    co_await PopUp(digit, 1, Ease::OutQuad);
    co_await Seconds(0.1f);
    digit->SetActive(false);
  }
  co_await Seconds(0.5f);
  ManagerSounds::PlayEffect(SfxName::CountDownSounds.back());
}

}  // namespace lumo::RocketAdventure
