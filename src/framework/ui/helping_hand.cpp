/*
 * Mirrors the hand's sprite, each time it is enabled, unless the configured hand side is the
 * right.
 */
#include "framework/ui/helping_hand.h"

#include "framework/core/application_config.h"

namespace lumo {

REGISTER_TYPE(HelpingHand)

void HelpingHand::OnEnable() {
  const bool isRight = ApplicationConfigProvider::DefaultInstance()->CurrentConfig()->HandSide();
  Get<SpriteRenderer>()->flipX = !isRight;
}

}  // namespace lumo
