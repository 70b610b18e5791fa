#pragma once

#include "framework/core/server/server_answers.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// Thanks a parent who is not content, and offers a letter to the support.
class PopUp_ThankAndReport : public PopUpBase {
  FIELDS(PopUpBase, Text_Header, Text_Message, Text_MessageTwo, rateHeaderText, rateMessageOne, reteMessageTwo,
         notificationHeader, notificationMessageOne, notificationMessageTwo, _reportButton)
  METHODS(PopUpBase, Trigger_ButtonClick_OnReportClick)
  static void Activate(bool fromNotification);
  void Trigger_ButtonClick_OnReportClick();
  void Trigger_ButtonClick_Close() override;

 private:
  Ref<Label> Text_Header, Text_Message, Text_MessageTwo;
  Ref<ButtonScale> _reportButton;
  std::string rateHeaderText, rateMessageOne, reteMessageTwo;  // keys of texts, like the next three
  std::string notificationHeader, notificationMessageOne, notificationMessageTwo;
  bool _openedByItself = false;  // then a child may be at it, and the letter waits behind the gate
};

// A form whose text goes to the maker's server. The text stays, to be sent again if it doesn't arrive.
class PopUp_Report : public PopUpBase {
  FIELDS(PopUpBase, urlToSend, _configData, reportInputField, textLimitCounter, ReportButton, Image_ReportButtonCover,
         maxCharacterCount)
  METHODS(PopUpBase, OnInputFieldChange, Trigger_ButtonClick_SendReport)
  static void Activate();

  void Init() override;
  void Show(bool anim) override;
  void Trigger_ButtonClick_Close() override;
  void OnInputFieldChange(const std::string& input);
  void Trigger_ButtonClick_SendReport();

 private:
  int CharacterCount() const;
  void ShowState();

  std::string urlToSend;  // {0} is the server's endpoint
  Ref<ServerConfigData> _configData;
  Ref<InputField> reportInputField;
  Ref<Label> textLimitCounter;
  Ref<ButtonScale> ReportButton;
  Ref<Image> Image_ReportButtonCover;
  int maxCharacterCount = 1024;
};

}  // namespace lumo
