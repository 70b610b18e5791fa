#include "minigames/rocket/cargo.h"

namespace lumo::RocketAdventure {

Tween RollIn(const Ref<Transform>& thing, float fromX, float seconds) {
  Vec3 place = thing->Position();
  thing->SetPosition(place + Vec2{fromX, 0});
  thing->SetActive(true);
  return Tween::Move(thing, place, seconds).SetEase(Ease::Linear);
}

void Rumble(const Ref<Transform>& ship, float strength, float degrees) {
  Tween::KillTarget(ship);
  ship->SetLocalPosition(Vec3{});
  ship->SetAngle(0);
  if (strength == 0) return;
  Tween::ShakePosition(ship, {.duration = 0.3f, .strength = strength, .vibrato = 1, .randomness = 10}).SetLoops(-1);
  Tween::ShakeRotation(ship, {.duration = 0.3f, .strength = degrees, .vibrato = 1, .randomness = 10}).SetLoops(-1);
}

Tween LiftOff(const Ref<Transform>& ship) {
  Rumble(ship, 0, 0);
  return Tween::MoveLocalY(ship, 25, 2).SetEase(Ease::InSine);
}

void Flicker(const Ref<Transform>& flame, float growTime, float delay) {
  Vec3 full = flame->LocalScale();
  flame->SetLocalScale(0);
  flame->SetActive(true);
  Tween::Scale(flame, full, growTime).SetDelay(delay).OnComplete(&*flame, [flame, full] {
    Tween::ScaleY(flame, full.y * 1.25f, 0.07f).SetLoops(-1, LoopType::Yoyo);
  });
}

void ShowWay(const Ref<ItemDrag>& item, const Ref<ItemPlaceBase>& place, const Ref<ItemDrag>& tapped) {
  Ref<ItemDrag> shown = tapped ? tapped : item;
  bool isLoose = shown && (shown->state == ItemDrag::kReady || shown->state == ItemDrag::kRejected);
  if (!isLoose || !place || shown->objectID != place->placeID) return MiniGameBase::childHelper->Playing();
  MiniGameBase::childHelper->Activate(Vec3(shown->HelpPoint()), Vec3(place->HelpPoint()));
}

// ---- what is loaded

void ItemDragable_RocketAdventurePart2::Init() { SetDefaultPoint(); }

void ItemDragable_RocketAdventurePart2::TouchDown() {
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
  SG->layer = "Foreground";
  if (_shadow) _shadow->SetActive(false);
}

void ItemDragable_RocketAdventurePart2::PutDown() { SG->layer = "Game"; }

void ItemDragable_RocketAdventurePart2::CheckConditions() {
  Tween::KillTarget(this);
  Tween::Scale(this, defaultScale, _autoScaleTime);
  bool isOnWrongTarget = false;
  for (auto& other : Query::InRect(colliderProduct->WorldBounds())) {
    if (other == colliderProduct) continue;
    isOnWrongTarget |= IsWrongTarget(other);
    Ref<ItemPlaceBase> place = other->Get<ItemPlaceBase>();
    if (!place || place->placeID != objectID) continue;
    MiniGameBase::TouchUpSimpleProduct();
    ManagerSounds::PlayEffect("fx_drop2");
    LetGo();
    return place->Take(this);
  }
  SetState(kRejected);
  if (MiniGameBase::TouchUpProduct(this) != MiniGameBase::kDrop || !isOnWrongTarget) return ToBack(true);
  ManagerSounds::PlayEffect("fx_wrong7");
  ShakeAndBack();
}

void ItemDragable_RocketAdventurePart2::ShakeAndBack() {
  constexpr WayHome refused{.jump = 0.3f};
  GoHome(refused);
  if (!_picture) return;
  _picture->color = Color::Red;
  CallLater(refused.shake + refused.pause, {this, [this] { _picture->color = Color::White; }});
}

void ItemDragable_RocketAdventurePart2::ToBack(bool) { GoHome({.shake = 0, .pause = 0, .jump = 0.5f}); }

void ItemDragable_RocketAdventurePart2::ArrivedHome() {
  PutDown();
  if (_shadow) _shadow->SetActive(true);
  SetState(kReady);
}

void ItemDragable_RocketAdventurePart2::LetGo() {
  if (state == kDragged) MiniGameBase::TouchUpSimpleProduct();
  Tween::KillTarget(this);
  transform->SetAngle(0);
  transform->SetLocalScale(defaultScale);
  colliderProduct->SetEnabled(false);
  SetState(kHidden);
}

// ---- what it is loaded into

void ItemPlace_RocketAdventurePart2::Touching() {
  if (std::exchange(_touching, true)) return;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::KillTarget(_visual);
  Tween::Scale(_visual, _swell, _swellTime);
}

void ItemPlace_RocketAdventurePart2::TouchingOut(bool anim) {
  if (!std::exchange(_touching, false)) return;
  Tween::KillTarget(_visual);
  Tween::Scale(_visual, 1.0f, anim ? _swellTime : 0);
}

}  // namespace lumo::RocketAdventure
