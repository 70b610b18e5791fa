#pragma once

#include "account/sign_in/user_data.h"
#include "app/editions/application_mode.h"
#include "app/editions/transition_popups.h"

namespace lumo {

// The toddler edition: it leaves the parent's sign-in where the mini-games edition finds it, and invites to that one.
class AppPWDefaultMode : public ApplicationMode {
  FIELDS(ApplicationMode, _pwToKW1TransitionPopup, _gameUserDataSO, _initData, _pwConfig)
  void Initialize() override;
  bool CanActivateMode() const override { return true; }
  void UpdateModeState() override {}
  void Activate() override;

 private:
  void WriteSignInInformation();
  void OnPopupHideEvent();

  Ref<PWToKW1TransitionPopup> _pwToKW1TransitionPopup;
  Ref<GameUserDataSO> _gameUserDataSO;
  Ref<ServerInitData> _initData;
  Ref<ApplicationConfig> _pwConfig;
};

// Switched on remotely: the app speaks Georgian at first, and presents the studio at every fifth start.
class AppGeorgianMode : public ApplicationMode {
  FIELDS(ApplicationMode)
  METHODS(ApplicationMode, OpenGeorgianPopUp)
  static bool IsSwitchedOn();
  void Initialize() override;
  bool CanActivateMode() const override { return IsSwitchedOn(); }
  void UpdateModeState() override {}
  void Activate() override;
  void OpenGeorgianPopUp();

 private:
  Routine WaitForRemoteSwitch();
  void SetGeorgianModeLanguage();
  void ShowGeorgianPopUp(Callback<> onPopUpCloseEvent);

  PersistentInteger _geoModCounter{"georgian_mode_popup_counter", 0};
  PersistentBoolean _isGeoModPopUpShown{"georgian_mode_popup_shown", false};
  PersistentBoolean _isGeoLangAssigned{"georgian_mode_lang_assigned", false};
};

}  // namespace lumo
