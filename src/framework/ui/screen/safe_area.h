#pragma once

#include "framework/ui/screen/screen_utils.h"

namespace lumo {

// Corners as shares of the screen.
struct ScreenPart {
  Vec2 min{0, 0}, max{1, 1};
};
ScreenPart SafePart(Rect safe = Screen::SafeArea(), Vec2 size = ScreenUtils::RuntimeScreenSize());

// Fits something to the screen, and again whenever the safe area or the orientation changes.
class ScreenFitter : public Component {
 public:
  void Refresh(bool forceRecalculation = false);
  // Anchors it to exactly that part of a screen of that size, in pixels.
  static void DefaultSafeArea(RectTransform& rectTransform, Rect safeRect, Vec2 screenSize);
  void OnEnable() override { Refresh(true); }
  void OnUpdate() override { Refresh(); }

 protected:
  virtual Rect WatchedArea() const { return Screen::SafeArea(); }
  virtual void Fit() = 0;

 private:
  Rect _lastSafeArea;
  Orientation _lastScreenOrientation = Orientation::Auto;
};

// Keeps a panel off the notch.
class SafeArea : public ScreenFitter {
  FIELDS(Component, _safeAreaPanel, effectWeight)
  float effectWeight = 1;  // share of the notch that is kept free in landscape
  void SetSafeAreaPlane(const Ref<RectTransform>& plane) { _safeAreaPanel = plane; }

 protected:
  void Fit() override;

 private:
  Ref<RectTransform> _safeAreaPanel;
};

// Covers the notch's strip with a panel.
class SafeAreaNotch : public ScreenFitter {
  FIELDS(Component, _safeAreaPanel, effectWeight)
  float effectWeight = 1;
  void SetSafeAreaPlane(const Ref<RectTransform>& plane) { _safeAreaPanel = plane; }
  void OnWake() override;

 protected:
  void Fit() override;
  Ref<RectTransform> _safeAreaPanel;
};

// A cover over the notch that any game can ask for. It goes with the scene that was active then.
class NotchPopup : public SafeAreaNotch {
 public:
  static void Show();
  static void Hide();

 private:
  static inline Ref<NotchPopup> _Instance;
};

// Puts a thing of the world at a point of the safe area.
class SafeAreaWorld : public ScreenFitter {
  FIELDS(Component, _offest, _anchor, _ignoreSafeArea, _ignoreTopArea, _ignoreBottomArea, _ignoreLeftArea,
         _ignoreRightArea, _refreshOnEnable)
  Vec2 GetPosition() const;
  void OnWake() override { Fit(); }
  void OnEnable() override;

 protected:
  void Fit() override;

 private:
  Vec2 _offest, _anchor;  // 0 to 1 in the area
  bool _ignoreSafeArea = false, _ignoreTopArea = false, _ignoreBottomArea = false, _ignoreLeftArea = false,
       _ignoreRightArea = false;
  bool _refreshOnEnable = false;
};

class RecalculateLayout : public Component {
  FIELDS(Component, _rectTransform)
  void OnEnable() override { RebuildLayout(_rectTransform); }

 private:
  Ref<RectTransform> _rectTransform;
};

}  // namespace lumo
