#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

class EducationalGames_GameBase;

// The lobby's hint hand. It decides when a hint comes and how it looks; the game decides what it points at.
class EducationalGamesHelper : public Component {
  FIELDS(Component, GO_Hand, maxTimer)
  Event<> onHelpRequested;  // once, when the idle time has run out
  Ref<SceneObject> GO_Hand;
  float maxTimer = 8;

  // Watches over a child who is stuck in that game, until there is none: who only taps what wants to be dragged is
  // shown how it goes, and who is idle hears the question again.
  void WatchOver(const Ref<EducationalGames_GameBase>& game);

  void ActivateHelper();  // hints may come, and the idle time starts
  void ResetHelper();     // the child did something
  void HideHelper();
  void DisableHelper();  // until the next ActivateHelper
  bool IsHelperDisabled() const { return _helperDisabled; }

  // Dropped while hints are disabled, and within a second of the last one.
  void ShowTapHelper(Vec3 tapPosition, bool isForced, bool disableAfterShow = false);
  void ShowDragHelper(Vec3 from, Vec3 to, bool isForced, Ease ease = Ease::Linear, Callback<> AfterHelperEvent = {},
                      float time = 2);

  void OnUpdate() override;

 private:
  struct Stroke {
    Vec3 from, to;
    float seconds;
    int passes;
    Ease ease;
    Ref<Collider> thing = nullptr;  // the hand moves along with it, and goes with it
  };
  enum class Question { Awaited, Heard, Over };
  void CountDown();
  void HearOutTheQuestion();
  void NoticeVainTap(const Touch& touch);
  void RemindIdleChild();
  bool MayShow();
  Routine Show(Stroke stroke, bool isForced, Callback<> afterwards);
  void Reach(const Stroke& stroke, Vec3 drift, float share);

  static constexpr float _spamMaxTimer = 1;
  float _currentTimer = 0, _currentSpamTimer = 0;
  bool _helperDisabled = false;
  Question _question = Question::Over;

  Ref<EducationalGames_GameBase> _game;
  std::optional<Vec2> _pressedDraggable;  // where the finger came down on it
  int _vainTaps = 0;
  float _idleTime = 0;
  bool _isShown = false;
};

// The light behind an item that pulses while the hint points at it. One glow pulses at a time.
class HelperGlow : public Component {
  FIELDS(Component, SR_Main)
  Ref<SpriteRenderer> SR_Main;

  void Animate(float duration);
  void Disable();
};

}  // namespace lumo::Educational
