#pragma once

#include "framework/ui/screen/safe_area.h"

namespace lumo {

class Common {
 public:
  static float PPU();  // world units a pixel, as the first main camera had them
  // The device's local clock, for measuring how long something took.
  static double TimeNow_Seconds();
  static double TimeNow_Milliseconds() { return TimeNow_Seconds() * 1000; }

 private:
  static inline PerRun<float> _oldPpu = 0;
};

// Fits a panel to the safe area; each side can be left out or count in part.
class SafeAreaSides : public ScreenFitter {
  FIELDS(Component, _safeAreaPanelRT, _includeRight, _effectWeightRight, _includeLeft, _effectWeightLeft,
         _includeBottom, _effectWeightBottom, _includeTop, _effectWeightTop)
  void SetSafeAreaPlane(const Ref<RectTransform>& plane) { _safeAreaPanelRT = plane; }

 protected:
  Rect WatchedArea() const override;
  void Fit() override;

 private:
  Ref<RectTransform> _safeAreaPanelRT;
  bool _includeRight = false, _includeLeft = false, _includeBottom = false, _includeTop = false;  // whose changes count
  float _effectWeightRight = 1, _effectWeightLeft = 1, _effectWeightBottom = 1, _effectWeightTop = 1;
};

// Stands at a point of the screen, a few world units beside it.
class SelfPositionableUI : public Component {
  FIELDS(Component, position, anchor)
  Vec2 position, anchor;
  static float PPU();  // world units a pixel, as the main camera sees them now; 0 without one
  void ChangePosition(Vec2 p);
  void OnWake() override;

 private:
  Vec2 Place() const;
};

// The same, and it gives way to the notch.
class AutoPositionNotchUI : public Component {
  FIELDS(Component, position, anchor, offsetEdge)
  Vec2 position, anchor;
  Vec2 offsetEdge;  // x: how far it moves when the notch is on the other side
  void Refresh();
  void ChangePosition(Vec2 p);
  void OnWake() override { Refresh(); }
  void OnUpdate() override { Refresh(); }
};

}  // namespace lumo
