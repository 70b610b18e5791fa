#include <sys/resource.h>

#include <csignal>

#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/gallery/image_share_popup.h"
#include "app/startup/auto_module_starter.h"
#include "colouring/painting/splash_painting.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"
#include "painter.h"
#include "play/visitor.h"

namespace lumo::Colouring {
namespace {

using testing::SizeIs;

constexpr Color kRed{240 / 255.0f, 52 / 255.0f, 47 / 255.0f, 1};

bool IsNear(Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.1f; }

class ColouringTest : public testing::Test {
 protected:
  void Open(const std::string& name) {
    child.drawsEveryFrame = false;
    ASSERT_TRUE(OpenAlone(child, name));
    child.Step(2);
  }
  void OpenCow() {
    Open("ColouringFarm");
    OpenPage(child, 0);
  }
  void TakeRed(const std::string& tool) {
    Tap(child, tool);
    child.Tap(CircleInView(0));
  }
  void Leave() { LeavePicture(child); }
  void Undo() { Tap(child, "UndoButton"); }
  Color Seen(Vec2 world) {
    const Pixels seen = Look(child);
    const Vec2 from = world - Sheet().Min();
    return seen.ColorAt(static_cast<int>(from.x / Sheet().width * static_cast<float>(seen.width)),
                        static_cast<int>((1 - from.y / Sheet().height) * static_cast<float>(seen.height)));
  }
  static std::vector<std::string> Saved() { return Files::List(GalleryFiles::ImagePath()); }
  static std::string Bytes(const std::string& path) {
    std::string bytes;
    Files::Read(path, bytes);
    return bytes;
  }

