#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "../engine/test_folder.h"

// Starts the app itself, as a parent's desktop does.

namespace lumo {

using testing::HasSubstr;

class StartedApp {
 public:
  // It runs in the folder and keeps its data there. `words` are for the shell.
  StartedApp(const TestFolder& folder, const std::string& words) : folder_(folder) {
    static int count = 0;
    log_ = "said " + std::to_string(++count);
    std::string app = std::filesystem::read_symlink("/proc/self/exe").replace_filename("lumo");
    std::string command = "cd '" + folder.path.string() + "' && XDG_DATA_HOME=$PWD exec '" + app + "' " + words +
                          " > '" + log_ + "' 2>&1";
    id_ = fork();
    if (id_ == 0) _exit(execl("/bin/sh", "sh", "-c", command.c_str(), nullptr));
  }
  ~StartedApp() {
    if (id_ <= 0) return;
    kill(id_, SIGKILL);
    waitpid(id_, nullptr, 0);
  }

  static bool WaitUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 1200 && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    return condition();
  }
  int ExitCode() {  // -1 when it crashes or doesn't end
    int status = 0;
    bool hasEnded = WaitUntil([&] { return id_ == 0 || (waitpid(id_, &status, WNOHANG) == id_ && !(id_ = 0)); });
    return hasEnded && WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }
  std::string Said() const { return folder_.Read(log_); }
  bool Says(const std::string& text) const {
    return WaitUntil([&] { return Said().find(text) != std::string::npos; });
  }

 private:
  const TestFolder& folder_;
  std::string log_;
  pid_t id_ = 0;
};

TEST(CommandLine, WhatCannotBeDoneEndsWithAClearError) {
  struct Case {
    const char* words;
    int exitCode;
    const char* said;
  } cases[] = {
      {"--size 0x0", 2, "--size wants WxH"},
      {"--size 99999x99999", 2, "--size wants WxH"},
      {"--seed many", 2, "--seed wants a whole number"},
      {"--scene nope", 1, "there is no scene \"nope\""},
      {"--content broken", 1, "settings.json:1: "},
      {"--content empty", 1, "settings.json: \"firstScene\""},
      {"--shot seen.png --at nan", 2, "--at wants seconds"},
      {"--shot seen.png --content broken", 1, "settings.json:1: "},
      {"--shot /dev/null/seen.png --at 0.1", 1, "can't be written"},
      {"--play-pictures /dev/null/pictures", 1, "/dev/null/pictures"},
  };
  TestFolder folder;
  folder.Write("broken/settings.json", "{\"firstScene\": ");
  folder.Write("empty/settings.json", "{}");
  for (auto& each : cases) {
    StartedApp app(folder, std::string("--headless ") + each.words);
    EXPECT_EQ(app.ExitCode(), each.exitCode) << each.words;
    EXPECT_THAT(app.Said(), HasSubstr(each.said)) << each.words;
  }
}

TEST(CommandLine, ANormalStartSaysNothingTheFirstTimeOrLater) {
  TestFolder folder;
  for (int start = 0; start < 2; ++start) {
    StartedApp app(folder, "--headless --size 160x90");
    std::string sessions = "\"Applicaton_Session_Count\": " + std::to_string(start);
    ASSERT_TRUE(
        app.WaitUntil([&] { return folder.Read("lumo/preferences.json").find(sessions) != std::string::npos; }));
    std::this_thread::sleep_for(std::chrono::seconds(3));
    EXPECT_EQ(app.Said(), "");
  }
}

TEST(CommandLine, ASecondStartHandsItsLinkToTheFirstAndEnds) {
  TestFolder folder;
  StartedApp first(folder, "--headless --size 160x90 --verbose");
  ASSERT_TRUE(first.Says("Enable environment"));
  StartedApp second(folder, "--headless 'lumo://open?from=second'");
  EXPECT_EQ(second.ExitCode(), 0);
  EXPECT_TRUE(first.Says("device: a link is opened: lumo://open")) << first.Said();
  EXPECT_THAT(folder.Read("lumo/preferences.json"), HasSubstr("\"Applicaton_Session_Count\": 0"));
}

}  // namespace lumo
