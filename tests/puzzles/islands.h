#pragma once

#include "play/child.h"
#include "puzzles/framework/map_controller.h"
#include "puzzles/framework/scene_puzzle.h"

namespace lumo::Puzzles {

// An island's scene by itself, with sounds and without a lobby. Gives its level.
Ref<PuzzleLevelBase> OpenIsland(Child& child, const std::string& scene);
void TapStandOf(Child& child, const std::string& item);
// One right thing: a stand, the bush, a move in the round, or the arrow.
void MoveOnIsland(Child& child);
bool PlayIslandUntil(Child& child, const std::function<bool()>& condition);

}  // namespace lumo::Puzzles
