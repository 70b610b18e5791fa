#pragma once

#include "account/gallery/scene_pop_up.h"
#include "framework/ui/buttons/button_scale.h"

namespace lumo {

// One picture of the list.
class GalleryElement : public Component {
  FIELDS(Component, _galleryImage, _selectorKnobImage, _galleryImageButton)
  void Generate(const std::string& file);
  void ShowThumbnail(const Ref<Sprite>& thumbnail);  // none of a damaged file
  void ForgetThumbnail();
  void Clear();
  void SetSelected(bool isSelected) { _selectorKnobImage->SetActive(isSelected); }
  bool IsSelected() const { return _selectorKnobImage->object->IsActive(); }
  const std::string& File() const { return _file; }
  Event<>& OnElementClickEvent() { return _galleryImageButton->onClick; }
  bool IsInitialized = false;  // the thumbnail is shown, or can't be

 private:
  std::string _file;
  Ref<Image> _galleryImage, _selectorKnobImage;
  Ref<ButtonScale> _galleryImageButton;
};

// The saved pictures, newest first. A tap opens one for sharing; in selection mode, taps choose those to delete.
class GalleryPopup : public ScenePopUp<GalleryPopup> {
  FIELDS(PopUpBase, scrollRect, GO_Gallery, GO_GalleryEmpty, _elementTemplate, parentTransform, Button_Select,
         Button_Delete, Button_Cancel, GO_Select_Text, Text_Warning, _question)
  METHODS(PopUpBase, Trigger_ButtonClick_Select, Trigger_ButtonClick_Delete, Trigger_ButtonClick_DeleteSelected,
          Trigger_ButtonClick_Keep, Trigger_ButtonClick_Cancel)
  static constexpr size_t maxImageCount = 30;
  static inline PerRun<Event<>> CallBack_OnGalleryOpen, CallBack_OnGalleryClose;

  static void Activate(bool anim, bool useSound);
  // Pictures saved since the last opening; they count only in a scene that has a gallery.
  static void AddNotification();
  static int GetNotificationCount();
  static void CleanGallery();  // down to the newest maxImageCount

  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;
  void Trigger_ButtonClick_Select();
  void Trigger_ButtonClick_Delete();  // asks
  void Trigger_ButtonClick_DeleteSelected();
  void Trigger_ButtonClick_Keep();
  void Trigger_ButtonClick_Cancel();

 private:
  void Recalculate();
  void ShowPicturesOrHint();
  void ShowWarning(size_t thumbnailCount);
  Routine LoadThumbnails();
  float ViewsAway(const GalleryElement& element) const;
  Ref<GalleryElement> TakeElement();
  void PutAway(Ref<GalleryElement> element);
  void Trigger_ButtonClick_ClickItem(GalleryElement& galleryElement);
  void SetSelectionActive(bool isActive);
  void ShowSelectionButtons();

  static inline PerRun<int> _notificationCount = 0;
  Ref<ScrollView> scrollRect;
  Ref<SceneObject> GO_Gallery, GO_GalleryEmpty, GO_Select_Text, _question;
  Ref<GalleryElement> _elementTemplate;
  Ref<Transform> parentTransform;
  Ref<ButtonScale> Button_Select, Button_Delete, Button_Cancel;
  Ref<Label> Text_Warning;
  std::vector<Ref<GalleryElement>> _activeGallery, _itemGalleries;  // shown; spare
  bool _isSelectionActive = false;
};

}  // namespace lumo
