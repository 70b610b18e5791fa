#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo {

static std::vector<std::string> SoundsOf(const ListedGame& game) {
  Visitor child(game, kWide);
  child.Open();
  child.PlayClumsily();
  child.PlayToTheEnd();
  child.Leave();
  return child.sounds;
}

static void EndTheAppWithinAMove(const ListedGame& game) {
  Visitor child(game, kPhone);
  child.Open();
  child.PlayUntilFingerIsDown(1, 3);
}

TEST(SecondRun, IsLikeTheFirstWhateverWasPlayedBetween) {
  const std::vector<ListedGame> games = ListGames();
  if (games.empty()) GTEST_SKIP() << "this build has no games";
  const std::vector<std::string> first = SoundsOf(games[0]);
  for (size_t other : {games.size() / 2, games.size() - 1}) EndTheAppWithinAMove(games[other]);
  const std::vector<std::string> second = SoundsOf(games[0]);
  const auto [one, other] = std::ranges::mismatch(first, second);
  EXPECT_TRUE(one == first.end() && other == second.end())
      << "they differ after " << one - first.begin() << " of " << first.size() << " sounds";
}

// "static int count = 0;", and not a function, a constant, or what ends with the run by itself.
static bool OutlivesTheRun(std::string_view line) {
  line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
  if (!line.starts_with("static ")) return false;
  line.remove_prefix(line.starts_with("static inline ") ? 14 : 7);
  for (const char* harmless : {"const", "PerRun<", "Ref<", "std::mutex ", "std::atomic<"})
    if (line.starts_with(harmless)) return false;
  const size_t end = line.find_first_of("(={;");
  return end != line.npos && line[end] != '(';
}

// The engine's services end what they keep themselves.
TEST(SecondRun, FindsNoStaticValuesOfTheFirst) {
  std::vector<std::string> found;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    const std::string& path = entry.path().native();
    if (!entry.is_regular_file() || path.starts_with("src/engine/")) continue;
    std::ifstream file(path);
    for (std::string line; getline(file, line);)
      if (OutlivesTheRun(line)) found.push_back(path + ": " + line);
  }
  EXPECT_THAT(found, testing::IsEmpty()) << "a static value that changes is a PerRun<T> (engine/core/per_run.h)";
}

}  // namespace lumo
