#include <limits>
#include <map>
#include <utility>

#include "engine/core/per_run.h"
#include "engine/draw/camera.h"
#include "engine/input/grip.h"
#include "engine/input/hit.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "engine/phases.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"
#include "engine/ui/selectable.h"
#include "engine/window/screen.h"

namespace lumo {

REGISTER_TYPE(EventSystem)
REGISTER_TYPE(WorldRaycaster)

namespace {

template <class Handler>
std::vector<Ref<Component>> TakersOn(const SceneObject& object) {
  std::vector<Ref<Component>> takers;
  if (!object.Get<Handler>()) return takers;
  for (auto& component : object.Components())
    if (component->Enabled() && component.template As<Handler>()) takers.push_back(component);
  return takers;
}

// The object or its nearest ancestor that takes one of these events.
template <class... Handlers>
Ref<SceneObject> FindTaker(const Ref<SceneObject>& hit) {
  for (Ref<Transform> at = hit ? hit->transform : nullptr; at; at = at->Parent())
    if ((!TakersOn<Handlers>(*at->object).empty() || ...)) return at->object;
  return nullptr;
}

constexpr float kSlip = 0.16f;  // inches that small fingers slip as they tap

// One finger and what it has to do with. Who gets the end of a press or drag is settled when it begins, so that moving
// an object elsewhere in the hierarchy meanwhile changes nothing.
class Pointer {
 public:
  void Follow(const Touch& touch, float dragThreshold);
  void LetGo(bool mayClick);
  bool IsOverUi() const { return isOverUi_; }
  int64_t Frame() const { return frame_; }  // when it was last followed

 private:
  void Locate(const Touch& touch);
  void ForgetHidden();
  void Hover(const Ref<SceneObject>& hit);
  void Press();
  void DropSameTap(const Ref<SceneObject>& taker) const;
  void DropClicksOfHand() const;
  bool IsDrumming() const;
  void Drag(float dragThreshold);
  bool HasGone(float inches) const {
    return Distance(event_.position, event_.pressPosition) > inches * Screen::DotsPerInch();
  }
  template <class Handler>
  void Send(const Ref<SceneObject>& taker, void (Handler::*call)(PointerEvent&));

  PointerEvent event_;
  Ref<SceneObject> hovered_, enters_, exits_;
  Ref<SceneObject> up_, click_, drag_;
  double pressedAt_ = 0, draggedAt_ = 0;
  bool isOverUi_ = false;
  int64_t frame_ = -1;
};

struct Click {
  Ref<SceneObject> taker;
  Vec2 position;                                       // in pixels: the next scene may have another camera
  float age = std::numeric_limits<float>::infinity();  // in seconds in which the child could tap