  Child child{WithDrawing()};
  const Vec2 sky{4, 5}, ground{-1, -4.2f};
};

TEST_F(ColouringTest, EachToolLeavesAMarkOfItsOwnAndOneUndoTakesItBack) {
  Open("ColouringSheet");
  const Pixels blank = Look(child);
  std::vector<Pixels> marks;
  for (const auto& tool : FindFirst<PanelBrush>()->arrayBrushes) {
    TakeRed(tool->Name());
    child.Drag({-4, 0}, {4, 3}, 0.1f);
    const Pixels mark = Look(child);
    EXPECT_GT(Differences(blank, mark), 100) << tool->Name();
    for (const Pixels& other : marks) EXPECT_GT(Differences(other, mark), 100) << tool->Name();
    marks.push_back(mark);
    Undo();
    EXPECT_EQ(Differences(blank, Look(child)), 0) << tool->Name();
  }
}

TEST_F(ColouringTest, AFreeSheetIsBlankAndStaysTheChildsOwn) {
  for (const auto& [game, ground] : {std::pair("ColouringSheet", Color::White),
                                     {"ColouringGlow", Color::Black},
                                     {"ColouringSplash", Color::White},
                                     {"ColouringFun", Color::Black}}) {
    auto painted = [&] {
      const Pixels sheet = Look(child);
      int count = 0;
      for (int y = 0; y < sheet.height; ++y)
        for (int x = 0; x < sheet.width; ++x) count += !IsNear(sheet.ColorAt(x, y), ground);
      return count;
    };
    Open(game);
    EXPECT_EQ(painted(), 0) << game;
    for (float y = 0.06f; y < 1; y += 0.11f) child.Drag(OnSheet(0.02f, y), OnSheet(0.98f, y));
    child.Idle(1);
    EXPECT_GT(painted(), 9000) << game;
    child.Idle(3);
    EXPECT_FALSE(child.Heard("fx_children_cheer")) << game;
    if (FindObject("ClearButton"))
      for (int tap = 0; tap < 2; ++tap) Tap(child, "ClearButton");
    child.Idle(7);  // trails fade
    EXPECT_EQ(painted(), 0) << game;
    Leave();
  }
}

// As with "make inspect SCENE=Colouring".
TEST_F(ColouringTest, WhoOpensTheSceneAlonePaintsToo) {
  child.drawsEveryFrame = false;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("Colouring"));
  PlayModuleAlone();
  child.Wait(0.5f);
  child.Tap(FindFirst<ModuleGameGridIcon>());
  ASSERT_TRUE(child.WaitUntil([] { return static_cast<bool>(FindFirst<ColoringElementsLobby>()); }));
  OpenPage(child, 0);
  child.Drag(OnSheet(0.2f, 0.5f), OnSheet(0.8f, 0.5f));
  EXPECT_TRUE(System()->hasBeenDrawn);
}

TEST_F(ColouringTest, AFastStrokeIsUnderTheFingerAtOnceWithoutGapsOrCorners) {
  Open("ColouringSheet");
  TakeRed("Marker");
  child.drawsEveryFrame = true;
  child.Press({-8, -2});
  EXPECT_TRUE(IsNear(SeenAt({-8, -2}), kRed));
  child.MoveTo({0, -2});
  for (float x = -8; x <= 0; x += 0.1f) EXPECT_TRUE(IsNear(SeenAt({x, -2}), kRed)) << x;
  child.MoveTo({2, 6});
  EXPECT_TRUE(IsNear(SeenAt({2, 6}), kRed));
  EXPECT_FALSE(IsNear(SeenAt({1, 2}), kRed)) << "the straight way";
  EXPECT_TRUE(IsNear(SeenAt({1.94f, 0}), kRed)) << "the bow";
}

TEST_F(ColouringTest, ABalloonIsThrownAtTheTouchAndOneForEachUnitOfTheWay) {
  Open("ColouringSplash");
  child.Press({-2, 0});
  for (float x : {-1.2f, 0.3f, 1.5f}) child.MoveTo({x, 0});
  EXPECT_THAT(FindAll<ItemBalloon>(), SizeIs(4)) << "3.5 units";
}

TEST_F(ColouringTest, AStrokeStaysInTheRegionWhereItBegan) {
  OpenCow();
  TakeRed("Marker");
  child.Drag(sky, ground);
  EXPECT_TRUE(IsNear(Seen(Lerp(sky, ground, 0.1f)), kRed));
  EXPECT_TRUE(IsNear(Seen(ground), Color::White));
  Tap(child, "Bucket");
  child.Tap(ground);
  EXPECT_TRUE(IsNear(Seen(ground + Vec2{2, 0}), kRed));
  EXPECT_TRUE(IsNear(Seen(sky + Vec2{2, 0}), Color::White));
}

TEST_F(ColouringTest, OnlyAFingerThatDrawsKeepsOthersFromPainting) {
  constexpr int thumb = 5;
  const Vec2 edge{-10, -4};
  Open("ColouringSheet");
  TakeRed("Marker");
  child.Press(edge, thumb);
  child.Step(2);
  child.Drag({-4, 2}, {4, 2});
  EXPECT_TRUE(IsNear(Seen({0, 2}), kRed)) << "beside a thumb at rest";
  child.Release(thumb);
  child.Step(2);

  child.Press(edge, thumb);
  child.Step(2);
  child.MoveTo(edge + Vec2{0, 1}, thumb);
  child.Drag({-4, 0}, {4, 0}, 2);
  EXPECT_TRUE(IsNear(Seen({0, 0}), kRed)) << "beside one that has just slid";

  child.Press({-4, -2});
  child.Step(2);
  child.MoveTo({-2, -2});
  child.Step(2);
  child.Tap(Vec2{0, 5}, 3);
  child.MoveTo({4, -2});
  child.Step(2);
  EXPECT_TRUE(IsNear(Seen({2, -2}), kRed)) << "another hand ended the stroke";
  child.Release();
  child.Step(2);

  child.Press({5, -2});
  child.Tap(Vec2{0, 5}, 3);
  for (float x = 5; x <= 8; x += 0.5f) child.MoveTo({x, -2});
  child.Step(2);
  EXPECT_TRUE(IsNear(Seen({7, -2}), kRed)) << "a tap kept the finger beside it from drawing";
  child.Release();
  child.Step(2);

  const Vec2 palm{7, 1};
  const Color below = Seen(palm);
  child.Press({-4, -3});
  child.MoveTo({0, -3});
  child.Press(palm, 3);
  child.Wait(1);
  child.MoveTo({4, -3});
  child.Step(2);
  EXPECT_TRUE(IsNear(Seen(palm), below)) << "a palm that came as the finger paused painted";
  EXPECT_TRUE(IsNear(Seen({2, -3}), kRed)) << "and ended its stroke";
  child.Release(3);
  child.Release();
  child.Step(2);

  child.Press({-4, 4});
  child.Press({6, -3}, 3);
  for (float x = -4; x <= 4; x += 0.5f) {
    child.MoveTo({x, 4});
    child.MoveTo({7 + x / 4, -3}, 3);
  }
  EXPECT_TRUE(IsNear(Seen({0, 4}), kRed)) << "a palm came just after the finger";
}

TEST_F(ColouringTest, APalmThatSlidesFromTapToTapPaintsNothing) {
  OpenCow();
  TakeRed("Bucket");
  child.Press(ground, 3);
  child.Idle(2);
  child.Tap(CircleInView(2));
  child.Idle(1);
  child.Tap(sky);
  for (float x = 0; x <= 2; x += 0.2f) child.MoveTo(ground + Vec2{x, 0}, 3);
  EXPECT_TRUE(IsNear(Seen(ground), kRed));
}

// It slides as it comes down, and then goes along.
TEST_F(ColouringTest, APalmThatLayThereBeforeTakesNoStrokeAndNoSticker) {
  constexpr int palm = 3;
  const Vec2 below{6, -3};
  auto layPalm = [&] {
    child.Press(below, palm);
    for (float way = 0; way <= 1.5f; way += 0.1f) child.MoveTo(below + Vec2{way, 0}, palm);
    child.Wait(0.3f);
  };
  Open("ColouringSheet");
  TakeRed("Marker");
  layPalm();
  child.Press({-4, 2});
  for (float way = 0; way <= 6; way += 0.1f) {
    child.MoveTo(Vec2{-4 + way, 2}, 0);
    child.MoveTo(below + Vec2{1.5f + way / 2, 0}, palm);
  }
  EXPECT_TRUE(IsNear(Seen({1, 2}), kRed));
  for (int finger : {0, palm}) child.Release(finger);

  Tap(child, "Stickers");
  child.Idle(1);
  child.Press(below, palm);
  child.Wait(0.2f);
  child.Drag(CircleInView(3)->Position(), {-4, 5});
  child.Release(palm);
  EXPECT_THAT(FindAll<ItemSticker>(), testing::Contains(testing::Truly([](auto& sticker) {
                return Distance(Vec2(sticker->Position()), {-4, 5}) < 0.5f;
              })));
}

TEST_F(ColouringTest, AThumbThatRestsOnTheSheetIsSilentAndKeepsNoHintAway) {
  Open("ColouringSheet");
  auto hand = FindFirst<ChildHelper>();
  auto isShown = [&] { return hand->ShownHint().has_value(); };
  child.Press({-10, -4}, 5);
  child.Idle(4);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource(kPaintingSound));
  EXPECT_TRUE(child.IdleUntil(isShown, 15));
  child.Tap(Vec2{0, 2});
  EXPECT_FALSE(child.IdleUntil(isShown, 30)) << "who has begun needs none";
}

