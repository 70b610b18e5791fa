#pragma once

#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/buttons/exit_buttons.h"

namespace lumo {

// Hands its object to whoever set the callback; touches over the user interface count.
class ButtonPhysicsCustom : public ButtonPhysics {
 public:
  Callback<Ref<SceneObject>> onClickObject;
  void OnWake() override;
  void OnClicked() override;
};

// Hands everything on to its default button.
class ExitButtonAB : public AbstractExitButton {
  FIELDS(AbstractExitButton, _defaultButton)
  void Initialize() override;
  void AddListener(Callback<> action) override;
  void RemoveListener(const Callback<>& action) override;
  void RemoveAllListeners() override;
  void Show() override;
  void Hide() override;
  void OnWake() override { Initialize(); }
  void OnEnable() override;

 private:
  Ref<AbstractExitButton> _defaultButton;
};

}  // namespace lumo
