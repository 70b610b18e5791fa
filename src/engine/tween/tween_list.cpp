/*
 * Runs tweens from their creation to the reuse of their memory. StartTween appends a state from
 * the pool to the running list, and SetTweenTarget links it into its target's chain. UpdateTweens
 * hands the elapsed time to Advance, which seeks and then finishes what has reached its end.
 * Killing and completing meet in Retire, which marks and unlinks but leaves the pointer in
 * running, as callbacks can get here in the middle of a loop. CloseGaps recycles the memory after
 * that loop.
 */
#include <deque>
#include <unordered_map>

#include "engine/phases.h"
#include "engine/player/census.h"
#include "engine/time/time.h"
#include "engine/tween/tween_state.h"
#include "engine/ui/ui.h"

namespace lumo {

namespace {

struct TweensOfTarget {
  TweenState *first = nullptr, *last = nullptr;
};

// All tweens of the app. Steps of sequences are in the pool only.
struct TweenList {
  // A deque growing at its end doesn't move its elements, so the pointers in free, running and the
  // chains stay valid.
  std::deque<TweenState> pool;
  std::vector<TweenState*> free;
  std::vector<TweenState*> running;  // in order of creation; empty places where one became a step
  std::unordered_map<ObjectHandle*, TweensOfTarget> byTarget;
  uint64_t targetSerial = 0;
  int count = 0;
  bool hasGaps = false;
  double lastNow = 0;
};

// Never freed: handles in static variables may outlive everything.
TweenList& List() {
  static auto& list = *new TweenList;
  return list;
}

void Unlink(TweenState& tween) {
  // Serial 0 means in no chain, so a second call does nothing. The lookup below needs the target
  // it was linked under, which is why SetTweenTarget unlinks before it assigns.
  if (std::exchange(tween.targetSerial, 0) == 0) return;
  auto& byTarget = List().byTarget;
  auto found = byTarget.find(tween.target.Handle());
  (tween.previousOfTarget ? tween.previousOfTarget->nextOfTarget : found->second.first) = tween.nextOfTarget;
  (tween.nextOfTarget ? tween.nextOfTarget->previousOfTarget : found->second.last) = tween.previousOfTarget;
  tween.previousOfTarget = tween.nextOfTarget = nullptr;
  if (!found->second.first) byTarget.erase(found);
}

TweenState* FirstOf(ObjectHandle* target) {
  auto& byTarget = List().byTarget;
  auto found = byTarget.find(target);
  return found == byTarget.end() ? nullptr : found->second.first;
}

void MarkOver(TweenState& tween) {
  if (tween.over) return;
  tween.over = true;
  ++tween.life;
  for (auto& step : tween.steps)
    if (step.tween) MarkOver(*step.tween);
}

// From here on nobody finds it; its memory stays until the next tween phase is through.
void Retire(TweenState& tween) {
  MarkOver(tween);
  if (tween.sequence) return;
  Unlink(tween);
  --List().count;
  List().hasGaps = true;
}

void TellEnded(TweenState& tween) {
  Call(tween, TweenCall::EndedOrKilled);
  tween.calls = 0;
  for (auto& step : tween.steps)
    if (step.tween && !step.tween->IsGone()) TellEnded(*step.tween);
}

// It is over before the callbacks run, so a kill or complete from inside them returns at once.
void Finish(TweenState& tween) {
  Retire(tween);
  Call(tween, TweenCall::Complete);
  TellEnded(tween);
}

void Recycle(TweenState& tween) {
  for (auto& step : tween.steps)
    if (step.tween) Recycle(*step.tween);
  // The life outlasts the reset: starting at 1 again could make an old handle match the next tween
  // in this memory.
  uint32_t life = tween.life;
  std::vector<SequenceStep> steps = std::move(tween.steps);
  steps.clear();
  tween = {};
  tween.life = life;
  tween.steps = std::move(steps);  // their memory serves the next sequence
  List().free.push_back(&tween);
}

void Advance(TweenState& tween, double seconds) {
  if (tween.IsGone()) return Retire(tween);
  if (tween.paused) return;
  // A new tween still gets one Seek in the frame it waits for, because begun is false; one that
  // has begun stands still.
  if (tween.waitsFrame == Time::Frame()) seconds = 0;
  if (seconds == 0 && tween.begun) return;
  tween.time += seconds;

  // While this is set, CompleteTween just notes the wish, so a callback starts no second Seek
  // inside this one. The wish is met below, unless the tween was killed or finished meanwhile.
  tween.playing = true;
  Seek(tween, tween.time);
  tween.playing = false;
  if (tween.over) return;
  if (tween.finished) return Finish(tween);

  if (tween.completeAsked) CompleteTween(tween);
}

void CloseGaps() {
  TweenList& list = List();
  list.hasGaps = false;
  size_t kept = 0;
  for (TweenState* tween : list.running) {
    if (!tween) continue;
    if (tween->over) {
      Recycle(*tween);
      continue;
    }
    // BecomeStep uses place as an index, so it must follow the move: A, empty, over, D becomes A,
    // D, and D's place goes from 3 to 1.
    tween->place = kept;
    list.running[kept++] = tween;
  }
  list.running.resize(kept);
}

// Those that run now; what callbacks start meanwhile lives on.
template <class Fits>
int EndAll(Fits fits, bool complete) {
  auto& running = List().running;
  int ended = 0;
  // Goes by index up to the count at the start, since a callback may start tweens and push_back
  // can move the vector's memory.
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    TweenState* tween = running[i];
    if (!tween || tween->over || !fits(*tween)) continue;
    complete ? CompleteTween(*tween) : KillTween(*tween);
    ++ended;
  }
  return ended;
}

// Tween::Move(item) moves the item's transform, so killing the item's tweens means that one too. Renderers and the like
// have tweens of their own kind and stand for themselves.
const Transform* TransformMeantBy(const Object* target) {
  if (auto* object = dynamic_cast<const SceneObject*>(target)) return object->transform;
  auto* component = dynamic_cast<const Component*>(target);
  if (!component || component == component->transform) return nullptr;
  bool hasItsOwn = dynamic_cast<const Renderer*>(component) || dynamic_cast<const CanvasGroup*>(component);
  return hasItsOwn ? nullptr : component->transform;
}

int EndOfTarget(const Object* target, bool complete) {
  // Serials rise along a chain. With 3 and 5 linked and newest at 7, a tween started by a callback
  // gets 8 and is left alone. The done mark also steps past a tween that stays linked because its
  // completion was just noted.
  uint64_t done = 0, newest = List().targetSerial;
  int ended = 0;
  while (true) {  // callbacks may end or start others of this target
    TweenState* tween = FirstOf(target->Handle());
    while (tween && tween->targetSerial <= done) tween = tween->nextOfTarget;
    if (!tween || tween->targetSerial > newest) return ended;
    done = tween->targetSerial;
    complete ? CompleteTween(*tween) : KillTween(*tween);
    ++ended;
  }
}

}  // namespace

