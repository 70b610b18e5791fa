#include <gmock/gmock.h>

#include "test_folder.h"

namespace lumo {

TEST(AbsurdNumbers, AreErrorsOrHarmlessAndNeverHang) {
  struct Case {
    const char* object;
    const char* error;  // none: it plays
  } cases[] = {
      {R"("count": -1e38)", ":1: a whole number from 0 to 5000 is wanted"},
      {R"("count": 2000000000)", "a whole number from 0 to 5000 is wanted"},
      {R"("count": 0, "row": [1, 0])", nullptr},
      {R"("layer": 99)", "a whole number from 0 to 31 is wanted"},
      {R"("at": [1e38, 0])", "1e+38 is too large a number"},
      {R"("scale": -1e38)", "too large a number"},
      {R"("SpriteRenderer": {"order": 1e300})", "too large a number"},
      {R"("SpriteRenderer": {"sprite": "apple", "mode": "Tiled", "size": [1e38, 1]})", "too large a number"},
      {R"("SpriteRenderer": {"sprite": "apple", "mode": "Tiled", "size": [1e6, 1e6]})", "is tiled too often"},
      {R"("ParticleSystem": {"rate": 1e14, "burst": 2000000000, "prewarm": 1e14, "maxParticles": 5})", nullptr},
  };
  TestFolder folder;
  for (auto& each : cases)
    folder.Write("content/scenes/Absurd" + std::to_string(&each - cases) + ".json",
                 std::string(R"({"objects": [{"name": "Thing", )") + each.object + "}]}");
  AppOptions options = folder.Quiet();
  options.draws = true;
  Player player(options);
  SceneObject::Create("Camera")->Add<Camera>();
  for (auto& each : cases) {
    std::string scene = "Absurd" + std::to_string(&each - cases);
    if (player.LoadScene(scene)) {
      for (auto& particles : FindAll<ParticleSystem>()) particles->Play();
      player.Step(2);
      Scenes::Unload(scene);
    }
    std::vector<std::string> errors = std::exchange(player.errors, {});
    if (each.error) EXPECT_THAT(errors, testing::Contains(testing::HasSubstr(each.error))) << each.object;
    if (!each.error) EXPECT_THAT(errors, testing::IsEmpty()) << each.object;
  }
}

}  // namespace lumo
