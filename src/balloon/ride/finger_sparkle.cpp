#include "balloon/ride/finger_sparkle.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BalloonAdventure::FingerSparkle)

constexpr const char* kChime = "fx_sparklesdrag";

void FingerSparkle::Follow(const Touch& touch, Vec2 point) {
  if (touch.phase == TouchPhase::Began) {
    Rest();
    _activeFingerID = touch.fingerId;
    _wpPrev = point;
  }
  if (touch.fingerId != _activeFingerID) return;
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) return Rest();
  _way += Distance(std::exchange(_wpPrev, point), point);
  SetPosition(point);
  if (IsAtRest(touch)) {
    if (_sparkleSoundIsOn) Rest();
    _activeFingerID = touch.fingerId;
    _way = 0;
  }
  if (_way < 0.5f || std::exchange(_sparkleSoundIsOn, true)) return;
  ManagerSounds::PlayBackground(kChime);
  PS_Sparkles->Play();
}

void FingerSparkle::Rest() {
  _activeFingerID = -1;
  _way = 0;
  _sparkleSoundIsOn = false;
  PS_Sparkles->Stop(true);
  ManagerSounds::StopSound(kChime);
}

void FingerSparkle::DisableSparkle() {
  Rest();
  PS_Sparkles->Hide();
}

}  // namespace lumo::BalloonAdventure
