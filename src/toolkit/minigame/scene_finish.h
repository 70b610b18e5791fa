#pragma once

#include "toolkit/effects/balloon_system.h"

namespace lumo {

// Celebrates a won game with balloons, and whoever is on the stage cheers all the while; goes on by itself unless the
// child takes the way to the map.
class SceneFinish : public Component {
  FIELDS(Component, GO_Content, SC_BalloonSystem, GO_ButtonToMap, SP_Back)
  METHODS(Component, Trigger_ButtonClick_ToMap)
  Ref<SceneObject> GO_Content;
  Event<bool> CallBack_OnGameEnds;  // once each time; whether the map button was pressed
  Ref<BalloonSystem> SC_BalloonSystem;
  Ref<SceneObject> GO_ButtonToMap;
  Ref<SpriteRenderer> SP_Back;

  void Activate();
  void Hide(int animType);
  void Win() { SC_BalloonSystem->Activate(); }
  void HideWin() { SC_BalloonSystem->Hide(0); }
  void Trigger_ButtonClick_ToMap();

 private:
  void End(bool fromMapButton);

  RoutineHandle _cAuto, _party;
  bool _isShown = false;
};

}  // namespace lumo
