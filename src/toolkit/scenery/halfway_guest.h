#pragma once

#include "engine/engine.h"
#include "toolkit/minigame/progress_indicator.h"

namespace lumo {

// A small surprise: somebody comes by once, when half of a game's stars are lit and nobody is speaking. What it does is
// the state that its animation enters on "ComeBy".
class HalfwayGuest : public Component {
  FIELDS(Component, stars, sound)
  Ref<ProgressIndicator> stars;
  std::string sound;  // its call, or none

  void OnFirstFrame() override { StartRoutine(ComeBy()); }

 private:
  bool IsHalfway() const { return stars->AddedCount() > 0 && stars->AddedCount() * 2 >= stars->Count(); }
  Routine ComeBy();
};

}  // namespace lumo
