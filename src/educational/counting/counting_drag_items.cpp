/*
 * Gives places their reaction to an item above them, and items their way of being picked up,
 * dropped, shaken and sent home. An item turns its own drag callbacks into DragStartEvent,
 * DragEvent and DragEndEvent, and leaves the judging to whoever listens. Init has to come before
 * the first drag, since it records the resting size and connects those callbacks.
 */
#include "educational/counting/counting_drag_items.h"

#include "educational/counting/counting_items.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(CountingPlaceBase)
REGISTER_TYPE(CountingDraggableBase)
REGISTER_TYPE(ItemAnswerDraggable)

void CountingPlaceBase::TouchIn() {
  if (_highlight) _highlight->SetActive(true);
}

void CountingPlaceBase::TouchOut() {
  if (_highlight) _highlight->SetActive(false);
}

void GrowingPlace::TouchIn() {
  // TouchIn comes at every drag step, but only the first one finds false here, so the sound and
  // the swelling happen once per visit.
  if (std::exchange(_isColliding, true)) return;
  Sounds::PlayUnlessPlaying("fx_pop1");
  Swell(1.2f);
}

void GrowingPlace::TouchOut() {
  if (std::exchange(_isColliding, false)) Swell(1);
}

void GrowingPlace::Swell(float scale) {
  // A place left quickly is still growing; without this, both tweens would pull at its scale.
  Tween::KillTarget(_contentTR);
  Tween::Scale(_contentTR, scale, 0.2f).SetEase(_swellEase);
}

// ---- any item

void CountingDraggableBase::Init() {
  _defScale = transform->LocalScale().y;
  SetListeners();
  if (_floatingItem) _floatingItem->Init();
}

void CountingDraggableBase::SetListeners() {
  // Init may run again on the same item, and each callback must still be connected only once.
  auto listenOnce = [this](auto& event, auto method) {
    event.Remove(this, method);
    event.Add(this, method);
  };
  listenOnce(onDragStart, &CountingDraggableBase::PickedUp);
  listenOnce(onDrag, &CountingDraggableBase::Moved);
  listenOnce(onDragEnd, &CountingDraggableBase::LetGo);
}

void CountingDraggableBase::PickedUp() {
  if (_floatingItem) _floatingItem->StopFloatingInTheAir(false);
  Tween::Scale(this, _defScale * 1.2f, 0.2f);
  SetSortingOrder(kHeld);
  DragStartEvent(this);
}

void CountingDraggableBase::LetGo() {
  // The drawing order stays at kHeld, so the item passes above the others; the listener lowers it
  // later. The scaling starts before the event, since a handler may start its own.
  Tween::Scale(this, _defScale, 0.2f);
  DragEndEvent(this);
}

void CountingDraggableBase::EndDrag() {
  _offset = {};
  Drop();
}

std::vector<Ref<Collider>> CountingDraggableBase::Overlaps() const {
  // By default the mask is 1 << 8 = 256, which is layer 8 alone.
  return Query::Overlapping(Get<Collider>(), {.layerMask = DropLayerMask});
}

void CountingDraggableBase::Spawn(float size, float time, Ease ease) {
  GrowIn(transform, size, time, ease).OnComplete(this, [this, size] {
    // Until it is fully grown, _defScale keeps its earlier value and the item doesn't float.
    _defScale = size;
    StartFloating();
  });
}

void CountingDraggableBase::StartFloating() {
  if (_useFloating && _floatingItem) _floatingItem->StartFloatingInTheAir();
}

void CountingDraggableBase::SetSortingAfterTime(float timeDelay, int sortingNumber) {
  CallLater(timeDelay, {this, [this, sortingNumber] { SetSortingOrder(sortingNumber); }});
}

// The callback is taken by value because the coroutine goes on after the caller has returned. It
// runs only at home, after 0.2 of shaking and 0.5 of travel.
Routine CountingDraggableBase::ShakeAndBackSequence(Callback<> setDragAction) {
  ShakeObject();
  co_await Seconds(0.2f);
  auto atHome = [this, setDragAction] {
    setDragAction();
    StartFloating();
  };
  ResetPosition(0.5f, true, {this, atHome});
  Tween::Scale(this, _defScale, 0.5f);
}

// ---- a number plate

void ItemAnswerDraggable::Init() {
  // Kept because a correct drop hangs the plate on its place, and PutBack must undo that.
  _parent = transform->Parent();
  CountingDraggableBase::Init();
  _startingPosition = _defPos = transform->LocalPosition();
}

void ItemAnswerDraggable::SetColor(const std::string& colorHtml) {
  if (Color::TryParse(colorHtml, _contentRenderer->color)) _contentText->outlineColor = Darker(GetColor(), 0.2f);
}

void ItemAnswerDraggable::Spawn(float, float time, Ease ease) {
  // The start is 10 below where it stands now, but the goal is _defPos: standing at a world height
  // of 2, it rises from -8.
  SetPosition(Position() - Vec3(0, 10));
  SetActive(true);
  Tween::MoveLocal(this, _defPos, time).SetEase(ease).OnComplete(this, [this] {
    _startingPosition = _defPos;
    StartFloating();
  });
}

void ItemAnswerDraggable::ShakeObject() { ShakeInRed(transform, _contentRenderer); }

void ItemAnswerDraggable::ResetDraggable() {
  PutBack(_startingPosition);
  transform->SetAngles({});
}

void ItemAnswerDraggable::PutBack(Vec3 localPosition) {
  SetActive(false);
  // The parent is set before position and scale, as both are relative to it.
  transform->SetParent(_parent);
  transform->SetLocalPosition(localPosition);
  transform->SetLocalScale(_defScale);
}

}  // namespace lumo::Educational::Counting
