/*
 * Plays a jointed character's clips and lays blinks, lip movement and gaze over them. Begin sets
 * up a clip; OnLateUpdate then moves the timers on, makes the clip's timed calls, ends it and
 * places the child objects. The present pose isn't stored: ClipPose and PresentPose work it out
 * anew from those timers whenever it is asked for. The clip pointer belongs to played_, so it
 * counts only while played_ equals design.
 */
#include "engine/puppet/puppet.h"

#include "engine/animation/animated_values.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/core/random.h"
#include "engine/time/time.h"

namespace lumo {

REGISTER_TYPE(Puppet)

namespace {

constexpr float kBlendSeconds = 0.22f;
constexpr float kTick = 1e-4f;  // sums of frames may fall short of a time by less than this
constexpr float kGazeSeconds = 0.12f;
constexpr float kFullGazeDistance = 3;

// Not the app's generator: a character that is added to a game must not change its questions.
float Chance(float min, float max) {
  static PerRun<RandomGenerator> generator{RandomGenerator(1)};
  return generator.Range(min, max);
}

// Wraps a time into the clip: 2.5 in a clip of 1 second gives 0.5. A clip without length gives 0,
// as fmod by 0 would be NaN.
float Around(const PuppetDesign::Clip& clip, float time) { return clip.length > 0 ? std::fmod(time, clip.length) : 0; }

}  // namespace

void Puppet::Complain(const std::string& kind, std::string_view name) const {
  Log::Error("puppet \"" + design->name + "\" has no " + kind + " \"" + std::string(name) + "\"");
}

// ---- clips

float Puppet::Play(std::string_view clip, Callback<> onEnd) { return Begin(clip, After::Rest, {}, std::move(onEnd)); }
float Puppet::PlayFor(std::string_view clip, float seconds, Callback<> onEnd) {
  return Begin(clip, After::Rest, seconds, std::move(onEnd));
}
float Puppet::PlayAndHold(std::string_view clip, Callback<> onEnd) {
  return Begin(clip, After::Hold, {}, std::move(onEnd));
}
float Puppet::Loop(std::string_view clip) {
  const bool goesOn = played_ == design && clip_ && clip_->name == clip && after_ == After::Repeat;
  return goesOn ? clip_->length : Begin(clip, After::Repeat, {}, {});
}
void Puppet::Rest() { Loop(rest); }

float Puppet::Begin(std::string_view name, After after, std::optional<float> seconds, Callback<> onEnd) {
  const Clip* clip = design->FindClip(name);
  if (!clip) {
    Complain("clip", name);
    onEnd();
    return 0;
  }
  // Must come before the fields below change, since it takes the pose to blend from out of them.
  BeginBlend();
  played_ = design;
  clip_ = clip;
  after_ = after;
  time_ = 0;
  duration_ = seconds.value_or(clip->length);
  onEnd_ = std::move(onEnd);
  talksWithHands_ = false;
  // Lets Advance and MakeCalls notice that a call from inside them began another clip.
  ++begun_;
  onClip(clip->name);
  // Not duration_, since a listener of onClip may have begun another clip by now.
  return seconds.value_or(clip->length);
}

void Puppet::BeginBlend() {
  // A pose of another design has other bones, so nothing is blended then. ClipPose still includes
  // an unfinished blend, so a clip cut short in mid-blend goes on from what was seen.
  const bool isSeen = clip_ && played_ == design;
  before_ = isSeen ? std::optional(ClipPose()) : std::nullopt;
  blended_ = 0;
}

void Puppet::SetTrigger(std::string name) {
  if (auto own = triggers.find(name); own != triggers.end()) {
    name = own->second;
  } else if (auto common = design->triggers.find(name); common != design->triggers.end()) {
    name = common->second;
  }
  const auto take = [&name](std::string_view word) {
    const bool isThere = name.starts_with(word);
    if (isThere) name.erase(0, word.size());
    return isThere;
  };
  if (take("pose ")) return SetPose(name);
  if (take("hold ")) return void(PlayAndHold(name));
  const bool loops = !take("once ") && (take("loop ") || (HasClip(name) && design->FindClip(name)->loop));
  loops ? Loop(name) : Play(name);
}

void Puppet::SetPose(std::string clip) {
  if (!clip.empty() && !HasClip(clip)) return Complain("clip", clip);
  BeginBlend();
  pose = std::move(clip);
}

float Puppet::LengthOf(std::string_view clip) const { return HasClip(clip) ? design->FindClip(clip)->length : 0; }

// ---- a frame

void Puppet::OnEnable() {
  if (!design) return;  // added by code
  if (!skin.empty()) SetSkin(skin);
  if (!pose.empty() && !HasClip(pose)) Complain("clip", pose);
  // Goes through a copy, because SetAttachment erases empty entries from the map.
  for (auto& [slot, attachment] : std::map(attachments)) SetAttachment(slot, attachment);
  blinkTime_ = -Chance(1, 4);
  if (!clip_) {
    Rest();
    // Set after Rest, which puts time_ to 0. With startAt 0.25 a clip of 2 seconds begins at 0.5.
    time_ = startAt.value_or(Chance(0, 1)) * duration_;
  }
  MoveChildren();
}

void Puppet::OnDisable() {
  // If only the component is off, the clip is kept and goes on later; if the object is inactive,
  // the clip is forgotten and OnEnable starts with rest again.
  if (object->IsActiveInHierarchy()) return;
  clip_ = nullptr;
  before_.reset();
  onEnd_ = {};
  voice_ = nullptr;
  watchTime_ = 0;
  gaze_ = gazeSpeed_ = {};
}

void Puppet::OnLateUpdate() {
  if (!design) return;
  if (!clip_ || played_ != design) Rest();
  if (!clip_ || played_ != design) return SetEnabled(false);  // Rest has told why
  const float seconds = Time::Delta() * speed;
  Blink(seconds);
  MoveLips();
  MoveGaze(Time::Delta());
  Advance(seconds);
  if (!IsDestroyed()) MoveChildren();
}

void Puppet::Advance(float seconds) {
  blended_ += Time::Delta();
  if (blended_ >= kBlendSeconds) before_.reset();
  const int playing = begun_;
  const float from = time_;
  // A loop may run past its end here so that MakeCalls sees the whole step; Around wraps it below.
  // From 0.95 by 0.1 in a clip of 1 second it reaches 1.05, then 0.05.
  time_ = after_ == After::Repeat ? time_ + seconds : std::min(time_ + seconds, duration_);
  MakeCalls(from, time_);
  if (playing != begun_ || !clip_) return;
  if (after_ == After::Repeat) time_ = Around(*clip_, time_);
  if (after_ == After::Repeat || time_ + kTick < duration_) return;
  time_ = duration_;
  // Taken out first, as Rest would overwrite it and a held clip passes here each frame. It runs
  // after Rest, so that a clip it begins isn't replaced.
  const Callback<> onEnd = std::exchange(onEnd_, {});
  if (after_ == After::Rest) Rest();
  onEnd();
}

void Puppet::MakeCalls(float from, float to) {
  const Ref<PuppetDesign> kept = played_;  // what is called may exchange it
  const Clip& clip = *clip_;
  const int playing = begun_;
  for (auto& call : clip.calls) {
    // A call at 0 would never lie after `from`, so it is moved just behind the start.
    float at = std::max(call.time, kTick);
    // The next round after `from`: a call at 0.2 in a clip of 1 second, seen from 2.3, is due at
    // 3.2.
    if (clip.length > 0 && at <= from) at += (std::floor((from - at) / clip.length) + 1) * clip.length;
    if (at <= from || at > to || playing != begun_ || !IsActiveAndEnabled()) continue;
    const BoundClip::Call bound = BindCall(call, clip.name, *object);
    if (bound.target) Guarded([&] { bound.method->call(bound.target.Get(), call.argument); });
  }
}

void Puppet::Blink(float seconds) {
  blinkTime_ += seconds;
  if (blinkTime_ > LengthOf("blink")) blinkTime_ = -Chance(1.5f, 4.5f);
}

void Puppet::Say(const Ref<Voice>& voice) {
  if (!voice) return;
  voice_ = voice;
  isAboutToTalk_ = true;
}

void Puppet::BeginToTalk() {
  // Cleared before the checks, so each voice gets one try: a puppet that is busy then won't take
  // up talking later.
  isAboutToTalk_ = false;
  if (!IsResting() || !HasClip("talk")) return;
  Loop("talk");
  talksWithHands_ = true;
}

void Puppet::MoveLips() {
  if (voice_ && voice_->IsPlaying()) {
    if (isAboutToTalk_ && voice_->HasBegun()) BeginToTalk();
    return;
  }
  voice_ = nullptr;
  // Begin clears the flag, so a clip that was started meanwhile isn't cut short.
  if (talksWithHands_) Rest();
}

void Puppet::LookAt(const Ref<Transform>& target, float seconds) {
  LookAt(Vec2(target->Position()), seconds);
  watched_ = target;
}

void Puppet::LookAt(Vec2 worldPoint, float seconds) {
  watched_ = nullptr;
  watchedPoint_ = worldPoint;
  watchTime_ = seconds;
}

void Puppet::MoveGaze(float seconds) {
  Vec2 wanted;
  watchTime_ -= seconds;
  if (const int eyes = watchTime_ > 0 ? design->FindBone("eyes") : -1; eyes >= 0) {
    if (watched_) watchedPoint_ = watched_->Position();
    const Vec2 way = transform->ToLocal(watchedPoint_) - PresentPose().Frame(eyes).origin;
    // Closer than 3 units the gaze is partial, so 1.5 away gives length 0.5; from 3 on it is 1.
    wanted = way / std::max(way.Length(), kFullGazeDistance);
  }
  if (seconds > 0) gaze_ = SmoothDamp(gaze_, wanted, gazeSpeed_, kGazeSeconds, seconds);
}

// ---- poses: worked out only when somebody looks

PuppetPose Puppet::ClipPose() const {
  PuppetPose now(*design);
  const bool isPlaying = clip_ && played_ == design;
  // Only past the end does it wrap, so a held clip at exactly its length stays in its last pose.
  if (isPlaying) now.Apply(*clip_, time_ > clip_->length ? Around(*clip_, time_) : time_);
  if (const Clip* held = design->FindClip(pose)) now.Apply(*held, held->length);
  if (isPlaying && before_) now.BlendFrom(*before_, Eased(Ease::InOutSine, blended_ / kBlendSeconds));
  return now;
}

PuppetPose Puppet::PresentPose() const {
  PuppetPose now = ClipPose();
  const Clip* blink = blinkTime_ > 0 ? design->FindClip("blink") : nullptr;
  const auto isFree = [&now](auto& change) { return now.Shown(change.slot).empty(); };
  // Blinks only if no clip shows anything in the slots it changes, so eyes that a clip has set
  // stay so.
  if (blink && std::ranges::all_of(blink->changes, isFree)) now.Apply(*blink, blinkTime_);
  const bool speaks = voice_ && voice_->HasBegun();
  if (const Clip* lips = speaks ? design->FindClip("lips") : nullptr) now.Apply(*lips, Around(*lips, voice_->Time()));
  now.Look(gaze_);
  now.Settle();
  return now;
}

Ref<Transform> Puppet::Bone(std::string_view name) {
  if (design->FindBone(name) < 0) Complain("bone", name);
  Ref<Transform> child = transform->Find(name);
  if (!child) child = SceneObject::Create(std::string(name), transform)->transform;
  MoveChildren();
  return child;
}

void Puppet::MoveChildren() {
  std::optional<PuppetPose> now;
  for (auto& child : transform->Children()) {
    const int bone = design->FindBone(child->Name());
    if (bone < 0) continue;
    if (!now) now = PresentPose();
    const Affine& frame = now->Frame(bone);
    child->SetLocalPosition(Vec2(frame.origin));
    child->SetAngle(std::atan2(frame.axisX.y, frame.axisX.x) * kRadToDeg);
  }
}

}  // namespace lumo
