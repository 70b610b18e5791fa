#pragma once

#include "framework/core/persistent_variable.h"
#include "framework/core/remote/experiment.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

enum class ActivationType { MANUAL = 0, AUTO = 1, NOTIFICATION = 2 };

class RatePopup;

class BasePopUpRatePanel : public Component {
  FIELDS(Component, _popupID)
  const std::string& PopupID() const { return _popupID; }
  virtual void Show() { SetActive(true); }
  virtual void Activate(RatePopup& popUp_Rate) = 0;  // its button was pressed

 private:
  std::string _popupID;
};

// Asks a parent to rate the app. After a bad rating it never shows again, from the next start on.
class RatePopup : public PopUpBase {
  FIELDS(PopUpBase, _maxInteractiveDelayDayCount, _maxRateDelayDayCount, _popUpInteractive, _arrayPopUpPanels,
         _rateExperiment)
  METHODS(PopUpBase, Rate)
  static inline PerRun<bool> CanShowRateButton = false;  // known once the pop-up is made
  static bool HasUserUsedAutoReview() { return isAutoReviewUsed; }
  static void Activate(ActivationType activationType, const std::string& origin);

  static void DebugShow(int index);
  static void DebugShowInteractive();
  static void DebagClose();

  void Init() override;
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;
  void Rate();

  // For the panels.
  void LogStep(const std::string& step) const;
  void GoToRate();
  void SetUserReview(int value);

 private:
  void LeaveToRate();
  static void MoveToStoreRate();
  Ref<BasePopUpRatePanel> ChoosePanel();
  Ref<BasePopUpRatePanel> ListPanel();
  void ShowPanel(const Ref<BasePopUpRatePanel>& panel);

  static inline PerRun<PersistentBoolean> isAutoReviewUsed{{"IsInteractiveReviewUsed", false}};
  ActivationType activationType = ActivationType::MANUAL;
  std::string activationOrigin;
  int _maxInteractiveDelayDayCount = 2, _maxRateDelayDayCount = 5;  // launches before it asks by itself
  Ref<BasePopUpRatePanel> _popUpInteractive, _activeBasePopUpPanel;
  std::vector<Ref<BasePopUpRatePanel>> _arrayPopUpPanels;
  Ref<SceneObjectExperiment> _rateExperiment;  // chooses among them
  PersistentBoolean _isFirstTimeRunningReview{"IsFirstTimeRunningReview", true};
  PersistentBoolean _IsExperimentDisabled{"isRateExperimentDisabled", false};
  PersistentInteger _gameLaunchCount{"GameLaunchCount", 0};
  PersistentInteger _userReviewValue{"UserIntractiveReviewPrefValue", 0};  // 1 good, -1 bad
};

// Its button leads straight to the rating.
class RatePanelSimple : public BasePopUpRatePanel {
 public:
  void Activate(RatePopup& popUp_Rate) override;
};

// Asks for stars first: only a good rating goes on to the store.
class RatePanelInteractive : public BasePopUpRatePanel {
  FIELDS(BasePopUpRatePanel, ReportButton, Image_ReportButtonCover)
  void Show() override;
  void Activate(RatePopup& popUp_Rate) override;

 private:
  void SetStarCount(int count);

  int _starCount = 0;
  Ref<ButtonScale> ReportButton;
  Ref<Image> Image_ReportButtonCover;
};

// A row of stars, chosen by a tap or by sliding over them.
class StarSelector : public Component {
 public:
  struct DataStarButton {
    Ref<Image> star;
    Ref<AudioClip> audioClip;
    Ref<ButtonHoverActive> buttonHoverActive;
    RECORD(star, audioClip, buttonHoverActive)
  };
  FIELDS(Component, _selectedSprite, _deselectedSprite, arrayStars)
  static inline PerRun<Callback<int>> CallbackOnStarSelect;

  void OnWake() override;
  void OnEnable() override { ShowStars(0); }

 private:
  void Trigger_ButtonClick_OnStarSelect(size_t index);
  void ShowStars(size_t count);

  Ref<Sprite> _selectedSprite, _deselectedSprite;
  std::vector<DataStarButton> arrayStars;
};

}  // namespace lumo
