#include "educational/shapes/time/clocks.h"

namespace lumo::Educational::Shapes::Times {

REGISTER_TYPE(HourDeed)
REGISTER_TYPE(AnalogClock)
REGISTER_TYPE(DigitalClock)

static constexpr float kDegreesPerHour = 30, kNumbersRadius = 2.72f;

std::string DigitalTime(int hour) { return (hour < 10 ? "0" : "") + std::to_string(hour) + ":00"; }

std::string SpokenHour(int hour) { return "fx_tx_clock_" + std::to_string(hour) + "_oclock"; }

std::string SpokenDeed(int hour) { return "fx_tx_clock_" + std::to_string(hour) + "_deed"; }

void ClockBase_TimesGames::SetClockData(Color clockColor, Color strokeColor, int hour) {
  _previousHour = std::exchange(_hour, hour);
  if (_clockText) _clockText->text = DigitalTime(hour);
  if (_clockBackgroundImage) _clockBackgroundImage->color = clockColor;
  if (_strokeImage) _strokeImage->color = strokeColor;
}

void ClockBase_TimesGames::StartAnimationSequence(float animationDuration, const Ref<AudioClip>& animationSound) {
  Tween::Scale(this, 1, animationDuration);
  Sounds::Play(animationSound);
}

void AnalogClock::StartAnimationSequence(float animationDuration, const Ref<AudioClip>& animationSound) {
  ClockBase_TimesGames::StartAnimationSequence(animationDuration, animationSound);
  PlayRotationAnimation(animationDuration);
}

void AnalogClock::PlayRotationAnimation(float animationDuration) {
  auto point = [hand = _hourArrow](float hour) { hand->SetLocalAngles({0, 0, -hour * kDegreesPerHour}); };
  Tween::KillTarget(_hourArrow);
  Tween::Value(static_cast<float>(_previousHour), static_cast<float>(_hour), animationDuration, point)
      .SetTarget(_hourArrow);
  if (!_hourMark) return;
  Tween::KillTarget(_hourMark);
  _hourMark->SetLocalScale(0);
}

void AnalogClock::LightUpHour() {
  if (!_hourMark) return;
  const float angle = static_cast<float>(_hour) * kDegreesPerHour * kDegToRad;
  if (_hourNumber) _hourNumber->text = std::to_string(_hour);
  _hourMark->SetLocalPosition(Vec2{std::sin(angle), std::cos(angle)} * kNumbersRadius);
  Tween::Scale(_hourMark, 1, 0.25f).SetEase(Ease::OutBack);
}

}  // namespace lumo::Educational::Shapes::Times