TweenState& StartTween() {
  TweenList& list = List();
  if (list.free.empty()) list.free.push_back(&list.pool.emplace_back());
  TweenState& tween = *list.free.back();
  list.free.pop_back();
  tween.waitsFrame = Time::Frame();
  tween.place = list.running.size();
  list.running.push_back(&tween);
  ++list.count;
  return tween;
}

void SetTweenTarget(TweenState& tween, const Ref<Object>& target) {
  Unlink(tween);
  tween.target = target;
  // A step keeps its target for IsGone but joins no chain, so KillTarget passes it by.
  if (!target || tween.sequence) return;
  TweensOfTarget& others = List().byTarget[target.Handle()];
  tween.previousOfTarget = others.last;
  (others.last ? others.last->nextOfTarget : others.first) = &tween;
  others.last = &tween;
  tween.targetSerial = ++List().targetSerial;
}

void BecomeStep(TweenState& tween, TweenState& sequence) {
  Unlink(tween);
  // Emptied, not erased, so that the places of the others and a loop under way stay right.
  List().running[tween.place] = nullptr;
  List().hasGaps = true;
  --List().count;
  tween.sequence = &sequence;
}

void KillTween(TweenState& tween) {
  if (tween.over) return;
  bool gone = tween.IsGone();
  Retire(tween);
  if (!gone) TellEnded(tween);
}

