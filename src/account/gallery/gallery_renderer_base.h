#pragma once

#include "account/gallery/gallery_files.h"
#include "engine/draw/command_list.h"

namespace lumo {

// Turns what a game shows into files of the gallery. A game's renderer takes these steps:
//
//   RenderPicture(bounds, width, height);
//   RenderThumbnail();
//   RenderDelayFast(name, onRenderEnd, saveAsNew);   which calls SaveTextures
class GalleryRendererBase : public Component {
  FIELDS(Component, _galleryImageRendererCamera, _backgroundSprite, _thumbnailSizeFactory, _firstOutlineMaterial,
         _secondOutlineMaterial, _firstOutlineSize, _secondOutlineSize)
  void AddImageRenderingEndEventListener(Callback<Ref<Texture>> listener) { _imageRenderingEndEvent.Add(listener); }
  void RemoveImageRenderingEnvEventListener(Callback<Ref<Texture>> listener) {
    _imageRenderingEndEvent.Remove(listener);
  }

 protected:
  void RenderPicture(const Rect& worldBounds, int width, int height);
  void RenderThumbnail();  // the same view, and over it the picture through the second outline material
  // Without `saveAsNew` it replaces the picture of that name. With it, the oldest versions go once it is written.
  // `onRenderEnd` gets the path then, or an empty text when it couldn't be written.
  void RenderDelayFast(const std::string& name, Callback<std::string> onRenderEnd, bool saveAsNew);
  // Takes the pixels inside the call; a worker does the rest.
  virtual void SaveTextures(const std::string& file, GalleryFiles::Stage stage, Callback<std::string> onRenderEnd);
  virtual void Clear();

  bool _hasImageRenderingEndListeners() const { return _imageRenderingEndEvent.HasListeners(); }
  void InvokeImageRenderingEndEvent(const Ref<Texture>& texture) const { _imageRenderingEndEvent.Raise(texture); }

  Ref<Camera> _galleryImageRendererCamera;  // switched off in the scene
  Ref<Sprite> _backgroundSprite;            // a game may swap it in for the thumbnail
  int _thumbnailSizeFactory = 1;            // 1 is half the size, 2 a quarter
  Ref<Material> _firstOutlineMaterial, _secondOutlineMaterial;
  float _firstOutlineSize = 0, _secondOutlineSize = 0;
  Ref<RenderTexture> _renderTexture, _thumbnailTexture;

 private:
  CommandList _commandBuffer;
  Event<Ref<Texture>> _imageRenderingEndEvent;
};

}  // namespace lumo
