#include "app/startup/auto_module_starter.h"
#include "every_game.h"
#include "game_list.h"
#include "longest_frame.h"
#include "soak.h"
#include "toolkit/minigame/text_title_animator.h"
#include "visitor.h"

// Pictures of the helpful child's play, for tools/sheet. A run is the same each time: a first one finds the frames that
// are worth a picture, and a second one draws only these.

namespace lumo {

// What is touched in a game's first moments is a start button rather than an answer.
static constexpr double kOpening = 1, kTitleStands = 0.6, kTitleGone = 3;  // seconds

namespace {

struct Stroke {
  int64_t down, up;  // frames
  bool moves = false;
};

struct Instant {
  double time;
  size_t things;  // that are there
};

struct Rehearsal {
  std::vector<Stroke> strokes;
  std::vector<Instant> instants;  // one a frame, from the start
  std::vector<int64_t> shown;
  int64_t start = 0, title = 0, end = 0;
};

}  // namespace

static Rehearsal Rehearse(const ListedGame& game) {
  Rehearsal seen;
  Visitor child(game, kWide);
  child.Open();
  std::map<int, Vec2> before;
  seen.start = child.Frames();
  child.afterFrame = [&, opened = Time::Real()] {
    const double time = Time::Real() - opened;
    seen.instants.push_back({time, FindAll<Renderer>().size()});
    if (!seen.title && time > kTitleStands && time < kTitleGone && FindFirst<TextTitleAnimator>())
      seen.title = child.Frames();
    if (time < kOpening) return;
    auto& fingers = child.FingersDown();
    if (!fingers.empty() && before.empty()) seen.strokes.push_back({.down = child.Frames()});
    if (!fingers.empty()) seen.strokes.back().up = child.Frames();
    if (!fingers.empty() && !before.empty() && fingers != before) seen.strokes.back().moves = true;
    before = fingers;
  };
  child.onShow = [&] { seen.shown.push_back(child.Frames()); };
  try {
    child.PlayToTheEnd();
  } catch (const std::runtime_error&) {  // the second run tells it, with a picture
  }
  seen.end = child.Frames();
  return seen;
}

// The title, moves under way, their answers, a later question and the end.
static std::set<int64_t> ChooseFrames(const Rehearsal& seen) {
  constexpr size_t wanted = 8;
  std::set<int64_t> frames{seen.end};
  auto add = [&](int64_t frame) {
    if (frames.size() < wanted && frame > seen.start && frame <= seen.end) frames.insert(frame);
  };
  auto at = [](auto& list, double share) {
    return list[static_cast<size_t>(share * static_cast<double>(list.size()))];
  };
  auto underWay = [](const Stroke& stroke) { return stroke.down + (stroke.up - stroke.down) * 3 / 5; };
  if (seen.title) add(seen.title);
  const auto& strokes = seen.strokes;
  if (!strokes.empty()) {
    auto drag = std::ranges::find_if(strokes, &Stroke::moves);
    add(underWay(drag == strokes.end() ? strokes[0] : *drag));
    for (double share : {0.0, 0.99, 0.5})
      if (!seen.shown.empty()) add(at(seen.shown, share));
    add(at(strokes, 0.2).up + 5);
    add(at(strokes, 0.45).down - 1);
    add(underWay(at(strokes, 0.65)));
    add(at(strokes, 0.9).up + 8);
  }
  int64_t first = strokes.empty() ? seen.start : strokes[0].down;
  for (int sixth : {3, 1, 5, 2, 4}) add(first + (seen.end - first) * sixth / 6);
  return frames;
}

// Ten pictures a moment apart, where most comes and goes.
static std::vector<int64_t> ChooseStrip(const Rehearsal& seen, int64_t from, int64_t to) {
  constexpr size_t wanted = 10;
  constexpr double apart = 0.15;
  auto at = [&](int64_t frame) -> const Instant& { return seen.instants[static_cast<size_t>(frame - seen.start) - 1]; };
  std::vector<int64_t> strip;
  for (size_t most = 0; from <= to; ++from) {
    std::vector<int64_t> frames;
    size_t changes = 0;
    for (int64_t frame = from; frame <= seen.end && frames.size() < wanted; ++frame) {
      if (at(frame).time >= at(from).time + apart * static_cast<double>(frames.size())) frames.push_back(frame);
      const size_t before = at(std::max(frame - 1, from)).things, now = at(frame).things;
      changes += std::max(before, now) - std::min(before, now);
    }
    if (!strip.empty() && (changes <= most || frames.size() < wanted)) continue;
    most = changes;
    strip = frames;
  }
  return strip;
}

// The first answer, the longest pause, which is that between two rounds, and the way to the party.
static std::vector<std::vector<int64_t>> ChooseStrips(const Rehearsal& seen) {
  const auto& strokes = seen.strokes;
  if (strokes.size() < 2) return {};
  auto pause = [](const Stroke& stroke) { return (&stroke)[1].down - stroke.up; };
  const Stroke& longest = *std::ranges::max_element(strokes.begin(), strokes.end() - 1, {}, pause);
  return {ChooseStrip(seen, strokes[0].up, strokes[1].down), ChooseStrip(seen, longest.up, (&longest)[1].down),
          ChooseStrip(seen, strokes.back().up, seen.end)};
}

// One line for each picture: file, seconds, and the fingers in pixels from the top left.
static void TakePicture(Visitor& child, const std::string& file, double seconds) {
  if (!child.SavePicture(file)) throw std::runtime_error(file + " can't be written");
  std::printf("picture\t%s\t%.1f", file.c_str(), seconds);
  const float bar = static_cast<float>(App::Options().width - Screen::Width()) / 2;  // beside an upright game
  for (auto& [finger, at] : child.FingersDown()) std::printf("\t%.0f,%.0f", bar + at.x, Screen::Size().y - at.y);
  std::printf("\n");
}

static void PicturePlay(const ListedGame& game, const std::string& folder) {
  const Rehearsal seen = Rehearse(game);
  std::multimap<int64_t, std::string> wanted;  // files by their frames
  for (int64_t frame : ChooseFrames(seen)) wanted.insert({frame, std::to_string(wanted.size() + 1)});
  for (char strip = 'a'; auto& frames : ChooseStrips(seen)) {
    for (char number = '0'; int64_t frame : frames) wanted.insert({frame, {strip, number++}});
    ++strip;
  }
  Visitor child(game, kWide, true);
  child.Open();
  const int64_t later = child.Frames() - seen.start;  // a game that is drawn waits for its pictures
  auto take = [&, start = Time::Real()] {
    TakePicture(child, folder + "/" + wanted.begin()->second + ".png", Time::Real() - start);
    wanted.erase(wanted.begin());
  };
  child.afterFrame = [&] {
    while (!wanted.empty() && wanted.begin()->first <= child.Frames() - later) take();
  };
  child.PlayToTheEnd();
  if (!wanted.empty()) take();  // it may end a little earlier
}

// A picture every `step` seconds, from `from` to `to` after the game was opened.
static void Film(const ListedGame& game, const std::string& folder, Resolution screen, double from, double to,
                 double step) {
  struct Enough {};
  Visitor child(game, screen, true);
  child.Open();
  int taken = 0;
  child.afterFrame = [&, start = Time::Real()] {
    const double now = Time::Real() - start;
    if (now > to) throw Enough();
    if (now < from + taken * step) return;
    char name[32];
    std::snprintf(name, sizeof name, "/f%04d.png", ++taken);
    TakePicture(child, folder + name, now);
  };
  try {
    child.PlayToTheEnd();
  } catch (const Enough&) {
  }
}

// The first question: the child is about to answer it, but lets everything arrive.
static void PictureStart(Visitor& child, const std::string& file) {
  struct Asked {};
  child.Open();
  double start = Time::Real();
  child.beforePress = [&] {
    if (Time::Real() >= start + kOpening && child.FingersDown().empty()) throw Asked();
  };
  try {
    child.PlayToTheEnd();
  } catch (const Asked&) {
    child.Idle(1);
  } catch (const std::runtime_error&) {
    TakePicture(child, file, Time::Real() - start);
    throw;
  }
  child.beforePress = nullptr;
  TakePicture(child, file, Time::Real() - start);
}

static void PictureStartAndEnd(const ListedGame& game, Resolution screen, const std::string& file) {
  Visitor child(game, screen, true);
  const double start = Time::Real();
  PictureStart(child, file + ".png");
  if (!child.IsDone()) child.PlayToTheEnd();
  TakePicture(child, file + "_end.png", Time::Real() - start);
}

static void PictureScene(const std::string& scene, float seconds, const std::string& size, const std::string& file) {
  AppOptions options = Player::Quiet();
  options.draws = true;
  if (std::sscanf(size.c_str(), "%dx%d", &options.width, &options.height) != 2 || options.width < 1 ||
      options.height < 1)
    throw std::runtime_error("SIZE wants WxH");
  Player player(options);
  player.drawsEveryFrame = false;
  if (scene != "Main") player.LoadScene("Stage");
  if (!player.LoadScene(scene)) throw std::runtime_error("the scene " + scene + " can't be loaded");
  PlayModuleAlone();
  player.Wait(seconds);
  if (!player.SavePicture(file)) throw std::runtime_error(file + " can't be written");
}

static void PrintGames() {
  for (auto& game : ListGames())
    std::printf("%s\t%s\t%s\t%s\n", game.module.c_str(), game.Name().c_str(), game.controller.c_str(),
                PathOf(game).c_str());
}

int RunMakersCommand(const std::vector<std::string>& words) try {
  const std::string& command = words.at(0);
  if (command == "games") {
    PrintGames();
  } else if (command == "soak") {
    Soak(std::stoull(words.at(1)), std::stoull(words.at(2)));
  } else if (command == "shot") {
    PictureScene(words.at(1), std::stof(words.at(2)), words.at(3), words.at(4));
  } else if (command == "play") {
    PicturePlay(FindGame(words.at(1)), words.at(2));
  } else if (command == "film") {
    const std::string& screen = words.at(3);
    Film(FindGame(words.at(1)), words.at(2),
         screen == "wide"    ? kWide
         : screen == "phone" ? kPhone
                             : kTablet,
         std::stod(words.at(4)), std::stod(words.at(5)), std::stod(words.at(6)));
  } else if (command == "longest") {
    TellLongestFrame(FindGame(words.at(1)));
  } else if (command == "wide" || command == "tablet" || command == "phone") {
    const Resolution screen = command == "wide" ? kWide : command == "phone" ? kPhone : kTablet;
    PictureStartAndEnd(FindGame(words.at(1)), screen, words.at(2) + "/" + command);
  } else {
    throw std::runtime_error("there is no command " + command);
  }
  return 0;
} catch (const std::exception& problem) {
  std::fprintf(stderr, "%s\n", problem.what());
  return 1;
}

}  // namespace lumo
