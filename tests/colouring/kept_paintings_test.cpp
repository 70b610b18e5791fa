#include "../engine/test_folder.h"
#include "account/gallery/gallery_files.h"
#include "account/gallery/image_share_popup.h"
#include "framework/ui/popups/parental_controller.h"
#include "painter.h"
#include "play/visitor.h"

// A painting outlives whatever ends the app.

namespace lumo::Colouring {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::SizeIs;
using testing::StartsWith;

const Vec2 kSky{4, 5}, kGround{-1, -4.2f};

class KeptPaintings : public testing::Test {
 protected:
  // Each start finds what the one before has left.
  void Start() {
    child = nullptr;
    AppOptions options = WithDrawing();
    options.contentFolder = folder.path / "content";
    options.dataFolder = folder.path / "data";
    child = std::make_unique<Child>(options);
    child->drawsEveryFrame = false;
  }
  void Open(const std::string& name) {
    ASSERT_TRUE(OpenAlone(*child, name));
    child->Step(2);
  }
  void Kill() {
    std::filesystem::copy(folder.path / "data", folder.path / "as it was", std::filesystem::copy_options::recursive);
    child = nullptr;
    std::filesystem::remove_all(folder.path / "data");
    std::filesystem::rename(folder.path / "as it was", folder.path / "data");
  }
  static std::vector<std::string> Saved() {
    EXPECT_EQ(Files::List(GalleryFiles::ThumbnailPath()), Files::List(GalleryFiles::ImagePath()));
    return Files::List(GalleryFiles::ImagePath());
  }
  static Pixels Picture(const std::string& file) {
    std::string png;
    EXPECT_TRUE(Files::Read(GalleryFiles::ImagePath(file), png));
    return Pixels::Decode(png);
  }
  // Of the picture's pixels, in percent.
  static int Painted(const std::string& file) {
    const Pixels picture = Picture(file);
    int count = 0;
    for (int y = 0; y < picture.height; ++y)
      for (int x = 0; x < picture.width; ++x) {
        const Color color = picture.ColorAt(x, y);
        count += std::min({color.r, color.g, color.b}) < 0.5f;
      }
    return 100 * count / (picture.width * picture.height);
  }

