#pragma once

#include "engine/engine.h"

namespace lumo {

// What a thing will show once it has come into view, to this place. Where it waits, nothing of it is seen yet.
ComingPictures PicturesAt(Component& thing, Vec2 place);

}  // namespace lumo
