/*
 * Turns the calls on a Tween handle into changes of its TweenState, and builds sequences. A handle
 * remembers the state's life, and State gives nothing once that has changed, so setters then
 * change nothing. Setters that affect the shown value go through SetUp, which takes back an end
 * already reached, changes the state and reaches the end again. The Sequence methods check that
 * the sequence is still open and place a step by its start time through AddStep.
 */
#include "engine/tween/tween.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/time/time.h"
#include "engine/tween/tween_state.h"

namespace lumo {

Tween::Tween(TweenState& state) : state_(&state), life_(state.life) {}

TweenState* Tween::State() const { return state_ && state_->life == life_ ? state_ : nullptr; }

namespace {

// What is set up after a tween of no length has reached its end, inside its own call, moves it once more.
template <class Change>
void SetUp(TweenState* tween, Change change) {
  if (!tween) return;
  TakeBackEnd(*tween);
  change(*tween);
  ReachEndAtOnce(*tween);
}

}  // namespace

void ReachEndAtOnce(TweenState& tween) {
  // A step waits for its sequence and a delayed tween for its time; SetDelay(1) on a tween of no
  // length therefore takes its end back until then.
  if (tween.IsSequence() || tween.sequence || tween.begun || tween.length > 0 || tween.delay > 0) return;
  ReadStart(tween);
  ShowEnd(tween);
  tween.setAtOnce = true;
}

void TakeBackEnd(TweenState& tween) {
  if (!tween.setAtOnce || tween.begun) return;
  // Puts the start value back before ReadStart runs again, or the end just shown would be read as
  // the new start.
  tween.property->write(tween, tween.start);
  tween.setAtOnce = tween.valuesRead = false;
}

Tween& Tween::SetEase(Ease ease, float overshootOrAmplitude, float period) {
  SetUp(State(), [&](TweenState& tween) {
    tween.ease = ease;
    tween.overshoot = overshootOrAmplitude;
    tween.period = period;
    // A curve would win over the ease in EasedPosition, so it has to go.
    tween.curve = {};
  });
  return *this;
}

Tween& Tween::SetEase(Curve curve) {
  SetUp(State(), [&](TweenState& tween) { tween.curve = std::move(curve); });
  return *this;
}

Tween& Tween::SetDelay(float seconds) {
  SetUp(State(), [&](TweenState& tween) { tween.delay = std::max(seconds, 0.0f); });
  return *this;
}

Tween& Tween::SetLoops(int count, LoopType type) {
  SetUp(State(), [&](TweenState& tween) {
    tween.loops = count < 0 ? -1 : std::max(count, 1);
    tween.loopType = type;
  });
  return *this;
}

Tween& Tween::SetRelative(bool relative) {
  SetUp(State(), [&](TweenState& tween) { tween.relative = relative; });
  return *this;
}

Tween& Tween::SetFrom(float x, float y, float z, float w) {
  SetUp(State(), [&](TweenState& tween) {
    if (tween.IsSequence() || tween.begun) return;
    tween.from = {x, y, z, w};
    tween.hasFrom = true;
    tween.property->write(tween, tween.from);
  });
  return *this;
}

Tween& Tween::SetFrom(float start) { return SetFrom(start, start, start, start); }

Tween& Tween::SetFrom(Vec3 start) {
  TweenState* tween = State();
  // A Vec3 has no fourth value; the present one is read so that a colour keeps its alpha.
  float alpha = tween && !tween->IsSequence() ? tween->property->read(*tween).w : 0;
  return SetFrom(start.x, start.y, start.z, alpha);
}

Tween& Tween::SetId(std::string id) {
  if (TweenState* tween = State()) tween->id = std::move(id);
  return *this;
}

Tween& Tween::SetId(const Ref<Object>& id) {
  if (TweenState* tween = State()) tween->idObject = id;
  return *this;
}

Tween& Tween::SetTarget(const Ref<Object>& target) {
  if (TweenState* tween = State()) SetTweenTarget(*tween, target);
  return *this;
}

Tween& Tween::SetUnscaled(bool unscaled) {
  if (TweenState* tween = State()) tween->unscaled = unscaled;
  return *this;
}

Tween& Tween::SetCallback(int which, Callback<> call) {
  TweenState* tween = State();
  if (!tween) return *this;
  auto bit = static_cast<uint8_t>(1u << which);
  // The bit tells Call whether there is something to run; an empty callback clears it.
  tween->calls = static_cast<uint8_t>(call ? tween->calls | bit : tween->calls & ~bit);
  tween->callbacks[which] = std::move(call);
  return *this;
}

bool Tween::IsActive() const {
  TweenState* tween = State();
  return tween && !tween->finished;
}

bool Tween::IsPlaying() const { return IsActive() && !State()->paused; }

void Tween::Pause() {
  if (TweenState* tween = State()) tween->paused = true;
}

void Tween::Play() {
  TweenState* tween = State();
  if (!tween || !tween->paused) return;
  tween->paused = false;
  tween->waitsFrame = Time::Frame();
}

void Tween::Kill() {
  if (TweenState* tween = State()) KillTween(*tween);
}

void Tween::Complete() {
  if (TweenState* tween = State()) CompleteTween(*tween);
}

static TweenState* OpenSequence(TweenState* sequence) {
  if (sequence && sequence->IsSequence() && !sequence->begun) return sequence;
  Log::Error("a sequence takes no more steps once it runs or is over");
  return nullptr;
}

static SequenceStep& AddStep(TweenState& sequence, double start, double length) {
  // Finds the first step that starts later, so steps with the same start keep the order in which
  // they were added, and the list stays sorted as NextMoment and PlayForward expect.
  auto isLater = [](double at, const SequenceStep& step) { return at + kTimeRounding < step.start; };
  auto place = std::upper_bound(sequence.steps.begin(), sequence.steps.end(), start, isLater);
  sequence.lastStart = start;
  // A step inside the present length leaves it alone: at 0.5 with length 1, a sequence of 2 stays
  // 2.
  sequence.length = std::max(sequence.length, start + length);
  SequenceStep& step = *sequence.steps.emplace(place);
  step.start = start;
  return step;
}

static void AddTween(TweenState* sequence, double start, const Tween& added) {
  TweenState* tween = added.State();
  if (!OpenSequence(sequence) || !tween) return;
  if (tween == sequence || tween->sequence || tween->begun) {
    Log::Error("a tween that runs or is part of a sequence can't become a step");
    return;
  }
  // A step of no length has to wait for its moment, so an end it already shows is undone.
  TakeBackEnd(*tween);
  BecomeStep(*tween, *sequence);
  AddStep(*sequence, start, tween->Total()).tween = tween;
}

// With a linear ease PlayheadAt passes the time on unchanged, so steps run at the times they were
// given.
Sequence::Sequence() : Tween(StartTween()) { state_->ease = Ease::Linear; }

Sequence& Sequence::Append(const Tween& step) {
  AddTween(State(), State() ? State()->length : 0, step);
  return *this;
}

Sequence& Sequence::Join(const Tween& step) {
  AddTween(State(), State() ? State()->lastStart : 0, step);
  return *this;
}

Sequence& Sequence::Insert(float time, const Tween& step) {
  AddTween(State(), std::max(time, 0.0f), step);
  return *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
  if (TweenState* sequence = OpenSequence(State())) {
    // After an interval, Join starts with the interval and Append behind it: with length 2 and 1
    // second more, at 2 and at 3.
    sequence->lastStart = sequence->length;
    sequence->length += std::max(seconds, 0.0f);
  }
  return *this;
}

Sequence& Sequence::AddCallback(float time, Callback<> call) {
  // A negative time means the end of what is there, as AppendCallback asks for.
  if (TweenState* sequence = OpenSequence(State()))
    AddStep(*sequence, time < 0 ? sequence->length : time, 0).call = std::move(call);
  return *this;
}

}  // namespace lumo
