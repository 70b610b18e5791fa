#pragma once

#include "engine/engine.h"

namespace lumo::Puzzles {

// Actions and waits, played in order: GameSequence::Create()->AddInterval(1)->AddCallBack(action)->Play().
class GameSequence : public Component {
  FIELDS(Component)
  bool isPlaying = false;

  static Ref<GameSequence> Create();  // one that was killed, or a new one
  Ref<GameSequence> AddCallBack(Callback<> action) { return Add(std::nullopt, std::move(action)); }
  Ref<GameSequence> AddDelay(float interval, Callback<> action) { return Add(interval, std::move(action)); }
  Ref<GameSequence> AddInterval(float interval) {
    return Add(interval, [] {});
  }
  void Play();
  void Restart();
  void Kill();

 private:
  struct Frame {
    std::optional<float> delay;
    Callback<> action;
  };
  Ref<GameSequence> Add(std::optional<float> delay, Callback<> action);  // none without an action
  Routine PlayFrames();

  static inline PerRun<std::vector<Ref<GameSequence>>> ArrayGameSequences;
  std::vector<Frame> _arraySequence;
  int _run = 0;  // counts the times it was played
};

enum class TutorialState { MotionCycleEnd = 0, MotionCycleReset = 1, TutorialEnd = 2 };

// A hand that drags from one point to another three times, or wags beside a point. The caller speaks its lines.
class GameTutorial : public Component {
  FIELDS(Component, TR_handShowing, TR_handPointing, handShowingSound, handPointingSound)
  Ref<Transform> TR_handShowing, TR_handPointing;
  std::string handShowingSound = "fx_tx_can_you_solve_this", handPointingSound = "fx_tx_thereissomethingleft";

  void StartHandShowing(Vec2 startPos, Vec2 endPos, Callback<TutorialState> report);
  void StartBackAndForth(Vec2 startPos, Callback<TutorialState> report);
  void KllHandShowing() { tutorialSequence.Kill(); }

 private:
  Tween tutorialSequence;
};

}  // namespace lumo::Puzzles