TEST_F(ColouringTest, WhoRubsASmallPlaceIsHeardAndNeedsNoHint) {
  OpenCow();
  TakeRed("Marker");
  child.Press(sky);
  for (int frame = 0; frame < 600; ++frame) {
    child.MoveTo(sky + Vec2{0.4f + 0.4f * std::sin(static_cast<float>(frame) / 5), 0});
    ASSERT_TRUE(ManagerSounds::GetPlayingAudioSource(kPaintingSound)) << frame;
    ASSERT_FALSE(FindFirst<ChildHelper>()->ShownHint()) << frame;
  }
}

TEST_F(ColouringTest, ATapWithTheFlatHandIsTakenBackAtOnceAndWipesNothing) {
  auto tap = [this](Vec2 place) {
    for (int finger : {0, 1, 2}) child.Press(place, finger);
    for (int finger : {0, 1, 2}) child.Release(finger);
  };
  OpenCow();
  TakeRed("Bucket");
  tap(sky);
  tap(FindObject("ClearButton")->transform->Position());
  EXPECT_TRUE(IsNear(Seen(sky), kRed)) << "the bin wants two taps";
  Undo();
  EXPECT_TRUE(IsNear(Seen(sky), Color::White));
}

TEST_F(ColouringTest, TheLittleFingerOnTheToolsCostsNoStrokeAndChoosesNone) {
  OpenCow();
  TakeRed("Marker");
  const Vec2 bucket = FindObject("Bucket")->transform->Position(), right = bucket + Vec2{0.9f, 0};
  child.Press(sky);
  child.Press(right, 3);
  for (float way = 0; way <= 3; way += 0.2f) {
    child.MoveTo(right - Vec2{std::min(way, 1.8f), 0}, 3);
    child.MoveTo(sky - Vec2{way, 0});
  }
  child.Release();
  child.Release(3);
  EXPECT_TRUE(IsNear(Seen(sky - Vec2{0.6f, 0}), kRed)) << "it took the stroke";
  child.Tap(ground);
  EXPECT_TRUE(IsNear(Seen(ground + Vec2{2, 0}), Color::White)) << "the bucket would fill all of it";
}

