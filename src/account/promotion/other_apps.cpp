/*
 * Fills buttons and banners with other apps and leads to their store pages. The slide-in banner
 * gives its buttons the apps, and a tap logs the click and, for an app not yet installed, an
 * install attempt too. The hanging banner holds either a sprite or a copied template: setting one
 * hides the other, and Activate does nothing until one is set.
 */
#include "account/promotion/other_apps.h"

#include "account/promotion/pop_up_alert.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(ButtonOtherApp)
REGISTER_TYPE(PopUpOther_ButtonIcon)
REGISTER_TYPE(PopUp_OthersBanner)
REGISTER_TYPE(OthersButton)

static constexpr float kBannerSlideTime = 0.3f;

void ButtonOtherApp::SetData(const DataOtherApp& dataOtherApp) {
  _dataOtherApp = dataOtherApp;
  Image_Icon->sprite = dataOtherApp.sprite_icon;
  SetForeignText(Text_Name, dataOtherApp.app_name);
  SetActive(true);
  Refresh();
}

// Asks the device anew on each call, so a button filled before an installation changes its mark
// only when this runs again.
void ButtonOtherApp::Refresh() {
  bool isInstalled = _dataOtherApp.IsInstalled();
  GO_IconDownload->SetActive(!isInstalled);
  GO_IconDone->SetActive(isInstalled);
}

void PopUpOther_ButtonIcon::Select(bool bl) {
  Image_Back->color = bl ? Color::White : Color{0, 0, 0, 1};
  Image_Back->transform->SetLocalScale(bl ? 1.1f : 1);
  Image_Arrow->SetActive(bl);
}

void PopUp_OthersBanner::OnWake() {
  // The resting place is read before a slide moves the content. Activate takes both ends of its
  // slide from it, so repeated openings don't drift.
  startPosition = TR_Content->LocalPosition();
  for (auto& button : arrayButtons)
    button->Get<ButtonScale>()->onClick.Set(this, [this, button] { Trigger_ButtonClick_Banner(*button); });
}

void PopUp_OthersBanner::Activate(OtherAppsOnShow shown) {
  constexpr float below = 5.8f;
  auto& apps = shown.arrayDataOtherApp;
  _parentPopupID = shown.popupID;
  SetActive(!apps.empty());
  if (apps.empty()) return;
  Tween::MoveLocalY(TR_Content, startPosition.y, 0.2f).SetFrom(startPosition.y - below);
  ManagerSounds::PlayEffect("fx_swoosh2");
  // Stable, so the given order is kept within both groups: if A is installed and B and C are not,
  // the buttons show B, C, A.
  std::ranges::stable_partition(apps, [](auto& app) { return !app.IsInstalled(); });
  // Spare buttons are hidden, and apps beyond the last button are left out: of six apps, four
  // buttons show the first four.
  for (size_t i = 0; i < arrayButtons.size(); ++i)
    i < apps.size() ? arrayButtons[i]->SetData(apps[i]) : arrayButtons[i]->Hide();
  SharedAnalyticsManager::PopupBannerShow(shown.popupID);
}

void PopUp_OthersBanner::Trigger_ButtonClick_Banner(const ButtonOtherApp& button) {
  const DataOtherApp& app = button.CurrentData();
  SharedAnalyticsManager::PopupBannerIconClick(app.app_id, app.test_id, app.IsInstalled(), _parentPopupID);
  ManagerSounds::PlayEffect("fx_gameready18");
  // No return is needed after the message, because ProcessGoToApp checks the connection itself and
  // opens nothing when offline.
  if (!Device::IsOnline()) PopUp_Alert::Activate("TEXT_NO_INTERNET_CONNECTION");
  ProcessGoToApp(app, "b");
}

void PopUp_OthersBanner::ProcessGoToApp(const DataOtherApp& dataApp, const std::string& from) {
  if (!Device::IsOnline()) return;
  if (!dataApp.IsInstalled()) SharedAnalyticsManager::InstallSave(dataApp.app_id, dataApp.test_id, from);
  DeviceServices::OpenUrl("market://details?id=" + dataApp.id_android);
}

void OthersButton::SetSprite(const Ref<Sprite>& sprite) {
  // Without a sprite only this flag changes: a banner already on screen stays until Hide, and the
  // next Activate does nothing.
  _isBannerSet = static_cast<bool>(sprite);
  if (!sprite) return;
  SR_Banner->SetActive(true);
  TR_AnimatedBanner->SetActive(false);
  SR_Banner->sprite = sprite;
  _bannerBoundsHeight = sprite->Size().y;
  // Moving down by half the height puts the upper edge of a centred sprite at 0: a height of 4
  // gives y = -2.
  SR_Banner->transform->SetLocalPosition(Vec3{SR_Banner->transform->LocalPosition().x, -_bannerBoundsHeight / 2, 0});
  button->SetCollider(collider1);
}

void OthersButton::AddAnimatedBanner(const std::string& bannerTemplate) {
  _bannerBoundsHeight = 3.66f;
  SR_Banner->SetActive(false);
  TR_AnimatedBanner->SetActive(true);
  for (auto& child : TR_AnimatedBanner->Children()) Destroy(Ref<SceneObject>(child->object));
  const Ref<SceneObject> original = bannerTemplate.empty() ? nullptr : FindTemplate(bannerTemplate);
  _isBannerSet = static_cast<bool>(original);
  if (!original) return;
  Ref<SceneObject> banner = Copy(original, TR_AnimatedBanner);
  banner->transform->SetLocalPosition(Vec3{0, -2.52f, 0});
  _bannerAnimator = banner->Get<Animator>();
  button->SetCollider(collider2);
}

void OthersButton::Activate(bool anim) {
  if (!_isBannerSet) return;
  SetActive(true);
  // Ends a slide out that is still running, whose completion would switch off the banner just
  // shown.
  Tween::KillTarget(TR_Content);
  // A banner 3 high starts at 4, one unit more than its height, and slides down to 0.
  TR_Content->SetLocalPosition(Vec3{0, anim ? HiddenHeight() : 0, 0});
  if (anim) Tween::MoveLocalY(TR_Content, 0, kBannerSlideTime).SetEase(Ease::Linear);
}

void OthersButton::Hide(bool anim) {
  Tween::KillTarget(TR_Content);
  StopRoutines();
  // With a slide, the object is switched off only at its end, or the movement would not be seen.
  if (!_isBannerSet || !anim) return SetActive(false);
  Tween::MoveLocalY(TR_Content, HiddenHeight(), kBannerSlideTime).SetEase(Ease::Linear).OnComplete(this, [this] {
    SetActive(false);
  });
}

// Loops until Hide stops it. The animator is read after each wait, so one set in the meantime is
// used, and without one the round passes quietly.
Routine OthersButton::AnimateNowAndThen() {
  while (true) {
    co_await Seconds(Random::Range(3.0f, 4.5f));
    if (_bannerAnimator) _bannerAnimator->SetTrigger("Show");
  }
}

}  // namespace lumo
