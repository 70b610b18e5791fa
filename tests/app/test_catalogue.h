#pragma once

#include "app/catalogue/module_view_data.h"

namespace lumo {

// Six modules of the same five games, so that the lobbies' tests stay true whatever games are added.
inline void UseTestCatalogue() {
  Assets::Find<ModuleViewSettings>("ModuleViewSettings")
      ->SetModuleCollectionData(Assets::Find<ModuleViewCollection>("TestCatalogue"));
}

// As after a parent's "don't show this again": the start goes straight on to the sea.
inline void DeclineTheInvitation() { Preferences::SetInt("can_show_pw_to_kw_transition_popup", 0); }

}  // namespace lumo
