#pragma once

#include <cstdint>

namespace lumo {

// One simulated hour in one run of the app, from the splash: some games of the catalogue, again and again. The runs of
// one seed go through the whole catalogue. Throws with what went wrong.
void Soak(uint64_t seed, uint64_t run);

}  // namespace lumo
