#pragma once

#include "engine/input/grip.h"
#include "engine/input/pointer.h"
#include "engine/ui/canvas.h"

namespace lumo {

// Its content may be moved by hand, thrown, and led back when it leaves the view; `endless` content never is. One
// finger at a time moves it. Whoever moves the content itself switches the view off or calls StopMovement first.
class ScrollView : public Component,
                   public Listed<ScrollView>,
                   public DragReadyHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler {
  FIELDS(Component, content, viewport, horizontal, vertical, endless, inertia, clips, elasticity, slowDown, onScrolled)
 public:
  Ref<RectTransform> content;   // a list starts at its left end with "anchor": "left", "pivot": [0, 0.5]
  Ref<RectTransform> viewport;  // its own rectangle unless set
  bool horizontal = true, vertical = false, endless = false, inertia = true;
  bool clips = true;        // what leaves the viewport is neither seen nor touched
  float elasticity = 0.1f;  // seconds to come back; 0 stops at the edge
  float slowDown = 0.135f;  // share of the speed left after a second
  Event<Vec2> onScrolled;

  Vec2 velocity;  // units a second
  bool IsDragged() const { return finger_.IsHeld(); }
  // 0 shows the content's left or lower end, 1 its right or upper one.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void StopMovement() { velocity = {}; }

  void OnWake() override;
  void OnDisable() override;
  void OnDragReady(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

  RectTransform& View() const;
  // Glides and comes back; done by itself each frame, after layout.
  void Glide(float seconds);

 private:
  struct Range {  // of the content's place, in which it fills the view
    Vec2 min, max;
  };
  Range Allowed() const;
  Vec2 Overshoot() const;
  Vec2 ContentPlace() const;
  void PlaceContent(Vec2 place);
  float GlideAxis(float place, float overshoot, float& speed, float seconds) const;

  Grip finger_{this};
  Vec2 dragStart_, contentStart_;  // in the space of the content's parent
  Vec2 lastPlace_, toldPlace_;
};

}  // namespace lumo
