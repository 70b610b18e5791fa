#pragma once

#include "toolkit/catalogue/carousel_scroll.h"

// Two more strips without ends. Here the element in front stands at the left edge of the view. No scene uses them yet.

namespace lumo {

// A scroll view that follows the finger that came first.
class ScrollRectLeft : public ScrollView {};

// Moves by its scroll view; after a drag, one element comes to the left edge.
class CarouselScrollAdvanced : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, enableSnaping, layoutGroup, viewPortRect, scrollContent, _dragMaxDelta, _arrayScrollChangeEvents)
  bool enableSnaping = true;
  Ref<LayoutGroup> layoutGroup;  // works only while the elements are measured
  Ref<RectTransform> viewPortRect, scrollContent;
  Ref<ScrollRectLeft> scrollRect;  // on its own object

  void ResetAll(Ref<ScrollElement> element);
  void Init();
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void MoveTo(const Ref<ScrollElement>& element);
  void MoveToElement();
  void UpdatePosition();
  void UpdateScrollEvents();
  void SetMainLayoutSystemActive(bool active);
  Ref<ScrollElement> GetNextElement() const { return ScrollElements::Next(_arrayScrollElements, _autoScrollTarget); }
  Ref<ScrollElement> GetPreviousElement() const {
    return ScrollElements::Previous(_arrayScrollElements, _autoScrollTarget);
  }
  Ref<ScrollElement> FindCloseItem() const {
    return ScrollElements::Nearest(_arrayScrollElements, _scrollPositionX, &ScrollElement::LeftEdge);
  }
  const ScrollElements::List& Elements() const { return _arrayScrollElements; }

  void OnEnable() override { ResetAll(_autoScrollTarget ? _autoScrollTarget : _defaultCloseValue); }
  void OnAppPause(bool paused) override;
  void OnUpdate() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent& event) override;

 private:
  void SetShown(bool shown);
  Routine Measure();
  void TellExtensions(const Ref<ScrollElement>& element);

  ScrollElements::List _arrayScrollElements;
  bool _isFullyInitalized = false;
  float _scrollPositionX = 0, _startScrollPositionX = 0;
  float _dragMaxDelta = 50;  // world units; a longer drag turns the page
  Ref<ScrollElement> _autoScrollTarget;
  Ref<ScrollElement> _defaultCloseValue;  // last told to be in front
  bool _movingToTarget = false;
  std::vector<Ref<CarouselScrollBehaviour>> _arrayScrollChangeEvents;
};

// Moves its content itself; a long drag goes on by one element, whatever its direction.
class GridScrollNew : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, _arrayScrollElements, layoutGroup, viewPortRect, _scrollContent, dragTrashold)
  Ref<LayoutGroup> layoutGroup;  // works only while the elements are measured
  Ref<RectTransform> viewPortRect;
  Ref<ScrollElement> elementToMove;
  float dragTrashold = 0;

  void Init() { Show(); }
  void Show() { SetActive(true); }
  void Hide() { SetActive(false); }
  void UpdatePosition();
  void MoveTo(const Ref<ScrollElement>& element);  // turns a move that is under way; it starts none
  Ref<ScrollElement> GetNextElement() const { return ScrollElements::Next(_arrayScrollElements, elementToMove); }
  Ref<ScrollElement> FindCloseItem() const {
    return ScrollElements::Nearest(_arrayScrollElements, _scrollPositionX, &ScrollElement::LeftEdge);
  }

  void OnEnable() override;
  void OnUpdate() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  Routine Measure();

  ScrollElements::List _arrayScrollElements;
  Ref<RectTransform> _scrollContent;
  bool _isFullyInitalized = false, _isMovingToTargent = false;
  Grip _currentDragPointer{this};
  float _scrollPositionX = 0;
  Vec3 _startPosition, _contentStartPosition, _endPosition;
  Tween _move;
};

}  // namespace lumo
