#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/console.h"
#include "engine/player/player.h"
#include "play/every_game.h"

// Test scenes lie in tests/content, wherever in the project the tests are started.
static std::string FindTestContent() {
  for (auto folder = std::filesystem::current_path(); folder.has_relative_path(); folder = folder.parent_path())
    if (std::filesystem::exists(folder / "tests" / "content")) return (folder / "tests" / "content").string();
  return "";
}

// Each test finds an empty device and the environment as it was at first, and ends in time if LUMO_TEST_SECONDS is set.
class FreshDevice : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    if (const char* seconds = getenv("LUMO_TEST_SECONDS")) alarm(static_cast<unsigned>(std::atoi(seconds)));
    for (char** entry = environ; *entry; ++entry) environment_.push_back(*entry);
    folder_ = (std::filesystem::temp_directory_path() / "lumo-test-XXXXXX").string();
    if (!mkdtemp(folder_.data())) throw std::runtime_error("no temporary folder can be made");
    for (const char* name : {"TMPDIR", "XDG_DATA_HOME"}) setenv(name, folder_.c_str(), 1);
  }
  void OnTestEnd(const testing::TestInfo&) override {
    clearenv();
    for (auto& entry : environment_) {
      const size_t end = entry.find('=');
      setenv(entry.substr(0, end).c_str(), entry.substr(end + 1).c_str(), 1);
    }
    environment_.clear();
    std::error_code error;
    std::filesystem::remove_all(folder_, error);
  }

  std::vector<std::string> environment_;
  std::string folder_;
};

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  lumo::Player::content = FindTestContent();
  const char* verbose = std::getenv("VERBOSE");  // else only what is wrong
  lumo::SetConsoleVerbose(verbose && *verbose);
#ifndef ENGINE_ALONE
  if (argc > 1 && argv[1][0] != '-') return lumo::RunMakersCommand({argv + 1, argv + argc});
  lumo::RegisterGameCases(GTEST_FLAG_GET(filter));
#endif
  testing::UnitTest::GetInstance()->listeners().Append(new FreshDevice);
  return RUN_ALL_TESTS();
}
