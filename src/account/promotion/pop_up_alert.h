#pragma once

#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// One line that goes away by itself.
class PopUp_Alert : public PopUpBase {
  FIELDS(PopUpBase, Text_Message)
  static void Activate(const std::string& message);  // key of a text, or the text itself
  void SetMessage(const std::string& message) { Text_Message->text = message; }

  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;

 private:
  Routine CloseLater();

  Ref<Label> Text_Message;
  RoutineHandle _c;
};

}  // namespace lumo
