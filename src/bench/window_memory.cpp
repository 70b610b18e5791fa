#include "bench/window_memory.h"

#include <signal.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/sea_lobby/lobby_icon.h"
#include "bench/invitation.h"
#include "bench/visit.h"
#include "engine/engine.h"

namespace lumo {

namespace {

void Require(bool worked, const std::string& what) {
  if (!worked) throw std::runtime_error("window_mb: " + what);
}

// A display that nobody sees, and a sound card that nobody hears.
class UnseenDesktop {
 public:
  UnseenDesktop() {
    int ends[2];
    Require(pipe(ends) == 0, "no pipe");
    const std::string told = std::to_string(ends[1]);
    const char* words[] = {"Xvfb", "-displayfd", told.c_str(), "-screen", "0", "1920x1080x24", nullptr};
    if (posix_spawnp(&server_, "Xvfb", nullptr, nullptr, const_cast<char**>(words), environ) != 0) server_ = 0;
    close(ends[1]);
    std::string display = ":";
    for (char digit = 0; read(ends[0], &digit, 1) == 1 && digit != '\n';) display += digit;
    close(ends[0]);
    Require(display != ":", "there is no display, and Xvfb doesn't start");
    setenv("DISPLAY", display.c_str(), 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
  ~UnseenDesktop() {
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
  }

 private:
  pid_t server_ = 0;
};

void Visit(Player& player, const CatalogueEntry& game) {
  Require(OpenFromLobby(player, game), game.Name() + " doesn't open");
  player.Wait(4);
  for (auto [width, height] : {std::pair{1024, 768}, {1600, 720}, {1280, 720}}) {
    Screen::SetSize(width, height);
    player.Wait(0.25f);
  }
  for (int tries = 0; tries < 10 && !IsInGridLobby(); ++tries) {
    TakeWayOut(player);
    player.WaitUntil(IsInGridLobby, 2);
  }
  player.Wait(0.5f);
}

}  // namespace

double MeasureWindowMemory() {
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
  for (size_t i = 0; i < count; ++i) Visit(player, games[i * games.size() / count]);
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return static_cast<double>(usage.ru_maxrss) / 1024;
}

}  // namespace lumo
