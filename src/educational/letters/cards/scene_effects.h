#pragma once

#include "engine/engine.h"

// Effects that a scene binds to its buttons and events.
namespace lumo::Educational::Letters {

// Shows a particle of the ParticlesController where it stands: its own, or the one that is asked for. A single
// character floats away as itself.
class ParticleEffect : public Component {
  FIELDS(Component, particleScale, value)
  METHODS(Component, Play)
  float particleScale = 1;
  std::string value;
  void Play(const std::string& charID = "");
};

// A jolt, after which the object is back where it started.
class JoltEffect : public Component {
  METHODS(Component, Play)
  void Play();
  void OnFirstFrame() override { _position = Position(); }

 private:
  virtual Tween Jolt() = 0;
  Vec3 _position;
};

class PunchEffect : public JoltEffect {
  Tween Jolt() override { return Tween::PunchPosition(this, transform->Up(), {}); }
};

class ShakeEffect : public JoltEffect {
  Tween Jolt() override { return Tween::ShakePosition(this, {.strength = 3}); }
};

class AudioTrigger : public Component {
  FIELDS(Component, soundName)
  METHODS(Component, PlayEffect, PlayBackground)
  std::string soundName;
  void PlayEffect();
  void PlayBackground();
};

}  // namespace lumo::Educational::Letters
