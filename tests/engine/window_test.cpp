/*
 * Checks where the picture sits in the window and what is drawn beside it, how the app takes a
 * turned or minimised window, and which textures stay in memory. Where looks matter, a test steps
 * a Player, saves a PNG and reads its pixels or compares its bytes. The fixture Pictures uses one
 * camera and one SpriteRenderer for all looks of a test, and its tests also ask TextureStore or
 * the textures themselves what is loaded.
 */
#include "engine/window/window.h"

#include <gmock/gmock.h>

#include <thread>

#include "bench/unseen_desktop.h"
#include "engine/draw/picture.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/texture_store.h"
#include "test_folder.h"

namespace lumo {

// The picture's long side may be 4/3 to 20/9 of its short one, lying or upright. In a window
// beyond that it is made smaller and centred.
TEST(Window, OutsideTheShapesThatGamesAreMadeForThePictureGetsBars) {
  struct Case {
    Orientation orientation;
    int width, height;
    Rect picture;
  };
  Player player;
  // 600x800 lying: 600 * 3 / 4 = 450 high, with (800 - 450) / 2 = 175 above. 3000x720: 720 * 20 /
  // 9 = 1600 wide, with 700 on each side. 1x1 would be 0.75 high but must not shrink to nothing.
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
    // Screen tells the size of the picture, not that of the window.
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
  // Upright, the picture is 160 * 3 / 4 = 120 wide, columns 100 to 219, and 160 units in 160 rows
  // make one unit a pixel. So the meadow fills the lowest 20 rows, and the tree begins at column
  // 200, in rows 50 to 109.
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
    // At points to the pixel's first channel, red: 0.2 * 255 = 51 for the background and 255 for
    // the lines.
    for (auto [x, y] : places) reds.push_back(*seen.At(x, y));
    return reds;
  };
  Device::SetScreenOrientation(Orientation::Portrait);
  EXPECT_THAT(reds({{0, 0}, {319, 0}, {0, 159}, {319, 159}}), testing::ElementsAre(51, 51, 255, 255));
  // Column 219 is the picture's last. Right after it the tree must have faded, and the colour
  // stays even up to the window's edge.
  const std::vector<int> beside = reds({{219, 80}, {230, 80}, {319, 80}});
  EXPECT_EQ(beside[0], 255) << "the tree";
  EXPECT_LT(beside[1], 170);
  EXPECT_NEAR(beside[1], beside[2], 2);

  const Ref<RenderTexture> scenery = RenderTexture::Create(camera, 320, 160);
  std::vector<uint8_t> sunset(320 * 160 * 4, 255);
  std::fill(sunset.begin() + 320 * 80 * 4, sunset.end(), 0);  // its lower half is dark
  scenery->SetPixels(sunset.data(), 320 * 4);
  ShowBeside(scenery);
  // The scenery shows beside the picture only: column 110 lies within the picture and keeps its
  // sky.
  EXPECT_THAT(reds({{0, 0}, {319, 0}, {0, 159}, {319, 159}, {110, 0}}), testing::ElementsAre(255, 255, 0, 0, 51));
  // With the texture gone the sides continue the picture again, without another call of
  // ShowBeside.
  scenery->Destroy();
  EXPECT_THAT(reds({{0, 0}, {319, 159}}), testing::ElementsAre(51, 255));

  Device::SetScreenOrientation(Orientation::LandscapeLeft);
  // Here the picture is 120 * 3 / 4 = 90 high, rows 115 to 204, so the rows 100 and 220 lie above
  // and below it.
  Screen::SetSize(120, 320);
  EXPECT_THAT(reds({{0, 0}, {119, 100}, {0, 319}, {119, 220}}), testing::ElementsAre(51, 51, 255, 255));
}

