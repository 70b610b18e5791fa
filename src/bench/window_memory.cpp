/*
 * Takes the app through the sea lobby and a module into the grid lobby, visits up to ten games
 * spread over the catalogue, and returns the peak memory of the process. Each Visit plays nothing:
 * it waits, resizes the window three times and goes back to the lobby, from where the next one
 * starts.
 */
#include "bench/window_memory.h"

#include <sys/resource.h>

#include "app/sea_lobby/lobby_icon.h"
#include "bench/invitation.h"
#include "bench/unseen_desktop.h"
#include "bench/visit.h"
#include "engine/engine.h"

namespace lumo {

namespace {

void Require(bool worked, const std::string& what) {
  if (!worked) throw std::runtime_error("window_mb: " + what);
}

void Visit(Player& player, const CatalogueEntry& game) {
  Require(OpenFromLobby(player, game), game.Name() + " doesn't open");
  player.Wait(4);
  for (auto [width, height] : {std::pair{1024, 768}, {1600, 720}, {1280, 720}}) {
    Screen::SetSize(width, height);
    player.Wait(0.25f);
  }
  // Leaves quietly after ten tries; the next Visit then fails to open its game and throws.
  for (int tries = 0; tries < 10 && !IsInGridLobby(); ++tries) {
    TakeWayOut(player);
    player.WaitUntil(IsInGridLobby, 2);
  }
  player.Wait(0.5f);
}

}  // namespace

double MeasureWindowMemory() {
  // Declared before the player, so that the display outlasts the window.
  std::optional<UnseenDesktop> desktop;
  if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) desktop.emplace();
  Player player({.seed = 1});
  DeclineTheInvitation();
  Require(player.LoadScene("Main") && player.WaitUntil([] { return Scenes::IsLoaded("SeaLobby"); }), "no lobby opens");
  player.Wait(3);
  for (auto& icon : FindAll<LobbyIcon>())
    if (Camera::Main()->View().Contains(icon->centerPosition())) player.Tap(Vec2(icon->centerPosition()));
  Require(player.WaitUntil(IsInGridLobby), "no module opens");
  player.Wait(1);

  const std::vector<CatalogueEntry> games = GamesOfCatalogue();
  const size_t count = std::min<size_t>(10, games.size());
  // With 25 games it visits 0, 2, 5, 7, 10 and so on up to 22.
  for (size_t i = 0; i < count; ++i) Visit(player, games[i * games.size() / count]);
  rusage usage;
  // The system keeps the maximum itself, so one reading at the end covers the whole run.
  getrusage(RUSAGE_SELF, &usage);
  return static_cast<double>(usage.ru_maxrss) / 1024;
}

}  // namespace lumo
