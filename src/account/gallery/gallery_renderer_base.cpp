#include "account/gallery/gallery_renderer_base.h"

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

void GalleryRendererBase::RenderDelayFast(const std::string& name, Callback<std::string> onRenderEnd, bool saveAsNew) {
  const std::string file = saveAsNew ? GalleryFiles::NewFileName(name) : name + ".png";
  SaveTextures(file, GalleryFiles::Stage::Finished, std::move(onRenderEnd));
  Clear();
}

void GalleryRendererBase::SaveTextures(const std::string& file, GalleryFiles::Stage stage,
                                       Callback<std::string> onRenderEnd) {
  GalleryFiles::Save(file, _renderTexture->Read(), _thumbnailTexture->Read(), stage, std::move(onRenderEnd));
}

void GalleryRendererBase::Clear() {
  _galleryImageRendererCamera->SetEnabled(false);
  _galleryImageRendererCamera->target = nullptr;
  if (_renderTexture) _renderTexture->Destroy();
  if (_thumbnailTexture) _thumbnailTexture->Destroy();
}

}  // namespace lumo
