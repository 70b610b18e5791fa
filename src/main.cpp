#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "bench/bench.h"
#include "bench/visit.h"
#include "engine/engine.h"
#include "engine/player/player.h"

using namespace lumo;

static const char* const kHelp = R"(lumo - learning games for small children

  lumo [LINK]             play; a link opens the app as a tap on it would
  --scene NAME            open this scene instead of the app's first one
  --headless              no window
  --size WxH              of the window or picture (1280x720)
  --shot FILE --at S      write a picture of what is seen after S seconds, and end
  --play-pictures FOLDER  let somebody play some games without a window, with pictures of what a child would see
  --bench [FIGURE]        measure, one line a figure: name, value, unit
  --seed N                the same number gives the same run
  --content FOLDER        scenes and data from here before those of the app
  --help                  this text
)";

struct Arguments {
  AppOptions app;
  std::string scene, shot, pictures, figure, link;
  float at = 1;
  bool bench = false;
};

static int Fail(const std::string& why) {
  std::fprintf(stderr, "lumo: %s (--help tells the options)\n", why.c_str());
  return 2;
}

static void ReadSize(const std::string& text, Arguments& arguments, std::string& problem) {
  if (std::sscanf(text.c_str(), "%dx%d", &arguments.app.width, &arguments.app.height) != 2)
    problem = "--size wants WxH";
}

static bool Read(int count, char** words, Arguments& arguments, std::string& problem) {
  std::map<std::string, std::function<void(const std::string&)>> options{
      {"--scene", [&](auto& value) { arguments.scene = value; }},
      {"--shot", [&](auto& value) { arguments.shot = value; }},
      {"--at", [&](auto& value) { arguments.at = std::strtof(value.c_str(), nullptr); }},
      {"--size", [&](auto& value) { ReadSize(value, arguments, problem); }},
      {"--play-pictures", [&](auto& value) { arguments.pictures = value; }},
      {"--seed", [&](auto& value) { arguments.app.seed = std::strtoull(value.c_str(), nullptr, 10); }},
      {"--content", [&](auto& value) { arguments.app.contentFolder = value; }},
  };
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    bool isLast = i + 1 == count;
    if (word == "--headless") {
      arguments.app.headless = true;
    } else if (word == "--bench") {
      arguments.bench = true;
      if (!isLast && words[i + 1][0] != '-') arguments.figure = words[++i];
    } else if (auto option = options.find(word); option != options.end()) {
      if (isLast) problem = word + " wants a value";
      if (!isLast) option->second(words[++i]);
    } else if (word.starts_with("-")) {
      problem = "there is no option " + word;
    } else {
      arguments.link = word;
    }
  }
  return problem.empty();
}

static std::string FirstScene() {
  return Data::Parse(Assets::ReadFile("settings.json"), "settings.json")["firstScene"].AsText();
}

// A single scene finds the services there that the app's first scene brings otherwise.
static bool Open(Player& player, const std::string& scene) {
  if (scene.empty() || scene == FirstScene()) return player.LoadScene(FirstScene());
  return player.LoadScene("Stage") && player.LoadScene(scene);
}

static int Shoot(Arguments& arguments) {
  arguments.app.headless = arguments.app.stepped = true;
  Player player(arguments.app);
  if (!Open(player, arguments.scene)) return 1;
  player.Wait(arguments.at);
  return player.Running().SavePicture(arguments.shot) ? 0 : 1;
}

static int PlayForPictures(Arguments& arguments) {
  arguments.app.headless = arguments.app.stepped = true;
  std::filesystem::create_directories(arguments.pictures);
  Player player(arguments.app);
  return PictureSomeGames(player, arguments.pictures) ? 0 : 1;
}

static int Play(const Arguments& arguments) try {
  App app(arguments.app);
  if (!arguments.scene.empty()) Scenes::Load("Stage");
  Scenes::Load(arguments.scene.empty() ? FirstScene() : arguments.scene);
  app.Run();
  return 0;
} catch (const std::exception& problem) {
  return Fail(problem.what());
}

int main(int count, char** words) {
  for (int i = 1; i < count; ++i)
    if (std::string(words[i]) == "--help") return std::fputs(kHelp, stdout) < 0;
  Arguments arguments;
  std::string problem;
  if (!Read(count, words, arguments, problem)) return Fail(problem);
  if (arguments.bench) return RunBench(arguments.figure);
  if (!arguments.shot.empty()) return Shoot(arguments);
  if (!arguments.pictures.empty()) return PlayForPictures(arguments);
  if (!arguments.link.empty()) DeviceServices::ReceiveLink(arguments.link);
  return Play(arguments);
}
