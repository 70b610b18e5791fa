#include "account/sign_in/registration_ui.h"

#include "account/sign_in/manager_registration.h"
#include "account/sign_in/pop_up_registration.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(RegistrationUI)

static void AskForUpdate() { PopUp_MessageInfo::Activate(MessageInfoType::UpdateApp, "auto"); }

void RegistrationUI::OnWake() {
  ManagerRegistration::SignInStatusChangeEvent.Add(this, &RegistrationUI::Refresh);
  ManagerRegistration::RegistrationUpdateEndEvent.Add(this, &RegistrationUI::Refresh);
  ManagerRegistration::CallBack_Error.Add(this, &RegistrationUI::Refresh);
  ManagerRegistration::CallBack_RequireUpdate.Add(this, AskForUpdate);
  for (auto& button : {_signInButton, _profileButton})
    button->onClick.Set(this, [this, button] { OnButtonClick(button->position()); });
  // The server mostly answers under the splash, before there is a lobby to hear it.
  if (ManagerRegistration::TakeUnheardUpdateDemand()) AskForUpdate();
}

void RegistrationUI::Refresh() {
  bool isOn = _initDataSO->isRegistrationEnabled();
  _profileButton->SetActive(isOn && _userData->isUserSignedIn());
  _signInButton->SetActive(isOn && !_userData->isUserSignedIn());
  if (isOn && ManagerRegistration::TakeUnseenSignIn()) PopUp_Registration::Activate(false, true, "lobby");
}

void RegistrationUI::OnButtonClick(Vec2 position) {
  AnalyticsManager::LogEvent("click_sing_in_button");
  auto open = [this] {
    PopUp_Registration::Activate(true, false, "lobby");
    Refresh();
  };
  ParentalController::Activate(position, {this, open});
}

}  // namespace lumo
