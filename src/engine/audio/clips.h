#pragma once

namespace lumo {

// Clips come from the lists that the content build writes: "sounds.json", and "voices.json" for each language.
void StartClips();

}  // namespace lumo
