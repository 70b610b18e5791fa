#include "minigames/rocket/gems/gem_cart.h"

#include "framework/ui/audio/speech.h"
#include "minigames/rocket/gems/sfx_name.h"
#include "toolkit/effects/floating_item.h"

namespace lumo::RocketAdventure {

REGISTER_TYPE(ItemGemCart_RocketAdventurePart2)
REGISTER_TYPE(CartAsDragable_RocketAdventurePart2)
REGISTER_TYPE(ItemCloud_RocketAdventurePart2)
REGISTER_TYPE(ItemAntena_RocketAdventurePart2)
REGISTER_TYPE(ItemGem_RocketAdventurePart2)

static void Rest(const Ref<Transform>& part) {
  Tween::KillTarget(part);
  part->SetLocalPosition(Vec3{});
  part->SetAngle(0);
}

// ---- the cart

void ItemGemCart_RocketAdventurePart2::Spawn() {
  RollIn(transform, -20, 3).OnComplete(this, [this] { StopAnimating(); });
  Animate();
  antena->SearchGemsWithLowSignal();
}

void ItemGemCart_RocketAdventurePart2::Animate() {
  ManagerSounds::PlayBackground(SfxName::GemCartMoving, 0.7f, 0, 0.25f);
  Rest(_body);
  Tween::MoveLocalY(_body, -0.1f, 0.3f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  float tilt = 8;
  for (auto& wheel : _wheels) {
    Rest(wheel);
    tilt = -tilt;
    Tween::RotateLocal(wheel, {0, 0, tilt}, 0.3f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  }
}

void ItemGemCart_RocketAdventurePart2::StopAnimating() {
  Tween::KillTarget(_body);
  Tween::MoveLocalY(_body, 0, 0.3f).SetEase(Ease::Linear);
  for (auto& wheel : _wheels) Tween::KillTarget(wheel);
  ManagerSounds::StopSound(SfxName::GemCartMoving, 0.7f);
}

void ItemGemCart_RocketAdventurePart2::DemandGem(const Ref<ItemGem_RocketAdventurePart2>& gem) {
  placeID = gem->objectID;
  cloud->Show(gem->Visual());
  antena->IncreaseSignalWhenGemsFound();
}

void ItemGemCart_RocketAdventurePart2::Take(const Ref<ItemDrag>& product) {
  StartRoutine(Catch(product->Get<ItemGem_RocketAdventurePart2>()));
}

Routine ItemGemCart_RocketAdventurePart2::Catch(Ref<ItemGem_RocketAdventurePart2> gem) {
  gem->LetGo();
  gem->transform->SetParent(_pickedGemsContainer);
  cloud->Hide();
  CallBack.Raise(kTakes, this);
  Tween::JumpLocal(gem, _gemPositions.at(_gemPositionsIndex++), {.power = 2.3f, .duration = 0.5f});
  Tween::Scale(gem, 0.5f, 1);
  co_await Seconds(0.29f);
  CallBack.Raise(kHasIt, this);
  gem->OnCartEnter();
  gem->PlayEmplaceSfx();
  _gemTakeParticles->Play();
  antena->SearchGemsWithLowSignal();
  co_await Seconds(1.01f);
  CallBack.Raise(kOthersMayGo, this);
  CallBack.Raise(kIsReady, this);
}

Ref<CartAsDragable_RocketAdventurePart2> ItemGemCart_RocketAdventurePart2::ConverToDragable() {
  Ref<CartAsDragable_RocketAdventurePart2> asDrag = Get<CartAsDragable_RocketAdventurePart2>();
  Get<Collider>()->SetEnabled(false);  // no more gems; the wagon has one of its own to be taken by
  asDrag->MakeDragable();
  CallLater(0.5f, {this, [this, asDrag] {
                     asDrag->HideRope();
                     TouchingOut(true);
                     Destroy(Ref<Component>(this));
                   }});
  return asDrag;
}

// ---- the cart in the hand

void CartAsDragable_RocketAdventurePart2::MakeDragable() {
  Init();
  SetState(kReady);
  Sequence().AppendInterval(1).SetTarget(this).OnComplete(this, [this] { StartScaling(); });
}

void CartAsDragable_RocketAdventurePart2::StartScaling() {
  Tween::Scale(this, 1.05f, 0.325f).OnComplete(this, [this] {
    Tween::Scale(this, 0.95f, 0.65f).SetLoops(-1, LoopType::Yoyo);
  });
}

// ---- its cloud

void ItemCloud_RocketAdventurePart2::Show(const Ref<Sprite>& gem) {
  _demandedGemRenderer->sprite = gem;
  for (auto& dot : _dots) dot->SetLocalScale(0);
  _messageBox->SetLocalScale(0);
  SetActive(true);
  StartRoutine(Open());
}

Routine ItemCloud_RocketAdventurePart2::Open() {
  for (auto& dot : _dots) co_await Tween::Scale(dot, 1.0f, _dotTweenDuration);
  ManagerSounds::PlayEffect(SfxName::CloudActivation, 0, 0.14f);
  co_await Tween::Scale(_messageBox, 1.0f, 0.11f).SetEase(Ease::InOutQuart);
  for (auto& dot : _dots) DriftForEver(dot, {}, {0.02f, 0.02f}, {1.6f, 1.6f});
  DriftForEver(_messageBox, {}, {0.1f, 0.1f}, {1.6f, 1.6f});
}

void ItemCloud_RocketAdventurePart2::Hide() {
  for (auto& dot : _dots) Rest(dot);
  Rest(_messageBox);
  PopAway(this, 0.1f);
}

// ---- its antenna

void ItemAntena_RocketAdventurePart2::SearchGemsWithLowSignal() {
  TurnTo(15).SetEase(Ease::Linear).OnComplete(this, [this] {
    Tween::RotateLocal(_head, {0, 0, -15}, 0.5f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
  });
  StartRoutine(Beep(2, 0.8f));
}

void ItemAntena_RocketAdventurePart2::IncreaseSignalWhenGemsFound() {
  TurnTo(45);
  StartRoutine(Beep(0.5f, 0.5f));
}

Tween ItemAntena_RocketAdventurePart2::TurnTo(float degrees) {
  StopRoutines();
  Tween::KillTarget(_signal);
  _signal->SetLocalScale(0);
  Tween::KillTarget(_head);
  return Tween::RotateLocal(_head, {0, 0, degrees}, 0.5f);
}

Routine ItemAntena_RocketAdventurePart2::Beep(float pause, float shown) {
  while (true) {
    co_await Seconds(pause);
    if (!Speech::IsNobodyThere()) ManagerSounds::PlayEffect(SfxName::GemCartAntenaSignal);
    co_await Tween::Scale(_signal, 1.0f, 0.25f);
    co_await Seconds(shown);
    _signal->SetLocalScale(0);
  }
}

// ---- a gem

void ItemGem_RocketAdventurePart2::Spawn(Vec2 pos) {
  SetDefaultPosition(pos);
  SetPosition(pos);
  StartFloatingInAir();
  RollIn(transform, 20, 7.5f).OnComplete(this, [this] {
    colliderProduct->SetEnabled(true);
    _trailParticles->Play();
    SetState(kReady);
  });
}

void ItemGem_RocketAdventurePart2::StartFloatingInAir() {
  StopFloatingInAir();
  DriftForEver(_visual->transform, {}, {0.035f, 0.2f}, {1.1f, 1.4f});
  SwingForEver(_visual->transform, 1, Ease::InSine,
               [this](float side, float time) { return Tween::RotateLocal(_visual, {0, 0, 8 * side}, time); });
}

void ItemGem_RocketAdventurePart2::StopFloatingInAir() { Rest(_visual->transform); }

void ItemGem_RocketAdventurePart2::TouchDown() {
  ItemDragable_RocketAdventurePart2::TouchDown();
  StopFloatingInAir();
  ManagerSounds::PlayBackground(SfxName::GemDrag);
}

void ItemGem_RocketAdventurePart2::CheckConditions() {
  ItemDragable_RocketAdventurePart2::CheckConditions();
  if (state == kRejected) ManagerSounds::StopSound(SfxName::GemDrag, 0.5f);
}

void ItemGem_RocketAdventurePart2::OnCartEnter() {
  PutDown();
  ManagerSounds::StopSound(SfxName::GemDrag, 0.7f);
  _trailParticles->Stop(false);
}

void ItemGem_RocketAdventurePart2::PlayEmplaceSfx() {
  auto [main, secondary] = SfxName::GetGemPickSounds();
  ManagerSounds::PlayEffect(main);
  ManagerSounds::PlayEffect(secondary, 0, 0.2f);
}

void ItemGem_RocketAdventurePart2::GoBackToAirAftercartRecieve() {
  LetGo();
  PutDown();
  Tween::Jump(this, _defaultPosition, {.power = 2, .duration = 0.5f});
}

void ItemGem_RocketAdventurePart2::Hide(bool) { StartRoutine(FlyOff()); }

Routine ItemGem_RocketAdventurePart2::FlyOff() {
  _trailParticles->Stop(false);
  StopFloatingInAir();
  SG->layer = "Environment";  // behind the bear and its cart
  ManagerSounds::PlayEffect(SfxName::GemDisappear(), 0, 0.57f);
  Tween::Scale(_visual, 0.0f, 0.5f);
  co_await Tween::Jump(this, Position() + Vec2{-5, -1}, {.power = 3, .duration = 0.5f});
  _afterHideStar->SetActive(true);
  co_await Tween::Scale(_afterHideStar, 2.0f, 0.5f).SetFrom(0.0f);
  _afterHideStar->SetActive(false);
  _visual->transform->SetLocalScale(1);
  PutDown();
  SetActive(false);
}

}  // namespace lumo::RocketAdventure
