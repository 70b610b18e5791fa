#pragma once

#include "balloon/content/ride_data.h"
#include "framework/ui/item_particle_system.h"
#include "toolkit/layout/spawn_places.h"

namespace lumo::BalloonAdventure {

// Balloons, presents and figures lie on a layer of their own, so that a finger finds them over anything else.
constexpr QueryFilter kTouchables{.layerMask = 1 << 8};

// Balloons have escaped this far to the left, and the band in which figures move is measured from it.
Vec2 PointEdge();

// One balloon of the ride's pools. Its kind never changes; body, colour and what it carries do with each flight.
class ItemBalloon : public Component {
  FIELDS(Component, balloonType, soundClipTap, arraySoundClips, PS_Blow, _visualContainer, SR_Body_Stroke, SR_Body,
         SR_Blik, SR_Icon, iconSize, colliderBalloon, setParticleColor)
  enum class State { Hidden, Flying, Popping, Popped, Escaped };

  BalloonType balloonType = BalloonType::none;
  std::string soundClipTap;                  // the pop
  std::vector<std::string> arraySoundClips;  // what its kind says or plays after that
  Ref<SpriteRenderer> SR_Body, SR_Icon;
  DataElement dataElement;

  void SetBodyData(const DataShape& shape, Color colorBody);
  void SetBalloonValue(const DataElement& element);
  void SetBalloonIcon(const Ref<Sprite>& sprite) { ShowFitted(SR_Icon, sprite, iconSize); }
  void Activate(const DataSpawnPoint& spawnPoint, float scale, float ySpeed, bool isClassicLevel);
  void EnterFrame(float speedScale, float speed);
  void Blow();
  void Hide();
  State GetState() const { return _state; }

 private:
  void Fly(float speedScale, float speed);
  void Swing();

  Ref<ItemParticleSystem> PS_Blow;  // or none
  Ref<Transform> _visualContainer;
  Ref<SpriteRenderer> SR_Body_Stroke, SR_Blik;
  Vec2 iconSize{1.5f, 1.5f};
  Ref<Collider> colliderBalloon;
  bool setParticleColor = false;

  State _state = State::Hidden;
  float _t = 0;  // the swing's clock; after the pop, the seconds until it may be used again
  float _ySpeed = 0, _additionalAccel = 0;
  bool _isClassicLevel = false;
};

}  // namespace lumo::BalloonAdventure
