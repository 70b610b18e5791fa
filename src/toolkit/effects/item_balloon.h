#pragma once

#include "engine/engine.h"
#include "framework/ui/item_particle_system.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo {

// A balloon that rises, sways and is popped.
class ItemBalloon : public Component {
 public:
  enum class BalloonType { Color = 0, Smile = 1, Star = 2 };
  enum class Direction { UP = 0, DOWN = 1, LEFT = 2, RIGHT = 3 };
  enum State { kIdle = 0, kFlying = 1, kBursting = 2, kDone = 3 };

  FIELDS(Component, type, audioClip, PS_Blow, GO_Content, SR_Body, SR_Icon, SG, colliderBalloon, setParticleColor,
         _iconSpriteSizer)
  BalloonType type = BalloonType::Color;  // a star keeps its own colour
  std::string audioClip;                  // heard when it pops
  Ref<ItemParticleSystem> PS_Blow;
  Ref<SceneObject> GO_Content;
  Ref<SpriteRenderer> SR_Body, SR_Icon;
  Ref<SortingGroup> SG;
  Ref<Collider> colliderBalloon;
  bool setParticleColor = false;

  void Activate(Vec2 p, float speed);
  void EnterFrame(Direction direction);
  void SetBodyData(Color colorBody);
  void Blow();
  void Hide();
  void ResetPosition() { SetPosition(_initialPosition); }
  void SetBalloonIcon(const Ref<Sprite>& sprite);
  void SetBalloonIconWithSizer(const Ref<Sprite>& sprite);
  void SetBalloonPopSounds(std::string sound) { audioClip = std::move(sound); }
  int GetState() const { return _state; }
  void SetState(int state) { _state = state; }

 private:
  void Place();

  Ref<ItemSpriteSizer> _iconSpriteSizer;
  Vec3 _initialPosition;
  float _speed = 0;
  int _state = kIdle;
  Vec2 _currentPosition, _default;
  float _t = 0;
};

}  // namespace lumo
