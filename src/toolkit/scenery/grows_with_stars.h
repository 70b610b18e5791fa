#pragma once

#include "engine/engine.h"
#include "toolkit/minigame/progress_indicator.h"

namespace lumo {

// What a child does adds up: with each star of a game some more of the parts pop up, of a rainbow, a snowman, a party.
// Once all stars are lit, its animation, if it has one, gets "Whole". Without stars all of it comes with the win.
class GrowsWithStars : public Component {
  FIELDS(Component, stars, parts, delay, sound, whole)
  Ref<ProgressIndicator> stars;
  std::vector<Ref<Transform>> parts;  // in their order
  float delay = 0.4f;                 // after their star
  std::string sound = "fx_pop1";      // or none
  Event<> whole;                      // at the same time

  void OnWake() override;
  void OnFirstFrame() override;

 private:
  Routine Grow();
  bool IsDue(size_t part) const;
  bool IsWon() const { return stars ? stars->Count() > 0 && stars->Win() : _isOver; }

  bool _isOver = false;
};

}  // namespace lumo