TEST_F(ColouringTest, OneChildChoosesAToolWhileAnotherDraws) {
  OpenCow();
  TakeRed("Marker");
  child.Press(FindObject("Bucket")->transform->Position(), 1);
  child.Press(sky);
  for (float way = 0; way <= 3; way += 0.2f) child.MoveTo(sky - Vec2{way, 0});
  child.Release(1);
  child.Release();
  child.Tap(ground);
  EXPECT_TRUE(IsNear(Seen(ground + Vec2{2, 0}), kRed)) << "the bucket fills all of it";
}

TEST_F(ColouringTest, EachTapOfTheBucketIsTakenBackByItselfAlsoInTheSameColor) {
  OpenCow();
  TakeRed("Bucket");
  for (int tap = 0; tap < 3; ++tap) child.Tap(ground);
  for (const Color left : {kRed, kRed, Color::White}) {
    Undo();
    EXPECT_TRUE(IsNear(Seen(ground), left));
  }
}

TEST_F(ColouringTest, UndoGivesBackTheVeryPicturesFiveStrokesDeep) {
  OpenCow();
  std::vector<Pixels> pictures;
  for (std::string tool : {"Spray", "Roller", "Glitter", "Crayon", "Roller", "Bubbles", "Glitter", "Paintbrush"}) {
    pictures.push_back(Look(child));
    Tap(child, tool);
    const float shift = 0.2f * static_cast<float>(pictures.size());
    child.Drag(tool == "Crayon" ? ground : sky, {-3 + 4 * shift, 4 - shift}, 0.1f);
  }
  for (size_t back = 7; back >= 3; --back) {
    ASSERT_GT(Differences(pictures[back], Look(child)), 0);
    Undo();
    EXPECT_EQ(Differences(pictures[back], Look(child)), 0) << back;
  }
  Undo();
  EXPECT_EQ(Differences(pictures[3], Look(child)), 0);
}

