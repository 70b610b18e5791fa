#include "toolkit/minigame/item_drag.h"

#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/effects/refuse.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(ItemDrag)

// Where several lie over each other, a finger takes the front one.
bool ItemDrag::IsInFront(Vec2 point) const {
  for (auto& hit : Query::AllAt(point)) {
    if (hit == colliderProduct) return true;
    const Ref<ItemDrag> other = hit->Get<ItemDrag>();
    if (other && (other->state == kReady || other->state == kDragged)) return false;
  }
  return false;
}

void ItemDrag::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  if (state == kDragged) return Follow(_touch.Carry());
  if (state != kReady) return;
  for (const Touch& touch : Input::Touches()) {
    Vec3 world = camera->ScreenToWorld(touch.position);
    if (touch.phase != TouchPhase::Began || Input::IsOverUi(touch.fingerId) || !IsInFront(world)) continue;
    _touch.Take(touch.fingerId);
    _previousMousePos = world;
    MiniGameBase::TouchDownProduct(Position(), this);
    SetState(kDragged);
    return TouchDown();
  }
}

void ItemDrag::Follow(const Touch& finger) {
  if (IsOver(finger)) {
    SetState(kReleased);
    return CheckConditions();
  }
  Vec3 world = Camera::Main()->ScreenToWorld(finger.position);
  SetPosition(Position() + (world - std::exchange(_previousMousePos, world)));
  MiniGameBase::TouchMoveProduct(Position(), this);
}

void ItemDrag::TouchDown() { ManagerSounds::PlayEffect("fx_drag2"); }

// That has only rested on it, and lies there still: nobody has tried anything.
bool ItemDrag::IsUnderAThumb() const {
  const Touch* finger = Input::Find(_touch.Last().fingerId);
  return _touch.Last().phase == TouchPhase::Cancelled && finger && !IsOver(*finger);
}

void ItemDrag::PlayTryAgain() const {
  if (!IsUnderAThumb()) SayTryAgain(_TryAgainCount);
}

bool ItemDrag::JudgeDrop(int rejectedState) {
  bool isOnSomething = false;
  for (auto& collider : Query::InRect(colliderProduct->WorldBounds())) {
    Ref<ItemPlaceBase> place = collider->Get<ItemPlaceBase>();
    if (collider != colliderProduct && (place || !_dropRule.onlyPlacesRefuse)) isOnSomething = true;
    if (!place || place->placeID != objectID) continue;
    if (_dropRule.clicks) ManagerSounds::PlayEffect("fx_drop2");
    MiniGameBase::TouchUpSimpleProduct();
    int released = state;
    place->Take(this);
    if (state != released) MiniGameBase::SayWhatIsRight(objectID);
    return true;
  }
  SetState(rejectedState);
  int release = MiniGameBase::TouchUpProduct(this);
  if (release == MiniGameBase::kNoGame) return false;
  const bool isTry = !IsUnderAThumb();
  bool isRefused = isTry && release == MiniGameBase::kDrop && isOnSomething;
  if (isRefused) Speech::NoteMistake();
  if (isRefused || (isTry && !_dropRule.isQuiet)) ManagerSounds::PlayEffect("fx_wrong7");
  isRefused ? ShakeAndBack() : ToBack(true);
  return false;
}

Tween ItemDrag::JumpHome(float seconds, float height) {
  JumpOptions jump{.power = height, .duration = seconds};
  Vec3 home = _defaultPosition;
  return _homeIsLocal ? Tween::JumpLocal(this, home, jump) : Tween::Jump(this, home, jump);
}

void ItemDrag::GoHome(const WayHome& way) {
  if (way.shake > 0 && way.upright) transform->SetAngle(0);
  Refuse(this, {way.tinted ? Picture() : nullptr}, {.shake = way.shake, .pause = way.pause})
      .Append(JumpHome(way.jump, way.height))
      .OnComplete(this, [this] { ArrivedHome(); });
}

void ItemDrag::ShakeAndBack() {
  PlayTryAgain();
  GoHome({.upright = false});
}

void ItemDrag::ToBack(bool anim) {
  if (!anim) {
    SetState(kHidden);
    if (_homeIsLocal) {
      transform->SetLocalPosition(Vec3(_defaultPosition));
    } else {
      SetPosition(Vec3(_defaultPosition));
    }
    return Hide(false);
  }
  PlayTryAgain();
  GoHome({.shake = 0, .pause = 0.3f});
}

}  // namespace lumo
