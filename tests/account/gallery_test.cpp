/*
 * Saves pictures from the Easel scene through a small renderer of its own and checks what becomes
 * of them: the files and thumbnails, the count of notifications, the list in the pop-up, and the
 * copies that are saved or shared with a name. The tests of the first fixture judge files and
 * objects. GalleryPictures asks for drawing as well, so that it can compare pixels.
 */
#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/gallery/gallery_renderer_base.h"
#include "account/gallery/image_share_popup.h"
#include "engine/player/looking.h"
#include "parent.h"

namespace lumo {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Renders a fixed area of 8 by 6 units to 320 by 240 pixels, which is the same shape, so nothing
// is stretched. The picture and its thumbnail are read back before both go on to be written.
class TestGalleryRenderer : public GalleryRendererBase {
  FIELDS(GalleryRendererBase)
  std::string saved;
  void Save(const std::string& name, bool saveAsNew) {
    RenderPicture(Rect::Around({5, 2}, {8, 6}), 320, 240);
    RenderThumbnail();
    _image = _renderTexture->Read();
    _thumbnail = _thumbnailTexture->Read();
    // An empty path means that the picture could not be written. It is still noted, so that a test
    // can see the failure, but it adds no notification.
    auto note = [this](std::string path) {
      saved = path;
      if (!path.empty()) GalleryPopup::AddNotification();
    };
    RenderDelayFast(name, {this, note}, saveAsNew);
  }
};
REGISTER_TYPE(TestGalleryRenderer)

class Gallery : public testing::Test, protected Parent {
 protected:
  explicit Gallery(AppOptions options = Player::Quiet()) : Parent(options) {
    StartWithoutServer();
    player.LoadScene("Easel");
  }
  std::string Save(const std::string& name, bool saveAsNew = false) {
    player.Step();
    Ref<TestGalleryRenderer> renderer = FindFirst<TestGalleryRenderer>();
    renderer->Save(name, saveAsNew);
    // This frame gives the callback time to set the path that is returned next.
    player.Step();
    return renderer->saved;
  }
  static std::vector<std::string> Listed() {
    std::vector<std::string> files;
    for (auto& element : FindAll<GalleryElement>()) files.push_back(element->File());
    return files;
  }
  void TapPicture(size_t index) {
    player.Wait(0.3f);
    // The elements are looked up afresh for each tap, so an index counts in the list as it is now,
    // not as it was before a deletion.
    player.Tap(FindAll<GalleryElement>().at(index));
  }
};

// Fourteen saves of "cat", one plain and thirteen as new, leave twelve, so the indices 0 and 1 are
// gone. The others begin with the same letters but are no versions of it, and must stay. The
// notifications count saves, not files: 3 + 14 = 17.
TEST_F(Gallery, KeepsTwelveVersionsAndSparesPicturesWithLongerNames) {
  std::vector<std::string> others{Save("caterpillar"), Save("cat_2"), Save("caterpillar", true)}, cats{Save("cat")};
  for (int i = 0; i < 13; ++i) cats.push_back(Save("cat", true));
  for (auto& path : others) EXPECT_TRUE(Files::Exists(path)) << path;
  for (size_t i = 0; i < cats.size(); ++i) EXPECT_EQ(Files::Exists(cats[i]), i >= 2) << i;
  EXPECT_EQ(Files::List(GalleryFiles::ThumbnailPath()), Files::List(GalleryFiles::ImagePath()));
  EXPECT_EQ(GalleryPopup::GetNotificationCount(), 17);
}

// Twelve pictures fill the limit, so a thirteenth would push out the oldest. As it fails, all
// twelve must still be there and the count must not grow.
TEST_F(Gallery, APictureThatCannotBeWrittenCostsNoOldOne) {
  for (int i = 0; i < 12; ++i) Save("cat", true);
  std::vector<std::string> before = Files::List(GalleryFiles::ImagePath());
  // The folder is emptied and removed, and a plain file takes its name, so no thumbnail can be
  // written there.
  for (auto& file : before) Files::Delete(GalleryFiles::ThumbnailPath(file));
  Files::Delete("artboard_gallery/Thumbnails");
  Files::Write("artboard_gallery/Thumbnails", "a file in the folder's place");
  EXPECT_EQ(Save("cat", true), "");
  EXPECT_EQ(Files::List(GalleryFiles::ImagePath()), before);
  EXPECT_EQ(GalleryPopup::GetNotificationCount(), 12);
}

TEST_F(Gallery, CleaningKeepsTheNewestThirty) {
  // A thumbnail without a picture. With the 31 saved ones that makes 32, of which cleaning takes
  // one, while the list shows only 30.
  Files::Write(GalleryFiles::ThumbnailPath("alone.png"), "");
  for (int i = 0; i < 31; ++i) Save(std::to_string(i));
  GalleryPopup::CleanGallery();
  EXPECT_FALSE(Files::Exists(GalleryFiles::ImagePath("0.png")));
  EXPECT_THAT(Files::List(GalleryFiles::ThumbnailPath()), SizeIs(31));
  GalleryPopup::Activate(false, true);
  EXPECT_THAT(Listed(), SizeIs(30));
  EXPECT_TRUE(Sees("Clear old images, total size: 4 MB"));
}

TEST_F(Gallery, ListsNewestFirstAndDeletesWhatWasChosen) {
  // Saved out of alphabetical order, so that the order of the list can only come from the time of
  // saving.
  for (auto name : {"b", "a", "c"}) Save(name);
  GalleryPopup::Activate(false, true);
  EXPECT_EQ(GalleryPopup::GetNotificationCount(), 0);
  EXPECT_THAT(Listed(), ElementsAre("c.png", "a.png", "b.png"));
  Press("Select");
  // The second tap on the same picture takes the choice back, so the hint stands there again in
  // place of the button.
  for (size_t index : {0, 0}) TapPicture(index);
  EXPECT_TRUE(!FindObject("Delete") && FindObject("Hint"));
  TapPicture(1);
  Press("Delete");
  Press("Keep");
  EXPECT_THAT(Files::List(GalleryFiles::ImagePath()), SizeIs(3)) << "it asks";
  // Keep has left the choice as it was, so the same picture, "a.png", is still the one to go.
  Press("Delete");
  Press("ReallyDelete");
  EXPECT_THAT(Files::List(GalleryFiles::ImagePath()), ElementsAre("b.png", "c.png"));

  TapPicture(0);
  EXPECT_TRUE(FindFirst<ImageSharePopup>() && !FindFirst<GalleryPopup>());
  // Saved while the share pop-up is open: on the way back the gallery must read its files again to
  // show it first.
  Save("d");
  Press("Back");
  EXPECT_THAT(Listed(), ElementsAre("d.png", "c.png", "b.png"));
  // A picture that can't be decoded must lead back to the gallery. It stays in the list, and is
  // deleted below with the other two.
  Files::Write(GalleryFiles::ImagePath("d.png"), "damaged");
  TapPicture(0);
  player.Step();
  EXPECT_TRUE(!FindFirst<ImageSharePopup>() && FindFirst<GalleryPopup>());

  Press("Select");
  for (size_t index : {0, 1, 2}) TapPicture(index);
  Press("Delete");
  Press("ReallyDelete");
  EXPECT_TRUE(!FindObject("Select") && Sees("No pictures yet. What your child paints comes here on leaving the page."));
}

TEST_F(Gallery, ShowsWhatAGrownUpHasScrolledToAndForgetsTheRest) {
  for (int i = 0; i < 60; ++i) Save(std::to_string(i));
  GalleryPopup::Activate(false, false);
  // All sixty elements exist from the start; IsInitialized tells which of them are filled at the
  // moment.
  const std::vector<Ref<GalleryElement>> pictures = FindAll<GalleryElement>();
  auto isShown = [](const Ref<GalleryElement>& picture) { return picture->IsInitialized; };
  player.Wait(1);
  EXPECT_TRUE(isShown(pictures.front()) && !isShown(pictures.back()));
  // Twelve quick drags of 7 units each are to bring the list from its first picture to its last.
  for (int flick = 0; flick < 12; ++flick) player.Drag({0, -2}, {0, 5}, 0.1f);
  player.Wait(0.5f);
  EXPECT_TRUE(!isShown(pictures.front()) && isShown(pictures.back()));
  EXPECT_LT(std::ranges::count_if(pictures, isShown), 40);
}

TEST(GalleryNames, OnlyHarmlessLettersReachAFile) {
  // Signs that could form a path are dropped, while letters of any script stay. Where nothing is
  // left the name becomes "picture", and a long one is cut to 40.
  std::pair<std::string, std::string> names[] = {
      {"Mia-Lou 2_b", "Mia-Lou 2_b"},     {"../../etc/x", "etcx"},
      {"Jörg ანა ليلى", "Jörg ანა ليلى"}, {"", "picture"},
      {" ?*\u202E😀", "picture"},         {std::string(300, 'a'), std::string(40, 'a')}};
  for (auto& [typed, name] : names) EXPECT_EQ(GalleryFiles::NameFromTyped(typed), name);
}

// The same gallery with drawing switched on, for tests that look at colours.
class GalleryPictures : public Gallery {
 protected:
  GalleryPictures() : Gallery(WithDrawing(320, 180)) {}
  static int CountWhite(const Pixels& pixels, int left, int top) {
    int count = 0;
    // Counts in an area half as wide and half as high as the picture. Green tells white from the
    // rest, since the red and the blue of this scene have none of it.
    for (int y = top; y < top + pixels.height / 2; ++y)
      for (int x = left; x < left + pixels.width / 2; ++x) count += pixels.ColorAt(x, y).g > 0.9f;
    return count;
  }
};

TEST_F(GalleryPictures, WhatWasSeenIsSavedAndLeavesWithItsName) {
  std::string path = Save("sun");
  Pixels picture = Pixels::Decode(Kept(path)), small = Pixels::Decode(Kept(GalleryFiles::ThumbnailPath("sun.png")));
  EXPECT_EQ(picture.ColorAt(160, 120), (Color{1, 0, 0, 1}));
  EXPECT_EQ(picture.ColorAt(2, 2), (Color{0, 0, 1, 1}));
  EXPECT_EQ(small.width, 80);
  // The thumbnail is a quarter as wide, so the middle at (160, 120) lies at (40, 30) here.
  EXPECT_EQ(small.ColorAt(40, 30), (Color{1, 0, 0, 1}));

  ImageSharePopup::Activate(path, false);
  Type("NameField", "<b>Mia/");
  // The tag has to appear as typed and not turn the text bold; in the file's name only "bMia" is
  // left of it.
  EXPECT_TRUE(Sees("<b>Mia/"));
  Press("Save");
  EXPECT_TRUE(Sees("Saved! You will find it among your pictures."));
  player.Wait(7);
  Press("Share");
  // The album and the shared folder must both hold the picture with the name drawn in, at full
  // size and with its colours unchanged elsewhere.
  for (std::string folder : {"device/album/Vozer Odovovu/", "device/shared/"}) {
    std::string file = Files::List(folder).at(0);
    EXPECT_TRUE(GalleryFiles::IsVersionOf("bMia", file)) << file;
    Pixels named = Pixels::Decode(Kept(folder + file));
    EXPECT_EQ(named.width, 320);
    EXPECT_EQ(named.ColorAt(160, 120), (Color{1, 0, 0, 1}));
    EXPECT_EQ(named.ColorAt(0, 0), (Color{0, 0, 1, 1}));
    EXPECT_GT(CountWhite(named, 160, 120), 100) << "the name stands at the lower right";
    EXPECT_EQ(CountWhite(named, 0, 0), 0);
  }
  EXPECT_THAT(Files::List("outbox"), IsEmpty());
  Press("Close");
  EXPECT_FALSE(FindFirst<ImageSharePopup>() || FindFirst<GalleryPopup>());
  EXPECT_THAT(player.errors, IsEmpty());
}

}  // namespace lumo
