/*
 * Plays particle systems under a simulated player and checks how many particles live, where they
 * lie and what presets give them. Make builds a system from JSON fields, a test plays it, and the
 * player's steps move time on. The expected counts are worked out in frames, at 60 to a second: a
 * lifetime of 0.5 lasts 30 steps.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/player/player.h"

namespace lumo {

class ParticlesTest : public testing::Test {
 protected:
  // Sets fields by way of the registered type, so the text can name a preset and override parts of
  // it.
  static Ref<ParticleSystem> Make(const char* fields = "{}") {
    Ref<ParticleSystem> made = SceneObject::Create("effect")->Add<ParticleSystem>();
    Data data = Data::Parse(fields);
    ReadContext context;
    ReadRecord(&*made, *TypeInfo::Find("ParticleSystem"), data, context);
    return made;
  }
  Player player;
};

// The cases share one system and build on each other, so their order matters. At one particle a
// frame and 30 frames of life the count levels off at 30; 15 frames after emission stops, 15 are
// left.
TEST_F(ParticlesTest, PlaysStopsClearsAndForgetsWhenHidden) {
  Ref<ParticleSystem> rain = Make(R"({"rate": 60, "duration": 0.5, "loop": true, "lifetime": 0.5})");
  struct Case {
    const char* name;
    std::function<void()> act;
    int frames, count;
    bool isEmitting;
  } cases[] = {
      {"waits to be played", [] {}, 10, 0, false},
      {"played", [&] { rain->Play(); }, 10, 10, true},
      {"played on", [&] { rain->Play(); }, 50, 30, true},
      {"stops emitting", [&] { rain->StopEmitting(); }, 15, 15, false},
      {"the last ones end", [] {}, 16, 0, false},
      {"played again", [&] { rain->Play(); }, 5, 5, true},
      {"cleared", [&] { rain->Clear(); }, 2, 2, true},
      {"hidden", [&] { rain->SetActive(false); }, 2, 0, false},
      {"can't be played while hidden", [&] { rain->Play(); }, 2, 0, false},
      {"shown", [&] { rain->SetActive(true); }, 2, 0, false},
      {"at once", [&] { rain->Emit(7); }, 1, 7, false},
  };
  for (auto& each : cases) {
    each.act();
    player.Step(each.frames);
    // The tolerance of 1 allows for a particle born or ended a frame early or late.
    EXPECT_NEAR(rain->Count(), each.count, 1) << each.name;
    EXPECT_EQ(rain->IsEmitting(), each.isEmitting) << each.name;
    EXPECT_EQ(rain->IsPlaying(), each.isEmitting || rain->Count() > 0) << each.name;
  }
}

// A pass of 0.2 is 12 frames, so 30 frames start passes at 0, 12 and 24: three bursts, 30
// particles. By frame 90 the loop would have made 80, but stops at 45, which also cuts a burst of
// ten in two. The long lifetime keeps deaths out of the count.
TEST_F(ParticlesTest, BurstsComeOncePerPassAndKeepToTheLimit) {
  Ref<ParticleSystem> once = Make(R"({"burst": 10, "duration": 0.2, "lifetime": 9})");
  Ref<ParticleSystem> often =
      Make(R"({"burst": 10, "duration": 0.2, "lifetime": 9, "loop": true, "maxParticles": 45})");
  once->Play();
  often->Play();
  player.Step(30);
  EXPECT_EQ(once->Count(), 10);
  EXPECT_EQ(often->Count(), 30);
  player.Step(60);
  EXPECT_EQ(once->Count(), 10);
  EXPECT_EQ(often->Count(), 45);
}

TEST_F(ParticlesTest, StayBehindInTheWorldUnlessTheyAreLocal) {
  const char* still = R"({"burst": 1, "speed": 0, "lifetime": 9, "startSize": 1})";
  Ref<ParticleSystem> world = Make(still), local = Make(still);
  local->localSpace = true;
  for (auto& each : {world, local}) {
    each->Play();
    // Moving after Play shows that the burst takes its place when the frame is stepped, not when
    // Play is called.
    each->SetPosition(Vec2{1, 0});
    player.Step();
    EXPECT_NEAR(each->WorldBounds().Center().x, 1, 1e-4) << "placed after Play, in the same frame";
    each->SetPosition(Vec2{5, 0});
    player.Step();
  }
  EXPECT_NEAR(world->WorldBounds().Center().x, 1, 1e-4);
  EXPECT_NEAR(local->WorldBounds().Center().x, 5, 1e-4);
}

// The draws come before the system is made, so a seed taken from the shared sequence would differ
// between the two runs.
TEST_F(ParticlesTest, TheSameSeedGivesTheSameParticles) {
  auto run = [](int sharedDraws) {
    Random::SetRunSeed(5);
    for (int i = 0; i < sharedDraws; ++i) Random::Value();
    Ref<ParticleSystem> system = Make(R"({"preset": "stars"})");
    system->Play();
    system->Simulate(0.1f);
    system->Simulate(0.1f);
    return system->WorldBounds();
  };
  EXPECT_EQ(run(0), run(3)) << "what a game draws for itself changes nothing here";
}

TEST_F(ParticlesTest, PresetsCanBePlayedAndChanged) {
  std::vector<std::string> files = Assets::FilesIn("particles", ".json");
  EXPECT_GE(files.size(), 7u);
  for (auto& file : files) {
    std::string name = std::filesystem::path(file).stem().string();
    Ref<ParticleSystem> system = Make();
    system->LoadPreset(name);
    system->Play();
    EXPECT_TRUE(player.WaitUntil([&] { return system->Count() > 0; }, 2)) << name;
    EXPECT_FALSE(system->sprites.empty()) << name;
    system->StopEmitting();
    // The longest possible lifetime has to pass before the last particle is surely gone.
    player.Wait(system->lifetime.max + 0.1f);
    EXPECT_FALSE(system->IsPlaying()) << name;
  }
  // The burst of 33 outlasts the preset's own value, while the duration, not given here, comes
  // from the preset.
  Ref<ParticleSystem> more = Make(R"({"preset": "stars", "burst": 33})");
  Ref<ParticleSystem> copy = Copy(more);
  EXPECT_EQ(copy->burst, 33);
  EXPECT_EQ(copy->duration, 0.2f);
  copy->LoadPreset("stars");
  EXPECT_EQ(more->burst, 33) << "the copy's preset is its own";
  EXPECT_NE(copy->burst, 33);
  EXPECT_THROW(Make(R"({"preset": "starz"})"), DataError);
}

}  // namespace lumo
