#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// Presents the studio, with links to its pages.
class GeoPromotionPopup : public PopUpBase {
  FIELDS(PopUpBase, _tellUsButton, _careersButton, _messengerUrl, _careersUrl)
  METHODS(PopUpBase, Trigger_ButtonClick_TellUs, Trigger_ButtonClick_Careers)
  static inline PerRun<Callback<>> GeoPromotionEndsEvent;  // runs once, at the next hiding
  // When it opened by itself a child may be looking at it: its links then lead through the gate.
  static void Activate(bool anim, bool isAutomatic);

  void Hide(bool anim) override;
  void Trigger_ButtonClick_TellUs() { OpenLink(*_tellUsButton, "geo_share", _messengerUrl); }
  void Trigger_ButtonClick_Careers() { OpenLink(*_careersButton, "geo_career", _careersUrl); }

 private:
  void OpenLink(const ButtonScale& button, const char* event, const std::string& link);

  Ref<ButtonScale> _tellUsButton, _careersButton;
  std::string _messengerUrl, _careersUrl;
  bool isAutomatic = false;
};

}  // namespace lumo
