/*
 * Opens the invitation only when a page address is set, and logs each answer with the seconds
 * since it was shown. A tap on join leaves for the page and raises a flag; when the app next gains
 * focus it finds the flag and closes the pop-up for good.
 */
#include "account/promotion/community_popup.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(CommunityPopup)

void CommunityPopup::Activate() {
  PopupManager::GetPopup<CommunityPopup>([](Ref<CommunityPopup> popup) {
    if (!popup->_facebookPageUrl.empty()) popup->Show(true);
  });
}

void CommunityPopup::Show(bool anim) {
  PopUpBase::Show(anim);
  _isJoinButtonClicked = false;  // the page may never have opened
  _lastShowTime = Time::Real();
  AnalyticsManager::LogEvent("fb_join_show");
}

void CommunityPopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  ManagerSounds::PlayEffect("fx_page17");
}

void CommunityPopup::LogWithTime(const char* event) const {
  AnalyticsManager::LogEvent(event, "time_since_last_show", GetTimeSinceLastShow());
}

void CommunityPopup::Trigger_ButtonClick_Close() {
  LogWithTime("fb_join_close");
  Hide(true);
}

void CommunityPopup::OnJoinButtonClick() {
  // The exchange returns the old flag, so a second tap before the app regains focus neither logs
  // nor opens the page again.
  if (std::exchange(_isJoinButtonClicked, true)) return;
  ManagerSounds::PlayEffect("fx_page16");
  LogWithTime("fb_join_link_opened");
  DeviceServices::OpenUrl(_facebookPageUrl);
}

void CommunityPopup::OnAppFocus(bool focused) {
  if (focused && std::exchange(_isJoinButtonClicked, false)) CloseForGood("fb_join_success_close");
}

void CommunityPopup::CloseForGood(const char* event) {
  LogWithTime(event);
  _CanShowPopup.SetValue(false);
  Hide(true);
}

}  // namespace lumo
