#pragma once

#include "educational/framework/game_base.h"
#include "toolkit/layout/item_sprite_sizer.h"

// The clocks of the time games. They show whole hours.
namespace lumo::Educational::Shapes::Times {

std::string DigitalTime(int hour);  // "07:00"
std::string SpokenHour(int hour);   // "seven o'clock"
std::string SpokenDeed(int hour);   // "breakfast time"

struct ClockData {
  std::vector<Color> ClockColor, ClockStrokeColor;  // pairs
  RECORD(ClockColor, ClockStrokeColor)
};

class ClockBase_TimesGames : public Component {
  FIELDS(Component, _clockBackgroundImage, _strokeImage, _clockText)
  void SetClockData(Color clockColor, Color strokeColor, int hour);
  virtual void StartAnimationSequence(float animationDuration, const Ref<AudioClip>& animationSound);
  void FinishAnimationSequence(float animationDuration) { Tween::Scale(this, 0.0f, animationDuration); }
  void ResetHour() { _hour = _previousHour = 0; }  // the hand stays
  virtual void LightUpHour() {}                    // gives the answer away

  Ref<SpriteRenderer> _clockBackgroundImage, _strokeImage;  // each may be missing
  Ref<Label> _clockText;

 protected:
  int _hour = 0, _previousHour = 0;
};

// Template "HourDeed": a picture of what a child does at an hour.
class HourDeed : public ItemSpriteSizer {
  FIELDS(ItemSpriteSizer, _deeds)
  void Show(int hour) { SetSprite(_deeds.at(static_cast<size_t>(hour) - 1)); }

 private:
  std::vector<Ref<Sprite>> _deeds;  // from one o'clock to twelve
};

// Template "AnalogClock". As it appears, its hand turns from the last hour to the new one.
class AnalogClock : public ClockBase_TimesGames {
  FIELDS(ClockBase_TimesGames, _hourArrow, _hourMark, _hourNumber)
  void StartAnimationSequence(float animationDuration, const Ref<AudioClip>& animationSound) override;
  void LightUpHour() override;
  Ref<Transform> _hourArrow;

 private:
  void PlayRotationAnimation(float animationDuration);

  Ref<Transform> _hourMark;  // with its number; it may be missing
  Ref<Label> _hourNumber;
};

class DigitalClock : public ClockBase_TimesGames {
  FIELDS(ClockBase_TimesGames)
};

}  // namespace lumo::Educational::Shapes::Times
