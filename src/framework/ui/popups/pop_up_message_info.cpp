#include "framework/ui/popups/pop_up_message_info.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/json_handler.h"
#include "framework/core/manager_app.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(ErrorMessagePanel)
REGISTER_TYPE(UpdateAppPanel)
REGISTER_TYPE(PopUp_MessageInfo)

void ErrorMessagePanel::OnEnable() {
  LocalizationManager::OnLanguageChangeEvent.Add(this, &ErrorMessagePanel::UpdateState);
  UpdateState();
}

void ErrorMessagePanel::UpdateState() {
  if (Text_Info) Text_Info->text = ProcessContentText();
}

void ErrorMessagePanel::Show(const std::string& error) {
  if (Text_ErrorText) SetForeignText(Text_ErrorText, error.empty() ? "" : "Error: " + error);
  SetActive(true);
}

void ErrorMessagePanel::Trigger_ButtonClick_Exit() {
  ManagerSounds::PlayEffect("fx_page17");
  _popUp_Information->Hide(true);
}

// Closed first: the action may open the next message.
void ErrorMessagePanel::Trigger_ButtonClick_ButtonSubmit() {
  ManagerSounds::PlayEffect("fx_page15");
  _popUp_Information->Hide(true);
  PopUp_MessageInfo::TriggerEndAction();
}

// {0} is the place of the store's colour, where it has one.
std::string UpdateAppPanel::ProcessContentText() const {
  return StringUtils::Fill(ErrorMessagePanel::ProcessContentText(), {"", playStoreName});
}

std::string UpdateAppPanel::StorePage() const {
  return googleURL.empty() ? ManagerApp::Config()->GetStoreUrl() : googleURL;
}

void UpdateAppPanel::Show(const std::string& error) {
  ErrorMessagePanel::Show(error);
  _submitButton->SetActive(!StorePage().empty());
}

// The message comes by itself, so a child may be looking at it.
void UpdateAppPanel::Trigger_ButtonClick_ButtonSubmit() {
  auto open = [this] {
    AnalyticsManager::LogEvent("update_click");
    DeviceServices::OpenUrl(StorePage());
  };
  ParentalController::Activate(_submitButton->transform->Position(), {this, open});
}

void PopUp_MessageInfo::Open(std::function<void(PopUp_MessageInfo&)> show) {
  PopupManager::GetPopup<PopUp_MessageInfo>([show = std::move(show)](Ref<PopUp_MessageInfo> popUp) { show(*popUp); });
}

void PopUp_MessageInfo::Activate(MessageInfoType errorMessageType, const std::string& sender,
                                 Callback<> callback_OnButtonAction, const std::string& error) {
  Open([=](PopUp_MessageInfo& popUp) {
    _Sender = sender;
    _Error = error;
    _ButtonClickEvent = callback_OnButtonAction;
    popUp.OpenInfoPanel(errorMessageType, "");
    popUp.Show(true);
  });
}

void PopUp_MessageInfo::Activate(const std::string& infoText, Callback<> callback_OnButtonAction) {
  Open([=](PopUp_MessageInfo& popUp) {
    _Error.clear();  // it belonged to another message
    _ButtonClickEvent = callback_OnButtonAction;
    popUp.OpenInfoPanel(MessageInfoType::Default, infoText);
    popUp.Show(false);
  });
}

void PopUp_MessageInfo::Init() {
  PopUpBase::Init();
  for (auto& panel : _errorMessagePanels) panel->Init(this);
}

void PopUp_MessageInfo::OpenInfoPanel(MessageInfoType errorMessageType, const std::string& infoText) {
  auto found =
      std::ranges::find(_errorMessagePanels, errorMessageType, [](auto& panel) { return panel->messageInfoType(); });
  activePanel = _errorMessagePanels.at(static_cast<size_t>(found - _errorMessagePanels.begin()));
  TR_Content = activePanel->transform;
  constexpr float width = 15.8f;  // with its close button; for two players the screen is upright
  _scaleDefault = std::min(1.0f, RectOf(*this)->Size().x / width);
  for (auto& panel : _errorMessagePanels) panel->Hide();
  if (!infoText.empty()) activePanel->SetInfoText(infoText);
  activePanel->Show(_Error);
  LogPanelEvent("_show");
}

void PopUp_MessageInfo::LogPanelEvent(const char* what) const {
  AnalyticsManager::LogEvent(activePanel->panel_name + what, "bid", _Sender);
}

void PopUp_MessageInfo::Hide(bool) {
  LogPanelEvent("_close");
  PopUpBase::Hide(false);
}

void PopUp_MessageInfo::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

}  // namespace lumo
