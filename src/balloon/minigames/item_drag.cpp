#include "balloon/minigames/item_drag.h"

#include "balloon/minigames/child_helper.h"
#include "balloon/minigames/item_place.h"
#include "framework/ui/audio/speech.h"
#include "toolkit/effects/effects.h"
#include "toolkit/effects/refuse.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(ItemDrag)

static constexpr int kInHand = 200;  // added to the drawing order
static constexpr float kTapDistance = 0.4f;

void PlayOneOf(const std::vector<std::string>& sounds) {
  if (!sounds.empty()) ManagerSounds::PlayEffect(Utils::GetRandomElement(sounds));
}

// ---- coming and going

void ItemDrag::Init() {
  defaultScale = transform->LocalScale().x;
  _startParent = transform->Parent();
  SetActive(false);
}

void ItemDrag::Spawn() {
  _defaultPosition = Position();
  PlayOneOf(_spawnSfxes);
  PopUp(this, 0.15f).OnComplete(this, &ItemDrag::Rest);
}

void ItemDrag::Rest() {
  state = kReady;
  Utils::StartFloatingInTheAir(_visualBody);
}

void ItemDrag::Hide() {
  Utils::StopFloatingInAir(_visualBody);
  SetActive(false);
  state = kOutOfPlay;
}

void ItemDrag::ResetState() {
  Hide();
  Tween::KillTarget(transform);
  transform->SetParent(_startParent);
  SetPosition(_defaultPosition);
  transform->SetLocalScale(defaultScale);
  transform->SetAngle(0);
  colliderProduct->SetEnabled(true);
  _halo->SetActive(true);
}

void ItemDrag::SetColor(Color color) { _renderers.back()->color = color; }

void ItemDrag::OnPlaceEnter() {
  DecreaseSortingOrder();
  _halo->SetActive(false);
}

void ItemDrag::IncreaseSortingOrder() {
  for (auto& renderer : _renderers) renderer->order += kInHand;
}

void ItemDrag::DecreaseSortingOrder() {
  for (auto& renderer : _renderers) renderer->order -= kInHand;
}

// ---- under the finger

void ItemDrag::OnUpdate() {
  Ref<Camera> camera = gameCamera ? gameCamera : Camera::Main();
  if (!camera) return;
  if (state == kDragged) {
    const Touch& finger = _touch.Carry();
    return IsOver(finger) ? CheckConditions() : Follow(camera->ScreenToWorld(finger.position));
  }
  for (const Touch& touch : Input::Touches())
    if (state == kReady && touch.phase == TouchPhase::Began) Grab(touch, camera->ScreenToWorld(touch.position));
}

void ItemDrag::Grab(const Touch& touch, Vec3 point) {
  if (IsOneHeld()) return;
  if (Input::IsOverUi(touch.fingerId) || !colliderProduct->Contains(point)) return;
  _lastGrabbed = this;
  _touch.Take(touch.fingerId);
  _previousMousePos = point;
  state = kDragged;
  ChildHelper::Upgrade();
  ChildHelper::Playing();
  Tween::Scale(this, defaultScale * _autoScaleValue, _autoScaleTime);
  IncreaseSortingOrder();
  Utils::StopFloatingInAir(_visualBody);
}

void ItemDrag::Follow(Vec3 point) {
  SetPosition(Position() + (point - std::exchange(_previousMousePos, point)));
  for (auto& collider : Query::Overlapping(colliderProduct))
    if (Ref<ItemPlace> place = collider->Get<ItemPlace>()) return Hover(place);
  Hover(nullptr);
}

void ItemDrag::Hover(const Ref<ItemPlace>& place) {
  if (_hovered && _hovered != place) _hovered->TouchingOut();
  _hovered = place;
  if (place) place->Touching(place->placeID == objectID);
}

// ---- let go

void ItemDrag::CheckConditions() {
  Tween::Scale(this, defaultScale, _autoScaleTime);
  Hover(nullptr);
  ChildHelper::Playing();
  bool isOnWrongPlace = false;
  for (auto& collider : Query::InRect(colliderProduct->WorldBounds())) {
    Ref<ItemPlace> place = collider->Get<ItemPlace>();
    if (!place) continue;
    if (place->placeID == objectID) {
      Speech::ForgetMistakes();
      ManagerSounds::PlayEffect("fx_drop2");
      return place->Take(this);
    }
    isOnWrongPlace = true;
  }
  state = kGoingHome;
  bool isTap = Distance(Vec2(Position()), Vec2(_defaultPosition)) < kTapDistance;
  isOnWrongPlace && !isTap ? ShakeAndBack() : JumpHome(Sequence());
  if (isTap) OfferHelp();
}

// The smallest tap what wants to be dragged. They see how it goes at once, for each touch puts off the hand's own time.
void ItemDrag::OfferHelp() {
  constexpr float kBackHome = 0.7f;
  if (++_vainTouches % 2 != 0) return;
  CallLater(kBackHome, [this] {
    inQuestion = this;
    ChildHelper::CallBackHelpNeeded();
  });
}

void ItemDrag::ShakeAndBack() {
  Speech::NoteMistake();
  ManagerSounds::PlayEffect("fx_wrong7");
  PlayTryAgain();
  JumpHome(Refuse(this, {_renderers.begin(), _renderers.end()}));
}

void ItemDrag::JumpHome(Sequence steps) {
  steps.SetTarget(this);
  steps.Append(Tween::Jump(this, _defaultPosition, {.power = 2, .duration = 0.35f}).SetEase(Ease::OutQuad));
  steps.OnComplete(this, [this] {
    DecreaseSortingOrder();
    if (state == kGoingHome) Rest();
  });
}

void ItemDrag::PlayTryAgain() {
  static PerRun<int> _TryAgainCount = 0;
  SayTryAgain(_TryAgainCount);
}

}  // namespace lumo::BalloonAdventure
