#include "engine/animation/animated_values.h"

#include "engine/core/log.h"

namespace lumo {
namespace {

// "a.b.c" gives "a" and leaves "b.c".
std::string_view TakePart(std::string_view& path) {
  size_t dot = std::min(path.find('.'), path.size());
  std::string_view part = path.substr(0, dot);
  path.remove_prefix(std::min(dot + 1, path.size()));
  return part;
}

float* AxisOf(Vec3& value, std::string_view axis) {
  return axis == "x" ? &value.x : axis == "y" ? &value.y : axis == "z" ? &value.z : nullptr;
}

// The single number within a value; none when its type has no such part.
float* NumberIn(void* value, const ValueType* type, std::string_view part) {
  if (type == &ValueTypeOf<float>() && part.empty()) return static_cast<float*>(value);
  if (type == &ValueTypeOf<Vec3>()) return AxisOf(*static_cast<Vec3*>(value), part);
  if (type == &ValueTypeOf<Vec2>()) {
    auto* vector = static_cast<Vec2*>(value);
    return part == "x" ? &vector->x : part == "y" ? &vector->y : nullptr;
  }
  if (type == &ValueTypeOf<Color>()) {
    auto* color = static_cast<Color*>(value);
    return part == "r"   ? &color->r
           : part == "g" ? &color->g
           : part == "b" ? &color->b
           : part == "a" ? &color->a
                         : nullptr;
  }
  return nullptr;
}

struct FoundField {
  Component* owner = nullptr;
  const FieldInfo* field = nullptr;
  void* address = nullptr;
};

// "Label.fontSize" is a field of that component, "fontSize" one of the first component that has it.
FoundField FindField(std::string_view& property, const SceneObject& object) {
  std::string_view rest = property;
  const TypeInfo* wanted = TypeInfo::Find(TakePart(rest));
  if (!wanted) rest = property;
  std::string_view name = TakePart(rest);
  for (auto& component : object.Components()) {
    const TypeInfo* type = wanted ? wanted : TypeInfo::Of(*component);
    const FieldInfo* field = type ? type->FindField(name) : nullptr;
    void* owner = field ? type->fromObject(&*component) : nullptr;
    if (!owner) continue;
    property = rest;
    return {&*component, field, field->address(owner)};
  }
  return {};
}

}  // namespace

BoundClip::Call BindCall(const AnimationCall& call, const std::string& clip, const SceneObject& root) {
  for (auto& component : root.Components()) {
    const TypeInfo* type = TypeInfo::Of(*component);
    if (const MethodInfo* method = type ? type->FindMethod(call.method) : nullptr) return {&call, component, method};
  }
  Log::Error("clip \"" + clip + "\" calls " + call.method + ", which no component of \"" + root.name + "\" has");
  return {&call, nullptr, nullptr};
}

BoundClip AnimatedValues::Bind(const AnimationClip& clip) {
  BoundClip bound;
  for (auto& track : clip.tracks) {
    Ref<Transform> target = track.target.empty() ? root_.transform : root_.transform->Find(track.target);
    if (!target && track.optional) continue;
    BoundClip::Track added{&track, -1, 0, {}, -1};
    if (target && Bind(added, track.property, *target->object)) {
      bound.tracks.push_back(std::move(added));
    } else {
      Log::Error("clip \"" + clip.name + "\" moves \"" + track.property + "\" of \"" + track.target + "\", which \"" +
                 root_.name + "\" lacks");
    }
  }
  for (auto& call : clip.calls) bound.calls.push_back(BindCall(call, clip.name, root_));
  Finish();
  return bound;
}

bool AnimatedValues::Bind(BoundClip::Track& track, std::string_view property, SceneObject& object) {
  if (property == "active") {
    track.write = [target = Ref<SceneObject>(&object)](const Data& value) {
      if (target) target->SetActive(value.AsBool());
    };
    return true;
  }
  return BindPose(track, property, object.transform) || BindField(track, property, object);
}

bool AnimatedValues::BindPose(BoundClip::Track& track, std::string_view property, Transform* transform) {
  std::string_view kind = TakePart(property);
  Pose* pose = kind == "position"                    ? &PoseOf(transform, PoseKind::Position)
               : kind == "scale"                     ? &PoseOf(transform, PoseKind::Scale)
               : kind == "angle" || kind == "angles" ? &PoseOf(transform, PoseKind::Angles)
                                                     : nullptr;
  float* axis = pose ? AxisOf(pose->value, kind == "angle" ? "z" : property) : nullptr;
  if (axis) track.number = NumberAt(transform, axis, pose);
  return axis != nullptr;
}

bool AnimatedValues::BindField(BoundClip::Track& track, std::string_view property, SceneObject& object) {
  FoundField found = FindField(property, object);
  if (!found.owner) return false;
  if (found.field->name == "enabled") {
    track.write = [owner = Ref<Component>(found.owner)](const Data& value) {
      if (owner) owner->SetEnabled(value.AsBool());
    };
    return true;
  }
  if (float* number = NumberIn(found.address, found.field->type, property)) {
    track.number = NumberAt(found.owner, number, nullptr);
    return true;
  }
  if (!property.empty()) return false;
  track.write = [owner = Ref<Component>(found.owner), found](const Data& value) {
    if (!owner) return;
    ReadContext context;
    context.file = "animation of \"" + owner->Name() + "\"";
    found.field->type->read(found.address, value, context);
  };
  return true;
}

int AnimatedValues::NumberAt(Object* owner, float* value, Pose* pose) {
  for (size_t i = 0; i < numbers_.size(); ++i)
    if (numbers_[i].value == value && numbers_[i].owner == owner) return static_cast<int>(i);
  if (pose) Open(*pose);
  numbers_.push_back({owner, value, pose, *value});
  return static_cast<int>(numbers_.size()) - 1;
}

AnimatedValues::Pose& AnimatedValues::PoseOf(Transform* transform, PoseKind kind) {
  for (Pose& pose : poses_)
    if (pose.transform == transform && pose.kind == kind) return pose;
  poses_.push_back({transform, kind, {}, {}});
  return poses_.back();
}

void AnimatedValues::Open(Pose& pose) {
  if (pose.isOpen) return;
  pose.isOpen = true;
  open_.push_back(&pose);
  if (pose.kind == PoseKind::Position) pose.value = pose.transform->LocalPosition();
  if (pose.kind == PoseKind::Scale) pose.value = pose.transform->LocalScale();
  if (pose.kind == PoseKind::Angles && !(pose.transform->LocalRotation() == pose.written)) {
    pose.value = pose.transform->LocalAngles();
  }
  pose.before = pose.value;
}

void AnimatedValues::Finish() {
  for (Pose* pose : open_) {
    pose->isOpen = false;
    if (pose->value == pose->before) continue;
    if (pose->kind == PoseKind::Position) pose->transform->SetLocalPosition(pose->value);
    if (pose->kind == PoseKind::Scale) pose->transform->SetLocalScale(pose->value);
    if (pose->kind != PoseKind::Angles) continue;
    pose->transform->SetLocalAngles(pose->value);
    pose->written = pose->transform->LocalRotation();
  }
  open_.clear();
}

float AnimatedValues::Get(int number) {
  Number& found = numbers_[static_cast<size_t>(number)];
  if (!found.owner) return 0;
  if (found.pose) Open(*found.pose);
  return *found.value;
}

void AnimatedValues::Set(int number, float value) {
  Number& found = numbers_[static_cast<size_t>(number)];
  if (!found.owner) return;
  if (found.pose) Open(*found.pose);
  *found.value = value;
}

bool AnimatedValues::IsAngle(int number) const {
  const Pose* pose = numbers_[static_cast<size_t>(number)].pose;
  return pose && pose->kind == PoseKind::Angles;
}

}  // namespace lumo