TEST(WindowAlone, ComesBackFromAnUprightGameAsItWas) {
  UnseenDesktop desktop;
  // The second window is upright from the start, and must get that shape back even though the game
  // lies down at the end.
  for (const Vec2 size : {Vec2{1280, 720}, {600, 900}}) {
    TestFolder folder;
    AppOptions options = folder.Quiet();
    options.headless = false;
    options.draws = true;
    options.width = static_cast<int>(size.x);
    options.height = static_cast<int>(size.y);
    App app(options);
    for (const Orientation orientation : {Orientation::Portrait, Orientation::LandscapeLeft}) {
      Device::SetScreenOrientation(orientation);
      for (int i = 0; i < 5; ++i) app.Step();
      if (orientation == Orientation::Portrait) EXPECT_LT(WindowSize().x, WindowSize().y);
    }
    EXPECT_EQ(WindowSize(), size);
  }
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
    // The end has to come from another thread, because a resting app calls no OnUpdate. If frames
    // went on during the half second, their count would pass kFramesAtHome.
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
  // The camera and the renderer are made at the first look, when a player is running, and used
  // again later. The PNG's bytes are returned, so that two looks can be compared as strings.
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

TEST_F(Pictures, OfTheSceneBeforeMakeRoomForThoseOfTheNextAndComeBackWithIt) {
  // Writes a scene with the bear and one object for each sprite under the label, so that the bear
  // is the picture both scenes share.
  auto sceneWith = [&](const std::string& name, const std::string& label) {
    std::string objects = R"({"name": ")" + name + R"(", "SpriteRenderer": {"sprite": "bear"}})";
    for (auto& each : Assets::NamesWithLabel(label, typeid(Sprite)))
      objects += R"(, {"SpriteRenderer": {"sprite": ")" + each + "\"}}";
    folder.Write("content/scenes/" + name + ".json", R"({"objects": [)" + objects + "]}");
  };
  {
    // Serves to look up the labels, and is gone before the player under test starts.
    Player lister;
    sceneWith("Zoo", "animals");
    sceneWith("Kitchen", "food");
  }
  Player player(options);
  const Ref<Sprite> ox = Assets::Find<Sprite>("ox"), bear = Assets::Find<Sprite>("bear"),
                    food = Assets::Find<Sprite>(Assets::NamesWithLabel("food", typeid(Sprite)).back());
  auto isThere = [](const Ref<Sprite>& sprite) { return sprite->texture->backend->place.array != nullptr; };
  player.LoadScene("Zoo");
  // The animals alone must take more than the room, or the food would have no need to push any
  // out. Pictures on show stay even so, as the ox does.
  ASSERT_GT(TextureStore::Get()->BytesFromFiles(), TextureStore::Room());
  EXPECT_TRUE(isThere(ox));
  // The Zoo remains loaded but hidden, so its pictures can give way to the food.
  for (auto& root : Scenes::Find("Zoo")->Roots()) root->SetActive(false);
  player.LoadScene("Kitchen");
  EXPECT_TRUE(isThere(food));
  EXPECT_FALSE(isThere(ox)) << "it is hidden, and the room is full";
  Scenes::Unload("Kitchen");
  EXPECT_TRUE(player.WaitUntil(ArePicturesThere, 5));
  EXPECT_TRUE(isThere(ox));
  EXPECT_TRUE(isThere(bear)) << "both show it";

  Scenes::Unload("Zoo");
  Scenes::Load("Kitchen");
  // One step is enough to ask for the food's pictures, and the scene is gone before they have
  // arrived.
  player.Step();
  Scenes::Unload("Kitchen");
  EXPECT_FALSE(ArePicturesThere());
  player.Step();
  EXPECT_TRUE(ArePicturesThere()) << "nobody wants the food any more";
}

TEST_F(Pictures, AreAsSharpAsTheyAreSeen) {
  Player player(options);
  const Ref<Sprite> hills = Assets::Find<Sprite>("hills_far");
  ASSERT_TRUE(player.WaitUntil(ArePicturesThere, 5));
  const size_t half = TextureStore::Get()->BytesFromFiles();
  Look(player, hills, 0.03f);
  EXPECT_EQ(TextureStore::Get()->BytesFromFiles(), half);
  const std::string grown = Look(player, hills);
  // Twice the width and height take four times the bytes; asking for more than 3 allows for other
  // pictures in the count.
  EXPECT_GT(TextureStore::Get()->BytesFromFiles(), 3 * half);
  // Compared by == because EXPECT_EQ would print both PNGs on failure.
  EXPECT_TRUE(Look(player, hills) == grown);
}

TEST_F(Pictures, OneThatCannotBeReadIsToldOnce) {
  folder.Write("content/sprites.json", R"({"broken": {"file": "broken.webp", "rect": [0, 0, 300, 300]}})");
  folder.Write("content/broken.half.webp", "no picture");  // a small window wants no more
  Player player(options);
  player.errors.clear();  // the app's own pictures aren't in that list
  Ref<Sprite> broken = Assets::Find<Sprite>("broken");
  player.Step(3);
  const std::string nothing = Look(player, nullptr);
  // Three looks of three steps ask for the picture in nine frames, yet a single error may be
  // listed.
  for (float scale : {0.3f, 0.3f, 0.2f}) EXPECT_TRUE(Look(player, broken, scale) == nothing);
  EXPECT_THAT(player.errors, testing::ElementsAre(testing::HasSubstr("broken.half.webp can't be read")));
}

}  // namespace lumo
