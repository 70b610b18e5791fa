#include "app/sea_lobby/scroll_main_lobby.h"

#include "engine/time/sixtieths.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ScrollMainLobby)
REGISTER_TYPE(SeaDepth)
REGISTER_TYPE(MainScrollAnimation)

// The strip was tuned with steps of this length, sixty a second.
static float Step() { return 0.02f * Sixtieths(); }

void ScrollMainLobby::Init() {
  if (_isInitialized) return;
  CollectElements();
  if (_scrollItemList.empty()) return;
  _isInitialized = true;
  _startElementTR = _scrollItemList.front()->transform;
  _endElementTR = _scrollItemList.back()->transform;
  Measure();
  PlaceContent();
  _prevPosition = _contentTR->Position();
}

void ScrollMainLobby::Measure() {
  UpdateElementPositions();
  _leftLimit = _leftOffset * _itemScaleRelative - ScreenUtils::LeftCutOff() * _safeLeftOffsetScale;
  _rightLimit = _rightOffset + _scrollItemList.back()->WorldSize().x / 2;
  _viewBound = ScreenUtils::GetScreenBounds({.left = true});
}

void ScrollMainLobby::FitScreen() {
  if (!_isInitialized) return;
  auto fromMiddle = [this](auto& element) { return std::abs(element->centerPosition().x - _viewBound.center.x); };
  const Ref<LobbyIconScrollElement> middle = *std::ranges::min_element(_scrollItemList, {}, fromMiddle);
  const float before = middle->centerPosition().x;
  Measure();
  _contentTR->SetPosition(_contentTR->Position() + Vec3{before - middle->centerPosition().x, 0});
  _contentTR->SetPosition(_contentTR->Position() + Vec3(CalculateOffset({})));
  _prevPosition = _contentTR->Position();
  _velocity = {};
}

void ScrollMainLobby::CollectElements() {
  _scrollItemList.clear();
  for (auto& child : _scrollContentTR->Children()) {
    Ref<LobbyIconScrollElement> element = child->Get<LobbyIconScrollElement>();
    _scrollItemList.push_back(element);
    for (auto& icon : child->GetAllInChildren<LobbyIcon>(true)) {
      icon->SetScrollElement(element);
      if (icon->ModuleIdentifier() == _targetModule) _targetModuleItem = element;
    }
  }
}

void ScrollMainLobby::PlaceContent() {
  if (IsLastContentPosition) return _contentTR->SetPosition(Vec3(LastContentPosition));
  if (_scrollItemList.empty()) return;
  auto& target = _targetModuleItem ? _targetModuleItem : _scrollItemList.front();
  float left = _viewBound.center.x - _viewBound.extents.x + _leftPositionOffset;
  Vec3 now = _contentTR->Position();
  _contentTR->SetPosition(Vec3(left - target->MinX() + now.x, now.y));
  LastContentPosition = _contentTR->Position();
}

void ScrollMainLobby::UpdateElementPositions() {
  if (_scrollItemList.empty()) return;
  for (auto& element : _scrollItemList) element->SetScaleRelative(_itemScaleRelative);
  Ref<LobbyIconScrollElement> previous;
  for (auto& element : _scrollItemList) {
    if (!element->IsActive()) continue;
    if (previous) {
      Vec3 place = element->position();
      place.x = previous->MaxX() + _itemSpacing + element->WorldSize().x / 2;
      element->SetPosition(place);
    }
    previous = element;
  }
  _scrollContentTR->SetLocalPosition(Vec3(_scrollContentTR->LocalPosition().x, _contentYOffset));
}

void ScrollMainLobby::SetScrollParameters(float itemScaleRelative, float itemSpacing, float contentYOffset) {
  _itemScaleRelative = itemScaleRelative;
  _itemSpacing = itemSpacing;
  _contentYOffset = contentYOffset;
}

Vec3 ScrollMainLobby::GetActiveElementPositionFromLast(int index) const {
  for (auto element = _scrollItemList.rbegin(); element != _scrollItemList.rend(); ++element)
    if ((*element)->IsActive() && --index == 0) return (*element)->position();
  Log::Warning("index is out of range");
  return {};
}

Vec2 ScrollMainLobby::CalculateOffset(Vec2 delta) const {
  if (!_startElementTR || !_endElementTR) return {};
  float viewLeft = _viewBound.center.x - _viewBound.extents.x, viewRight = _viewBound.center.x + _viewBound.extents.x;
  float left = GetFirstPosition().x + _leftLimit + delta.x;
  if (left > viewLeft) return {viewLeft - left, 0};
  float right = GetLastPosition().x + _rightLimit + delta.x;
  if (right < viewRight) return {viewRight - right, 0};
  return {};
}

