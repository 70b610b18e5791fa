#pragma once

#include "engine/engine.h"

namespace lumo {

// Drifts across the sky; from the left edge it comes back at the right one.
class ItemCloud : public Component {
 public:
  enum class Direction { Left = 0, Right = 1 };
  FIELDS(Component, _renderer, _speed)
  void Init(Direction dir);
  void Move();
  void ResetPosition() { SetPosition(_rightBoundPos); }
  Vec3 Dir() const { return {_direction == Direction::Right ? 1.0f : -1.0f, 0}; }

 protected:
  Ref<SpriteRenderer> _renderer;

 private:
  float _speed = 0.1f;  // units a second
  Direction _direction = Direction::Left;
  Vec3 _rightBoundPos, _leftBoundPos;  // just outside the screen
};

class CloudsContainer : public Component {
  FIELDS(Component, _direction, _clouds)
  METHODS(Component, Init, Move, Stop)
  void Init();
  void Move() { _isMoving = true; }
  void Stop() { _isMoving = false; }
  void OnUpdate() override;

 private:
  ItemCloud::Direction _direction = ItemCloud::Direction::Left;
  std::vector<Ref<ItemCloud>> _clouds;
  bool _isMoving = false;  // not before the clouds know where the screen ends
};

// One of a CloudSystem, which gives it another speed and size for each way across.
class ItemCloudV : public ItemCloud {
  FIELDS(ItemCloud, TR, speed, _ShouldRescale)
  Ref<Transform> TR;  // the picture
  float speed = 0;
  int direction = -1;
  Vec3 position, defaultPosition;  // local
  bool active = false;

  using ItemCloud::Init;
  void Init() { defaultPosition = transform->LocalPosition(); }
  void Activate(Vec3 p, float passSpeed, int passDirection);
  void Hide();
  void SetColor(bool anim, Color color);
  void SpeedMultiplier(float mult) { speed = mult == 1 ? _defSpeed : speed * mult; }
  void EnterFrame();
  void SetSprite(const Ref<Sprite>& sp2) { _renderer->sprite = sp2; }

 private:
  float _defSpeed = 0;         // of this way across
  bool _ShouldRescale = true;  // else it keeps its size and the speed it was given in the scene
};

// Clouds that drift from one marker to the other, at a speed that the game can change.
class CloudSystem : public Component {
  FIELDS(Component, arrayClouds, TR_Point1, TR_Point2, speedMinCloud, speedMaxCloud, direction, colorClouds,
         startsItself)
  METHODS(Component, Init, Activate, ChangeSpeed, Hide)
  std::vector<Ref<ItemCloudV>> arrayClouds;
  Ref<Transform> TR_Point1, TR_Point2;  // clouds end at the first, on the left, and start again at the second
  float speedMinCloud = 0.2f, speedMaxCloud = 0.5f;
  int direction = -1;   // the sign of the way along x
  int cloudsState = 0;  // 1 while they move
  Event<float> OnSpeedMultiplier;
  Color colorClouds;
  bool startsItself = false;

  void Init();
  void Activate();
  void SetColor(Color color, bool anim);
  void ChangeSpeed(float speedMult) {
    OnSpeedMultiplier.Raise(speedMult);
  }  // of the present speed; 1 gives the usual one back
  void Hide();
  void EnterFrame();
  void OnFirstFrame() override;
  void OnUpdate() override { EnterFrame(); }

 private:
  float NewSpeed() const { return Random::Range(speedMinCloud, speedMaxCloud); }
};

}  // namespace lumo
