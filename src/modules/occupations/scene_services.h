#pragma once

#include "engine/engine.h"
#include "engine/input/grip.h"
#include "toolkit/effects/vfx_object.h"

namespace lumo::Occupations {

// Taps and drags, with their points in the world. With `selectionBehaviour` a drag begins by holding.
class InputHandler : public Component,
                     public PointerClickHandler,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public PointerExitHandler,
                     public BeginDragHandler,
                     public DragHandler,
                     public EndDragHandler {
  FIELDS(Component, selectionBehaviour, clickable, draggable)
 public:
  bool selectionBehaviour = false, clickable = true, draggable = false;
  Callback<> onClick, onBeginSelect, onDeselect, onBeginDrag;
  Callback<float> onSelect;                           // how far the hold has come, from 0 to 1
  Callback<Vec2> onClickPosition, onDrag, onDragEnd;  // without `onDrag` the object itself follows

  void Deselect();
  void OnPointerClick(PointerEvent& event) override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnDisable() override { _beingDragged = _beingSelected = false; }

 private:
  Routine Hold();

  RoutineHandle _hold;
  Grip _finger{this};
  bool _beingDragged = false, _beingSelected = false;
};

// Of a service the first stays; a second one goes with its object.
template <class T>
void BecomeTheOnly(Ref<T>& instance, T* candidate) {
  if (instance) return Destroy(Ref<SceneObject>(candidate->object));
  instance = candidate;
}

// Copies of templates; one that is switched off is free for the next request.
class ObjectPool {
 public:
  static Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Ref<Transform>& parent);
  static void ClearPool();

 private:
  using Instances = std::map<const SceneObject*, std::vector<Ref<SceneObject>>>;
  static inline PerRun<Instances> _instances;  // by what they are copies of
};

enum class VfxName {
  Unidentified,
  CandyExplosion,
  ConfettiExplosion,
  ConfettiFountain,
  ConfettiInApp,
  Splash,
  StarsMultiColourSplash,
  StarYellow,
  StarTrailMultiColour,
  StarTrailWhite,
  YellowGlow,
  GlowOrb,
  End
};

// Hands out particle effects by name, from the pool; the caller starts them.
class VfxHandler : public Component {
 public:
  struct VfxInfo {
    VfxName vfxName = VfxName::Unidentified;
    Ref<SceneObject> effect;
    float SizeMult = 1;
    RECORD(vfxName, effect, SizeMult)
  };
  FIELDS(Component, VfxInfos)

  static Ref<VfxObject> RequestVfx(VfxName vfxName, const Ref<Transform>& parent);  // none for a name without record
  void OnWake() override { BecomeTheOnly(_instance, this); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  Ref<VfxObject> RequestLooseVfx(VfxName vfxName) { return RequestVfx(vfxName, nullptr); }

  static inline Ref<VfxHandler> _instance;
  std::vector<VfxInfo> VfxInfos;
};

inline constexpr float kVfxSeconds = 2;

// Ends with the component's routines, and is skipped when the component is off by then.
void DelayedCallBack(Component& mono, float delay, Callback<> action);
Vec2 WorldPointOf(const PointerEvent& event);

}  // namespace lumo::Occupations
