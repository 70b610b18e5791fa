#pragma once

#include "engine/core/listed.h"
#include "engine/scene/component.h"

namespace lumo {

struct PointerEvent {
  int fingerId = -1;
  Vec2 position;       // pixels
  Vec2 delta;          // pixels since the last frame
  Vec2 pressPosition;  // where the press began
  Vec3 worldPosition;
  Ref<SceneObject> pressed;  // got the press
  Ref<SceneObject> hit;      // under the pointer now
  Ref<SceneObject> dragged;
  bool dragging = false;
};

// A component implements those it wants. Each event goes to the nearest ancestor of the hit object with a component
// that wants it, and to all such components there.
// clang-format off
struct PointerDownHandler { virtual ~PointerDownHandler() = default; virtual void OnPointerDown(PointerEvent& event) = 0; };
struct PointerUpHandler { virtual ~PointerUpHandler() = default; virtual void OnPointerUp(PointerEvent& event) = 0; };
struct PointerClickHandler { virtual ~PointerClickHandler() = default; virtual void OnPointerClick(PointerEvent& event) = 0; };
struct PointerEnterHandler { virtual ~PointerEnterHandler() = default; virtual void OnPointerEnter(PointerEvent& event) = 0; };
struct PointerExitHandler { virtual ~PointerExitHandler() = default; virtual void OnPointerExit(PointerEvent& event) = 0; };
// The press that may become its drag: what glides stops under the finger. Who has this is a list of things to tap, and
// moves only after 4 millimetres, for small fingers slip.
struct DragReadyHandler { virtual ~DragReadyHandler() = default; virtual void OnDragReady(PointerEvent& event) = 0; };
struct BeginDragHandler { virtual ~BeginDragHandler() = default; virtual void OnBeginDrag(PointerEvent& event) = 0; };
struct DragHandler { virtual ~DragHandler() = default; virtual void OnDrag(PointerEvent& event) = 0; };
struct EndDragHandler { virtual ~EndDragHandler() = default; virtual void OnEndDrag(PointerEvent& event) = 0; };
// clang-format on

// Switches pointer events on while one is active; without any there are none and no finger is over UI. What is held
// when the last one goes off is let go, without a click.
class EventSystem : public Component, public Listed<EventSystem> {
  FIELDS(Component, dragThreshold)
  float dragThreshold = 10;  // how far a press may wander before it is a drag, in 160ths of an inch

  static Ref<EventSystem> Current();
  static Ref<SceneObject> Selected();  // the button, field or the like that was pressed last
  static void Select(const Ref<SceneObject>& object);
};

// While one is active, colliders in the world get pointer events too, behind the UI.
class WorldRaycaster : public Component, public Listed<WorldRaycaster> {
  FIELDS(Component, layerMask)
  int layerMask = -1;
};

}  // namespace lumo
