#pragma once

#include "engine/engine.h"

namespace lumo {

// Whom the child helped in earlier rounds, and who has left since, is back for the party. Those of the last round are
// still there; where `lastJoins`, they take a seat beside the others.
class PartyGuests : public Component {
  FIELDS(Component, guests, seats, lastJoins)
  std::vector<Ref<Transform>> guests;
  std::vector<Ref<Transform>> seats;  // for the last ones that left; they take a seat's size, too
  bool lastJoins = false;

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Routine Welcome();
  std::vector<Ref<Transform>> _seen;  // in the order in which they came
};

}  // namespace lumo
