#include "account/gallery/gallery_renderer_base.h"

#include "account/gallery/gallery_files.h"

namespace lumo {

void GalleryRendererBase::RenderPicture(const Rect& worldBounds, int width, int height) {
  Aim(worldBounds, width, height);
  _galleryImageRendererCamera->Render();
}

void GalleryRendererBase::Aim(const Rect& worldBounds, int width, int height, float sharpness) {
  Clear();
  if (_firstOutlineMaterial) _firstOutlineMaterial->numbers["_OutlineDist"] = _firstOutlineSize * sharpness;
  if (_secondOutlineMaterial) _secondOutlineMaterial->numbers["_OutlineDist"] = _secondOutlineSize * sharpness;
  auto drawn = [sharpness](int pixels) { return static_cast<int>(static_cast<float>(pixels) * sharpness); };
  _renderTexture = RenderTexture::Create(this, drawn(width), drawn(height));
  _thumbnailTexture = RenderTexture::Create(this, width >> _thumbnailSizeFactory, height >> _thumbnailSizeFactory);

  LookAt(worldBounds);
  _galleryImageRendererCamera->target = _renderTexture;
}

void GalleryRendererBase::LookAt(const Rect& worldBounds) {
  Camera& camera = *_galleryImageRendererCamera;
  camera.projection = Rect::Around(worldBounds.Center() - Vec2(camera.Position()), worldBounds.Size());
}

void GalleryRendererBase::RenderThumbnail() {
  _galleryImageRendererCamera->target = _thumbnailTexture;
  _galleryImageRendererCamera->Render();
  if (!_secondOutlineMaterial) return;
  _secondOutlineMaterial->SetMainTexture(_renderTexture);
  _commandBuffer.Clear();
  _commandBuffer.Cover(_secondOutlineMaterial);
  _commandBuffer.Run(_thumbnailTexture);
}

void GalleryRendererBase::RenderDelayFast(const std::string& name, Callback<std::string> onRenderEnd, bool saveAsNew) {
  const std::string file = saveAsNew ? GalleryFiles::NewFileName(name) : name + ".png";
  SaveTextures(GalleryFiles::ImagePath(file), GalleryFiles::ThumbnailPath(file), std::move(onRenderEnd));
  Clear();
}

void GalleryRendererBase::SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                                       Callback<std::string> onRenderEnd) {
  auto write = [image = std::exchange(_image, {}), thumbnail = std::exchange(_thumbnail, {})](
                   const std::string& imagePath, const std::string& thumbnailPath) {
    // In this order: if the app is killed in between, the next start finds a picture, which can be its own thumbnail.
    return SaveRTToFile(image, imagePath) && SaveRTToFile(thumbnail, thumbnailPath);
  };
  GalleryFiles::Save(imageFilePath, thumbnailFilePath, write, std::move(onRenderEnd));
}

bool GalleryRendererBase::SaveRTToFile(const Pixels& renderTarget, const std::string& filePath) {
  std::string error;
  if (Files::Write(filePath, renderTarget.ToPng(), &error)) return true;
  Log::Error("Error: " + error);
  return false;
}

void GalleryRendererBase::Clear() {
  _galleryImageRendererCamera->SetEnabled(false);
  _galleryImageRendererCamera->target = nullptr;
  if (_renderTexture) _renderTexture->Destroy();
  if (_thumbnailTexture) _thumbnailTexture->Destroy();
}

}  // namespace lumo
