/*
 * Plays a small dressing-up scene from start to end, once to check what happens and once per
 * screen size to take a picture. When the hat is let go it raises an event, and the game's
 * component judges the drop, then moves the hat and celebrates if it fits. The greeting runs
 * beside this as a routine that ends in a hop, and the tests follow progress through the hop count
 * and the dressed flag.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/player/player.h"

// One scene made of most of what the engine offers, played as a child would and drawn on three screens.

namespace lumo {

class PlaygroundHat : public Component, public DragHandler, public EndDragHandler {
  FIELDS(Component)
 public:
  Event<> onDropped;
  void OnDrag(PointerEvent& event) override { SetPosition(Vec2(event.worldPosition)); }
  void OnEndDrag(PointerEvent&) override { onDropped.Raise(); }
};
REGISTER_TYPE(PlaygroundHat)

class Playground : public Component {
  FIELDS(Component, greeting, bear, hat, confetti)
  METHODS(Component, Hop)
 public:
  Ref<Label> greeting;
  Ref<SpriteRenderer> bear;
  Ref<PlaygroundHat> hat;
  Ref<ParticleSystem> confetti;
  int hops = 0;
  bool isDressed = false;

  void OnFirstFrame() override {
    hat->onDropped.Add(this, &Playground::Judge);
    StartRoutine(Greet());
  }
  // Jumps on the spot, as the target is the bear's own position. The count goes up when the jump
  // ends, so a test that waits for it has seen the whole hop.
  void Hop() {
    Sequence hop;
    hop.Append(Tween::Jump(bear, bear->Position(), {.power = 2, .duration = 0.5f}));
    hop.OnComplete(this, [this] { ++hops; });
  }

 private:
  Routine Greet() {
    co_await Seconds(0.3f);
    greeting->SetActive(true);
    // Starts from nothing, so that the tween to 1 has something to grow through.
    greeting->transform->SetLocalScale(0);
    Tween::Scale(greeting, 1, 0.4f).SetEase(Ease::OutBack);
    Ref<Voice> voice = Audio::Play("fx_tx_hello");
    // The voice may be gone by the time it is asked, so an empty reference counts as finished too.
    co_await Until([voice] { return !voice || !voice->IsPlaying(); });
    Hop();
  }
  // The flag is set at the drop, before the hat has slid into place. A drop 2 above the bear is
  // 0.3 from the head at 2.3 and counts; one 1.5 or more away sends the hat home.
  void Judge() {
    Vec2 head = Vec2(bear->Position()) + Vec2{0, 2.3f};
    isDressed = Distance(Vec2(hat->Position()), head) < 1.5f;
    Tween::Move(hat, isDressed ? head : Vec2{-6, -4}, 0.2f);
    if (!isDressed) return;
    confetti->Play();
    Audio::Play("fx_tx_well_done");
  }
};
REGISTER_TYPE(Playground)

TEST(Playground, IsPlayed) {
  Player player;
  ASSERT_TRUE(player.LoadScene("Playground"));
  Ref<Playground> game = FindFirst<Playground>();
  // Read before the first hop, while the bear is standing at rest.
  Vec2 nose(game->bear->Position());
  EXPECT_TRUE(player.WaitUntil([&] { return game->hops == 1; }, 5)) << "it greets, then it hops";
  EXPECT_TRUE(player.Heard("fx_tx_hello"));

  player.Tap(FindObject("Hop"));
  EXPECT_TRUE(player.WaitUntil([&] { return game->hops == 2; }, 1));

  player.Drag(Vec2(game->hat->Position()), {0, 3});
  player.Wait(0.5f);
  EXPECT_FALSE(game->isDressed);
  EXPECT_NEAR(game->hat->Position().x, -6, 0.01f) << "the hat goes home";
  player.Drag(Vec2(game->hat->Position()), nose + Vec2{0, 2});
  EXPECT_TRUE(game->isDressed);
  EXPECT_TRUE(player.Heard("fx_tx_well_done"));
  EXPECT_THAT(player.errors, testing::IsEmpty());
  EXPECT_THAT(player.warnings, testing::IsEmpty());
}

TEST(Playground, IsSeenOnEveryScreen) {
  // The shapes run from 4:3 through 16:9 to 20:9, each with a player of its own.
  for (auto [width, height] : {std::pair{1024, 768}, {1280, 720}, {1600, 720}}) {
    AppOptions screen = Player::Quiet();
    screen.draws = true;
    screen.width = width;
    screen.height = height;
    Player player(screen);
    ASSERT_TRUE(player.LoadScene("Playground"));
    player.Wait(1.5f);
    Ref<Playground> game = FindFirst<Playground>();
    player.Drag(Vec2(game->hat->Position()), Vec2(game->bear->Position()) + Vec2{0, 2});
    player.Wait(0.4f);
    std::string file = "build/pictures/playground_" + std::to_string(width) + ".png";
    std::filesystem::create_directories("build/pictures");
    ASSERT_TRUE(player.Running().SavePicture(file));
    // PNG packs flat colour into very few bytes, so a blank or nearly blank picture stays below
    // this size.
    EXPECT_GT(std::filesystem::file_size(file), 100'000u) << "a picture with little in it";
  }
}

}  // namespace lumo
