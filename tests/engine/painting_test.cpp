/*
 * Draws small pictures of plain colours and compares single pixels with results worked out by
 * hand. The helpers make textures, meshes and materials; the fixture adds a player, a main camera
 * and a command list. A test either paints into a render texture, by a copy, a list or a camera,
 * and reads it with ColorAt, or steps the player and reads the screen with SeenAt. Errors gather
 * in the player and fail the test at its end, unless the test takes them out. The last fixture
 * runs the same calls with drawing switched off.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/draw/coming_pixels.h"
#include "engine/draw/command_list.h"
#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/census.h"
#include "engine/player/looking.h"

// Materials, render textures and command lists, judged by their pixels.

namespace lumo {
namespace {

const Color kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1}, kBlack{0, 0, 0}, kWhite, kClear{0, 0, 0, 0};
const Color kGrayOfRed{0.3f, 0.3f, 0.3f};
constexpr int kHiddenLayer = 5;

testing::AssertionResult Is(Color seen, Color wanted) {
  // The largest difference of a channel decides. 0.02 is about 5 steps of 255, so a half stored as
  // 127 or 128 passes as 0.5.
  const bool isNear = std::max({std::abs(seen.r - wanted.r), std::abs(seen.g - wanted.g), std::abs(seen.b - wanted.b),
                                std::abs(seen.a - wanted.a)}) < 0.02f;
  if (isNear) return testing::AssertionSuccess();
  return testing::AssertionFailure() << seen.ToHtml() << " at alpha " << seen.a << ", not " << wanted.ToHtml();
}

Ref<Texture> Painted(int width, int height, const std::function<Color(int x, int y)>& colorAt) {
  std::vector<uint8_t> rgba;
  for (int i = 0; i < width * height; ++i) {
    // Pixels go row by row, so in a width of 32 the index 33 is x 1, y 1. The parts must lie
    // between 0 and 1, and the cast below cuts: 0.5 becomes 127.
    const Color color = colorAt(i % width, i / width);
    for (float part : {color.r, color.g, color.b, color.a}) rgba.push_back(static_cast<uint8_t>(part * 255));
  }
  return Texture::FromPixels(width, height, rgba);
}

// Above red and green, below blue and nothing.
Ref<Texture> Quarters() {
  return Painted(32, 32, [](int x, int y) { return y < 16 ? (x < 16 ? kRed : kGreen) : (x < 16 ? kBlue : kClear); });
}

Ref<Mesh> SquareMesh(float half) {
  Ref<Mesh> mesh = Mesh::Create();
  // The corners are lower left, lower right, upper left and upper right. Both triangles run
  // clockwise and share the diagonal from upper left to lower right. half is half a side, so 0.3
  // gives a square 0.6 wide.
  mesh->vertices = {{-half, -half}, {half, -half}, {-half, half}, {half, half}};
  mesh->triangles = {0, 2, 1, 2, 3, 1};
  mesh->uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  return mesh;
}

Ref<Material> Colored(Color color, const char* shader = "sprite") {
  Ref<Material> material = Material::Create(shader);
  material->SetColor(color);
  return material;
}

// The main camera shows 8 by 4 units on black, and not the hidden layer.
class PaintingTest : public testing::Test {
 protected:
  explicit PaintingTest(AppOptions options = WithDrawing(160, 80)) : player(options) {
    owner = SceneObject::Create("Camera");
    owner->tag = "MainCamera";
    Ref<Camera> main = owner->Add<Camera>();
    // On 160 by 80 pixels this makes 20 pixels a unit.
    main->halfHeight = 2;
    main->background = kBlack;
    main->cullingMask = ~(1 << kHiddenLayer);
  }
  // Runs while player still lives. A test that provokes errors must empty player.errors first, and
  // one that checks nothing else still fails here if a shader doesn't compile.
  ~PaintingTest() override { EXPECT_EQ(player.errors, std::vector<std::string>()); }

  Ref<RenderTexture> Sheet(int size = 32, int samples = 1) { return RenderTexture::Create(owner, size, size, samples); }
  // Two units wide.
  Ref<SpriteRenderer> Show(const Ref<Texture>& texture, Vec2 place = {}, int layer = 0) {
    auto shown = SceneObject::Create("Picture")->Add<SpriteRenderer>();
    // Only the width is read, so the texture has to be square. At 32 pixels the sprite gets 16
    // pixels a unit and is 2 units wide.
    const auto size = static_cast<float>(texture->width);
    shown->sprite = Sprite::Create(texture, {0, 0, size, size}, {0.5f, 0.5f}, size / 2);
    shown->SetPosition(place);
    shown->object->layer = layer;
    return shown;
  }
  // Sees two by two units, clears nothing, and draws only when asked.
  Ref<Camera> CameraFor(const Ref<RenderTexture>& target, int cullingMask = 0) {
    auto camera = SceneObject::Create("Painter")->Add<Camera>();
    camera->target = target;
    camera->halfHeight = 1;
    camera->clears = false;
    // With the default mask of 0 the camera sees no layer, so only the lists attached to it paint.
    camera->cullingMask = cullingMask;
    camera->SetEnabled(false);
    return camera;
  }

  Player player;
  Ref<SceneObject> owner;
  // Keeps its commands after a run, until Clear. As the last member it is destroyed before player.
  CommandList list;
};

TEST_F(PaintingTest, WhatEachShaderShows) {
  const Ref<Texture> quarters = Quarters(),
                     upperHalf = Painted(8, 8, [](int, int y) { return y < 4 ? kWhite : kClear; });
  // The dot fills the pixels 8 to 15 both ways.
  const Ref<Texture> dot = Painted(32, 32, [](int x, int y) { return x / 8 == 1 && y / 8 == 1 ? kRed : kClear; });
  // Places count from the lower left, unlike the rows in Painted, so y 0.75 lies in the upper half
  // of the picture.
  const Vec2 upperLeft{0.25f, 0.75f}, upperRight{0.75f, 0.75f}, lowerLeft{0.25f, 0.25f}, lowerRight{0.75f, 0.25f};
  // The dot ends at pixel 16. besideDot is 2.5 pixels away and within the outline's default
  // distance, farFromDot is 5.5 away and is reached only when _OutlineDist is 7.
  const Vec2 onDot{0.375f, 0.625f}, besideDot{18.5f / 32, 0.625f}, farFromDot{21.5f / 32, 0.625f};
  // values is the rest of the material's JSON and starts with a comma, unless it is empty. In the
  // scroll cases the picture wraps: a tiling of 2 reads place 0.375 at 0.75, which is green, and
  // 0.625 at 1.25, which is 0.25 again and red.
  struct Case {
    const char* shader;
    std::string values;
    Ref<Texture> picture;
    std::vector<std::pair<Vec2, Color>> seen;
  } cases[] = {
      {"sprite", "", quarters, {{upperLeft, kRed}, {upperRight, kGreen}, {lowerLeft, kBlue}, {lowerRight, kClear}}},
      {"sprite",
       R"(, "colors": {"_Color": [1, 0, 1, 0.5]})",
       quarters,
       {{upperLeft, kRed.WithAlpha(0.5f)}, {upperRight, kBlack.WithAlpha(0.5f)}}},
      {"grayscale", "", quarters, {{upperLeft, kGrayOfRed}, {lowerRight, kClear}}},
      {"silhouette", R"(, "colors": {"_Color": "#00f"})", quarters, {{upperLeft, kBlue}, {lowerRight, kClear}}},
      {"outline", R"(, "colors": {"_Color": "#00f"})", dot, {{onDot, kRed}, {besideDot, kBlue}, {farFromDot, kClear}}},
      {"outline", R"(, "numbers": {"_OutlineDist": 7, "_Picture": 0})", dot, {{onDot, kClear}, {farFromDot, kWhite}}},
      {"outline", R"(, "numbers": {"_Picture": 0}, "colors": {"_FillColor": "#0f0"})", dot, {{onDot, kGreen}}},
      {"reveal", "", quarters, {{upperLeft, kRed}, {lowerLeft, {0.114f, 0.114f, 0.114f}}, {lowerRight, kClear}}},
      {"reveal", R"(, "numbers": {"_Cover": 0})", quarters, {{upperLeft, kRed}, {lowerLeft, kClear}}},
      {"scroll", R"(, "vectors": {"_Offset": [0.5, 0]})", quarters, {{upperLeft, kGreen}, {upperRight, kRed}}},
      {"scroll", R"(, "vectors": {"_Tiling": [2, 1]})", quarters, {{{0.375f, 0.75f}, kGreen}, {{0.625f, 0.75f}, kRed}}},
      {"scroll",
       R"(, "numbers": {"_Move": 0.5, "_Speed": 0.5})",
       quarters,
       {{{0.375f, 0.75f}, kGreen}, {{0.875f, 0.75f}, kRed}}},
      {"scroll",
       R"(, "numbers": {"_AnimationTime": 9002}, "vectors": {"_MinMax": [0, 1, 0.25]})",
       quarters,
       {{upperLeft, kGreen}}},
      {"brush",
       R"(, "colors": {"_Color": "#f00"})",
       quarters,
       {{{0.5f, 0.5f}, kRed}, {{0.5f, 0.2f}, kRed}, {{0.1f, 0.1f}, kClear}}},
      {"test_values",
       R"(, "numbers": {"_Red": 0}, "vectors": {"_GreenBlue": [1, 0]})",
       quarters,
       {{upperLeft, kGreen}}},
      {"test_values", "", quarters, {{upperLeft, {1, 0, 1}}}},  // nothing stays from the material before
  };
  const Ref<RenderTexture> sheet = Sheet();
  for (const Case& test : cases) {
    const std::string text = R"({"type": "Material", "shader": ")" + std::string(test.shader) + '"' + test.values + '}';
    Ref<Material> material = dynamic_cast<Material*>(Assets::Make(Data::Parse(text, "test"), "test"));
    // Every case gets the mask, though the reveal cases are there to show it: the picture appears
    // where the mask is opaque, above, and below lies its gray cover, 0.114 for blue, or nothing
    // if _Cover is 0.
    material->textures["_MaskTex"] = upperHalf;
    // A copy replaces the whole sheet, so one sheet can serve all cases.
    sheet->CopyFrom(test.picture, material);
    for (auto& [place, color] : test.seen)
      EXPECT_TRUE(Is(sheet->ColorAt(place), color)) << text << " at " << place.x << ", " << place.y;
  }
}

TEST_F(PaintingTest, EveryShaderOfTheContentCompiles) {
  const std::vector<std::string> files = Assets::FilesIn("shaders", ".glsl");
  // Without this an empty folder would pass.
  ASSERT_GE(files.size(), 7);
  for (const std::string& file : files)
    if (!file.ends_with("test_broken.glsl"))
      Sheet()->CopyFrom(Quarters(), Material::Create(std::filesystem::path(file).stem()));
}

TEST_F(PaintingTest, ABrokenShaderIsToldOnceWithFileAndLineAndThePictureStillShows) {
  Show(Quarters())->material = Assets::Find<Material>("test_broken");
  Show(Quarters(), {3, 0})->material = Material::Create("test_missing");
  // Three frames draw both pictures, yet each fault may be told just once, so two errors are
  // expected.
  player.Step(3);
  EXPECT_TRUE(Is(SeenAt({-0.5f, 0.5f}), kRed));
  // Taking the errors out also keeps the fixture's destructor content.
  const std::vector<std::string> errors = std::exchange(player.errors, {});
  ASSERT_EQ(errors.size(), 2);
  EXPECT_TRUE(errors[0].starts_with("shaders/test_broken.glsl:3")) << errors[0];
  EXPECT_TRUE(errors[1].starts_with("shaders/test_missing.glsl")) << errors[1];
}

TEST_F(PaintingTest, AMaterialOfTheContentNamesItsPicturesLikeSprites) {
  const Ref<Material> material = Assets::Find<Material>("test_apple_material");
  EXPECT_EQ(material->GetTexture("_MaskTex"), Assets::Find<Sprite>("apple")->texture);
  EXPECT_EQ(material->GetVector("_Offset"), (Vec4{1, 2}));
  EXPECT_EQ(material->blend, Blend::Add);
  EXPECT_FALSE(Assets::Find<Material>("test_missing"));
}

TEST_F(PaintingTest, ARenderersOwnValuesLieOverTheSharedOnes) {
  const Ref<Material> shared = Material::Create("test_values");
  auto left = Show(Quarters(), {-3, 0}), middle = Show(Quarters());
  left->material = middle->material = shared;
  middle->OwnMaterial()->numbers["_Red"] = 0;
  auto right = Show(Quarters(), {3, 0});
  right->material = middle->material;  // as a copy of the object has it
  right->OwnMaterial();
  // right took its own material while _Red was 0 and must keep that, so this change may reach
  // middle alone.
  middle->OwnMaterial()->numbers["_Red"] = 0.5f;
  // Set after the own materials were made, yet all three show it: what a renderer hasn't set
  // itself is read from the shared material when it is drawn.
  shared->vectors["_GreenBlue"] = {1, 0};
  player.Step();
  EXPECT_TRUE(Is(SeenAt({-3, 0}), {1, 1, 0}));
  EXPECT_TRUE(Is(SeenAt({0, 0}), {0.5f, 1, 0}));
  EXPECT_TRUE(Is(SeenAt({3, 0}), kGreen));
}

TEST_F(PaintingTest, Blends) {
  const Color below{0.5f, 0.5f, 0, 1}, above{1, 0, 1, 0.5f};
  // Worked out with the alpha of 0.5, by which above counts as {0.5, 0, 0.5}. Add sums it with
  // below, Lighten takes the larger of each channel, Erase leaves 1 - 0.5 of the alpha below, and
  // Over gives 0.5 * 0.5 + 0.5 = 0.75 for red.
  const std::pair<Blend, Color> cases[] = {{Blend::Add, {1, 0.5f, 0.5f}},
                                           {Blend::Lighten, {0.5f, 0.5f, 0.5f}},
                                           {Blend::Erase, below.WithAlpha(0.5f)},
                                           {Blend::Replace, above},
                                           {Blend::Over, {0.75f, 0.25f, 0.5f}}};
  const Ref<RenderTexture> sheet = Sheet();
  const Ref<Material> material = Colored(above);
  list.Fill(below);
  list.Cover(material);
  // The list is recorded once. Each run reads the blend anew from the material.
  for (auto& [blend, mixed] : cases) {
    material->blend = blend;
    list.Run(sheet);
    EXPECT_TRUE(Is(sheet->ColorAt({0.5f, 0.5f}), mixed)) << EnumName(blend);
  }
}

TEST_F(PaintingTest, ACameraDrawsOnceNowWhatItsProjectionAndMasksLetThrough) {
  auto picture = Show(Quarters(), {10, 3}, kHiddenLayer);
  // Its red quarter would lie at {0.75, 0.25} of the sheet, where the check below wants nothing.
  Show(Quarters(), {11, 2});  // on another layer
  const Ref<RenderTexture> sheet = Sheet();
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.75f}), kClear));
  const Ref<Camera> camera = CameraFor(sheet, 1 << kHiddenLayer);
  camera->SetPosition(Vec2{10, 0});
  // Relative to the camera at {10, 0}: it sees x from 9 to 11 and y from 2 to 4, which the picture
  // fills exactly. So the world point {9.5, 3.5} is {0.25, 0.75} of the sheet.
  camera->projection = Rect{-1, 2, 2, 2};
  camera->Render();
  EXPECT_TRUE(Is(sheet->ColorAt(camera->WorldToViewport({9.5f, 3.5f})), kRed));
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.25f}), kBlue));
  EXPECT_TRUE(Is(sheet->ColorAt({0.75f, 0.25f}), kClear));
  EXPECT_EQ(camera->ScreenToWorld({32, 0}), Vec3(11, 2));

  auto mask = SceneObject::Create("Mask")->Add<SpriteMask>();
  mask->sprite = picture->sprite;
  // The empty quarter of the mask lies on the green one, so within the sheet only red gets through
  // and the rest shows the background.
  mask->SetPosition(Vec2{10, 4});  // its blue quarter lies on the red one
  picture->mask = MaskInteraction::InsideMask;
  camera->clears = true;
  camera->background = kWhite.WithAlpha(0.5f);
  camera->Render();
  // Comes after Render and must not reach the sheet: the camera is disabled, so the step doesn't
  // draw it again.
  picture->color = kBlack;
  Show(sheet);
  player.Step();
  EXPECT_TRUE(Is(SeenAt({-0.5f, 0.5f}), kRed));
  // White at alpha 0.5 over the black of the main camera.
  EXPECT_TRUE(Is(SeenAt({0.5f, 0.5f}), {0.5f, 0.5f, 0.5f}));
}

TEST_F(PaintingTest, AStrokeIsSeenInItsFrameAndSurvivesInItsTexture) {
  const Ref<RenderTexture> sheet = Sheet(64);
  sheet->Fill(kWhite);
  Show(sheet);
  const Ref<Camera> camera = CameraFor(sheet);
  // Even at this depth the sheet has to be painted before the main camera shows it, or the stroke
  // would be seen a frame late.
  camera->depth = 9;
  camera->SetEnabled(true);
  camera->Attach(list);
  const Ref<Material> brush = Colored(kGreen, "brush");
  const std::vector<Affine> stamps(300, StampAt({-0.5f, 0.5f}));
  // The stamps bring a colour of their own, red, which wins over the green of the brush.
  list.DrawStamps(SquareMesh(0.3f), stamps, brush, std::vector<Color>(300, kRed));
  player.Step();
  EXPECT_TRUE(Is(SeenAt({-0.5f, 0.5f}), kRed));
  // The sheet on the screen needs one call, so all 300 stamps must go in the other.
  EXPECT_EQ(DrawCallsOfLastFrame(), 2);

  // The camera doesn't clear its target, so the first stroke stays in the sheet though its
  // commands are gone.
  list.Clear();
  list.DrawMesh(SquareMesh(0.3f), StampAt({0.5f, -0.5f}), brush);
  player.drawsEveryFrame = false;  // a frame that nobody sees paints too
  player.Step();
  player.drawsEveryFrame = true;
  camera->SetEnabled(false);
  player.Step(3);
  EXPECT_TRUE(Is(SeenAt({-0.5f, 0.5f}), kRed));
  EXPECT_TRUE(Is(SeenAt({0.5f, -0.5f}), kGreen));
  EXPECT_TRUE(Is(SeenAt({0.5f, 0.5f}), kWhite));
}

TEST_F(PaintingTest, ListsRunInOrderAroundTheSceneAndReadMaterialsWhenTheyRun) {
  Show(Quarters(), {}, kHiddenLayer);
  const Ref<RenderTexture> sheet = Sheet();
  const Ref<Camera> camera = CameraFor(sheet, 1 << kHiddenLayer);
  const Ref<Material> paint = Colored(kRed);
  CommandList before;
  auto last = std::make_unique<CommandList>();
  before.Fill(kWhite);
  // If this lasted beyond its list, the scene and the other lists would be squeezed into one
  // pixel.
  before.SetViewport({0, 0, 1, 1});  // holds for this list alone
  Affine pose = StampAt({-0.5f, 0.5f});
  list.DrawMesh(SquareMesh(0.4f), pose, paint);
  last->DrawMesh(SquareMesh(0.1f), pose, nullptr, kBlue);
  // The list has copied the pose, so moving it now changes nothing. The material is only referred
  // to, so the black set next is what the square shows.
  pose = StampAt({9, 9});
  paint->SetColor(kBlack);
  camera->Attach(list);
  camera->Attach(*last);
  // Attached last but run first: white, then the scene, then list, then last. The black square
  // covers 0.05 to 0.45 of the sheet's width and the blue one 0.2 to 0.3, so 0.35 is black and
  // 0.25 blue.
  camera->Attach(before, CameraEvent::BeforeScene);
  camera->Render();
  EXPECT_TRUE(Is(sheet->ColorAt({0.75f, 0.25f}), kWhite));
  EXPECT_TRUE(Is(sheet->ColorAt({0.75f, 0.75f}), kGreen));
  EXPECT_TRUE(Is(sheet->ColorAt({0.35f, 0.75f}), kBlack));
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.75f}), kBlue));
  // A list that is destroyed leaves the camera without Detach, so the next Render must not touch
  // it.
  last.reset();
  camera->Detach(list);
  camera->Render();
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.75f}), kRed));
}

// As puzzles make their pieces: each into a cell of one texture, and all of that through a shader into another.
TEST_F(PaintingTest, AListDrawsSwitchedOffRenderersIntoCellsAndGoesOnInAnotherTarget) {
  auto piece = SceneObject::Create("Piece")->Add<MeshRenderer>();
  piece->mesh = SquareMesh(1);
  piece->SetPosition(Vec2{20, 20});
  piece->SetEnabled(false);
  const Ref<Material> picture = Material::Create("sprite"), gray = Material::Create("grayscale");
  picture->SetMainTexture(Quarters());
  const Ref<RenderTexture> cells = Sheet(64, 8), result = Sheet(64);
  gray->SetMainTexture(cells);
  // Whatever lies in the bounds of the piece fills the viewport, so its place at {20, 20} doesn't
  // matter.
  list.SetProjection(piece->WorldBounds());
  // Viewports count in pixels from the lower left, so this is the lower right cell of the 64 by 64
  // texture, and the next is the upper left one.
  list.SetViewport({32, 0, 32, 32});
  list.DrawRenderer(piece, picture);
  list.SetViewport({0, 32, 32, 32});
  // The material has no _GreenBlue of its own and takes it from the list. With the red of 1 that
  // the shader has by default this gives white.
  list.SetVector("_GreenBlue", {1, 1});
  list.DrawRenderer(piece, Material::Create("test_values"));
  // The new target starts with its whole area. If the last viewport still held, Cover would fill
  // just the upper left cell of result.
  list.SetTarget(result);
  list.Cover(gray);
  const Ref<Camera> camera = CameraFor(cells);
  camera->Attach(list);
  camera->Render();
  // Pixel 40, 24 is 8, 24 within the cell, the upper left quarter of the picture.
  EXPECT_TRUE(Is(cells->ColorAt({0.625f, 0.375f}), kRed));
  EXPECT_TRUE(Is(result->ColorAt({0.625f, 0.375f}), kGrayOfRed));
  EXPECT_TRUE(Is(result->ColorAt({0.25f, 0.75f}), kWhite));
  EXPECT_TRUE(Is(result->ColorAt({0.25f, 0.25f}), kClear));
}

TEST_F(PaintingTest, SeveralSamplesSmoothAnEdge) {
  list.DrawMesh(SquareMesh(0.5f), StampAt({}, 20), nullptr);
  for (int samples : {1, 8}) {
    const Ref<RenderTexture> sheet = Sheet(32, samples);
    list.Run(sheet);
    const Pixels pixels = sheet->Read();
    int halfCovered = 0;
    // Counts alphas from 1 to 254, since both 0 and 255 leave no remainder. Such pixels are partly
    // covered ones.
    for (int i = 0; i < 32 * 32; ++i) halfCovered += pixels.At(i % 32, i / 32)[3] % 255 != 0;
    EXPECT_EQ(halfCovered > 20, samples > 1) << halfCovered;
  }
}

TEST_F(PaintingTest, CopiesReplaceAllAndKeepThinLinesWhenTheyShrink) {
  const Ref<RenderTexture> sheet = Sheet(), plain = Sheet(), small = Sheet(8);
  sheet->Fill(kWhite);
  sheet->CopyFrom(Quarters());
  // The empty quarter has to replace the white; blended over it, white would remain.
  EXPECT_TRUE(Is(sheet->ColorAt({0.75f, 0.25f}), kClear));
  // Source and target are the same texture here, and the copy must still read the old pixels.
  sheet->CopyFrom(sheet, Material::Create("grayscale"));
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.75f}), kGrayOfRed));
  plain->Fill(kBlue);
  sheet->CopyFrom(plain);
  EXPECT_TRUE(Is(sheet->ColorAt({0.25f, 0.75f}), kBlue));
  sheet->CopyFrom(Painted(32, 32, [](int x, int) { return x % 4 == 0 ? kBlack : kWhite; }));
  small->CopyFrom(sheet);
  // Each pixel of small stands for four columns, one of them black, so the mean is 0.75. Reading
  // one point for each would lose the lines or make all black.
  EXPECT_TRUE(Is(small->ColorAt({0.5f, 0.5f}), {0.75f, 0.75f, 0.75f}));
}

TEST_F(PaintingTest, PixelsGoInAndComeOutAsFiles) {
  // A row takes 12 bytes, two pixels and four bytes of 9s that must be skipped. The colours are
  // multiplied by their alpha: green 128 at alpha 128 is full green at half alpha, and so the PNG
  // has to give it.
  const uint8_t rows[] = {255, 0, 0, 255, 0, 128, 0, 128, 9, 9, 9, 9, 0, 0, 255, 255, 0, 0, 0, 0, 9, 9, 9, 9};
  const Ref<RenderTexture> sheet = Sheet(2);
  sheet->SetPixels(rows, 12);
  const Pixels png = Pixels::Decode(sheet->Read().ToPng());
  EXPECT_TRUE(Is(png.ColorAt(0, 0), kRed));
  EXPECT_TRUE(Is(png.ColorAt(1, 0), kGreen.WithAlpha(0.5f)));  // no dark edge
  EXPECT_TRUE(Is(png.ColorAt(0, 1), kBlue));
  sheet->Fill(kRed);
  EXPECT_TRUE(Is(Pixels::Decode(sheet->Read().ToJpeg()).ColorAt(1, 1), kRed));
}

TEST(PictureFiles, AreRefusedByTheirSizeBeforeTheyAreDecoded) {
  const Pixels plain = Pixels::From(3, 2, std::vector<uint8_t>(24, 255));
  const std::string jpeg = plain.ToJpeg(), huge = "\x70\x01", webp("RIFF\x16\0\0\0WEBPVP8X\x0A\0\0\0\0\0\0\0", 24);
  struct Case {
    std::string file;
    size_t width, height;  // where two bytes of them stand
  };
  // A PNG has its width at 16 and its height at 20, four bytes each with the low ones last, hence
  // 18 and 22. In a JPEG, height and width stand 5 and 7 bytes after the start of the frame
  // marker. The WebP header has three bytes for each, low ones first, at 24 and 27, of which the
  // upper two are set.
  for (auto& [file, width, height] : {Case{plain.ToPng(), 18, 22},
                                      {jpeg, jpeg.find("\xFF\xC0") + 7, jpeg.find("\xFF\xC0") + 5},
                                      {webp + std::string(6, '\0'), 25, 28}}) {
    std::string bomb = file;
    // In PNG and JPEG the two bytes read as 28673. A square of that side would take over 3 GB as
    // RGBA, so the size must be refused before memory is asked for.
    bomb.replace(width, 2, huge).replace(height, 2, huge);
    try {
      Pixels::Decode(bomb);
      ADD_FAILURE() << "decoded";
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr("too large"));
    }
  }
  // The file without the change still decodes, so it was the size that was refused.
  EXPECT_EQ(Pixels::Decode(jpeg).width, 3);
}

TEST_F(PaintingTest, WhatIsGoneShowsNothingAndNothingMeantForItLandsOnTheScreen) {
  const Ref<SceneObject> game = SceneObject::Create("Game");
  const Ref<RenderTexture> sheet = RenderTexture::Create(game, 32, 32);
  sheet->Fill(kRed);
  Show(sheet, {-3, 0});
  auto quad = SceneObject::Create("Quad")->Add<MeshRenderer>();
  quad->mesh = SquareMesh(1);
  quad->OwnMaterial()->SetMainTexture(sheet);
  const Ref<Camera> painter = CameraFor(sheet);
  painter->clears = true;
  painter->background = kGreen;
  painter->depth = 9;
  painter->SetEnabled(true);
  // This list hangs on the main camera but paints into sheet, after the scene. That is why the
  // quad still shows the painter's green in the first frame, not blue.
  list.SetTarget(sheet);
  list.Cover(Colored(kBlue));
  Camera::Main()->Attach(list);
  player.Step();
  EXPECT_TRUE(Is(SeenAt({0, 0}), kGreen));
  Destroy(game);
  player.Step(2);
  EXPECT_FALSE(sheet);
  // With the sheet gone, neither the painter's green nor the blue of the list may fall on the
  // screen instead. The third place was empty from the start.
  for (float x : {-3.0f, 0.0f, 3.0f}) EXPECT_TRUE(Is(SeenAt({x, 0}), kBlack)) << x;
}

TEST_F(PaintingTest, ATextureIsClearToWhatIsDrawnIntoIt) {
  const Ref<RenderTexture> sheet = Sheet();
  sheet->CopyFrom(Quarters());
  // Its red quarter lies on {0.75, 0.25} of what the camera sees, so the sheet would turn red
  // there if it could read itself while being drawn.
  Show(sheet, {1, -1});
  CameraFor(sheet, -1)->Render();
  EXPECT_TRUE(Is(sheet->ColorAt({0.75f, 0.25f}), kClear));
}

TEST(Painting, PixelsReadInStripsAreThoseOfTheTexture) {
  for (const bool stepped : {true, false}) {
    AppOptions options = WithDrawing(160, 80);
    options.stepped = stepped;
    Player player(options);
    const Ref<SceneObject> owner = SceneObject::Create("Owner");
    const Ref<RenderTexture> painted = RenderTexture::Create(owner, 32, 32), plain = RenderTexture::Create(owner, 8, 8);
    painted->CopyFrom(Quarters());
    plain->Fill(kRed);
    for (const auto& texture : {painted, plain}) {
      const ComingPixels coming(texture);
      while (coming.KeepWaiting()) player.Step();
      const Pixels pixels = coming.Take();
      for (int y : {0, texture->height - 1})
        for (int x : {0, texture->width - 1}) EXPECT_TRUE(Is(pixels.ColorAt(x, y), texture->Read().ColorAt(x, y)));
      // Both textures are red at the upper left, so two equally empty results can't pass.
      EXPECT_TRUE(Is(pixels.ColorAt(0, 0), kRed));
    }
  }
}

static long MegabytesInUse() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  // The file counts in pages; with pages of 4 KiB, 256 make a megabyte.
  return resident / 256;
}

TEST_F(PaintingTest, AThousandTexturesComeAndGoInTheSameMemory) {
  const Ref<Texture> quarters = Quarters();
  long halfWay = 0;
  for (int i = 0; i < 1000; ++i) {
    const Ref<SceneObject> game = SceneObject::Create("Game");
    const Ref<RenderTexture> sheet = RenderTexture::Create(game, 512, 512);  // a megabyte
    list.Clear();
    list.DrawMesh(SquareMesh(0.02f), {}, nullptr, kRed, quarters);
    list.Run(sheet);
    // Odd rounds destroy the owner and even ones the texture itself. After one step both ways must
    // leave no render texture.
    i % 2 ? Destroy(game) : sheet->Destroy();
    player.Step();
    ASSERT_EQ(RenderTextures().size(), 0);
    if (i == 500) halfWay = MegabytesInUse();  // the checks of the debug build hold freed memory back until then
  }
  // 499 textures of a megabyte follow the measurement, so keeping even an eighth of them would
  // pass the limit.
  EXPECT_LT(MegabytesInUse() - halfWay, 60);
}

class PaintingUnseenTest : public PaintingTest {
 protected:
  PaintingUnseenTest() : PaintingTest(Player::Quiet()) {}
};

TEST_F(PaintingUnseenTest, WithoutDrawingAllRunsAndPicturesHaveTheirSize) {
  const Ref<RenderTexture> sheet = RenderTexture::Create(owner, 60, 40, 8);
  const Ref<Camera> camera = CameraFor(sheet, -1);
  camera->Attach(list);
  list.DrawMesh(SquareMesh(1), {}, Assets::Find<Material>("brush"), kRed);
  list.Run(sheet);
  camera->Render();
  sheet->CopyFrom(Quarters(), Assets::Find<Material>("outline"));
  sheet->Fill(kBlue);
  player.Step();
  const Pixels png = Pixels::Decode(sheet->Read().ToPng());
  EXPECT_EQ(std::pair(png.width, png.height), std::pair(60, 40));
  // Even without drawing, the colour of the last Fill comes back, here at the far corner of the 60
  // by 40 pixels.
  EXPECT_TRUE(Is(png.ColorAt(59, 39), kBlue));
  // The owner takes the sheet with it, as it does when drawing is on.
  Destroy(owner);
  player.Step();
  EXPECT_EQ(RenderTextures().size(), 0);
}

}  // namespace
}  // namespace lumo
