#include "toolkit/catalogue/carousel_scroll.h"

namespace lumo {

REGISTER_TYPE(ScrollElement)
REGISTER_TYPE(CarouselScroll)
REGISTER_TYPE(CenterSnapBehaviour)
REGISTER_TYPE(InnerLobbyPaginator)
REGISTER_TYPE(ScrollPaginator)
REGISTER_TYPE(VelocityDampingCalculations)

void ScrollElement::Init() {
  if (!_elementRT) _elementRT = RectOf(*this);
}

void ScrollElement::UpdatePositions() {
  Init();
  _screenSize = _elementRT->SizeDelta();
  _worldSize = _elementRT->WorldRect().Size();
  _panelLeftSize = _spaceDividerRT ? _spaceDividerRT->WorldRect().Size() : Vec2();
  _defaultPosition = position();
}

Vec3 ScrollElement::position() const { return _elementRT->Position() + Vec3(_panelLeftSize.x / 2, 0, 0); }
void ScrollElement::SetPosition(Vec3 world) { _elementRT->SetPosition(world - Vec3(_panelLeftSize.x / 2, 0, 0)); }

ScrollElements::List ScrollElements::Collect(const Ref<RectTransform>& content) {
  List elements = content->GetAllInChildren<ScrollElement>();
  for (auto& element : elements) element->Init();
  return elements;
}

float ScrollElements::Distance(const List& elements, size_t startIndex) {
  float distance = 0;
  for (size_t i = 1; i < elements.size(); ++i) distance += elements[(startIndex + i) % elements.size()]->WorldSize().x;
  return distance;
}

void ScrollElements::Measure(const List& elements, float viewLeft) {
  for (auto& element : elements) element->UpdatePositions();
  for (size_t i = 0; i < elements.size(); ++i) {
    float half = elements[i]->WorldSize().x / 2;
    elements[i]->LeftSpawnPosition = viewLeft - half;
    elements[i]->RightSpawnPosition = viewLeft + Distance(elements, i) + half;
  }
}

void ScrollElements::Wrap(const List& elements, float tolerance) {
  for (auto& element : elements) {
    Vec3 at = element->position();
    float left = element->LeftSpawnPosition, right = element->RightSpawnPosition;
    if (at.x > right - tolerance) {
      element->SetPosition({at.x - right + left, at.y, 0});
    } else if (at.x < left - tolerance) {
      element->SetPosition({right - (left - at.x), at.y, 0});
    }
  }
}

static Ref<ScrollElement> Neighbour(const ScrollElements::List& elements, const Ref<ScrollElement>& from, int step) {
  if (elements.empty()) return nullptr;
  auto found = std::ranges::find(elements, from);
  int index = found == elements.end() ? -1 : static_cast<int>(found - elements.begin());
  return elements.at(static_cast<size_t>(Utils::Mod(index + step, static_cast<int>(elements.size()))));
}

Ref<ScrollElement> ScrollElements::Next(const List& elements, const Ref<ScrollElement>& from) {
  return Neighbour(elements, from, 1);
}
Ref<ScrollElement> ScrollElements::Previous(const List& elements, const Ref<ScrollElement>& from) {
  return Neighbour(elements, from, -1);
}

void CarouselScroll::Init() {
  if (_isInitialized) return;
  _scrollRect = Get<ScrollRectFast>();
  _scrollElementList = ScrollElements::Collect(_carouselScrollContentRT);
  _elementToMove = _currentTargetElement = _scrollElementList.at(0);
  for (auto& extension : _arrayScrollExtensions) extension->Initialize(this);
  _isInitialized = true;
}

void CarouselScroll::Show() {
  SetActive(true);
  RecalculateLayout();
}

void CarouselScroll::Hide() {
  SetActive(false);
  if (_scrollRect) _scrollRect->StopMovement();
}

void CarouselScroll::ForceRecalculateLayout() {
  StopRoutines();
  _layoutState = LayoutState::NONE;
  RecalculateLayout();
}

void CarouselScroll::OnAppPause(bool paused) {
  if (!paused && RecalculationLayoutOnEnable) ForceRecalculateLayout();
}

void CarouselScroll::RecalculateLayout() {
  if (!object->IsActiveInHierarchy()) return Log::Error("\"" + Name() + "\" must be enabled to measure its layout");
  if (_layoutState == LayoutState::UPDATED) return _scrollLayoutUpdateEvent(this);
  if (_layoutState == LayoutState::UPDATING || !_isInitialized) return;
  _layoutState = LayoutState::UPDATING;
  _scrollRect->StopMovement();
  StartRoutine(Measure());
}

Routine CarouselScroll::WaitForFrame(int count) {
  for (int i = 0; i < count; ++i) co_await EndOfFrame();
}

Routine CarouselScroll::Measure() {
  co_await WaitForFrame(2);
  SetMainLayoutSystemActive(true);
  co_await WaitForFrame(1);
  RebuildLayout(_carouselScrollContentRT);
  co_await WaitForFrame(3);
  SetMainLayoutSystemActive(false);
  _viewPortRect = _carouselViewportRT->WorldRect();
  ScrollElements::Measure(_scrollElementList, _viewPortRect.x);
  // A lone element has no others to fill the view while it goes round.
  if (_scrollElementList.size() == 1) _scrollElementList[0]->RightSpawnPosition += _viewPortRect.width;
  _layoutState = LayoutState::UPDATED;
  for (auto& extension : _arrayScrollExtensions) extension->OnFinishScrollUpdate(this);
  _scrollLayoutUpdateEvent(this);
}

void CarouselScroll::SetMainLayoutSystemActive(bool active) {
  if (_layoutGroup) _layoutGroup->SetEnabled(active);
}

void CarouselScroll::AddLayoutStateUpdateEvent(LayoutCallback callback, bool immediate) {
  _scrollLayoutUpdateEvent = std::move(callback);
  if (immediate && _layoutState == LayoutState::UPDATED) _scrollLayoutUpdateEvent(this);
}

void CarouselScroll::OnUpdate() {
  constexpr float fast = 5;
  if (_layoutState != LayoutState::UPDATED || !_isInitialized) return;
  for (auto& extension : _arrayScrollExtensions) extension->UpdateScroll(this);
  if (std::abs(_scrollRect->velocity.x) > fast) SetElementInFront(FindNextSnapElement());
  ScrollElements::Wrap(_scrollElementList);
}

void CarouselScroll::SetElementInFront(const Ref<ScrollElement>& element) {
  _elementToMove = element;
  if (!element || element == _currentTargetElement) return;
  for (auto& extension : _arrayScrollExtensions) extension->OnScrollChange(_elementToMove);
  _currentTargetElement = _elementToMove;
}

float CarouselScroll::WayTo(const ScrollElement& element) const {
  bool centered = element.CanCenterElement() || element.WorldSize().x < _viewPortRect.width;
  return centered ? element.position().x - _viewPortRect.Center().x : element.LeftEdge() - _viewPortRect.x;
}

void CarouselScroll::MoveTo(const Ref<ScrollElement>& element) {
  _elementToMove = _currentTargetElement = element;
  if (_layoutState != LayoutState::UPDATED) {
    std::string name = element ? element->Name() : "";
    return Log::Warning("Unable To Perform MoveTo " + name +
                        ", Layout is Still Updating. Add Listener To LayoutStateUpdateEvent");
  }
  _scrollRect->SetEnabled(false);  // lets go of a finger and stops
  if (element) {
    Tween::KillTarget(_carouselScrollContentRT);  // a snap would lead it away again
    Vec3 at = _carouselScrollContentRT->Position();
    _carouselScrollContentRT->SetPosition(at - Vec3(WayTo(*element), 0, 0));
  }
  _scrollRect->SetEnabled(true);
  if (!element) return;
  for (auto& extension : _arrayScrollExtensions) extension->OnScrollChange(element);
}

void CarouselScroll::ForgetElements() {
  for (auto& element : std::exchange(_scrollElementList, {})) Destroy(Ref<Component>(element));
}

void CarouselScroll::Clear() {
  for (auto& element : _scrollElementList) Destroy(Ref<SceneObject>(element->object));
  _scrollElementList.clear();
  for (auto& extension : _arrayScrollExtensions) extension->Clear();
}

void CenterSnapBehaviour::Initialize(const Ref<CarouselScroll>& carousel) {
  _scrollChangeListenerList.clear();
  _carouselScroll = carousel;
  _autoScrollTarget = Elements().at(0);
  _startScrollX = ContentX();
}

void CenterSnapBehaviour::OnEnable() {
  if (_carouselScroll) _defaultScrollPosition = _carouselScroll->Content()->LocalPosition();
}

void CenterSnapBehaviour::OnDisable() {
  _finger = -1;
  if (!_carouselScroll || !_carouselScroll->Content() || Elements().empty()) return;
  Tween::KillTarget(_carouselScroll->Content());
  _carouselScroll->Content()->SetLocalPosition(_defaultScrollPosition);
  _autoScrollTarget = Elements().at(0);
  _isMovingToTarget = true;
}

void CenterSnapBehaviour::OnBeginDrag(PointerEvent& event) {
  if (!_carouselScroll) return Log::Error("Scroll Content is null, You should initialize CenterSnapBehaviour first");
  if (_finger != event.fingerId && Grip::HoldsFast(_finger)) return;
  _finger = event.fingerId;
  Tween::KillTarget(_carouselScroll->Content());
  // The finger's way before the strip moved counts, too: children swipe short and quickly.
  const Ref<Camera> camera = Camera::Main();
  const float unseen =
      camera->ScreenToWorld(event.position - event.delta).x - camera->ScreenToWorld(event.pressPosition).x;
  _startScrollX = ContentX() - unseen;
  _isMovingToTarget = true;
}

void CenterSnapBehaviour::OnEndDrag(PointerEvent& event) {
  if (event.fingerId != _finger) return;
  _finger = -1;
  SnapClosestElement();
}

void CenterSnapBehaviour::UpdateScroll(const Ref<CarouselScroll>&) {
  if (!_isMovingToTarget) _autoScrollTarget = FindCloseItem();
}

void CenterSnapBehaviour::OnFinishScrollUpdate(const Ref<CarouselScroll>&) {
  _startScrollX = ContentX();
  SnapClosestElement();
}

Ref<ScrollElement> CenterSnapBehaviour::FindCloseItem(bool left) const {
  return ScrollElements::Nearest(Elements(), 0, left ? &ScrollElement::RightEdge : &ScrollElement::LeftEdge);
}

void CenterSnapBehaviour::SnapClosestElement() {
  if (!EnableSnapping || !_carouselScroll || !_autoScrollTarget) return;
  float dragged = ContentX() - _startScrollX;
  if (std::abs(dragged) > _dragMaxDelta) _autoScrollTarget = FindCloseItem(dragged >= 0);
  _carouselScroll->ScrollRect()->StopMovement();
  float way = _scrollPositionX - _autoScrollTarget->position().x;
  _isMovingToTarget = true;
  Tween::MoveX(_carouselScroll->Content(), ContentX() + way + ScreenUtils::LeftCutOff() / 2,
               0.1842f + 0.01579f * std::abs(way))
      .SetEase(Ease::OutQuad)
      .OnEndedOrKilled(this, [this] { _isMovingToTarget = false; });
  for (auto& listener : std::vector(_scrollChangeListenerList))
    if (listener) listener->OnScrollChange(_autoScrollTarget->PaginationID);
  _carouselScroll->SetElementInFront(_autoScrollTarget);  // a slow drag told nobody
}

void CenterSnapBehaviour::Clear() {
  if (_carouselScroll) _carouselScroll->ForgetElements();
}

void CenterSnapBehaviour::AddScrollChangeListener(IScrollChangeListener* listener) {
  Ref<IScrollChangeListener> added = listener;
  if (!Utils::Contains(_scrollChangeListenerList, added)) _scrollChangeListenerList.push_back(added);
}

void CenterSnapBehaviour::RemoveScrollChangeListener(IScrollChangeListener* listener) {
  std::erase(_scrollChangeListenerList, Ref<IScrollChangeListener>(listener));
}

void PageDots::Create(const Ref<Image>& dot, int count, const Ref<Transform>& parent) {
  _paginationCircleList.clear();
  for (int i = 0; i < count; ++i) _paginationCircleList.push_back(Copy(dot, parent));
  Select(0);
}

void PageDots::Select(int index) {
  for (size_t i = 0; i < _paginationCircleList.size(); ++i)
    _paginationCircleList[i]->sprite = static_cast<int>(i) == index ? _selected : _deselected;
}

void PageDots::Destroy() {
  for (auto& dot : _paginationCircleList) lumo::Destroy(Ref<SceneObject>(dot->object));
  _paginationCircleList.clear();
}

void InnerLobbyPaginator::Initialize(const Ref<CarouselScroll>&) {
  if (!isInitialized) Utils::DestroyChildren(paginatorParent);
}

void InnerLobbyPaginator::OnFinishScrollUpdate(const Ref<CarouselScroll>& carousel) {
  if (isInitialized) return;
  isInitialized = true;
  _dots.Create(_dotTemplate, static_cast<int>(carousel->Elements().size()), paginatorParent);
}

void ScrollPaginator::Initialize(int pageCount, const Ref<Transform>& parent) {
  _dots.Create(_dotTemplate, pageCount, parent ? parent : Ref<Transform>(transform));
}

void VelocityDampingCalculations::RunTest() {
  float slowDown = std::log(_scrollRect->slowDown), speed = std::abs(_initialVelocity);
  float duration = std::log(1 / speed) / slowDown;
  float distance = std::copysign((1 - speed) / slowDown, _initialVelocity);
  _expectedDurationLbl->text = "Expected Duration: " + std::to_string(duration);
  _expectedDistanceLbl->text = "Expected Distance: " + std::to_string(distance);
  _scrollRect->SetNormalizedPosition({_scrollRect->NormalizedPosition().x, _initialVelocity > 0 ? 1.0f : 0.0f});
  _scrollRect->velocity = {0, _initialVelocity};
  _startPos = _scrollRect->content->AnchoredPosition().y;
  _timeCounter = 0;
}

Routine VelocityDampingCalculations::Watch() {
  for (;;) {
    co_await EndOfFrame();
    if (std::abs(_scrollRect->velocity.y) < 1) continue;
    _timeCounter += Time::Delta();
    _actualDurationLbl->text = "Actual Duration: " + std::to_string(_timeCounter);
    _actualDistanceLbl->text =
        "Actual Distance: " + std::to_string(_scrollRect->content->AnchoredPosition().y - _startPos);
  }
}

}  // namespace lumo
