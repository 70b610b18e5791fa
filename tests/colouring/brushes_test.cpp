#include "painter.h"

namespace lumo::Colouring {
namespace {

// Of one stroke to the right from the origin, by the brush that the text describes.
std::vector<Affine> StampsOf(const std::string& fields, const std::vector<float>& moves) {
  const Ref<GameColoringBrushBase> brush =
      dynamic_cast<GameColoringBrushBase*>(Assets::Make(Data::Parse("{" + fields + "}"), "test"));
  Stamps stamps;
  brush->Init();
  brush->StartPaint(stamps, {});
  for (float x : moves) brush->UpdatePaint(stamps, {x, 0});
  return stamps.batches.empty() ? std::vector<Affine>() : stamps.batches.at(0).poses;
}

TEST(ColouringBrushes, StampsFollowTheWayHoweverItIsCutIntoFrames) {
  Player player;
  const struct {
    std::string fields;
    std::vector<float> moves;
    size_t count;
  } cases[] = {
      {R"("type": "CommonBrush")", {0.04f, 0.08f, 0.35f}, 4},
      {R"("type": "CommonBrush")", {30.05f}, 301},
      {R"("type": "CommonBrush", "enableUpdateLoop": false)", {5}, 1},
      {R"("type": "CommonBrush", "brushSize": 2, "enableMaxDistanceNormalization": true)", {1.1f}, 6},
      {R"("type": "CommonBrush", "enableSubParticles": true, "subParticleCount": 10)", {0.15f}, 20},
      {R"("type": "SimpleColorBrush")", {0.01f, 1}, 17},
      {R"("type": "SimpleColorBrush")", {0.015f, 0.03f}, 2},
      {R"("type": "PanicleColorBrush")", {}, 0},
      {R"("type": "BubbleBrush")", {6.5f}, 15},
      {R"("type": "GlowBrush")", {30.05f}, 303},
      {R"("type": "TextureColoring")", {30.05f}, 301},
      {R"("type": "FillBrush")", {5}, 1},
  };
  for (const auto& each : cases) EXPECT_EQ(StampsOf(each.fields, each.moves).size(), each.count) << each.fields;
}

TEST(ColouringBrushes, ASwingingSizeKeepsWithinItsBoundsAndUpWithTheFinger) {
  Player player;
  const std::vector<Affine> stamps = StampsOf(R"("type": "CommonBrush", "enableIncrementalScale": true)", {10});
  const auto [least, most] = std::ranges::minmax(stamps, {}, [](const Affine& pose) { return pose.axisX.x; });
  EXPECT_NEAR(least.axisX.x, 0.5f, 0.011f);
  EXPECT_NEAR(most.axisX.x, 1, 0.011f);
  EXPECT_NEAR(stamps.back().origin.x, 10, 0.1f);
}

TEST(ColouringBrushes, ALightHasItsNextColorAndShapeEachTimeItIsTakenUp) {
  Player player;
  const Ref<GameColoringBrushBase> light = dynamic_cast<GameColoringBrushBase*>(Assets::Make(
      Data::Parse(
          R"({"type": "GlowParticleBrush", "brushColors": "ColouringNeonColors", "brushTextures": "ColouringShapes"})"),
      "test"));
  std::set<std::string> colors, shapes;
  for (int taken = 0; taken < 3; ++taken) {
    light->Init();
    for (int stroke = 0; stroke < 2; ++stroke) {
      Stamps stamps;
      light->StartPaint(stamps, {});
      colors.insert(stamps.batches.at(0).colors.at(0).ToHtml());
      shapes.insert(stamps.batches.at(0).shape->name);
    }
  }
  EXPECT_THAT(colors, testing::SizeIs(3));
  EXPECT_THAT(shapes, testing::SizeIs(3));
}

}  // namespace
}  // namespace lumo::Colouring
