/*
 * Decides whether and how to ask for a rating, and carries the answer on. Activate picks a panel
 * by what opened the pop-up, the launch count and the experiment, and ShowPanel makes it the
 * active one. Rate then lets that panel act, after a notification only behind the parental gate:
 * the simple panel goes straight to the rating, the interactive one does so from four stars up and
 * otherwise opens the support pop-up. The launch count and the review are persistent, so the
 * decision spans several starts.
 */
#include "account/rate/rate_popup.h"

#include "account/rate/feedback_popups.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/lumo_plugins.h"
#include "framework/core/manager_app.h"
#include "framework/core/time_utils.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"

namespace lumo {

REGISTER_TYPE(RatePopup)
REGISTER_TYPE(RatePanelSimple)
REGISTER_TYPE(RatePanelInteractive)
REGISTER_TYPE(StarSelector)

void RatePopup::Init() {
  PopUpBase::Init();
  // Panel 0 is the active one until another is chosen, so ShowPanel has something to switch off.
  // An empty list throws here.
  _activeBasePopUpPanel = _arrayPopUpPanels.at(0);
  _rateExperiment->AddVariant({1, _activeBasePopUpPanel->PopupID()});
  _IsExperimentDisabled.SetValue(true);
  // Counts once per Init, which equals launches as long as the pop-up is made once in each.
  _gameLaunchCount.SetValue(_gameLaunchCount + 1);
  CanShowRateButton = _userReviewValue >= 0 && !ManagerApp::Config()->GetStoreUrl().empty();
}

void RatePopup::Activate(ActivationType activationType, const std::string& origin) {
  PopupManager::GetPopup<RatePopup>([=](Ref<RatePopup> popup) {
    // Asked only in here, because Init sets the value while the pop-up is being made; before that
    // it is still false.
    if (!CanShowRateButton) return;
    popup->activationType = activationType;
    popup->activationOrigin = origin;
    if (Ref<BasePopUpRatePanel> panel = popup->ChoosePanel()) popup->ShowPanel(panel);
  });
}

// None when it is not the time to ask.
Ref<BasePopUpRatePanel> RatePopup::ChoosePanel() {
  if (activationType == ActivationType::NOTIFICATION) return _popUpInteractive;
  if (activationType == ActivationType::MANUAL) return ListPanel();
  if (LocalizationManager::ActiveLanguage() == LocalizationManager::Georgian()) return nullptr;
  // With the default of 2 this holds from the third launch on. The count is not reset, so the
  // panel can come again at each later launch until stars are submitted.
  if (!isAutoReviewUsed && _gameLaunchCount > _maxInteractiveDelayDayCount) return _popUpInteractive;
  // Submitted stars set the count to 0. With the default of 5, the sixth launch after that gets a
  // panel and the count starts over. New users at counts 1 and 2 also end here, with none.
  if (_gameLaunchCount <= _maxRateDelayDayCount) return nullptr;
  _gameLaunchCount.SetValue(0);
  return ListPanel();
}

Ref<BasePopUpRatePanel> RatePopup::ListPanel() {
  // The variant's index is the place in the list, so variants and panels have to stand in the same
  // order; an index past the end throws.
  return _arrayPopUpPanels.at(static_cast<size_t>(_rateExperiment->ActiveVariant().Index()));
}

void RatePopup::ShowPanel(const Ref<BasePopUpRatePanel>& panel) {
  _activeBasePopUpPanel->SetActive(false);
  _activeBasePopUpPanel = panel;
  Show(true);
}

void RatePopup::DebugShow(int index) {
  PopupManager::GetPopup<RatePopup>(
      [index](Ref<RatePopup> popup) { popup->ShowPanel(popup->_arrayPopUpPanels.at(static_cast<size_t>(index))); });
}

void RatePopup::DebugShowInteractive() {
  PopupManager::GetPopup<RatePopup>([](Ref<RatePopup> popup) { popup->ShowPanel(popup->_popUpInteractive); });
}

void RatePopup::DebagClose() {
  PopupManager::GetPopup<RatePopup>([](Ref<RatePopup> popup) { popup->Hide(false); });
}

void RatePopup::Show(bool anim) {
  // Rate looks for "Submit" below TR_Content, so this has to be the panel now shown.
  TR_Content = _activeBasePopUpPanel->transform;
  PopUpBase::Show(anim);
  ManagerSounds::PlayEffect("fx_page15");
  LogStep("show_rate");
  ManagerApp::GoOutTimeSnap = 0;
  _activeBasePopUpPanel->Show();
}

void RatePopup::Hide(bool anim) {
  PopUpBase::Hide(anim);
  LogStep("close_rate");
}

void RatePopup::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  Hide(false);
}

