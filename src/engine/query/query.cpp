#include "engine/particles/particles.h"
#include "engine/query/collider.h"

namespace lumo {
namespace {

struct Found {
  Collider* collider;
  const Renderer* picture;  // where the collider counts in the drawing order
};

// Effects fly in front of the thing that they belong to: they tell nothing of its place.
const Renderer* PictureOn(const Transform& place) {
  for (auto& renderer : place.object->GetAll<Renderer>())
    if (!renderer.As<ParticleSystem>()) return renderer.Get();
  return nullptr;
}

void FindFrontmostBelow(const Transform& parent, const Renderer*& front) {
  for (int i = 0; i < parent.ChildCount(); ++i) {
    Ref<Transform> child = parent.Child(i);
    // What lies below another collider is that one's picture.
    if (!child->object->IsActive() || child->Get<Collider>()) continue;
    const Renderer* picture = PictureOn(*child);
    if (picture && picture->Enabled() && (!front || IsDrawnInFront(*picture, *front))) front = picture;
    FindFrontmostBelow(*child, front);
  }
}

bool IsInFront(const Found& a, const Found& b) {
  if (a.picture != b.picture) {
    if (!a.picture || !b.picture) return a.picture != nullptr;
    if (IsDrawnInFront(*a.picture, *b.picture)) return true;
    if (IsDrawnInFront(*b.picture, *a.picture)) return false;
  }
  float depthA = a.collider->Position().z, depthB = b.collider->Position().z;
  if (depthA != depthB) return depthA < depthB;
  return IsLaterInHierarchy(a.collider->transform, b.collider->transform);
}

bool Passes(const Collider& collider, const QueryFilter& filter) {
  if (!collider.IsTouchable() || !(filter.layerMask >> collider.object->layer & 1)) return false;
  float depth = collider.Position().z;
  return depth >= filter.minDepth && depth <= filter.maxDepth;
}

template <class IsHit>
std::vector<Ref<Collider>> FrontToBack(const QueryFilter& filter, IsHit isHit) {
  std::vector<Found> hits;
  for (size_t i = 0; i < Collider::Count(); ++i) {
    Collider* collider = Collider::At(i);
    if (isHit(collider->WorldArea()) && Passes(*collider, filter)) hits.push_back({collider, nullptr});
  }
  if (hits.size() > 1) {
    for (Found& hit : hits) hit.picture = Query::PictureOf(*hit.collider);
    std::stable_sort(hits.begin(), hits.end(), IsInFront);
  }
  std::vector<Ref<Collider>> found;
  for (const Found& hit : hits) {
    if (static_cast<int>(found.size()) >= filter.limit) break;
    found.push_back(hit.collider);
  }
  return found;
}

bool CanAsk(const Collider& collider) { return collider.IsTouchable() && !collider.WorldArea().isFlat; }

}  // namespace

const Renderer* Query::PictureOf(const Collider& collider) {
  const Renderer* picture = PictureOn(*collider.transform);
  if (!picture) FindFrontmostBelow(*collider.transform, picture);
  for (Ref<Transform> at = collider.transform->Parent(); at && !picture; at = at->Parent()) picture = PictureOn(*at);
  return picture;
}

Ref<Collider> Query::At(Vec2 point, const QueryFilter& filter) {
  std::vector<Ref<Collider>> found = AllAt(point, filter);
  return found.empty() ? nullptr : found[0];
}

std::vector<Ref<Collider>> Query::AllAt(Vec2 point, const QueryFilter& filter) {
  return FrontToBack(filter, [&](const Area& area) { return area.Contains(point); });
}

std::vector<Ref<Collider>> Query::InCircle(Vec2 center, float radius, const QueryFilter& filter) {
  return FrontToBack(filter, [&](const Area& area) { return area.OverlapsCircle(center, radius); });
}

std::vector<Ref<Collider>> Query::InRect(const Rect& rect, const QueryFilter& filter) {
  Area asked = Area::Of(rect);
  return FrontToBack(filter, [&](const Area& area) { return area.Overlaps(asked); });
}

std::vector<Ref<Collider>> Query::Overlapping(const Ref<Collider>& collider, const QueryFilter& filter) {
  if (!CanAsk(*collider)) return {};
  const Area& asking = collider->WorldArea();
  return FrontToBack(filter, [&](const Area& area) { return &area != &asking && area.Overlaps(asking); });
}

bool Query::Touch(const Ref<Collider>& a, const Ref<Collider>& b) {
  return CanAsk(*a) && CanAsk(*b) && a->WorldArea().Overlaps(b->WorldArea());
}

}  // namespace lumo
