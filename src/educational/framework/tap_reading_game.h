#pragma once

#include "educational/framework/game_base.h"

namespace lumo::Educational {

// A game of some rounds that reads taps itself.
class TapReadingGame : public EducationalGames_GameBase {
  FIELDS(EducationalGames_GameBase, _roundsToPlay)

  void OnUpdate() override {
    for (const Touch& touch : Input::Touches())
      if (_initialized && touch.phase == TouchPhase::Began) ProcessClick(Camera::Main()->ScreenToWorld(touch.position));
  }

 protected:
  virtual void ProcessClick(Vec2 point) {}  // only while the round is open, so two fingers answer once
  void ReportProgress() { onProgressUpdate(_roundsPlayed + 1, _roundsToPlay); }
  bool RoundsRemain() const { return _roundsPlayed < _roundsToPlay; }

  static constexpr float kGlowTime = 2;
  int _roundsToPlay = 3, _roundsPlayed = 0;
};

}  // namespace lumo::Educational
