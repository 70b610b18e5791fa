#pragma once

#include "engine/engine.h"

namespace lumo {

// The standard button: it grows while held and clicks when let go.
class ButtonScale : public Component,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public PointerExitHandler,
                    public PointerClickHandler {
  FIELDS(Component, buttonEnabled, scaleEaseing, scaleBackEasing, scaleTotal, scaleTime, scaleBackTime, onClick)
  bool buttonEnabled = true;
  Ease scaleEaseing = Ease::Linear, scaleBackEasing = Ease::Linear;
  float scaleTotal = 0.2f;  // how much larger it gets
  float scaleTime = 0.1f, scaleBackTime = 0.1f;
  Event<> onClick;

  virtual void Init();
  void OnPointerDown(PointerEvent& event) override;
  // For panels that decide themselves whether a touch was a tap: true when it was pressed since the last time.
  virtual bool IsPointClick(Callback<> callback);
  virtual void Bounce();
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;

  void Enable(bool bl);
  void SetImage(const Ref<Sprite>& sprite);
  void SetStartScale(Vec3 scale) { _startScale = scale; }
  Vec2 position() const { return transform->Position(); }
  Vec2 localPosition() const { return transform->LocalPosition(); }

  void OnFirstFrame() override { Init(); }
  void OnAppPause(bool paused) override { Reset(paused); }
  void OnAppFocus(bool focused) override { Reset(!focused); }
  void OnDisable() override;
  void OnDestroy() override { Tween::KillTarget(transform); }

 private:
  void Reset(bool isPaused);
  void ScaleTo(float factor, float seconds, Ease ease);

  Ref<Image> _imageInteraction;
  Vec3 _startScale{1, 1, 1};
  bool _touchDown = false, _isInitialize = false, _isHitDown = false, _isClicked = false;
  bool _hasStartScale = false;
};

// Clicks as soon as a finger slides onto it.
class ButtonHoverActive : public Component, public PointerEnterHandler, public PointerExitHandler {
  FIELDS(Component, buttonEnabled, scaleEaseing, scaleBackEasing, scaleTotal, scaleTime, scaleBackTime, onClick)
  bool buttonEnabled = true;
  Ease scaleEaseing = Ease::Linear, scaleBackEasing = Ease::Linear;
  float scaleTotal = 0.2f, scaleTime = 0.1f, scaleBackTime = 0.1f;
  Event<> onClick;

  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  virtual void Init();
  void Enable(bool bl);
  void OnFirstFrame() override { Init(); }
  void OnDisable() override;

 private:
  Ref<Image> _imageInteraction;
  Vec3 startScale{1, 1, 1};
  bool _touchDown = false, _isInitialize = false;
};

// Swaps a button's look between active and not.
class ButtonSkinChanger : public Component {
  FIELDS(Component, _buttonImage, _buttonText, _defaultSprite, _disabledSprite, _defaultTextMaterial,
         _disabledTextMaterial)
  void SetActiveState(bool value);

 private:
  Ref<Image> _buttonImage;
  Ref<Label> _buttonText;
  Ref<Sprite> _defaultSprite, _disabledSprite;
  Ref<Material> _defaultTextMaterial, _disabledTextMaterial;
};

}  // namespace lumo
