/*
 * Registers the boost curve's type; its code is in the header.
 */
#include "balloon/content/boost_curve.h"

namespace lumo::BalloonAdventure {

REGISTER_TYPE(BoostCurve)

}  // namespace lumo::BalloonAdventure
