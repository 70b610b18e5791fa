/*
 * Holds easing and looping as data that can be applied to a tween. Each setting takes a tween and
 * returns the modified one, so that they can be chained, and TweenSetting bundles one of each in a
 * shared asset.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

enum class EaseType { Default = 0, AnimationCurve = 1, WithOvershoot = 2, WithAmplitude = 3 };

struct TweenModifierBase {
  virtual ~TweenModifierBase() = default;
  virtual Tween ApplyModification(Tween tween) const = 0;
};

struct EaseSetting final : TweenModifierBase {
  EaseType _easeType = EaseType::Default;
  Ease _tweenEasing = Ease::Linear;
  // A straight line from (0, 0) to (1, 1), which is even motion until another curve is given.
  Curve _curveEasing = Curve::Line(0, 0, 1, 1);
  float _overshoot = 1.70158f;
  float _amplitude = 1.70158f, _period = 0;
  RECORD(_easeType, _tweenEasing, _curveEasing, _overshoot, _amplitude, _period)

  Tween ApplyModification(Tween tween) const override;
};

struct LoopSetting final : TweenModifierBase {
  bool _enableLooping = false;
  int _loopCount = 0;  // -1 never ends
  LoopType _loopType = LoopType::Restart;
  RECORD(_enableLooping, _loopCount, _loopType)

  Tween ApplyModification(Tween tween) const override;
};

// How steps of many clips move alike.
class TweenSetting : public DataAsset {
  FIELDS(DataAsset, _easeSetting, _loopSetting)
  Tween ApplySetting(Tween tween) const;
  // The method hides the type of the same name within this class, hence the lumo:: in front of the
  // types here.
  const lumo::EaseSetting& EaseSetting() const { return _easeSetting; }
  const lumo::LoopSetting& LoopSetting() const { return _loopSetting; }

 private:
  lumo::EaseSetting _easeSetting;
  lumo::LoopSetting _loopSetting;
};

}  // namespace lumo
