#pragma once

#include "engine/storage/preferences.h"

namespace lumo {

// As after a parent's "don't show this again": the start goes straight on to the sea.
inline void DeclineTheInvitation() { Preferences::SetInt("can_show_pw_to_kw_transition_popup", 0); }

}  // namespace lumo
