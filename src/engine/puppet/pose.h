#pragma once

#include <array>

#include "engine/puppet/design.h"
#include "engine/scene/transform.h"

namespace lumo {

// How a puppet stands at one moment: what each bone adds to its rest, and what clips want each slot to show.
class PuppetPose {
 public:
  explicit PuppetPose(const PuppetDesign& design);  // at rest

  void Apply(const PuppetDesign::Clip& clip, float time);  // only what the clip holds
  void BlendFrom(const PuppetPose& before, float share);   // 0 is all of the one before
  void Look(Vec2 direction);
  void Settle();  // after the last change, before places are asked for

  const std::string& Shown(int slot) const;  // empty where no clip says anything
  const Affine& Frame(int bone) const { return frames_[bone]; }
  // Where a point of the slot's drawing is now, in the puppet's own space.
  Vec2 Place(const PuppetDesign::Slot& slot, Vec2 drawn) const;

 private:
  Affine Joint(int bone, float share) const;
  Vec2 FromJoint(int bone, Vec2 drawn) const;

  const PuppetDesign* design_;
  std::vector<std::array<float, PuppetDesign::kChannels>> bones_;
  std::vector<const std::string*> shown_;
  std::vector<Affine> frames_;
};

}  // namespace lumo
