#include "toolkit/minigame/drag_example.h"

#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/mini_game_base.h"

namespace lumo {

REGISTER_TYPE(ItemDrag_Test)
REGISTER_TYPE(ItemPlace_Test)

static constexpr int kAtRest = 30, kHeld = 32;  // sorting orders

void ItemDrag_Test::Init() {
  _autoScaleTime = 0.1f;
  _autoScaleValue = 1.3f;
}

void ItemDrag_Test::Activate(const Ref<Transform>& parent, Vec2 p) {
  SetActive(true);
  transform->SetParent(parent, false);
  transform->SetLocalPosition(Vec3(p));
  _homeIsLocal = true;
  _defaultPosition = p;
  SetSortingOrder(kAtRest);
  defaultScale = transform->LocalScale().x;
  if (Go_Shadow) Go_Shadow->SetActive(true);
  SetState(kHidden);
}

void ItemDrag_Test::TouchDown() {
  ManagerSounds::PlayEffect("fx_take1");
  SetSortingOrder(kHeld);
  if (Go_Shadow) Go_Shadow->SetActive(false);
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
}

void ItemDrag_Test::CheckConditions() {
  Tween::Scale(this, defaultScale, _autoScaleTime);
  if (JudgeDrop()) ManagerSounds::PlayEffect("fx_drop2");
}

void ItemDrag_Test::ArrivedHome() {
  SetSortingOrder(kAtRest);
  if (Go_Shadow) Go_Shadow->SetActive(true);
  SetState(kReady);
}

void ItemDrag_Test::ShakeAndBack() {
  PlayTryAgain();
  GoHome({.jump = 0.3f, .tinted = false});
}

void ItemDrag_Test::ToBack(bool anim) {
  if (!anim) return ItemDrag::ToBack(false);
  PlayTryAgain();
  GoHome({.shake = 0, .pause = 0, .jump = 0.5f, .tinted = false});
}

void ItemPlace_Test::Init() {
  placeID.clear();
  SetActive(false);
}

void ItemPlace_Test::Activate(Vec2 p) {
  SetActive(true);
  SetPosition(Vec3(p));
  TouchingOut(false);
  state = 0;
}

void ItemPlace_Test::Touching() {
  if (_touching) return;
  _touching = true;
  ManagerSounds::PlayEffect("fx_pop1");
  Tween::Scale(this, 1.2f, 0.12f);
}

void ItemPlace_Test::TouchingOut(bool anim) {
  if (!anim) return ItemPlaceBase::TouchingOut(false);
  if (std::exchange(_touching, false)) Tween::Scale(this, 1.0f, 0.12f);
}

void ItemPlace_Test::Take(const Ref<ItemDrag>& product) {
  if (state != 1) return;
  state = 2;
  placeID.clear();
  product->SetState(ItemDrag::kTaken);
  product->transform->SetParent(transform);
  TouchingOut(true);
  Tween::Jump(product, Position(), {.power = 4, .jumps = 1, .duration = 0.6f}).OnComplete(this, [this] {
    ManagerSounds::PlayEffect("fx_correct9");
    if (PS_Correct) PS_Correct->Play();
    CallBack.Raise(Told::kDone, this);
  });
}

}  // namespace lumo
