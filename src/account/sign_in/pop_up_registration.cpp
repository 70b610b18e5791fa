#include "account/sign_in/pop_up_registration.h"

#include "account/sign_in/manager_registration.h"
#include "framework/core/manager_time.h"
#include "framework/core/server/server_data_load_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/pop_up_message_info.h"

namespace lumo {

REGISTER_TYPE(PopUp_Registration)

void PopUp_Registration::Activate(bool fromButton, bool userParentalControl, const std::string& sender) {
  PopupManager::GetPopup<PopUp_Registration>([=](Ref<PopUp_Registration> popup) {
    popup->_ActivatedFromButton = fromButton;
    popup->Sender = sender;
    popup->Show(true);
    popup->userParental = userParentalControl;
  });
}

void PopUp_Registration::HidePanel() {
  auto* made = PopupManager::TryGetActivePopup(typeid(PopUp_Registration));
  if (!made) return;
  made->PopupInstance.As<PopUp_Registration>()->userParental = false;
  made->PopupInstance->Hide(false);
}

void PopUp_Registration::Init() {
  PopUpBase::Init();
  _signInContent->Init(this);
  _profileContent->Init(this);
  _successfullSignInPanel->Init(this);
}

void PopUp_Registration::OnEnable() {
  using Manager = ManagerRegistration;
  Manager::SignInStatusChangeEvent.Add(this, &PopUp_Registration::Refresh);
  Manager::RegistrationUpdateStartEvent.Add(this, &PopUp_Registration::OnRegistrationUpdateStart);
  Manager::RegistrationUpdateEndEvent.Add(this, &PopUp_Registration::OnRegistrationUpdateEnd);
  Manager::ManualRegistrationErrorEvent.Add(this, &PopUp_Registration::OnManualRegistrationError);
  Manager::CallBack_Error.Add(this, &PopUp_Registration::OnError);
}

void PopUp_Registration::OnDisable() {
  using Manager = ManagerRegistration;
  Manager::SignInStatusChangeEvent.Remove(this, &PopUp_Registration::Refresh);
  Manager::RegistrationUpdateStartEvent.Remove(this, &PopUp_Registration::OnRegistrationUpdateStart);
  Manager::RegistrationUpdateEndEvent.Remove(this, &PopUp_Registration::OnRegistrationUpdateEnd);
  Manager::ManualRegistrationErrorEvent.Remove(this, &PopUp_Registration::OnManualRegistrationError);
  Manager::CallBack_Error.Remove(this, &PopUp_Registration::OnError);
}

void PopUp_Registration::Show(bool animate) {
  _eventModifiers->PopupOpenEvent.Raise();
  if (!_configData->isLoaded() || !_initializationDataSO->isLoaded()) return TellWhyNot();
  UpdateView();
  PopUpBase::Show(animate);
}

// The buttons are there from the last start on, whether or not the server answers in this one.
void PopUp_Registration::TellWhyNot() const {
  if (!_ActivatedFromButton) return;
  if (!Device::IsOnline()) return PopUp_MessageInfo::Activate(MessageInfoType::NoInternet, Sender);
  auto tryAgain = [sender = Sender] { FindFirst<ServerDataLoadManager>()->StartRoutine(AskAgain(sender)); };
  PopUp_MessageInfo::Activate(MessageInfoType::SomethingWentWrong, Sender, tryAgain);
}

Routine PopUp_Registration::AskAgain(std::string sender) {
  constexpr float patience = 10;  // seconds
  Loader::Show("TEXT_LOADING");
  auto server = FindFirst<ServerDataLoadManager>();
  server->StartFetchingData();
  co_await WaitForDone(patience, [server] { return !server->IsFetching(); });
  Loader::Hide();
  Activate(true, false, sender);
}

void PopUp_Registration::Hide(bool animate) {
  _lastActivePanel = nullptr;
  _ActivatedFromButton = false;
  _eventModifiers->RegistrationPopupCloseEvent.Raise(false);
  PopUpBase::Hide(animate);
}

void PopUp_Registration::HideFromButton(bool animate) {
  _eventModifiers->RegistrationPopupCloseEvent.Raise(true);
  Hide(animate);
}

void PopUp_Registration::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  HideFromButton(false);
}

void PopUp_Registration::UpdateView() {
  bool isSignedIn = _userData->isUserSignedIn();
  _activeRegistrationPanel = isSignedIn ? Ref<RegistrationPanel>(_profileContent) : _signInContent;
  _activeRegistrationPanel->SetLoaderActive(false);
  _successfullSignInPanel->Hide(false);
  _profileContent->Hide(false);
  _signInContent->Hide(isSignedIn && !_ActivatedFromButton);
  _activeRegistrationPanel->Show(_ActivatedFromButton, _activeRegistrationPanel != _lastActivePanel,
                                 _signInContent->IsSignInPanel());
  _lastActivePanel = _activeRegistrationPanel;
  TR_Content = _activeRegistrationPanel->transform;
}

void PopUp_Registration::Refresh() {
  _ActivatedFromButton = false;
  UpdateView();
}

void PopUp_Registration::OnSuccessContinue() {
  ManagerSounds::PlayEffect("fx_page15");
  Refresh();
}

void PopUp_Registration::OnRegistrationUpdateStart() { _activeRegistrationPanel->SetLoaderActive(true); }

void PopUp_Registration::OnRegistrationUpdateEnd(bool wasEmailSignIn) {
  if (!wasEmailSignIn) return;
  Log::Warning("OnRegistrationUpdateEnd True");
  if (!_userData->isUserSignedIn()) return UpdateView();
  _activeRegistrationPanel->Hide(true);
  _activeRegistrationPanel = _successfullSignInPanel;
  _activeRegistrationPanel->Show(true, true, _signInContent->IsSignInPanel());
  TR_Content = _activeRegistrationPanel->transform;
}

void PopUp_Registration::OnManualRegistrationError() {
  _activeRegistrationPanel->SetLoaderActive(false);
  _signInContent->OnManualSignInErrorEvent();
}

void PopUp_Registration::OnError(std::string error) {
  auto comeBack = [asksGate = userParental] { Activate(false, asksGate, "profile_popup"); };
  HidePanel();
  PopUp_MessageInfo::Activate(MessageInfoType::SomethingWentWrong, Sender, comeBack, error);
}

}  // namespace lumo