// A reminder opens it by itself: then this may be a child's tap.
void RatePopup::Rate() {
  if (activationType != ActivationType::NOTIFICATION) return LeaveToRate();
  ParentalController::Activate(TR_Content->Find("Submit")->Position(), {this, &RatePopup::LeaveToRate}, "0_2");
}

void RatePopup::LeaveToRate() {
  ManagerApp::GoOutTimeSnap = TimeUtils::UnixTimeInSeconds();
  // The panel logs and acts before Hide, so "close_rate" follows a rating as well as a plain
  // close.
  _activeBasePopUpPanel->Activate(*this);
  Hide(false);
}

void RatePopup::LogStep(const std::string& step) const {
  std::string suffix = activationType == ActivationType::MANUAL ? "manual" : "auto";
  AnalyticsManager::LogEvent(step, "bid", suffix);
  // A manual "show_rate" is logged as "show_rate" with "manual", then as "show_rate_manual" with
  // the origin. Notifications count as "auto".
  AnalyticsManager::LogEvent(step + "_" + suffix, "bid", activationOrigin);
}

void RatePopup::MoveToStoreRate() { DeviceServices::OpenUrl(ManagerApp::Config()->GetStoreUrl()); }

void RatePopup::GoToRate() {
  // The flag is read here and cleared below, so the first rating asks for the in-app review and
  // later ones open the store page.
  _isFirstTimeRunningReview ? LumoPlugins::RequestInAppReview() : MoveToStoreRate();
  _isFirstTimeRunningReview.SetValue(false);
}

void RatePopup::SetUserReview(int value) {
  _userReviewValue.SetValue(value);
  isAutoReviewUsed.SetValue(true);
  _gameLaunchCount.SetValue(0);
  AnalyticsManager::LogEvent(value < 0 ? "bad_rate" : "good_rate");
}

void RatePanelSimple::Activate(RatePopup& popUp_Rate) {
  popUp_Rate.LogStep("click_rate");
  popUp_Rate.GoToRate();
}

void RatePanelInteractive::Show() {
  BasePopUpRatePanel::Show();
  // There is one slot for all selectors, so the panel shown last receives the stars.
  StarSelector::CallbackOnStarSelect = {this, &RatePanelInteractive::SetStarCount};
  // Forgets the stars of an earlier showing and keeps the button off until one is chosen.
  SetStarCount(0);
}

void RatePanelInteractive::SetStarCount(int count) {
  _starCount = count;
  ReportButton->Enable(count > 0);
  Image_ReportButtonCover->SetActive(count == 0);
}

void RatePanelInteractive::Activate(RatePopup& popUp_Rate) {
  constexpr int fewestGoodStars = 4;
  AnalyticsManager::LogEvent("start_game_rate");
  AnalyticsManager::LogEvent("rate", "starts", _starCount);
  bool isGood = _starCount >= fewestGoodStars;
  isGood ? popUp_Rate.GoToRate() : PopUp_ThankAndReport::Activate(false);
  popUp_Rate.SetUserReview(isGood ? 1 : -1);
}

void StarSelector::OnWake() {
  for (size_t i = 0; i < arrayStars.size(); ++i)
    arrayStars[i].buttonHoverActive->onClick.Set(this, [this, i] { Trigger_ButtonClick_OnStarSelect(i); });
}

void StarSelector::Trigger_ButtonClick_OnStarSelect(size_t index) {
  ManagerSounds::PlayEffect(arrayStars[index].audioClip);
  // Places count from 0 and stars from 1: a tap on the third star has index 2, lights places 0 to
  // 2 and reports 3.
  ShowStars(index + 1);
  CallbackOnStarSelect(static_cast<int>(index) + 1);
}

void StarSelector::ShowStars(size_t count) {
  for (size_t i = 0; i < arrayStars.size(); ++i)
    arrayStars[i].star->sprite = i < count ? _selectedSprite : _deselectedSprite;
}

}  // namespace lumo
