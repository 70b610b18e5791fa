/*
 * Builds small scenes in code, draws them without a window and compares colours at chosen places.
 * In most tests the path is the same: Square, Mask and Group fill the scene, Look steps the player
 * and reads the saved picture back into seen, and At turns a place in the world into a pixel of
 * it. What was changed after the last Look isn't in seen yet. The remaining tests cover when
 * pictures are read from files and how the page packer hands out and takes back room.
 */
#include <gtest/gtest.h>

#include "engine/draw/command_list.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/page_packer.h"
#include "engine/draw/picture.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/scene_order.h"
#include "engine/draw/texture_store.h"
#include "engine/engine.h"
#include "engine/player/player.h"
#include "test_folder.h"

// What a child sees: pictures are drawn without a window and looked at pixel by pixel.

namespace lumo {

static AppOptions Drawing() {
  AppOptions options = Player::Quiet();
  options.draws = true;
  options.width = 320;
  options.height = 160;
  return options;
}

// The camera shows 8 by 4 units, 40 pixels each, with the origin in the middle.
class DrawTest : public testing::Test {
 protected:
  // The player comes first, since sprites and scene objects need a running engine; as the first
  // member it is also destroyed last. The white sprite has 4 * 4 pixels of 4 bytes, 64 in all, and
  // at 4 pixels per unit it is one unit wide, so a Square's size is its side in units.
  DrawTest() : player(Drawing()) {
    white = Sprite::Create(Texture::FromPixels(4, 4, std::vector<uint8_t>(64, 255)), {0, 0, 4, 4}, {0.5f, 0.5f}, 4);
    Ref<SceneObject> object = SceneObject::Create("Camera");
    object->tag = "MainCamera";
    camera = object->Add<Camera>();
    camera->halfHeight = 2;
    camera->background = Color::Black;
  }

  // Place and size are relative to the parent. With the camera at its default angle, a smaller z
  // is nearer.
  Ref<SpriteRenderer> Square(Color color, Vec3 place = {}, float size = 1, const Ref<Transform>& parent = nullptr) {
    auto square = SceneObject::Create("Square", parent)->Add<SpriteRenderer>();
    square->sprite = white;
    square->color = color;
    square->transform->SetLocalPosition(place);
    square->transform->SetLocalScale(size);
    return square;
  }
  Ref<SpriteMask> Mask(Vec3 place, float size, const Ref<Transform>& parent = nullptr) {
    auto mask = SceneObject::Create("Mask", parent)->Add<SpriteMask>();
    mask->sprite = white;
    mask->transform->SetLocalPosition(place);
    mask->transform->SetLocalScale(size);
    return mask;
  }
  Ref<SortingGroup> Group(int order) {
    auto group = SceneObject::Create("Group")->Add<SortingGroup>();
    group->order = order;
    return group;
  }

  // The picture takes the way through a PNG file, written by its full path and read by its name in
  // the data folder. A failed ASSERT leaves just this method: the test goes on with the former
  // picture.
  void Look() {
    player.Step();
    const std::string file = Files::DataFolder() + "/seen.png";
    ASSERT_TRUE(player.Running().SavePicture(file));
    std::string bytes;
    ASSERT_TRUE(Files::Read("seen.png", bytes));
    seen = Pixels::Decode(bytes);
  }
  // Screen places count from the bottom, rows of the picture from the top. The world's (0, 1) is
  // at y = 120 on a screen of 160, which is row 160 - 1 - 120 = 39.
  std::string At(Vec2 world) const {
    Vec2 pixel = camera->WorldToScreen(world);
    return AtPixel(static_cast<int>(pixel.x), seen.height - 1 - static_cast<int>(pixel.y));
  }
  // Counts y from the top. Alpha is replaced by 1, so that colours compare by red, green and blue
  // alone.
  std::string AtPixel(int x, int y) const {
    const uint8_t* pixel = seen.At(x, y);
    return Color{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, 1}.ToHtml();
  }

