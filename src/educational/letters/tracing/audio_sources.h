#pragma once

#include "engine/engine.h"

namespace lumo::Educational::Letters::Tracing {

// Tracing's own tune and sounds, if the scene has them. They obey the app's switches, and the two of the scene
// "Settings" besides.
class AudioSources : public Component {
  FIELDS(Component, backgroundMusic, buttonClickSFX, bubbleSFX, completedSFX, correctSFX, wrongSFX, lockedSFX, starSFX,
         dropStarSFX)
  std::string backgroundMusic;  // none where the host has its own
  std::string buttonClickSFX = "fx_click4", bubbleSFX = "fx_pop1", completedSFX = "fx_cartoonsuccess2",
              correctSFX = "fx_successhigh1", wrongSFX = "fx_wrong7", lockedSFX = "fx_wrong7", starSFX, dropStarSFX;
  static inline Ref<AudioSources> instance;

  static void PlayBackgroundMusic();  // or stops it, when it is muted
  static void PlaySFXClip(const std::string& clip, bool stopCurrentClip = false);
  static void PlayButtonClickSFX() { Play(&AudioSources::buttonClickSFX); }
  static void PlayBubbleSFX() { Play(&AudioSources::bubbleSFX); }
  static void PlayCompletedSFX() { Play(&AudioSources::completedSFX); }
  static void PlayCorrectSFX() { Play(&AudioSources::correctSFX); }
  static void PlayWrongSFX() { Play(&AudioSources::wrongSFX, true); }
  static void PlayLockedSFX() { Play(&AudioSources::lockedSFX); }
  static void PlayStarSFX() { Play(&AudioSources::starSFX); }
  static void PlayDropStarSFX() { Play(&AudioSources::dropStarSFX); }
  void OnWake() override { instance = this; }
  void OnFirstFrame() override { PlayBackgroundMusic(); }

 private:
  static void Play(std::string AudioSources::* clip, bool stopCurrentClip = false);
  std::set<std::string> _played;  // since the last that stopped the others
};

}  // namespace lumo::Educational::Letters::Tracing
