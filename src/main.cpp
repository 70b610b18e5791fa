#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "app/editions/build_version.h"
#include "app/startup/auto_module_starter.h"
#include "app/startup/join_desktop.h"
#include "bench/bench.h"
#include "bench/visit.h"
#include "engine/core/console.h"
#include "engine/core/strings.h"
#include "engine/device/notifications.h"
#include "engine/device/program.h"
#include "engine/device/single_copy.h"
#include "engine/engine.h"
#include "engine/player/player.h"
#include "engine/storage/disk.h"
#include "engine/window/window.h"

using namespace lumo;

static const char* const kHelp = R"(lumo - learning games for small children

  lumo [LINK]             play; a link opens the app as a tap on it would
  --edition NAME          toddler, which has every module, or minigames
  --remind                show the reminder that is due, and open the app if somebody opens it
  --opened DATA           open the app as the reminder with this data does
  --debug-tools           with the developer's panel (not in a release)
  --scene NAME            open this scene instead of the app's first one
  --headless              no window
  --size WxH              of the window (as large as the screen) or picture (1280x720)
  --shot FILE --at S      write a picture of what is seen after S seconds, and end
  --play-pictures FOLDER  let somebody play some games without a window, with pictures of what a child would see
  --bench [FIGURE]        measure, one line a figure: name, value, unit
  --seed N                the same number gives the same run
  --content FOLDER        scenes and data from here before those of the app
  --verbose               tell what the app does, not only what goes wrong
  --help                  this text
)";

static const std::string kUsualEdition = "toddler", kSmallEdition = "minigames";

struct Arguments {
  AppOptions app;
  std::string scene, shot, pictures, figure, edition = kUsualEdition;
  Opening opening;
  float at = 1;
  bool hasSize = false, bench = false, verbose = false, debugTools = false, reminds = false;
};

static constexpr int kFailed = 1, kWrongCall = 2;  // exit codes

static int Fail(const std::string& why, int exitCode = kFailed) {
  std::fprintf(stderr, "lumo: %s%s\n", why.c_str(), exitCode == kWrongCall ? " (--help tells the options)" : "");
  return exitCode;
}

template <class T>
static bool ReadNumber(std::string_view text, T& number, T least, T most) {
  std::optional<T> read = ParseNumber<T>(text);
  if (read) number = *read;
  return read && number >= least && number <= most;
}

static bool ReadSize(std::string_view text, AppOptions& app) {
  size_t x = text.find('x');
  return x != text.npos && ReadNumber(text.substr(0, x), app.width, 64, 8192) &&
         ReadNumber(text.substr(x + 1), app.height, 64, 8192);
}

// Anybody on this machine can read the words of a running program, and a link may carry a sign-in.
static void HideFromOthers(char* link) {
  if (char* secret = std::strchr(link, '?')) std::memset(secret, 0, std::strlen(secret));
}

static bool Read(int count, char** words, Arguments& arguments, std::string& problem) {
  std::map<std::string, std::function<void(const std::string&)>> options{
      {"--scene", [&](auto& value) { arguments.scene = value; }},
      {"--edition",
       [&](auto& value) {
         arguments.edition = value;
         if (value != kUsualEdition && value != kSmallEdition) problem = "--edition wants toddler or minigames";
       }},
      {kOpenedOption, [&](auto& value) { arguments.opening.notification = value; }},
      {"--shot", [&](auto& value) { arguments.shot = value; }},
      {"--at",
       [&](auto& value) {
         if (!ReadNumber(value, arguments.at, 0.0f, 3600.0f)) problem = "--at wants seconds from 0 to 3600";
       }},
      {"--size",
       [&](auto& value) {
         arguments.hasSize = true;
         if (!ReadSize(value, arguments.app)) problem = "--size wants WxH, each from 64 to 8192";
       }},
      {"--play-pictures", [&](auto& value) { arguments.pictures = value; }},
      {"--seed",
       [&](auto& value) {
         if (!ReadNumber<uint64_t>(value, arguments.app.seed, 0, UINT64_MAX)) problem = "--seed wants a whole number";
       }},
      {"--content", [&](auto& value) { arguments.app.contentFolder = value; }},
  };
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    bool isLast = i + 1 == count;
    if (word == "--headless") {
      arguments.app.headless = true;
    } else if (word == "--verbose") {
      arguments.verbose = true;
    } else if (word == "--debug-tools" && Device::IsDevelopmentBuild()) {
      arguments.debugTools = true;
    } else if (word == kRemindOption) {
      arguments.reminds = true;
    } else if (word == "--bench") {
      arguments.bench = true;
      if (!isLast && words[i + 1][0] != '-') arguments.figure = words[++i];
    } else if (auto option = options.find(word); option != options.end()) {
      if (isLast) problem = word + " wants a value";
      if (!isLast) option->second(words[++i]);
    } else if (word.starts_with("-")) {
      problem = "there is no option " + word;
    } else {
      arguments.opening.link = word;
      HideFromOthers(words[i]);
      if (word.starts_with("com.lumo." + kSmallEdition + ":")) arguments.edition = kSmallEdition;
    }
  }
  return problem.empty();
}

