#pragma once

#include "engine/draw/command_list.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"

namespace lumo {

// Turns what a game shows into files of the gallery. A game's renderer takes these steps:
//
//   RenderPicture(bounds, width, height);
//   RenderThumbnail();
//   _image = _renderTexture->Read();           or in strips, so that no frame is late
//   _thumbnail = _thumbnailTexture->Read();
//   RenderDelayFast(name, onRenderEnd, saveAsNew);
class GalleryRendererBase : public Component {
  FIELDS(Component, _galleryImageRendererCamera, _backgroundSprite, _thumbnailSizeFactory, _firstOutlineMaterial,
         _secondOutlineMaterial, _firstOutlineSize, _secondOutlineSize)
  void AddImageRenderingEndEventListener(Callback<Ref<Texture>> listener) { _imageRenderingEndEvent.Add(listener); }
  void RemoveImageRenderingEnvEventListener(Callback<Ref<Texture>> listener) {
    _imageRenderingEndEvent.Remove(listener);
  }

 protected:
  void RenderPicture(const Rect& worldBounds, int width, int height);
  // The same without the picture, which is to be drawn this sharply.
  void Aim(const Rect& worldBounds, int width, int height, float sharpness = 1);
  void LookAt(const Rect& worldBounds);  // with the same textures
  void RenderThumbnail();                // the same view, and over it the picture through the second outline material
  // Without `saveAsNew` it replaces the picture of that name. With it, the oldest versions go once it is written.
  // `onRenderEnd` gets the path then, or an empty text when it couldn't be written.
  void RenderDelayFast(const std::string& name, Callback<std::string> onRenderEnd, bool saveAsNew);
  // What was read into `_image` and `_thumbnail`. Encoding them lasts ten frames, so a worker does it.
  virtual void SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                            Callback<std::string> onRenderEnd);
  virtual void Clear();
  static bool SaveRTToFile(const Pixels& renderTarget, const std::string& filePath);

  bool _hasImageRenderingEndListeners() const { return _imageRenderingEndEvent.HasListeners(); }
  void InvokeImageRenderingEndEvent(const Ref<Texture>& texture) const { _imageRenderingEndEvent.Raise(texture); }

  Ref<Camera> _galleryImageRendererCamera;  // switched off in the scene
  Ref<Sprite> _backgroundSprite;            // a game may swap it in for the thumbnail
  int _thumbnailSizeFactory = 1;            // 1 is half the size, 2 a quarter
  Ref<Material> _firstOutlineMaterial, _secondOutlineMaterial;
  float _firstOutlineSize = 0, _secondOutlineSize = 0;
  Ref<RenderTexture> _renderTexture, _thumbnailTexture;
  Pixels _image, _thumbnail;

 private:
  CommandList _commandBuffer;
  Event<Ref<Texture>> _imageRenderingEndEvent;
};

}  // namespace lumo
