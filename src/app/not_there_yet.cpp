#include "app/not_there_yet.h"

namespace lumo {

REGISTER_TYPE(NobodySignedIn)

}  // namespace lumo
