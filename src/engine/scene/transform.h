#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace lumo {

// Unit quaternion; only the engine needs more of it than angles.
struct Rotation {
  float x = 0, y = 0, z = 0, w = 1;

  static Rotation FromAngles(Vec3 degrees);  // about z, then x, then y
  Vec3 Angles() const;                       // 0 to 360
  Vec3 Apply(Vec3 v) const;
  Rotation Inverse() const { return {-x, -y, -z, w}; }
  bool operator==(const Rotation&) const = default;
};
Rotation operator*(const Rotation& a, const Rotation& b);
Rotation Slerp(const Rotation& a, const Rotation& b, float t);

// Columns of an affine map: p = x * axisX + y * axisY + z * axisZ + origin.
struct Affine {
  Vec3 axisX{1, 0, 0}, axisY{0, 1, 0}, axisZ{0, 0, 1}, origin;

  Vec3 Apply(Vec3 p) const { return axisX * p.x + axisY * p.y + axisZ * p.z + origin; }
  Vec3 ApplyVector(Vec3 v) const { return axisX * v.x + axisY * v.y + axisZ * v.z; }
  // Inverse in the picture's plane; finite for any scale (0 where the object has no extent).
  Vec3 ApplyInverse(Vec3 p) const;
};
Affine operator*(const Affine& a, const Affine& b);

// Place, turn and size of an object, relative to its parent. Angles are degrees.
class Transform : public Component {
  FIELDS(Component)

  Vec3 Position() const;
  void SetPosition(Vec3 world);
  void SetPosition(Vec2 world) { SetPosition(Vec3(world, Position().z)); }  // keeps the depth
  Vec3 LocalPosition() const { return localPosition_; }
  virtual void SetLocalPosition(Vec3 local);
  void SetLocalPosition(Vec2 local) { SetLocalPosition(Vec3(local, localPosition_.z)); }

  Vec3 Angles() const;
  void SetAngles(Vec3 degrees);
  Vec3 LocalAngles() const { return localRotation_.Angles(); }
  void SetLocalAngles(Vec3 degrees) { SetLocalRotation(Rotation::FromAngles(degrees)); }
  // The turn in the picture's plane, as most of the app uses it.
  void SetAngle(float degrees) { SetLocalAngles({0, 0, degrees}); }
  Rotation WorldRotation() const;
  void SetWorldRotation(const Rotation& rotation);
  Rotation LocalRotation() const { return localRotation_; }
  void SetLocalRotation(const Rotation& rotation);

  Vec3 LocalScale() const { return localScale_; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec3{scale, scale, scale}); }
  Vec3 WorldScale() const;

  Vec3 ToWorld(Vec3 local) const { return World().Apply(local); }
  Vec3 ToLocal(Vec3 world) const { return World().ApplyInverse(world); }
  const Affine& World() const;
  Vec3 Right() const { return WorldRotation().Apply({1, 0, 0}); }
  Vec3 Up() const { return WorldRotation().Apply({0, 1, 0}); }

  // No parent makes the object a root of its scene.
  Ref<Transform> Parent() const;
  void SetParent(const Ref<Transform>& parent, bool keepWorldPose = true);
  int ChildCount() const { return static_cast<int>(children_.size()); }
  Ref<Transform> Child(int index) const;
  std::vector<Ref<Transform>> Children() const;       // a copy: the caller may re-parent them meanwhile
  bool IsChildOf(const Ref<Transform>& other) const;  // also true for itself
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  Ref<Transform> Find(std::string_view path) const;  // "Hand/Finger", hidden ones too
  Ref<Transform> Root() const;

  // Counts up with each change of the world pose, own or inherited.
  uint32_t Version() const;

  // Its number in the hierarchy of all that is shown, and that of the last one below it, as of the last drawn frame.
  mutable uint32_t drawIndex = 0, lastDrawIndex = 0;

 protected:
  void MarkMoved();
  virtual void ParentChanged() {}  // for those that are placed by their parent's size

  Vec3 localPosition_;
  Rotation localRotation_;
  Vec3 localScale_{1, 1, 1};

 private:
  friend class SceneObject;
  friend class World;

  Transform* parent_ = nullptr;
  std::vector<Transform*> children_;
  mutable Affine world_;
  mutable bool stale_ = true;
  mutable uint32_t version_ = 0;
};

}  // namespace lumo
