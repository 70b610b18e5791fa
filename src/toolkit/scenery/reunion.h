#pragma once

#include "engine/engine.h"
#include "toolkit/minigame/item_drag.h"
#include "toolkit/minigame/progress_indicator.h"

namespace lumo {

// Everything that the child put right comes together: small pictures of what lies in its place as a star is lit appear
// at the party, or with the star. They hop until the curtain, and so do the last things in their places. What is
// copied is the child that holds a thing's body, or else its first one.
class Reunion : public Component {
  FIELDS(Component, stars, places, growsWithStars, sound, hop)
  Ref<ProgressIndicator> stars;
  std::vector<Ref<Transform>> places;  // it stands there, as high and wide as the place's scale at most
  bool growsWithStars = false;
  std::string sound = "fx_pop1";  // or none
  float hop = 0.3f;               // units, at the party

  void OnFirstFrame() override;

 private:
  Routine Collect();
  void Keep(const Ref<ItemDrag>& thing, const Ref<Transform>& place);
  Routine Show();
  Routine Celebrate();

  size_t _kept = 0, _shown = 0;
};

}  // namespace lumo
