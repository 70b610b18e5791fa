#pragma once

#include "engine/player/player.h"
#include "toolkit/catalogue/module_view_data.h"

// The way into a game and out again, as a Player takes it: for the tests, the bench and pictures of the app.

namespace lumo {

struct CatalogueEntry {
  Ref<ModuleViewData> module;
  Ref<ModuleViewGameData> tile;
  std::string ModuleName() const { return module->ModuleData()->ModuleName(); }
  std::string Name() const { return tile->ModuleGameData()->DisplayName(); }
};

// What can be played, in the order of the lobby.
std::vector<CatalogueEntry> GamesOfCatalogue();
// The lobby that is opened afterwards has only this module, and so is built in no time.
void KeepOnlyModule(const Ref<ModuleViewData>& module);

// The app's start, but from its splash straight on to the grid lobby.
bool OpenGridLobby(Player& player);
bool IsInGridLobby();

// Until the module's controller has said that play begins.
bool OpenFromLobby(Player& player, const CatalogueEntry& game);

// False while no hint hand shows anything.
bool DoWhatTheHandShows(Player& player);

// The exit buttons that show, and the way to the map after a won game.
std::vector<Ref<SceneObject>> WaysOut();
// Taps or slides the first of them; false when there is none.
bool TakeWayOut(Player& player, int finger = 0);

// Visits games from all over the catalogue, follows their hints, and writes and names pictures of that.
bool PictureSomeGames(Player& player, const std::string& folder);

}  // namespace lumo
