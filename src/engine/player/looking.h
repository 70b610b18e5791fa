#pragma once

#include "engine/draw/picture.h"
#include "engine/player/player.h"

namespace lumo {

// For a Player whose app really draws, without a window. The smaller the screen, the faster the test.
AppOptions WithDrawing(int width = 640, int height = 360);

// What the last frame showed at a place of the world, as the main camera sees it.
Color SeenAt(Vec2 world);

// What workers would have done beside the frames: a stepped app does it within them.
double SecondsOfWorkers();

}  // namespace lumo
