#pragma once

#include "toolkit/layout/spawn_places.h"

namespace lumo {

namespace BalloonAdventure {

// Sways as it falls.
class ItemCandy : public Component {
  FIELDS(Component, SR, powerRotation, speedRotation, gravityY)
  Ref<SpriteRenderer> SR;  // the picture, on a child
  float powerRotation = 25, speedRotation = 3;
  float gravityY = -0.12f;  // each second, a step of the fall gets longer by this
  bool active = false;

  void Activate(const Ref<Sprite>& sprite, Vec3 position);
  void EnterFrame();
  void Hide();

 private:
  void Sway();
  Vec3 _position;
  float _accelerationY = 0;  // the fall in a sixtieth of a second
  float _timeValue = 0;
};

}  // namespace BalloonAdventure

// A shower of candies from above the screen.
class CandyRain : public Component {
  FIELDS(Component, arraySprites, arrayItemCandy, candyTime, dataTimer)
  METHODS(Component, Play, Hide)
  std::vector<Ref<Sprite>> arraySprites;
  std::vector<Ref<BalloonAdventure::ItemCandy>> arrayItemCandy;
  float candyTime = 4;  // seconds; what falls then falls to the end
  DataTimer dataTimer;  // from one to the next

  void Play();
  void Hide();
  void OnUpdate() override;

 private:
  enum { kOff = 0, kRaining = 1, kFinishing = 2 };
  void Init();
  bool MoveCandies();  // whether any is in the air
  void DropOne();
  Ref<BalloonAdventure::ItemCandy> GetFreeCandy() const;

  SpawnPlaces _spawnPlaces;
  int _state = kOff;
  float _candyTimeValue = 0;
  bool _init = false;
};

}  // namespace lumo
