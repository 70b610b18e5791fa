#include "toolkit/item_drag.h"

#include "framework/ui/manager_sounds.h"
#include "toolkit/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(ItemDrag)

void ItemDrag::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (const Touch& touch : Input::Touches())
    if (!Input::IsOverUi(touch.fingerId)) FollowTouch(touch, camera->ScreenToWorld(touch.position));
}

void ItemDrag::FollowTouch(const Touch& touch, Vec3 world) {
  if (state == kReady) {
    if (touch.phase != TouchPhase::Began || !colliderProduct->Contains(world)) return;
    _touch = touch;
    MiniGameBase::TouchDownProduct(Position(), this);
    SetState(kDragged);
    TouchDown();
    _previousMousePos = world;
    return;
  }
  if (state != kDragged || touch.fingerId != _touch.fingerId) return;
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
    _touch.fingerId = -1;
    SetState(kReleased);
    CheckConditions();
    return;
  }
  SetPosition(Position() + (world - _previousMousePos));
  _previousMousePos = world;
  MiniGameBase::TouchMoveProduct(Position(), this);
}

void ItemDrag::TouchDown() { ManagerSounds::PlayEffect("fx_drag2"); }

void ItemDrag::PlayTryAgain() {
  if (_TryAgainCount == 0) ManagerSounds::PlayEffect("fx_tx_try_again");
  _TryAgainCount = (_TryAgainCount + 1) % 2;
}

void ItemDrag::JumpHome(Sequence& steps) {
  steps.AppendCallback(this, [this] { SR_Body->color = Color::White; });
  steps.Append(Tween::Jump(this, Vec3(_defaultPosition), {.power = 2, .jumps = 1, .duration = 0.15f}));
  steps.OnComplete(this, [this] { SetState(kReady); });
}

void ItemDrag::ShakeAndBack() {
  PlayTryAgain();
  Sequence steps;
  steps.SetTarget(this);
  SR_Body->color = Color::Red;
  steps.Append(Tween::ShakeRotation(this, {.duration = 0.22f, .strength = 50, .vibrato = 0, .randomness = 1, .fadeOut = true}));
  steps.AppendInterval(0.1f);
  JumpHome(steps);
}

void ItemDrag::ToBack(bool anim) {
  if (!anim) {
    SetState(kHidden);
    SetPosition(Vec3(_defaultPosition));
    return Hide(false);
  }
  PlayTryAgain();
  Sequence steps;
  steps.SetTarget(this);
  SR_Body->color = Color::Red;
  steps.AppendInterval(0.3f);
  JumpHome(steps);
}

}  // namespace lumo
