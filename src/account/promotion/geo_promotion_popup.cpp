/*
 * Opens the studio's pop-up with only those link buttons whose address is set, and follows a link
 * either at once or behind the parental gate. Hiding, also just before a link opens, runs the
 * callback left in GeoPromotionEndsEvent.
 */
#include "account/promotion/geo_promotion_popup.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

REGISTER_TYPE(GeoPromotionPopup)

void GeoPromotionPopup::Activate(bool anim, bool isAutomatic) {
  PopupManager::GetPopup<GeoPromotionPopup>([=](Ref<GeoPromotionPopup> popup) {
    popup->_tellUsButton->SetActive(!popup->_messengerUrl.empty());
    popup->_careersButton->SetActive(!popup->_careersUrl.empty());
    popup->Show(anim);
    popup->isAutomatic = isAutomatic;
    ManagerSounds::PlayEffect("fx_page15");
  });
}

void GeoPromotionPopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  ManagerSounds::PlayEffect("fx_page17");
  // The callback is swapped for an empty one before it runs, so one that it sets itself is kept
  // for the next hiding.
  std::exchange<Callback<>>(GeoPromotionEndsEvent, {})();
}

void GeoPromotionPopup::OpenLink(const ButtonScale& button, const char* event, const std::string& link) {
  // Holds its own copy of the link, as the gate may run it after OpenLink has returned.
  auto open = [this, event, link] {
    AnalyticsManager::LogEvent(event);
    ManagerSounds::PlayEffect("fx_page16");
    Hide(false);
    DeviceServices::OpenUrl(link);
  };
  isAutomatic ? ParentalController::Activate(button.position(), {this, open}) : open();
}

}  // namespace lumo