void CompleteTween(TweenState& tween) {
  if (tween.over) return;
  // Endless loops have no last moment to seek to, so they are killed and Complete isn't called.
  if (tween.IsGone() || std::isinf(tween.Total())) return KillTween(tween);
  if (tween.playing) {
    tween.completeAsked = true;
    return;
  }
  tween.time = tween.Total();
  tween.playing = true;
  Seek(tween, tween.time);
  tween.playing = false;
  if (!tween.over) Finish(tween);
}

int Tween::KillTarget(const Ref<Object>& target, bool complete) {
  if (!target) return 0;
  const Transform* transform = TransformMeantBy(target.Get());
  int ended = EndOfTarget(target.Get(), complete);
  return transform ? ended + EndOfTarget(transform, complete) : ended;
}

int Tween::KillId(std::string_view id, bool complete) {
  // Without the check an empty id would match the tweens that were given none.
  return EndAll([id](const TweenState& tween) { return !id.empty() && tween.id == id; }, complete);
}

int Tween::KillId(const Ref<Object>& id, bool complete) {
  return EndAll([&id](const TweenState& tween) { return id && tween.idObject == id; }, complete);
}

int Tween::KillAll() {
  return EndAll([](const TweenState&) { return true; }, false);
}

bool Tween::IsTweening(const Ref<Object>& target) {
  if (!target) return false;
  const Transform* transform = TransformMeantBy(target.Get());
  return FirstOf(target.Handle()) || (transform && FirstOf(transform->Handle()));
}

int Tween::RunningCount() { return List().count; }

static Ref<Object> OwnerOf(const TweenState& tween) {
  for (const Ref<Object>& owner : {tween.target, tween.moved, tween.idObject})
    if (owner) return owner;
  for (auto& step : tween.steps)
    if (Ref<Object> owner = step.tween ? OwnerOf(*step.tween) : nullptr) return owner;
  return nullptr;
}

std::vector<Activity> RunningTweens() {
  std::vector<Activity> tweens;
  // The low 16 bits of life are mixed into the top of the address, so a reused state counts as
  // another activity.
  for (const TweenState* tween : List().running)
    if (tween && !tween->over)
      tweens.push_back({reinterpret_cast<uintptr_t>(tween) ^ uint64_t{tween->life} << 48, OwnerOf(*tween)});
  return tweens;
}

void UpdateTweens() {
  TweenList& list = List();
  // A clock that went back has started again: after 12.0, a now of 0.3 gives 0.3 seconds, while
  // 12.5 gives 0.5.
  double now = Time::Now(), seconds = now < list.lastNow ? now : now - list.lastNow;
  double unscaled = Time::UnscaledDelta();
  list.lastNow = now;
  for (size_t i = 0, count = list.running.size(); i < count; ++i) {
    TweenState* tween = list.running[i];
    if (tween && !tween->over) Advance(*tween, tween->unscaled ? unscaled : seconds);
  }
  if (list.hasGaps) CloseGaps();
}

void StopTweens() {
  TweenList& list = List();
  for (TweenState* tween : list.running)
    if (tween && !tween->over) Retire(*tween);
  // Everything left is over or empty, so this clears the list. It shrinks running, so it must not
  // happen inside the loop of UpdateTweens.
  CloseGaps();
  list.lastNow = 0;
}

void EndTweensOf(const Object* object) {
  while (TweenState* tween = FirstOf(object->Handle())) Retire(*tween);
}

}  // namespace lumo