TEST_F(ColouringTest, StickersArePlacedMovedRemovedAndAllOfItTakenBack) {
  Open("ColouringSheet");
  Tap(child, "Stickers");
  child.Idle(1);
  const size_t before = child.sounds.size();
  child.Tap(CircleInView(3));
  child.Idle(1);
  EXPECT_EQ(std::count(child.sounds.begin() + before, child.sounds.end(), "fx_page17"), 1) << "chosen once by a tap";
  const Vec2 offSheet = Sheet().Min() + Vec2{-1, 0.3f};
  std::vector<Pixels> pictures{Look(child)};
  const std::vector<std::pair<Vec2, Vec2>> drags{{{-5, 0}, {-5, 0}},
                                                 {CircleInView(3)->Position(), {4, 1}},
                                                 {{-5, 0.5f}, {0, 3}},
                                                 {{0, 3}, offSheet},
                                                 {{4, 1.5f}, offSheet}};
  for (auto [from, to] : drags) {
    child.Drag(from, to);
    pictures.push_back(Look(child));
  }
  EXPECT_THAT(FindAll<ItemSticker>(), SizeIs(0));
  for (size_t back = drags.size(); back-- > 0;) {
    EXPECT_GT(Differences(pictures[back], Look(child)), 0) << back;
    Undo();
    EXPECT_EQ(Differences(pictures[back], Look(child)), 0) << back;
  }
  for (float x : {-6.0f, 0.0f, 6.0f}) child.Tap(Vec2{x, 0});
  EXPECT_THAT(FindAll<ItemSticker>(), SizeIs(3));

  TakeRed("Marker");
  child.Drag({0, 0}, {0, 5});
  EXPECT_TRUE(IsNear(Seen({0, 2}), Color::White)) << "a sticker is moved, and nothing painted";
  child.Tap(Vec2{0, 2});
  EXPECT_TRUE(IsNear(Seen({0, 2}), kRed));
}

TEST_F(ColouringTest, TwoQuickTapsOnTheWayOutLeaveThePageAlone) {
  OpenCow();
  TakeWayOut(child);
  child.Wait(0.2f);
  TakeWayOut(child);
  child.Wait(1);
  EXPECT_THAT(FindAll<ColoringElementsLobby>(), SizeIs(1)) << "its pages are still there to choose from";
  TakeWayOut(child);
  child.Wait(1);
  EXPECT_THAT(FindAll<ColoringElementsLobby>(), SizeIs(0));
}

TEST_F(ColouringTest, TheSavedFileShowsWhatTheScreenShowed) {
  OpenCow();
  Leave();
  EXPECT_THAT(Saved(), SizeIs(0));
  OpenPage(child, 0);
  Tap(child, "Stickers");
  child.Tap(Vec2{-9.5f, 0});
  child.Tap(Sheet().Min() + Vec2{0.1f, 0.1f});  // half of it hangs over the edge
  TakeRed("Bucket");
  child.Tap(sky);
  child.drawsEveryFrame = true;
  child.Step();
  const Rect sheet = Sheet();
  std::vector<std::pair<Vec2, Color>> seen;
  for (Vec2 place : {sky, ground, Vec2{-9.5f, 0}, Vec2{9.5f, 2.2f}}) seen.push_back({place, SeenAt(place)});
  Leave();
  ASSERT_THAT(Saved(), SizeIs(1));
  for (const std::string& path : {GalleryFiles::ImagePath(Saved()[0]), GalleryFiles::ThumbnailPath(Saved()[0])}) {
    const Pixels file = Pixels::Decode(Bytes(path));
    const float perUnit = static_cast<float>(file.width) / sheet.width;
    for (auto [place, color] : seen) {
      const Vec2 pixel = Vec2{place.x - sheet.x, sheet.Max().y - place.y} * perUnit;
      EXPECT_TRUE(IsNear(file.ColorAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y)), color)) << place.x;
    }
  }
  const Pixels print = Pixels::Decode(Bytes(GalleryFiles::ThumbnailPath(Saved()[0])));
  EXPECT_FALSE(IsNear(print.ColorAt(1, 1), seen[0].second)) << "the sky ends before its edge";
  EXPECT_GT(print.ColorAt(3, print.height - 4).b, 0.6f) << "no sticker lies beside the picture";
}

