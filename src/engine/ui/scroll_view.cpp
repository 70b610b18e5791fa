#include "engine/ui/scroll_view.h"

#include "engine/core/log.h"
#include "engine/draw/camera.h"
#include "engine/time/time.h"

namespace lumo {

REGISTER_TYPE(ScrollView)

void ScrollView::OnWake() {
  if (viewport || RectOf(*this)) return;
  Log::Error("the scroll view \"" + object->name + "\" has no rect");
  clips = false;
  SetEnabled(false);
}

RectTransform& ScrollView::View() const { return viewport ? *viewport : dynamic_cast<RectTransform&>(*transform); }

Vec2 ScrollView::ContentPlace() const { return content->LocalPosition(); }

// All places are those of the content's pivot, seen by the content's parent.
ScrollView::Range ScrollView::Allowed() const {
  const RectTransform& view = View();
  Ref<Transform> parent = content->Parent();
  Vec2 viewMin = view.LocalRect().Min(), viewMax = view.LocalRect().Max();
  if (parent != &view) {
    viewMin = parent->ToLocal(view.ToWorld(viewMin));
    viewMax = parent->ToLocal(view.ToWorld(viewMax));
  }
  Rect rect = content->LocalRect();
  Vec2 scale = content->LocalScale();
  Vec2 atStart = viewMin - rect.Min() * scale, atEnd = viewMax - rect.Max() * scale;
  // Content that doesn't fill the view rests where its pivot says.
  Vec2 rest = atStart + (atEnd - atStart) * content->Pivot();
  if (atEnd.x > atStart.x) atStart.x = atEnd.x = rest.x;
  if (atEnd.y > atStart.y) atStart.y = atEnd.y = rest.y;
  return {atEnd, atStart};
}

Vec2 ScrollView::Overshoot() const {
  if (endless) return {};
  Range allowed = Allowed();
  Vec2 place = ContentPlace();
  return {place.x - std::clamp(place.x, allowed.min.x, allowed.max.x),
          place.y - std::clamp(place.y, allowed.min.y, allowed.max.y)};
}

void ScrollView::PlaceContent(Vec2 place) {
  Vec2 now = ContentPlace();
  Vec2 wanted{horizontal ? place.x : now.x, vertical ? place.y : now.y};
  if (wanted != now) content->SetLocalPosition(wanted);
}

static float ShareOf(float place, float start, float end) {
  return start == end ? 0 : Clamp01((place - start) / (end - start));
}

Vec2 ScrollView::NormalizedPosition() const {
  Range allowed = Allowed();
  Vec2 place = ContentPlace();
  return {ShareOf(place.x, allowed.max.x, allowed.min.x), ShareOf(place.y, allowed.max.y, allowed.min.y)};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  Range allowed = Allowed();
  PlaceContent(allowed.max + (allowed.min - allowed.max) * position);
}

void ScrollView::OnDisable() {
  finger_.LetGo();
  velocity = {};
}

void ScrollView::OnDragReady(PointerEvent&) { velocity = {}; }

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (finger_.IsHeldFast() || !content) return;
  finger_.Take(event.fingerId);
  // The move that begins it counts: a flick may have no other.
  dragStart_ = content->Parent()->ToLocal(Camera::Main()->ScreenToWorld(event.position - event.delta));
  contentStart_ = lastPlace_ = ContentPlace();
}

// The further beyond the edge, the less it follows the finger.
static float Rubber(float overshoot, float viewLength) {
  if (overshoot == 0 || viewLength <= 0) return 0;
  float shown = (1 - 1 / (std::abs(overshoot) * 0.55f / viewLength + 1)) * viewLength;
  return std::copysign(shown, overshoot);
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!finger_.IsBy(event.fingerId) || !content) return;
  PlaceContent(contentStart_ + content->Parent()->ToLocal(event.worldPosition) - dragStart_);
  Vec2 over = Overshoot();
  if (over == Vec2{}) return;
  Vec2 size = View().Size();
  Vec2 shown = elasticity > 0 ? Vec2{Rubber(over.x, size.x), Rubber(over.y, size.y)} : Vec2{};
  PlaceContent(ContentPlace() - over + shown);
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  if (finger_.IsBy(event.fingerId)) finger_.LetGo();
}

// One frame of one axis that no finger holds.
float ScrollView::GlideAxis(float place, float overshoot, float& speed, float seconds) const {
  constexpr float kSlowest = 0.05f;
  if (overshoot != 0 && elasticity > 0) {
    float target = place - overshoot;
    float next = SmoothDamp(place, target, speed, elasticity, seconds);
    if (std::abs(next - target) > 0.001f || std::abs(speed) > kSlowest) return next;
    speed = 0;
    return target;
  }
  speed = inertia ? speed * std::pow(slowDown, seconds) : 0;
  if (std::abs(speed) < kSlowest) speed = 0;
  return place - overshoot + speed * seconds;
}

void ScrollView::Glide(float seconds) {
  if (!content || seconds <= 0) return;
  Vec2 place = ContentPlace();
  if (IsDragged()) {
    velocity = Lerp(velocity, (place - lastPlace_) / seconds, seconds * 10);
  } else {
    Vec2 over = Overshoot();
    if (horizontal) place.x = GlideAxis(place.x, over.x, velocity.x, seconds);
    if (vertical) place.y = GlideAxis(place.y, over.y, velocity.y, seconds);
    PlaceContent(place);
  }
  lastPlace_ = place;
  if (place == toldPlace_) return;
  toldPlace_ = place;
  if (onScrolled) onScrolled.Raise(NormalizedPosition());
}

}  // namespace lumo
