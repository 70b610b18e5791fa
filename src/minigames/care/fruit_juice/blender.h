#pragma once

#include "framework/ui/buttons/button_physics.h"
#include "minigames/care/fruit_juice/fruits.h"

namespace lumo::Care {

// The body falls onto the table, the shadow grows under it. The blender and the glass come like this.
Routine DropOntoTable(Ref<Transform> body, Ref<Transform> shadow, std::string sound, std::string dropSound);

// Asks to be pressed: it pulses, or with `_doBlink` runs through colours.
class BlenderButton_FruitGame : public ButtonPhysics {
  FIELDS(ButtonPhysics, _renderer, _blinkGradient, _doBlink)
  Ref<SpriteRenderer> _renderer;
  std::vector<Color> _blinkGradient;  // evenly over a second
  bool _doBlink = false;

  void StartBlinking();
  void StopBlink();
};

// Tells when `lastRecivedFruit` enters the jar, and when it lies there.
class ItemBlender_FruitJuice : public CarePlace {
  FIELDS(CarePlace, startButton, _shadow, _visual, _topPart, _roof, _juice, _whirl, _slots, _happyFace, _normalFace,
         _juiceParticles, _fruitTakeparticles, _workDoneParticles)
  static constexpr const char *kFruitEnters = "catch", *kFruitIsIn = "finish";
  Ref<BlenderButton_FruitGame> startButton;
  Ref<ItemFruit_FruitJuice> lastRecivedFruit;

  void Init() override;
  Routine Spawn();
  void OnUpdate() override;
  void FixPlaceId() { placeID = kBlenderId; }  // it takes what is ordered
  void RemovePlaceId() { placeID.clear(); }
  void StartTakingFruits();
  void Take(const Ref<ItemDrag>& product) override;
  Routine DemandStartButtonClick();  // ends when the button is ready to be pressed
  void ShowButtonHint();
  Routine MakeJuice();  // after the press
  Color JuiceColor() const { return _juice->color; }
  Routine Pour(float seconds);  // the juice begins to run after kTipTime
  static constexpr float kTipTime = 0.5f;

 private:
  Routine Swallow(Ref<ItemFruit_FruitJuice> fruit, Vec3 slot);
  Routine RemindOfButton();
  void StopTakingFruits();
  Routine CloseTop();
  Color Mixture() const;
  Routine Whirl();
  Routine OpenTop();
  void ButtonPressed();
  void StartTopAnimation(float degrees, float seconds);
  void StopTopAnimation(float seconds);
  void ShowFace(bool happy);
  void PlayIdleEmotion();

  Ref<Transform> _shadow, _visual, _topPart, _roof, _whirl;
  Ref<SpriteRenderer> _juice;
  std::vector<Vec2> _slots;  // in the jar, the lowest first
  Ref<SceneObject> _happyFace, _normalFace;
  Ref<ItemParticleSystem> _juiceParticles, _fruitTakeparticles, _workDoneParticles;
  std::vector<Ref<ItemFruit_FruitJuice>> _recievedFruits;
  Vec3 _roofStartLocalPos;
  RoutineHandle _reminder;
  float _idleEmotionsTimer = 0;
  bool _isIdle = false;
};

}  // namespace lumo::Care
