#pragma once

#include "account/gallery/gallery_renderer_base.h"
#include "colouring/painting/elements.h"

namespace lumo::Colouring {

class GalleryRenderer : public GalleryRendererBase {
  FIELDS(GalleryRendererBase)
  // At the end of this frame. A frame later comes the picture's path, empty when it couldn't be written.
  void RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<std::string> onRenderEnd, bool saveAsNew);

 protected:
  void SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                    Callback<std::string> onRenderEnd) override;

 private:
  Routine StopAnimation(Ref<ItemArtboard> artboard, Callback<std::string> onRenderEnd, bool saveAsNew);
  std::string RenderAfterAnimation(const Ref<ItemArtboard>& artboard, bool saveAsNew);
};

// Leads a grown-up to the gallery, and tells how many pictures are new there.
class GalleryButton : public Component {
  FIELDS(Component, GO_NotificationElement, Text_Notification, _isNotificationActive, _useDefaultSound)
  void UpdateNotification();
  void OnWake() override;
  void OnEnable() override { UpdateNotification(); }

 private:
  void OpenGalleryButtonClick();

  Ref<SceneObject> GO_NotificationElement;
  Ref<Label> Text_Notification;
  bool _isNotificationActive = true, _useDefaultSound = true;
};

}  // namespace lumo::Colouring
