#include <gmock/gmock.h>

#include "balloon/levels/level_manager.h"
#include "engine/player/looking.h"

namespace lumo::BalloonAdventure {

static const char* const kLevels[] = {"jungle",     "dino", "safari", "yard", "farm",
                                      "underwater", "air",  "arctic", "sea",  "classic"};

static Ref<LevelManager> Open(Player& player, const std::string& name) {
  auto camera = SceneObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->Add<Camera>()->background = {1, 0, 1, 1};
  Scenes::Load(name);
  player.WaitUntil([] { return static_cast<bool>(FindFirst<LevelManager>()); });
  auto level = FindFirst<LevelManager>();
  level->Init();
  return level;
}

static float Difference(Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b); }

TEST(RideLevels, EachFillsTheWidestScreenAndHasNoSeam) {
  for (std::string name : kLevels) {
    SCOPED_TRACE(name);
    Player player(WithDrawing(1000, 450));
    Open(player, name);
    player.Step(3);
    for (float y = -7.6f; y < 7.6f; y += 0.2f)
      for (float x : {-17.0f, 0.0f, 17.0f}) ASSERT_GT(Difference(SeenAt({x, y}), {1, 0, 1, 1}), 0.2f) << "at " << y;

    // With the ends of all strips in the middle of the screen, it must be as smooth there as a picture is.
    for (auto& strip : FindAll<ScrollingParallaxLayer>())
      strip->Get<SpriteRenderer>()->OwnMaterial()->numbers["_AnimationTime"] = 18;
    player.Step(3);
    int steps = 0;
    for (float y = -7.6f; y < 7.6f; y += 0.05f) steps += Difference(SeenAt({-0.02f, y}), SeenAt({0.02f, y})) > 0.15f;
    EXPECT_LT(steps, 30);
    EXPECT_THAT(player.errors, testing::IsEmpty());
  }
}

TEST(RideLevels, TheGroundMovesByTheWayMade) {
  Player player(WithDrawing());
  auto level = Open(player, "yard");
  auto dashAt = [](float x) { return SeenAt({x, -6.32f}).r > 0.8f; };  // the line on the road: 1.4 of every 3 units
  player.Step(3);
  ASSERT_TRUE(dashAt(1.2f) && !dashAt(-0.3f));
  level->UpdateFrame(1.5f);
  player.Step(3);
  EXPECT_TRUE(!dashAt(1.2f) && dashAt(-0.3f));
}

TEST(RideLevels, OnlyBubblesMoveWhileTheRideStandsAndAllComeRoundAgain) {
  Player player;
  auto level = Open(player, "underwater");
  auto bubble = FindFirst<BubblesParallaxLayer>()->transform->Child(0), fish = FindObject("Fish")->transform->Child(0);
  auto rise = [&](float speed) {
    bubble->SetPosition(Vec2{});
    level->UpdateFrame(speed);
    return bubble->Position().y;
  };
  Vec3 fishPlace = fish->Position();
  float standing = rise(0);
  EXPECT_EQ(fish->Position(), fishPlace);
  EXPECT_GT(standing, 0);
  EXPECT_NEAR(standing, 3 * rise(0.1f), 1e-4f);

  for (int frame = 0; frame < 3000; ++frame) level->UpdateFrame(0.3f);
  EXPECT_LE(std::abs(fish->Position().x), 21);
  EXPECT_LE(std::abs(bubble->Position().x), 21);
  EXPECT_LE(std::abs(bubble->Position().y), 8.7f);
}

TEST(RideLevels, WhatDoesNotFlyStaysWhereItIsAmongAirships) {
  Player player;
  auto camera = SceneObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->Add<Camera>();
  Scenes::Load("air");
  ASSERT_TRUE(player.WaitUntil([] { return static_cast<bool>(FindFirst<LevelManager>()); }));
  const Ref<Transform> airships = FindObject("Airships")->transform;
  const Ref<SceneObject> sign = SceneObject::Create("Sign", airships);
  const auto level = FindFirst<LevelManager>();
  level->Init();
  const Vec3 airship = airships->Child(0)->Position(), place = sign->transform->Position();
  level->UpdateFrame(1);
  EXPECT_EQ(sign->transform->Position(), place);
  EXPECT_NE(airships->Child(0)->Position(), airship);
}

}  // namespace lumo::BalloonAdventure
