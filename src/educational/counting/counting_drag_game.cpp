/*
 * Runs a round of dragging answers onto places. The drag events of an item arrive at OnDragStart,
 * OnDrag and OnDragEnd; the last one judges the drop and sends the item home, shakes it as wrong,
 * or settles it on its place. Landed items are counted, and the last one closes the round and
 * starts its end routine. An item can't be dragged while it travels. The drag sound, the counters
 * and both lists are shared by all items, since several may be held at once.
 */
#include "educational/counting/counting_drag_game.h"

namespace lumo::Educational::Counting {

using Base = CountingGamesDraggingBase;

// Colliders without a CountingPlaceBase are dropped, so the result can be empty even if
// `colliders` isn't.
static std::vector<Base::Place> PlacesOf(const std::vector<Ref<Collider>>& colliders) {
  std::vector<Base::Place> places;
  for (auto& collider : colliders)
    if (Base::Place place = collider->Get<CountingPlaceBase>()) places.push_back(place);
  return places;
}

// `places` must not be empty, as std::ranges::min needs at least one element; PlacesBelow checks
// this first.
static Base::Place GetClosestPlace(const Base::Draggable& item, const std::vector<Base::Place>& places) {
  return std::ranges::min(places, {}, [&](auto& place) { return (place->Position() - item->Position()).Length(); });
}

void CountingGamesDraggingBase::AddListeners(const Draggable& item) {
  // Removing first keeps a second call from leaving a handler in twice, which would count one drag
  // as two.
  RemoveListeners(item);
  item->DragStartEvent.Add(this, &Base::OnDragStart);
  item->DragEvent.Add(this, &Base::OnDrag);
  item->DragEndEvent.Add(this, &Base::OnDragEnd);
}

void CountingGamesDraggingBase::RemoveListeners(const Draggable& item) {
  item->DragStartEvent.Remove(this, &Base::OnDragStart);
  item->DragEvent.Remove(this, &Base::OnDrag);
  item->DragEndEvent.Remove(this, &Base::OnDragEnd);
}

void CountingGamesDraggingBase::OnDragStart(Draggable) {
  ResetHelper();
  ++_draggingCount;
  if (!Sounds::IsPlaying(_dragSound)) ManagerSounds::PlayBackground(_dragSound);
}

std::vector<Base::Place> CountingGamesDraggingBase::PlacesBelow(const Draggable& item) const {
  std::vector<Place> places = PlacesOf(item->Overlaps());
  if (_highlightMoreThanOne || places.empty()) return places;
  // With a single highlight, the item's own place wins over a nearer one; the distance decides
  // only when its own isn't touched.
  Place own = WithID(places, item->GetID());
  return {own ? own : GetClosestPlace(item, places)};
}

// Two hands may hold a thing over each.
void CountingGamesDraggingBase::OnDrag(Draggable) {
  std::vector<Place> touched;
  for (auto& item : _draggableBaseList)
    if (item->HasDragStarted()) std::ranges::copy(PlacesBelow(item), std::back_inserter(touched));
  // Each place is told at every step, so TouchIn and TouchOut must bear being repeated. A place
  // under either of two held items stays touched.
  for (auto& place : _placesBaseList) Utils::Contains(touched, place) ? place->TouchIn() : place->TouchOut();
}

void CountingGamesDraggingBase::OnDragEnd(Draggable item) {
  bool othersHeld = std::ranges::any_of(_draggableBaseList, [](auto& other) { return other->HasDragStarted(); });
  // With two items held, letting one go takes the count from 2 to 1 and the other is still held,
  // so the sound goes on.
  if (--_draggingCount < 1 || !othersHeld) Sounds::Stop(_dragSound);
  // This also clears places under an item in the other hand; its next OnDrag touches them again.
  for (auto& place : _placesBaseList) place->TouchOut();

  std::vector<Ref<Collider>> overlaps = item->Overlaps();
  if (overlaps.empty() || !_initialized) return TakeDraggableBack(item);
  std::vector<Place> places = PlacesOf(overlaps);
  Sounds::PlayIfNumber(item->GetID(), _countingCharacter);
  // One matching place among those touched is enough, even if a wrong one is touched too.
  Place own = WithID(places, item->GetID());
  if (!own) return WrongCollided(item, places);
  ForgetMistakes();
  item->SetCanDrag(false);
  Sounds::Play("fx_cartoonjump1");
  if (_disableCorrectPlace) own->EnableCollider(false);
  if (_removeCorrectlyPlaced) RemovePlaces(item, own);
  TakeDraggableToCorrectPosition(item, own);
}

// The arguments must not be references into the two lists: std::erase shifts elements while it
// compares, so the value would change under it. OnDragEnd passes its own copies.
void CountingGamesDraggingBase::RemovePlaces(const Draggable& item, const Place& place) {
  std::erase(_placesBaseList, place);
  std::erase(_draggableBaseList, item);
}

Callback<> CountingGamesDraggingBase::AllowAgain(const Draggable& item) {
  return {this, [this, item] {
            // The item is drawn above the others until it is home. If the round has closed
            // meanwhile, it stays locked.
            item->SetSortingOrder(CountingDraggableBase::kAtRest);
            if (_initialized) item->SetCanDrag(true);
          }};
}

void CountingGamesDraggingBase::WrongCollided(const Draggable& item, const std::vector<Place>& places) {
  WrongAction();
  item->SetCanDrag(false);
  for (auto& place : places) place->WrongAction();
  item->ShakeAndBack(AllowAgain(item));
}

void CountingGamesDraggingBase::TakeDraggableBack(const Draggable& item) {
  item->SetCanDrag(false);
  auto atHome = [item, allow = AllowAgain(item)] {
    item->StartFloating();
    allow();
  };
  item->ResetPosition(0.2f, true, {this, atHome});
  Tween::Scale(item, 1, 0.2f);
}

void CountingGamesDraggingBase::TakeDraggableToCorrectPosition(Draggable draggableBase, Place correctPlace) {
  constexpr float kSettle = 0.5f;
  // The parent comes first, because the move below aims at local zero, which is then the origin of
  // the place.
  draggableBase->transform->SetParent(correctPlace->transform);
  draggableBase->SetSortingAfterTime(kSettle, CountingDraggableBase::kAtRest);
  Tween::Scale(draggableBase, 1, kSettle);
  Tween::MoveLocal(draggableBase, {}, kSettle).OnComplete(this, [=, this] {
    // The event goes out before AfterCorrectlyAssigned, which by default deactivates the place the
    // item now hangs on. The count comes last, as it may start the end of the round.
    CorrectlyPlacedDraggableAction(draggableBase);
    correctPlace->AfterCorrectlyAssigned();
    PlayParticle(draggableBase->transform);
    CorrectAction();
    RemoveListeners(draggableBase);
    CheckForRoundCompletion();
  });
}

void CountingGamesDraggingBase::CheckForRoundCompletion() {
  // With 3 to drag, the landings count 1, 2, 3 and the third ends the round. _itemsToDrag must
  // match the items that can be placed; with 0 the test is never met.
  if (++_correctlyDragged != _itemsToDrag) return;
  _correctlyDragged = 0;
  SetRoundOpen(false);
  StartRoutine(RoundEndSequence());
}

std::optional<Move> CountingGamesDraggingBase::NextMove() const {
  for (auto& item : _draggableBaseList) {
    // Items that are travelling or already placed have dragging disabled, so they are skipped even
    // when they stay in the list.
    Place place = item->IsDragEnabled() ? WithID(_placesBaseList, item->GetID()) : nullptr;
    if (!place) continue;
    Move move = _drag;
    move.from = item->Position();
    move.to = place->Position();
    return move;
  }
  return {};
}

}  // namespace lumo::Educational::Counting