float ScrollMainLobby::RubberDelta(float overStretching, float viewSize) {
  float stretched = (1 - 1 / (std::abs(overStretching) * 0.55f / viewSize + 1)) * viewSize;
  return overStretching < 0 ? -stretched : stretched;
}

void ScrollMainLobby::SetPosition(Vec2 position) {
  Vec3 now = _contentTR->Position();
  if (position.x != now.x) _contentTR->SetPosition(Vec3(position.x, now.y));
}

void ScrollMainLobby::OnBeginDrag(PointerEvent& event) {
  if (_currentDragPointer.IsHeldFast()) return;
  _startLocalCursor = Camera::Main()->ScreenToWorld(event.position - event.delta);  // a flick may have no other move
  _contentStartPosition = _contentTR->Position();
  _currentDragPointer.Take(event.fingerId);
}

void ScrollMainLobby::OnDrag(PointerEvent& event) {
  if (!_currentDragPointer.IsBy(event.fingerId)) return;
  Vec2 finger = Camera::Main()->ScreenToWorld(event.position);
  Vec2 target = finger - _startLocalCursor + _contentStartPosition;
  Vec2 offset = CalculateOffset(target - Vec2(_contentTR->Position()));
  target.x += offset.x;
  if (offset.x != 0) target.x -= RubberDelta(offset.x, 2 * _viewBound.extents.x);
  SetPosition(target);
}

void ScrollMainLobby::OnEndDrag(PointerEvent& event) {
  if (_currentDragPointer.IsBy(event.fingerId)) _currentDragPointer.LetGo();
}

void ScrollMainLobby::OnUpdate() {
  if (!_isInitialized) return;
  float offset = CalculateOffset({}).x;
  Vec2 now = _contentTR->Position();
  if (Step() <= 0) return;
  if (_currentDragPointer.IsHeld()) {
    Vec2 measured = (now - _prevPosition) / Step();
    _velocity += (measured - _velocity) * Clamp01(Step() * 10);
  } else if (Assert(offset) || Assert(_velocity.x)) {
    Glide(offset);
  }
  _prevPosition = _contentTR->Position();
}

void ScrollMainLobby::Glide(float offset) {
  constexpr float slowest = 0.2f;
  Vec2 place = _contentTR->Position();
  if (offset != 0) {
    place.x = SmoothDamp(place.x, place.x + offset, _velocity.x, _elasticity, Step());
  } else {
    _velocity.x *= std::pow(_decelerationRate, Step());
    if (std::abs(_velocity.x) < slowest) _velocity.x = 0;
    place.x += _velocity.x * Step();
  }
  if (Assert(_velocity.x)) SetPosition(place);
}

void ScrollMainLobby::OnDisable() {
  StopRoutines();
  _currentDragPointer.LetGo();
}

void ScrollMainLobby::OnDestroy() {
  if (!_isInitialized) return;
  IsLastContentPosition = true;
  LastContentPosition = _contentTR->Position();
}

void SeaDepth::OnLateUpdate() {
  Vec3 place = transform->LocalPosition();
  float way = _scrollMainLobby->content()->Position().x * _share;
  place.x = _startX + (_repeat > 0 ? Repeat(way, _repeat) : way);
  transform->SetLocalPosition(place);
}

void MainScrollAnimation::DoAnimation() {
  if (!Enabled()) return Log::Warning("Cannon Start Main Scroll Animation, It's Component is not enabled");
  ManagerSounds::PlayEffect("fx_cartoon_ascend");
  StartRoutine(Sweep());
}

Routine MainScrollAnimation::Sweep() {
  constexpr int secondToLast = 2;
  Ref<Transform> content = _scrollMainLobby->content();
  float way = _scrollMainLobby->GetActiveElementPositionFromLast(secondToLast).x;
  _scrollMainLobby->SetEnabled(false);
  Vec3 home = content->Position();
  content->SetPosition(home - Vec3(way, 0));
  co_await Seconds(_startDelay);
  Tween back = Tween::MoveX(content, home.x, _duration).OnComplete(this, &MainScrollAnimation::EndSweep);
  if (_animationCurve) back.SetEase(_animationCurve->animationCurve);
}

void MainScrollAnimation::EndSweep() {
  _scrollMainLobby->SetEnabled(true);
  CallBack_OnAnimationEnds.Raise();
}

// A sweep that is cut short leaves a strip that can be dragged.
void MainScrollAnimation::OnDisable() {
  StopRoutines();
  if (!_scrollMainLobby) return;
  Tween::KillTarget(_scrollMainLobby->content());
  _scrollMainLobby->SetEnabled(true);
}

}  // namespace lumo
