/*
 * Shows one line of text and starts a routine that hides it after 6 seconds, unless it is closed
 * earlier.
 */
#include "account/promotion/pop_up_alert.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(PopUp_Alert)

void PopUp_Alert::Activate(const std::string& message) {
  PopupManager::GetPopup<PopUp_Alert>([message](Ref<PopUp_Alert> popup) {
    popup->Show(true);
    popup->SetMessage(Texts::Get(message));
  });
}

void PopUp_Alert::Show(bool anim) {
  PopUpBase::Show(anim);
  // Ends the countdown of an earlier showing, which would close the new message too soon.
  _c.Stop();
  _c = StartRoutine(CloseLater());
}

Routine PopUp_Alert::CloseLater() {
  co_await Seconds(6);
  Hide(true);
}

void PopUp_Alert::Hide(bool anim) {
  _c.Stop();
  PopUpBase::Hide(anim);
}

void PopUp_Alert::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

}  // namespace lumo
