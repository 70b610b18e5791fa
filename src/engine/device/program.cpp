/*
 * Starts other programs by their argument words, replaces this one by another, and finds a path to
 * this program that needs no quotes. Each started child gets a detached thread that waits for its
 * end and reports the result.
 */
#include "engine/device/program.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

namespace lumo {

static std::vector<char*> Arguments(std::vector<std::string>& words) {
  std::vector<char*> arguments;
  // These point into the words themselves, so the words must outlive the call that uses them.
  for (auto& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  return arguments;
}

bool StartProgram(std::vector<std::string> words, std::function<void(bool)> ended) {
  std::vector<char*> arguments = Arguments(words);
  pid_t process = 0;
  const bool starts = posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0;
  // Runs on the thread below, and so does the callback. Waiting also keeps the ended child from
  // staying behind as a zombie. Only exit code 0 counts as success, not a death by signal.
  auto wait = [starts, process, ended = std::move(ended)] {
    int status = 0;
    const bool succeeds = starts && waitpid(process, &status, 0) == process && status == 0;
    if (ended) ended(succeeds);
  };
  std::thread(std::move(wait)).detach();  // it may last as long as the browser
  return starts;
}

void BecomeProgram(std::vector<std::string> words) { execvp(words[0].c_str(), Arguments(words).data()); }

std::string PathOfThisProgram() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).string();
}

bool IsPlainWord(std::string_view word) { return word.find_first_of(" \t\n\"'`\\$<>~|&;*?#()%") == word.npos; }

std::string PlainPathTo(const std::string& program, const std::filesystem::path& folder) {
  if (IsPlainWord(program)) return program;
  const std::filesystem::path link = folder / "lumo";
  std::error_code error;
  // A link that already leads to this program is kept; otherwise it is made anew. Each call
  // overwrites the error, so only that of the last one decides.
  if (std::filesystem::read_symlink(link, error) == program) return link;
  std::filesystem::create_directories(folder, error);
  std::filesystem::remove(link, error);
  std::filesystem::create_symlink(program, link, error);
  return error ? program : link.string();
}

}  // namespace lumo
