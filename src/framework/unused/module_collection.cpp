/*
 * Registers the two asset types of the header by name.
 */
#include "framework/unused/module_collection.h"

namespace lumo {

REGISTER_TYPE(ModuleCollectionData)
REGISTER_TYPE(ModuleGameSettings)

}  // namespace lumo
