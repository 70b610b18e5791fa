#pragma once

namespace lumo {

// Changes to the content count from now on, without a restart. Data assets take them over at once; scenes, templates,
// texts, pictures and sounds are read anew when they are next loaded.
void ReloadContent();

}  // namespace lumo
