#pragma once

#include "framework/ui/buttons/button_scale.h"

// The funfair in front of the mini-games edition's lobby, and what moves in it.

namespace lumo {

class SceneStart : public Component {
  FIELDS(Component, _startGameButton)
  Callback<> OnStartButtonClick;
  void StartGame();
  void OnWake() override { _startGameButton->onClick.Set(this, &SceneStart::StartGame); }

 private:
  Ref<ButtonScale> _startGameButton;
};

// A button that neither lingers nor bounces when it is let go.
class ButtonScaleLovely : public ButtonScale {
 public:
  void OnPointerUp(PointerEvent& event) override { OnPointerExit(event); }
  bool IsPointClick(Callback<> callback) override;  // never runs the callback
};

// Swings while its parent throbs.
class StartArrowShaker : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

 private:
  Tween _swing, _pulse;
};

// Rises and sways; a tap bursts it.
class ItemBalloonStart : public Component, public PointerDownHandler {
  FIELDS(Component, speedY, swingPower, swingSpeed, PS_Blow, SR_Main)
  // The sprite's name tells the colour of the burst: "name_1" to "name_5".
  void SetData(const Ref<Sprite>& sprite, Vec2 position, float speed, float delay, float swingStart);
  void Activate() { state = State::Rising; }  // from where it is
  void EnterFrame();
  void Blow();
  void Hide();
  bool IsIdle() const { return state == State::Idle; }
  void OnPointerDown(PointerEvent&) override;

 private:
  enum class State { Idle, Rising, Bursting, Waiting };
  void Rise();
  bool CountDown();

  float speedY = 2, swingPower = 0.5f, swingSpeed = 1;
  Ref<ParticleSystem> PS_Blow;
  Ref<SpriteRenderer> SR_Main;
  State state = State::Idle;
  Vec2 _v;
  float _t = 0;  // seconds to wait, or the phase of the swing
  float _defaultX = 0;
  Color _color = Color::White;
};

// Sends balloons up for ever, to the left and to the right of the start button.
class StartBalloons : public Component {
  FIELDS(Component, _balloons, _sprites)
  void OnUpdate() override;

 private:
  std::vector<Ref<ItemBalloonStart>> _balloons;
  std::vector<Ref<Sprite>> _sprites;
};

// A big wheel whose carriers stay upright.
class ItemFun : public Component {
  FIELDS(Component, arrayItems, TR_Rotate, speed)
  void OnUpdate() override;

 private:
  std::vector<Ref<Transform>> arrayItems;
  Ref<Transform> TR_Rotate;
  float speed = 0;  // degrees a second
  Vec3 _rotation;
};

// Animals take turns at three kinds of jump.
class ItemTrampoline : public Component {
  FIELDS(Component, animTrampoline, SR_Char, arraySprites)
  METHODS(Component, Trigger_Animation_ChangeChar, Trigger_Animation_AnimationChange)
  void Trigger_Animation_ChangeChar() { SR_Char->sprite = Random::Element(arraySprites); }
  void Trigger_Animation_AnimationChange() { StartRoutine(DelayChangeAnim(Random::Range(1.0f, 3.0f))); }
  void OnFirstFrame() override { Trigger_Animation_ChangeChar(); }

 private:
  Routine DelayChangeAnim(float delay);

  Ref<Animator> animTrampoline;
  Ref<SpriteRenderer> SR_Char;
  std::vector<Ref<Sprite>> arraySprites;
};

// Stretches a line from beside the logo to the right edge of the screen. No scene uses it yet.
class FakeCoverSizer : public Component {
  FIELDS(Component, RT_Line2)
  void OnFirstFrame() override;

 private:
  Ref<RectTransform> RT_Line2;
};

}  // namespace lumo
