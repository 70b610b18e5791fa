#include "colouring/controller/gallery_renderer.h"

#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo::Colouring {

REGISTER_TYPE(GalleryRenderer)
REGISTER_TYPE(GalleryButton)

// All that is saved between opening a picture and leaving or clearing it is one file.
static const std::string& FileOf(ItemArtboard& artboard) {
  if (artboard.newFile.empty()) artboard.newFile = GalleryFiles::NewFileName(artboard.Name());
  return artboard.newFile;
}

void GalleryRenderer::RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<> onTaken,
                                      Callback<std::string> onRenderEnd) {
  const std::string& file = FileOf(*artboard);
  // One that was shown to a grown-up is saved again when it is left.
  auto count = [isNew = !Files::Exists(GalleryFiles::ImagePath(file)), onRenderEnd](std::string path) {
    if (isNew && !path.empty()) GalleryPopup::AddNotification();
    for (const auto& button : FindAll<GalleryButton>()) button->UpdateNotification();
    onRenderEnd(path);
  };
  Add({artboard, GalleryFiles::ImagePath(file), GalleryFiles::ThumbnailPath(file), onTaken, count});
}

bool GalleryRenderer::KeepDraft(const Ref<ItemArtboard>& artboard) {
  if (!_requests.empty()) return false;
  const std::string& file = FileOf(*artboard);
  Add({artboard, GalleryFiles::DraftImagePath(file), GalleryFiles::DraftThumbnailPath(file), {}, {}});
  return true;
}

void GalleryRenderer::BeginNewFile(ItemArtboard& artboard) {
  const std::string file = std::exchange(artboard.newFile, {});
  if (file.empty()) return;
  std::erase_if(_requests, [&](auto& request) { return request.imageFilePath == GalleryFiles::DraftImagePath(file); });
  TakeAllNow();
  GalleryFiles::DropDraft(file);
}

void GalleryRenderer::Add(const Request& request) {
  _requests.push_back(request);
  if (!_taking.IsRunning()) _taking = StartRoutine(TakeAll());
}

Routine GalleryRenderer::TakeAll() {
  while (!_requests.empty()) {
    co_await TakeStrips(_requests.front().artboard);
    const Request taken = _requests.front();
    _requests.pop_front();
    Save(taken);
  }
}

void GalleryRenderer::Save(const Request& request) {
  const bool isTaken = _image.width > 0;
  if (isTaken) SaveTextures(request.imageFilePath, request.thumbnailFilePath, request.onRenderEnd);
  request.onTaken();
  if (!isTaken) request.onRenderEnd("");
}

// As sharp as it can be, for it may be seen on a larger screen.
static std::pair<int, int> PixelsOf(const Rect& sheet) {
  constexpr float kPixelsPerUnit = 100;
  return {std::lround(sheet.width * kPixelsPerUnit), std::lround(sheet.height * kPixelsPerUnit)};
}

void GalleryRenderer::TakeAllNow() {
  _taking.Stop();
  for (const Request& request : std::exchange(_requests, {})) {
    if (!request.artboard) continue;  // nothing was on it
    const auto [width, height] = PixelsOf(request.artboard->Bounds());
    RenderPicture(request.artboard->Bounds(), width, height);
    RenderThumbnail(*request.artboard);
    _image = _renderTexture->Read();
    _thumbnail = _thumbnailTexture->Read();
    Clear();
    Save(request);
  }
}

static void AppendHalfAsLarge(const Pixels& strip, std::vector<uint8_t>& rgba) {
  const size_t below = strip.rowBytes;
  for (int y = 0; y + 1 < strip.height; y += 2)
    for (int x = 0; x + 1 < strip.width; x += 2)
      for (const uint8_t *from = strip.At(x, y), *end = from + 4; from < end; ++from)
        rgba.push_back(static_cast<uint8_t>((from[0] + from[4] + from[below] + from[below + 4]) / 4));
}

// A strip in each frame, all drawn with one small texture. The thumbnail is made of the same pixels: to draw the whole
// once more, even smaller, takes longer than a frame has.
Routine GalleryRenderer::TakeStrips(Ref<ItemArtboard> artboard) {
  _image = _thumbnail = {};
  try {
    constexpr int kStrip = 64;  // rows of pixels, so that each costs a few milliseconds
    const Rect all = artboard->Bounds();
    const auto [width, height] = PixelsOf(all);
    const float unitsPerPixel = all.height / static_cast<float>(height);
    for (const auto& part : artboard->GetAllInChildren<SpriteRenderer>())
      if (part->sprite) WantWholePicture(*part->sprite);
    WantWholePicture(*_backgroundSprite);
    WantShaderOf(_secondOutlineMaterial.Get());
    co_await Until(ArePicturesThere);
    Aim(all, width, kStrip);
    std::vector<uint8_t> rgba, half;
    rgba.reserve(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
    half.reserve(rgba.capacity() / 4);
    for (int below = height; below > 0; below -= kStrip) {
      const auto bottom = static_cast<float>(below - kStrip);  // the last strip goes beyond the sheet
      LookAt({all.x, all.y + bottom * unitsPerPixel, all.width, kStrip * unitsPerPixel});
      _galleryImageRendererCamera->Render();
      const Pixels strip = _renderTexture->Read(0, 0, width, std::min(kStrip, below));
      strip.AppendTo(rgba);
      AppendHalfAsLarge(strip, half);
      co_await NextFrame();
    }
    _image = Pixels::From(width, height, std::move(rgba));
    Aim(all, width, height, 0.5f);
    _renderTexture->SetPixels(half.data(), static_cast<size_t>(_renderTexture->width) * 4);
    co_await NextFrame();
    RenderThumbnail(*artboard);
    co_await NextFrame();
    _thumbnail = _thumbnailTexture->Read();
    Clear();
  } catch (const std::exception& error) {
    Log::Info(std::string("Gallery Render Error: ") + error.what());
    Clear();
  }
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
