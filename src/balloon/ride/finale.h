#pragma once

#include "balloon/vehicles/vehicle.h"

// The end of a ride belongs to what the child has collected: its pictures leave the progress row.

namespace lumo::BalloonAdventure::Finale {

using Pictures = std::vector<Ref<SpriteRenderer>>;

// The driver comes back for them, and they hop aboard one after the other. `hold` is where the vehicle will stand.
void BringHome(const Pictures& pictures, const Ref<VehicleBase>& vehicle, Vec3 hold);
// Where nobody drives, they line up in the sky and dance.
void Parade(const Pictures& pictures);

}  // namespace lumo::BalloonAdventure::Finale