TEST_F(ColouringTest, APageOpensFreshAndEveryVisitLeavesAPictureOfItsOwn) {
  const Vec2 aside{-9.5f, 0};
  OpenCow();
  const Pixels fresh = Look(child);
  for (size_t visit = 1; visit <= 2; ++visit) {
    TakeRed("Bucket");
    child.Tap(visit == 1 ? sky : ground);
    Tap(child, "Stickers");
    child.Tap(aside);
    FindFirst<ColoringController>()->OnAppPause(true);  // what is kept meanwhile is the same picture
    Leave();
    EXPECT_THAT(Saved(), SizeIs(visit));
    EXPECT_TRUE(FindObject("OwnPicture")) << "in the card's corner";
    OpenPage(child, 0);
    EXPECT_EQ(Differences(fresh, Look(child)), 0);
  }
}

TEST_F(ColouringTest, AStrokeThatBeginsOnALinePaintsWhereItGoes) {
  OpenCow();
  Vec2 line = ground;  // the horizon is somewhere above it
  const ItemArtboard& cow = *FindFirst<ItemArtboard>();
  while (!cow.IsOnLine(line)) line.y += 0.05f;
  TakeRed("Marker");
  for (const float way : {1.0f, -1.0f}) {
    child.Drag(line, line + Vec2{0, way});
    EXPECT_TRUE(IsNear(Seen(line + Vec2{0, 0.7f * way}), kRed)) << way;
    EXPECT_TRUE(IsNear(Seen(line - Vec2{0, 0.25f * way}), Color::White)) << way;
    Undo();
  }
}

TEST_F(ColouringTest, AFullDiskOrAClearedPageLosesNoEarlierPicture) {
  OpenCow();
  child.Tap(sky);
  Leave();
  const std::vector<std::string> saved = Saved();
  ASSERT_THAT(saved, SizeIs(1));
  const std::string path = GalleryFiles::ImagePath(saved[0]), earlier = Bytes(path);
  ASSERT_FALSE(earlier.empty());
  const int counted = GalleryPopup::GetNotificationCount();

  OpenPage(child, 0);
  child.Tap(ground);
  Tap(child, "ClearButton");
  EXPECT_TRUE(System()->hasBeenDrawn) << "it takes two taps";
  Tap(child, "ClearButton");
  Leave();
  EXPECT_EQ(Saved(), saved) << "an empty page is no picture";

  OpenPage(child, 0);
  child.Tap(ground);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  const rlimit full{20000, before.rlim_max};
  std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &full);
  Leave();
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_THAT(child.errors, SizeIs(1));
  EXPECT_TRUE(Bytes(path) == earlier);
  EXPECT_EQ(GalleryPopup::GetNotificationCount(), counted);
  EXPECT_TRUE(FindFirst<ColoringElementsLobby>());
}

TEST_F(ColouringTest, BlankSheetsAreSavedSideBySideAndFoundInTheGalleryButTrailsAreNot) {
  for (const char* game : {"ColouringGlow", "ColouringSplash", "ColouringFun"}) {
    Open(game);
    child.Tap(Vec2{});
    child.Idle(0.7f);
    Leave();
  }
  Open("ColouringSheet");
  EXPECT_EQ(FindFirst<GalleryButton>()->GetInChildren<Label>()->text, "2");
  Tap(child, "GalleryButton");
  EXPECT_FALSE(FindFirst<GalleryElement>()) << "the gate comes first";
  child.Idle(15);
  ParentalController::SetParentalActiveForDebug(false);
  Tap(child, "GalleryButton");
  child.Idle(1);
  EXPECT_THAT(FindAll<GalleryElement>(), SizeIs(2));
}

