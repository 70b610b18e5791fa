/*
 * Measures speed, memory, loading time and size on disk, and prints each result as a line of name,
 * value and unit. Measure picks what to run from one word: nothing for everything, "games" for all
 * games, or a single figure or game. The two large runs start this same program again for each
 * item and read its output through a pipe, which keeps one item's peak memory out of the next.
 * PrintWorst then searches the collected lines, so their three-word form matters to it as well as
 * to the reader.
 */
#include "bench/bench.h"

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "bench/film.h"
#include "bench/invitation.h"
#include "bench/painting.h"
#include "bench/pictures_shown.h"
#include "bench/puppets.h"
#include "bench/visit.h"
#include "bench/window_memory.h"
#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/hosts.h"
#include "engine/player/looking.h"

extern char** environ;

namespace lumo {

namespace {

// A steady clock, so a change of the system's time can't spoil a measurement.
double Seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

void Print(const char* name, double value, const char* unit) { std::printf("%s %.4g %s\n", name, value, unit); }

double PeakMemory() {  // megabytes
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  // Linux gives kilobytes. It is the peak of the whole process and doesn't fall when memory is
  // freed.
  return static_cast<double>(usage.ru_maxrss) / 1024;
}

// What a thing in a typical game does: it moves, it breathes, it is asked whether a finger is on it.
class Wanderer : public Component {
 public:
  Vec2 velocity;
  void OnUpdate() override {
    Vec2 at = transform->Position();
    if (std::abs(at.x) > 10) velocity.x = -velocity.x;
    if (std::abs(at.y) > 7) velocity.y = -velocity.y;
    transform->SetPosition(at + velocity * Time::Delta());
  }
};

void FillWithMovers(int count) {
  // The tag marks it as the main camera.
  SceneObject::Create("Camera")->Add<Camera>()->object->tag = "MainCamera";
  for (int i = 0; i < count; ++i) {
    Ref<Wanderer> mover = SceneObject::Create("Mover")->Add<Wanderer>();
    mover->velocity = Random::InsideUnitCircle() * 4;
    mover->SetPosition(Random::InsideUnitCircle() * 6);
    mover->object->Add<SpriteRenderer>()->sprite = Assets::Find<Sprite>(i % 2 ? "bear" : "apple");
    mover->object->Add<CircleCollider>();
    Tween::Scale(mover, 1.2f, Random::Range(0.5f, 2.0f)).SetLoops(-1, LoopType::Yoyo);
  }
}

void MeasureLogic(const char* name, int count) {
  Player player;
  FillWithMovers(count);
  // The first frames are left out of the timing.
  player.Step(10);
  double start = Seconds(), passed = 0;
  int frames = 0;
  // The clock is read once per ten frames, to keep its cost and that of the query small.
  for (; (passed = Seconds() - start) < 1; frames += 10) {
    player.Step(10);
    Query::At(Random::InsideUnitCircle() * 6);
  }
  // Frames at 60 a second against the time they took: 3000 frames in 1 second are 50 times real
  // time.
  Print(name, frames / 60.0 / passed, "times_real_time");
}

AppOptions Drawn() { return WithDrawing(1280, 720); }

void MeasureDrawing() {
  Player player(Drawn());
  FillWithMovers(200);
  player.Step(30);
  double start = Seconds(), passed = 0;
  int frames = 0;
  for (; (passed = Seconds() - start) < 3; ++frames) player.Step();
  Print("draw_fps", frames / passed, "frames_a_second");
  Print("draw_calls", DrawCallsOfLastFrame(), "calls");
  Print("memory_mb", PeakMemory(), "megabytes");
}

void MeasureFrames(Player& player, const std::string& name, int mostFrames = 100000) {
  player.drawsEveryFrame = true;
  player.Step(3);  // pictures are read when they are first drawn
  double start = Seconds(), passed = 0;
  int frames = 0;
  // The time is read before the count is tested, so it fits the frames whichever limit ends the
  // loop.
  for (; (passed = Seconds() - start) < 1 && frames < mostFrames; ++frames) player.Step();
  Print((name + "_fps").c_str(), frames / passed, "frames_a_second");
  Print((name + "_calls").c_str(), DrawCallsOfLastFrame(), "calls");
  Print((name + "_mb").c_str(), PeakMemory(), "megabytes");
}

void MeasureSeaLobby() {
  Player player(Drawn());
  DeclineTheInvitation();
  // If the lobby doesn't come, nothing is printed.
  if (!player.LoadScene("Main") || !player.WaitUntil([] { return Scenes::IsLoaded("SeaLobby"); }, 60)) return;
  player.Wait(4);
  MeasureFrames(player, "SeaLobby");
}

void MeasureGridLobby() {
  Player player(Drawn());
  if (!OpenGridLobby(player)) return;
  player.Wait(4);
  MeasureFrames(player, "GridLobby");
}

// The work between the tap and the first picture, then the game with its first question on the screen.
bool MeasureFromTheTap(Player& player, const std::string& name, const std::function<bool()>& tap) {
  // No drawing while the tap is handled, so the time holds the loading and then exactly one drawn
  // frame.
  player.drawsEveryFrame = false;
  double start = Seconds();
  if (!tap()) return false;
  player.drawsEveryFrame = true;
  player.Step();
  Print((name + "_load_s").c_str(), Seconds() - start, "seconds");
  player.drawsEveryFrame = false;
  player.Wait(6);
  MeasureFrames(player, name);
  return true;
}

// "Tile", or "Tile/Game" for one that the tile's lobby hosts.
bool MeasureGame(const std::string& path) {
  const size_t slash = path.find('/');
  Player player(Drawn());
  std::vector<CatalogueEntry> games = GamesOfCatalogue();
  // Without a slash, substr takes the whole path as the name.
  auto game = std::ranges::find(games, path.substr(0, slash), &CatalogueEntry::Name);
  if (game == games.end() || !OpenGridLobby(player)) return false;
  auto open = [&] { return OpenFromLobby(player, *game); };
  if (slash == std::string::npos) return MeasureFromTheTap(player, path, open);
  // For a hosted game its lobby is opened first, outside the timing; the clock starts with the
  // walk to the game.
  if (!gameHost.walkTo || !open()) return false;
  const std::string hosted = path.substr(slash + 1);
  return MeasureFromTheTap(player, hosted, [&] { return gameHost.walkTo(player, hosted); });
}

std::vector<std::string> PathsOfGames() {
  Player player;
  player.LoadScene("Stage");
  std::vector<std::string> paths;
  for (auto& game : GamesOfCatalogue()) {
    paths.push_back(game.Name());
    const std::string& scene = game.tile->ModuleGameData()->SceneName();
    // Only scenes whose name ends in "Lobby" are loaded and asked for hosted games; any other tile
    // gives just its own path.
    if (!gameHost.games || !scene.ends_with("Lobby") || !player.LoadScene(scene)) continue;
    for (auto& hosted : gameHost.games()) paths.push_back(game.Name() + "/" + hosted);
    // Cleared away before the next lobby is loaded, with two frames for the unloading to take
    // effect.
    Scenes::Unload(scene);
    player.Step(2);
  }
  return paths;
}

void MeasureColouring() {
  // All the figures below come from this one run.
  const PaintingSpeed speed = MeasurePainting();
  Print("painting_fps", speed.atFirst, "frames_a_second");
  Print("painting_after_1000_strokes_fps", speed.afterThousandStrokes, "frames_a_second");
  Print("painting_draft_longest_frame_ms", speed.longestFrameOfDraft, "milliseconds");
  Print("painting_mb", PeakMemory(), "megabytes");
}

// The jungle has the most layers.
void MeasureRide() {
  // Two seconds at 60 frames a second, a limit that keeps the measurement from running on past the
  // boost.
  constexpr int kFramesOfBoost = 120;
  Player player(Drawn());
  player.drawsEveryFrame = false;
  std::vector<CatalogueEntry> games = GamesOfCatalogue();
  auto game = std::ranges::find(games, "BalloonJungle", &CatalogueEntry::Name);
  // Throws instead of returning quietly, so that a ride that never started isn't mistaken for one
  // measured.
  if (game == games.end() || !OpenGridLobby(player) || !OpenFromLobby(player, *game) || !startRainAndBoost(player))
    throw std::runtime_error("ride: the balloon ride doesn't get going");
  MeasureFrames(player, "ride", kFramesOfBoost);
}

// What it prints is passed on, and added to `printed`.
bool MeasureInOwnProcess(const std::string& figure, std::string& printed) {
  int ends[2];
  if (pipe(ends) != 0) return false;
  posix_spawn_file_actions_t redirect;
  posix_spawn_file_actions_init(&redirect);
  // The child's standard output becomes the writing end, so its ordinary prints arrive here.
  posix_spawn_file_actions_adddup2(&redirect, ends[1], STDOUT_FILENO);
  const char* words[] = {"lumo", "--bench", figure.c_str(), nullptr};
  pid_t child = 0;
  // The link leads to the running program itself, wherever it was started from.
  bool runs = posix_spawn(&child, "/proc/self/exe", &redirect, nullptr, const_cast<char**>(words), environ) == 0;
  posix_spawn_file_actions_destroy(&redirect);
  // Our own writing end must be closed, or read would wait for ever instead of seeing the end once
  // the child is done. This also ends the loop when the child couldn't be started.
  close(ends[1]);
  char part[1024];
  for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) {
    printed.append(part, static_cast<size_t>(size));
    std::fwrite(part, 1, static_cast<size_t>(size), stdout);
  }
  std::fflush(stdout);
  close(ends[0]);
  int status = 0;
  // A status of 0 means a normal exit with code 0; a crash or an error code makes this false.
  return runs && waitpid(child, &status, 0) == child && status == 0;
}

void PrintWorst(const std::string& printed, const std::string& ending, bool isMoreWorse) {
  std::istringstream lines(printed);
  std::string name, unit, worstGame, worstUnit;
  double worst = 0;
  for (double value; lines >> name >> value >> unit;) {
    // Skips other figures and values that are no worse. For frames a second, 58 then 41 then 60
    // leaves 41; for memory the comparison is turned round.
    if (!name.ends_with(ending) || (!worstGame.empty() && (value > worst) != isMoreWorse)) continue;
    worst = value;
    worstUnit = unit;
    worstGame = name.substr(0, name.size() - ending.size());
  }
  if (!worstGame.empty()) Print(("worst" + ending).c_str(), worst, (worstUnit + " " + worstGame).c_str());
}

bool MeasureGames() {
  bool ok = true;
  std::string printed;
  // The measurement stands before `&& ok`, so one failure doesn't keep the later games from
  // running.
  for (auto& path : PathsOfGames()) ok = MeasureInOwnProcess(path, printed) && ok;
  PrintWorst(printed, "_fps", false);
  PrintWorst(printed, "_mb", true);
  PrintWorst(printed, "_load_s", true);
  return ok;
}

// From the start to the first lobby, without the splash: only what the app needs to get ready, and what its frames
// take beyond their time.
void MeasureFirstLobby() {
  auto now = [] { return Seconds() - SecondsOfWorkers(); };  // which work beside the frames when nobody steps them
  double start = now();
  Player player(Drawn());
  player.LoadScene("Main");
  double ready = now() - start;
  // Gives the lobby at most 3600 frames, a minute of play.
  for (int frame = 0; frame < 60 * 60 && !Scenes::IsLoaded("SeaLobby"); ++frame) {
    double began = now();
    player.Step();
    // A frame of 30 milliseconds adds the 13.3 beyond its share; one of 10 adds nothing.
    ready += std::max(0.0, now() - began - 1.0 / 60);
  }
  Print("first_lobby_s", ready, "seconds");
}

double MegabytesIn(const std::string& folder) {
  double bytes = 0;
  std::error_code none;
  // With the error code, a folder that can't be opened counts as empty instead of throwing.
  for (auto& file : std::filesystem::recursive_directory_iterator(folder, none))
    if (file.is_regular_file()) bytes += static_cast<double>(file.file_size());
  return bytes / 1e6;
}

void MeasureDisk() {
  double app = static_cast<double>(std::filesystem::file_size("/proc/self/exe")) / 1e6;
  // The folders are relative, so the bench has to be started from the directory that holds them.
  Print("disk_mb", app + MegabytesIn("content") + MegabytesIn("build/content"), "megabytes");
}

void MeasureStart() {
  double start = Seconds();
  // The clock is already running, so setting up the player and its drawing is part of the figure.
  Player player(Drawn());
  FillWithMovers(50);
  player.Step(2);
  Print("start_s", Seconds() - start, "seconds");
}

// A failure here is reported and swallowed, so it doesn't make the whole bench fail.
void MeasurePicturesShown() try {
  const PicturesShown shown = CountPicturesShown();
  Print("SeaLobby_repeated", shown.repeated, "pictures_a_minute");
  Print("SeaLobby_lost", shown.lost, "pictures_a_minute");
} catch (const std::exception& problem) {
  std::fprintf(stderr, "shown: not measured, for %s\n", problem.what());
}

struct Figure {
  const char* name;
  std::function<void()> measure;
};
// Run in this order by MeasureAll, which passes each name to a child process, where Measure looks
// it up here again.
const Figure kFigures[] = {
    {"logic_50", [] { MeasureLogic("logic_50", 50); }},
    {"logic_500", [] { MeasureLogic("logic_500", 500); }},
    {"logic_5000", [] { MeasureLogic("logic_5000", 5000); }},
    {"start", MeasureStart},
    {"draw", MeasureDrawing},
    {"first_lobby", MeasureFirstLobby},
    {"window", [] { Print("window_mb", MeasureWindowMemory(), "megabytes"); }},
    {"shown", MeasurePicturesShown},
    {"disk", MeasureDisk},
    {"painting", MeasureColouring},
    {"ride", MeasureRide},
    {"film", MeasureFilm},
    {"puppets", MeasurePuppets},
    {"SeaLobby", MeasureSeaLobby},
    {"GridLobby", MeasureGridLobby},
};

bool MeasureAll() {
  bool ok = true;
  std::string printed;
  for (auto& figure : kFigures) ok = MeasureInOwnProcess(figure.name, printed) && ok;
  // The games come first in the expression, so they are measured even after a figure has failed.
  return MeasureGames() && ok;
}

bool Measure(const std::string& wanted) {
  if (wanted.empty()) return MeasureAll();
  if (wanted == "games") return MeasureGames();
  // Figures are tried before games, so a game with the same name as one couldn't be reached.
  for (auto& figure : kFigures)
    if (wanted == figure.name) return figure.measure(), true;
  if (MeasureGame(wanted)) return true;
  std::fprintf(stderr, "%s is neither a figure nor a game that opens\n", wanted.c_str());
  return false;
}

}  // namespace

// This is the exit code that MeasureInOwnProcess checks when the bench runs itself.
int RunBench(const std::string& wanted) { return Measure(wanted) ? 0 : 1; }

}  // namespace lumo
