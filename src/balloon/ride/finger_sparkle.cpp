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
  _way += Distance(std::exchange(_wpPrev, point), point);
  SetPosition(point);
  if (IsOver(touch) || IsAtRest(touch)) return Rest();
  if (_way < 0.5f || std::exchange(_sparkleSoundIsOn, true)) return;
  ManagerSounds::PlayBackground(kChime);
  PS_Sparkles->Play();
}

void FingerSparkle::Rest() {
  _way = 0;
  if (!std::exchange(_sparkleSoundIsOn, false)) return;
  PS_Sparkles->Stop(true);
  ManagerSounds::StopSound(kChime);
}

void FingerSparkle::DisableSparkle() {
  Rest();
  PS_Sparkles->Hide();
}

}  // namespace lumo::BalloonAdventure
