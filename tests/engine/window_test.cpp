#include "engine/draw/window.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/draw/picture.h"
#include "engine/draw/texture_store.h"
#include "test_folder.h"

namespace lumo {

TEST(Window, OutsideTheShapesThatGamesAreMadeForThePictureGetsBars) {
  struct Case {
    Orientation orientation;
    int width, height;
    Rect picture;
  };
  Player player;
  for (auto& [orientation, width, height, picture] : {
           Case{Orientation::LandscapeLeft, 1024, 768, {0, 0, 1024, 768}},
           Case{Orientation::LandscapeLeft, 2400, 1080, {0, 0, 2400, 1080}},
           Case{Orientation::LandscapeLeft, 600, 800, {0, 175, 600, 450}},
           Case{Orientation::LandscapeRight, 3000, 720, {700, 0, 1600, 720}},
           Case{Orientation::Portrait, 1280, 720, {370, 0, 540, 720}},
           Case{Orientation::Portrait, 720, 1600, {0, 0, 720, 1600}},
           Case{Orientation::PortraitUpsideDown, 360, 1000, {0, 100, 360, 800}},
           Case{Orientation::LandscapeLeft, 1, 1, {0, 0, 1, 1}},
       }) {
    Screen::SetSize(width, height);
    Device::SetScreenOrientation(orientation);
    EXPECT_EQ(PictureInWindow(), picture) << width << "x" << height;
    EXPECT_EQ(Screen::Size(), picture.Size());
  }
}

TEST(Window, BesideThePictureSkyAndMeadowGoOnWithoutWhatStandsThere) {
  TestFolder folder;
  AppOptions options = folder.Quiet();
  options.draws = true;
  options.width = 320;
  options.height = 160;
  Player player(options);
  Ref<Camera> camera = SceneObject::Create("Camera")->Add<Camera>();
  camera->halfHeight = 80;
  camera->background = Color{0.2f, 0, 0, 1};
  auto shine = [](float from, float height, float thickness) {
    auto line = SceneObject::Create("Light")->Add<LineRenderer>();
    line->points = {{from, height, 0}, {200, height, 0}};
    line->width = thickness;
  };
  shine(-200, -80, 40);  // the meadow
  shine(40, 0, 60);      // a tree, cut by the picture's right edge
  auto reds = [&](const std::vector<std::pair<int, int>>& places) {
    player.Step();
    EXPECT_TRUE(player.Running().SavePicture(folder.path / "seen.png"));
    const Pixels seen = Pixels::Decode(folder.Read("seen.png"));
    std::vector<int> reds;
    for (auto [x, y] : places) reds.push_back(*seen.At(x, y));
    return reds;
  };
  Device::SetScreenOrientation(Orientation::Portrait);
  EXPECT_THAT(reds({{0, 0}, {319, 0}, {0, 159}, {319, 159}}), testing::ElementsAre(51, 51, 255, 255));
  const std::vector<int> beside = reds({{219, 80}, {230, 80}, {319, 80}});
  EXPECT_EQ(beside[0], 255) << "the tree";
  EXPECT_LT(beside[1], 170);
  EXPECT_NEAR(beside[1], beside[2], 2);

  Device::SetScreenOrientation(Orientation::LandscapeLeft);
  Screen::SetSize(120, 320);
  EXPECT_THAT(reds({{0, 0}, {119, 100}, {0, 319}, {119, 220}}), testing::ElementsAre(51, 51, 255, 255));
}

// Leaves for half a second after some frames, and is then asked to end.
class Leaver : public Component {
 public:
  static constexpr int kFramesAtHome = 5;
  static inline int frames;
  static inline std::jthread outside;
  void OnUpdate() override {
    if (++frames != kFramesAtHome) return;
    App::SetPaused(true);
    outside = std::jthread([] {
      std::this_thread::sleep_for(std::chrono::milliseconds(500));
      App::Quit();
    });
  }
};

TEST(Window, WhileItIsMinimisedTheAppRests) {
  TestFolder folder;
  AppOptions options = folder.Quiet();
  options.stepped = false;
  App app(options);
  SceneObject::Create("Leaver")->Add<Leaver>();
  app.Run();
  EXPECT_EQ(Leaver::frames, Leaver::kFramesAtHome);
}

class Pictures : public testing::Test {
 protected:
  Pictures() {
    options = folder.Quiet();
    options.draws = true;
    options.width = options.height = 96;
  }
  std::string Look(Player& player, const Ref<Sprite>& sprite, float scale = 1) {
    if (!shown) {
      SceneObject::Create("Camera")->Add<Camera>()->halfHeight = 0.5f;
      shown = SceneObject::Create("Shown")->Add<SpriteRenderer>();
    }
    shown->sprite = sprite;
    shown->transform->SetLocalScale({scale, scale, 1});
    player.Step(3);  // by then it is sharp
    EXPECT_TRUE(player.Running().SavePicture(folder.path / "seen.png"));
    return folder.Read("seen.png");
  }

