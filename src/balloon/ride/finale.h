#pragma once

#include "engine/engine.h"

// The end of a ride belongs to what the child has collected: its pictures leave the progress row.

namespace lumo::BalloonAdventure::Finale {

using Pictures = std::vector<Ref<SpriteRenderer>>;

// Each of them gets a balloon of its own; in their order they fill the sky, and dance there. An Arabic alphabet begins
// at the right.
void FillSky(const Pictures& pictures, bool fromRight);

}  // namespace lumo::BalloonAdventure::Finale
