#pragma once

#include "framework/core/localization_manager.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

enum class MessageInfoType { Default = 0, UpdateApp = 1, SomethingWentWrong = 2, NoInternet = 3 };

class PopUp_MessageInfo;

// The panel for one kind of message.
class ErrorMessagePanel : public Component {
  FIELDS(Component, panel_name, _errorMessageType, _contentText, Text_Info, Text_ErrorText)
  METHODS(Component, Trigger_ButtonClick_Exit, Trigger_ButtonClick_ButtonSubmit)
  std::string panel_name;  // as analytics know it
  MessageInfoType messageInfoType() const { return _errorMessageType; }

  void Init(const Ref<PopUp_MessageInfo>& popUp) { _popUp_Information = popUp; }
  void SetInfoText(const std::string& text) { _contentText = text; }
  virtual std::string ProcessContentText() const { return Texts::Get(_contentText); }
  virtual void Show(const std::string& error);
  void Hide() { SetActive(false); }
  virtual void Trigger_ButtonClick_Exit();
  virtual void Trigger_ButtonClick_ButtonSubmit();

  void OnEnable() override;
  void OnDisable() override {
    LocalizationManager::OnLanguageChangeEvent.Remove(this, &ErrorMessagePanel::UpdateState);
  }

 protected:
  void UpdateState();
  MessageInfoType _errorMessageType = MessageInfoType::Default;
  std::string _contentText;  // key of a text, or the text itself
  Ref<Label> Text_Info, Text_ErrorText;
  Ref<PopUp_MessageInfo> _popUp_Information;
};

// Leads to the store; it stays open, because the app can't go on without the update.
class UpdateAppPanel : public ErrorMessagePanel {
  FIELDS(ErrorMessagePanel, playStoreName, googleURL, _submitButton)
  std::string playStoreName = "Play Store";
  std::string googleURL;  // when empty, the edition's page in the store
  void Show(const std::string& error) override;
  std::string ProcessContentText() const override;
  void Trigger_ButtonClick_ButtonSubmit() override;

 private:
  std::string StorePage() const;
  Ref<SceneObject> _submitButton;
};

// Tells that something went wrong or must be done.
class PopUp_MessageInfo : public PopUpBase {
  FIELDS(PopUpBase, _errorMessagePanels)
  // `sender` tells analytics who opened it. The callback runs when the panel's button is pressed.
  static void Activate(MessageInfoType errorMessageType, const std::string& sender,
                       Callback<> callback_OnButtonAction = {}, const std::string& error = "");
  static void Activate(const std::string& infoText, Callback<> callback_OnButtonAction = {});
  static void TriggerEndAction() { _ButtonClickEvent(); }

  void OpenInfoPanel(MessageInfoType errorMessageType, const std::string& infoText);
  void Init() override;
  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;

 private:
  static void Open(std::function<void(PopUp_MessageInfo&)> show);
  void LogPanelEvent(const char* what) const;

  static inline PerRun<Callback<>> _ButtonClickEvent;
  static inline PerRun<std::string> _Sender, _Error;
  std::vector<Ref<ErrorMessagePanel>> _errorMessagePanels;  // one for each kind
  Ref<ErrorMessagePanel> activePanel;
};

}  // namespace lumo
