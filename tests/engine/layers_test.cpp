/*
 * Assembles layered pictures in front of a camera, saves a frame as PNG and compares the colours
 * at world points with the colliders that a query finds there. A test calls Show, may recolour the
 * parts, then calls TakeALook and reads pixels through At; a colour changed later isn't in seen
 * until the next look. The last test needs no pixels and follows pictures that are loaded by label
 * and freed.
 */
#include <gtest/gtest.h>

#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/layers/layered_picture.h"
#include "test_folder.h"

namespace lumo {

using Look = LayeredPicture::Look;

class LayersTest : public testing::Test {
 protected:
  AppOptions Drawing() const {
    AppOptions options = folder.Quiet();
    options.draws = true;
    return options;
  }
  void Show(const std::string& name, Look look) {
    if (root) Destroy(root);
    root = SceneObject::Create("Picture");
    camera = SceneObject::Create("Camera", root->transform)->Add<Camera>();
    camera->object->tag = "MainCamera";
    camera->background = Color::Blue;
    picture = Assets::Find<LayeredPicture>(name);
    objects = picture->Assemble(root->transform, look);
  }
  void TakeALook() {
    player.Step(2);  // small parts may be there a frame later
    player.Running().SavePicture(folder.path / "seen.png");
    seen = Pixels::Decode(folder.Read("seen.png"));
  }
  std::string At(Vec2 world) const {
    const Vec2 place = camera->WorldToScreen(world);
    // Screen y counts up from the bottom, the rows of the image count down from the top, so y 0
    // reads row height - 1. The point has to lie within the camera's view.
    const uint8_t* pixel = seen.At(static_cast<int>(place.x), seen.height - 1 - static_cast<int>(place.y));
    return Color{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, 1}.ToHtml();
  }
  template <class Visit>
  void AllOver(Vec2 size, float step, Visit visit) {
    for (float y = -size.y / 2; y < size.y / 2; y += step)
      for (float x = -size.x / 2; x < size.x / 2; x += step) visit(Vec2{x, y});
  }

  // Must be declared before player, whose initializer calls Drawing() and so reads folder.
  TestFolder folder;
  Player player{Drawing()};
  Ref<SceneObject> root;
  Ref<Camera> camera;
  Ref<LayeredPicture> picture;
  LayeredPicture::Objects objects;
  Pixels seen;
};

TEST_F(LayersTest, AFingerHitsTheRegionThatIsSeenBelowIt) {
  for (const char* name : {"cow", "cow_at_the_fence"}) {
    SCOPED_TRACE(name);
    Show(name, Look::Blank);
    std::map<std::string, Ref<Collider>> byPaint;
    for (auto& region : objects.regions) {
      // Up to order 51 each order gets a red of its own, order 3 the byte 15, so the colour of a
      // pixel tells which region was painted there.
      region->color = {static_cast<float>(region->order) * 5 / 255, 1, 0, 1};
      byPaint[region->color.ToHtml()] = region->Get<Collider>();
    }
    TakeALook();
    for (auto& region : objects.regions) {
      EXPECT_EQ(At(region->transform->Position()), region->color.ToHtml());
      EXPECT_EQ(Query::AllAt(region->transform->Position()), std::vector{region->Get<Collider>()});
    }
    int painted = 0, missed = 0;
    AllOver(picture->size, 0.1f, [&](Vec2 point) {
      const auto paint = byPaint.find(At(point));
      if (paint == byPaint.end()) return;
      ++painted;
      const Ref<Collider> hit = Query::At(point);
      missed += hit != paint->second;
    });
    EXPECT_GT(painted, 2500);
    // With 2600 painted points, up to 103 may miss.
    EXPECT_LT(missed, painted / 25) << "only small areas that joined a region are painted and can't be hit";
  }
}

TEST_F(LayersTest, ShapesOfOneColourAreRegionsOfTheirOwnAndEyesStay) {
  constexpr Vec2 kBack{1.3f, 0.8f}, kSpot{2.4f, -1.3f}, kEye{-2.68f, 2}, kHorn{-2.05f, 3.75f};
  Show("cow", Look::Colored);
  TakeALook();
  EXPECT_EQ(At(kBack), "#636363");
  EXPECT_EQ(At(kSpot), "#636363");
  // Both places have the same grey, so the colliders alone can tell the two regions apart.
  EXPECT_NE(Query::At(kBack), Query::At(kSpot));

  Show("cow", Look::Blank);
  TakeALook();
  EXPECT_EQ(At(kBack), Color::White.ToHtml());
  EXPECT_EQ(At(kEye), "#1C1C1C");
  EXPECT_EQ(At(kHorn), "#F9C23C");
  EXPECT_EQ(Query::At(kEye), Query::At(kEye + Vec2{0.8f, 0})) << "a tap on the eye is one on the face";
  for (Vec2 point : picture->silhouette.at(0)) EXPECT_NE(At(point), Color::Blue.ToHtml()) << "it lies on the outline";
}

TEST_F(LayersTest, NoSeamShowsBetweenRegions) {
  Show("cow_at_the_fence", Look::Colored);
  for (auto& region : objects.regions) region->color = Color::Black;
  objects.details->color = Color::Black;
  for (float halfHeight : {7.68f, 2.0f}) {
    camera->halfHeight = halfHeight;
    TakeALook();
    int seams = 0;
    // The sampled area shrinks with the view, at a half height of 2 to about 4.4 by 3.1 units, and
    // the step shrinks too, so seams are looked for equally finely at both zooms.
    const Vec2 inside = Vec2{17, 12} * (halfHeight / 7.68f);
    // Comparing the text works because all colours have the same length and their digits sort by
    // value. Blue up to hex 30 passes as black; more of it, or a trace of red or green, counts as
    // a seam where the background shines through.
    AllOver(inside, halfHeight / 300, [&](Vec2 point) { seams += At(point) > "#000030"; });
    EXPECT_EQ(seams, 0) << halfHeight;
  }
}

TEST_F(LayersTest, AreFoundByLabelAndGoWhenUnused) {
  EXPECT_FALSE(Assets::Find<LayeredPicture>("no_such_picture"));
  auto load = Assets::LoadLabel<LayeredPicture>("examples");
  player.Step();
  ASSERT_EQ(load.Results().size(), 2u);
  load.Result()->regions.clear();  // a mark that a fresh one lacks
  load.Release();
  Assets::FreeUnused();
  player.Step();
  EXPECT_FALSE(Assets::Find<LayeredPicture>("cow")->regions.empty());
}

}  // namespace lumo
