#pragma once

#include "bench/invitation.h"
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

// Six modules of the same five games, so that the lobbies' tests stay true whatever games are added.
inline void UseTestCatalogue() {
  Assets::Find<ModuleViewSettings>("ModuleViewSettings")
      ->SetModuleCollectionData(Assets::Find<ModuleViewCollection>("TestCatalogue"));
}

}  // namespace lumo
