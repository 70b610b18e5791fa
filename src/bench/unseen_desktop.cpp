/*
 * Starts Xvfb, and for a monitor also weston inside it, and points the environment of this process
 * at them, so that windows opened later land there. The order matters: weston needs the display
 * that Xvfb reports, and its clients need weston's socket, so each constructor waits for its
 * server. Ending goes the other way round.
 */
#include "bench/unseen_desktop.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace lumo {

// 0 when there is none.
static pid_t StartSilently(std::vector<const char*> words) {
  // The argument list of a spawned program has to end with a null pointer.
  words.push_back(nullptr);
  posix_spawn_file_actions_t silent;
  posix_spawn_file_actions_init(&silent);
  posix_spawn_file_actions_addopen(&silent, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  pid_t program = 0;
  if (posix_spawnp(&program, words[0], &silent, nullptr, const_cast<char**>(words.data()), environ) != 0) program = 0;
  posix_spawn_file_actions_destroy(&silent);
  return program;
}

static void End(pid_t program) {
  // A pid of 0 would make kill signal this process's own group.
  if (program <= 0) return;
  kill(program, SIGTERM);
  // Waits until the program is gone, and leaves no zombie behind.
  waitpid(program, nullptr, 0);
}

UnseenDesktop::UnseenDesktop() {
  int ends[2];
  if (pipe(ends) != 0) throw std::runtime_error("no pipe");
  const std::string told = std::to_string(ends[1]);
  server_ = StartSilently({"Xvfb", "-displayfd", told.c_str(), "-screen", "0", "1920x1080x24"});
  // With this copy open, the read below would never see the end of the pipe if Xvfb fails to
  // start, and would hang.
  close(ends[1]);
  std::string display = ":";
  // Xvfb writes its number and a line break: "99" becomes ":99".
  for (char digit = 0; read(ends[0], &digit, 1) == 1 && digit != '\n';) display += digit;
  close(ends[0]);
  if (display == ":") throw std::runtime_error("there is no display, and Xvfb doesn't start");
  setenv("DISPLAY", display.c_str(), 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
}

// The pid is swapped for 0, so the destructor does nothing after an explicit End.
void UnseenDesktop::End() { lumo::End(std::exchange(server_, 0)); }

UnseenMonitor::UnseenMonitor() : folder_(std::filesystem::temp_directory_path() / "lumo-monitor-XXXXXX") {
  // Replaces the six X in folder_ itself with a unique ending.
  if (!mkdtemp(folder_.data())) throw std::runtime_error("no folder for weston");
  setenv("XDG_RUNTIME_DIR", folder_.c_str(), 1);
  // It waits 10 milliseconds for the monitor that it plays, and begins the next picture so long before the next
  // refresh.
  const std::string settings = folder_ + "/weston.ini", socket = folder_ + "/lumo";
  std::ofstream(settings) << "[core]\nrepaint-window=10\nidle-time=0\n";
  const std::string config = "--config=" + settings;
  server_ = StartSilently({"weston", "--backend=x11-backend.so", "--use-pixman", "--width=1280", "--height=720",
                           "--socket=lumo", config.c_str()});
  // The socket appears when weston is ready; 100 tries of 100 milliseconds give it ten seconds.
  for (int tries = 0; server_ && !std::filesystem::exists(socket) && tries < 100; ++tries)
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  if (!std::filesystem::exists(socket)) {
    // No destructor runs for an object whose constructor throws, so weston and the folder are
    // cleared away here; desktop_ ends by itself.
    End();
    throw std::runtime_error("weston doesn't start");
  }
  setenv("WAYLAND_DISPLAY", "lumo", 1);
  other_ = StartSilently({"weston-simple-shm"});
  setenv("SDL_VIDEODRIVER", "wayland", 1);
}

void UnseenMonitor::End() {
  lumo::End(other_);
  lumo::End(server_);
  std::filesystem::remove_all(folder_);
}

}  // namespace lumo
