#pragma once

#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/popups/pop_up_base.h"

// Pieces for scenes that present the maker's other apps.

namespace lumo {

struct DataOtherApp {
  std::string app_id, test_id, app_name, id_android;
  Ref<Sprite> sprite_icon;
  RECORD(app_id, test_id, app_name, id_android, sprite_icon)
  bool IsInstalled() const { return DeviceServices::IsAppInstalled(id_android); }
};

// An app's icon and name, marked as installed or still to be fetched.
class ButtonOtherApp : public Component {
  FIELDS(Component, Image_Icon, GO_IconDownload, GO_IconDone, Text_Name)
  METHODS(Component, SetData, Refresh, Hide)
  const DataOtherApp& CurrentData() const { return _dataOtherApp; }
  void SetData(const DataOtherApp& dataOtherApp);
  void Refresh();
  void Hide() { SetActive(false); }

 private:
  Ref<Image> Image_Icon;
  Ref<SceneObject> GO_IconDownload, GO_IconDone;
  Ref<Label> Text_Name;
  DataOtherApp _dataOtherApp;
};

// The same, as one of a row from which one is chosen. No scene uses it yet.
class PopUpOther_ButtonIcon : public ButtonOtherApp {
  FIELDS(ButtonOtherApp, Image_Back, Image_Arrow)
  METHODS(ButtonOtherApp, Select)
  void Select(bool bl);

 private:
  Ref<Image> Image_Back, Image_Arrow;
};

struct OtherAppsOnShow {
  std::vector<DataOtherApp> arrayDataOtherApp;
  std::string popupID;  // as analytics know it
  RECORD(arrayDataOtherApp, popupID)
};

// Slides in from below with a button for each app, those not yet installed first.
class PopUp_OthersBanner : public PopUpBase {
  FIELDS(PopUpBase, arrayButtons)
  METHODS(PopUpBase, Activate)
  void Activate(OtherAppsOnShow shown);
  static void ProcessGoToApp(const DataOtherApp& dataApp, const std::string& from);

  void Show(bool) override {}
  void Hide(bool) override { SetActive(false); }
  void OnWake() override;

 private:
  void Trigger_ButtonClick_Banner(const ButtonOtherApp& button);

  std::vector<Ref<ButtonOtherApp>> arrayButtons;
  Vec3 startPosition;
  std::string _parentPopupID;
};

// A banner that hangs from a lobby's upper edge: a picture, or something animated.
class OthersButton : public Component {
  FIELDS(Component, button, TR_Content, TR_AnimatedBanner, SR_Banner, collider1, collider2)
  METHODS(Component, SetSprite, AddAnimatedBanner, Activate, Hide, PlayAnim)
  void SetSprite(const Ref<Sprite>& sprite);
  void AddAnimatedBanner(const std::string& bannerTemplate);  // an empty name takes it away
  void Activate(bool anim);                                   // only with a banner
  void Hide(bool anim);
  void PlayAnim() { StartRoutine(AnimateNowAndThen()); }
  void OnDisable() override { Tween::KillTarget(TR_Content); }

 private:
  Routine AnimateNowAndThen();
  float HiddenHeight() const { return _bannerBoundsHeight + 1; }

  Ref<ButtonPhysics> button;
  Ref<Transform> TR_Content, TR_AnimatedBanner;
  Ref<SpriteRenderer> SR_Banner;
  Ref<Animator> _bannerAnimator;
  Ref<Collider> collider1, collider2;  // of the picture, of the animated banner
  float _bannerBoundsHeight = 0;
  bool _isBannerSet = false;
};

}  // namespace lumo
