#include "colouring/controller/gallery_renderer.h"

#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo::Colouring {

REGISTER_TYPE(GalleryRenderer)
REGISTER_TYPE(GalleryButton)

// All that is saved between opening a picture and leaving it is one file.
static const std::string& FileOf(ItemArtboard& artboard) {
  if (artboard.newFile.empty()) artboard.newFile = GalleryFiles::NewFileName(artboard.Name());
  return artboard.newFile;
}

void GalleryRenderer::RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<std::string> onRenderEnd) {
  StopRoutines();
  try {
    Render(artboard);
    const std::string& file = FileOf(*artboard);
    SaveTextures(GalleryFiles::ImagePath(file), GalleryFiles::ThumbnailPath(file), onRenderEnd);
  } catch (const std::exception& error) {
    Log::Info(std::string("Gallery Render Error: ") + error.what());
    onRenderEnd("");
  }
  Clear();
}

void GalleryRenderer::SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                                   Callback<std::string> onRenderEnd) {
  WriteLater(imageFilePath, thumbnailFilePath, [onRenderEnd](std::string path) {
    if (!path.empty()) GalleryPopup::AddNotification();
    for (const auto& button : FindAll<GalleryButton>()) button->UpdateNotification();
    onRenderEnd(path);
  });
}

void GalleryRenderer::KeepDraftNow(const Ref<ItemArtboard>& artboard) {
  StopRoutines();
  Render(artboard);
  const std::string& file = FileOf(*artboard);
  WriteLater(GalleryFiles::DraftImagePath(file), GalleryFiles::DraftThumbnailPath(file), {});
  Clear();
}

void GalleryRenderer::KeepDraft(const Ref<ItemArtboard>& artboard) {
  StopRoutines();
  StartRoutine(TakeStrips(artboard));
}

void GalleryRenderer::DropDraft(const Ref<ItemArtboard>& artboard) {
  StopRoutines();
  GalleryFiles::DropDraft(FileOf(*artboard));
}

static void Append(std::vector<uint8_t>& rows, const Pixels& more) {
  rows.insert(rows.end(), more.bytes.get(), more.bytes.get() + more.rowBytes * static_cast<size_t>(more.height));
}

// Each is read a frame after it was drawn: by then the card has done it, and nobody waits.
Routine GalleryRenderer::TakeStrips(Ref<ItemArtboard> artboard) {
  constexpr int kStrip = 48;  // rows of pixels, so that each costs a few milliseconds
  const Rect all = artboard->Bounds();
  const int width = artboard->backGround->currentTexture->width, height = artboard->backGround->currentTexture->height;
  const float unitsPerPixel = all.height / static_cast<float>(height);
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
  const std::string& file = FileOf(*artboard);
  WriteLater(GalleryFiles::DraftImagePath(file), GalleryFiles::DraftThumbnailPath(file),
             Pixels::From(width, height, std::move(image)), Pixels::From(smallWidth, smallHeight, std::move(thumbnail)),
             {});
}

void GalleryRenderer::Render(const Ref<ItemArtboard>& artboard) {
  const Ref<RenderTexture> sheet = artboard->backGround->currentTexture;
  RenderPicture(artboard->Bounds(), sheet->width, sheet->height);
  RenderThumbnail(*artboard);
}

// The picture as a print, on the gallery's own ground in place of its sheet, without what lies on that.
void GalleryRenderer::RenderThumbnail(ItemArtboard& artboard) {
  constexpr int kAlone = 10;
  SpriteRenderer& sheet = *artboard.backGround->Get<SpriteRenderer>();
  const Ref<Sprite> painted = std::exchange(sheet.sprite, _backgroundSprite);
  const int layer = std::exchange(sheet.object->layer, kAlone);
  const int seen = std::exchange(_galleryImageRendererCamera->cullingMask, 1 << kAlone);
  sheet.mode = DrawMode::Sliced;
  sheet.size = painted->Size();
  GalleryRendererBase::RenderThumbnail();
  sheet.sprite = painted;
  sheet.mode = DrawMode::Simple;
  sheet.object->layer = layer;
  _galleryImageRendererCamera->cullingMask = seen;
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
