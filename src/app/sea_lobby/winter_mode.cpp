#include "app/sea_lobby/winter_mode.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(WinterMode)

static constexpr const char* kSleighBells = "fx_sparklesdrag";

void WinterMode::OnWake() { _mainLobbyScrollAnimator->CallBack_OnAnimationEnds.Add(this, &WinterMode::OnScrollEnd); }

void WinterMode::OnFirstFrame() {
  bool isWinter = _isWinterModeState->Value();
  for (auto& snow : _arraySnowParticles) isWinter ? snow.Show() : snow.Hide();
  for (auto& thing : _winterThings) thing->SetActive(isWinter);
}

void WinterMode::OnScrollEnd() {
  if (std::exchange<bool>(_IsSantaAnimationUsed, true) || !_isWinterModeState->Value()) return;
  _santaAnimationGO->SetActive(true);
  Get<Animator>()->SetTrigger("fly");
}

void WinterMode::OnSantaAnimationStartEvent() { ManagerSounds::PlayBackground(kSleighBells, 0, 0.2f, 0.3f); }

void WinterMode::OnSantaSound() { ManagerSounds::PlayEffect("fx_voice_hohoho", 0.4f); }

void WinterMode::OnSantaAnimationEndEvent() {
  if (!_santaAnimationGO || !_santaAnimationGO->IsActive()) return;
  ManagerSounds::StopSound(kSleighBells, 0);
  _santaAnimationGO->SetActive(false);
}

}  // namespace lumo
