#pragma once

#include "app/editions/hand_over_state.h"
#include "framework/core/application_config.h"
#include "framework/core/server/server_answers.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/pop_up_base.h"

// The pop-ups that lead from one edition to the other. They lie in the main scene; the edition's mode wakes its own.

namespace lumo {

// The toddler edition invites to the mini-games edition.
class PWToKW1TransitionPopup : public PopUpBase {
  FIELDS(PopUpBase, _applicationConfig, _targetConfig, _toNewAppButton, _closeButton, _dontShowAgainButton)
  static inline PerRun<Event<>> OnPopupHide;  // whichever way the parent leaves it
  // When it opens by itself a child may be looking at it: the way to the store then leads through the gate.
  static void Activate(bool isAutoOpen);
  static bool CanShowPWToKW1TransitionPOpup() { return _CanShowPopup; }

  void Init() override;
  void Show(bool anim) override;
  void Hide(bool anim) override;

 private:
  void OnToNewAppButtonClick();
  void OnDontShowAgainButtonClick();
  void OpenTargetApplication();
  void Leave(const char* event, bool anim);

  static inline Ref<PWToKW1TransitionPopup> Instance;
  static inline PerRun<PersistentBoolean> _CanShowPopup{{"can_show_pw_to_kw_transition_popup", true}};
  Ref<ApplicationConfig> _applicationConfig, _targetConfig;
  Ref<ButtonScale> _toNewAppButton, _closeButton;
  Ref<Button> _dontShowAgainButton;
  bool _isToNewAppButtonClicked = false, _useParental = false;
  double _lastShowTime = 0;
};

// What is said and offered in one state of the hand-over. Any of the buttons may be absent.
class KW1ToPWPopupPanel : public Component {
  FIELDS(Component, _popupID, _continueToAppButton, _contactSupportButton, _openLumoSproutsButton, _openAndSignUpButton,
         _continueSignIn, _exitButton)
  const std::string& popupID() const { return _popupID; }

 private:
  friend class KW1ToPWPopup;
  std::string _popupID;
  Ref<ButtonScale> _continueToAppButton, _contactSupportButton, _openLumoSproutsButton, _openAndSignUpButton,
      _continueSignIn, _exitButton;
};

// The mini-games edition tells how it stands with the toddler edition.
class KW1ToPWPopup : public PopUpBase {
  FIELDS(PopUpBase, _targetApp, _kW1ToPWPopupPanelList, _configData)
  static inline PerRun<Event<>> OnPopupCloseEvent;
  // When it opens by itself a child may be looking at it: its buttons may then lead through the gate.
  static void Activate(const Ref<KW1ToPWData>& data, bool isAutoOpen);

  void Init() override;
  void Show(bool anim) override;
  void Hide(bool anim) override;

 private:
  void UpdatePopupView();
  void RegisterButtons(const KW1ToPWPopupPanel& panel);
  void RegisterCallback(const Ref<ButtonScale>& button, std::function<void()> action);
  void CallAction(const char* action, const char* sound = "fx_page15");
  void OpenTargetApp(const char* action);

  static inline Ref<KW1ToPWPopup> Instance;
  Ref<ApplicationConfig> _targetApp;
  Ref<ServerConfigData> _configData;
  Ref<KW1ToPWData> _kw1ToPW;
  std::vector<Ref<KW1ToPWPopupPanel>> _kW1ToPWPopupPanelList;  // the last one serves states that have none
  bool _useParental = false;
};

}  // namespace lumo
