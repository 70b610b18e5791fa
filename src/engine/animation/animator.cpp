#include "engine/animation/animator.h"

#include <set>

#include "engine/animation/animated_values.h"
#include "engine/core/log.h"
#include "engine/phases.h"
#include "engine/time/time.h"

namespace lumo {

REGISTER_TYPE(Animator)

namespace {

constexpr double kTick = 1e-4;  // sums of frames may fall short of a time by less than this

// What a frame found due: it runs after the frame's poses are written, as it may hide or destroy anything.
struct Due {
  BoundClip::Track* track = nullptr;  // a step to write, or
  BoundClip::Call* call = nullptr;    // a method to call
  const Data* value = nullptr;
};

}  // namespace

// Where an animator stands in its controller.
struct Animator::Playback {
  struct Layer {
    const AnimatorLayer& plan;
    int state = 0;
    double time = 0;         // in the clip, counting on through its loops
    double calledTo = 0;     // calls up to here were made
    bool isFresh = true;     // the first frame shows the start
    bool isSettled = false;  // at the end of a clip that doesn't loop: others may move its objects
    float blended = 0, blendLength = 0;

    const AnimatorState& State() const { return plan.states[static_cast<size_t>(state)]; }
  };

  Playback(Animator& owner, const Ref<AnimatorController>& played)
      : animator(owner), controller(played), values(*owner.object) {
    Restart();
  }

  void Restart() {
    parameters.clear();
    for (auto& parameter : controller->parameters) parameters.push_back(parameter.value);
    layers.clear();
    for (auto& plan : controller->layers) {
      layers.push_back({plan});
      Enter(layers.back(), 0, 0);
    }
  }

  const AnimationClip* ClipOf(const Layer& layer) const {
    int clip = layer.State().clip;
    return clip < 0 ? nullptr : &controller->clips[static_cast<size_t>(clip)];
  }
  double LengthOf(const Layer& layer) const {
    const AnimationClip* clip = ClipOf(layer);
    return clip ? clip->length : 0;
  }
  float ValueOf(const AnimatorNumber& number) const {
    return number.parameter < 0 ? number.value : parameters[static_cast<size_t>(number.parameter)];
  }
  // A state without a clip is over at once.
  double LoopsDone(const Layer& layer) const {
    double length = LengthOf(layer);
    return length > 0 ? layer.time / length : 1;
  }

  float* FindParameter(std::string_view name) {
    int found = controller->FindParameter(name);
    if (found >= 0) return &parameters[static_cast<size_t>(found)];
    if (unknown.insert(std::string(name)).second) {
      Log::Warning("animation \"" + controller->name + "\" of \"" + animator.Name() + "\" has no \"" +
                   std::string(name) + "\"");
    }
    return nullptr;
  }

  // ---- states

  void Enter(Layer& layer, int state, float normalizedTime) {
    layer.state = state;
    layer.time = (static_cast<double>(normalizedTime) + ValueOf(layer.State().offset)) * LengthOf(layer);
    layer.calledTo = layer.time - 2 * kTick;
    layer.isFresh = true;
    layer.isSettled = false;
    layer.blended = layer.blendLength = 0;
    if (BoundClip* clip = Bound(layer))
      for (auto& track : clip->tracks) track.step = -1;
  }

  void BlendInto(Layer& layer, int state) {
    Enter(layer, state, 0);
    layer.blendLength = layer.State().blend;
    BoundClip* clip = layer.blendLength > 0 ? Bound(layer) : nullptr;
    if (!clip) return;
    for (auto& track : clip->tracks)
      if (track.number >= 0) track.start = values.Get(track.number);
  }

  bool Holds(const AnimatorTransition::Condition& condition) const {
    using Test = AnimatorTransition::Test;
    float value = parameters[static_cast<size_t>(condition.parameter)];
    switch (condition.test) {
      case Test::IsSet: return value != 0;
      case Test::IsNotSet: return value == 0;
      case Test::Above: return value > condition.value;
      case Test::Below: return value < condition.value;
      case Test::Equals: return std::abs(value - condition.value) < 1e-4f;
    }
    return false;
  }
  bool IsTrigger(const AnimatorTransition::Condition& condition) const {
    return controller->parameters[static_cast<size_t>(condition.parameter)].kind == AnimatorParameter::Kind::Trigger;
  }

