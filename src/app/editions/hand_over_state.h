#pragma once

#include "engine/engine.h"

namespace lumo {

// What the mini-games edition knows about the toddler edition on this device.
struct CompatibilityClass {
  bool IsPWInstalled = false, IsOldVersion = false, IsSignedIn = false, OpenedFromKW1 = false;
  RECORD(IsPWInstalled, IsOldVersion, IsSignedIn, OpenedFromKW1)
  bool operator==(const CompatibilityClass&) const = default;
};

// One state of the hand-over, and what the app shows in it.
class KW1ToPWData : public DataAsset {
  FIELDS(DataAsset, _compatibilityClass, _popupID, _showSupportButton, _showAsMainButton, _showKw1ToPwPopup,
         _useParental, _popupAnalyticsID, _analyticsPropertyValue)
  void SetData(const KW1ToPWData& data) {
    _compatibilityClass = data._compatibilityClass;
    _popupID = data._popupID;
    _showSupportButton = data._showSupportButton;
    _showAsMainButton = data._showAsMainButton;
    _showKw1ToPwPopup = data._showKw1ToPwPopup;
    _useParental = data._useParental;
    _popupAnalyticsID = data._popupAnalyticsID;
    _analyticsPropertyValue = data._analyticsPropertyValue;
  }
  bool HasCompatibleConditions(const CompatibilityClass& state) const { return _compatibilityClass == state; }

  const std::string& PopupID() const { return _popupID; }  // of the pop-up's panel
  bool ShowSupportButton() const { return _showSupportButton; }
  bool ShowAsMainButton() const { return _showAsMainButton; }
  bool ShowKw1ToPwPopup() const { return _showKw1ToPwPopup; }  // at the start
  bool UseParental() const { return _useParental; }            // when a link opened the pop-up
  const std::string& PopupAnalyticsID() const { return _popupAnalyticsID; }
  const std::string& AnalyticsPropertyValue() const { return _analyticsPropertyValue; }

 private:
  CompatibilityClass _compatibilityClass;
  std::string _popupID;
  bool _showSupportButton = false, _showAsMainButton = false, _showKw1ToPwPopup = false, _useParental = false;
  std::string _popupAnalyticsID, _analyticsPropertyValue;
};

}  // namespace lumo
