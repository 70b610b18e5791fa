#include "framework/unused/buttons.h"

namespace lumo {

REGISTER_TYPE(ButtonPhysicsCustom)
REGISTER_TYPE(ExitButtonAB)

void ButtonPhysicsCustom::OnWake() {
  ButtonPhysics::OnWake();
  freeOfUI = true;
}

void ButtonPhysicsCustom::OnClicked() { onClickObject(object); }

void ExitButtonAB::Initialize() {
  // One event for both, with what the template binds to it; its memory stays as long as the default button.
  _defaultButton->SetListener({std::make_shared<MemoryHold>(this), &ExitEvent()});
}

void ExitButtonAB::AddListener(Callback<> action) {
  Initialize();
  _defaultButton->AddListener(std::move(action));
}

void ExitButtonAB::RemoveListener(const Callback<>& action) {
  Initialize();
  _defaultButton->RemoveListener(action);
}

void ExitButtonAB::RemoveAllListeners() {
  Initialize();
  _defaultButton->RemoveAllListeners();
}

void ExitButtonAB::Show() {
  SetActive(true);
  _defaultButton->Show();
}

void ExitButtonAB::Hide() {
  SetActive(false);
  _defaultButton->Hide();
}

void ExitButtonAB::OnEnable() {
  Initialize();
  Show();
}

}  // namespace lumo
