#pragma once

#include "minigames/story/professions/character.h"

namespace lumo::Story {

// How body and wheels move; the scene binds these to OnMoving and OnStop.
class VehicleTweener_Professions : public Component {
  FIELDS(Component, OnMoving, OnStop, _vehicleBody, _shakeSpeed, _shakePower, _onDriveShakeSpeed, _onDriveShakePower,
         _breakingWheels, _wheels, _breakParameters, _onStopSfx)
  METHODS(Component, RotateWheels, StopWheelRotation, StopAllAnimations, BodyShaking, BodyShakingDuringMove, BodyWaving,
          BodyWavingDuringMove)
  struct BreakParameters {
    float _inertionDuration = 0.25f, _backToNormalStateDuration = 0.25f;
    float _inertionOffset = 0.3f, _bodyRotationAmount = 3;
    RECORD(_inertionDuration, _backToNormalStateDuration, _inertionOffset, _bodyRotationAmount)
  };
  Event<> OnMoving, OnStop;

  Sequence OnBrake();
  void RotateWheels();
  void StopWheelRotation();
  void StopAllAnimations();
  void BodyShaking() { Shake(_shakeSpeed, _shakePower); }
  void BodyShakingDuringMove() { Shake(_onDriveShakeSpeed, _onDriveShakePower); }
  void BodyWaving() { Wave(_shakeSpeed, _shakePower); }  // the powers are degrees for these two
  void BodyWavingDuringMove() { Wave(_onDriveShakeSpeed, _onDriveShakePower); }

 private:
  void Shake(float seconds, float strength);
  void Wave(float seconds, float degrees);

  Ref<Transform> _vehicleBody;  // its parent is the pivot on which it nods
  float _shakeSpeed = 0.4f, _shakePower = 0.012f, _onDriveShakeSpeed = 0.3f, _onDriveShakePower = 0.03f;
  std::vector<Ref<Transform>> _breakingWheels, _wheels;  // that judder as it brakes, and that turn
  BreakParameters _breakParameters;
  std::string _onStopSfx;
};

// Comes for one professional. Tells when they are in, and when it is about to leave. The last one stays.
class ItemVehicle_Professions : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _character, _renderers, _engineVolume, _beepVolume, _hornSfx, _sirenSound, _instructionTalk,
         _introductionTalk, _engineSfx, _onSceneExitSfxes, _hasSirens, _hornPlayTime, xSize)
  static constexpr const char *kIsIn = "Catch", *kLeaves = "Finish";
  Ref<ItemParticleSystem> _onCharacterPlaceInCarParticles;  // the game's
  bool isLast = false, _hasSirens = false;

  Ref<ItemCharacter_Professions> ReferencedCharacter() const { return _character; }
  void Init() override;
  virtual void Spawn();
  void Touching() override { HighlightPlace(_touching, this, 1.2f, 0.12f); }
  void TouchingOut(bool anim) override { UnhighlightPlace(_touching, this, anim, 0.12f); }
  void Take(const Ref<ItemDrag>& product) override;
  Vec2 HelpPoint() const override { return _placeData.CharPosInVehicle; }

 protected:
  virtual void SetSirens(bool on, float fadeOut);
  virtual bool HonksWhenBoarded() const { return !_hasSirens; }
  virtual Routine Brake();
  virtual Routine JumpToSeat();
  void Catch();

  struct PlaceData {
    Vec2 VehiclePos, CharPosInVehicle;
  } _placeData;
  Ref<ItemCharacter_Professions> _character;

 private:
  Routine Board();
  Routine GoFromSceneAfterBearTake();
  void Honk();
  Vec3 OutScenePos() const { return {Utils::ScreenBounds2D().extents.x + xSize + 1, 0}; }

  std::vector<Ref<SpriteRenderer>> _renderers;
  float _engineVolume = 0.6f, _beepVolume = 0.7f, _hornPlayTime = 2;
  std::string _hornSfx, _sirenSound, _instructionTalk, _introductionTalk, _engineSound;
  std::vector<std::string> _engineSfx, _onSceneExitSfxes;
  float xSize = 0;  // half its width, and what the scene adds to it
  Ref<VehicleTweener_Professions> _tweener;
};

class ItemCrane_Professions : public ItemVehicle_Professions {
  FIELDS(ItemVehicle_Professions, _hook)
  void Spawn() override;

 private:
  void SetSirens(bool on, float fadeOut) override;
  bool HonksWhenBoarded() const override { return true; }
  Routine Brake() override;
  void AnimateCraftCarsHook(float duration, float angle);
  Ref<Transform> _hook;
};

// On tracks, with a tube that slides in and out.
class ItemTank_Professions : public ItemVehicle_Professions {
  FIELDS(ItemVehicle_Professions, _muzzle, maxMuzzleScale, minMuzzleScale, animationDuration)
  void Spawn() override;

 private:
  Ref<Transform> _muzzle;
  float maxMuzzleScale = 1.1f, minMuzzleScale = 0.8f, animationDuration = 0.5f;
};

// Its driver bounces off the hay into the seat.
class ItemTracktor_Professions : public ItemVehicle_Professions {
  FIELDS(ItemVehicle_Professions, _hay, _charPosOnHey, maxHayScale, minHayScale, arrayCharacterTakeSfx)
  void Spawn() override;

 private:
  bool HonksWhenBoarded() const override { return true; }
  Routine JumpToSeat() override;
  void AnimateHay();
  Ref<Transform> _hay, _charPosOnHey;
  float maxHayScale = 1.04f, minHayScale = 0.96f;
  std::vector<std::string> arrayCharacterTakeSfx{"fx_trampoline2", "fx_impact2"};  // together
};

class ItemWithLighting_Professions : public ItemVehicle_Professions {
  FIELDS(ItemVehicle_Professions, _lightingRenderer, _duration, fColor, sColor)

 private:
  void SetSirens(bool on, float fadeOut) override;
  Routine StartLighting();

  Ref<SpriteRenderer> _lightingRenderer;
  float _duration = 0.25f;  // of each colour
  Color fColor = Color::Red, sColor{0.2f, 0.5f, 1, 1};
  RoutineHandle _flashing;
};

}  // namespace lumo::Story
