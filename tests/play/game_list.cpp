/*
 * Turns the catalogue into a list of games and works out how each is played. RulesFor starts from
 * defaults and lays the fitting rules over them, from the general to the particular. Reading the
 * catalogue loads scenes to learn a module's controller and the games behind a tile, so the list
 * can be kept in a file that several processes share.
 */
#include "game_list.h"

#include <fstream>

#include "bench/visit.h"
#include "framework/core/game_controller_base.h"

namespace lumo {

// Built on first use: statics in other files add rules, in an order that isn't fixed.
static std::vector<PlayRule>& Rules() {
  static std::vector<PlayRule> rules;
  return rules;
}

bool AddPlayRule(PlayRule rule) {
  Rules().push_back(std::move(rule));
  return true;
}

static void Overlay(HowToPlay& how, const HowToPlay& closer) {
  // How the end shows is replaced as a whole, so a closer watch also drops an inherited isDone. In
  // the same way, a closer move drops an inherited play further down.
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
  // This searches the scene, so the game has to be open. The controller's rule is left out, or it
  // could cover that of a component.
  if (isOpen) take([&](auto& rule) { return rule.type && !isOfController(rule) && rule.isThere(); });
  take([&](auto& rule) { return !rule.type && rule.name == game.tile; });
  take([&](auto& rule) { return !rule.type && rule.name == game.hosted; });
  return how;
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
static std::vector<ListedGame> ReadGames(const std::string& wantedPath) {
  Player player;
  player.LoadScene("Stage");
  std::map<std::string, std::string> controllers;  // by scene
  std::vector<ListedGame> games;
  for (const CatalogueEntry& entry : GamesOfCatalogue()) {
    ListedGame game{.module = entry.ModuleName(), .tile = entry.Name()};
    // The added slashes make whole names count: "Toys/Bunny/Night" lets the tile "Toys/Bunny"
    // through, but not "Toys/Bun".
    if (!wantedPath.empty() && !(wantedPath + "/").starts_with(PathOf(game) + "/")) continue;
    // Modules that share a scene load it once; if that fails, "none" stays for all of them.
    auto [known, isNew] = controllers.try_emplace(entry.module->ModuleData()->SharedScene(), "none");
    if (isNew)
      WithScene(player, known->first, [&] { known->second = TypeInfo::Of(*FindFirst<GameControllerBase>())->name; });
    game.controller = known->second;
    // The one empty name stands for the tile itself, and remains if its scene doesn't load.
    std::vector<std::string> hosted{""};
    if (auto ask = RulesFor(game, false).hosted)
      WithScene(player, entry.tile->ModuleGameData()->SceneName(), [&] { hosted = ask(); });
    for (auto& name : hosted) {
      game.hosted = name;
      games.push_back(game);
    }
  }
  return games;
}

// tools/run_tests names a file: the first of its processes writes what the others read.
std::vector<ListedGame> ListGames() {
  const char* shared = std::getenv("LUMO_GAMES");
  if (!shared) return ReadGames("");
  std::vector<ListedGame> games;
  if (std::ifstream file(shared); file) {
    // Four lines for a game, in the order in which they are written below; the last is empty for a
    // tile without hosted games.
    for (ListedGame game; getline(file, game.module) && getline(file, game.tile) && getline(file, game.controller) &&
                          getline(file, game.hosted);)
      games.push_back(game);
    return games;
  }
  games = ReadGames("");
  std::ofstream file(shared);
  for (auto& game : games)
    file << game.module << "\n" << game.tile << "\n" << game.controller << "\n" << game.hosted << "\n";
  return games;
}

ListedGame FindGame(const std::string& path) {
  // Without the shared file only tiles along the path are read, but with all their hosted games,
  // so the path is still compared.
  for (auto& game : std::getenv("LUMO_GAMES") ? ListGames() : ReadGames(path))
    if (PathOf(game) == path) return game;
  throw std::runtime_error("the catalogue has no game " + path);
}

}  // namespace lumo
