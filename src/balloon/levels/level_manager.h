#pragma once

#include "balloon/levels/parallax.h"

// Each level of the balloon ride is a scene with one manager, which moves its landscape and knows its places.

namespace lumo::BalloonAdventure {

class LevelManager : public Component {
  FIELDS(Component, _parallax, _bgMusic)
  virtual Vec3 VehiclePoint() const { return {}; }
  virtual Vec3 MinigameBottomPoint() const { return {}; }
  virtual bool IsAirborne() const { return false; }  // no ground for the little games to stand on
  const std::string& BgMusic() const { return _bgMusic; }

  virtual void Init();
  virtual void PerformBoost(Callback<> onComplete = {}) = 0;
  virtual void ShowProgress(float) {}  // the share of its elements that is collected
  virtual void WelcomeFriends() {}     // at the end
  void UpdateFrame(float speed);       // the way that the ride made in this frame

 private:
  Ref<ParallaxController> _parallax;
  std::string _bgMusic;
  bool _initIsCompleted = false;
};

// No vehicle and no little games: balloons just rise, and the more are collected, the more musicians walk along.
class ClassicLevelManager : public LevelManager {
  FIELDS(LevelManager, _band, _joinSounds)
  void Init() override;
  void PerformBoost(Callback<> = {}) override { Log::Info("classic level does not need boost"); }
  void ShowProgress(float share) override;

 private:
  std::vector<Ref<Transform>> _band;     // where they walk in the end
  std::vector<std::string> _joinSounds;  // of each, with its instrument
};

class VehiclePositioner : public Component {
  FIELDS(Component, _vehiclePoint)
  Vec3 VehiclePos() const { return _vehiclePoint->Position(); }

 private:
  Ref<Transform> _vehiclePoint;
};

class SimpleLevelManager : public LevelManager {
  FIELDS(LevelManager, _minigameBottomPoint, _isAirborne, _friends)
  Vec3 VehiclePoint() const override { return _vehiclePoint; }
  Vec3 MinigameBottomPoint() const override { return _minigameBottomPoint->Position(); }
  bool IsAirborne() const override { return _isAirborne; }
  void Init() override;
  void PerformBoost(Callback<> = {}) override {}  // the ride's speed does it all
  void WelcomeFriends() override;

 private:
  Ref<Transform> _minigameBottomPoint;
  std::vector<Ref<Transform>> _friends;  // who wait for the driver
  bool _isAirborne = false;
  Vec3 _vehiclePoint;
};

}  // namespace lumo::BalloonAdventure
