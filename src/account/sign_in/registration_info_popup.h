#pragma once

#include "framework/ui/popups/popup_manager.h"

namespace lumo {

enum class RegistrationInfoType { Loader, DeleteUserPrompt, DeleteUserError, SuccessfullyRemoveUserAccount };

class RegistrationInfoPanel : public Component {
  FIELDS(Component, _registrationInfoType, _panelName)
  RegistrationInfoType PanelType() const { return _registrationInfoType; }
  const std::string& PanelName() const { return _panelName; }  // as analytics know it

 private:
  RegistrationInfoType _registrationInfoType = RegistrationInfoType::Loader;
  std::string _panelName;
};

// Around the deletion of an account: asks, lets wait, and tells how it went.
class RegistrationInfoPopup : public PopUpBase {
  FIELDS(PopUpBase, _registrationInfoPanels)
  METHODS(PopUpBase, OnOkButtonClick, OnCancelButtonClick, OnCloseButtonClick)
  // While it is open, it changes its panel in place. "OK" leaves it open, the other two close it.
  static void Activate(RegistrationInfoType type, bool animate, const std::string& sender, Callback<> ok = {},
                       Callback<> cancel = {}, Callback<> close = {});
  static void HidePopup(bool animate);

  void Hide(bool animate) override;
  void OnOkButtonClick();
  void OnCancelButtonClick() { CloseAfter(CancelButtonClickEvent); }
  void OnCloseButtonClick() { CloseAfter(CloseButtonClickEvent); }

 private:
  void OpenInfoPanel(RegistrationInfoType type);
  void CloseAfter(const Callback<>& action);

  std::vector<Ref<RegistrationInfoPanel>> _registrationInfoPanels;  // one for each type
  Ref<RegistrationInfoPanel> _activePanel;
  std::string _Sender;
  Callback<> OkButtonClickEvent, CancelButtonClickEvent, CloseButtonClickEvent;
};

}  // namespace lumo
