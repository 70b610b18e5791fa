#pragma once

namespace lumo {

// When the display goes away, as its desktop logs out, the app saves and ends.
void EndWithDisplay();

}  // namespace lumo
