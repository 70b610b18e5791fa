/*
 * Describes each timed step by four hooks: ReadStart stores the present value, SetStart puts it
 * back, SetEnd jumps to the final value and DoTween moves there over _animDuration. SetEnd and
 * DoTween of a step that finishes have to agree on the target, or the result would depend on
 * whether the clip is animated. The move steps share their handling of local and world space
 * through AnimationMove, and the colour steps share theirs through AnimationColor.
 */
#pragma once

#include "toolkit/sequencing/animation_action.h"

// The steps that take time: they move, turn, scale, shake, tint or fade one thing.

namespace lumo {

class AnimationMove : public AnimationTween {
  FIELDS(AnimationTween, _objectTR, _space)

 protected:
  // Reads in the same space that GoTo writes. Mixing the two spaces would displace any object
  // whose parent is not at the origin.
  Vec3 Point() const { return GetPoint(_objectTR, _space); }
  void GoTo(Vec3 point) { SetPoint(_objectTR, point, _space); }
  Tween MoveTween(Vec3 to) const;
  Tween JumpTween(Vec3 to, float power, int jumps) const;

  Ref<Transform> _objectTR;
  Space _space = Space::World;
};

class Anim_MoveTo : public AnimationMove {
  // Moves between marker objects. The end marker is read when the tween is made, so moving it
  // later does not bend a tween under way, though SetEnd will use its new position.
  FIELDS(AnimationMove, _fromPointTR, _toPointTR, _initialPoint)
  void SetFromPoint(Vec3 point) { SetPoint(_fromPointTR, point, _space); }
  void SetToPoint(Vec3 point) { SetPoint(_toPointTR, point, _space); }

 protected:
  void ReadStart() override { _initialPoint = _fromPointTR ? GetPoint(_fromPointTR, _space) : Point(); }
  // A start marker is read afresh each time; _initialPoint serves only when there is none.
  void SetStart() override { GoTo(_fromPointTR ? GetPoint(_fromPointTR, _space) : _initialPoint); }
  void SetEnd() override { GoTo(End()); }
  Tween DoTween() override { return MoveTween(End()); }
  Vec3 End() const { return GetPoint(_toPointTR, _space); }

 private:
  Ref<Transform> _fromPointTR, _toPointTR;  // the first may be missing
  Vec3 _initialPoint;
};

// Takes start and end from Anim_MoveTo; only the way between them differs.
class Anim_Jump : public Anim_MoveTo {
  FIELDS(Anim_MoveTo, _jumpPower, _numJumps)

 protected:
  Tween DoTween() override { return JumpTween(End(), _jumpPower, _numJumps); }

 private:
  float _jumpPower = 0;
  int _numJumps = 0;
};

// Thrown away from a centre: each time the start is read, the end moves further from it.
class Anim_Blast : public AnimationMove {
  FIELDS(AnimationMove, _blastCenterPointTR, _jumpPower, _jumpRadius, _endPoint, _initialPoint)
  void Initialize() override;
  // Called before Initialize, the point is still pushed outwards by _jumpRadius; called after it,
  // the point is used as given.
  void SetEndPoint(Vec3 point) { _endPoint = point; }

 protected:
  void ReadStart() override { _initialPoint = Point(); }
  void SetStart() override { GoTo(_initialPoint); }
  void SetEnd() override { GoTo(_endPoint); }
  Tween DoTween() override { return JumpTween(_endPoint, _jumpPower, 1); }

 private:
  Ref<Transform> _blastCenterPointTR;
  float _jumpPower = 0, _jumpRadius = 0;
  Vec3 _endPoint, _initialPoint;
};

// The same between two objects, whose world positions hold the points, whatever the space.
class Anim_Blast_New : public AnimationMove {
  // Neither point object should be a child of the moved object: its world position would travel
  // along and the stored point would be lost.
  FIELDS(AnimationMove, _blastCenterPointTR, _jumpPower, _jumpRadius, _endPoint, _initialPoint)
  void Initialize() override;
  void SetEndPoint(Vec3 point) { _endPoint->SetPosition(point); }

 protected:
  // Writes into the scene: the _initialPoint object is moved to where the thrown object stands.
  void ReadStart() override { _initialPoint->SetPosition(Point()); }
  void SetStart() override { GoTo(_initialPoint->Position()); }
  void SetEnd() override { GoTo(_endPoint->Position()); }
  Tween DoTween() override { return JumpTween(_endPoint->Position(), _jumpPower, 1); }

 private:
  Ref<Transform> _blastCenterPointTR;
  float _jumpPower = 0, _jumpRadius = 0;
  Ref<Transform> _endPoint, _initialPoint;
};

// To and fro until it is stopped; its clip never completes.
class Anim_Swing : public AnimationMove {
  FIELDS(AnimationMove, _swingPower, _initialPoint)
  void ActionPlay() override;
  void ActionStop() override;

 protected:
  void ReadStart() override { _initialPoint = Point(); }
  void SetStart() override { GoTo(_initialPoint); }
  // A swing has no far end to rest at, so its end is its start.
  void SetEnd() override { GoTo(_initialPoint); }
  // _swingPower is an offset, not a point: from (1, 0, 0) with (0, 2, 0) the object swings between
  // (1, 0, 0) and (1, 2, 0).
  Tween DoTween() override { return MoveTween(_initialPoint + _swingPower); }