  bool IsDue(const Layer& layer, const AnimatorTransition& transition) const {
    if (transition.exitTime >= 0 && LoopsDone(layer) + kTick < transition.exitTime) return false;
    for (auto& condition : transition.conditions)
      if (!Holds(condition)) return false;
    return true;
  }
  const AnimatorTransition* DueTransition(const Layer& layer) const {
    for (auto& transition : layer.plan.fromAny) {
      // What stays true must not start its state again and again.
      bool mayRestart = std::ranges::any_of(transition.conditions, [this](auto& each) { return IsTrigger(each); });
      if ((mayRestart || transition.target != layer.state) && IsDue(layer, transition)) return &transition;
    }
    for (auto& transition : layer.State().transitions)
      if (IsDue(layer, transition)) return &transition;
    return nullptr;
  }

  // ---- a frame

  void Update(float seconds) {
    if (clips.empty())
      for (auto& clip : controller->clips) clips.push_back(values.Bind(clip));
    std::vector<Due> due;
    usedTriggers.clear();
    for (Layer& layer : layers) Advance(layer, seconds, due);
    for (int trigger : usedTriggers) parameters[static_cast<size_t>(trigger)] = 0;
    values.Finish();
    for (auto& each : due) {
      if (!animator.IsActiveAndEnabled() || animator.IsDestroyed()) return;
      Guarded([&] { each.track ? each.track->write(*each.value) : Call(*each.call); });
    }
  }
  static void Call(const BoundClip::Call& call) {
    if (call.target) call.method->call(call.target.Get(), call.call->argument);
  }

  void Advance(Layer& layer, float seconds, std::vector<Due>& due) {
    double step = layer.isFresh ? 0 : static_cast<double>(seconds) * animator.speed * ValueOf(layer.State().speed);
    if (!layer.isFresh) layer.blended += seconds;
    layer.isFresh = false;
    layer.time += step;

    if (const AnimatorTransition* transition = DueTransition(layer)) {
      // What a clip played past its end goes to the next one, so that chains keep their rhythm.
      double end = transition->exitTime * LengthOf(layer);
      double over = transition->exitTime < 0 ? 0 : std::clamp(layer.time - end, 0.0, std::max(step, 0.0));
      layer.time -= over;
      CollectCalls(layer, due);
      if (transition->exitTime >= 0 && !layer.isSettled)
        Show(layer, due);  // its end stays where the next clip holds nothing
      for (auto& condition : transition->conditions)
        if (IsTrigger(condition)) usedTriggers.push_back(condition.parameter);
      BlendInto(layer, transition->target);
      layer.time += over;
      layer.isFresh = false;
    }
    CollectCalls(layer, due);
    if (!layer.isSettled) Show(layer, due);
  }

  void Show(Layer& layer, std::vector<Due>& due) {
    BoundClip* clip = Bound(layer);
    if (!clip) return;
    double length = LengthOf(layer);
    bool loops = layer.State().loop && length > 0;
    auto time = static_cast<float>(loops ? std::fmod(layer.time, length) : std::clamp(layer.time, 0.0, length));
    float share = layer.blended < layer.blendLength ? layer.blended / layer.blendLength : 1;
    for (auto& track : clip->tracks) {
      if (track.number >= 0) {
        WriteNumber(track, time, share);
      } else {
        ChooseStep(track, time, due);
      }
    }
    layer.isSettled = !loops && layer.time >= length && share == 1;
  }

  void WriteNumber(const BoundClip::Track& track, float time, float share) {
    float value = track.track->curve.At(time);
    if (track.track->mode == AnimationTrack::Mode::Add) value += values.Rest(track.number);
    if (track.track->mode == AnimationTrack::Mode::Multiply) value *= values.Rest(track.number);
    if (share < 1) {
      float way = values.IsAngle(track.number) ? DeltaAngle(track.start, value) : value - track.start;
      value = track.start + way * share;
    }
    values.Set(track.number, value);
  }

  // Until its first step is due, a track leaves its thing alone: who is brought in later stays hidden.
  static void ChooseStep(BoundClip::Track& track, float time, std::vector<Due>& due) {
    auto& steps = track.track->steps;
    int step = -1;
    while (step + 1 < static_cast<int>(steps.size()) && steps[static_cast<size_t>(step) + 1].first <= time + kTick)
      ++step;
    if (std::exchange(track.step, step) != step && step >= 0)
      due.push_back({&track, nullptr, &steps[static_cast<size_t>(step)].second});
  }

  void CollectCalls(Layer& layer, std::vector<Due>& due) {
    BoundClip* clip = Bound(layer);
    double from = std::exchange(layer.calledTo, layer.time), length = LengthOf(layer);
    if (!clip) return;
    for (auto& call : clip->calls) {
      double at = call.call->time;
      if (layer.State().loop && length > 0 && from + kTick >= at)
        at += (std::floor((from + kTick - at) / length) + 1) * length;
      if (at > from + kTick && at <= layer.time + kTick) due.push_back({nullptr, &call, nullptr});
    }
  }

