#pragma once

#include "engine/engine.h"

namespace lumo {

// What opens over a game or a lobby: a dimmed background that fades and a content block that grows.
class PopUpBase : public Component {
  FIELDS(Component, _popupID, Image_Back, _popUpCanvas, _popupParentGO, TR_Content, _useAnimationCurve, easing,
         _animationCurve, showTime, _delayBeforeStart, _startAnimationScale, hideTime, _alphaBackDefault, _scaleDefault)
  METHODS(Component, Trigger_ButtonClick_Close)
  Callback<> CallBack_OnScaleEnds;  // after an animated opening

  virtual void Init();  // once, right after the pop-up was made
  virtual void Show(bool anim);
  virtual void Hide(bool anim);
  virtual void Trigger_ButtonClick_Close() { Hide(false); }

  const std::string& PopupID() const { return _popupID; }
  bool IsInitialized() const { return _isInitialized; }

 protected:
  std::string _popupID;
  Ref<Renderer> Image_Back;
  Ref<Canvas> _popUpCanvas;
  Ref<SceneObject> _popupParentGO;
  Ref<Transform> TR_Content;
  bool _useAnimationCurve = false;
  Ease easing = Ease::Linear;
  Curve _animationCurve;
  float showTime = 0.1f;
  float _delayBeforeStart = 0;
  float _startAnimationScale = 0;
  float hideTime = 0.1f;
  float _alphaBackDefault = 0.4f;
  float _scaleDefault = 1;
  bool _isInitialized = false;

 private:
  void HideObjects();
  Tween _closing;
};

}  // namespace lumo
