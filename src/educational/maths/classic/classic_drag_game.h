#pragma once

#include "educational/framework/classic_game.h"
#include "educational/framework/drag_items.h"

namespace lumo::Educational::Maths {

using DragItem = Ref<DraggableItemBase>;

// Games that judge each drop themselves, and let several fingers drag at once.
class ClassicDragGame : public ClassicGame {
  FIELDS(ClassicGame, DraggingSound, DragCollisionDistance)

 protected:
  void Listen(const DragItem& item);
  virtual void OnDragStart(const DragItem& item) {}
  virtual void OnDrag(const DragItem& item) = 0;
  virtual void OnDragEnd(const DragItem& item) = 0;

  bool Reaches(const DragItem& item, Vec3 place) const;
  static bool IsWaiting(const DragItem& item);  // it can be picked up, and nobody holds it
  // Two hands may hold an item over each place.
  template <class Items>
  static bool IsAnyHeld(const Items& items, auto isThere) {
    return std::ranges::any_of(items,
                               [&](auto& item) { return item->_itemInteractable->HasDragStarted() && isThere(item); });
  }
  // The first of them that waits goes to its place.
  template <class Items>
  static std::optional<Move> MoveFirst(const Items& items, auto placeOf) {
    auto item = std::ranges::find_if(items, IsWaiting);
    if (item == items.end()) return {};
    return Move{.from = (*item)->Position(), .to = placeOf(*item), .glow = (*item)->_helperGlow};
  }
  static void Settle(const DragItem& item);    // it is placed for good, and loses its outline
  static void Unsettle(const DragItem& item);  // for a new round
  static void Dress(const DragItem& item, const Ref<Sprite>& picture, int id);  // where it stands is its home

 private:
  std::string DraggingSound = "fx_sparklesdrag";  // from the first finger that drags until the last one lets go
  float DragCollisionDistance = 3;
  int _draggingCount = 0;
};

}  // namespace lumo::Educational::Maths
