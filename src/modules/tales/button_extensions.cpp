#include "modules/tales/button_extensions.h"

namespace lumo::Tales {

REGISTER_TYPE(ButtonScale_CheckmarkExtension)
REGISTER_TYPE(ButtonScale_SwitchExtension)

void ButtonScale_CheckmarkExtension::Flip() {
  _isMarked = !_isMarked;
  Tween::Fill(Image_Checkmark, _isMarked ? 1 : 0, _animationDuration);
}

void ButtonScale_SwitchExtension::Flip() {
  _isOn = !_isOn;
  Vec3 end = (_isOn ? TR_OnLocation : TR_OffLocation)->LocalPosition();
  Tween::MoveLocal(Image_SwitchIcon, end, _animationDuration).SetEase(_animationType);
}

}  // namespace lumo::Tales
