#pragma once

#include "educational/framework/lobby/walks.h"

// For the tests of games that a lobby with the guide hosts. In here, Player is the guide; the child is lumo::Player.
namespace lumo::Educational {

// Does what the hint hand would show now. False when that is nothing, or nothing that can be touched yet.
bool FollowHint(lumo::Player& child);
// Lets the thing that it would drag go a little beside its home: it goes back.
void DropBeside(lumo::Player& child);
// Waits until the hint hand has something to show.
bool WaitForRound(lumo::Player& child);
// Makes right moves until praise is heard, and tells how many seconds after the last of them that is.
float SecondsUntilPraise(lumo::Player& child);
// Follows the hand until the running game is complete.
bool PlayToTheEnd(lumo::Player& child);

// Loads the lobby alone, with sounds: "Counting" for the scene "CountingLobby".
Ref<EducationalGamesLobby> OpenLobby(lumo::Player& child, const std::string& lobby);
// And walks to one of its games, which has just been activated then.
template <class Game = EducationalGames_GameBase>
Ref<Game> Host(lumo::Player& child, const std::string& lobby, const std::string& game) {
  Ref<EducationalGamesLobby> host = OpenLobby(child, lobby);
  TapButtonOf(child, game);
  child.WaitUntil([&] { return static_cast<bool>(host->RunningGame()); });
  return host->RunningGame().template As<Game>();
}

}  // namespace lumo::Educational
