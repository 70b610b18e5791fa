#pragma once

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <thread>

#include "../engine/test_folder.h"

namespace lumo {

// The app itself, started as a parent's desktop does.
class StartedApp {
 public:
  // It runs in the folder and keeps its data there. `words` are for the shell.
  StartedApp(const TestFolder& folder, const std::string& words) : folder_(folder) {
    static int count = 0;
    log_ = "said " + std::to_string(++count);
    std::string command = "cd '" + folder.path.string() + "' && XDG_DATA_HOME=$PWD exec '" + Path() + "' " + words +
                          " > '" + log_ + "' 2>&1";
    id_ = fork();
    if (id_ == 0) _exit(execl("/bin/sh", "sh", "-c", command.c_str(), nullptr));
  }
  ~StartedApp() {
    if (id_ <= 0) return;
    kill(id_, SIGKILL);
    waitpid(id_, nullptr, 0);
  }

  static std::string Path() { return std::filesystem::read_symlink("/proc/self/exe").replace_filename("lumo"); }
  static bool WaitUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 1200 && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    return condition();
  }
  int ExitCode() {  // -1 when it crashes or doesn't end
    int status = 0;
    bool hasEnded = WaitUntil([&] { return id_ == 0 || (waitpid(id_, &status, WNOHANG) == id_ && !(id_ = 0)); });
    return hasEnded && WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }
  pid_t Id() const { return id_; }
  std::string Said() const { return folder_.Read(log_); }
  bool Says(const std::string& text) const {
    return WaitUntil([&] { return Said().find(text) != std::string::npos; });
  }

 private:
  const TestFolder& folder_;
  std::string log_;
  pid_t id_ = 0;
};

}  // namespace lumo
