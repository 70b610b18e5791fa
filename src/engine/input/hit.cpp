#include "engine/input/hit.h"

#include "engine/draw/camera.h"
#include "engine/input/pointer.h"
#include "engine/query/collider.h"
#include "engine/ui/ui.h"

namespace lumo {
namespace {

bool IsOn(const Component& component) { return !component.IsDestroyed() && component.IsActiveAndEnabled(); }

// Scrolled out of the view of a list around it.
bool IsCutOff(const Transform& transform, Vec2 point) {
  for (size_t i = 0; i < Listed<ScrollView>::Count(); ++i) {
    const ScrollView& list = *Listed<ScrollView>::At(i);
    if (list.IsDestroyed() || !list.clips || !list.object->IsActiveInHierarchy()) continue;
    if (transform.IsChildOf(&list.View()) && !list.View().Covers(point)) return true;
  }
  return false;
}

bool TakesTouches(const Graphic& graphic) {
  Ref<Canvas> canvas;
  for (Ref<Transform> at = graphic.transform; at; at = at->Parent()) {
    Ref<CanvasGroup> group = at->Get<CanvasGroup>();
    if (group && group->Enabled() && !group->blocksTouches) return false;
    if (!canvas) canvas = at->Get<Canvas>();
  }
  return canvas && canvas->takesTouches;
}

const Graphic* FindGraphic(Vec2 point, int layerMask) {
  const Graphic* front = nullptr;
  for (size_t i = 0; i < Listed<Graphic>::Count(); ++i) {
    const Graphic& graphic = *Listed<Graphic>::At(i);
    if (!graphic.touchTarget || !IsOn(graphic) || !(layerMask >> graphic.object->layer & 1)) continue;
    if (!IsInside(*graphic.transform, graphic.LocalBounds(), point)) continue;
    if (front && !IsDrawnInFront(graphic, *front)) continue;
    if (TakesTouches(graphic) && !IsCutOff(*graphic.transform, point)) front = &graphic;
  }
  return front;
}

int LayersOfRaycasters() {
  int layers = 0;
  for (size_t i = 0; i < Listed<WorldRaycaster>::Count(); ++i) {
    const WorldRaycaster& raycaster = *Listed<WorldRaycaster>::At(i);
    if (IsOn(raycaster)) layers |= raycaster.layerMask;
  }
  return layers;
}

Ref<Collider> FindCollider(Vec2 point, int layerMask) {
  if (layerMask == 0) return nullptr;
  for (auto& collider : Query::AllAt(point, {.layerMask = layerMask}))
    if (!IsCutOff(*collider->transform, point)) return collider;
  return nullptr;
}

bool IsInFront(const Collider& collider, const Graphic& graphic) {
  const Renderer* picture = Query::PictureOf(collider);
  return picture && IsDrawnInFront(*picture, graphic);
}

}  // namespace

Hit FindHit(Vec2 point) {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return {};
  const Graphic* graphic = FindGraphic(point, camera->cullingMask);
  Ref<Collider> collider = FindCollider(point, camera->cullingMask & LayersOfRaycasters());
  if (collider && (!graphic || IsInFront(*collider, *graphic))) return {collider->object, false};
  if (graphic) return {graphic->object, true};
  return {};
}

}  // namespace lumo
