#include "bench/unseen_desktop.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <string>
#include <utility>

namespace lumo {

UnseenDesktop::UnseenDesktop() {
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("no pipe");
  const std::string told = std::to_string(ends[1]);
  posix_spawn_file_actions_t silent;
  posix_spawn_file_actions_init(&silent);
  posix_spawn_file_actions_addopen(&silent, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  const char* words[] = {"Xvfb", "-displayfd", told.c_str(), "-screen", "0", "1920x1080x24", nullptr};
  if (posix_spawnp(&server_, "Xvfb", &silent, nullptr, const_cast<char**>(words), environ) != 0) server_ = 0;
  posix_spawn_file_actions_destroy(&silent);
  close(ends[1]);
  std::string display = ":";
  for (char digit = 0; read(ends[0], &digit, 1) == 1 && digit != '\n';) display += digit;
  close(ends[0]);
  if (display == ":") throw std::runtime_error("there is no display, and Xvfb doesn't start");
  setenv("DISPLAY", display.c_str(), 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
}

void UnseenDesktop::End() {
  const pid_t server = std::exchange(server_, 0);
  if (server <= 0) return;
  kill(server, SIGTERM);
  waitpid(server, nullptr, 0);
}

}  // namespace lumo
