#pragma once

namespace lumo {

// A 720p film in real time on the whole screen: how many of its pictures are never shown, and what it takes.
void MeasureFilm();

}  // namespace lumo