  bool IsThere() const;
};

PerRun<std::map<int, Pointer>> pointers;
PerRun<Click> lastClick;
Ref<Selectable> selected;

template <class Handler>
void Pointer::Send(const Ref<SceneObject>& taker, void (Handler::*call)(PointerEvent&)) {
  if (!taker || !taker->IsActiveInHierarchy()) return;
  // All that take it when it comes get it, even if one of them switches another off.
  for (auto& component : TakersOn<Handler>(*taker))
    if (component) Guarded([&] { (component.template As<Handler>().Get()->*call)(event_); });
}

void Pointer::Locate(const Touch& touch) {
  Ref<Camera> camera = Camera::Main();
  event_.fingerId = touch.fingerId;
  event_.position = touch.position;
  event_.delta = touch.delta;
  event_.worldPosition = camera ? camera->ScreenToWorld(touch.position) : Vec3{};
  Hit hit = FindHit(event_.worldPosition);
  event_.hit = hit.object;
  isOverUi_ = hit.isUi;
  frame_ = Time::Frame();
}

// What is hidden has tidied up by itself: shown again under the same press, it must not get the rest of it.
void Pointer::ForgetHidden() {
  for (Ref<SceneObject>* taker : {&up_, &click_, &drag_, &event_.pressed, &event_.dragged})
    if (*taker && !(*taker)->IsActiveInHierarchy()) *taker = nullptr;
}

void Pointer::Follow(const Touch& touch, float dragThreshold) {
  if (touch.phase == TouchPhase::Began) *this = {};
  ForgetHidden();
  Locate(touch);
  if (touch.phase == TouchPhase::Cancelled || (event_.dragging && Grip::HasForgotten(touch, draggedAt_)))
    return LetGo(false);
  Hover(event_.hit);
  if (touch.phase == TouchPhase::Began) Press();
  if (touch.delta != Vec2{}) Drag(dragThreshold);
  if (touch.phase == TouchPhase::Ended) LetGo(true);
}

void Pointer::Hover(const Ref<SceneObject>& hit) {
  if (hit && hit == hovered_) return;
  hovered_ = hit;
  Ref<SceneObject> enters = FindTaker<PointerEnterHandler>(hit), exits = FindTaker<PointerExitHandler>(hit);
  if (exits != exits_) Send(std::exchange(exits_, exits), &PointerExitHandler::OnPointerExit);
  if (enters == enters_) return;
  enters_ = enters;
  Send(enters, &PointerEnterHandler::OnPointerEnter);
}

// Whether what was clicked is still there, with nothing else in front of it. What only can't be touched for a moment,
// as it shakes, is: children go on to its neighbour at once.
bool Click::IsThere() const {
  if (!taker || !taker->IsActiveInHierarchy()) return false;
  const Ref<SceneObject> now = FindTaker<PointerClickHandler>(FindHit(Camera::Main()->ScreenToWorld(position)).object);
  return !now || now == taker;
}

// Children tap twice, and drum, also while the next scene comes.
bool Pointer::IsDrumming() const {
  constexpr float kFingerWidth = 0.4f;  // inches
  return lastClick.age < Input::kDoubleTap &&
         Distance(event_.position, lastClick.position) < kFingerWidth * Screen::DotsPerInch();
}

void Pointer::Press() {
  Ref<SceneObject> down = FindTaker<PointerDownHandler>(event_.hit);
  click_ = FindTaker<PointerClickHandler>(event_.hit);
  if (IsDrumming()) {
    lastClick.age = 0;
    // It isn't meant for what the first tap has brought there or uncovered.
    if (click_ && click_ != lastClick.taker && !lastClick.IsThere()) click_ = nullptr;
  }
  drag_ = FindTaker<BeginDragHandler, DragHandler, EndDragHandler>(event_.hit);
  up_ = down && !TakersOn<PointerUpHandler>(*down).empty() ? down : FindTaker<PointerUpHandler>(event_.hit);
  event_.pressed = down ? down : click_;
  event_.pressPosition = event_.position;
  pressedAt_ = Time::Real();
  EventSystem::Select(event_.hit);
  Send(down, &PointerDownHandler::OnPointerDown);
  Send(drag_, &DragReadyHandler::OnDragReady);
}

void Pointer::Drag(float dragThreshold) {
  constexpr float kStroke = 0.3f;                       // inches
  if (HasGone(kStroke) && !click_) DropClicksOfHand();  // who taps with two fingers may slip
  if (!drag_) return;
  if (!event_.dragging) {
    const bool isList = !TakersOn<DragReadyHandler>(*drag_).empty();  // what lies on it is tapped
    if (isList) dragThreshold = std::max(dragThreshold, kSlip * Screen::DotsPerInch());
    if (Distance(event_.position, event_.pressPosition) < dragThreshold) return;
    if (event_.pressed != drag_) {  // the drag takes the finger away from what was pressed
      Send(std::exchange(up_, nullptr), &PointerUpHandler::OnPointerUp);
      event_.pressed = click_ = nullptr;
    }
    event_.dragging = true;
    draggedAt_ = Time::Real();
    event_.dragged = drag_;
    Send(drag_, &BeginDragHandler::OnBeginDrag);
  }
  Send(drag_, &DragHandler::OnDrag);
}

// The little finger or the palm of a hand that draws lies on the buttons below, and slides along.
void Pointer::DropClicksOfHand() const {
  for (auto& [finger, other] : pointers)
    if (&other != this && other.pressedAt_ < pressedAt_ + Input::kLanding && other.HasGone(kSlip))
      other.click_ = nullptr;
}

// The smallest tap with the flat hand. Its fingers land together, and click once.
void Pointer::DropSameTap(const Ref<SceneObject>& taker) const {
  for (auto& [finger, other] : pointers)
    if (other.click_ == taker && std::abs(other.pressedAt_ - pressedAt_) < Input::kLanding) other.click_ = nullptr;
}

void Pointer::LetGo(bool mayClick) {
  bool clicks = mayClick && click_ && FindTaker<PointerClickHandler>(event_.hit) == click_;
  Ref<SceneObject> click = std::exchange(click_, nullptr);
  Send(std::exchange(up_, nullptr), &PointerUpHandler::OnPointerUp);
  if (clicks) {
    lastClick = {click, event_.position, 0};
    DropSameTap(click);
    Send(click, &PointerClickHandler::OnPointerClick);
  }
  if (event_.dragging) Send(std::exchange(drag_, nullptr), &EndDragHandler::OnEndDrag);
  event_.dragging = false;
  event_.pressed = event_.dragged = drag_ = nullptr;
  Hover(nullptr);
}

}  // namespace

void SendPointerEvents() {
  constexpr float kDotsPerStep = 160;
  Grip::LoseHidden();
  if (!World::Get().IsSceneOpening() && !ArePressesIgnored()) lastClick.age += Time::UnscaledDelta();
  for (const Touch& touch : Input::Touches()) {
    Ref<EventSystem> system = EventSystem::Current();
    if (!system) break;
    pointers[touch.fingerId].Follow(touch, system->dragThreshold * Screen::DotsPerInch() / kDotsPerStep);
  }
  if (EventSystem::Current()) return;
  for (auto& [finger, pointer] : pointers) pointer.LetGo(false);
}

bool Input::IsOverUi(int fingerId) {
  const Touch* touch = Find(fingerId);
  if (!touch || !EventSystem::Current()) return false;
  auto known = pointers.find(fingerId);
  if (known != pointers.end() && known->second.Frame() == Time::Frame()) return known->second.IsOverUi();
  Ref<Camera> camera = Camera::Main();
  return camera && FindHit(camera->ScreenToWorld(touch->position)).isUi;
}

Ref<EventSystem> EventSystem::Current() {
  for (size_t i = 0; i < Count(); ++i)
    if (!At(i)->IsDestroyed() && At(i)->IsActiveAndEnabled()) return At(i);
  return nullptr;
}

Ref<SceneObject> EventSystem::Selected() { return selected ? selected->object : nullptr; }

void EventSystem::Select(const Ref<SceneObject>& object) {
  Ref<Selectable> old = std::exchange(selected, object ? object->GetInParents<Selectable>() : nullptr);
  for (Ref<Transform> at = old ? old->transform : nullptr; at; at = at->Parent()) {
    if (object && object->transform->IsChildOf(at)) return;
    if (Ref<Selectable> left = at->Get<Selectable>()) Guarded([&] { left->OnPressedElsewhere(); });
  }
}

}  // namespace lumo
