/*
 * Creates the kinds of tween. A Property pairs a function that reads a value of the moved object
 * as up to four numbers with one that writes it back; the templates build such pairs from methods,
 * fields or one axis of another property. A factory goes through Prepare, which starts the state,
 * then sets what its motion needs, and ends in Ready, which must come last because a tween of no
 * length reaches its end there.
 */
#include <algorithm>

#include "engine/audio/audio.h"
#include "engine/draw/renderer.h"
#include "engine/text/label.h"
#include "engine/tween/tween_state.h"
#include "engine/ui/ui.h"

namespace lumo {

namespace {

template <class T>
T& Moved(const TweenState& tween) {
  // The cast is unchecked, so a property must be used with the type it was built for; the
  // factories below keep the two together.
  return static_cast<T&>(*tween.moved);
}

// Pack and Unpack have to agree on the order: a colour's alpha goes into w, which kAlpha relies
// on.
Values Pack(Vec3 v) { return {v.x, v.y, v.z}; }
Values Pack(Vec2 v) { return {v.x, v.y}; }
Values Pack(float v) { return {v}; }
Values Pack(const Color& c) { return {c.r, c.g, c.b, c.a}; }
Values Pack(const Rotation& r) { return {r.x, r.y, r.z, r.w}; }
void Unpack(const Values& v, Vec3& to) { to = {v.x, v.y, v.z}; }
void Unpack(const Values& v, Vec2& to) { to = {v.x, v.y}; }
void Unpack(const Values& v, float& to) { to = v.x; }
void Unpack(const Values& v, Color& to) { to = {v.x, v.y, v.z, v.w}; }
void Unpack(const Values& v, Rotation& to) { to = {v.x, v.y, v.z, v.w}; }

// From a method that reads and one that sets.
template <class T, auto get, auto set>
constexpr Property Accessors() {
  return {[](const TweenState& tween) { return Pack((Moved<T>(tween).*get)()); },
          [](const TweenState& tween, const Values& values) {
            // The getter's type without const and reference, so that Unpack can fill it and the
            // setter can take it.
            std::remove_cvref_t<decltype((Moved<T>(tween).*get)())> value;
            Unpack(values, value);
            (Moved<T>(tween).*set)(value);
          }};
}

template <class T, auto field>
constexpr Property Field() {
  return {[](const TweenState& tween) { return Pack(Moved<T>(tween).*field); },
          [](const TweenState& tween, const Values& values) { Unpack(values, Moved<T>(tween).*field); }};
}

// One axis; the others stay as they are at that moment.
template <const Property& whole, auto axis>
constexpr Property Axis() {
  return {[](const TweenState& tween) { return Values{whole.read(tween).*axis}; },
          [](const TweenState& tween, const Values& values) {
            // The whole value is read again at the write, not at the start, so MoveX and MoveY can
            // run on one object together without undoing each other.
            Values all = whole.read(tween);
            all.*axis = values.x;
            whole.write(tween, all);
          }};
}

using SetPoint = void (Transform::*)(Vec3);
constexpr Property kPosition = Accessors<Transform, &Transform::Position, SetPoint(&Transform::SetPosition)>();
constexpr Property kPositionX = Axis<kPosition, &Values::x>();
constexpr Property kPositionY = Axis<kPosition, &Values::y>();
constexpr Property kPositionZ = Axis<kPosition, &Values::z>();
constexpr Property kLocalPosition =
    Accessors<Transform, &Transform::LocalPosition, SetPoint(&Transform::SetLocalPosition)>();
constexpr Property kLocalPositionX = Axis<kLocalPosition, &Values::x>();
constexpr Property kLocalPositionY = Axis<kLocalPosition, &Values::y>();
constexpr Property kScale = Accessors<Transform, &Transform::LocalScale, SetPoint(&Transform::SetLocalScale)>();
constexpr Property kScaleX = Axis<kScale, &Values::x>();
constexpr Property kScaleY = Axis<kScale, &Values::y>();

constexpr Property kColor = Field<Renderer, &Renderer::color>();
constexpr Property kAlpha = Axis<kColor, &Values::w>();
constexpr Property kGroupAlpha = Field<CanvasGroup, &CanvasGroup::alpha>();
constexpr Property kFontSize = Field<Label, &Label::fontSize>();
constexpr Property kFill = Field<Image, &Image::fillAmount>();
constexpr Property kRectSize = Accessors<RectTransform, &RectTransform::Size, &RectTransform::SetSize>();
constexpr Property kVolume = Accessors<Voice, &Voice::Volume, &Voice::SetVolume>();
// Reads the size as drawn but writes the `size` field, so the two need not be the same before the
// first write.
constexpr Property kSpriteSize{
    [](const TweenState& tween) { return Pack(Moved<SpriteRenderer>(tween).DrawnSize()); },
    [](const TweenState& tween, const Values& values) { Moved<SpriteRenderer>(tween).size = {values.x, values.y}; }};

constexpr Property kFunction{[](const TweenState& tween) {
                               float value = 0;
                               if (tween.get) Guarded([&] { value = tween.get(); });
                               return Values{value};
                             },
                             [](const TweenState& tween, const Values& values) {
                               if (tween.set) Guarded([&] { tween.set(values.x); });
                             }};

// From -180 to 180: a turn of 360 degrees is to be one, even where the last one ended a hair before 0.
Values Turned(Vec3 angles) {
  // 359.99 becomes -0.01, so a FullTurn to 360 goes round once rather than 0.01 of a degree.
  // Exactly 180 stays.
  auto near0 = [](float angle) { return angle > 180 ? angle - 360 : angle; };
  return {near0(angles.x), near0(angles.y), near0(angles.z)};
}

TweenState& Prepare(const Property& property, const Ref<Object>& moved, Values to, float seconds) {
  // Checked before StartTween, so a throw leaves no tween behind. A function tween has no object
  // to check.
  if (&property != &kFunction) (void)*moved;  // throws in the caller when it is not set
  TweenState& tween = StartTween();
  tween.property = &property;
  tween.moved = moved;
  tween.to = to;
  // A negative duration counts as 0, which makes Ready show the end at once.
  tween.length = std::max(seconds, 0.0f);
  // The moved object is also the target by which the tween is killed, until SetTarget names
  // another.
  SetTweenTarget(tween, moved);
  return tween;
}

Tween Ready(TweenState& tween) {
  // Uses the motion, options and functions set so far; a field filled after this would come too
  // late for a tween of no length.
  ReachEndAtOnce(tween);
  return Tween(tween);
}

Tween Make(const Property& property, const Ref<Object>& moved, Values to, float seconds) {
  return Ready(Prepare(property, moved, to, seconds));
}

Tween MakeJump(const Property& property, const Mover& target, Vec3 to, const JumpOptions& options) {
  TweenState& tween = Prepare(property, target.transform, Pack(to), options.duration);
  tween.motion = Motion::Jump;
  tween.jumpPower = options.power;
  // At least one, as ArcHeight multiplies by it and 0 would leave no arc.
  tween.jumps = std::max(options.jumps, 1);
  return Ready(tween);
}

Tween MakeTurn(const Property& property, const Mover& target, Vec3 to, float seconds, TurnMode mode) {
  TweenState& tween = Prepare(property, target.transform, Pack(to), seconds);
  // From 0 to 270, Shortest goes to -90, Add adds 270 to the start, and FullTurn sets neither
  // flag, so ReadStart takes 270 as given.
  tween.shortWay = mode == TurnMode::Shortest;
  tween.relative = mode == TurnMode::Add;
  return Ready(tween);
}

Tween MakeShake(const Property& property, const Mover& target, const ShakeOptions& options) {
  // No end value is given: a swing comes back to its start, and its offsets are planned as points.
  TweenState& tween = Prepare(property, target.transform, {}, options.duration);
  tween.motion = Motion::Swing;
  // Needs the property set by Prepare, which decides between a swing in the plane and a turn.
  PlanShake(tween, options);
  return Ready(tween);
}

Tween MakePunch(const Property& property, const Mover& target, Vec3 by, const PunchOptions& options) {
  TweenState& tween = Prepare(property, target.transform, {}, options.duration);
  tween.motion = Motion::Swing;
  PlanPunch(tween, by, options);
  return Ready(tween);
}

}  // namespace

// Properties are compared by address in motion.cpp, so a copy of one of these would not be
// recognised. Angles are read through Turned but written as they come, beyond 360 too.
const Property kWorldAngles{
    [](const TweenState& tween) { return Turned(Moved<Transform>(tween).Angles()); },
    [](const TweenState& tween, const Values& v) { Moved<Transform>(tween).SetAngles({v.x, v.y, v.z}); }};
const Property kLocalAngles{
    [](const TweenState& tween) { return Turned(Moved<Transform>(tween).LocalAngles()); },
    [](const TweenState& tween, const Values& v) { Moved<Transform>(tween).SetLocalAngles({v.x, v.y, v.z}); }};
// ChooseShortWay switches to these when several angles differ, and ReadStart switches back to the
// angles.
const Property kWorldRotation = Accessors<Transform, &Transform::WorldRotation, &Transform::SetWorldRotation>();
const Property kLocalRotation = Accessors<Transform, &Transform::LocalRotation, &Transform::SetLocalRotation>();

Tween Tween::Move(const Mover& target, Vec3 to, float duration) {
  return Make(kPosition, target.transform, Pack(to), duration);
}
Tween Tween::MoveX(const Mover& target, float to, float duration) {
  return Make(kPositionX, target.transform, {to}, duration);
}
Tween Tween::MoveY(const Mover& target, float to, float duration) {
  return Make(kPositionY, target.transform, {to}, duration);
}
Tween Tween::MoveZ(const Mover& target, float to, float duration) {
  return Make(kPositionZ, target.transform, {to}, duration);
}
Tween Tween::MoveLocal(const Mover& target, Vec3 to, float duration) {
  return Make(kLocalPosition, target.transform, Pack(to), duration);
}
Tween Tween::MoveLocalX(const Mover& target, float to, float duration) {
  return Make(kLocalPositionX, target.transform, {to}, duration);
}
Tween Tween::MoveLocalY(const Mover& target, float to, float duration) {
  return Make(kLocalPositionY, target.transform, {to}, duration);
}

Tween Tween::Jump(const Mover& target, Vec3 to, JumpOptions options) {
  return MakeJump(kPosition, target, to, options);
}
Tween Tween::JumpLocal(const Mover& target, Vec3 to, JumpOptions options) {
  return MakeJump(kLocalPosition, target, to, options);
}
Tween Tween::Path(const Mover& target, std::vector<Vec3> points, float duration, bool curved) {
  // Without points there is no end to go to; the empty handle has no state, and setters called on
  // it change nothing.
  if (points.empty()) return {};
  // The last point serves as the end, which gives the way that incremental loops shift by.
  TweenState& tween = Prepare(kPosition, target.transform, Pack(points.back()), duration);
  tween.motion = Motion::Path;
  tween.curvedPath = curved;
  // Kept as given; LayPath turns them into offsets once the start is read.
  for (Vec3 point : points) tween.points.push_back(Pack(point));
  return Ready(tween);
}

Tween Tween::Rotate(const Mover& target, Vec3 toDegrees, float duration, TurnMode mode) {
  return MakeTurn(kWorldAngles, target, toDegrees, duration, mode);
}
Tween Tween::RotateLocal(const Mover& target, Vec3 toDegrees, float duration, TurnMode mode) {
  return MakeTurn(kLocalAngles, target, toDegrees, duration, mode);
}
Tween Tween::Scale(const Mover& target, Vec3 to, float duration) {
  return Make(kScale, target.transform, Pack(to), duration);
}
Tween Tween::ScaleX(const Mover& target, float to, float duration) {
  return Make(kScaleX, target.transform, {to}, duration);
}
Tween Tween::ScaleY(const Mover& target, float to, float duration) {
  return Make(kScaleY, target.transform, {to}, duration);
}

Tween Tween::ShakePosition(const Mover& target, ShakeOptions options) {
  return MakeShake(kLocalPosition, target, options);
}
Tween Tween::ShakeRotation(const Mover& target, ShakeOptions options) {
  return MakeShake(kLocalRotation, target, options);
}
Tween Tween::ShakeScale(const Mover& target, ShakeOptions options) { return MakeShake(kScale, target, options); }
Tween Tween::PunchPosition(const Mover& target, Vec3 by, PunchOptions options) {
  return MakePunch(kLocalPosition, target, by, options);
}
Tween Tween::PunchRotation(const Mover& target, Vec3 byDegrees, PunchOptions options) {
  return MakePunch(kLocalRotation, target, byDegrees, options);
}
Tween Tween::PunchScale(const Mover& target, Vec3 by, PunchOptions options) {
  return MakePunch(kScale, target, by, options);
}

Tween Tween::Color(const Ref<Renderer>& target, lumo::Color to, float duration) {
  return Make(kColor, target, Pack(to), duration);
}
Tween Tween::Fade(const Ref<Renderer>& target, float alpha, float duration) {
  // Just alpha is the tween's own; red, green and blue are read anew at the write, so a change of
  // colour meanwhile stays.
  return Make(kAlpha, target, {alpha}, duration);
}
Tween Tween::Fade(const Ref<CanvasGroup>& target, float alpha, float duration) {
  return Make(kGroupAlpha, target, {alpha}, duration);
}
Tween Tween::FontSize(const Ref<Label>& target, float to, float duration) {
  return Make(kFontSize, target, {to}, duration);
}
Tween Tween::Fill(const Ref<Image>& target, float to, float duration) { return Make(kFill, target, {to}, duration); }
Tween Tween::Size(const Ref<SpriteRenderer>& target, Vec2 to, float duration) {
  return Make(kSpriteSize, target, Pack(to), duration);
}
Tween Tween::Size(const Ref<RectTransform>& target, Vec2 to, float duration) {
  return Make(kRectSize, target, Pack(to), duration);
}

Tween Tween::Volume(const Ref<Voice>& target, float to, float duration) {
  return Make(kVolume, target, {to}, duration).SetUnscaled();
}

Tween Tween::Value(std::function<float()> get, std::function<void(float)> set, float to, float duration) {
  // No object stands behind it, so it has no target to be killed with until SetTarget gives one.
  TweenState& tween = Prepare(kFunction, nullptr, {to}, duration);
  tween.get = std::move(get);
  tween.set = std::move(set);
  return Ready(tween);
}

Tween Tween::Value(float from, float to, float duration, std::function<void(float)> set) {
  TweenState& tween = Prepare(kFunction, nullptr, {to}, duration);
  // With hasFrom set, ReadStart takes this number and needs no getter.
  tween.from = {from};
  tween.hasFrom = true;
  tween.set = std::move(set);
  return Ready(tween);
}

}  // namespace lumo