static std::string FirstScene() {
  std::string scene = Data::Parse(Assets::ReadFile("settings.json"), "settings.json")["firstScene"].AsText();
  if (scene.empty()) throw DataError("settings.json: \"firstScene\" wants the name of a scene");
  return scene;
}

// A single scene finds the services there that the app's first scene brings otherwise.
static bool Open(Player& player, const std::string& scene) {
  if (scene.empty() || scene == FirstScene()) return player.LoadScene(FirstScene());
  if (!player.LoadScene("Stage") || !player.LoadScene(scene)) return false;
  PlayModuleAlone();
  return true;
}

static int Shoot(Arguments& arguments) {
  arguments.app.headless = arguments.app.stepped = true;
  Player player(arguments.app);
  BuildVersionConfig::DefaultInstance()->Select(arguments.edition);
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

// How the desktop starts this edition again.
static std::vector<std::string> StartOf(const Arguments& arguments) {
  const std::string program = PlainPathTo(PathOfThisProgram(), Files::DataFolder() + "/device");
  std::vector<std::string> words{program, "--edition", arguments.edition};
  if (arguments.app.headless) words.push_back("--headless");
  return words;
}

static int Remind(const Arguments& arguments) {
  StartFiles(arguments.app.dataFolder);
  ShowDueNotification("com.lumo." + arguments.edition, StartOf(arguments));
  return 0;
}

static int Play(Arguments& arguments) {
  if (!ClaimDataFolder(arguments.app.dataFolder, arguments.opening)) {
    Log::Info("the app is running already");
    return 0;
  }
  if (!arguments.opening.link.empty()) DeviceServices::ReceiveLink(arguments.opening.link);
  if (arguments.opening.notification) DeviceServices::ReceiveNotification(*arguments.opening.notification);
  if (!arguments.app.headless && !arguments.hasSize) arguments.app.width = arguments.app.height = 0;
  SetWindowId("com.lumo." + arguments.edition);
  App app(arguments.app);
  BuildVersionConfig::DefaultInstance()->Select(arguments.edition);
  const bool isForPlay = !arguments.app.headless && !arguments.debugTools && arguments.scene.empty();
  if (isForPlay) JoinDesktop(StartOf(arguments));
  const std::string first = FirstScene(), scene = arguments.scene.empty() ? first : arguments.scene;
  if (scene != first) Scenes::Load("Stage");
  SceneOperation load = Scenes::Load(scene);
  load.OnDone([&](bool isLoaded) {
    if (!isLoaded) return App::Quit();  // the log has told why
    if (scene != first) PlayModuleAlone();
  });
  if (arguments.debugTools) Scenes::Load("DebugTools");
  app.Run();
  return load.IsDone() && !load.Succeeded() ? kFailed : 0;
}

int main(int count, char** words) try {
  for (int i = 1; i < count; ++i)
    if (std::string(words[i]) == "--help") return std::fputs(kHelp, stdout) < 0;
  Arguments arguments;
  std::string problem;
  if (!Read(count, words, arguments, problem)) return Fail(problem, kWrongCall);
  SetConsoleVerbose(arguments.verbose);
  if (arguments.verbose) Audio::SetListener([](const std::string& name) { Log::Info("sound: " + name); });
  if (arguments.bench) return RunBench(arguments.figure);
  if (!arguments.shot.empty()) return Shoot(arguments);
  if (!arguments.pictures.empty()) return PlayForPictures(arguments);
  if (arguments.edition != kUsualEdition) arguments.app.dataFolder = DataFolderOfSister(arguments.edition);
  if (arguments.reminds) return Remind(arguments);
  return Play(arguments);
} catch (const std::exception& problem) {
  return Fail(problem.what());
}
