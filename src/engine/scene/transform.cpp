/*
 * Keeps place, turn and scale relative to the parent and derives world values from them. The
 * setters skip equal values; otherwise MarkMoved makes the subtree's cached maps stale, and
 * World() rebuilds a map through its parents when it is next read. World rotation and scale are
 * not cached but worked out up the chain on each call. SetParent refuses cycles and can recompute
 * the local values so that the object stays where it was.
 */
#include "engine/scene/transform.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"

namespace lumo {

REGISTER_TYPE(Transform)

Rotation operator*(const Rotation& a, const Rotation& b) {
  // The product turns by b first and then by a, so order matters wherever parent and child are
  // combined.
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Rotation Rotation::FromAngles(Vec3 degrees) {
  // A turn about z alone leaves x and y exactly 0, which World() tests for its short path. For 90
  // degrees, z and w are both about 0.7071.
  if (degrees.x == 0 && degrees.y == 0) {
    float half = degrees.z * kDegToRad / 2;
    return {0, 0, std::sin(half), std::cos(half)};
  }
  Vec3 half = degrees * (kDegToRad / 2);
  Rotation x{std::sin(half.x), 0, 0, std::cos(half.x)};
  Rotation y{0, std::sin(half.y), 0, std::cos(half.y)};
  Rotation z{0, 0, std::sin(half.z), std::cos(half.z)};
  return y * x * z;
}

static float To360(float degrees) {
  float angle = Repeat(degrees, 360);
  // Values within 0.0001 of a full turn become 0, so rounding noise just below zero doesn't show
  // up as nearly 360.
  return angle > 359.9999f || angle < 0.0001f ? 0 : angle;
}

// Undoes FromAngles. At x = 90 the turns about y and z share one axis and can't be told apart:
// {90, 30, 10} comes back as {90, 20, 0}, which is the same rotation.
Vec3 Rotation::Angles() const {
  float sinX = 2 * (w * x - y * z);
  if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: the turn about z goes into y
    return {To360(std::copysign(90.0f, sinX)), To360(2 * std::atan2(y, w) * kRadToDeg), 0};
  }
  return {To360(std::asin(sinX) * kRadToDeg),
          To360(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * kRadToDeg),
          To360(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * kRadToDeg)};
}

Vec3 Rotation::Apply(Vec3 v) const {
  Vec3 t{2 * (y * v.z - z * v.y), 2 * (z * v.x - x * v.z), 2 * (x * v.y - y * v.x)};
  return {v.x + w * t.x + y * t.z - z * t.y, v.y + w * t.y + z * t.x - x * t.z, v.z + w * t.z + x * t.y - y * t.x};
}

static Rotation Blend(const Rotation& a, const Rotation& b, float cosine, float t) {
  float fromShare = 1 - t, toShare = t;
  // Close to 1 the sine nears 0 and the division would break down, so the plain shares are used
  // and the normalization below restores unit length. For turns 90 degrees apart the angle here is
  // 45 degrees, and t = 0.5 gives both a share of about 0.541.
  if (cosine < 0.9995f) {
    float angle = std::acos(cosine), sine = std::sin(angle);
    fromShare = std::sin(fromShare * angle) / sine;
    toShare = std::sin(toShare * angle) / sine;
  }
  Rotation r{a.x * fromShare + b.x * toShare, a.y * fromShare + b.y * toShare, a.z * fromShare + b.z * toShare,
             a.w * fromShare + b.w * toShare};
  float length = std::sqrt(r.x * r.x + r.y * r.y + r.z * r.z + r.w * r.w);
  return {r.x / length, r.y / length, r.z / length, r.w / length};
}

Rotation Slerp(const Rotation& a, const Rotation& b, float t) {
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // A quaternion and its negative are the same turn; flipping b takes the shorter way round.
  if (cosine < 0) return Blend(a, {-b.x, -b.y, -b.z, -b.w}, -cosine, t);
  return Blend(a, b, cosine, t);
}

Affine operator*(const Affine& a, const Affine& b) {
  return {a.ApplyVector(b.axisX), a.ApplyVector(b.axisY), a.ApplyVector(b.axisZ), a.Apply(b.origin)};
}

// Solves x and y from the first two axes alone, then takes depth from what is left. This is exact
// when axisZ adds nothing to x and y, as with turns about z. With scale 2 and origin x = 10, a
// point at x = 14 gives 4 * 2 / 4 = 2.
Vec3 Affine::ApplyInverse(Vec3 p) const {
  Vec3 d = p - origin;
  float determinant = axisX.x * axisY.y - axisY.x * axisX.y;
  Vec3 local;
  if (std::abs(determinant) > 1e-12f) {
    local.x = (d.x * axisY.y - d.y * axisY.x) / determinant;
    local.y = (d.y * axisX.x - d.x * axisX.y) / determinant;
  }
  float depth = d.z - axisX.z * local.x - axisY.z * local.y;
  local.z = std::abs(axisZ.z) > 1e-6f ? depth / axisZ.z : 0;
  return local;
}

const Affine& Transform::World() const {
  if (!stale_) return world_;
  Affine own;
  if (localRotation_.x == 0 && localRotation_.y == 0) {
    // Double-angle formulas give cosine and sine without trigonometric calls: z = w = 0.7071
    // yields c = 0 and s = 1, a quarter turn.
    float c = localRotation_.w * localRotation_.w - localRotation_.z * localRotation_.z;
    float s = 2 * localRotation_.w * localRotation_.z;
    own = {{c * localScale_.x, s * localScale_.x, 0},
           {-s * localScale_.y, c * localScale_.y, 0},
           {0, 0, localScale_.z},
           localPosition_};
  } else {
    own = {localRotation_.Apply({localScale_.x, 0, 0}), localRotation_.Apply({0, localScale_.y, 0}),
           localRotation_.Apply({0, 0, localScale_.z}), localPosition_};
  }
  // Reading the parent's map refreshes any stale ancestors first.
  world_ = parent_ ? parent_->World() * own : own;
  stale_ = false;
  return world_;
}

// Goes on below children that are already stale, because Version() has to count every change, not
// just the first since the last read.
void Transform::MarkMoved() {
  ++version_;
  stale_ = true;
  for (Transform* child : children_) child->MarkMoved();
}

uint32_t Transform::Version() const { return version_; }

Vec3 Transform::Position() const { return World().origin; }

void Transform::SetPosition(Vec3 world) { SetLocalPosition(parent_ ? parent_->ToLocal(world) : world); }

void Transform::SetLocalPosition(Vec3 local) {
  if (localPosition_ == local) return;
  localPosition_ = local;
  MarkMoved();
}

// Turns go the other way round below a mirrored parent.
static Rotation Mirrored(const Rotation& turn, Vec3 scale) {
  // An axis keeps its direction of turn if the other two are both mirrored or both not. Scale {-1,
  // 1, 1} makes 30 degrees about z into -30 but leaves turns about x alone. Applying it twice
  // gives the turn back, which SetWorldRotation relies on to invert WorldRotation.
  float x = scale.x < 0 ? -1 : 1, y = scale.y < 0 ? -1 : 1, z = scale.z < 0 ? -1 : 1;
  return {turn.x * y * z, turn.y * x * z, turn.z * x * y, turn.w};
}

Rotation Transform::WorldRotation() const {
  return parent_ ? parent_->WorldRotation() * Mirrored(localRotation_, parent_->WorldScale()) : localRotation_;
}

void Transform::SetWorldRotation(const Rotation& rotation) {
  SetLocalRotation(parent_ ? Mirrored(parent_->WorldRotation().Inverse() * rotation, parent_->WorldScale()) : rotation);
}

Vec3 Transform::Angles() const { return WorldRotation().Angles(); }
void Transform::SetAngles(Vec3 degrees) { SetWorldRotation(Rotation::FromAngles(degrees)); }

void Transform::SetLocalRotation(const Rotation& rotation) {
  if (localRotation_ == rotation) return;
  localRotation_ = rotation;
  MarkMoved();
}

void Transform::SetLocalScale(Vec3 scale) {
  if (localScale_ == scale) return;
  localScale_ = scale;
  MarkMoved();
}

Vec3 Transform::WorldScale() const { return parent_ ? parent_->WorldScale() * localScale_ : localScale_; }

Ref<Transform> Transform::Parent() const { return parent_; }

void Transform::SetParent(const Ref<Transform>& parent, bool keepWorldPose) {
  Transform* target = parent.Get();
  if (target == parent_ || object->dying_) return;
  // IsChildOf is also true for the object itself. A cycle would keep the walks up the parents from
  // ending.
  if (target && target->IsChildOf(this)) {
    Log::Error("\"" + object->name + "\" can't be put under its own child \"" + target->object->name + "\"");
    return;
  }
  // Read before Place, while the old parent still defines the world pose.
  Vec3 position = Position(), scale = WorldScale();
  Rotation rotation = WorldRotation();
  lumo::World& world = lumo::World::Get();
  world.Place(object, target, target ? target->object->scene_ : object->scene_);
  if (keepWorldPose) {
    Vec3 outer = target ? target->WorldScale() : Vec3{1, 1, 1};
    // A parent scale of 0 can't be divided out, so the local value stays. Otherwise a world scale
    // of 6 below a parent scale of 2 gives 3.
    auto divided = [](float own, float around, float kept) { return around == 0 ? kept : own / around; };
    localScale_ = {divided(scale.x, outer.x, localScale_.x), divided(scale.y, outer.y, localScale_.y),
                   divided(scale.z, outer.z, localScale_.z)};
    SetWorldRotation(rotation);
    // The scale was written directly, and SetWorldRotation returns early when the turn is
    // unchanged, so the subtree must be marked here.
    MarkMoved();
    SetLocalPosition(target ? target->ToLocal(position) : position);
  }
  world.ActivityMayHaveChanged(object);
}

// A negative index turns into a huge one, so at() throws for it just as for one past the end.
Ref<Transform> Transform::Child(int index) const { return children_.at(static_cast<size_t>(index)); }

std::vector<Ref<Transform>> Transform::Children() const { return {children_.begin(), children_.end()}; }

bool Transform::IsChildOf(const Ref<Transform>& other) const {
  const Transform* wanted = other.Get();
  for (const Transform* at = this; at; at = at->parent_)
    if (at == wanted) return true;
  return false;
}

int Transform::SiblingIndex() const {
  if (!parent_) {
    auto roots = object->scene_->Roots();
    for (size_t i = 0; i < roots.size(); ++i)
      if (roots[i] == object) return static_cast<int>(i);
    return 0;
  }
  auto found = std::find(parent_->children_.begin(), parent_->children_.end(), this);
  return static_cast<int>(found - parent_->children_.begin());
}

void Transform::SetSiblingIndex(int index) {
  auto move = [index](auto& siblings, auto* self) {
    auto found = std::find(siblings.begin(), siblings.end(), self);
    if (found == siblings.end()) return;
    siblings.erase(found);
    // Clamped after the removal, so the index counts among the other siblings: moving A to 1 in A,
    // B, C gives B, A, C. Very large values mean last, as SetAsLastSibling uses them.
    int place = std::clamp(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + place, self);
  };
  if (parent_) {
    move(parent_->children_, this);
  } else {
    move(object->scene_->roots_, object);
  }
}

Ref<Transform> Transform::Find(std::string_view path) const {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (Transform* child : children_) {
    if (child->object->name != first) continue;
    if (slash == std::string_view::npos) return child;
    // Siblings may share a name, so when one lacks the rest of the path the search goes on with
    // the next.
    if (Ref<Transform> found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Ref<Transform> Transform::Root() const {
  const Transform* at = this;
  while (at->parent_) at = at->parent_;
  return const_cast<Transform*>(at);
}

}  // namespace lumo
