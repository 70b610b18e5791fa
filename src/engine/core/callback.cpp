/*
 * Instantiates the argument-free templates that the header declares extern, for other sources to
 * link to.
 */
#include "engine/core/callback.h"

namespace lumo {

template class Callback<>;
template class Event<>;

}  // namespace lumo
