/*
 * Offers two ways to write to the support. The first pop-up picks its texts by whether a
 * notification opened it, drops the offer to write when there is no mail address, and leaves the
 * letter to MailReportSystem. The second is a form that derives its counter and its button from
 * the text at each change and posts that text as JSON. It closes without waiting for the answer,
 * which is only logged.
 */
#include "account/rate/feedback_popups.h"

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
  // The text kept from last time may not be empty, so the button and the counter are set from it
  // before anything is typed.
  ShowState();
}

void PopUp_Report::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

int PopUp_Report::CharacterCount() const {
  // In UTF-8 the bytes after a character's first have the form 10xxxxxx. Skipping them counts
  // characters instead of bytes: C3 A9 is one accented letter and counts 1.
  return static_cast<int>(std::ranges::count_if(reportInputField->text, [](char c) { return (c & 0xC0) != 0x80; }));
}

void PopUp_Report::OnInputFieldChange(const std::string&) {
  // Sounds as soon as the limit is reached: with 1024, the 1024th character sets it off, and so
  // does each change that leaves the text that long.
  if (CharacterCount() >= maxCharacterCount) ManagerSounds::PlayEffect("fx_wrong7");
  ShowState();
}

void PopUp_Report::ShowState() {
  const int count = CharacterCount();
  ReportButton->Enable(count > 0);
  Image_ReportButtonCover->SetActive(count == 0);
  textLimitCounter->text =
      StringUtils::Fill(Texts::Get("TEXT_CHARACTER_LIMIT"), {std::to_string(count), std::to_string(maxCharacterCount)});
}

void PopUp_Report::Trigger_ButtonClick_SendReport() {
  // Guards the sending itself, apart from the disabled button. Spaces alone count as text and are
  // sent.
  if (reportInputField->text.empty()) {
    ManagerSounds::PlayEffect("fx_wrong7");
    return;
  }
  Data body = Data::Object();
  body.Set("langId", 0);
  body.Set("text", reportInputField->text);
  std::string url = StringUtils::Fill(urlToSend, {_configData->urlEndpoint()});
  HttpRequest request{"POST", url, {{"Content-Type", "application/json"}}, body.ToText(true)};
  Http::Send(std::move(request)).OnDone([url](const HttpResponse& response) {
    if (response.Ok()) return Log::Info("Response: " + response.body);
    // With a status of 0 there is no code to report, so the error text is logged instead.
    Log::Error(url + ": " + (response.status ? "status " + std::to_string(response.status) : response.error));
  });
  Hide(false);
}

}  // namespace lumo
