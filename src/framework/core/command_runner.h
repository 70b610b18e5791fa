#pragma once

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>
#include <string>

namespace lumo {

// For developers' tools on a desktop; the app itself runs no commands.
class CommandRunner {
 public:
  // Waits for the shell and returns what it wrote. Without a folder it runs in the root.
  static std::string RunCommand(const std::string& commandToRun, const std::string& workingDirectory = "") {
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error(kNoProcess);
    pid_t shell = Start(commandToRun, workingDirectory.empty() ? "/" : workingDirectory, ends[1]);
    close(ends[1]);
    std::string output;
    char piece[4096];
    for (ssize_t count; (count = TEMP_FAILURE_RETRY(read(ends[0], piece, sizeof piece))) > 0;)
      output.append(piece, count);
    close(ends[0]);
    if (!shell) throw std::runtime_error(kNoProcess);
    TEMP_FAILURE_RETRY(waitpid(shell, nullptr, 0));
    return output;
  }

 private:
  static constexpr const char* kNoProcess = "Process should not be null.";

  static pid_t Start(const std::string& command, const std::string& folder, int output) {
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    const char* arguments[] = {"sh", "-c", command.c_str(), nullptr};
    pid_t shell = 0;
    int problem = posix_spawnp(&shell, "sh", &actions, nullptr, const_cast<char**>(arguments), environ);
    posix_spawn_file_actions_destroy(&actions);
    return problem ? 0 : shell;
  }
};

}  // namespace lumo
