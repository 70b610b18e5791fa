#pragma once

#include "engine/engine.h"

namespace lumo {

// Beside the picture of the hand that shows the way: a left-handed child sees a left hand.
class HelpingHand : public Component {
 public:
  void OnEnable() override;
};

}  // namespace lumo