  TestFolder folder;
  std::unique_ptr<Child> child;
};

TEST_F(KeptPaintings, AKillCostsTenSecondsAtMost) {
  Start();
  Open("ColouringSheet");
  child->Drag({-4, 0}, {4, 3});
  child->Idle(2);
  child->Wait(0.5f);
  EXPECT_THAT(Saved(), IsEmpty()) << "the child isn't done yet";
  Kill();
  Start();
  ASSERT_THAT(Saved(), ElementsAre(StartsWith("simple_artboard_")));
  EXPECT_GT(Painted(Saved()[0]), 1);

  Open("ColouringGlow");
  child->Press({-4, -3});  // and never lifts the finger
  for (int second = 0; second < 6; ++second) {
    child->MoveTo({second % 2 ? -4.0f : 4.0f, -3});
    child->Idle(1);
  }
  child->Wait(1);
  Kill();
  std::filesystem::remove_all(folder.path / "data/artboard_gallery/Drafts/Thumbnails");
  folder.Write("data/artboard_gallery/Drafts/Image/damaged.png", "\x89PNG");
  Start();
  EXPECT_THAT(Saved(), ElementsAre(StartsWith("glow_artboard_"), StartsWith("simple_artboard_")));
}

TEST_F(KeptPaintings, ThrownPaintStaysOnTheSheetHoweverMuchThereIs) {
  Start();
  Open("ColouringSplash");
  for (float y = 0.06f; y < 1; y += 0.11f) child->Drag(OnSheet(0.02f, y), OnSheet(0.98f, y));
  child->Wait(1);
  const Pixels thrown = Look(*child);
  child->Idle(8);
  child->Tap(OnSheet(0.5f, 0.5f));
  child->Idle(1);
  LeavePicture(*child);
  ASSERT_THAT(Saved(), SizeIs(1));
  const Pixels saved = Picture(Saved()[0]);
  int kept = 0;
  for (int y = 0; y < thrown.height; ++y)
    for (int x = 0; x < thrown.width; ++x) {
      const Color before = thrown.ColorAt(x, y);
      const Color after = saved.ColorAt(x * saved.width / thrown.width, y * saved.height / thrown.height);
      kept += std::abs(before.r - after.r) + std::abs(before.g - after.g) + std::abs(before.b - after.b) < 0.1f;
    }
  EXPECT_GT(100 * kept / (thrown.width * thrown.height), 60) << "the rest are blurred edges, and the last splash";
}

TEST_F(KeptPaintings, ThrownPaintPushesNoDrawingOutOfTheGallery) {
  Start();
  for (const std::string game : {"ColouringSheet", "ColouringGlow"}) {
    Open(game);
    child->Drag({-4, 0}, {4, 3});
    LeavePicture(*child);
  }
  const std::vector<std::string> drawn = Saved();
  ASSERT_THAT(drawn, SizeIs(2));
  for (size_t sheet = 0; sheet <= GalleryFiles::kVersionsKept; ++sheet) {
    Open("ColouringSplash");
    child->Tap(OnSheet(0.5f, 0.5f));
    LeavePicture(*child);  // while the balloon flies
  }
  EXPECT_THAT(Saved(), SizeIs(2 + GalleryFiles::kVersionsKept));
  EXPECT_THAT(Saved(), IsSupersetOf(drawn));
}

TEST_F(KeptPaintings, WhoEmptiesASharedSheetAndPaintsAnewHasTwoPictures) {
  for (const std::string button : {"ClearButton", "UndoButton"}) {
    Start();
    Open("ColouringSheet");
    child->Drag({-4, 0}, {4, 3});
    const size_t before = Saved().size();
    ParentalController::SetParentalActiveForDebug(false);
    Tap(*child, "ShareButton");
    ASSERT_TRUE(child->WaitUntil([] { return static_cast<bool>(FindFirst<ImageSharePopup>()); }, 2)) << button;
    FindFirst<ImageSharePopup>()->Hide(false);
    child->Idle(1);
    for (int tap = 0; tap < 2; ++tap) Tap(*child, button);
    child->Drag({-4, 3}, {4, 0});
    LeavePicture(*child);
    EXPECT_EQ(Saved().size(), before + 2) << button;
  }
}

class WaysOfLeaving : public KeptPaintings, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(KeptPaintings, WaysOfLeaving,
                         testing::Values("closed", "minimised, closed", "paused, killed", "left, paused, killed",
                                         "unfocused, killed"));

TEST_P(WaysOfLeaving, ThePictureIsInTheGalleryAtTheNextStart) {
  const std::string way = GetParam();
  Start();
  Open("ColouringFarm");
  OpenPage(*child, 0);
  Tap(*child, "Bucket");
  child->Tap(CircleInView(0));
  child->Tap(kSky);
  if (way.starts_with("left")) TakeWayOut(*child);
  if (way.starts_with("unfocused")) {
    App::SetFocused(false);
    child->Wait(1);  // the way through the desktop's menu
  } else if (way != "closed") {
    App::SetPaused(true);
  }
  if (way.ends_with("killed")) Kill();
  Start();
  ASSERT_THAT(Saved(), ElementsAre(StartsWith("colouring_cow_")));
  EXPECT_GT(Painted(Saved()[0]), 20);
}

TEST_F(KeptPaintings, APauseWhileThePictureIsTakenLosesNothingAndTheChildIsBackAtTheChoice) {
  Start();
  Open("ColouringFarm");
  OpenPage(*child, 0);
  Tap(*child, "Bucket");
  child->Tap(kSky);
  TakeWayOut(*child);
  child->Step(4);
  App::SetPaused(true);
  App::SetPaused(false);
  child->Wait(0.5f);
  child->Idle(1);
  EXPECT_TRUE(FindFirst<ColoringElementsLobby>());
  EXPECT_FALSE(FindFirst<ItemArtboard>());
  ASSERT_THAT(Saved(), SizeIs(1));
  EXPECT_GT(Painted(Saved()[0]), 20);
}

TEST_F(KeptPaintings, ADraftOfAPageThatIsEmptyInTheEndIsNoPicture) {
  Start();
  Open("ColouringFarm");
  OpenPage(*child, 0);
  child->Tap(kGround);
  LeavePicture(*child);
  const std::vector<std::string> before = Saved();
  EXPECT_THAT(before, SizeIs(1));
  for (const std::string button : {"ClearButton", "UndoButton"}) {
    OpenPage(*child, 0);
    Tap(*child, "Bucket");
    child->Tap(kSky);
    child->Idle(3);
    App::SetPaused(true);
    App::SetPaused(false);
    for (int tap = 0; tap < 2; ++tap) Tap(*child, button);
    LeavePicture(*child);
  }
  Start();
  EXPECT_EQ(Saved(), before);
}

TEST_F(KeptPaintings, ARegionMayTakeNoTouchAndAnotherBeMissingInTheFinishedPicture) {
  const std::string file = "layers/colouring_cow.json", region = R"({"pixels":)";
  Start();
  std::string page = Assets::ReadFile(file);
  const size_t sky = page.find(region), meadow = page.find(region, sky + 1);
  page.insert(meadow + 1, R"("isClickable":false,)").insert(sky + 1, R"("isHidden":true,)");
  folder.Write("content/" + file, page);
  Start();
  Open("ColouringFarm");
  OpenPage(*child, 0);
  Tap(*child, "Bucket");
  const Pixels blank = Look(*child);
  child->Tap(kGround);
  EXPECT_EQ(Differences(Look(*child), blank), 0);
  LeavePicture(*child);
  EXPECT_THAT(Saved(), IsEmpty());

  OpenPage(*child, 0);
  child->Tap(kSky);
  EXPECT_GT(Differences(Look(*child), blank), 320 * 200 / 5);
  child->Idle(2);
  child->Wait(0.5f);
  Kill();  // the draft is taken while the child still paints
  Start();
  ASSERT_THAT(Saved(), SizeIs(1));
  EXPECT_LT(Painted(Saved()[0]), 15) << "there are only lines";
}

// Each run of a test begins at the same date, as on a computer without a battery for its clock.
TEST_F(KeptPaintings, AClockThatWasSetBackLetsNoNewPicturePushOutAnother) {
  auto paint = [this] {
    const std::vector<std::string> before = Saved();
    Open("ColouringSplash");
    child->Tap(OnSheet(0.5f, 0.5f));
    LeavePicture(*child);
    std::vector<std::string> added;
    std::ranges::set_difference(Saved(), before, std::back_inserter(added));
    return added.at(0);
  };
  Start();
  child->Idle(300);
  for (size_t sheet = 0; sheet < GalleryFiles::kVersionsKept; ++sheet) paint();
  Start();
  const std::string first = paint(), second = paint(), third = paint();
  EXPECT_THAT(Saved(), IsSupersetOf({first, second, third}));
  EXPECT_THAT(Saved(), SizeIs(GalleryFiles::kVersionsKept));
  EXPECT_EQ(GalleryFiles::NewestVersionOf("splash_artboard"), third);
}

TEST_F(KeptPaintings, AStickerThatWasTakenOffAgainIsNoPicture) {
  auto placeAndTakeOff = [this] {
    Open("ColouringSheet");
    Tap(*child, "Stickers");
    child->Idle(1);
    child->Tap(CircleInView(3));
    child->Idle(1);
    child->Tap(Vec2{});
    child->Idle(3);  // there is a draft now
    child->Drag(Vec2{}, Sheet().Min() + Vec2{-1, 0.3f});
    EXPECT_THAT(FindAll<ItemSticker>(), IsEmpty());
  };
  Start();
  placeAndTakeOff();
  LeavePicture(*child);
  EXPECT_THAT(Saved(), IsEmpty());
  Start();
  EXPECT_THAT(Saved(), IsEmpty());
  placeAndTakeOff();
  child->Idle(3);
  Kill();
  Start();
  EXPECT_THAT(Saved(), IsEmpty());
  placeAndTakeOff();
  Tap(*child, "UndoButton");
  LeavePicture(*child);
  EXPECT_THAT(Saved(), SizeIs(1)) << "it is back";
}

TEST_F(KeptPaintings, AStickerThatIsHeldStillAsTheOtherHandLeavesStaysThere) {
  Start();
  Open("ColouringSheet");
  Tap(*child, "Stickers");
  child->Idle(1);
  child->Press(CircleInView(3)->Position());
  for (Vec2 place : {Vec2{6, 0}, Vec2{3, 0}, Vec2{}}) child->MoveTo(place);
  child->Wait(1);
  child->Tap(WaysOut().at(0)->GetInChildren<ButtonScale>(), 1);
  child->Release();
  child->Wait(0.5f);
  child->Idle(1);
  EXPECT_THAT(Saved(), SizeIs(1));
}

// One finger on the way out, another beside it on the sheet.
TEST_F(KeptPaintings, AFlatHandOnTheWayOutPaintsNothing) {
  auto leave = [this] {
    const Vec2 way = WaysOut().at(0)->GetInChildren<ButtonScale>()->transform->Position();
    for (int finger : {0, 1}) child->Press(way + Vec2{1.6f * static_cast<float>(finger), 0}, finger);
    child->Step(3);
    for (int finger : {1, 0}) child->Release(finger);
    child->Wait(0.5f);
    child->Idle(1);
  };
  Start();
  Open("ColouringSplash");
  leave();
  EXPECT_THAT(Saved(), IsEmpty());

  Open("ColouringFarm");
  OpenPage(*child, 0);
  leave();
  EXPECT_THAT(Saved(), IsEmpty());

  OpenPage(*child, 0);
  Tap(*child, "Bucket");
  child->Tap(CircleInView(0));
  child->Tap(kSky);
  child->Idle(1);
  child->Tap(CircleInView(2));
  child->Idle(1);
  leave();
  ASSERT_THAT(Saved(), SizeIs(1));
  const Pixels picture = Picture(Saved()[0]);
  EXPECT_LT(picture.ColorAt(picture.width * 7 / 10, picture.height / 10).g, 0.3f) << "the sky stays red";
}

}  // namespace
}  // namespace lumo::Colouring