  Player player;
  Ref<Sprite> white;
  Ref<Camera> camera;
  Pixels seen;
};

static const std::string kRed = Color::Red.ToHtml(), kGreen = Color::Green.ToHtml(), kBlue = Color::Blue.ToHtml(),
                         kBlack = Color::Black.ToHtml(), kWhite = Color::White.ToHtml();

// Every case gets a column of its own in one picture: a red square, a green one on the same spot,
// and a change that decides which is on top. Columns are 1.2 apart and squares 1 wide, so from -3
// to 3 none touches its neighbour.
TEST_F(DrawTest, TheNearerCoversTheOther) {
  struct Case {
    const char* rule;
    void (*change)(SpriteRenderer& first, SpriteRenderer& second);
    std::string top;
  } cases[] = {
      {"the later in the hierarchy", [](SpriteRenderer&, SpriteRenderer&) {}, kGreen},
      {"the nearer one", [](SpriteRenderer& a, SpriteRenderer&) { a.SetPosition(Vec3{a.Position().x, 0, -1}); }, kRed},
      {"order before depth",
       [](SpriteRenderer& a, SpriteRenderer& b) { a.SetPosition(Vec3{a.Position().x, 0, -1}), b.order = 1; }, kGreen},
      {"layer before order", [](SpriteRenderer& a, SpriteRenderer& b) { a.layer = "UI", b.order = 9; }, kRed},
      {"hidden ones don't count", [](SpriteRenderer&, SpriteRenderer& b) { b.SetActive(false); }, kRed},
      {"the later one of an object",
       [](SpriteRenderer& a, SpriteRenderer& b) {
         b.SetActive(false);
         Ref<SpriteRenderer> later = a.object->Add<SpriteRenderer>();
         later->sprite = a.sprite;
         later->color = Color::Green;
       },
       kGreen},
  };
  float x = -3;
  for (auto& each : cases) {
    auto first = Square(Color::Red, {x, 0}), second = Square(Color::Green, {x, 0});
    each.change(*first, *second);
    x += 1.2f;
  }
  Look();
  // Walks through the same columns again, so start and step have to match the loop above.
  x = -3;
  for (auto& each : cases) {
    EXPECT_EQ(At({x, 0}), each.top) << each.rule;
    x += 1.2f;
  }
}

// Touches and queries ask about two pictures; a frame sorts them all. Both must see the same order.
TEST_F(DrawTest, TwoPicturesLieAsTheFrameDrawsThem) {
  // A fixed seed gives the same scene in each run, so a failure can be repeated.
  RandomGenerator random(7);
  std::vector<Ref<Transform>> places;
  // Counts renderers, not objects: the 120 first ones, plus those the inner loop adds.
  size_t pictures = 120;
  for (int i = 0; i < 120; ++i) {
    // Range leaves out its upper end, so the index stays below i and a parent is one that exists
    // already. The first six objects are roots; of the others, about two in three get a parent.
    Ref<Transform> parent = i > 5 && random.Range(0, 3) ? places[static_cast<size_t>(random.Range(0, i))] : nullptr;
    auto square = Square(Color::White, {0, 0, static_cast<float>(random.Range(0, 2))}, 1, parent);
    square->order = random.Range(0, 3);
    if (random.Range(0, 4) == 0) square->object->Add<SortingGroup>()->order = random.Range(0, 3);
    // Further renderers of the same object and order differ by nothing but their place in the
    // object, which has to decide then.
    for (int more = random.Range(0, 3); more > 0; --more, ++pictures) {
      Ref<SpriteRenderer> other = square->object->Add<SpriteRenderer>();
      other->sprite = white;
      other->order = square->order;
    }
    places.push_back(square->transform);
  }
  SceneOrder order;
  // The area is far larger than the scene, so nothing is left out and the count below must match
  // exactly.
  order.Update({{-1000, -1000, 2000, 2000}});
  auto& sorted = order.BackToFront();
  ASSERT_EQ(sorted.size(), pictures);
  // Comparing neighbours alone would miss an order that runs in circles, so each picture is also
  // compared with a random one further behind.
  for (size_t i = 1; i < sorted.size(); ++i) {
    size_t other = static_cast<size_t>(random.Range(0, static_cast<int>(i)));
    for (size_t behind : {i - 1, other})
      EXPECT_TRUE(IsDrawnInFront(*sorted[i]->renderer, *sorted[behind]->renderer)) << i;
  }
}

// Throws at one of two moments: when asked for its size, or, once it knows that, when it is drawn.
class BrokenPicture : public Renderer {
 public:
  bool knowsItsSize = false;
  Rect LocalBounds() const override {
    if (!knowsItsSize) throw std::runtime_error("no size");
    return {0, 0, 1, 1};
  }
  void Draw(DrawList&) override { throw std::runtime_error("no picture"); }
};

TEST_F(DrawTest, WhatCantBeDrawnLeavesTheOthers) {
  SceneObject::Create("Broken")->Add<BrokenPicture>();
  SceneObject::Create("Broken")->Add<BrokenPicture>()->knowsItsSize = true;
  Ref<SceneObject> hidden = SceneObject::Create("List without a rect");
  hidden->SetActive(false);
  hidden->Add<ScrollView>();
  Square(Color::Red);
  Look();
  EXPECT_EQ(At({0, 0}), kRed);
  // One error from each of the two broken pictures; the hidden list adds none.
  EXPECT_EQ(player.errors.size(), 2u);
}

// The red line reaches 0.2 to either side. The place (0.12, -0.12) lies beyond the end of both its
// parts, so it is red only if the bend is filled. The ring's points count from its transform at
// (2, -1), and (2, -0.5) is on the side that loop adds. At (0, 1.1) the line is over: it ends at
// its last point.
TEST_F(DrawTest, LinesRunThroughTheirPoints) {
  auto line = SceneObject::Create("Line")->Add<LineRenderer>();
  line->points = {{-2, 0}, {0, 0}, {0, 1}};
  line->width = 0.4f;
  line->color = Color::Red;
  auto ring = SceneObject::Create("Ring")->Add<LineRenderer>();
  ring->points = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  ring->width = 0.2f;
  ring->color = Color::Green;
  ring->loop = true;
  ring->worldSpace = false;
  ring->transform->SetPosition(Vec2{2, -1});
  Look();
  for (Vec2 on : {Vec2{-1, 0.1f}, Vec2{-0.1f, 0.5f}, Vec2{0.12f, -0.12f}}) EXPECT_EQ(At(on), kRed) << on.x;
  for (Vec2 on : {Vec2{2.5f, -1}, Vec2{2, -0.5f}}) EXPECT_EQ(At(on), kGreen) << on.x;
  for (Vec2 beside : {Vec2{-1, 0.3f}, Vec2{0, 1.1f}, Vec2{2.5f, -0.5f}}) EXPECT_EQ(At(beside), kBlack) << beside.x;
}

// The mask reaches 0.5 from its middle. At (-2, 0.8) the red square is cut away, though it reaches
// 1, and the green one shows.
TEST_F(DrawTest, MasksShowAndHide) {
  Mask({-2, 0}, 1);
  Square(Color::Red, {-2, 0}, 2)->mask = MaskInteraction::InsideMask;
  auto around = Square(Color::Green, {-2, 0}, 3);
  around->mask = MaskInteraction::OutsideMask;

  // In a group, a mask works there alone.
  auto group = Group(1);
  Mask({2, 0}, 1, group->transform);
  Square(Color::Blue, {2, 0}, 2, group->transform)->mask = MaskInteraction::InsideMask;
  // Lies outside the group, so the group's mask doesn't count for it. No other mask reaches it
  // either, and it is seen nowhere.
  Square(Color::White, {2, 0}, 3)->mask = MaskInteraction::InsideMask;

  auto limited = Mask({0, 1.5f}, 1);
  limited->limited = true;
  // The range holds order 5 alone. The white square of order 4 lies within the same mask but finds
  // none that applies to it, so it stays invisible.
  limited->backOrder = limited->frontOrder = 5;
  for (int order : {4, 5}) {
    auto square = Square(order == 5 ? Color::Red : Color::White, {order == 5 ? 0.2f : -0.2f, 1.5f}, 0.4f);
    square->order = order;
    square->mask = MaskInteraction::InsideMask;
  }
  Look();
  EXPECT_EQ(At({-2, 0}), kRed);
  EXPECT_EQ(At({-2, 0.8f}), kGreen);
  EXPECT_EQ(At({2, 0}), kBlue);
  EXPECT_EQ(At({2, 0.8f}), kBlack);
  EXPECT_EQ(At({0.2f, 1.5f}), kRed);
  EXPECT_EQ(At({-0.2f, 1.5f}), kBlack);
}

// The sheet is one unit wide, so upright it ends 0.5 from its middle. Turned by 45 degrees, its
// corners reach 0.71: (2, 1.1) is 0.6 above the middle and red, while (2.4, 0.9) would be inside
// an upright sheet and is black. The green square without a mask must stay untouched.
TEST_F(DrawTest, ASheetCutsWhatLiesOnItOnTheScreenAndInAPhoto) {
  const Ref<RenderTexture> paper = RenderTexture::Create(camera, 40, 40), photo = RenderTexture::Create(camera, 80, 40);
  paper->Fill(Color::White);
  for (const float degrees : {0, 45}) {
    const Vec3 place{degrees == 0 ? -2.0f : 2.0f, 0.5f};
    const Ref<Transform> group = Group(0)->transform;
    const Ref<SpriteMask> mask = Mask(place, 1, group);
    mask->sprite = Sprite::Create(paper, {0, 0, 40, 40}, {0.5f, 0.5f}, 40);
    mask->transform->SetAngle(degrees);
    Square(Color::Red, place, 2, group)->mask = MaskInteraction::InsideMask;
  }
  Square(Color::Green, {0, -1.5f});
  const std::pair<Vec2, std::string> cases[] = {
      {{-2, 0.5f}, kRed},     {{-1.56f, 0.94f}, kRed}, {{-2.44f, 0.06f}, kRed}, {{-1.44f, 0.5f}, kBlack},
      {{-2, 1.06f}, kBlack},  {{-2, -0.06f}, kBlack},  {{2, 1.1f}, kRed},       {{2, -0.1f}, kRed},
      {{2.4f, 0.9f}, kBlack}, {{0, -1.5f}, kGreen}};
  Look();
  for (const auto& [place, color] : cases) EXPECT_EQ(At(place), color) << place.x << ", " << place.y;
  // The photo has 10 pixels per unit. The sheet's right edge at -1.5 is x = 25, so -1.56 and -1.44
  // fall into the pixels 24 and 25, just inside and just outside.
  camera->target = photo;
  player.Step();
  for (const auto& [place, color] : cases)
    EXPECT_EQ(photo->ColorAt(camera->WorldToViewport(place)).ToHtml(), color) << place.x << ", " << place.y;
}

// A stencil of 8 bits tells 256 values apart, so 300 masks force it to use values again. Squares
// of 0.22 on a grid of 0.24 don't touch. A place 0.09 above the middle is inside the square, which
// reaches 0.11, but outside the mask, which reaches 0.06.
TEST_F(DrawTest, MoreMasksThanTheStencilHasValues) {
  auto place = [](int i) {
    return Vec2{-3.6f + 0.24f * static_cast<float>(i % 30), -1.2f + 0.24f * static_cast<float>(i / 30)};
  };
  constexpr int kMany = 300;
  for (int i = 0; i < kMany; ++i) {
    auto group = Group(i);
    Mask(place(i), 0.12f, group->transform);
    Square(Color::Red, place(i), 0.22f, group->transform)->mask = MaskInteraction::InsideMask;
  }
  Look();
  for (int i = 0; i < kMany; ++i) {
    EXPECT_EQ(At(place(i)), kRed) << i;
    EXPECT_EQ(At(place(i) + Vec2{0, 0.09f}), kBlack) << i;
  }
}

// The first mask covers x from -1.5 to 0.5 for any order, the second from -0.5 to 1.5 for order 2
// alone. So x = 1 shows the green row but neither the red one before it nor the blue one after it,
// and the first mask must still work once the second is done.
TEST_F(DrawTest, AMaskStillCutsAfterOneThatOverlapsIt) {
  Mask({-0.5f, 0}, 2);
  auto limited = Mask({0.5f, 0}, 2);
  limited->limited = true;
  limited->backOrder = limited->frontOrder = 2;
  int order = 0;
  for (const Color& color : {Color::Red, Color::Green, Color::Blue}) {
    // Uses order before it is raised below: the rows lie at 0.5, 0 and -0.5 and get the orders 1,
    // 2 and 3.
    auto row = Square(color, {0, 0.5f - 0.5f * static_cast<float>(order)});
    row->transform->SetLocalScale({4, 0.2f, 1});
    row->order = ++order;
    row->mask = MaskInteraction::InsideMask;
  }
  Look();
  EXPECT_EQ(At({-1, 0.5f}), kRed);
  EXPECT_EQ(At({1, 0.5f}), kBlack);
  EXPECT_EQ(At({1, 0}), kGreen);
  EXPECT_EQ(At({-1, -0.5f}), kBlue);
  EXPECT_EQ(At({1, -0.5f}), kBlack);
}

// Alphas of nested groups multiply: 0.5 * 0.5 of 255 is about 64, or 40 in hex, and 0.5 alone
// gives 80. The view ends 0.5 from its middle while the red square in it reaches 1, so both
// outside places would be red without clipping.
TEST_F(DrawTest, GroupsFadeAndScrollViewsClip) {
  Ref<Transform> inner = SceneObject::Create("Inner")->transform;
  Ref<SceneObject> outer = SceneObject::Create("Outer");
  inner->SetParent(outer->transform);
  outer->Add<CanvasGroup>()->alpha = inner->object->Add<CanvasGroup>()->alpha = 0.5f;
  Square(Color::White, {-2, 0}, 1, inner);
  Square(Color::White, {-0.5f, 0}, 1, outer->transform);

  Ref<RectTransform> view = CreateUi("View", nullptr);
  view->SetSize({1, 1});
  view->SetPosition(Vec2{2, 0});
  view->object->Add<ScrollView>();
  Square(Color::Red, {}, 2, view);
  Look();
  EXPECT_EQ(At({-2, 0}), "#404040");
  EXPECT_EQ(At({-0.5f, 0}), "#808080");
  EXPECT_EQ(At({2.4f, 0.4f}), kRed);
  for (Vec2 outside : {Vec2{2.6f, 0}, Vec2{2, -0.6f}}) EXPECT_EQ(At(outside), kBlack);
}

// A picture of 3 x 3 fields: red corners, green sides, a blue middle.
static Ref<Sprite> Frame(int field) {
  std::vector<uint8_t> pixels;
  for (int y = 0; y < 3 * field; ++y) {
    for (int x = 0; x < 3 * field; ++x) {
      bool isMiddleX = x / field == 1, isMiddleY = y / field == 1;
      bool isCorner = !isMiddleX && !isMiddleY, isCenter = isMiddleX && isMiddleY;
      for (bool channel : {isCorner, !isCorner && !isCenter, isCenter, true}) pixels.push_back(channel ? 255 : 0);
    }
  }
  float size = 3 * static_cast<float>(field);
  auto sprite = Sprite::Create(Texture::FromPixels(3 * field, 3 * field, pixels), {0, 0, size, size}, {0, 0}, 40);
  sprite->left = sprite->right = sprite->top = sprite->bottom = static_cast<float>(field);
  return sprite;
}

// Sliced corners stay 0.5 units wide while the rest stretches. If the whole picture were stretched
// to 3 by 2, its corners would be 1 wide and (-2.4, -0.6) red instead of green. Tiled copies
// repeat every 1.5 units, so the middles lie 0.75 and 2.25 from the left edge.
TEST_F(DrawTest, SpritesFillASize) {
  auto sliced = Square(Color::White, {-3, -1}), tiled = Square(Color::White, {1, -1});
  sliced->sprite = tiled->sprite = Frame(20);  // 1.5 units
  sliced->mode = DrawMode::Sliced;
  tiled->mode = DrawMode::Tiled;
  sliced->size = tiled->size = {3, 2};
  Look();
  for (Vec2 corner : {Vec2{-2.6f, -0.6f}, Vec2{-0.4f, 0.6f}}) EXPECT_EQ(At(corner), kRed);
  for (Vec2 side : {Vec2{-2.4f, -0.6f}, Vec2{-0.6f, 0.6f}, Vec2{-2.6f, 0}}) EXPECT_EQ(At(side), kGreen);
  EXPECT_EQ(At({-1.5f, 0}), kBlue);
  EXPECT_EQ(At({1.75f, -0.25f}), kBlue);
  EXPECT_EQ(At({3.25f, -0.25f}), kBlue);
  EXPECT_EQ(At({1.25f, 0.75f}), kRed) << "the second row is cut after its first field";
  EXPECT_EQ(sliced->WorldBounds(), (Rect{-3, -1, 3, 2}));
}

// Clear pixels are often black underneath: where they are mixed with their neighbours nothing may darken.
TEST_F(DrawTest, EdgesDontDarken) {
  std::vector<uint8_t> pixels(16 * 16 * 4, 0);
  // Red and alpha are set in the inner 8 by 8 pixels; the rest stays clear black. With a red
  // background, any mixing with that black shows as a darker pixel.
  for (size_t y = 4; y < 12; ++y)
    for (size_t x = 4; x < 12; ++x)
      for (size_t i : {0, 3}) pixels[(y * 16 + x) * 4 + i] = 255;
  camera->background = Color::Red;
  // The sprites are 4, 16 and 120 screen pixels wide for 16 of their own, so they are shrunk, kept
  // and enlarged. The angle makes samples fall between pixels.
  for (float size : {0.1f, 0.4f, 3.0f}) {
    auto spot = Square(Color::White, {size, 0});
    spot->sprite = Sprite::Create(Texture::FromPixels(16, 16, pixels), {0, 0, 16, 16}, {0.5f, 0.5f}, 16 / size);
    spot->transform->SetAngle(30);
  }
  Look();
  for (int y = 0; y < seen.height; ++y)
    for (int x = 0; x < seen.width; ++x) ASSERT_EQ(AtPixel(x, y), kRed) << x << ", " << y;
}

// More than six pixels of the checkerboard fall on one of the screen, 256 / 40 = 6.4. Taking a
// single one would give 0 or 255; their average is about 128. The columns looked at stay within
// the square, which spans 140 to 180.
TEST_F(DrawTest, SmallPicturesStaySmooth) {
  std::vector<uint8_t> pixels;
  for (int y = 0; y < 256; ++y)
    for (int x = 0; x < 256; ++x) pixels.insert(pixels.end(), {static_cast<uint8_t>((x + y) % 2 * 255), 0, 0, 255});
  auto fine = Square(Color::White);
  fine->sprite =
      Sprite::Create(Texture::FromPixels(256, 256, pixels), {0, 0, 256, 256}, {0.5f, 0.5f}, 256);  // 40 pixels wide
  Look();
  int least = 255, most = 0;
  for (int x = 145; x < 175; ++x) {
    least = std::min<int>(least, seen.At(x, 80)[0]);
    most = std::max<int>(most, seen.At(x, 80)[0]);
  }
  EXPECT_NEAR(least, 128, 6);
  EXPECT_NEAR(most, 128, 6);
}

TEST_F(DrawTest, CamerasShowWhatTheyAreSetTo) {
  auto square = Square(Color::Red, {3.5f, 0});
  square->object->layer = 3;
  Look();
  EXPECT_EQ(At({3.5f, 0}), kRed);

  camera->cullingMask = ~(1 << 3);
  Look();
  EXPECT_EQ(At({3.5f, 0}), kBlack);

  // Draws after the first camera and keeps its picture, because it doesn't clear. It shows 80
  // pixels per unit, so the square reaches 40 pixels from the middle. At still measures with the
  // first camera, where that is 1 unit: 0.9 is red and 1.1 is black.
  auto second = SceneObject::Create("Second")->Add<Camera>();
  second->depth = 1;
  second->clears = false;
  second->halfHeight = 1;  // twice as large
  second->SetPosition(Vec2{3.5f, 0});
  second->transform->SetAngle(90);
  Look();
  EXPECT_EQ(At({0, 0.9f}), kRed);
  EXPECT_EQ(At({0, 1.1f}), kBlack);

  Destroy(second->object);
  // Now 240 pixels show 4 units, 60 each, so the width is 320 / 60 = 16 / 3 units.
  Screen::SetSize(320, 240);  // squarer: the height shows as much as before, the width less
  EXPECT_EQ(camera->View(), (Rect{-8.0f / 3, -2, 16.0f / 3, 4}));
  Look();
  EXPECT_EQ(seen.height, 240);
}

TEST_F(DrawTest, TheMainCameraIsLookedUpAtEachUse) {
  Ref<SceneObject> second = SceneObject::Create("Second");
  second->tag = "MainCamera";
  second->Add<Camera>();
  EXPECT_EQ(Camera::Main(), camera);
  camera->SetActive(false);
  EXPECT_EQ(Camera::Main(), second->Get<Camera>());
  // Takes effect at once: the next line finds no camera without a step in between.
  Destroy(second);
  EXPECT_FALSE(Camera::Main());
  SceneObject::Create("Events")->Add<EventSystem>();
  Square(Color::Red);
  player.Tap(Vec2{100, 100});
  Look();
  EXPECT_EQ(AtPixel(160, 80), kBlack) << "nothing is seen, and nothing breaks";
  // The message is built only when the check fails, so errors[0] isn't read from an empty list.
  EXPECT_TRUE(player.errors.empty()) << player.errors[0];
}

TEST_F(DrawTest, PlacesOnScreenAndInTheWorldMatch) {
  camera->SetPosition(Vec3{1, 2, -10});
  camera->transform->SetAngle(30);
  Vec2 pixels{40, 130};
  Vec3 world = camera->ScreenToWorld(pixels);
  EXPECT_EQ(world.z, 0);
  EXPECT_NEAR(Distance(camera->WorldToScreen(world), pixels), 0, 0.01f);
  // The pixel is 120 left of the middle and 50 above it, so 130 away, or 3.25 units. Turning and
  // moving the camera must not change that.
  EXPECT_NEAR(Distance(world, camera->Position()), Distance(pixels, {160, 80}) / 40, 0.01f);
}

// The pictures overlap and their files alternate, so they can't be regrouped by file without
// changing what covers what. One call is possible only if the six files share a texture.
TEST_F(DrawTest, SmallPicturesOfManyFilesAreOneDrawCall) {
  const char* names[] = {"bear", "apple", "cat", "car", "fish", "sun"};
  for (int i = 0; i < 60; ++i) {
    auto picture = Square(Color::White, {-3.9f + 0.13f * static_cast<float>(i), 0}, 1.1f);
    picture->sprite = Assets::Find<Sprite>(names[i % 6]);
    ASSERT_TRUE(picture->sprite) << names[i % 6];
  }
  Look();
  EXPECT_EQ(DrawCallsOfLastFrame(), 1);
}

// What is clear in a large picture isn't drawn, nor what it hides: nobody may see that.
TEST_F(DrawTest, LargePicturesHideJustWhatTheyCover) {
  Square(Color::Red, {0, 0, 1}, 8);
  auto hills = Square(Color::White, {}, 0.5f);
  hills->sprite = Assets::Find<Sprite>("hills_near");
  // Returns a copy, since the next Look overwrites seen. An angle of 0.001 degrees moves nothing
  // by a visible amount, but it leads to the other way of drawing, which serves as the measure.
  auto look = [&](float degrees) {
    hills->transform->SetAngle(degrees);
    Look();
    return seen;
  };
  look(0);  // reads it
  const Ref<Material> shape = Material::Create("test_shape");
  // Half transparent, flipped, scaled and with another material: in these cases too, the parts
  // must land where the whole picture has them, and what shines through must not be left out.
  for (auto [alpha, flips, scale, material] : {std::tuple(1.0f, false, 0.5f, Ref<Material>()),
                                               {0.5f, false, 0.5f, nullptr},
                                               {1.0f, true, 0.8f, nullptr},
                                               {0.5f, true, 0.8f, shape}}) {
    hills->material = material;
    hills->SetAlpha(alpha);
    hills->flipX = flips;
    hills->transform->SetLocalScale(scale);
    const Pixels inParts = look(0), whole = look(0.001f);  // one that is turned is drawn as it is
    int apart = 0;
    // Goes through the bytes of a row, four for each pixel, so a difference in any channel counts.
    for (int y = 0; y < seen.height; ++y)
      for (int x = 0; x < seen.width * 4; ++x)
        apart = std::max(apart, std::abs(inParts.At(0, y)[x] - whole.At(0, y)[x]));
    EXPECT_LE(apart, 3) << alpha << (flips ? " flipped" : "");
    EXPECT_EQ(At({0, 1.9f}), kRed);
    EXPECT_NE(At({0, -0.5f}), kRed);
  }
}

// The sheet is 4 by 2 units at 40 pixels each. Rubbing from x = 0 covers -2 to -1 in the world,
// and from x = 60 it covers -0.5 to 0.5. Painting over white leaves the sheet opaque; after
// erasing, the red square behind must be drawn again, although it was hidden in the Look before.
TEST_F(DrawTest, ASheetHidesWhatLiesBehindUntilAHoleIsRubbedIntoIt) {
  Square(Color::Red, {0, 0, 1}, 4);
  const Ref<RenderTexture> sheet = RenderTexture::Create(camera, 160, 80);
  sheet->Fill(Color::White);
  Square(Color::White)->sprite = Sprite::Create(sheet, {0, 0, 160, 80}, {0.5f, 0.5f}, 40);
  auto rub = [&](Blend blend, float x) {
    const Ref<Material> finger = Material::Create("sprite");
    finger->blend = blend;
    CommandList commands;
    commands.SetViewport({x, 20, 40, 40});
    commands.Cover(finger);
    commands.Run(sheet);
    Look();
  };
  rub(Blend::Over, 0);
  EXPECT_EQ(At({-1.5f, 0}), kWhite);
  rub(Blend::Erase, 60);
  EXPECT_EQ(At({0, 0}), kRed);
  EXPECT_EQ(At({1.5f, 0}), kWhite);
}

TEST_F(DrawTest, APhotoShowsWhatIsSmallAndWasNeverSeen) {
  // Finishes a frame before the apple exists. Render is then called without a step, so the picture
  // has to be there within that very call. The clear background makes alpha tell whether it is.
  Look();
  Square(Color::White, {}, 0.3f)->sprite = Assets::Find<Sprite>("apple");
  auto photographer = SceneObject::Create("Photographer")->Add<Camera>();
  photographer->halfHeight = 2;
  photographer->background = Color::Clear;
  const Ref<RenderTexture> photo = photographer->target = RenderTexture::Create(photographer, 80, 40);
  photographer->Render();
  EXPECT_GT(photo->ColorAt({0.5f, 0.5f}).a, 0.9f);
}

TEST(ScenePictures, ASceneOpensWhenItsPicturesAreThere) {
  TestFolder folder;
  // Writes a scene with one object that bears the scene's name, so FindObject tells whether the
  // scene is open.
  auto write = [&](const std::string& scene, const std::string& sprite) {
    folder.Write("content/scenes/" + scene + ".json",
                 R"({"objects": [{"name": ")" + scene + R"(", "SpriteRenderer": {"sprite": ")" + sprite + R"("}}]})");
  };
  write("Meadow", "ground_grass");
  write("Beach", "sea");
  AppOptions options = folder.Quiet();
  options.draws = true;
  Player player(options);
  SceneObject::Create("Camera")->Add<Camera>();
  player.Step(2);

  SceneOperation load = Scenes::Load("Meadow");
  size_t bytes = 0;
  // Notes at the moment of opening how much has been read from files. Asking after the steps would
  // also count what drawing itself reads.
  load.OnDone([&](bool) { bytes = TextureStore::Get()->BytesFromFiles(); });
  player.Step();
  EXPECT_FALSE(load.IsDone());
  player.Step(5);
  EXPECT_TRUE(FindObject("Meadow"));
  EXPECT_GT(bytes, 0u) << "before it was drawn";

  load = Scenes::Load("Beach");
  player.Step();
  // The load is still waiting for its picture here. It has to end as done all the same, without
  // the scene appearing afterwards.
  Scenes::Unload("Beach");
  player.Step(5);
  EXPECT_TRUE(load.IsDone());
  EXPECT_FALSE(FindObject("Beach")) << "unloaded while it waited";
}

TEST(ScenePictures, WhatAHiddenThingShowsIsReadBeforeItIsSeen) {
  Player player(Drawing());
  SceneObject::Create("Camera")->Add<Camera>();
  player.Step(2);
  const size_t before = TextureStore::Get()->BytesFromFiles();
  auto card = SceneObject::Create("Card")->Add<SpriteRenderer>();
  // Hidden in two ways, inactive and fully transparent, so nothing of it is drawn that could cause
  // the reading.
  card->SetActive(false);
  card->SetAlpha(0);
  card->sprite = Assets::Find<Sprite>("sea");
  player.Step();
  EXPECT_TRUE(player.WaitUntil(ArePicturesThere, 5));
  EXPECT_GT(TextureStore::Get()->BytesFromFiles(), before);
}

// Pictures come and go all day long.
TEST(PagePackerTest, NothingOverlapsAndRoomIsUsedAgain) {
  struct Taken {
    PagePacker::Spot spot;
    Rect area;
  };
  constexpr int kPage = 256;
  PagePacker packer(kPage);
  RandomGenerator random(3);
  std::vector<Taken> taken;
  int most = 0;
  for (int i = 0; i < 3000; ++i) {
    // Beyond 40 pictures one must go, and otherwise one goes in about a third of the rounds, so
    // there are at most 41 at a time. The spot is given back before erase ends the iterator's
    // life.
    if (taken.size() > 40 || (!taken.empty() && random.Range(0, 3) == 0)) {
      auto gone = taken.begin() + random.Range(0, static_cast<int>(taken.size()));
      packer.Free(gone->spot);
      taken.erase(gone);
      continue;
    }
    const int width = random.Range(1, 90), height = random.Range(1, 90);
    const PagePacker::Spot spot = packer.Take(width, height);
    // A hair smaller, since neighbours may touch.
    const Rect area{spot.x + 0.1f, spot.y + 0.1f, width - 0.2f, height - 0.2f};
    ASSERT_LE(area.Max().x, kPage);
    ASSERT_LE(area.Max().y, kPage);
    // Places are compared within a page, since the same place on two pages is no overlap.
    for (auto& other : taken) ASSERT_FALSE(other.spot.page == spot.page && other.area.Overlaps(area)) << i;
    taken.push_back({spot, area});
    most = std::max(most, packer.Pages());
  }
  EXPECT_LE(most, 5);  // 40 pictures of 45 x 45 fill 1.3 pages
  for (auto& each : taken) packer.Free(each.spot);
  // Pages without pictures are given up, and counting starts at 0 again.
  EXPECT_EQ(packer.Pages(), 0);
  EXPECT_EQ(packer.Take(kPage, kPage).page, 0);
}

// The first two fill a page exactly, 200 + 56 = 256. The four small ones need at most 10 + 20 + 40
// + 80 = 150 of the 200 rows set free, so none may open a second page.
TEST(PagePackerTest, SmallPicturesShareTheRoomThatALargeOneLeft) {
  PagePacker packer(256);
  const PagePacker::Spot large = packer.Take(256, 200);
  packer.Take(256, 56);
  packer.Free(large);
  for (int height : {10, 20, 40, 80}) EXPECT_EQ(packer.Take(100, height).page, 0) << height;
}

}  // namespace lumo
