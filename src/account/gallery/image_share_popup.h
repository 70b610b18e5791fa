#pragma once

#include "account/gallery/scene_pop_up.h"

namespace lumo {

// One picture with a name typed on it, to be saved to the device's album or sent on.
class ImageSharePopup : public ScenePopUp<ImageSharePopup> {
  FIELDS(PopUpBase, isPetsGame, Image_Share, Image_Share_Pets, InputText_Name, Text_Name, GO_ButtonClose, GO_ButtonBack,
         GO_ButtonSave)
  METHODS(PopUpBase, OnNameChange, Trigger_ButtonClick_SaveGallery, Trigger_ButtonClick_Share)
  static inline PerRun<Event<std::string>> CallBack_OnShareOpen;  // with the picture's path
  static inline PerRun<Event<>> CallBack_OnShareClose;

  // False when there is no such picture. One that came from the gallery leads back there.
  static bool Activate(const std::string& filePath, bool fromGallery);

  void Init() override;
  void Hide(bool anim) override;
  void OnNameChange(const std::string& name) { Text_Name->text = name; }
  void Trigger_ButtonClick_SaveGallery();
  void Trigger_ButtonClick_Share();

 private:
  const Ref<Image>& Picture() const { return isPetsGame ? Image_Share_Pets : Image_Share; }
  void Load(const std::string& filePath, bool fromGallery);
  Routine ShowPicture(std::string filePath);
  Vec2 WidenFor(Vec2 picture);  // gives the size it is shown in
  std::string Render();         // the picture with its name, as PNG
  std::string NewFileName() const;

  bool isPetsGame = false;  // the picture keeps its height, and the pop-up gets as wide as that needs
  Ref<Image> Image_Share, Image_Share_Pets;
  Ref<InputField> InputText_Name;
  Ref<Label> Text_Name;  // lies on the picture
  Ref<SceneObject> GO_ButtonClose, GO_ButtonBack, GO_ButtonSave;
  Vec2 _rectSizeDelta;  // the room for the picture
  Vec2 startSize;       // the pop-up's own
  bool _isOpen = false, _fromGallery = false;
};

}  // namespace lumo