 private:
  Vec3 _swingPower, _initialPoint;
};

class Anim_Rotate : public AnimationTween {
  FIELDS(AnimationTween, _objectTR, _useRelativeRotation, _rotateEndlessly, _toRotateValue, _initialRotation)
  void ActionPlay() override;
  // In degrees: the angles to reach, or the turn to add when _useRelativeRotation is set. A tween
  // already made keeps its old value.
  void SetEndValue(Vec3 degrees) { _toRotateValue = degrees; }

 protected:
  void ReadStart() override { _initialRotation = _objectTR->LocalAngles(); }
  void SetStart() override { _objectTR->SetLocalAngles(_initialRotation); }
  void SetEnd() override;
  Tween DoTween() override;

 private:
  Ref<Transform> _objectTR;
  bool _useRelativeRotation = false;
  bool _rotateEndlessly = false;  // goes on whatever happens to the clip, which never completes
  Vec3 _toRotateValue, _initialRotation;
};

class Anim_Scale : public AnimationTween {
  FIELDS(AnimationTween, _objectTR, _useRelativeScale, _toScaleValue, _initialScale)
  void SetEndValue(Vec3 scale) { _toScaleValue = scale; }

 protected:
  void ReadStart() override { _initialScale = _objectTR->LocalScale(); }
  void SetStart() override { _objectTR->SetLocalScale(_initialScale); }
  void SetEnd() override {
    // Relative scales are added, not multiplied: 1 with a value of 0.5 ends at 1.5, and 2 with 0.5
    // at 2.5.
    _objectTR->SetLocalScale(_useRelativeScale ? _initialScale + _toScaleValue : _toScaleValue);
  }
  Tween DoTween() override {
    // SetRelative makes the tween add the value too, in step with SetEnd.
    return Tween::Scale(_objectTR, _toScaleValue, _animDuration).SetRelative(_useRelativeScale);
  }

 private:
  Ref<Transform> _objectTR;
  bool _useRelativeScale = false;
  Vec3 _toScaleValue{1, 1, 1}, _initialScale{1, 1, 1};
};

class Anim_Shake : public AnimationTween {
  FIELDS(AnimationTween, _objectTR, _strength, _vibration, _randomness, _fadeOut, _initialRotation)

 protected:
  void ReadStart() override { _initialRotation = _objectTR->LocalAngles(); }
  void SetStart() override { _objectTR->SetLocalAngles(_initialRotation); }
  // A shake leads nowhere, so its end is the rotation it began with.
  void SetEnd() override { SetStart(); }
  Tween DoTween() override;

 private:
  Ref<Transform> _objectTR;
  float _strength = 20;
  int _vibration = 2;
  float _randomness = 5;
  bool _fadeOut = false;
  Vec3 _initialRotation;
};

class Anim_SRFade : public AnimationTween {
  FIELDS(AnimationTween, _objectSR, _alphaFrom, _alphaTo)
  void SetSprite(const Ref<Sprite>& sprite) { _objectSR->sprite = sprite; }

 protected:
  // Replaces any _alphaFrom set beforehand by the renderer's present alpha.
  void ReadStart() override { _alphaFrom = _objectSR->Alpha(); }
  void SetStart() override { _objectSR->SetAlpha(_alphaFrom); }
  void SetEnd() override { _objectSR->SetAlpha(_alphaTo); }
  Tween DoTween() override { return Tween::Fade(_objectSR, _alphaTo, _animDuration); }

 private:
  Ref<SpriteRenderer> _objectSR;
  // Left at its default, _alphaTo makes the step fade the sprite out.
  float _alphaFrom = 0, _alphaTo = 0;
};

class AnimationColor : public AnimationTween {
  FIELDS(AnimationTween, _targetColor, _initialColor)
  void SetColor(Color color) { _targetColor = color; }

 protected:
  // The renderer to colour. The base class asks for it at each use and keeps no reference of its
  // own, so a subclass only has to return its field.
  virtual Ref<Renderer> Tinted() const = 0;
  void ReadStart() override { _initialColor = Tinted()->color; }
  void SetStart() override { Tinted()->color = _initialColor; }
  void SetEnd() override { Tinted()->color = _targetColor; }
  Tween DoTween() override { return Tween::Color(Tinted(), _targetColor, _animDuration); }

  Color _targetColor, _initialColor;
};

class Anim_SRColor : public AnimationColor {
  FIELDS(AnimationColor, _objectSR)

 private:
  Ref<Renderer> Tinted() const override { return _objectSR; }
  Ref<SpriteRenderer> _objectSR;
};

class Anim_TextColor : public AnimationColor {
  FIELDS(AnimationColor, _textMesh)
  Anim_TextColor() { _targetColor = _initialColor = Color::Clear; }

 private:
  Ref<Renderer> Tinted() const override { return _textMesh; }
  Ref<Label> _textMesh;
};

}  // namespace lumo
