#include "engine/puppet/pose.h"

namespace lumo {

using enum PuppetDesign::Channel;

static constexpr float kBendReach = 0.42f;  // a bend begins so far before its joint and ends as far behind it

PuppetPose::PuppetPose(const PuppetDesign& design)
    : design_(&design), bones_(design.bones.size(), {0, 0, 0, 1, 1}), shown_(design.slots.size()) {}

void PuppetPose::Apply(const PuppetDesign::Clip& clip, float time) {
  for (auto& move : clip.moves) bones_[move.bone][move.channel] = move.curve.At(time);
  for (auto& change : clip.changes)
    for (auto& [from, attachment] : change.steps)
      if (from <= time) shown_[change.slot] = &attachment.AsText();
}

void PuppetPose::BlendFrom(const PuppetPose& before, float share) {
  for (size_t bone = 0; bone < bones_.size(); ++bone)
    for (int channel = 0; channel < kChannels; ++channel) {
      float from = before.bones_[bone][channel], &to = bones_[bone][channel];
      const bool turnsRound = channel >= kScaleX && from * to < 0;  // halfway a shoe would be a thin line
      if (!turnsRound) to = Lerp(from, to, share);
    }
}

void PuppetPose::Look(Vec2 direction) {
  for (size_t i = 0; i < bones_.size(); ++i) {
    const PuppetDesign::Bone& bone = design_->bones[i];
    bones_[i][kX] += bone.gaze.x * direction.x * bone.side;
    bones_[i][kY] += bone.gaze.y * direction.y;
    bones_[i][kAngle] += bone.gaze.z * direction.x * bone.side;
  }
}

const std::string& PuppetPose::Shown(int slot) const {
  static const std::string nothing;
  return shown_[slot] ? *shown_[slot] : nothing;
}

Vec2 PuppetPose::FromJoint(int index, Vec2 drawn) const {
  const PuppetDesign::Bone& bone = design_->bones[index];
  return (drawn - bone.at) * *bone.stretch;
}

// From a bone's space to its parent's, with that share of its movement.
Affine PuppetPose::Joint(int index, float share) const {
  const PuppetDesign::Bone& bone = design_->bones[index];
  const auto& now = bones_[index];
  const Vec2 at = bone.at + Vec2{now[kX] * bone.side, now[kY]} * share;
  const Vec2 right = Rotated({1, 0}, (bone.angle + now[kAngle]) * bone.side * share);
  return {.axisX = right * Lerp(1.0f, now[kScaleX], share),
          .axisY = Vec2{-right.y, right.x} * Lerp(1.0f, now[kScaleY], share),
          .origin = bone.parentIndex < 0 ? at : FromJoint(bone.parentIndex, at)};
}

void PuppetPose::Settle() {
  frames_.clear();
  for (auto& bone : design_->bones) {
    const Affine joint = Joint(static_cast<int>(frames_.size()), 1);
    const Affine frame = bone.parentIndex < 0 ? joint : frames_[bone.parentIndex] * joint;
    frames_.push_back(bone.upright ? Affine{.axisX = joint.axisX, .axisY = joint.axisY, .origin = frame.origin}
                                   : frame);
  }
}

// Near a joint a point takes a share of the turn, not a mean of two places: so a bent arm keeps its width.
Vec2 PuppetPose::Place(const PuppetDesign::Slot& slot, Vec2 drawn) const {
  Vec2 point = FromJoint(slot.bones.back(), drawn);
  for (size_t i = slot.bones.size() - 1; i > 0; --i) {
    const Vec2 joint = design_->bones[slot.bones[i]].at;
    const Vec2 along = (joint - design_->bones[slot.bones[i - 1]].at).Normalized();
    const float past = Clamp01(0.5f + Dot(drawn - joint, along) / (2 * kBendReach));
    point = Joint(slot.bones[i], past * past * (3 - 2 * past)).Apply(point);
  }
  return frames_[slot.bones[0]].Apply(point);
}

}  // namespace lumo
