#include "longest_frame.h"

#include <chrono>

#include "engine/player/looking.h"
#include "visitor.h"

namespace lumo {

namespace {

// Plays in front of a screen, and minds how long the frames take. Only every third is drawn, or all games would take
// hours: what is seen for the first time, which takes longest, is so two frames later at the most.
class Watcher : public Visitor {
 public:
  explicit Watcher(const ListedGame& game) : Visitor(game, kWide, true) {}

  void PassFrame(double seconds) override {
    constexpr int drawn = 3;
    drawsEveryFrame = ++_frames % drawn == 0;
    const double start = Now();
    Visitor::PassFrame(seconds);
    longest = std::max(longest, Now() - start);
  }

  double longest = 0;

 private:
  int _frames = 0;
  static double Now() {
    const std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
    return now.count() - SecondsOfWorkers();
  }
};

}  // namespace

void TellLongestFrame(const ListedGame& game) {
  Watcher child(game);
  child.Open();
  child.longest = 0;
  child.PlayToTheEnd();
  std::printf("%s_longest_frame_ms %.4g milliseconds\n", game.Name().c_str(), child.longest * 1000);
}

}  // namespace lumo
