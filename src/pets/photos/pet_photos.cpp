#include "pets/photos/pet_photos.h"

#include "account/gallery/gallery_popup.h"
#include "account/gallery/image_share_popup.h"
#include "engine/draw/coming_pixels.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/text/localized_text.h"
#include "pets/yard/pets_controller.h"

namespace lumo::Pets {

REGISTER_TYPE(GalleryRendererPets)
REGISTER_TYPE(PetsRenderer)
REGISTER_TYPE(ChangeSharePlaceholderText)

static constexpr float kPixelsPerUnit = 60;

void PetsRenderer::OnWake() {
  GalleryPopup::CallBack_OnGalleryOpen.Add(this, [] { ManagerInteractions::SetState(false); });
  GalleryPopup::CallBack_OnGalleryClose.Add(this, [] { ManagerInteractions::SetState(true); });
}

// From the gallery pictures leave the app, so it lies behind the gate.
void PetsRenderer::Trigger_ButtonClick_Gallery() {
  if (PetsSceneLoader::IsSwitching()) return;
  ParentalController::Activate(BS_GalleryButton->Position(), {this, [] { GalleryPopup::Activate(true, true); }});
}

// Of each pet the gallery keeps the last photos. To trim it here would cost the child its paintings.
void PetsRenderer::Trigger_ButtonClick_Render() {
  if (!_taking.IsRunning() && pet->figure->profile) _taking = StartRoutine(TakePhoto());
}

Routine PetsRenderer::TakePhoto() {
  SetGalleryButtonState(false);
  Play("fx_screenshot");
  Rect bounds = Camera::Main()->View();
  bounds.x = Camera::Main()->ScreenToWorld(Screen::SafeArea().Min()).x;
  bounds.width = sideRef->Position().x - bounds.x;
  _isSaved.reset();
  GRP_Renderer->RenderToGallery(bounds, bounds.Size() * kPixelsPerUnit, pet->figure->IsCat() ? "Cat" : "Dog",
                                {this, [this](std::string path) { _isSaved = !path.empty(); }}, true);
  co_await SSI_photo.Flash();
  co_await Until([this] { return _isSaved.has_value(); });
  if (*_isSaved) {
    co_await SSI_photo.DoAnimation(GRP_Renderer->lastRenderTexture, Vec3(bounds.Center(), 0),
                                   BS_GalleryButton->Position());
  }
  co_await Seconds(0.2f);
  SetGalleryButtonState(true);
}

void PetsRenderer::SetGalleryButtonState(bool active) {
  Image_ShareButton->color = active ? Color::White : kLockedTint;
  BS_GalleryButton->buttonEnabled = active;
}

void GalleryRendererPets::RenderToGallery(const Rect& renderBounds, Vec2 imageSize, const std::string& imageName,
                                          Callback<std::string> onRenderEnd, bool saveAsNew) {
  StartRoutine(Take(renderBounds, imageSize, imageName, std::move(onRenderEnd), saveAsNew));
}

Routine GalleryRendererPets::Take(Rect renderBounds, Vec2 imageSize, std::string imageName,
                                  Callback<std::string> onRenderEnd, bool saveAsNew) {
  constexpr int photographed = 8;  // the one object layer that its camera sees
  for (auto& subject : _subjects)
    for (auto& picture : subject->GetAllInChildren<Renderer>()) picture->object->layer = photographed;
  DeleteRenderTexture();
  RenderPicture(renderBounds, static_cast<int>(imageSize.x), static_cast<int>(imageSize.y));
  _secondOutlineMaterial ? RenderThumbnail() : _thumbnailTexture->CopyFrom(_renderTexture);
  const ComingPixels image(_renderTexture), thumbnail(_thumbnailTexture);
  co_await image;
  co_await thumbnail;
  _image = image.Take();
  _thumbnail = thumbnail.Take();
  RenderDelayFast(imageName, std::move(onRenderEnd), saveAsNew);
}

void GalleryRendererPets::DeleteRenderTexture() {
  if (lastRenderTexture) std::exchange(lastRenderTexture, nullptr)->Destroy();
}

void GalleryRendererPets::SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                                       Callback<std::string> onRenderEnd) {
  auto tell = [this, onRenderEnd](std::string path) {
    onRenderEnd(path);
    if (path.empty()) return;
    InvokeImageRenderingEndEvent(lastRenderTexture);
    OnPhotoTaken.Raise();
  };
  GalleryRendererBase::SaveTextures(imageFilePath, thumbnailFilePath, {this, tell});
  lastRenderTexture = std::exchange(_renderTexture, nullptr);
}

static constexpr float kFlashFade = 0.2f;  // in, and as long out

Routine ScreenShotImage::Flash() const {
  fadeImage->SetActive(true);
  co_await Tween::Fade(fadeImage, 1, kFlashFade);
  co_await Tween::Fade(fadeImage, 0, kFlashFade);
  fadeImage->SetActive(false);
}

Routine ScreenShotImage::DoAnimation(Ref<Texture> texture, Vec3 startPosition, Vec3 targetPosition) const {
  constexpr float shownAt = 0.8f, frame = 1;
  Rect pixels{0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)};
  petsRawImage->sprite = Sprite::Create(texture, pixels, {0.5f, 0.5f}, kPixelsPerUnit / shownAt);
  borderImage->size = petsRawImage->sprite->Size() + Vec2(frame, frame);
  rawImageParent->SetPosition(startPosition);
  rawImageParent->SetLocalScale(1);
  rawImageParent->SetActive(true);
  co_await Seconds(startInterval - 2 * kFlashFade);
  co_await Tween::Scale(rawImageParent, scaleRatioOne, startScaleTime).SetEase(Ease::InQuad);
  co_await Seconds(moveInterval);
  Tween::Scale(rawImageParent, scaleRatioOne * scaleRatioTwo, inScaleTime).SetEase(Ease::InQuad);
  co_await Tween::Move(rawImageParent, targetPosition, inMoveTime).SetEase(Ease::OutSine);
  rawImageParent->SetActive(false);
  petsRawImage->sprite = nullptr;
}

void ChangeSharePlaceholderText::OnWake() {
  ImageSharePopup::CallBack_OnShareOpen.Add(this, &ChangeSharePlaceholderText::OnPetSelect);
}

void ChangeSharePlaceholderText::OnPetSelect(std::string filename) {
  auto shows = [&](const char* pet) { return filename.find(pet) != std::string::npos; };
  Get<LocalizedText>()->SetKey(shows("Dog")   ? "TEXT_NAME_OF_THE_DOG"
                               : shows("Cat") ? "TEXT_NAME_OF_THE_CAT"
                                              : "TEXT_GALLERY_NAME");  // the gallery holds painted pages, too
}

}  // namespace lumo::Pets
