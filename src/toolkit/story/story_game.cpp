#include "toolkit/story/story_game.h"

#include "toolkit/effects/shake_no.h"

namespace lumo {

void StoryGame::InitHelperHandCallback() {
  SC_ChildHelper->CallBackHelpNeeded.Set(this, [this] {
    OnHelperNeeded(std::exchange(_itemDragForHelp, nullptr));
    if (!SC_ChildHelper->ShownHint()) SC_ChildHelper->Playing();
  });
}

void StoryGame::PlayMusic(const std::string& music) const {
  if (_useBgMusic) ManagerSounds::PlayBackground(music);
}

Routine StoryGame::Pause(float seconds) {
  SC_ChildHelper->Playing();
  co_await Seconds(seconds);
}

// ---- an item

void StoryDragItem::TouchDown() {
  Tween::KillTarget(transform);
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
  SetCarried(true);
}

std::vector<Ref<ItemPlaceBase>> StoryDragItem::PlacesBelow() const {
  std::vector<Ref<ItemPlaceBase>> places;
  for (auto& collider : Query::InRect(colliderProduct->WorldBounds()))
    if (Ref<ItemPlaceBase> place = collider->Get<ItemPlaceBase>()) places.push_back(place);
  return places;
}

bool StoryDragItem::LiesOnAnything() const {
  return Query::InRect(colliderProduct->WorldBounds()).size() > 1;  // its own collider is among them
}

void StoryDragItem::ScaleBack() {
  Tween::KillTarget(transform);
  Tween::Scale(this, defaultScale, _autoScaleTime);
  MiniGameBase::TouchUpSimpleProduct();
}

void StoryDragItem::CheckConditions() {
  ScaleBack();
  for (auto& place : PlacesBelow()) {
    if (place->placeID != objectID) continue;
    if (!_dropSfx.empty()) ManagerSounds::PlayEffect(_dropSfx);
    return place->Take(this);
  }
  SetState(kRejected);
  int release = MiniGameBase::TouchUpProduct(this);
  if (release == MiniGameBase::kNoGame) return;
  if (release == MiniGameBase::kTap || !IsWrongDrop()) return ToBack(true);
  ManagerSounds::PlayEffect("fx_wrong7");
  ShakeAndBack();
}

void StoryDragItem::ShakeAndBack() {
  PlayTryAgain();
  transform->SetAngle(0);
  if (_tinted) _tinted->color = Color::Red;
  Sequence steps;
  steps.Append(ShakeNo(this));
  steps.AppendInterval(0.1f);
  if (_tinted) steps.AppendCallback(this, [this] { _tinted->color = Color::White; });
  steps.Append(JumpHome(_shakenJumpTime));
  steps.OnComplete(this, [this] { ArrivedHome(); });
}

void StoryDragItem::ToBack(bool anim) {
  if (!anim) {
    Tween::KillTarget(transform);
    return SetState(kHidden);
  }
  JumpHome(_backJumpTime).OnComplete(this, [this] { ArrivedHome(); });
}

void StoryDragItem::ArrivedHome() {
  SetCarried(false);
  SetState(kReady);
}

void AddLanding(Sequence& fall, const Ref<Transform>& shadow, Vec3 shadowScale, float shadowAt,
                const Ref<Transform>& picture, float squashAt) {
  shadow->SetActive(false);
  shadow->SetLocalScale(0);
  fall.InsertCallback(shadowAt, &*shadow, [shadow] { shadow->SetActive(true); });
  fall.Insert(shadowAt, Tween::Scale(shadow, shadowScale, 0.2f));
  fall.Insert(squashAt, Tween::ScaleY(picture, 0.9f, 0.08f).SetEase(Ease::Linear).SetLoops(2, LoopType::Yoyo));
}

}  // namespace lumo
