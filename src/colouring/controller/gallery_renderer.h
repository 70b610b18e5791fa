#pragma once

#include <deque>

#include "account/gallery/gallery_renderer_base.h"
#include "colouring/painting/elements.h"

namespace lumo::Colouring {

// Taking a picture lasts some frames, so that none is late, and then a worker writes it. Who comes meanwhile waits.
class GalleryRenderer : public GalleryRendererBase {
  FIELDS(GalleryRendererBase)
  // In place of how the picture was saved before; the child's earlier pictures of the page stay. `onRenderEnd` gets its
  // path, empty when it couldn't be written.
  void RenderToGallery(const Ref<ItemArtboard>& artboard, Callback<> onTaken, Callback<std::string> onRenderEnd);
  // In case the app ends before the picture is left. False while another one is taken.
  bool KeepDraft(const Ref<ItemArtboard>& artboard);
  void BeginNewFile(ItemArtboard& artboard);  // the sheet is white again; only its draft goes
  void TakeAllNow();                          // within the frame

 private:
  struct Request {
    Ref<ItemArtboard> artboard;
    std::string imageFilePath, thumbnailFilePath;
    Callback<> onTaken;
    Callback<std::string> onRenderEnd;
  };

  void Add(const Request& request);
  Routine TakeAll();
  Routine TakeStrips(Ref<ItemArtboard> artboard);
  void RenderThumbnail(ItemArtboard& artboard);
  void Save(const Request& request);

  std::deque<Request> _requests;  // the first is being taken
  RoutineHandle _taking;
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
