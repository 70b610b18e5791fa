/*
 * Declares a pop-up with two ways of closing for good, the return from the page and the refusal.
 * Both store false in one persistent flag, while a plain close leaves it alone.
 */
#pragma once

#include "framework/core/persistent_variable.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// Invites a parent to the maker's group, until they went there or said no for good.
class CommunityPopup : public PopUpBase {
  FIELDS(PopUpBase, _facebookPageUrl)
  METHODS(PopUpBase, OnJoinButtonClick, OnDontShowAgainButtonClick)
  static void Activate();
  static bool CanShowCommunityPopup() { return _CanShowPopup; }
  double GetTimeSinceLastShow() const { return Time::Real() - _lastShowTime; }

  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Trigger_ButtonClick_Close() override;
  void OnJoinButtonClick();
  void OnDontShowAgainButtonClick() { CloseForGood("fb_join_close_forever"); }
  // The end of a pause counts as gained focus. If both calls come for one return, the first clears
  // the join flag and the second does nothing.
  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  void OnAppFocus(bool focused) override;

 private:
  void LogWithTime(const char* event) const;
  void CloseForGood(const char* event);

  // Activate doesn't read this, so callers ask CanShowCommunityPopup first.
  static inline PerRun<PersistentBoolean> _CanShowPopup{{"can_show_community_popup", true}};
  std::string _facebookPageUrl;
  bool _isJoinButtonClicked = false;
  double _lastShowTime = 0;
};

}  // namespace lumo
