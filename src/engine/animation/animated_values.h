#pragma once

#include <deque>
#include <functional>

#include "engine/animation/controller.h"
#include "engine/scene/scene_object.h"

namespace lumo {

// A clip of one animator: what its tracks and calls mean on the animator's objects, looked up once.
struct BoundClip {
  struct Track {
    const AnimationTrack* track;
    int number = -1;                         // among the animated numbers, when the value changes smoothly
    float start = 0;                         // of the number, when a blend began
    std::function<void(const Data&)> write;  // when it changes in steps
    int step = -1;                           // written last
  };
  struct Call {
    const AnimationCall* call;
    Ref<Component> target;
    const MethodInfo* method;
  };
  std::vector<Track> tracks;
  std::vector<Call> calls;
};

// To the first component of the object that has the method; with none it logs an error and has no target.
BoundClip::Call BindCall(const AnimationCall& call, const std::string& clip, const SceneObject& root);

// The numbers that an animator's clips move: fields of components, and parts of poses. A pose is read before its first
// change in a frame and written back once, so that axes which no clip holds stay free for others.
class AnimatedValues {
 public:
  explicit AnimatedValues(SceneObject& root) : root_(root) {}

  BoundClip Bind(const AnimationClip& clip);

  // Until the next Finish, numbers can be read and written.
  float Get(int number);
  void Set(int number, float value);
  void Finish();

  float Rest(int number) const { return numbers_[static_cast<size_t>(number)].rest; }
  bool IsAngle(int number) const;

 private:
  enum class PoseKind { Position, Angles, Scale };
  struct Pose {
    Transform* transform;
    PoseKind kind;
    Vec3 value, before;
    Rotation written{0, 0, 0, 0};  // by the last Finish: turns are kept as angles, which the rotation alone can't tell
    bool isOpen = false;
  };
  struct Number {
    Ref<Object> owner;
    float* value;
    Pose* pose;  // none for fields
    float rest;  // before any clip changed it
  };

  bool Bind(BoundClip::Track& track, std::string_view property, SceneObject& object);
  bool BindPose(BoundClip::Track& track, std::string_view property, Transform* transform);
  bool BindField(BoundClip::Track& track, std::string_view property, SceneObject& object);
  int NumberAt(Object* owner, float* value, Pose* pose);
  Pose& PoseOf(Transform* transform, PoseKind kind);
  void Open(Pose& pose);

  SceneObject& root_;
  std::vector<Number> numbers_;
  std::deque<Pose> poses_;
  std::vector<Pose*> open_;
};

}  // namespace lumo
