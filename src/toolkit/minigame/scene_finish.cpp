#include "toolkit/minigame/scene_finish.h"

#include "framework/core/manager_time.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/effects/dancing.h"

namespace lumo {

REGISTER_TYPE(SceneFinish)

void SceneFinish::Activate() {
  SP_Back->color = Color::Clear;
  Tween::Fade(SP_Back, 40 / 255.0f, 0.1f);
  GO_Content->SetActive(true);
  SC_BalloonSystem->Activate();
  ManagerSounds::PlayEffect("fx_children_chear2");
  GO_ButtonToMap->SetActive(false);
  ManagerTime::Delay(1, {this, [this] { GO_ButtonToMap->SetActive(true); }});
  _cAuto = ManagerTime::Delay(11, {this, [this] { End(false); }});
  _party = StartRoutine(KeepCheering());
  _isShown = true;
}

// Small fingers tap twice.
void SceneFinish::End(bool fromMapButton) {
  _party.Stop();
  if (std::exchange(_isShown, false)) CallBack_OnGameEnds.Raise(fromMapButton);
}

void SceneFinish::Trigger_ButtonClick_ToMap() {
  _cAuto.Stop();
  ManagerSounds::PlayEffect("fx_correct9");
  End(true);
}

void SceneFinish::Hide(int) {
  GO_ButtonToMap->SetActive(false);
  Tween::Fade(SP_Back, 0, 0.1f);
  HideWin();
  ManagerTime::Delay(1, {this, [this] { GO_Content->SetActive(false); }});
}

}  // namespace lumo
