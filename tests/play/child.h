#pragma once

#include "engine/engine.h"
#include "engine/player/player.h"

// Every game of the catalogue is played by the tests, without being listed. A game whose hint hand doesn't lead through
// all of it says in its own test file how it is played:
//
//   HOW_TO_PLAY(MiniGame_Bunny, {.move = FeedTheBunny})   for every game in which a component of this class is found
//   HOW_TO_PLAY_GAME("BunnyAtNight", {.patience = 900})   for one name of `make games`
//
// What is said for the name holds before what is said for a class in the game, that before the module controller's.
// Fields are given in the order in which they stand below.

namespace lumo {

class Child;

// A line of `make games`.
struct ListedGame {
  std::string module, tile, controller;
  std::string hosted;  // one of the games that the tile leads to; empty where the tile is the game
  const std::string& Name() const { return hosted.empty() ? tile : hosted; }
};

struct HowToPlay {
  using Act = std::function<void(Child&)>;

  // These three are needed before the game is there, so they are said for a name or a controller.
  std::function<std::vector<std::string>()> hosted;  // names of the games in a tile's scene, asked while it is loaded
  Act open;                                          // from the tile's first picture to the game `child.game.hosted`
  bool needsDrawing = false;  // it reads or paints pixels; frames are drawn while `child.drawsEveryFrame`

  // One right thing, from whatever state the game is in; it just returns when there is nothing to do yet. It may be
  // broken off at any frame, so it keeps no state and expects nothing. Default: what the hint hand shows.
  Act move;
  // How the end shows: subscribe to it and call `child.Done()`, or tell it when asked. Default: "Win" of a mini-game.
  Act watch;
  std::function<bool(Child&)> isDone;
  // Free play, in place of the three above: does each thing once and expects what it shows.
  Act play;

  std::function<std::vector<Ref<SceneObject>>()> waysOut;  // beside the exit buttons: the wild child keeps off them
  Act leave;           // one step towards the lobby, with `Child::kFreeFinger`. Default: an exit button that shows
  float patience = 0;  // seconds of game time to its end. Default: 600
};

// A Player who knows how games are played.
class Child : public Player {
 public:
  static constexpr int kFreeFinger = 9;  // the others may still hold something
  ListedGame game;
  explicit Child(const AppOptions& options = Quiet()) : Player(options) {}

  void MoveHelpfully();  // one move in whatever game is open, or a moment's wait for it

  void Done() { ++ends_; }
  void Idle(float seconds);  // like Wait, but in long frames, which cost a sixth
  bool IdleUntil(const std::function<bool()>& condition, float atMostSeconds = 30);
  void Trace(const std::vector<Vec2>& path, float unitsPerSecond = 12);  // one stroke through all points
  virtual void Show() {}  // free play: this moment is worth a place on the sheet

 protected:
  int ends_ = 0;
  bool isTracing_ = false;
};

struct PlayRule {
  std::string name;
  const std::type_info* type = nullptr;
  bool (*isThere)() = nullptr;
  HowToPlay how;
};
bool AddPlayRule(PlayRule rule);

}  // namespace lumo

#define LUMO_PLAY_RULE(line, ...) LUMO_PLAY_RULE_AT(line, __VA_ARGS__)
#define LUMO_PLAY_RULE_AT(line, ...) static const bool playRule##line = ::lumo::AddPlayRule({__VA_ARGS__});
#define HOW_TO_PLAY_GAME(name, ...) LUMO_PLAY_RULE(__LINE__, name, nullptr, nullptr, __VA_ARGS__)
#define HOW_TO_PLAY(Class, ...) \
  LUMO_PLAY_RULE(               \
      __LINE__, "", &typeid(Class), [] { return static_cast<bool>(::lumo::FindFirst<Class>(true)); }, __VA_ARGS__)
