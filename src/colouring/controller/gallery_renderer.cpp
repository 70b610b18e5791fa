#include "colouring/controller/gallery_renderer.h"

#include <sstream>

#include "account/gallery/gallery_popup.h"
#include "colouring/painting/stickers.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo::Colouring {

REGISTER_TYPE(GalleryRenderer)
REGISTER_TYPE(GalleryButton)

// Drafts of a blank sheet, and the sheet in the end, are one picture.
static std::string FileOf(ItemArtboard& artboard, bool saveAsNew) {
  if (!saveAsNew) return artboard.Name() + ".png";
  if (artboard.newFile.empty()) artboard.newFile = GalleryFiles::NewFileName(artboard.Name());
  return artboard.newFile;
}

// With it the child can go on another day: where the page lay on the sheet, and the stickers, which hide its lines.
static std::string NoteOf(const ItemArtboard& artboard) {
  const Affine page = artboard.Page()->World();
  const Vec2 from = page.ApplyInverse(artboard.Bounds().Min()), to = page.ApplyInverse(artboard.Bounds().Max());
  std::ostringstream note;
  note << from.x << ' ' << from.y << ' ' << to.x << ' ' << to.y;
  FindFirst<SystemStickers>(true)->Write(note, page);
  return note.str();
}

void GalleryRenderer::RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<std::string> onRenderEnd,
                                      bool saveAsNew) {
  Save(artboard, FileOf(*artboard, saveAsNew), GalleryFiles::Stage::Finished, [onRenderEnd](std::string path) {
    if (!path.empty()) GalleryPopup::AddNotification();
    for (const auto& button : FindAll<GalleryButton>()) button->UpdateNotification();
    onRenderEnd(path);
  });
}

void GalleryRenderer::KeepNow(const Ref<ItemArtboard>& artboard, bool saveAsNew, bool isFinished) {
  using enum GalleryFiles::Stage;
  Save(artboard, FileOf(*artboard, saveAsNew), isFinished ? Finished : Draft, {});
}

void GalleryRenderer::KeepDraft(const Ref<ItemArtboard>& artboard, bool saveAsNew) {
  StopRoutines();
  StartRoutine(TakeStrips(artboard, FileOf(*artboard, saveAsNew)));
}

static void Append(std::vector<uint8_t>& rows, const Pixels& more) {
  rows.insert(rows.end(), more.bytes.get(), more.bytes.get() + more.rowBytes * static_cast<size_t>(more.height));
}

// Each is read a frame after it was drawn: by then the card has done it, and nobody waits.
Routine GalleryRenderer::TakeStrips(Ref<ItemArtboard> artboard, std::string file) {
  constexpr int kStrip = 48;  // rows of pixels, so that each costs a few milliseconds
  const Rect all = artboard->Bounds();
  const int width = artboard->backGround->currentTexture->width, height = artboard->backGround->currentTexture->height;
  const float unitsPerPixel = all.height / static_cast<float>(height);
  const std::string note = NoteOf(*artboard);
  std::vector<uint8_t> image, thumbnail;
  image.reserve(static_cast<size_t>(width * height) * 4);
  for (int bottom = height; bottom > 0; bottom -= kStrip) {
    if (!artboard) co_return;
    const int rows = std::min(kStrip, bottom);
    const float y = static_cast<float>(bottom - rows) * unitsPerPixel;
    RenderPicture({all.x, all.y + y, all.width, static_cast<float>(rows) * unitsPerPixel}, width, rows);
    _thumbnailTexture->CopyFrom(_renderTexture);
    co_await NextFrame();
    Append(image, _renderTexture->Read());
    Append(thumbnail, _thumbnailTexture->Read());
  }
  const int smallWidth = _thumbnailTexture->width, smallHeight = static_cast<int>(thumbnail.size()) / 4 / smallWidth;
  Clear();
  GalleryFiles::Save(file, Pixels::From(width, height, std::move(image)),
                     Pixels::From(smallWidth, smallHeight, std::move(thumbnail)), GalleryFiles::Stage::Draft, {}, note);
}

// The picture as a print, on the gallery's own ground in place of its sheet.
void GalleryRenderer::RenderThumbnail(ItemArtboard& artboard) {
  constexpr int sheetsOnly = 256;
  SpriteRenderer& sheet = *artboard.backGround->Get<SpriteRenderer>();
  const Ref<Sprite> painted = std::exchange(sheet.sprite, _backgroundSprite);
  const int seen = std::exchange(_galleryImageRendererCamera->cullingMask, sheetsOnly);
  sheet.mode = DrawMode::Sliced;
  sheet.size = painted->Size();
  GalleryRendererBase::RenderThumbnail();
  sheet.sprite = painted;
  sheet.mode = DrawMode::Simple;
  _galleryImageRendererCamera->cullingMask = seen;
}

void GalleryRenderer::DropDraft(const Ref<ItemArtboard>& artboard, bool saveAsNew) {
  StopRoutines();
  GalleryFiles::DropDraft(FileOf(*artboard, saveAsNew));
}

void GalleryRenderer::Save(const Ref<ItemArtboard>& artboard, const std::string& file, GalleryFiles::Stage stage,
                           Callback<std::string> onRenderEnd) {
  StopRoutines();
  try {
    const Ref<RenderTexture> sheet = artboard->backGround->currentTexture;
    RenderPicture(artboard->Bounds(), sheet->width, sheet->height);
    RenderThumbnail(*artboard);
    GalleryFiles::Save(file, _renderTexture->Read(), _thumbnailTexture->Read(), stage, onRenderEnd, NoteOf(*artboard));
  } catch (const std::exception& error) {
    Log::Info(std::string("Gallery Render Error: ") + error.what());
    onRenderEnd("");
  }
  Clear();
}

void GalleryButton::OnWake() { Get<ButtonScale>()->onClick.Set(this, &GalleryButton::OpenGalleryButtonClick); }

void GalleryButton::UpdateNotification() {
  const int count = _isNotificationActive ? GalleryPopup::GetNotificationCount() : 0;
  GO_NotificationElement->SetActive(count != 0);
  Text_Notification->text = std::to_string(count);
}

void GalleryButton::OpenGalleryButtonClick() {
  ParentalController::Activate(Position(), {this, [this] {
                                              GalleryPopup::Activate(false, _useDefaultSound);
                                              UpdateNotification();
                                            }});
}

}  // namespace lumo::Colouring
