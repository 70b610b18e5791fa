#pragma once

#include "account/sign_in/user_data.h"
#include "framework/core/server/server_answers.h"
#include "framework/ui/buttons/button_scale.h"

namespace lumo {

// A lobby's way to the account: one button for signing in, one for the profile, none while sign-in is off.
class RegistrationUI : public Component {
  FIELDS(Component, _signInButton, _profileButton, _initDataSO, _userData)
  void OnWake() override;
  void OnEnable() override { Refresh(); }

 private:
  void Refresh();
  void OnButtonClick(Vec2 position);

  Ref<ButtonScale> _signInButton, _profileButton;
  Ref<ServerConfigData> _initDataSO;
  Ref<GameUserDataSO> _userData;
};

}  // namespace lumo
