#include "account/gallery/gallery_renderer_base.h"

#include "account/gallery/gallery_files.h"

namespace lumo {

void GalleryRendererBase::RenderPicture(const Rect& worldBounds, int width, int height) {
  Clear();
  if (_firstOutlineMaterial) _firstOutlineMaterial->numbers["_OutlineDist"] = _firstOutlineSize;
  if (_secondOutlineMaterial) _secondOutlineMaterial->numbers["_OutlineDist"] = _secondOutlineSize;
  _renderTexture = RenderTexture::Create(this, width, height);
  _thumbnailTexture = RenderTexture::Create(this, width >> _thumbnailSizeFactory, height >> _thumbnailSizeFactory);

  Camera& camera = *_galleryImageRendererCamera;
  camera.projection = Rect::Around(worldBounds.Center() - Vec2(camera.Position()), worldBounds.Size());
  camera.target = _renderTexture;
  camera.Render();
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

// The new one stays whatever its date is: the clock may have been set back.
static void DeleteOldVersions(const std::string& name, const std::string& newFile) {
  size_t count = 1;
  for (auto& file : GalleryFiles::NewestFirst(GalleryFiles::ImagePath()))
    if (file != newFile && GalleryFiles::IsVersionOf(name, file) && ++count > GalleryRendererBase::kVersionsKept)
      GalleryFiles::Delete(file);
}

void GalleryRendererBase::RenderDelayFast(const std::string& name, Callback<std::string> onRenderEnd, bool saveAsNew) {
  std::string file = saveAsNew ? GalleryFiles::NewFileName(name) : name + ".png";
  std::string image = GalleryFiles::ImagePath(file), thumbnail = GalleryFiles::ThumbnailPath(file);
  SaveTextures(image, thumbnail, std::move(onRenderEnd));
  if (!saveAsNew) return;
  if (Files::Exists(image) && Files::Exists(thumbnail)) {
    DeleteOldVersions(name, file);
  } else {
    GalleryFiles::Delete(file);  // one without the other would never be listed
  }
}

bool GalleryRendererBase::SaveAndClear(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                                       Ref<RenderTexture>* texture) {
  bool isSaved = SaveRTToFile(*_renderTexture, imageFilePath) && SaveRTToFile(*_thumbnailTexture, thumbnailFilePath);
  if (isSaved && texture) *texture = std::exchange(_renderTexture, nullptr);
  Clear();
  return isSaved;
}

bool GalleryRendererBase::SaveRTToFile(const RenderTexture& renderTarget, const std::string& filePath) {
  std::string error;
  if (Files::Write(filePath, renderTarget.Read().ToPng(), &error)) return true;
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
