#include "minigames/care/bear_family/bear_things.h"

namespace lumo::Care {

REGISTER_TYPE(TweekingTool)
REGISTER_TYPE(ItemDragable_BearFamily)
REGISTER_TYPE(ItemTable_BearFamily)
REGISTER_TYPE(ItemClock_BearFamily)

void ItemDragable_BearFamily::Init() {
  _manner = {.pickUpSound = "fx_take1", .heldOrder = 100, .sparkle = Sparkle::UntilHome};
  _dropRule = {};  // every miss is a mistake here
  _owner = transform->Parent();
  _placeAtOwner = transform->LocalPosition();
  _scaleAtOwner = transform->LocalScale();
  _floating->Init();
}

SpawnTweeks ItemDragable_BearFamily::Tweeks() const {
  using enum Kind;
  if (kind == Water) return FindFirst<TweekingTool>()->_bucketTweeks;
  if (kind == Soap) return FindFirst<TweekingTool>()->_soapTweeks;
  if (kind == Chair) return {.spawnSfxCallbackTime = 0.35f, .soundShow = {_spawnSounds.at(0)}};
  if (kind == Soup) return {.soundShow = {_spawnSounds.at(0)}};
  return {.spawnVfxCallbackTime = 0.2f, .spawnSfxCallbackTime = 0.175f, .soundShow = {_spawnSounds.at(0)}};
}

void ItemDragable_BearFamily::Spawn(Vec2 spawnPos, const Ref<Transform>& row) {
  spawnPos.y -= SR_Body->sprite->Area(SR_Body->DrawnSize()).y * defaultScale;  // it stands on the shelf
  transform->SetParent(row);
  transform->SetLocalScale(defaultScale);
  SetDefaultPosition(spawnPos);
  SetPosition(spawnPos);
  SetSortingOrder(_manner.restOrder);
  SetActive(true);
  SpawnTweeks tweeks = Tweeks();
  Sequence appear;
  if (kind == Kind::Chair) {
    SetPosition(spawnPos + Vec2{0, 5});
    appear.Append(Tween::Move(this, Vec3(spawnPos), 0.5f).SetEase(Ease::InSine));
  } else {
    appear.Insert(tweeks.doScaleDelay, Tween::Scale(TR_Item, TR_Item->LocalScale(), tweeks.doScaleDuration));
    TR_Item->SetLocalScale(0);
  }
  if (tweeks.spawnVfxCallbackTime >= 0)
    appear.InsertCallback(tweeks.spawnVfxCallbackTime, this, [this] { SC_Particles->Play(); });
  appear.InsertCallback(tweeks.spawnSfxCallbackTime, this, [sounds = tweeks.soundShow] {
    for (auto& sound : sounds) ManagerSounds::PlayEffect(sound);
  });
  appear.SetEase(kind == Kind::Pillow ? Ease::InQuad : Ease::Linear).OnComplete(this, [this] { ArrivedHome(); });
}

Tween ItemDragable_BearFamily::JumpToOwner(JumpOptions jump) {
  SetState(kTaken);
  colliderProduct->SetEnabled(false);
  Tween::KillTarget(this);
  transform->SetParent(_owner);
  Tween::Scale(this, _scaleAtOwner, jump.duration);
  After(this, jump.duration, [this] { PopUp(TR_Shadow, 0.1f, Ease::OutQuad); });
  return Tween::JumpLocal(this, _placeAtOwner, jump);
}

void ItemDragable_BearFamily::Land(int order) {
  SetSortingOrder(order);
  ManagerSounds::StopSound(kDragSfx);
  ManagerSounds::PlayEffect(_finalSound);
  SC_FinalParticles->Play();
}

void ItemDragable_BearFamily::BeEaten(float seconds) {
  constexpr float swing = 0.4f;
  Sequence()
      .Append(Tween::Rotate(TR_Item, {0, 0, 10}, 0.2f))
      .Append(Tween::Rotate(TR_Item, {0, 0, -10}, swing).SetLoops(static_cast<int>(seconds / swing), LoopType::Yoyo))
      .Append(Tween::Rotate(TR_Item, {}, 0.2f));
  Tween::Scale(_filling, 0.0f, seconds + 1).SetEase(Ease::InQuad);
}

void ItemDragable_BearFamily::ToBack(bool anim) {
  StoryDragItem::ToBack(anim);
  if (!anim) Hide(false);
}

void ItemTable_BearFamily::Init() {
  _finalPos = Position();
  SetPosition(_finalPos - Vec3{0, 10});
}

Routine ItemTable_BearFamily::MoveTable() {
  SetActive(true);
  Sequence jump;
  jump.Append(Tween::Jump(this, _finalPos, {.power = 2, .duration = 1}).SetEase(Ease::OutBounce));
  jump.InsertCallback(0.3f, this, [this] { ManagerSounds::PlayEffect(_jumpSfxName); });
  jump.InsertCallback(0.75f, this, [this] { ManagerSounds::PlayEffect(_dropSfxName); });
  jump.InsertCallback(0.9f, this, [this] { transform->Children().front()->SetActive(true); });  // dust
  co_await jump;
  PopUp(_shadow, 0.1f, Ease::OutQuad);
}

void ItemTable_BearFamily::GoFromScene() {
  _shadow->SetActive(false);
  Tween::Jump(this, {0, -10}, {.power = 4, .duration = 1}).OnComplete(this, [this] { SetActive(false); });
  After(this, 0.15f, [] { ManagerSounds::PlayEffect("fx_rubber1"); });
}

void ItemClock_BearFamily::RotateClockHand() {
  SwingForEver(_clockHand, 1, Ease::InOutSine,
               [this](float side, float seconds) { return Tween::Rotate(_clockHand, _desiredAngles * side, seconds); });
}

Routine ItemClock_BearFamily::RingTheClock() {
  constexpr Vec3 kFromSixToEight{0, 0, -60};  // dinner was at six
  PopUp(_bird, 0.2f);
  Tween::Rotate(_hourHand, kFromSixToEight, 1);
  for (int ring = 0; ring < 2; ++ring) {
    ManagerSounds::PlayEffect("fx_clockbird");
    Tween::Scale(this, 1.25f, 0.2f).SetEase(Ease::OutSine);
    co_await Seconds(0.2f);
    Tween::Scale(this, 1.0f, 0.1f).SetEase(Ease::OutSine);
    co_await Seconds(0.5f);
  }
  Tween::Scale(_bird, 0.0f, 0.2f);
}

}  // namespace lumo::Care
