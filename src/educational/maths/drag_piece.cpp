#include "educational/maths/drag_piece.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(DragPiece)

void DragPiece::Init() {
  _home = Position();
  SetDraggable(false);
}

void DragPiece::SetDraggable(bool value) {
  SetDragEnabled(value);
  _collider->SetEnabled(value);
}

void DragPiece::PutHome() {
  SetPosition(_home);
  SortingBehaviour->SetDefaultSort();
}

void DragPiece::GoHome(float duration) {
  SetDraggable(false);
  SortingBehaviour->SetReturningSort();
  Tween::Move(this, _home, duration).OnComplete(this, [this] {
    PutHome();
    SetDraggable(true);
  });
}

void DragPiece::OnBeginDrag(PointerEvent& event) {
  ItemInteractable::OnBeginDrag(event);
  if (HasDragStarted()) Sounds::Loop(DraggingSound);
}

void DragPiece::OnEndDrag(PointerEvent& event) {
  ItemInteractable::OnEndDrag(event);
  if (std::ranges::none_of(FindAll<DragPiece>(), [](auto& piece) { return piece->HasDragStarted(); }))
    Sounds::Stop(DraggingSound);
}

}  // namespace lumo::Educational::Maths
