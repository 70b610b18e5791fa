#pragma once

#include "engine/engine.h"

namespace lumo::Educational {

// What the solved rounds of a game add up to. Its animation has a state for each of them, "1", "2" and so on; the last
// one tells how it ends. A game without a story needs nothing.
class RoundStory : public Component {
  FIELDS(Component, _pictures)
  METHODS(Component, Sound)
  static void GoOn(const Component& game, int solvedRounds);
  static void Keep(const Component& game, const Ref<Sprite>& picture);  // of what this round was about
  void Sound(std::string name);                                         // for its animation

 private:
  std::vector<Ref<SpriteRenderer>> _pictures;  // the animation moves them; they show what was kept, in this order
  size_t _kept = 0;
};

}  // namespace lumo::Educational