  TestFolder folder;
  AppOptions options;
  Ref<SpriteRenderer> shown;
};

TEST_F(Pictures, ShareTheirRoomOnTheCardAndComeBackTheSame) {
  Player player(options);
  std::vector<Ref<Sprite>> held;  // as the catalogue holds its tiles
  size_t bytes = 0;
  for (auto& name : Assets::NamesWithLabel("animals", typeid(Sprite))) {
    held.push_back(Assets::Find<Sprite>(name));
    bytes += static_cast<size_t>(held.back()->texture->width * held.back()->texture->height * 4);
  }
  ASSERT_GT(bytes, TextureStore::kRoom);
  const std::string first = Look(player, held[0]);
  for (auto& sprite : held) Look(player, sprite);
  EXPECT_LE(TextureStore::Get()->BytesFromFiles(), TextureStore::kRoom);
  EXPECT_TRUE(Look(player, held[0]) == first);

  // One that grows becomes sharp even where a crowd fills the room.
  Look(player, held.back(), 0.3f);
  for (size_t i = 0; i + 1 < held.size(); ++i) SceneObject::Create("Crowd")->Add<SpriteRenderer>()->sprite = held[i];
  player.Step(3);
  ASSERT_GT(TextureStore::Get()->BytesFromFiles(), TextureStore::kRoom);
  Look(player, held.back());
  EXPECT_TRUE(held.back()->texture->backend->array);
}

TEST_F(Pictures, AreReadBeforeTheyAreShown) {
  Player player(options);
  Ref<Sprite> bear = Assets::Find<Sprite>("bear");
  player.Step(3);
  const size_t bytes = TextureStore::Get()->BytesFromFiles();
  EXPECT_GT(bytes, 0u);
  Look(player, bear, 0.3f);  // as small as it usually is in so small a window
  EXPECT_EQ(TextureStore::Get()->BytesFromFiles(), bytes);

  // One that grows is as sharp as ever a moment later.
  const std::string grown = Look(player, bear);
  EXPECT_GT(TextureStore::Get()->BytesFromFiles(), 3 * bytes);
  EXPECT_TRUE(Look(player, bear) == grown);
}

TEST_F(Pictures, OfTheSceneBeforeMakeRoomForThoseOfTheNext) {
  folder.Write("content/scenes/Before.json", R"({"objects": [{"name": "Before"}]})");
  folder.Write("content/scenes/Next.json", R"({"objects": [{"SpriteRenderer": {"sprite": "ground_grass"}},
      {"active": false, "SpriteRenderer": {"sprite": "backdrop_market"}},
      {"active": false, "SpriteRenderer": {"sprite": "backdrop_diner"}},
      {"active": false, "SpriteRenderer": {"sprite": "backdrop_snowy_street"}}]})");
  Player player(options);
  Scenes::Load("Before");
  Look(player, nullptr);
  std::vector<Ref<Sprite>> held;  // as the catalogue holds its tiles
  for (auto& name : Assets::NamesWithLabel("animals", typeid(Sprite))) {
    held.push_back(Assets::Find<Sprite>(name));
    SceneObject::Create("Crowd", FindObject("Before")->transform)->Add<SpriteRenderer>()->sprite = held.back();
  }
  player.Step(5);
  ASSERT_GT(TextureStore::Get()->BytesFromFiles(), TextureStore::kRoom);
  Scenes::LoadAlone("Next");
  player.Step(10);
  const TextureBackend& hidden = *Assets::Find<Sprite>("backdrop_snowy_street")->texture->backend;
  EXPECT_TRUE(hidden.array || (hidden.halved && hidden.halved->array)) << "it would be read within a frame";
}

TEST_F(Pictures, OneThatCannotBeReadIsToldOnce) {
  folder.Write("content/sprites.json", R"({"broken": {"file": "broken.webp", "rect": [0, 0, 300, 300]}})");
  folder.Write("content/broken.half.webp", "no picture");  // a small window wants no more
  Player player(options);
  player.errors.clear();  // the app's own pictures aren't in that list
  Ref<Sprite> broken = Assets::Find<Sprite>("broken");
  player.Step(3);
  const std::string nothing = Look(player, nullptr);
  for (float scale : {0.3f, 0.3f, 0.2f}) EXPECT_TRUE(Look(player, broken, scale) == nothing);
  EXPECT_THAT(player.errors, testing::ElementsAre(testing::HasSubstr("broken.half.webp can't be read")));
}

}  // namespace lumo
