#pragma once

#include "engine/draw/renderer.h"
#include "engine/input/pointer.h"
#include "engine/text/label.h"

namespace lumo {

// A rectangle placed by its parent's: anchors are shares of the parent, all else is world units. Objects in scenes get
// one through "rect"; code makes one with CreateUi.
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
  void SetLocalPosition(Vec3 local) override;

  // Places this rectangle and those below it again; done by itself when something changes.
  void Refresh();

 protected:
  void ParentChanged() override { Refresh(); }

 private:
  Vec2 ParentSize() const;
  Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchored_, sizeDelta_{1, 1};
};

Ref<RectTransform> CreateUi(std::string name, const Ref<Transform>& parent);
inline Ref<RectTransform> RectOf(const Component& component) { return dynamic_cast<RectTransform*>(component.transform); }

// Root of user interface: covers the main camera's view and draws as one group.
class Canvas : public SortingGroup {
  FIELDS(SortingGroup, referenceHeight, worldSpace, takesTouches)
 public:
  float referenceHeight = 15.36f;  // its own height in units, whatever the camera's zoom
  bool worldSpace = false;         // stays where it is put instead of following the camera
  bool takesTouches = true;
  void OnWake() override;
  void OnLateUpdate() override;
};

// Fades, locks or lets through a whole subtree.
class CanvasGroup : public Component {
  FIELDS(Component, alpha, interactable, blocksTouches)
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksTouches = true;
};

// What is drawn in a rectangle, and may be touched there.
class Graphic : public Renderer {
  FIELDS(Renderer, touchTarget)
 public:
  bool touchTarget = true;  // at alpha 0 too
};

enum class FillMethod { None, Horizontal, Vertical, Radial90, Radial180, Radial360 };

class Image : public Graphic {
  FIELDS(Graphic, sprite, mode, fillMethod, fillAmount, fillOrigin, fillClockwise, keepAspect)
 public:
  Ref<Sprite> sprite;  // none draws a plain rectangle
  DrawMode mode = DrawMode::Simple;
  FillMethod fillMethod = FillMethod::None;
  float fillAmount = 1;
  int fillOrigin = 0;  // 0 left or bottom, then clockwise round the sides
  bool fillClockwise = true;
  bool keepAspect = false;

  void SetNativeSize();
  Rect LocalBounds() const override;
  void Draw(DrawList& list) override;
};

// Base of what answers touches: tints its picture while held or switched off.
class Selectable : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler, public PointerEnterHandler {
  FIELDS(Component, interactable, target, normalColor, pressedColor, disabledColor)
 public:
  bool interactable = true;
  Ref<Renderer> target;
  Color normalColor, pressedColor{0.85f, 0.85f, 0.85f, 1}, disabledColor{0.7f, 0.7f, 0.7f, 0.6f};

  bool IsInteractable() const;  // its groups allow it too
  bool IsPressed() const { return pressed_; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnDisable() override;

 protected:
  virtual void ShowState();
  bool pressed_ = false;
};

class Button : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, onClick)
 public:
  Event<> onClick;
  void OnPointerClick(PointerEvent& event) override;
};

class Toggle : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, isOn, check, onChanged)
 public:
  bool isOn = false;
  Ref<Renderer> check;  // seen while on
  Event<bool> onChanged;
  void SetOn(bool on, bool tell = true);
  void OnEnable() override;
  void OnPointerClick(PointerEvent& event) override;
};

class Slider : public Selectable, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Selectable, value, min, max, wholeNumbers, knob, fill, vertical, onChanged)
 public:
  float value = 0, min = 0, max = 1;
  bool wholeNumbers = false, vertical = false;
  Ref<RectTransform> knob, fill;
  Event<float> onChanged;
  void SetValue(float value, bool tell = true);
  void OnEnable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
};

// Its content may be moved by hand, thrown, and led back when it leaves the view; `endless` content never is.
class ScrollView : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
  FIELDS(Component, content, viewport, horizontal, vertical, endless, inertia, elasticity, slowDown, onScrolled)
 public:
  Ref<RectTransform> content, viewport;
  bool horizontal = true, vertical = false, endless = false, inertia = true;
  float elasticity = 0.1f;   // seconds to come back
  float slowDown = 0.135f;   // share of the speed left after a second
  Event<Vec2> onScrolled;

  Vec2 velocity;
  bool IsDragged() const { return dragFinger_ >= 0; }
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void StopMovement() { velocity = {}; }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Vec2 Overshoot() const;
  void MoveContent(Vec2 by);
  int dragFinger_ = -1;
  Vec2 lastWorld_, lastPosition_;
};

class InputField : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, text, label, placeholder, characterLimit, password, onChanged, onSubmitted)
 public:
  std::string text;
  Ref<Label> label, placeholder;
  int characterLimit = 0;  // 0: none
  bool password = false;
  Event<std::string> onChanged, onSubmitted;
  void SetText(std::string text, bool tell = true);
  void Focus();
  void Unfocus();
  bool IsFocused() const;
  void Type(std::string_view characters);  // as if typed
  void EraseLast();
  void Submit();
  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(PointerEvent& event) override;
};

class Dropdown : public Selectable, public PointerClickHandler {
  FIELDS(Selectable, options, value, caption, listTemplate, onChanged)
 public:
  std::vector<std::string> options;
  int value = 0;
  Ref<Label> caption;
  Ref<SceneObject> listTemplate;  // hidden; its first child is copied for each option
  Event<int> onChanged;
  void SetValue(int value, bool tell = true);
  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(list_); }
  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(PointerEvent& event) override;

 private:
  Ref<SceneObject> list_;
};

enum class LayoutKind { Row, Column, Grid };

// Places its active children in a row, a column or a grid. Rebuild works at once; switched off, all stays in place.
class LayoutGroup : public Component {
  FIELDS(Component, kind, spacing, paddingLeft, paddingRight, paddingTop, paddingBottom, cell, columns, childAlign, stretchChildren, fitSelf)
 public:
  LayoutKind kind = LayoutKind::Row;
  Vec2 spacing;
  float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
  Vec2 cell;        // size of each child; zero keeps the children's own
  int columns = 0;  // of a grid; 0: as many as fit
  Vec2 childAlign{0.5f, 0.5f};
  bool stretchChildren = false;
  bool fitSelf = false;  // takes the size its children need
  void Rebuild();
  void OnEnable() override { Rebuild(); }
  void OnLateUpdate() override;
};

// Lays out the whole subtree now.
void RebuildLayout(const Ref<Transform>& root);

}  // namespace lumo
