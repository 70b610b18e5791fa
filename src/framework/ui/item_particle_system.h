#pragma once

#include "engine/engine.h"

namespace lumo {

// Several particle systems played as one effect.
class ItemParticleSystem : public Component {
  FIELDS(Component, arrayParticles, isActive, isOn, isPlaying, time, persistOnParentDisable, autoStopWithAnimation)
  METHODS(Component, Play, Stop, Hide)
  std::vector<Ref<ParticleSystem>> arrayParticles;
  bool isActive = false;  // its object is shown
  bool isOn = false;      // it is wanted to play
  bool isPlaying = false;
  float time = 0;                       // stops itself after so many seconds; 0 never
  bool persistOnParentDisable = false;  // plays on below a hidden parent
  bool autoStopWithAnimation = false;

  void Play();           // always from empty
  void Stop(bool anim);  // with animation, living particles end by themselves
  void Hide();
  void SetColor(Color color);

  void OnEnable() override;
  void OnDisable() override;

 private:
  void PlayEffect();
  CallId _autoStop{};
};

}  // namespace lumo
