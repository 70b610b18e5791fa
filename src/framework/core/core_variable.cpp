#include "framework/core/core_variable.h"

namespace lumo {

REGISTER_TYPE(BooleanVariable)
REGISTER_TYPE(IntegerVariable)
REGISTER_TYPE(FloatVariable)
REGISTER_TYPE(StringVariable)

}  // namespace lumo
