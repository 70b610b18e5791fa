/*
 * Registers the three kinds of experiment by their alias names.
 */
#include "framework/unused/experiment_kinds.h"

namespace lumo {

REGISTER_TYPE(FloatExperiment)
REGISTER_TYPE(IntegerExperiment)
REGISTER_TYPE(StringExperiment)

}  // namespace lumo
