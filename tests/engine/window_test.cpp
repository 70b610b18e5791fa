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

TEST(Window, BesideAnUprightPictureItsEdgesGoOn) {
  TestFolder folder;
  AppOptions options = folder.Quiet();
  options.draws = true;
  options.width = 320;
  options.height = 160;
  Player player(options);
  Ref<Camera> camera = SceneObject::Create("Camera")->Add<Camera>();
  camera->halfHeight = 80;
  camera->background = Color{0.2f, 0, 0, 1};
  auto shine = [](float from, float until) {
    auto line = SceneObject::Create("Light")->Add<LineRenderer>();
    line->points = {{from, 0, 0}, {until, 0, 0}};
    line->width = 400;
  };
  shine(-200, -80);  // the upright picture reaches from -60 to 60
  shine(40, 200);
  auto reds = [&] {
    player.Step();
    EXPECT_TRUE(player.Running().SavePicture(folder.path / "seen.png"));
    const Pixels seen = Pixels::Decode(folder.Read("seen.png"));
    return std::array<int, 5>{*seen.At(0, 80), *seen.At(99, 80), *seen.At(160, 0), *seen.At(220, 159),
                              *seen.At(319, 0)};
  };
  Device::SetScreenOrientation(Orientation::Portrait);
  EXPECT_THAT(reds(), testing::ElementsAre(51, 51, 51, 255, 255));
  Device::SetScreenOrientation(Orientation::LandscapeLeft);
  EXPECT_THAT(reds(), testing::ElementsAre(255, 51, 51, 255, 255));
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

TEST(Window, PicturesLeaveTheCardWhenTheyAreNotDrawnAndComeBackTheSame) {
  TestFolder folder;
  AppOptions options = folder.Quiet();
  options.draws = true;
  options.width = options.height = 96;
  Player player(options);
  SceneObject::Create("Camera")->Add<Camera>()->halfHeight = 0.5f;
  Ref<SpriteRenderer> shown = SceneObject::Create("Shown")->Add<SpriteRenderer>();
  auto look = [&](const Ref<Sprite>& sprite) {
    shown->sprite = sprite;
    player.Step();
    EXPECT_TRUE(player.Running().SavePicture(folder.path / "seen.png"));
    return folder.Read("seen.png");
  };
  std::vector<Ref<Sprite>> held;  // as the catalogue holds its tiles
  for (auto& name : Assets::NamesWithLabel("animals", typeid(Sprite))) held.push_back(Assets::Find<Sprite>(name));
  const std::string first = look(held.at(0));
  for (auto& sprite : held) look(sprite);
  player.Wait(11);
  const Texture& last = *held.back()->texture;
  EXPECT_EQ(TextureStore::Get()->BytesFromFiles(), static_cast<size_t>(last.width * last.height * 4));
  EXPECT_TRUE(look(held[0]) == first);

  // Seen small, a picture takes a quarter of the room; it is as sharp as ever once it has grown.
  shown->transform->SetLocalScale({0.4f, 0.4f, 1});
  look(held.back());
  player.Wait(11);
  look(held[0]);
  player.Wait(11);
  const Texture& small = *held[0]->texture;
  EXPECT_LT(TextureStore::Get()->BytesFromFiles(), static_cast<size_t>(small.width * small.height * 4) / 3);
  shown->transform->SetLocalScale({1, 1, 1});
  EXPECT_TRUE(look(held[0]) == first);
}

}  // namespace lumo