TEST_F(ColouringTest, AParentSharesThePictureAndTouchesOnThePopUpPaintNothing) {
  OpenCow();
  std::string shared;
  ImageSharePopup::CallBack_OnShareOpen.Add(System().Get(), [&](std::string path) { shared = path; });
  ParentalController::SetParentalActiveForDebug(false);
  Tap(child, "ShareButton");
  child.Wait(0.5f);
  child.Idle(1);
  ASSERT_THAT(Saved(), SizeIs(1));
  EXPECT_EQ(shared, GalleryFiles::ImagePath(Saved()[0]));
  child.Tap(Vec2{0, 2});
  EXPECT_FALSE(System()->hasBeenDrawn);
  FindFirst<ImageSharePopup>()->Hide(false);
  child.Idle(1);
  child.Tap(sky);
  Leave();
  EXPECT_THAT(Saved(), SizeIs(1)) << "it is still the same picture";
  EXPECT_EQ(GalleryPopup::GetNotificationCount(), 1);
}

TEST_F(ColouringTest, ASharedPictureOpensWhateverBecomesOfItsDraftMeanwhile) {
  OpenCow();
  ParentalController::SetParentalActiveForDebug(false);
  for (const std::string meanwhile : {"it falls due", "the app pauses", "the page is cleared", "the page is left"}) {
    child.Tap(sky);
    if (meanwhile == "it falls due") child.Idle(1.9f);
    Tap(child, "ShareButton");
    if (meanwhile == "the app pauses") {
      App::SetPaused(true);
      App::SetPaused(false);
    }
    if (meanwhile == "the page is cleared")
      for (int tap = 0; tap < 2; ++tap) Tap(child, "ClearButton");
    if (meanwhile == "the page is left") TakeWayOut(child);
    child.Wait(1);
    ASSERT_TRUE(FindFirst<ImageSharePopup>()) << meanwhile;
    FindFirst<ImageSharePopup>()->Hide(false);
    child.Idle(1);
  }
}

TEST_F(ColouringTest, APageThatDoesNotLoadLeavesTheChildInTheLobbyWithItsExit) {
  OpenCow();
  Leave();
  Assets::Find<DataColoringCategory>("ColouringFarmPages")->arrayArtboards[1] = "no_such_page";
  OpenPage(child, 1);
  EXPECT_FALSE(FindFirst<ItemArtboard>());
  Leave();
  EXPECT_TRUE(IsInGridLobby());
}

TEST_F(ColouringTest, PagesCanBeOpenedAndPaintedWithoutAnExit) {
  OpenCow();
  Leave();
  const Ref<ColoringController> screen = FindFirst<ColoringController>();
  screen->StartGame(GamePlayMode::MULTI_LAYER_PAINTING, screen->Category(), nullptr);
  OpenPage(child, 1);
  child.Tap(sky);
  EXPECT_TRUE(System()->hasBeenDrawn);
}

TEST_F(ColouringTest, TwoPatternToolsThatShareAColumnKeepAPickEach) {
  Open("ColouringSheet");
  const auto tool = [](const char* name) { return FindObject(name)->Get<ItemBrush>(); };
  const auto pattern = [&](const char* name) {
    return FindObject(name)->transform->Find("Body/Paint")->Get<Image>()->sprite;
  };
  tool("Spray")->paintingType = PaintingType::PATTERN;
  tool("Spray")->scrollBase = tool("Roller")->scrollBase;
  for (const auto& [name, circle] : {std::pair("Roller", 3), {"Spray", 5}}) {
    Tap(child, name);
    child.Tap(CircleInView(static_cast<size_t>(circle)));
  }
  EXPECT_NE(pattern("Roller"), pattern("Spray"));
  for (const char* name : {"Roller", "Spray"}) {
    Tap(child, name);
    EXPECT_EQ(tool(name)->scrollBase->selectedItemCircle()->Image_Content->sprite, pattern(name));
  }
}

