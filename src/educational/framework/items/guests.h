#pragma once

#include "engine/puppet/puppet.h"
#include "engine/tween/tween.h"

// Somebody of the cast gets what the child has chosen. It flies there and is gone after 1.2 seconds.
namespace lumo::Educational {

void Feed(const Ref<Puppet>& guest, const Mover& food);
void HandOver(const Ref<Puppet>& guest, const Mover& toy);  // stays in the guest's arms

}  // namespace lumo::Educational
