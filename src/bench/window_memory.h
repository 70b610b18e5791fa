#pragma once

namespace lumo {

// The most megabytes that the app holds in a real window with sound: in the lobbies and through games from all over
// the catalogue, with the window resized in between. Where there is no display it starts Xvfb. Throws when it can't.
double MeasureWindowMemory();

}  // namespace lumo
