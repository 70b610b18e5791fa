#pragma once

#include "account/gallery/gallery_renderer_base.h"
#include "framework/ui/buttons/button_scale.h"
#include "pets/yard/pet.h"

namespace lumo::Pets {

// Photographs the subjects alone, without board, buttons and bubble.
class GalleryRendererPets : public GalleryRendererBase {
  FIELDS(GalleryRendererBase, _subjects)
  Event<> OnPhotoTaken;  // it is in the gallery

  // Taking it lasts some frames, so that none is late. `onRenderEnd` gets an empty path when it could not be written.
  // Without `saveAsNew` it replaces the picture of that name.
  void RenderToGallery(const Rect& renderBounds, Vec2 imageSize, const std::string& imageName,
                       Callback<std::string> onRenderEnd, bool saveAsNew);
  void DeleteRenderTexture();
  Ref<RenderTexture> lastRenderTexture;  // good until the next one

 private:
  Routine Take(Rect renderBounds, Vec2 imageSize, std::string imageName, Callback<std::string> onRenderEnd,
               bool saveAsNew);
  void SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                    Callback<std::string> onRenderEnd) override;

  std::vector<Ref<SceneObject>> _subjects;
};

// The flash, and the photo's flight into the gallery's button.
struct ScreenShotImage {
  Ref<SpriteRenderer> petsRawImage, borderImage;
  Ref<Image> fadeImage;
  Ref<Transform> rawImageParent;
  float scaleRatioOne = 0.2f, scaleRatioTwo = 0.05f;  // as it shrinks, and once more on its way to the button
  float startInterval = 1, moveInterval = 0.2f;       // seconds before each; the flash is part of the first
  float startScaleTime = 0.4f, inScaleTime = 1, inMoveTime = 1;
  RECORD(petsRawImage, borderImage, fadeImage, rawImageParent, scaleRatioOne, scaleRatioTwo, startInterval,
         moveInterval, startScaleTime, inScaleTime, inMoveTime)

  Routine Flash() const;
  Routine DoAnimation(Ref<Texture> texture, Vec3 startPosition, Vec3 targetPosition) const;
};

// The yard's photo and gallery buttons.
class PetsRenderer : public Component {
  FIELDS(Component, BS_GalleryButton, Image_ShareButton, SSI_photo, GRP_Renderer, sideRef, pet)
  METHODS(Component, Trigger_ButtonClick_Render, Trigger_ButtonClick_Gallery)
  void Trigger_ButtonClick_Render();
  void Trigger_ButtonClick_Gallery();
  void OnWake() override;

 private:
  Routine TakePhoto();
  void SetGalleryButtonState(bool active);

  Ref<ButtonScale> BS_GalleryButton;
  Ref<Image> Image_ShareButton;
  ScreenShotImage SSI_photo;
  Ref<GalleryRendererPets> GRP_Renderer;
  Ref<Transform> sideRef;  // the photo's right edge
  Ref<ItemPet> pet;
  RoutineHandle _taking;
  std::optional<bool> _isSaved;  // the photo that is being taken; none until it is known
};

// Asks for the cat's or the dog's name in the share pop-up.
class ChangeSharePlaceholderText : public Component {
 public:
  void OnWake() override;
  void OnPetSelect(std::string filename);
};

}  // namespace lumo::Pets