  BoundClip* Bound(const Layer& layer) {
    int clip = layer.State().clip;
    return clip < 0 || clips.empty() ? nullptr : &clips[static_cast<size_t>(clip)];
  }

  Animator& animator;
  Ref<AnimatorController> controller;
  AnimatedValues values;
  std::vector<float> parameters;
  std::vector<Layer> layers;
  std::vector<BoundClip> clips;  // bound in the first frame, when the objects stand as they were made
  std::vector<int> usedTriggers;
  std::set<std::string> unknown;
};

Animator::Animator() {
  static uint64_t made = 0;
  age_ = made++;
}
Animator::~Animator() = default;

Animator::Playback* Animator::Played() const {
  if (!controller) return nullptr;
  if (!playback_ || playback_->controller != controller) {
    playback_ = std::make_shared<Playback>(const_cast<Animator&>(*this), controller);
  }
  return playback_.get();
}

void Animator::OnDisable() {
  if (!object->IsActiveInHierarchy()) Forget();
}

void Animator::Forget() {
  if (playback_) playback_->Restart();
  isForgotten_ = true;
}

void Animator::SetNumber(std::string_view name, float value) {
  float* parameter = controller ? Played()->FindParameter(name) : nullptr;
  if (parameter) *parameter = value;
}
void Animator::SetTrigger(std::string_view name) { SetNumber(name, 1); }
void Animator::ResetTrigger(std::string_view name) { SetNumber(name, 0); }
void Animator::SetBool(std::string_view name, bool value) { SetNumber(name, value ? 1 : 0); }

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
  Playback* played = Played();
  if (!played) return;
  for (size_t i = 0; i < played->layers.size(); ++i) {
    if (layer >= 0 && layer != static_cast<int>(i)) continue;
    auto& states = played->layers[i].plan.states;
    auto found = std::ranges::find(states, state, &AnimatorState::name);
    if (found != states.end()) {
      return played->Enter(played->layers[i], static_cast<int>(found - states.begin()), normalizedTime);
    }
  }
  Log::Warning("animation \"" + controller->name + "\" has no state \"" + std::string(state) + "\"");
}

void Animator::Update(float seconds) {
  if (!controller) return;
  Played();
  std::shared_ptr<Playback> kept = playback_;  // what it calls may exchange the controller
  Guarded([&] { kept->Update(seconds); });
}

// ---- what it plays

template <class R, class Ask>
static R AskLayer(auto* played, int layer, R otherwise, Ask ask) {
  bool exists = played && layer >= 0 && layer < static_cast<int>(played->layers.size());
  return exists ? ask(played->layers[static_cast<size_t>(layer)]) : otherwise;
}

std::string Animator::StateName(int layer) const {
  return AskLayer(Played(), layer, std::string(), [](auto& asked) { return asked.State().name; });
}
bool Animator::IsInState(std::string_view state, int layer) const { return StateName(layer) == state; }

std::string Animator::ClipName(int layer) const {
  return AskLayer(Played(), layer, std::string(), [this](auto& asked) {
    const AnimationClip* clip = playback_->ClipOf(asked);
    return clip ? clip->name : std::string();
  });
}
float Animator::ClipLength(int layer) const {
  return AskLayer(Played(), layer, 0.0f,
                  [this](auto& asked) { return static_cast<float>(playback_->LengthOf(asked)); });
}
float Animator::StateTime(int layer) const {
  return AskLayer(Played(), layer, 0.0f,
                  [this](auto& asked) { return static_cast<float>(playback_->LoopsDone(asked)); });
}

bool Animator::IsDue() const { return updatedIn_ != Time::Frame() && !IsDestroyed() && IsActiveAndEnabled(); }

void UpdateAnimators() {
  for (size_t i = 0; i < Animator::Count(); ++i) {
    Animator* animator = Animator::At(i);
    bool isHidden = !animator->object->IsActiveInHierarchy();
    if (isHidden && !animator->isForgotten_) animator->Forget();  // it was switched off when it was hidden
    animator->isForgotten_ = isHidden;
  }
  std::vector<Animator*> due;
  do {  // again for those that another one's call shows or makes: they are drawn in this frame, too
    due.clear();
    for (size_t i = 0; i < Animator::Count(); ++i)
      if (Animator::At(i)->IsDue()) due.push_back(Animator::At(i));
    std::ranges::sort(due, {}, &Animator::age_);
    for (Animator* animator : due) {
      if (!animator->IsDue()) continue;
      animator->updatedIn_ = Time::Frame();
      animator->Update(Time::Delta());
    }
  } while (!due.empty());
}

}  // namespace lumo
