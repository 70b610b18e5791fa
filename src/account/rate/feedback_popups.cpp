#include "account/rate/feedback_popups.h"

#include "account/promotion/pop_up_alert.h"
#include "framework/core/support_report.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

REGISTER_TYPE(PopUp_ThankAndReport)
REGISTER_TYPE(PopUp_Report)

void PopUp_ThankAndReport::Activate(bool fromNotification) {
  PopupManager::GetPopup<PopUp_ThankAndReport>([fromNotification](Ref<PopUp_ThankAndReport> popup) {
    popup->Text_Header->text = Texts::Get(fromNotification ? popup->notificationHeader : popup->rateHeaderText);
    popup->Text_Message->text = Texts::Get(fromNotification ? popup->notificationMessageOne : popup->rateMessageOne);
    popup->Text_MessageTwo->text = Texts::Get(fromNotification ? popup->notificationMessageTwo : popup->reteMessageTwo);
    popup->Text_MessageTwo->SetActive(MailReportSystem::HasAddress());
    popup->_reportButton->SetActive(MailReportSystem::HasAddress());
    popup->_openedByItself = fromNotification;
    ManagerSounds::PlayEffect("fx_page15");
    popup->Show(true);
  });
}

void PopUp_ThankAndReport::Trigger_ButtonClick_OnReportClick() {
  ManagerSounds::PlayEffect("fx_page15");
  auto write = [this] {
    MailReportSystem::SendReport();
    Hide(false);
  };
  _openedByItself ? ParentalController::Activate(_reportButton->position(), {this, write}, "0_2") : write();
}

void PopUp_ThankAndReport::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

void PopUp_Report::Activate() {
  PopupManager::GetPopup<PopUp_Report>([](Ref<PopUp_Report> popup) { popup->Show(false); });
}

void PopUp_Report::Init() {
  PopUpBase::Init();
  reportInputField->characterLimit = maxCharacterCount;
}

// What was typed at the last opening is still there.
void PopUp_Report::Show(bool anim) {
  PopUpBase::Show(anim);
  ManagerSounds::PlayEffect("fx_page15");
  ShowState();
}

void PopUp_Report::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

int PopUp_Report::CharacterCount() const {
  return static_cast<int>(std::ranges::count_if(reportInputField->text, [](char c) { return (c & 0xC0) != 0x80; }));
}

void PopUp_Report::OnInputFieldChange(const std::string&) {
  if (CharacterCount() >= maxCharacterCount) ManagerSounds::PlayEffect("fx_wrong7");
  SetStage(Stage::Writing);
}

std::string PopUp_Report::CounterText() const {
  if (_stage == Stage::Sending) return Texts::Get("TEXT_SENDING");
  if (_stage == Stage::Failed) return Texts::Get("TEXT_NOT_SENT");
  return StringUtils::Fill(Texts::Get("TEXT_CHARACTER_LIMIT"),
                           {std::to_string(CharacterCount()), std::to_string(maxCharacterCount)});
}

void PopUp_Report::SetStage(Stage stage) {
  _stage = stage;
  ShowState();
}

void PopUp_Report::ShowState() {
  const bool canSend = CharacterCount() > 0 && _stage != Stage::Sending;
  ReportButton->Enable(canSend);
  Image_ReportButtonCover->SetActive(!canSend);
  reportInputField->interactable = _stage != Stage::Sending;
  textLimitCounter->text = CounterText();
}

void PopUp_Report::Trigger_ButtonClick_SendReport() {
  if (reportInputField->text.empty()) {
    ManagerSounds::PlayEffect("fx_wrong7");
    return;
  }
  Data body = Data::Object();
  body.Set("langId", 0);
  body.Set("text", reportInputField->text);
  std::string url = StringUtils::Fill(urlToSend, {_configData->urlEndpoint()});
  reportInputField->Unfocus();
  SetStage(Stage::Sending);
  HttpRequest request{"POST", url, {{"Content-Type", "application/json"}}, body.ToText(true)};
  Http::Send(std::move(request)).OnDone([this, url](const HttpResponse& response) {
    if (!response.Ok())
      Log::Error(url + ": " + (response.status ? "status " + std::to_string(response.status) : response.error));
    OnAnswer(response);
  });
}

// A parent who didn't wait for it sees at the next opening that the text is still there, or gone.
void PopUp_Report::OnAnswer(const HttpResponse& response) {
  if (!response.Ok()) return SetStage(Stage::Failed);
  Log::Info("Response: " + response.body);
  reportInputField->SetText("", false);
  SetStage(Stage::Writing);
  if (!object->IsActive()) return;
  Hide(false);
  PopUp_Alert::Activate("TEXT_SENT");
}

}  // namespace lumo