TEST_F(ColouringTest, ForALeftHandTheToolsChangeSidesAndThePictureDoesNot) {
  OpenCow();
  Leave();
  FindFirst<ColoringController>()->StartGameFromLobby(Assets::Find<LayeredPicture>("colouring_cow"), true);
  child.Idle(1);
  EXPECT_LT(CircleInView(0)->Position().x, Sheet().x);
  TakeRed("Marker");
  child.Drag(ground, ground + Vec2{-3, 0});
  EXPECT_TRUE(IsNear(Seen(ground + Vec2{-2, 0}), kRed));
}

TEST_F(ColouringTest, StickersToComeCanBeLarger) {
  Open("ColouringSheet");
  Tap(child, "Stickers");
  child.Tap(CircleInView(3));
  child.Idle(1);
  std::vector<float> widths;
  for (const float size : {1.0f, 2.0f}) {
    FindFirst<SystemStickers>()->SetBrushSize(size);
    child.Tap(Vec2{6 * size - 9, 0});
    widths.push_back(FindAll<ItemSticker>().back()->spriteRenderer->WorldBounds().width);
  }
  EXPECT_FLOAT_EQ(widths[1], 2 * widths[0]);
  child.Drag({-3, 0}, OnSheet(-0.05f, 0.1f));
  Undo();
  EXPECT_FLOAT_EQ(FindAll<ItemSticker>().front()->spriteRenderer->WorldBounds().width, widths[0]);
}

TEST_F(ColouringTest, TheCarDrivesOffItsPageAndComesBackToTheSamePicture) {
  Open("ColouringVehicles");
  OpenPage(child, 0);
  TakeRed("Bucket");
  child.Tap(ground);
  const Pixels page = Look(child);
  FindFirst<Hero>()->ComeAlive("Drive");
  child.Wait(2.1f);
  EXPECT_GT(Differences(page, Look(child)), 500) << "an empty street";
  child.Wait(2.2f);
  EXPECT_EQ(Differences(page, Look(child)), 0);
}

TEST_F(ColouringTest, TheSheetLiesBesideTheToolsWhateverShapeTheWindowGets) {
  Open("ColouringSheet");
  for (const auto& [width, height] : {std::pair(800, 700), {1400, 500}}) {
    Screen::SetSize(width, height);
    child.Step(3);
    EXPECT_GE(Sheet().x, RectOf(*FindObject("UndoButton")->transform)->WorldRect().Max().x);
    EXPECT_LE(Sheet().Max().x, CircleInView(0)->Position().x);
    EXPECT_GE(Sheet().y, RectOf(*FindObject("Bucket")->transform)->WorldRect().Max().y);
  }
  Leave();
  EXPECT_GT(Screen::Aspect(), 2) << "the next game may use it all";
}

TEST_F(ColouringTest, WhoIsBackAtThePagesIsAskedToChooseOne) {
  OpenCow();
  child.Idle(2);
  ASSERT_TRUE(child.Heard("fx_tx_swipe_your_finger_on_the_image"));
  child.Tap(sky);
  child.Idle(10);
  Leave();
  child.sounds.clear();
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_colouring_pick"); }, 20));
  EXPECT_FALSE(child.Heard("fx_tx_swipe_your_finger_on_the_image"));
}

TEST_F(ColouringTest, TheColumnHasNoEnd) {
  Open("ColouringSheet");
  const Vec2 column = CircleInView(3)->Position();
  std::set<std::string> colors;
  for (int drag = 0; drag < 14; ++drag) {
    child.Drag({column.x, -5}, {column.x, 5}, 0.5f);
    for (size_t i = 0; i < 7; ++i) {
      EXPECT_NEAR(CircleInView(i)->Position().y, 6.2f - 2 * static_cast<float>(i), 1.01f);
      colors.insert(CircleInView(i)->Image_Content->color.ToHtml());
    }
  }
  EXPECT_THAT(colors, SizeIs(23));
}

}  // namespace
}  // namespace lumo::Colouring
