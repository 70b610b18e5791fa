#pragma once

#include "educational/framework/lobby/lobby.h"
#include "engine/player/player.h"

// How the tests and the bench get about in the open lobby. In here, Player is the guide; the child is lumo::Player.
namespace lumo::Educational {

std::vector<std::string> HostedGames();
Ref<EducationalGames_GameBase> RunningGame();
// Scrolls to the game's button and taps it; throws when there is none.
void TapButtonOf(lumo::Player& child, const std::string& game);

}  // namespace lumo::Educational
