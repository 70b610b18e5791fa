#include <gtest/gtest.h>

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

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  lumo::Player::content = FindTestContent();
  const char* verbose = std::getenv("VERBOSE");  // else only what is wrong
  lumo::SetConsoleVerbose(verbose && *verbose);
#ifndef ENGINE_ALONE
  if (argc > 1 && argv[1][0] != '-') return lumo::RunMakersCommand({argv + 1, argv + argc});
  lumo::RegisterGameCases(GTEST_FLAG_GET(filter));
#endif
  return RUN_ALL_TESTS();
}
