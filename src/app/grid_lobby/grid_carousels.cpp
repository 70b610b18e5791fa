#include "app/grid_lobby/grid_carousels.h"

namespace lumo {

REGISTER_TYPE(ScrollRectLeft)
REGISTER_TYPE(CarouselScrollAdvanced)
REGISTER_TYPE(GridScrollNew)

constexpr float kFrontInset = 0.1f;   // of the element in front, from the view's left edge
constexpr float kWrapTolerance = 10;  // elements change sides that much further to the left

static bool CanMeasure(const Component& carousel) {
  if (carousel.object->IsActiveInHierarchy()) return true;
  Log::Error("Gameobject Should be enabled to run this method");
  return false;
}

void CarouselScrollAdvanced::ResetAll(Ref<ScrollElement> element) {
  if (!object->IsActiveInHierarchy()) return;
  Init();
  scrollRect->SetNormalizedPosition({0, scrollRect->NormalizedPosition().y});
  UpdatePosition();
  MoveTo(element);
}

void CarouselScrollAdvanced::Init() {
  scrollRect = Get<ScrollRectLeft>();
  Show();
  _arrayScrollElements = ScrollElements::Collect(scrollContent);
  _defaultCloseValue = _arrayScrollElements.at(1);
}

void CarouselScrollAdvanced::SetShown(bool shown) {
  SetActive(shown);
  if (scrollRect) scrollRect->StopMovement();
}

void CarouselScrollAdvanced::OnAppPause(bool paused) {
  if (!paused) ResetAll(_autoScrollTarget);
}

void CarouselScrollAdvanced::UpdatePosition() {
  if (!CanMeasure(*this)) return;
  StopRoutines();
  StartRoutine(Measure());
}

void CarouselScrollAdvanced::SetMainLayoutSystemActive(bool active) {
  if (layoutGroup) layoutGroup->SetEnabled(active);
}

Routine CarouselScrollAdvanced::Measure() {
  SetMainLayoutSystemActive(true);
  co_await CarouselScroll::WaitForFrame(3);
  Rect view = viewPortRect->WorldRect();
  _scrollPositionX = view.x + kFrontInset;
  ScrollElements::Measure(_arrayScrollElements, view.x);
  SetMainLayoutSystemActive(false);
  _isFullyInitalized = true;
  if (_autoScrollTarget) {
    MoveToElement();
  } else {
    _autoScrollTarget = FindCloseItem();
  }
}

void CarouselScrollAdvanced::MoveTo(const Ref<ScrollElement>& element) {
  _autoScrollTarget = element;
  if (_isFullyInitalized) MoveToElement();
}

void CarouselScrollAdvanced::MoveToElement() {
  scrollRect->SetEnabled(false);
  scrollRect->SetNormalizedPosition({});
  if (_autoScrollTarget) {
    Vec3 at = scrollContent->Position();
    scrollContent->SetPosition(at + Vec3(_scrollPositionX - _autoScrollTarget->LeftEdge(), 0, 0));
  }
  scrollRect->SetEnabled(true);
  if (_autoScrollTarget && _defaultCloseValue) TellExtensions(_defaultCloseValue);
}

void CarouselScrollAdvanced::TellExtensions(const Ref<ScrollElement>& element) {
  for (auto& extension : _arrayScrollChangeEvents) extension->OnScrollChange(element);
}

void CarouselScrollAdvanced::UpdateScrollEvents() {
  _autoScrollTarget = FindCloseItem();
  if (_autoScrollTarget == _defaultCloseValue) return;
  _defaultCloseValue = _autoScrollTarget;
  TellExtensions(_defaultCloseValue);
}

void CarouselScrollAdvanced::OnUpdate() {
  constexpr float fast = 5;
  if (!_isFullyInitalized) return;
  if (std::abs(scrollRect->velocity.x) > fast && (!_movingToTarget || !enableSnaping)) UpdateScrollEvents();
  ScrollElements::Wrap(_arrayScrollElements, kWrapTolerance);
}

void CarouselScrollAdvanced::OnBeginDrag(PointerEvent&) {
  _startScrollPositionX = scrollContent->Position().x;
  _movingToTarget = true;
}

void CarouselScrollAdvanced::OnEndDrag(PointerEvent&) {
  if (!enableSnaping) return;
  float dragged = scrollContent->Position().x - _startScrollPositionX;
  if (dragged < -_dragMaxDelta) _autoScrollTarget = GetNextElement();
  if (dragged > 3 * _dragMaxDelta) _autoScrollTarget = GetPreviousElement();
  TellExtensions(_autoScrollTarget);
  scrollRect->SetEnabled(false);
  _movingToTarget = true;
  float way = _scrollPositionX - _autoScrollTarget->LeftEdge();
  Tween::MoveX(scrollContent, scrollContent->Position().x + way, 0.4f).OnEndedOrKilled(this, [this] {
    scrollRect->SetEnabled(true);
    _movingToTarget = false;
  });
}

void GridScrollNew::OnEnable() {
  if (!_isFullyInitalized) UpdatePosition();
}

void GridScrollNew::UpdatePosition() {
  if (CanMeasure(*this)) StartRoutine(Measure());
}

Routine GridScrollNew::Measure() {
  layoutGroup->SetEnabled(true);
  co_await CarouselScroll::WaitForFrame(2);
  Rect view = viewPortRect->WorldRect();
  _scrollPositionX = view.x + kFrontInset;
  ScrollElements::Measure(_arrayScrollElements, view.x);
  layoutGroup->SetEnabled(false);
  _isFullyInitalized = true;
  elementToMove = FindCloseItem();
  _isMovingToTargent = true;
}

void GridScrollNew::MoveTo(const Ref<ScrollElement>& element) {
  elementToMove = element;
  _move.Kill();
}

void GridScrollNew::OnUpdate() {
  if (!_isFullyInitalized) return;
  if (elementToMove && _isMovingToTargent && !_move.IsActive()) {
    float way = _scrollPositionX - elementToMove->LeftEdge();
    _move = Tween::MoveX(_scrollContent, _scrollContent->Position().x + way, 0.6f).SetEase(Ease::OutSine);
    _move.OnComplete(this, [this] { _isMovingToTargent = false; });
  }
  ScrollElements::Wrap(_arrayScrollElements, kWrapTolerance);
}

void GridScrollNew::OnBeginDrag(PointerEvent& event) {
  if (_currentDragPointer.IsHeld()) return;
  _currentDragPointer.Take(event.fingerId);
  _isMovingToTargent = false;
  _move.Kill();
  _startPosition = _endPosition = event.worldPosition;
  _contentStartPosition = _scrollContent->Position();
}

void GridScrollNew::OnDrag(PointerEvent& event) {
  if (!_currentDragPointer.IsBy(event.fingerId)) return;
  _endPosition = event.worldPosition;
  _scrollContent->SetPosition(_contentStartPosition + Vec3(_endPosition.x - _startPosition.x, 0, 0));
}

void GridScrollNew::OnEndDrag(PointerEvent& event) {
  if (!_currentDragPointer.IsBy(event.fingerId) && _isMovingToTargent) return;
  if (std::abs(_startPosition.x - _endPosition.x) > dragTrashold) {
    Log::Info("drag");
    elementToMove = GetNextElement();
  } else {
    elementToMove = FindCloseItem();
  }
  _currentDragPointer.LetGo();
  _isMovingToTargent = true;
}

}  // namespace lumo
