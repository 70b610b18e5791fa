#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// Offers to send a link to the app. Whenever it closes, the rate pop-up may ask.
class SharePopup : public PopUpBase {
  FIELDS(PopUpBase, arrayButtons)
  static void Activate(const std::string& source);

  void Init() override;
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;
  void OnAppFocus(bool focused) override;

 private:
  void Trigger_ButtonClick_Share(const SceneObject& go);

  std::vector<Ref<ButtonScale>> arrayButtons;  // named like "Share_mail": analytics get the second word
  std::string _Source;
  bool _shareClicked = false;
};

}  // namespace lumo
