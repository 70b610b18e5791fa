/*
 * Plays tweens and sequences. Seek puts a tween at a moment of its own time: it works out the pass
 * and the place within it, shows the value and runs callbacks. For a sequence it goes through
 * PlaySequence, which walks pass by pass, and MovePlayhead, which walks from one step's border to
 * the next and calls Seek on the steps on the way. Times closer than kTimeRounding count as the
 * same. A callback may end the sequence, so the loops look at `over` again as they go.
 */
#include <algorithm>
#include <cmath>

#include "engine/tween/tween_state.h"

namespace lumo {

void Call(TweenState& tween, TweenCall which) {
  auto index = static_cast<size_t>(which);
  if (tween.calls >> index & 1) Guarded([&] { tween.callbacks[index](); });
}

namespace {

double EndOf(const SequenceStep& step) { return step.tween ? step.start + step.tween->Total() : step.start; }

// What can't be played any more is passed by.
bool IsSkipped(const TweenState& step) { return step.over || step.IsGone(); }

void PutAtEnd(TweenState& tween) {
  if (!tween.valuesRead || IsSkipped(tween)) return;
  tween.begun = tween.finished = true;
  if (!tween.IsSequence()) return ShowEnd(tween);

  // A yoyo with an even number of loops ends where it began, so its steps go to their start.
  bool backAgain = tween.loopType == LoopType::Yoyo && tween.loops % 2 == 0;
  tween.pass = tween.loops - 1;
  tween.playhead = backAgain ? 0 : tween.length;
  for (auto& step : tween.steps)
    if (step.tween) backAgain ? PutAtStart(*step.tween) : PutAtEnd(*step.tween);
}

// Where the playhead stands after that time in that pass.
double PlayheadAt(const TweenState& sequence, int pass, double within) {
  if (std::isinf(sequence.length)) return within;
  // Odd passes of a yoyo run backwards: with length 4, 1 second into pass 1 is place 3.
  bool back = sequence.loopType == LoopType::Yoyo && pass % 2 == 1;
  double place = back ? sequence.length - within : within;
  if (sequence.length == 0 || (sequence.ease == Ease::Linear && sequence.curve.keys.empty())) return place;

  // The clamp keeps an ease that overshoots from driving the playhead out of the sequence.
  return Clamp01(EasedPosition(sequence, static_cast<float>(place / sequence.length))) * sequence.length;
}

// The next moment after the playhead at which a step begins or ends, at the most `to`.
double NextMoment(const TweenState& sequence, double to) {
  double next = to, after = sequence.playhead + kTimeRounding;
  for (auto& step : sequence.steps) {
    // Steps are sorted by start, so none further on can come sooner.
    if (step.start > next) break;
    if (step.start > after) next = step.start;
    double end = EndOf(step);
    if (end > after && end < next) next = end;
  }
  return next;
}

double PreviousMoment(const TweenState& sequence, double to) {
  double next = to, before = sequence.playhead - kTimeRounding;
  for (auto& step : sequence.steps) {
    if (step.start < before && step.start > next) next = step.start;
    double end = EndOf(step);
    if (end < before && end > next) next = end;
  }
  return next;
}

void PlayForward(TweenState& sequence, double from, double to) {
  for (auto& step : sequence.steps) {
    if (sequence.over || step.start > to + kTimeRounding) return;
    if (!step.tween) {
      // A callback at `from` already ran when the playhead arrived there, so the range leaves it
      // out and takes in `to`.
      if (step.start > from + kTimeRounding) Guarded([&] { step.call(); });
      continue;
    }
    TweenState& tween = *step.tween;
    if (tween.finished || IsSkipped(tween)) continue;
    Seek(tween, to - step.start);
    if (tween.finished && !IsSkipped(tween)) Call(tween, TweenCall::Complete);
  }
}

void PlayBack(TweenState& sequence, double from, double to) {
  // Tweens go back first and callbacks follow in a loop of their own, so a callback finds the
  // values of the new moment.
  for (size_t i = sequence.steps.size(); i-- > 0 && !sequence.over;) {
    auto& step = sequence.steps[i];
    if (!step.tween || !step.tween->begun || IsSkipped(*step.tween)) continue;
    if (step.start >= to - kTimeRounding) {
      PutAtStart(*step.tween);
    } else if (EndOf(step) > to + kTimeRounding) {
      Seek(*step.tween, to - step.start);
    }
  }
  for (size_t i = sequence.steps.size(); i-- > 0 && !sequence.over;) {
    auto& step = sequence.steps[i];
    bool isPassed = step.start >= to - kTimeRounding && step.start < from - kTimeRounding;
    if (isPassed && !step.tween) Guarded([&] { step.call(); });
  }
}

// Goes through all moments on the way one by one, so that a long frame shows nothing that many short ones would not.
void MovePlayhead(TweenState& sequence, double to) {
  if (std::abs(to - sequence.playhead) <= kTimeRounding) return;
  if (to > sequence.playhead) {
    while (sequence.playhead < to && !sequence.over) {
      double from = std::exchange(sequence.playhead, NextMoment(sequence, to));
      PlayForward(sequence, from, sequence.playhead);
    }
  } else {
    while (sequence.playhead > to && !sequence.over) {
      double from = std::exchange(sequence.playhead, PreviousMoment(sequence, to));
      PlayBack(sequence, from, sequence.playhead);
    }
  }
}

void BeginNextPass(TweenState& sequence) {
  ++sequence.pass;
  if (sequence.loopType == LoopType::Yoyo) return;  // goes on from where it is
  // Backwards, so that where two steps move the same value the earlier one writes last and its
  // start value remains.
  for (size_t i = sequence.steps.size(); i-- > 0;) {
    TweenState* step = sequence.steps[i].tween;
    if (!step) continue;
    if (sequence.loopType == LoopType::Restart) {
      PutAtStart(*step);
    } else {
      // Incremental leaves the values where they are and lets the steps read a new start when they
      // begin again.
      step->begun = step->finished = false;
      GoOnFromHere(*step);
    }
  }
  sequence.playhead = TweenState::kBeforeAll;
}

void GoBackToPreviousPass(TweenState& sequence) {
  --sequence.pass;
  if (sequence.loopType == LoopType::Yoyo) return;
  for (auto& step : sequence.steps)
    if (step.tween) PutAtEnd(*step.tween);
  // Beyond the end, so that callbacks at the very end count as passed on the way back.
  sequence.playhead = sequence.length + 1;
}

void PlaySequence(TweenState& sequence, int pass, double within) {
  // Passes are finished one at a time, so going from pass 0 to 2 still runs the callbacks of pass
  // 1.
  while (sequence.pass < pass) {
    MovePlayhead(sequence, PlayheadAt(sequence, sequence.pass, sequence.length));
    if (sequence.over) return;
    BeginNextPass(sequence);
  }
  while (sequence.pass > pass) {
    MovePlayhead(sequence, PlayheadAt(sequence, sequence.pass, 0));
    if (sequence.over) return;
    GoBackToPreviousPass(sequence);
  }
  MovePlayhead(sequence, PlayheadAt(sequence, pass, within));
}

}  // namespace

static void ShowPass(const TweenState& tween, int pass, float position) {
  if (tween.loopType == LoopType::Yoyo && pass % 2 == 1) position = 1 - position;
  Show(tween, position, tween.loopType == LoopType::Incremental ? pass : 0);
}

// An endless tween has loops -1 and shows the end of its first pass. An incremental one from 0 to
// 5 with 3 loops ends at 15.
void ShowEnd(const TweenState& tween) { ShowPass(tween, std::max(tween.loops, 1) - 1, 1); }

void PutAtStart(TweenState& tween) {
  if (tween.begun && !IsSkipped(tween)) {
    for (size_t i = tween.steps.size(); i-- > 0;)
      if (TweenState* step = tween.steps[i].tween) PutAtStart(*step);
    if (!tween.IsSequence()) Show(tween, 0);
  }
  // valuesRead stays set, so a replayed step starts from the values it read the first time.
  tween.begun = tween.finished = false;
  tween.pass = 0;
  tween.playhead = TweenState::kBeforeAll;
}

// Puts a tween at a moment of its own time, and tells what it passed on the way there.
void Seek(TweenState& tween, double time) {
  double running = time - tween.delay;
  if (!tween.begun) {
    if (running < -kTimeRounding) return;
    tween.begun = true;
    if (!tween.valuesRead && !tween.IsSequence()) ReadStart(tween);
    tween.valuesRead = true;
    Call(tween, TweenCall::Start);
    if (tween.over) return;
  }
  running = std::max(running, 0.0);

  bool finished = time >= tween.Total() - kTimeRounding;
  int pass = 0;
  double within = tween.length;
  if (finished) {
    pass = tween.loops - 1;
  } else if (std::isinf(tween.length)) {
    within = running;
  } else if (tween.length > kTimeRounding) {
    // With length 0.5, a running time of 1.2 is pass 2 with 0.2 within. The rounding moves a time
    // a hair short of a border into the next pass, where `within` would fall below 0 and is held
    // at 0.
    pass = static_cast<int>((running + kTimeRounding) / tween.length);
    within = std::max(running - pass * tween.length, 0.0);
  }

  if (tween.IsSequence()) {
    PlaySequence(tween, pass, within);
  } else if (!tween.setAtOnce) {
    ShowPass(tween, pass, within < tween.length ? static_cast<float>(within / tween.length) : 1);
  }
  if (!tween.over) Call(tween, TweenCall::Update);
  // Follows the time asked for, so going back makes a finished step playable again.
  tween.finished = finished;
}

}  // namespace lumo
