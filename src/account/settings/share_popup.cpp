#include "account/settings/share_popup.h"

#include "account/rate/rate_popup.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/manager_app.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(SharePopup)

void SharePopup::Activate(const std::string& source) {
  PopupManager::GetPopup<SharePopup>([source](Ref<SharePopup> popup) {
    popup->_Source = source;
    popup->Show(true);
  });
}

void SharePopup::Init() {
  PopUpBase::Init();
  for (auto& button : arrayButtons)
    button->onClick.Set(this, [this, button] { Trigger_ButtonClick_Share(*button->object); });
}

void SharePopup::Show(bool anim) {
  AnalyticsManager::LogEvent("show_share", "bid", _Source);
  PopUpBase::Show(anim);
  _shareClicked = false;
  ManagerSounds::PlayEffect("fx_page15");
}

void SharePopup::Trigger_ButtonClick_Share(const SceneObject& go) {
  std::string rest = go.name.substr(go.name.find('_') + 1);
  AnalyticsManager::LogEvent("click_share",
                             GameParameterBuilder().Add("id", rest.substr(0, rest.find('_'))).Add("bid", _Source));
  _shareClicked = true;
  DeviceServices::ShareText(ManagerApp::Config()->GetAppShareURl(), "", {});
}

void SharePopup::OnAppFocus(bool focused) {
  if (focused && std::exchange(_shareClicked, false)) Hide(false);
}

void SharePopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  RatePopup::Activate(ActivationType::AUTO, "auto");
}

void SharePopup::Trigger_ButtonClick_Close() {
  AnalyticsManager::LogEvent("close_share", "bid", _Source);
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

}  // namespace lumo
