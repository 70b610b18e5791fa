#pragma once

#include "engine/engine.h"
#include "toolkit/effects/vfx_object.h"

namespace lumo::Occupations {

// Taps, presses and drags, with their points in the world.
class InputHandler : public Component,
                     public PointerClickHandler,
                     public PointerDownHandler,
                     public DragHandler,
                     public EndDragHandler {
  FIELDS(Component)
 public:
  Callback<> onClick, onBeginSelect;
  Callback<Vec2> onClickPosition, onDrag, onDragEnd;
  void OnPointerDown(PointerEvent&) override { onBeginSelect(); }
  void OnPointerClick(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
};

// Copies of templates; one that is switched off is free for the next request.
class ObjectPool {
 public:
  static Ref<SceneObject> Instantiate(const Ref<SceneObject>& original, const Ref<Transform>& parent);
  static void ClearPool();

 private:
  static inline std::map<const SceneObject*, std::vector<Ref<SceneObject>>> _instances;
};

enum class VfxName { Unidentified, CandyExplosion, StarsMultiColourSplash, StarYellow, StarTrailMultiColour, GlowOrb };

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
  void OnWake() override { _instance = this; }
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
