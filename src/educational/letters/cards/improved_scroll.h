#pragma once

#include "educational/letters/cards/carousel_scroll.h"

namespace lumo::Educational::Letters {

// A ring of cards that coasts after the finger. It has six places: the outer two lie further off, out of sight.
class ImprovedScroll : public CardRing, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(CardRing, arrayPlaceholderGameCards, _decelerationRate)
  void CreateCardsList(const std::vector<DataCard>& cards);
  void Show() { SetActive(true); }
  void Hide(Callback<> onHidden);

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override { _isDraging = false; }
  void OnLateUpdate() override;

 private:
  float PlaceX(size_t place) const;
  float Spacing() const { return std::abs(PlaceX(2) - PlaceX(1)); }
  void Move(float by);
  void Turn(int steps);
  void Coast(float seconds);
  void Arrange();

  std::vector<Ref<Transform>> arrayPlaceholderGameCards;
  float _decelerationRate = 0.135f;  // the share of its speed that is left after a second
  float _offset = 0, velocity = 0;   // from the places, to the right
  float _lastClickPosition = 0, _draggedThisFrame = 0;
  bool _isDraging = false, _isAtRest = true;
};

}  // namespace lumo::Educational::Letters
