/*
 * Walks through a list of suggestion panels and shows the first whose module exists and whose
 * condition holds. The index only moves forward, so a later Activate goes on behind the panel
 * tried last. A turn ends in PopUpHideEvent: true with the module after a submit, false with null
 * otherwise.
 */
#include "account/promotion/new_game_popup.h"

#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/application_session_info.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(AlwaysTrue)
REGISTER_TYPE(PopUpShowCondition)
REGISTER_TYPE(NewGamePopupPanel)
REGISTER_TYPE(NewGamePopupController)

bool PopUpShowCondition::CanDoAction() {
  PersistentBoolean wasOffered{_persistentName, false};
  if (wasOffered) return false;
  // The offer is used up before the language is compared. If the list holds two languages and a
  // third is active, the answer is false now and stays false after a change of language.
  wasOffered.SetValue(true);
  return _languageMatchTypeList.empty() ||
         Utils::Contains(_languageMatchTypeList, LocalizationManager::ActiveLanguage());
}

// Needs a module that can be found; the controller makes sure of it by asking CanOpenPopUp first.
void NewGamePopupPanel::Show() {
  Image_Module->sprite = ModuleData()->ModuleSprite();
  Text_Description->text = Texts::Get(ModuleData()->DescriptionText());
  SetActive(true);
}

void NewGamePopupController::Activate(bool playAudio) {
  auto show = [playAudio](Ref<NewGamePopupController> popup) {
    if (playAudio) ManagerSounds::PlayEffect("fx_page15");
    popup->Show(true);
  };
  PopupManager::GetPopup<NewGamePopupController>(show, [] { PopUpHideEvent.Raise(false, nullptr); });
}

void NewGamePopupController::Show(bool) {
  // While PlayedDayCount is 0 no condition is asked, so no one-time offer is used up.
  while (ApplicationSessionInfo::PlayedDayCount > 0 && _currentActivePanelIndex < _temporaryPopUpsPanelList.size()) {
    if (_temporaryPopUpsPanel) _temporaryPopUpsPanel->Hide();
    _temporaryPopUpsPanel = _temporaryPopUpsPanelList[_currentActivePanelIndex++];
    if (!_temporaryPopUpsPanel->CanOpenPopUp()) continue;
    TR_Content = _temporaryPopUpsPanel->transform;
    _temporaryPopUpsPanel->Show();
    AnalyticsManager::LogEvent("show_suggested_game", "bid", _temporaryPopUpsPanel->ModuleName());
    PopUpBase::Show(true);
    _waitsForAnswer = true;
    Preferences::Save();
    return;
  }
  // Nothing is left to show, but Hide still raises the event for whoever waits for the outcome.
  Hide(false);
}

void NewGamePopupController::Hide(bool anim) {
  PopUpBase::Hide(anim);
  PopUpHideEvent.Raise(false, nullptr);
}

// Only the first of several fingers counts.
bool NewGamePopupController::TakeAnswer(const char* event) {
  if (!std::exchange(_waitsForAnswer, false)) return false;
  ManagerSounds::PlayEffect("fx_page17");
  AnalyticsManager::LogEvent(event, "bid", _temporaryPopUpsPanel->ModuleName());
  return true;
}

void NewGamePopupController::OnSubmitButtonClick() {
  if (!TakeAnswer("click_suggested_game")) return;
  ModuleGameAnalytics::SetStartType(_temporaryPopUpsPanel->ModuleName() + "_Popup");
  // Calls the base directly, because this class's own Hide would raise the event with false before
  // the true one.
  PopUpBase::Hide(true);
  PopUpHideEvent.Raise(true, _temporaryPopUpsPanel->ModuleData());
}

void NewGamePopupController::OnCloseButtonClick() {
  if (TakeAnswer("close_suggested_game")) Hide(true);
}

}  // namespace lumo
