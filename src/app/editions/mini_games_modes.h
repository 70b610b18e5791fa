#pragma once

#include <array>

#include "account/sign_in/manager_registration.h"
#include "app/editions/application_mode.h"
#include "app/editions/transition_popups.h"
#include "framework/core/deep_link_receiver.h"
#include "framework/core/server/server_data_load_manager.h"
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

// The mini-games edition takes the parent's sign-in over from the toddler edition, whichever lobby opens. As the active
// mode it serves the sea lobby.
class AppKW1DefaultMode : public ApplicationMode {
  FIELDS(ApplicationMode, _managerRegistration, _serverDataLoadManager, _kw1ToPWPopup, _kw1ToPWDataList, _defaultState,
         _activeData, _gameUserDataSO, _serverInitData, _moduleToJump, _pwConfig)
  void Initialize() override;
  bool CanActivateMode() const override { return true; }
  void UpdateModeState() override;
  void Activate() override;

 private:
  using Version = std::array<int, 4>;
  static constexpr Version kFirstThatHandsOver{9, 7, 13, 0};
  static Version ParseVersion(const std::string& text);

  void TakeOver();
  void LoadTargetSharedData();
  void UpdateUserRegistrationData();
  void UpdateSignInRefreshState();
  CompatibilityClass GetCompatibilityClass() const;
  void OnKW1ToPWPopupClose();
  void OnDeepLinkReceived(const std::vector<DeepLinkData>& all, const DeepLinkData& link);
  Routine StartServerDataLoading();
  static void RefreshUI();

  Ref<ManagerRegistration> _managerRegistration;
  Ref<ServerDataLoadManager> _serverDataLoadManager;
  Ref<KW1ToPWPopup> _kw1ToPWPopup;
  std::vector<Ref<KW1ToPWData>> _kw1ToPWDataList;  // the first that fits is used
  Ref<KW1ToPWData> _defaultState;
  Ref<KW1ToPWData> _activeData;  // a copy of the chosen one, for the lobbies and the pop-up
  Ref<GameUserDataSO> _gameUserDataSO;
  Ref<ServerInitData> _serverInitData;
  Ref<ModuleViewData> _moduleToJump;
  Ref<ApplicationConfig> _pwConfig;
  PersistentBoolean _isUserSignInRefreshed{"is_user_sign_in_refreshed", false};  // one sign-in is taken over once
  bool _openedFromPW = false, _pwUserSignInStatus = false;
  Version _pwVersion{};
  std::string _userToken, _deviceID;
  bool _isInitialized = false, _isServerDataLoadingStarted = false;
};

// The mini-games edition in its own lobby.
class KWToPWTransferMode : public ApplicationMode {
  FIELDS(ApplicationMode, _pwConfig)
  void Initialize() override {}
  bool CanActivateMode() const override { return true; }
  void UpdateModeState() override {}
  void Activate() override;

 private:
  void RemoveOldPWData();
  Ref<ApplicationConfig> _pwConfig;  // the toddler edition's
};

}  // namespace lumo
