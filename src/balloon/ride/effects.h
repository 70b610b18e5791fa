#pragma once

#include "balloon/ride/item_balloon.h"
#include "toolkit/scenery/candy_rain.h"

// What comes out of popped balloons. Each effect runs to its end by itself.

namespace lumo::BalloonAdventure {

// Shows what a balloon carried, large, and flies on with it. A new flight takes the place of one that is under way,
// whose arrival is still told on time.
class ItemCorrect : public Component {
  FIELDS(Component, SR_Value, TR_Glow, SR_Body, arrayCounted)
  // Into the progress row. A simple picture, a letter or digit, is white at first and takes its colour on the way.
  void Activate(Vec3 from, Vec3 to, const Ref<Sprite>& sp, Color color, bool isSimple, Callback<> callback);
  void Activate2(Vec3 from, const Ref<Sprite>& sp, Callback<> callback = {});  // up and away
  void SetColorBalloonData(Color colorBody);
  void ShowCount(int count);  // so many stars under a digit
  void Hide();

 private:
  void Begin(Vec3 from, const Ref<Sprite>& sp, Color color);
  Ref<SpriteRenderer> SR_Value, SR_Body;
  Ref<Transform> TR_Glow;
  std::vector<Ref<Transform>> arrayCounted;
  Tween _flight;
};

// Drops, and hops off over the far corner.
class ItemRainBow : public Component {
  FIELDS(Component, swingPower, swingSpeed, TR_Content)
  void Activate(Vec3 p);
  void Hide();
  void OnUpdate() override;

 private:
  float swingPower = 0.3f, swingSpeed = 6;
  Ref<Transform> TR_Content;
  float _timeValue = 0;
};

class WeatherSystem : public Component {
  FIELDS(Component, PS_Weather_Rain, PS_Weather_Snow, SC_RainBow, SC_CandyRain)
  void PlayWeather(BalloonType balloonType, Vec3 p);
  void StopAll();

 private:
  void PlayFor(const std::string& sound, float seconds, float fade);
  Ref<ItemParticleSystem> PS_Weather_Rain, PS_Weather_Snow;
  Ref<ItemRainBow> SC_RainBow;
  Ref<CandyRain> SC_CandyRain;
};

// Is thrown up and sails down on a parachute, which a tap cuts.
class ItemPresent : public Component {
  FIELDS(Component, TR_Parachute, TR_Present, speed, swingPower, swingSpeed)
  void Activate(Vec3 p, const Ref<Sprite>& sp);
  void Hide();
  bool IsIdle() const { return !object->IsActive(); }
  void OnUpdate() override;

 private:
  enum class State { Thrown, Opening, Sailing, Gone };
  void OpenParachute();
  void CutParachute();
  void Fall();

  Ref<Transform> TR_Parachute;
  Ref<SpriteRenderer> TR_Present;
  float speed = 3, swingPower = 15, swingSpeed = 3;
  State _state = State::Thrown;
  float _time = 0, _horizontalDirection = 1, _dropPower = 1;
};

// A figure that crosses the screen or rises, and rushes off when it is tapped.
class ItemAnim : public Component {
  FIELDS(Component, audioClip, speed, isHorizontal)
  void Activate(Vec3 p);
  void OnUpdate() override;

 private:
  std::string audioClip;
  float speed = 5;
  bool isHorizontal = true;
  float _speedUp = 1, _direction = 1, _timeToStart = 0;
};

// Spins while it is shown.
class ItemRotation : public Component {
  FIELDS(Component, time)
  void OnEnable() override;
  void OnDisable() override { Tween::KillTarget(transform); }

 private:
  float time = 4;  // of a turn
};

}  // namespace lumo::BalloonAdventure
