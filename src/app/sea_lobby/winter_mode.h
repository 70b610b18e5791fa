#pragma once

#include "app/sea_lobby/scroll_main_lobby.h"
#include "framework/core/core_variable.h"

namespace lumo {

// Seasonal particles that can be taken away.
struct PauseableParticle {
  Ref<ParticleSystem> Particle;
  RECORD(Particle)
  void Show() { Particle->SetActive(true); }
  void Hide() { Particle->SetActive(false); }
};

// The sea's winter dress: it snows, and once in a run the sleigh flies by.
class WinterMode : public Component {
  FIELDS(Component, _arraySnowParticles, _winterThings, _isWinterModeState, _santaAnimationGO, _mainLobbyScrollAnimator)
  METHODS(Component, OnSantaAnimationStartEvent, OnSantaSound, OnSantaAnimationEndEvent)
  void OnSantaAnimationStartEvent();
  void OnSantaSound();
  void OnSantaAnimationEndEvent();

  void OnWake() override;
  void OnFirstFrame() override;
  void OnDestroy() override { OnSantaAnimationEndEvent(); }

 private:
  void OnScrollEnd();

  static inline PerRun<bool> _IsSantaAnimationUsed = false;
  std::vector<PauseableParticle> _arraySnowParticles;
  std::vector<Ref<SceneObject>> _winterThings;
  Ref<BooleanVariable> _isWinterModeState;
  Ref<SceneObject> _santaAnimationGO;
  Ref<MainScrollAnimation> _mainLobbyScrollAnimator;
};

}  // namespace lumo
