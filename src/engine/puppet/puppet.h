#pragma once

#include "engine/audio/audio.h"
#include "engine/draw/renderer.h"
#include "engine/puppet/pose.h"

namespace lumo {

// A jointed character. It is one renderer: `color`, `layer`, `order` and `mask` hold for all of it. Its object stands
// between its feet; a child object that is named as a bone goes with that bone. See docs/engine/puppets.md.
class Puppet : public Renderer {
  FIELDS(Renderer, design, skin, attachments, rest, pose, triggers, speed, startAt)
  METHODS(Renderer, Act, SetTrigger, SetSkin, SetPose)
 public:
  Ref<PuppetDesign> design;
  std::string skin;                                // empty: the design's own
  std::map<std::string, std::string> attachments;  // by slot
  std::string rest = "idle";                       // the clip that it begins with and returns to
  std::string pose;                                // a clip that wins over all others where it has tracks: "sit"
  std::map<std::string, std::string> triggers;     // besides the design's: "Hello": "wave"
  float speed = 1;
  std::optional<float> startAt;  // share of its first clip; by chance unless told, so that a crowd isn't in step

  Event<std::string> onClip;  // each one that begins, by name

  // These return the clip's seconds. `onEnd` runs when it is over, not when another clip cuts it short. An unknown
  // clip logs an error, lasts 0 seconds and ends inside the call.
  float Play(std::string_view clip, Callback<> onEnd = {});  // once, then back to rest
  float PlayFor(std::string_view clip, float seconds, Callback<> onEnd = {});
  float PlayAndHold(std::string_view clip, Callback<> onEnd = {});  // stays in its last pose
  float Loop(std::string_view clip);
  void Rest();
  void Act(std::string clip) { Play(clip); }  // for buttons and animators' calls

  // Plays what `triggers` give that name, else the clip of that name; round and round if the clip is a loop. An entry
  // may tell otherwise: "once dance", "loop eat", "hold lie", "pose sit".
  void SetTrigger(std::string name);

  // Its lips move while the voice speaks, whatever else it does; at rest its hands talk, too.
  void Say(const Ref<Voice>& voice);
  template <class Sound>
    requires requires(Sound& sound) { sound.source; }
  void Say(const Ref<Sound>& sound) {  // as the app's sound managers hand them out
    if (sound) Say(sound->source);
  }
  void LookAt(const Ref<Transform>& target, float seconds = 1.5f);  // follows it meanwhile
  void LookAt(Vec2 worldPoint, float seconds = 1.5f);

  const std::string& ClipName() const { return clip_ ? clip_->name : rest; }
  float ClipLength() const { return LengthOf(ClipName()); }
  bool IsResting() const { return ClipName() == rest; }
  bool HasClip(std::string_view clip) const { return design->FindClip(clip); }
  float LengthOf(std::string_view clip) const;

  void SetSkin(std::string name);  // attachments stay
  void SetPose(std::string clip);  // empty: none
  // One of the design's pictures for that slot, or any sprite; "none" shows nothing, "" what skin and clips say.
  void SetAttachment(const std::string& slot, const std::string& attachment);
  std::string Shown(std::string_view slot) const;  // the attachment of this moment; empty for the slot's usual picture

  Ref<Transform> Bone(std::string_view name);  // the child that goes with it, made if need be: "mouth", "handR"

  const std::string& WornSkin() const { return skin.empty() ? design->skin : skin; }

  uintptr_t ShownNow() const override;
  Rect LocalBounds() const override;  // at rest, so that layouts don't breathe
  void Draw(DrawList& list) override;
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  using Clip = PuppetDesign::Clip;
  enum class After { Rest, Hold, Repeat };

  float Begin(std::string_view name, After after, std::optional<float> seconds, Callback<> onEnd);
  void BeginBlend();
  void Advance(float seconds);
  void MakeCalls(float from, float to);
  void Blink(float seconds);
  void MoveLips();
  void BeginToTalk();
  void MoveGaze(float seconds);
  void MoveChildren();
  PuppetPose ClipPose() const;
  PuppetPose PresentPose() const;
  const std::string& AttachmentOf(const PuppetDesign::Slot& slot, const PuppetPose& now) const;
  void DrawSlot(DrawList& list, const PuppetDesign::Slot& slot, const PuppetPose& now);
  void Complain(const std::string& kind, std::string_view name) const;

  Ref<PuppetDesign> played_;  // whose clip and bones the following are
  const Clip* clip_ = nullptr;
  After after_ = After::Repeat;
  float time_ = 0, duration_ = 0;
  Callback<> onEnd_;
  int begun_ = 0;  // clips so far
  std::optional<PuppetPose> before_;
  float blended_ = 0;

  float blinkTime_ = 0;  // below 0 while it waits for the next
  Ref<Voice> voice_;
  bool isAboutToTalk_ = false, talksWithHands_ = false;
  Ref<Transform> watched_;
  Vec2 watchedPoint_, gaze_, gazeSpeed_;
  float watchTime_ = 0;
  std::map<std::string, Ref<Sprite>> sprites_;  // attached ones, kept while it lives
};

}  // namespace lumo
