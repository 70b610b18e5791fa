#pragma once

namespace lumo {

// Clips come from the lists that the content build writes: "sounds.json", and "voice/<language>.json".
void StartClips();

}  // namespace lumo
