#pragma once

#include "engine/scene/scene_object.h"

namespace lumo {

bool IsInside(const Transform& transform, const Rect& local, Vec2 worldPoint);

// A rectangle placed by its parent's: anchors are shares of the parent, all else is world units. Objects in scenes get
// one through "rect"; code makes one with CreateUi.
//
//   "rect": { "anchor": "top left", "at": [1, -1], "size": [1.5, 1.5] }
//
// "anchor" is where in the parent it hangs: [x, y] from 0 to 1, {"min": [x, y], "max": [x, y]} for a rectangle that
// grows with its parent, or words: "left", "right", "top", "bottom", "center" and pairs such as "top left". "stretch"
// fills the parent, "top stretch" is a bar along its upper edge, "left stretch" one along its left side.
// "at" is the way from there to the pivot. "pivot" is the rectangle's own point that is placed, turned and scaled
// about: the centre unless given. "size" adds to what the anchors span: [-1, 0] with "stretch" leaves half a unit free
// on the left and on the right.
class RectTransform : public Transform {
  FIELDS(Transform, anchorMin_, anchorMax_, pivot_, anchored_, sizeDelta_)
 public:
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  Vec2 Pivot() const { return pivot_; }
  Vec2 AnchoredPosition() const { return anchored_; }  // of the pivot, from the anchors' point
  Vec2 SizeDelta() const { return sizeDelta_; }        // added to what the anchors span
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2 pivot);
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 size);
  void SetSize(Vec2 size);  // whatever the anchors span

  Rect LocalRect() const;  // around the pivot
  Vec2 Size() const { return LocalRect().Size(); }
  Rect WorldRect() const;
  bool Covers(Vec2 worldPoint) const { return IsInside(*this, LocalRect(), worldPoint); }
  using Transform::SetLocalPosition;
  void SetLocalPosition(Vec3 local) override;

  bool keepsPlace = false;  // also where a layout group would choose one

  // Places this rectangle and those below it again; done by itself when something changes.
  void Refresh();

 protected:
  void ParentChanged() override { Refresh(); }

 private:
  Rect ParentRect() const;
  Vec2 AnchorPoint() const;
  Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchored_, sizeDelta_{1, 1};
};

Ref<RectTransform> CreateUi(std::string name, const Ref<Transform>& parent);
inline Ref<RectTransform> RectOf(const Component& component) {
  return dynamic_cast<RectTransform*>(component.transform);
}

// "rect" of a scene object: anchors, pivot, position and size.
void ReadRect(Component& rectTransform, const Data& data, const std::string& file);

// What a component covers: its rectangle, or nothing around the centre of an object without one.
Rect LocalRectOf(const Component& component);

}  // namespace lumo
