#pragma once

#include "educational/counting/counting_drag_items.h"
#include "educational/counting/counting_game.h"

namespace lumo::Educational::Counting {

// Counting games in which answers are dragged, several at once if the child likes, onto the place with their id. A
// game fills both lists for each round and calls AddListeners for each item.
class CountingGamesDraggingBase : public CountingGamesBase {
  FIELDS(CountingGamesBase, _removeCorrectlyPlaced, _disableCorrectPlace, _highlightMoreThanOne, _placesBaseList,
         _draggableBaseList, _itemsToDrag, _dragSound)
  using Draggable = Ref<CountingDraggableBase>;
  using Place = Ref<CountingPlaceBase>;
  Event<Draggable> CorrectlyPlacedDraggableAction;

  std::optional<Move> NextMove() const override;  // to one of the open places

 protected:
  void AddListeners(const Draggable& item);  // once, however often it is called
  void RemoveListeners(const Draggable& item);
  void OnDragStart(Draggable item);
  void OnDrag(Draggable item);
  void OnDragEnd(Draggable item);

  // Moves it onto the place, praises and counts it; it isn't listened to any more.
  virtual void TakeDraggableToCorrectPosition(Draggable draggableBase, Place correctPlace);
  virtual void CheckForRoundCompletion();
  void TakeDraggableBack(const Draggable& item);  // no mistake
  void WrongCollided(const Draggable& item, const std::vector<Place>& places);
  void RemovePlaces(const Draggable& item, const Place& place);

  bool _removeCorrectlyPlaced = true;  // from both lists
  bool _disableCorrectPlace = true;
  bool _highlightMoreThanOne = true;
  std::vector<Place> _placesBaseList;
  std::vector<Draggable> _draggableBaseList;
  int _correctlyDragged = 0, _itemsToDrag = 3, _draggingCount = 0;
  std::string _dragSound = "fx_sparklesdrag";
  Move _drag{.ease = Ease::OutCubic, .seconds = 2.5f};  // how the hand does it

 private:
  std::vector<Place> PlacesBelow(const Draggable& item) const;
  Callback<> AllowAgain(const Draggable& item);
};

}  // namespace lumo::Educational::Counting
