#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

// The lobby's hint hand. It decides when a hint comes and how it looks; the game decides what it points at.
class EducationalGamesHelper : public Component {
  FIELDS(Component, GO_Hand, maxTimer)
  Event<> onHelpRequested;  // once, when the idle time has run out
  Ref<SceneObject> GO_Hand;
  float maxTimer = 8;

  void ActivateHelper();  // hints may come, and the idle time starts
  void ResetHelper();     // the child did something
  void HideHelper();
  void DisableHelper();  // until the next ActivateHelper
  bool IsHelperDisabled() const { return _helperDisabled; }
  bool IsHintComing() const { return !_helperDisabled && _currentTimer > 0; }

  // Dropped while hints are disabled, and within a second of the last one.
  void ShowTapHelper(Vec3 tapPosition, bool isForced, bool disableAfterShow = false);
  void ShowDragHelper(Vec3 from, Vec3 to, bool isForced, Ease ease = Ease::Linear, Callback<> AfterHelperEvent = {},
                      float time = 2);

  struct Gesture {
    Vec2 from;
    std::optional<Vec2> to;  // none for a tap
  };
  // What the hand would show if `hint` ran with hints enabled. It shows nothing and keeps its state.
  std::optional<Gesture> Rehearse(const Callback<>& hint);

  void OnUpdate() override;

 private:
  struct Stroke {
    Vec3 from, to;
    float seconds;
    int passes;
    Ease ease;
  };
  bool Accepts(const Gesture& gesture);
  Routine Show(Stroke stroke, bool isForced, Callback<> afterwards);

  static constexpr float _spamMaxTimer = 1;
  float _currentTimer = 0, _currentSpamTimer = 0;
  bool _helperDisabled = false, _isRehearsing = false;
  std::optional<Gesture> _rehearsed;
};

// The light behind an item that pulses while the hint points at it. One glow pulses at a time.
class HelperGlow : public Component {
  FIELDS(Component, SR_Main)
  Ref<SpriteRenderer> SR_Main;

  void Animate(float duration);
  void Disable();
};

}  // namespace lumo::Educational
