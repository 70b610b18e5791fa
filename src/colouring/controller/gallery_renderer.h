#pragma once

#include "account/gallery/gallery_renderer_base.h"
#include "colouring/painting/elements.h"

namespace lumo::Colouring {

class GalleryRenderer : public GalleryRendererBase {
  FIELDS(GalleryRendererBase)
  // The picture as it is now, in place of how it was saved before; the child's earlier pictures of the page stay.
  // Taking it lasts some frames, so that none is late, and then a worker writes it. Then comes its path, empty when it
  // couldn't be written. Drafts give way to it: they must not cost anybody the callbacks.
  void RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<> onTaken, Callback<std::string> onRenderEnd);
  // In case the app ends before the picture is left.
  void KeepDraft(const Ref<ItemArtboard>& artboard);
  void KeepDraftNow(const Ref<ItemArtboard>& artboard);  // within the frame
  void DropDraft(const Ref<ItemArtboard>& artboard);

 private:
  struct Request {
    Ref<ItemArtboard> artboard;
    Callback<> onTaken;
    Callback<std::string> onRenderEnd;
  };

  void RenderThumbnail(ItemArtboard& artboard);
  Routine TakeStrips(Ref<ItemArtboard> artboard);
  Routine Save(Request request);
  Routine SaveDraft(Ref<ItemArtboard> artboard);
  void SaveTextures(const std::string& imageFilePath, const std::string& thumbnailFilePath,
                    Callback<std::string> onRenderEnd) override;

  std::optional<Request> _saving;  // until the picture is taken
  RoutineHandle _draft;
  Pixels _image, _thumbnail;  // when all strips are taken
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
