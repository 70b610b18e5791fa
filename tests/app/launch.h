#pragma once

#include "../account/parent.h"
#include "app/editions/build_version.h"
#include "app/mini_games_lobby/scene_map_grid.h"
#include "app/sea_lobby/sea_lobby.h"
#include "test_catalogue.h"

namespace lumo {

template <class Lobby>
bool LobbyShows() {
  Ref<Lobby> lobby = FindFirst<Lobby>(true);
  return lobby && lobby->IsActivated();
}

// Starts the app as one of its editions, with these remote values, and waits for its first lobby.
inline void StartEdition(Player& player, const std::string& edition, const std::string& remoteValues = "") {
  UseTestCatalogue();
  Files::Write("cloud/remote_values.txt", remoteValues);
  ASSERT_TRUE(BuildVersionConfig::DefaultInstance()->Select(edition));
  ASSERT_TRUE(player.LoadScene("Main"));
  ASSERT_TRUE(player.WaitUntil([] { return LobbyShows<SeaLobby>() || LobbyShows<SceneMapGrid>(); }, 5));
  player.Wait(0.5f);
}

// The small edition lists these games, whatever the content says.
inline void ListInSmallEdition(const std::vector<Ref<ModuleViewGameData>>& games) {
  Assets::Find<ModuleViewData>("SmallEditionView")->ModuleViewGameDataList() = games;
}

}  // namespace lumo
