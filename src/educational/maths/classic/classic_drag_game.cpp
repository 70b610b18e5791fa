#include "educational/maths/classic/classic_drag_game.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Maths {

static constexpr float kOutlineTime = 0.15f;

void ClassicDragGame::Listen(const DragItem& item) {
  item->onDragStart.Set(this, [this](DragItem taken) {
    ResetHelper();
    ++_draggingCount;
    Sounds::Loop(DraggingSound);
    OnDragStart(taken);
  });
  item->onDrag.Set(this, [this](DragItem held) { OnDrag(held); });
  item->onDragEnd.Set(this, [this](DragItem dropped) {
    if (--_draggingCount <= 0) Sounds::Stop(DraggingSound);
    OnDragEnd(dropped);
  });
}

bool ClassicDragGame::Reaches(const DragItem& item, Vec3 place) const {
  return (item->Position() - place).Length() < DragCollisionDistance;
}

bool ClassicDragGame::IsWaiting(const DragItem& item) {
  return item->_itemInteractable->IsDragEnabled() && !item->_itemInteractable->HasDragStarted();
}

void ClassicDragGame::Settle(const DragItem& item) {
  item->IsOnCorrectLocation = true;
  item->SetDragEnabled(false);
  item->Get<Collider>()->SetEnabled(false);
  item->SortingBehaviour->SetRestingSort();
  if (item->_outlineSpriteImage) PopAway(item->_outlineSpriteImage, kOutlineTime);
}

void ClassicDragGame::Unsettle(const DragItem& item) {
  item->IsOnCorrectLocation = false;
  item->Get<Collider>()->SetEnabled(true);
  item->SortingBehaviour->SetDefaultSort();
  if (item->_outlineSpriteImage) PopUp(item->_outlineSpriteImage, kOutlineTime);
}

void ClassicDragGame::Dress(const DragItem& item, const Ref<Sprite>& picture, int id) {
  item->SetData(SpritesData{.DraggableSprite = picture, .DraggableOutlineSprite = picture}, std::to_string(id));
}

}  // namespace lumo::Educational::Maths
