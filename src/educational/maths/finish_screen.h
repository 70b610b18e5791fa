#pragma once

#include "toolkit/effects/balloon_system.h"

namespace lumo::Educational::Maths {

// Template "MathsFinishScreen": balloons to pop and three buttons, whose meaning is up to whoever listens. The scene
// "MathsFinishShowcase" shows it.
class MathGames_FinishScreen : public Component {
  FIELDS(Component, SC_BalloonSystem, TR_Content, arrayObjectsToDisableOnActivate, onRestartClicked, onExitClicked,
         onNextClicked)
  METHODS(Component, Activate, Deactivate, Trigger_ButtonClick_OnRestartClicked, Trigger_ButtonClick_OnExitClicked,
          Trigger_ButtonClick_OnNextClicked)
  Event<> onRestartClicked, onExitClicked, onNextClicked;

  void Activate();
  void Deactivate();
  void Trigger_ButtonClick_OnRestartClicked() { onRestartClicked(); }
  void Trigger_ButtonClick_OnExitClicked() { onExitClicked(); }
  void Trigger_ButtonClick_OnNextClicked() { onNextClicked(); }
  void OnWake() override { SC_BalloonSystem->Init(); }

 private:
  void ShowPanel(bool shown);
  Ref<BalloonSystem> SC_BalloonSystem;
  Ref<Transform> TR_Content;
  std::vector<Ref<SceneObject>> arrayObjectsToDisableOnActivate;
};

}  // namespace lumo::Educational::Maths
