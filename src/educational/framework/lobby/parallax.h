#pragma once

#include "engine/engine.h"

// The landscape that scrolls past the guide from one game to the next.
namespace lumo::Educational {

enum class PARALLAX_LAYER { GROUND, MOUNTAINS, SKY, OTHER };

// A stretch of one layer. It moves to the left, and what leaves there comes back on the right.
class Parallax : public Component {
  FIELDS(Component, moveSpeed, arrayParallaxVersions, parallaxActive, offsetOut, offsetIn)
  Event<> ZeroPositionReachedEvent;  // in every frame in which it moves left of the middle
  Event<Ref<Parallax>> onReset;      // just before it comes back
  float moveSpeed = 1;
  std::vector<Ref<SceneObject>> arrayParallaxVersions;  // its looks
  bool parallaxActive = false;
  float offsetOut = 0, offsetIn = 0;  // local

  void ActivateRandomVersion();
  void SetParallaxActive(bool active) { parallaxActive = active; }
  void PlaceAt(float x) { transform->SetLocalPosition(Vec2{x, transform->LocalPosition().y}); }
  void OnUpdate() override;
};

struct ParallaxToLayer {
  PARALLAX_LAYER layer = PARALLAX_LAYER::OTHER;
  Ref<Parallax> parallax;
  RECORD(layer, parallax)
};

// Counts the stretches of ground that come back, and tells the moments of a walk.
class ParallaxActivator : public Component {
  FIELDS(Component, arrayParallaxToLayer)
  std::vector<ParallaxToLayer> arrayParallaxToLayer;

  struct Moments {
    Callback<> onFirstCycle;                      // the ground that the walk began on is out of sight
    Callback<Ref<Transform>> onLastCycleStarted;  // this ground comes in last
    Callback<> onPlayerIdlePositionReached;       // its middle has reached the given point
    Callback<> onFinished;                        // and the screen's; told in every frame until the ground is stopped
  };
  void Activate(int targetCycles, Vec3 playerWalkingPosition, Moments moments);
  void SetOnlyLayerActive(PARALLAX_LAYER layer);
  void SetAllLayersActive();
  void CentreLastGround();  // exactly, however long the last frame was; the other stretches wait on its right
  float GroundMoveSpeed() const { return Stretches(PARALLAX_LAYER::GROUND).at(0)->moveSpeed; }

  void OnEnable() override;
  void OnUpdate() override;

 private:
  std::vector<Ref<Parallax>> Stretches(PARALLAX_LAYER layer) const;
  void OnGroundReset(Ref<Parallax> ground);

  Moments _moments;
  Ref<Parallax> _lastParallax;
  int _currentCycles = 0, _targetCycles = 0;
  Vec3 _playerWalkingPosition;
};

}  // namespace lumo::Educational
