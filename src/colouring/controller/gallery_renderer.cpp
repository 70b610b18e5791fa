#include "colouring/controller/gallery_renderer.h"

#include "account/gallery/gallery_popup.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo::Colouring {

REGISTER_TYPE(GalleryRenderer)
REGISTER_TYPE(GalleryButton)

void GalleryRenderer::RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<std::string> onRenderEnd,
                                      bool saveAsNew) {
  StartRoutine(StopAnimation(artboard, std::move(onRenderEnd), saveAsNew));
}

Routine GalleryRenderer::StopAnimation(Ref<ItemArtboard> artboard, Callback<std::string> onRenderEnd, bool saveAsNew) {
  co_await EndOfFrame();
  const std::string path = RenderAfterAnimation(artboard, saveAsNew);
  co_await NextFrame();
  if (!path.empty()) GalleryPopup::AddNotification();
  for (const auto& button : FindAll<GalleryButton>()) button->UpdateNotification();
  onRenderEnd(path);
}

std::string GalleryRenderer::RenderAfterAnimation(const Ref<ItemArtboard>& artboard, bool saveAsNew) {
  std::string path;
  try {
    const Ref<RenderTexture> sheet = artboard->backGround->currentTexture;
    RenderPicture(artboard->Bounds(), sheet->width, sheet->height);
    _thumbnailTexture->CopyFrom(_renderTexture);
    RenderDelayFast(artboard->Name(), [&](std::string saved) { path = std::move(saved); }, saveAsNew);
  } catch (const std::exception& error) {
    Log::Info(std::string("Gallery Render Error: ") + error.what());
    Clear();
  }
  return path;
}

void GalleryRenderer::SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                                   Callback<std::string> onRenderEnd) {
  if (SaveAndClear(imageFilePath, thumbnailFilePath)) onRenderEnd(imageFilePath);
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
