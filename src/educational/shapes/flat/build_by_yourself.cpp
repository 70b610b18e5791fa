#include "educational/shapes/flat/build_by_yourself.h"

#include "framework/ui/audio/speech.h"

namespace lumo::Educational::Shapes::Flat {

REGISTER_TYPE(Game_BuildByYourself)
REGISTER_TYPE(DraggableShapesScroller)
REGISTER_TYPE(ItemDraggableShapeHolder)
REGISTER_TYPE(ScrollerButton)
REGISTER_TYPE(Panel)
REGISTER_TYPE(Resident)

// ---- the rules

void Game_BuildByYourself::Activate(const StartData&) {
  PlayerTapEvent.Set(this, [this] {
    if (_canPlaySound && !Sounds::IsPlaying(_additionalVoice)) _asking = StartRoutine(PlayQuestionSequence());
  });
  for (auto& holder : _draggableShapesScroller->DraggableShapesHolderList)
    Offer(holder, holder->_itemShapeDraggable, RandomToyColor());
  _draggableShapesScroller->ShowWindow();
  StartRoutine(StartSequence());
}

Routine Game_BuildByYourself::StartSequence() {
  const BuildByYourselfTD& td = _tweaker;
  co_await Seconds(td.GSStartDelay);
  Sounds::Play(td.PanelSpawnSound);
  Tween::Scale(_panel, 1, td.PanelSpawnTime).SetEase(td.PanelSpawnEase);
  co_await Seconds(td.DelayAfterPanelSpawn);
  Sounds::Play(td.ScrollerSpawnSound);
  Tween::Scale(_draggableShapesScroller, 1, td.ScrollerSpawnTime).SetEase(td.ScrollerSpawnEase);
  co_await Seconds(td.DelayAfterScrollerSpawn);
  co_await Introduce();
  Sounds::Play(_additionalVoice);
  co_await Seconds(1.1f);
  for (auto& holder : _draggableShapesScroller->DraggableShapesHolderList)
    holder->_itemShapeDraggable->EnableCollider(true);
  SetRoundOpen(true);
  _canPlaySound = true;
}

Routine Game_BuildByYourself::Introduce() {
  co_await Sounds::Say(gameIntroductionAudio());
  co_await Seconds(0.3f);
}

Routine Game_BuildByYourself::PlayQuestionSequence() {
  _canPlaySound = false;
  co_await Introduce();
  co_await Sounds::Say(_additionalVoice);
  _canPlaySound = true;
}

void Game_BuildByYourself::EndQuestion() {
  if (!_asking.IsRunning()) return;
  _asking.Stop();
  Speech::CutQuestion();
  _canPlaySound = true;
}

void Game_BuildByYourself::Offer(const Holder& holder, const Shape& shape, Color color) {
  holder->_itemShapeDraggable = shape;
  shape->SetData({}, Painted(*_shapeObjectHelper->GetShape(holder->_shapeID), color, Color::White));
  shape->ResizeCollider();
  shape->SetHome({});
  shape->DragStartEvent.Set(this, &Game_BuildByYourself::OnDragStart);
  shape->DragEndEvent.Set(this, [this, holder](Shape dropped) { OnDragEnd(dropped, holder); });
}

void Game_BuildByYourself::OnDragStart(Shape shape) {
  _held.push_back(shape);
  if (_helper) _helper->DisableHelper();
  shape->SetDraggingSort(_draggingSortOrder);
  _draggingSortOrder += 2;
  shape->transform->SetParent(transform);
  SettleResidents();
  Sounds::Loop(_tweaker.DragSound);
}

void Game_BuildByYourself::OnDragEnd(const Shape& shape, const Holder& holder) {
  StartHelper();
  std::erase(_held, shape);
  if (_held.empty()) Sounds::Stop(_tweaker.DragSound);
  if (_panel->Holds(*shape)) return PutDown(shape, holder);
  if (shape->IsCorrectlyPlaced) return ThrowAway(shape);
  shape->transform->SetParent(holder->transform);
  shape->GoHome(_tweaker.ShapeReturningTime, _tweaker.ShapeReturningTime);
  Mistake();
}

void Game_BuildByYourself::PutDown(const Shape& shape, const Holder& holder) {
  ForgetMistakes();
  EndQuestion();
  if (!shape->IsCorrectlyPlaced) {
    Shape copy = Copy(shape, holder->transform);
    Offer(holder, copy, RandomToyColor());
    copy->Spawn(true, 0.3f, Ease::InOutSine);
    Sounds::Play("fx_page11");
    holder->DraggableShapeSpawnedEvent(copy);
    shape->SetPosition(shape->Position() + Vec3(shape->OffsetVector));
  }
  shape->IsCorrectlyPlaced = true;
  shape->DragFinishedEvent();
  shape->SetRestingSort(_restingSortOrder);
  _restingSortOrder += 2;
  shape->transform->SetParent(_panel->ShapesTransformParentGO);
  SayKind(shape);
  SettleResidents();
}

// ---- who lives in the picture

static bool StandsOn(const ItemShapeDraggable& upper, const ItemShapeDraggable& lower, float shift = 1.3f) {
  constexpr float kGap = 0.9f, kOverlap = 1.4f;  // small hands build crookedly, and wheels come halfway up
  Rect above = upper.Get<Collider>()->WorldBounds(), below = lower.Get<Collider>()->WorldBounds();
  const float gap = above.Min().y - below.Max().y;
  return -kOverlap < gap && gap < kGap && std::abs(above.Center().x - below.Center().x) < shift;
}

// A block on two wheels is a car, one with a roof a house, a ball on a slim one a tree, and a ball in the sky the sun.
Ref<Resident> Game_BuildByYourself::ResidentFor(const Shape& shape, const std::vector<Shape>& built) const {
  constexpr float kToItsEnd = 1.8f;  // two wheels have no room nearer to the middle
  auto isBlock = [](const Shape& each) { return each->Kind() == "square" || each->Kind() == "rectangle"; };
  auto isRoofOfIt = [&](const Shape& each) { return each->Kind() == "triangle" && StandsOn(*each, *shape); };
  auto carriesIt = [&](const Shape& each) { return isBlock(each) && StandsOn(*shape, *each); };
  auto isWheelOfIt = [&](const Shape& each) { return each->Kind() == "circle" && StandsOn(*shape, *each, kToItsEnd); };
  if (isBlock(shape) && std::ranges::count_if(built, isWheelOfIt) >= 2) return _driver;
  if (isBlock(shape) && std::ranges::any_of(built, isRoofOfIt)) return Random::Element(_houseResidents);
  if (shape->Kind() != "circle") return nullptr;
  if (auto block = std::ranges::find_if(built, carriesIt); block != built.end()) {
    Vec2 size = (*block)->GetSpriteSize();
    return size.y > size.x * 1.5f ? _treeResident : nullptr;
  }
  return shape->Position().y > _panel->Position().y + 1 ? _sunFace : nullptr;
}

void Game_BuildByYourself::SettleResidents() {
  auto built = _panel->ShapesTransformParentGO->GetAllInChildren<ItemShapeDraggable>();
  for (auto& shape : built) {
    Ref<Resident> guest = ResidentFor(shape, built), here = shape->GetInChildren<Resident>();
    if (here && !guest) Destroy(Ref<SceneObject>(here->object));
    if (here || !guest) continue;
    Ref<Resident> resident = Copy(guest, shape->transform);
    resident->transform->SetLocalPosition(Vec3());
    resident->SetActive(true);
    Tween::Scale(resident, 1, 0.5f).SetFrom(0.01f).SetEase(Ease::OutBack).SetDelay(0.3f);
    Sounds::Play(resident->_hello);
    Sounds::Play(resident->_homeName);
    shape->PlayParticle();
  }
}

// ---- what leaves it

void Game_BuildByYourself::SayKind(const Shape& shape) {
  if (!_held.empty() || !_canPlaySound || Sounds::IsPlaying(_lastName)) return;
  Sounds::Play(_lastName = SpokenName(shape->Kind()));
}

void Game_BuildByYourself::ThrowAway(const Shape& shape) {
  constexpr float kGround = -5.7f;
  const BuildByYourselfTD& td = _tweaker;
  Sounds::Play(td.ShapeFallSound);
  shape->EnableCollider(false);
  float angle = Random::Range(td.MinimumShapeRotation, td.MaximumShapeRotation);
  Tween::Rotate(shape, {0, 0, angle}, td.ShapeRotationTime).SetEase(td.ShapeRotationEase);
  Sequence()
      .Append(Tween::MoveY(shape, kGround, td.ShapeFallTime).SetEase(td.ShapeFallEase))
      .AppendCallback(this, [this] { Sounds::Play(_tweaker.ShapeScaleDownSound); })
      .Append(Tween::Scale(shape, 0.0f, td.ShapeScaleDownTime).SetEase(td.ShapeScaleDownEase))
      .SetTarget(shape)
      .OnComplete(this, [shape] { Destroy(Ref<SceneObject>(shape->object)); });
}

std::optional<Move> Game_BuildByYourself::NextMove() const {
  const std::vector<Holder> inSight = _draggableShapesScroller->Window();
  const Holder& holder = Random::Element(inSight);
  return Move{.from = holder->Position(), .to = _panel->Position(), .ease = Ease::InOutExpo};
}

// ---- the strip

const Ref<ItemDraggableShapeHolder>& DraggableShapesScroller::HolderAt(int index) const {
  return DraggableShapesHolderList.at(
      static_cast<size_t>(Utils::Mod(index, static_cast<int>(DraggableShapesHolderList.size()))));
}

std::vector<Ref<ItemDraggableShapeHolder>> DraggableShapesScroller::Window() const {
  std::vector<Ref<ItemDraggableShapeHolder>> window;
  for (int i = 0; i < kWindow; ++i) window.push_back(HolderAt(_currentIndexFirst + i));
  return window;
}

void DraggableShapesScroller::ShowWindow() {
  for (auto& holder : DraggableShapesHolderList) holder->SetActive(Utils::Contains(Window(), holder));
}

void DraggableShapesScroller::Scroll(int direction) {
  constexpr float kTiny = 0.01f;  // not nothing: a shape may come home to it this very moment
  if (std::exchange(_isInScroll, true)) return;
  Sounds::Play("fx_page17");
  int first = _currentIndexFirst, last = first + kWindow - 1;
  int edge = direction > 0 ? first : last;
  Vec3 step{_changePosBy * static_cast<float>(direction), 0, 0};
  const Ref<ItemDraggableShapeHolder>& entering = HolderAt(edge - direction);
  entering->transform->SetLocalPosition(HolderAt(edge)->transform->LocalPosition() - step);
  Tween::Scale(entering, 1, 0.2f).SetFrom(kTiny);
  HolderAt(direction > 0 ? last : first)->SetActive(false);
  _currentIndexFirst -= direction;
  Tween::MoveLocal(_shapesTransform, _shapesTransform->LocalPosition() + step, 0.1f).OnComplete(this, [this] {
    _isInScroll = false;
    ShowWindow();
    ScrollMoveEvent(false);
  });
}

void ScrollerButton::OnPointerClick(PointerEvent&) {
  if (std::exchange(_isScrolling, true)) return;
  _draggableShapesScroller->Scroll(_scollValue);
  CallLater(0.25f, {this, [this] { _isScrolling = false; }});
}

// ---- the panel

bool Panel::Holds(const ItemShapeDraggable& shape) const {
  Rect area = PanelCollider->WorldBounds(), bounds = shape.Get<Collider>()->WorldBounds();
  return area.Contains(bounds.Min()) && area.Contains(bounds.Max());
}

void Panel::OnTrashBinButtonClicked() {
  Sounds::Play("fx_page15");
  const bool isSecond = _intervalBetweenCLicks > 0;
  _intervalBetweenCLicks = isSecond ? 0 : Input::kDoubleTap;
  if (isSecond) Clear();
}

// What is built next has nothing to do with what still shrinks.
void Panel::Clear() {
  constexpr float kShrinks = 0.15f;
  for (auto& shape : ShapesTransformParentGO->GetAllInChildren<ItemShapeDraggable>()) {
    shape->transform->SetParent(transform);
    shape->Hide(false, kShrinks, Ease::InSine);
    CallLater(kShrinks, {this, [shape] { Destroy(Ref<SceneObject>(shape->object)); }});
  }
}

void Panel::OnUpdate() {
  const bool waits = _intervalBetweenCLicks > 0;
  if (waits) _intervalBetweenCLicks -= Time::Delta();
  if (waits && _intervalBetweenCLicks <= 0) Sounds::Play("fx_tx_build_tap_twice");
  _trashBinTextGO->SetActive(_intervalBetweenCLicks > 0);
}

}  // namespace lumo::Educational::Shapes::Flat
