/*
 * Waits in long frames, draws one-finger strokes and makes single moves by looking up the open
 * game's rules at each call. A mini-game that ends with "Win" raises the child's count of ends.
 */
#include "child.h"

#include "game_list.h"
#include "toolkit/minigame/mini_game_controller.h"

namespace lumo {

static void WatchForWin(Child& child) {
  FindFirst<MiniGameBase>(true)->CallBack_OnGameEnd.Add([&child](std::string how) {
    if (how == "Win") child.Done();
  });
}
HOW_TO_PLAY(MiniGameController, {.watch = WatchForWin})

void Child::Idle(float seconds) {
  IdleUntil([] { return false; }, seconds);
}

bool Child::IdleUntil(const std::function<bool()>& condition, float atMostSeconds) {
  for (double left = atMostSeconds; left > 0.001 && !condition(); left -= kLongFrame)
    PassFrame(std::min(left, kLongFrame));
  return condition();
}

void Child::Trace(const std::vector<Vec2>& path, float unitsPerSecond) {
  // An empty path throws here, before a finger is down.
  Vec2 at = path.at(0);
  isTracing_ = true;
  Press(at);
  const float stride = unitsPerSecond * static_cast<float>(kFrame);
  for (Vec2 goal : path) {
    while (Distance(at, goal) > stride) MoveTo(at += (goal - at).Normalized() * stride);
    MoveTo(at = goal);
  }
  Release();
  isTracing_ = false;
}

void Child::MoveHelpfully() {
  int64_t before = Time::Frame();
  RulesFor(game, true).move(*this);
  // A move that took no frame had nothing to do yet; without this pause a loop of moves would
  // stand still in time.
  if (Time::Frame() == before) Idle(0.3f);
}

}  // namespace lumo
