#include "every_game.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/particles/particles.h"
#include "game_list.h"
#include "in_sight.h"
#include "visitor.h"

namespace lumo {

// Games and modules in which the way out lies over something, and that is right.
static const std::set<std::string> kPassTheWayOut = {
    "NumberBalloons", "Balloons", "LetterCards", "NumberCards", "WordCards",  // balloons rise past it
    "Colouring",                                                              // the page reaches behind it
};

// Games and modules that end with stars, fireworks or a last guest.
static const std::set<std::string> kWonWithoutConfetti = {"AlphabetCards", "Occupations", "TwoPlayers", "Bus",
                                                          "DuckLake",      "Eggs",        "FridgeGame", "FruitJuice",
                                                          "GemHunt",       "SantaShop",   "ShelfToys",  "ShelfToys2",
                                                          "SantaDelivery", "ShelfToys3",  "SortToys",   "WinterLake"};

static bool FliesConfetti() {
  auto isSome = [](auto& effect) { return effect->preset.name == "confetti" && effect->Count() > 0; };
  return std::ranges::any_of(FindAll<ParticleSystem>(), isSome);
}

// Whenever the child is about to answer, at most once a second, and at the party.
static void PlayWithOpenEyes(Visitor& child) {
  SCOPED_TRACE(child.Situation());
  auto isIn = [&child](auto& games) { return games.contains(child.game.Name()) || games.contains(child.game.module); };
  auto look = [&child, isIn] {
    if (isIn(kPassTheWayOut)) return;
    const std::string hidden = FindHidden();
    if (!hidden.empty()) child.Fail("who only watches stands in front of what counts:" + hidden);
  };
  child.beforePress = [&child, look, next = 0.0]() mutable {
    if (!child.FingersDown().empty() || Time::Real() < next) return;
    next = Time::Real() + 1;
    look();
  };
  child.PlayToTheEnd();
  child.beforePress = nullptr;
  if (!child.IsPlayingFreely() && !isIn(kWonWithoutConfetti) && !FliesConfetti())
    child.Fail("it is won without confetti");
  look();
}

static void PlayOnce(const ListedGame& game, Resolution screen) {
  Visitor child(game, screen);
  child.Open();
  PlayWithOpenEyes(child);
  child.Leave();
}

static void StandsAWildChild(const ListedGame& game) {
  Visitor child(game, kWide);
  child.Open();
  child.LeaveItLying();
  child.PlayClumsily();
  PlayWithOpenEyes(child);
  child.Leave();
}

// The last visit is the play on a phone, too.
static void IsLeftAtAnyMomentAndPlayedAgain(const ListedGame& game) {
  Visitor child(game, kPhone);
  child.Open();
  child.Leave();

  child.Open();
  child.PlayUntilFingerIsDown(1, 3);
  child.Leave();

  child.Open();
  child.PlayUntilFingerIsDown(2, 30);  // a move's answer is under way
  child.Leave();

  child.Open();
  PlayWithOpenEyes(child);
  child.Leave();
}

namespace {

struct Case {
  const char* name;
  void (*play)(const ListedGame&);
};
const Case kCases[] = {
    {"IsPlayedOnATablet", [](const ListedGame& game) { PlayOnce(game, kTablet); }},
    {"IsLeftAtAnyMomentAndPlayedOnAPhone", IsLeftAtAnyMomentAndPlayedAgain},
    {"StandsAWildChild", StandsAWildChild},
};

class GameCase : public testing::Test {
 public:
  GameCase(std::string path, const Case& which) : path_(std::move(path)), case_(which) {}
  void TestBody() override try { case_.play(FindGame(path_)); } catch (const std::exception& problem) {
    FAIL() << problem.what();
  }

 private:
  std::string path_;
  const Case& case_;
};

}  // namespace

static void RegisterCasesOf(const std::string& path) {
  for (const Case& which : kCases)
    testing::RegisterTest(("Games/" + path).c_str(), which.name, nullptr, nullptr, __FILE__, __LINE__,
                          [path, &which]() -> GameCase* { return new GameCase(path, which); });
}

// A filter without patterns names each test that is wanted: then the whole catalogue need not be read.
void RegisterGameCases(const std::string& filter) {
  constexpr std::string_view prefix = "Games/";
  if (filter.find_first_of("*?") != std::string::npos) {
    for (auto& game : ListGames()) RegisterCasesOf(PathOf(game));
    return;
  }
  std::istringstream names(filter);
  std::string last;
  for (std::string name; getline(names, name, ':');) {
    if (!name.starts_with(prefix)) continue;
    std::string path = name.substr(prefix.size(), name.rfind('.') - prefix.size());
    if (std::exchange(last, path) != path) RegisterCasesOf(path);
  }
}

}  // namespace lumo
