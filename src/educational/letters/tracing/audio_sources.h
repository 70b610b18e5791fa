#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

// Tracing's own tune and sounds. They obey the app's switches, and the two of the scene "Settings" besides.
class AudioSources : public Component {
  FIELDS(Component, backgroundMusic, buttonClickSFX, correctSFX, lockedSFX)
  std::string backgroundMusic;  // none where the host has its own
  std::string buttonClickSFX = "fx_click4", correctSFX = "fx_successhigh1", lockedSFX = "fx_wrong7";
  static inline Ref<AudioSources> instance;

  void PlayBackgroundMusic() const;  // or stops it, when it is muted
  void PlaySFXClip(const std::string& clip) const;
  void PlayButtonClickSFX() const { PlaySFXClip(buttonClickSFX); }
  void PlayCorrectSFX() const { PlaySFXClip(correctSFX); }
  void PlayLockedSFX() const { PlaySFXClip(lockedSFX); }
  void OnWake() override { instance = this; }
  void OnFirstFrame() override { PlayBackgroundMusic(); }
};

}  // namespace lumo::Educational::Letters::Tracing
