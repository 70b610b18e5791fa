/*
 * Opens a colouring page with the roller and takes three figures in one run: the longest frame
 * around a draft, then the speed of scribbling before and after a thousand strokes. The draft has
 * to come first, because the first one after a start is wanted. Drawing of every frame is on only
 * around the measured stretches.
 */
#include "bench/painting.h"

#include <chrono>

#include "bench/visit.h"
#include "engine/engine.h"
#include "engine/player/looking.h"

namespace lumo {

static void OpenPageWithRoller(Player& player) {
  const std::vector<CatalogueEntry> games = GamesOfCatalogue();
  const auto game = std::ranges::find(games, "ColouringFarm", &CatalogueEntry::Name);
  if (game == games.end() || !OpenGridLobby(player) || !OpenFromLobby(player, *game))
    throw std::runtime_error("painting: the colouring game doesn't open");
  for (const char* button : {"Card 1", "Roller"}) {
    player.Wait(1);
    player.Tap(FindObject(button));
  }
}

// Strokes of a second in the sky, the page's largest region, across it twice a second.
static double FramesASecondOfScribbling(Player& player) {
  constexpr int kStrokes = 4, kFrames = 60;
  player.drawsEveryFrame = true;
  player.Step(3);
  const int64_t firstFrame = Time::Frame();
  const auto start = std::chrono::steady_clock::now();
  for (int stroke = 0; stroke < kStrokes; ++stroke) {
    player.Press({0, 6});
    for (int frame = 0; frame < kFrames; ++frame) {
      const float phase = 2 * kPi * static_cast<float>(frame) / kFrames;
      // Frame 0 gives x 0 and y 6, the place of the press, so the stroke doesn't begin with a
      // jump. Frame 15 gives x 8 and frame 45 x -8.
      player.MoveTo({8 * std::sin(phase), 4 + 2 * std::cos(3 * phase)});
    }
    player.Release();
  }
  player.drawsEveryFrame = false;
  const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
  return static_cast<double>(Time::Frame() - firstFrame) / passed.count();
}

// While the first draft after a start is taken, which costs most, two seconds after the last stroke. A stepped run does
// the workers' work in between, which doesn't count.
static double LongestFrameOfDraft(Player& player) {
  constexpr float kNearlyDue = 1.8f;
  player.Wait(1);  // for the page
  player.Tap(Vec2{0, 6});
  // The tap is the last stroke, so the draft falls due shortly after this wait, within the 80
  // frames measured below.
  player.Wait(kNearlyDue);
  player.drawsEveryFrame = true;
  player.Step(2);
  std::vector<double> frames(80);
  for (double& milliseconds : frames) {
    const double byWorkers = SecondsOfWorkers();
    const auto start = std::chrono::steady_clock::now();
    player.Step();
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    // A step of 20 milliseconds in which workers took 12 counts as 8.
    milliseconds = 1000 * (passed.count() - (SecondsOfWorkers() - byWorkers));
  }
  player.drawsEveryFrame = false;
  return std::ranges::max(frames);
}

PaintingSpeed MeasurePainting() {
  Player player(WithDrawing(1280, 720));
  player.drawsEveryFrame = false;
  OpenPageWithRoller(player);
  PaintingSpeed speed{.longestFrameOfDraft = LongestFrameOfDraft(player)};
  speed.atFirst = FramesASecondOfScribbling(player);
  for (int stroke = 0; stroke < 1000; ++stroke) {
    // Starts lie in an ellipse, x from -10 to 10 and y from -4.2 to 6.8; each stroke is at most
    // one unit long.
    const Vec2 from = Vec2{0, 1.3f} + Random::InsideUnitCircle() * Vec2{10, 5.5f};
    player.Press(from);
    player.MoveTo(from + Random::InsideUnitCircle());
    player.Release();
  }
  speed.afterThousandStrokes = FramesASecondOfScribbling(player);
  return speed;
}

}  // namespace lumo
