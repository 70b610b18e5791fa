#include "game_list.h"

#include <sys/wait.h>
#include <unistd.h>

#include <sstream>

#include "bench/visit.h"
#include "framework/core/game_controller_base.h"

namespace lumo {

static std::vector<PlayRule>& Rules() {
  static std::vector<PlayRule> rules;
  return rules;
}

bool AddPlayRule(PlayRule rule) {
  Rules().push_back(std::move(rule));
  return true;
}

static void Overlay(HowToPlay& how, const HowToPlay& closer) {
  if (closer.watch || closer.isDone || closer.play) {
    how.watch = closer.watch;
    how.isDone = closer.isDone;
  }
  if (closer.move || closer.play) {
    how.move = closer.move;
    how.play = closer.play;
  }
  if (closer.hosted) how.hosted = closer.hosted;
  if (closer.open) how.open = closer.open;
  if (closer.waysOut) how.waysOut = closer.waysOut;
  if (closer.leave) how.leave = closer.leave;
  if (closer.patience > 0) how.patience = closer.patience;
  how.needsDrawing |= closer.needsDrawing;
}

HowToPlay RulesFor(const ListedGame& game, bool isOpen) {
  HowToPlay how{.move = DoWhatTheHandShows, .leave = [](Child& child) { TakeWayOut(child, Child::kFreeFinger); }};
  how.patience = 600;
  auto take = [&](auto fits) {
    for (auto& rule : Rules())
      if (fits(rule)) Overlay(how, rule.how);
  };
  auto isOfController = [&](const PlayRule& rule) {
    const TypeInfo* type = rule.type ? TypeInfo::Find(*rule.type) : nullptr;
    return type && type->name == game.controller;
  };
  take(isOfController);
  if (isOpen) take([&](auto& rule) { return rule.type && !isOfController(rule) && rule.isThere(); });
  take([&](auto& rule) { return !rule.type && rule.name == game.tile; });
  take([&](auto& rule) { return !rule.type && rule.name == game.hosted; });
  return how;
}

std::string InOwnProcess(const std::function<std::string()>& work) {
  int ends[2];
  std::fflush(nullptr);
  pid_t other = pipe(ends) == 0 ? fork() : -1;
  if (other < 0) throw std::runtime_error("no process can be started");
  if (other == 0) {
    try {
      std::string result = work();
      _exit(write(ends[1], result.data(), result.size()) == static_cast<ssize_t>(result.size()) ? 0 : 1);
    } catch (const std::exception& problem) {
      std::fprintf(stderr, "%s\n", problem.what());
      _exit(1);
    }
  }
  close(ends[1]);
  std::string result;
  char part[4096];
  for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) result.append(part, static_cast<size_t>(size));
  close(ends[0]);
  int status = 1;
  if (waitpid(other, &status, 0) != other || status != 0) throw std::runtime_error("it failed for the reason above");
  return result;
}

// Fit for the name of a test or a file.
static std::string Plain(std::string name) {
  std::ranges::replace_if(name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
  return name;
}

std::string PathOf(const ListedGame& game) {
  return Plain(game.module) + "/" + Plain(game.tile) + (game.hosted.empty() ? "" : "/" + Plain(game.hosted));
}

template <class Look>
static void WithScene(Player& player, const std::string& scene, Look look) {
  if (player.LoadScene(scene)) Guarded(look);
  Scenes::Unload(scene);
  player.Step(2);
}

// A broken game is listed all the same, so that its own cases fail and no others.
static std::string DescribeGames(const std::string& wantedPath) {
  Player player;
  player.LoadScene("Stage");
  std::map<std::string, std::string> controllers;  // by scene
  std::string lines;
  for (const CatalogueEntry& entry : GamesOfCatalogue()) {
    ListedGame game{.module = entry.ModuleName(), .tile = entry.Name()};
    if (!wantedPath.empty() && !(wantedPath + "/").starts_with(PathOf(game) + "/")) continue;
    auto [known, isNew] = controllers.try_emplace(entry.module->ModuleData()->SharedScene(), "none");
    if (isNew)
      WithScene(player, known->first, [&] { known->second = TypeInfo::Of(*FindFirst<GameControllerBase>())->name; });
    game.controller = known->second;
    std::vector<std::string> hosted{""};
    if (auto ask = RulesFor(game, false).hosted)
      WithScene(player, entry.tile->ModuleGameData()->SceneName(), [&] { hosted = ask(); });
    for (auto& name : hosted) lines += game.module + "\n" + game.tile + "\n" + game.controller + "\n" + name + "\n";
  }
  return lines;
}

static std::vector<ListedGame> ReadGames(const std::string& wantedPath) {
  std::istringstream lines(InOwnProcess([&] { return DescribeGames(wantedPath); }));
  std::vector<ListedGame> games;
  for (ListedGame game; getline(lines, game.module) && getline(lines, game.tile) && getline(lines, game.controller) &&
                        getline(lines, game.hosted);)
    games.push_back(game);
  return games;
}

std::vector<ListedGame> ListGames() { return ReadGames(""); }

ListedGame FindGame(const std::string& path) {
  for (auto& game : ReadGames(path))
    if (PathOf(game) == path) return game;
  throw std::runtime_error("the catalogue has no game " + path);
}

}  // namespace lumo
