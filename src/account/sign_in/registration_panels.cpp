#include "account/sign_in/registration_panels.h"

#include "account/sign_in/pop_up_registration.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/parental_controller.h"
#include "framework/ui/popups/pop_up_message_info.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(SignPopUpController)
REGISTER_TYPE(ProviderIconDataSO)
REGISTER_TYPE(ProfilePopUpController)
REGISTER_TYPE(RegistrationSuccessfullPanel)
REGISTER_TYPE(UserEmailFormatter)

using Analytics = RegistrationAnalyticsHandler;

void RegistrationPanel::Init(PopUp_Registration* popUp) { _popUpRegistration = popUp; }

void RegistrationPanel::Show(bool, bool, bool) {
  transform->SetLocalScale(1);
  SetActive(true);
}

void RegistrationPanel::Hide(bool) {
  transform->SetLocalScale(1);
  SetActive(false);
}

void RegistrationPanel::Trigger_ButtonClick_Exit() { _popUpRegistration->HideFromButton(true); }

bool RegistrationPanel::GivesUpWithoutInternet(const std::string& sender) {
  if (Device::IsOnline()) return false;
  _popUpRegistration->Hide(false);
  PopUp_MessageInfo::Activate(MessageInfoType::NoInternet, sender);
  return true;
}

void RegistrationPanel::DoAsGrownUp(Vec2 place, Callback<> action, const std::string& arrow) {
  if (!_popUpRegistration->userParental) return action();
  ParentalController::Activate(place, std::move(action), arrow);
}

void SignPopUpController::Init(PopUp_Registration* popUp) {
  RegistrationPanel::Init(popUp);
  _defaultPanel = _signInPanel;
  for (auto& panel : {_signInPanel, _signUpPanel}) {
    panel->OnExitButtonClickEvent = {this, &SignPopUpController::OnExitFromGameEvent};
    panel->OnSignInButtonClickEvent = {this, &SignPopUpController::OnStartSignInEvent};
    panel->OnSwitchPanelButtonClickEvent = {this, &SignPopUpController::OnSwitchPanelsEvent};
    auto& form = panel->ManualRegistrationPanel();
    form.OnNextButtonClickEvent = {this, &SignPopUpController::OnNextButtonClickEvent};
    form.OnSignInButtonClickEvent = {this, &SignPopUpController::OnManualSignInButtonClickEvent};
    form.OnForgetPasswordButtonClickEvent = {this, &SignPopUpController::OnForgetPasswordButtonClickEvent};
  }
}

RegistrationEventData SignPopUpController::EventData(Provider provider) const {
  return {_sender, provider, panelName()};
}

void SignPopUpController::Show(bool activatedFromButton, bool refreshUI, bool isSignIn) {
  ManagerSounds::PlayEffect("fx_page15");
  if (refreshUI) {
    _sender = _popUpRegistration->Sender;
    ShowDefaultPanel();
  }
  RegistrationPanel::Show(activatedFromButton, refreshUI, isSignIn);
}

void SignPopUpController::ShowDefaultPanel() {
  Analytics::SignInShow(EventData());
  _defaultPanel->UpdateSingInView();
  _defaultPanel->Show(true);
}

void SignPopUpController::Hide(bool refreshUI) {
  if (refreshUI) Analytics::SignInClose({.Sender = "auto", .SignPrefix = panelName()});
  RegistrationPanel::Hide(refreshUI);
}

void SignPopUpController::OnExitFromGameEvent() {
  ManagerSounds::PlayEffect("fx_page16");
  Analytics::SignInClose(EventData());
  Trigger_ButtonClick_Exit();
}

void SignPopUpController::OnSwitchPanelsEvent() {
  ManagerSounds::PlayEffect("fx_page16");
  _sender = _signUpPanel->PanelPopupName();
  _defaultPanel->Hide();
  _defaultPanel = IsSignInPanel() ? _signUpPanel : _signInPanel;
  ShowDefaultPanel();
}

void SignPopUpController::OnStartSignInEvent(Ref<Transform> button, Provider provider) {
  ManagerSounds::PlayEffect("fx_page16");
  if (GivesUpWithoutInternet(panelName())) return;
  Vec2 place = Vec2(button->Position()) - Vec2{4, 0};
  DoAsGrownUp(place, {this, [this, provider] { OnSignInButtonClick(provider); }}, "2_0");
}

void SignPopUpController::OnSignInButtonClick(Provider provider) {
  Analytics::SignInClick(EventData(provider));
  _eventMediator->SignInButtonClickEvent.Raise(provider);
}

static bool Accepts(const UserCredential& credential) {
  ManagerSounds::PlayEffect(credential.IsValid() ? "fx_page16" : "fx_wrong7");
  return credential.IsValid();
}

void SignPopUpController::OnManualSignInButtonClickEvent(UserCredential credential) {
  if (!Accepts(credential)) return;
  _eventMediator->ManualSignInButtonClickEvent.Raise(credential);
  Analytics::SignInClick(EventData(Provider::Email));
}

void SignPopUpController::OnNextButtonClickEvent(UserCredential credential) {
  if (!Accepts(credential)) return;
  DoAsGrownUp(_defaultPanel->ManualRegistrationPanel().Position(),
              {this, [this, credential] {
                 _eventMediator->CreateAccountButtonClickEvent.Raise(credential);
                 Analytics::NextButtonClick(EventData(Provider::Email));
               }});
}

void SignPopUpController::OnForgetPasswordButtonClickEvent(UserCredential credential) {
  DoAsGrownUp(_defaultPanel->ManualRegistrationPanel().Position(),
              {this, [this, credential] {
                 _eventMediator->ForgetPasswordButtonClickEvent.Raise(credential);
                 Analytics::SendForgotPasswordButtonClickEvent(EventData(Provider::Email));
               }});
}

Ref<Sprite> ProviderIconDataSO::TryGetIcon(Provider provider) const {
  auto found = std::ranges::find(_arrayProviderIcons, provider, &ProviderIcons::registrationProvaider);
  return found == _arrayProviderIcons.end() ? nullptr : found->icon;
}

RegistrationEventData ProfilePopUpController::EventData(const std::string& sender) const {
  return {sender, _userData->singInProvider(), "profile"};
}

void ProfilePopUpController::SetLoaderActive(bool value) {
  GO_Loader->SetActive(value);
  GO_ProfileContent->SetActive(!value);
}

// A profile that no button asked for follows a sign-in.
void ProfilePopUpController::Show(bool activatedFromButton, bool refreshUI, bool isSignIn) {
  if (refreshUI) Analytics::ShowProfilePopUp(EventData(_popUpRegistration->Sender), *_userData);
  RegistrationPanel::Show(activatedFromButton, refreshUI, isSignIn);
  ManagerSounds::PlayEffect(activatedFromButton ? "fx_page15" : "fx_successhigh2");
  GO_Submit->SetActive(!activatedFromButton);
  GO_NotMe->SetActive(!activatedFromButton);
  GO_SignOutButton->SetActive(activatedFromButton);

  std::string name = _userData->userName(), email = _userData->userEmail();
  bool hasName = name.find_first_not_of(" \t\r\n") != std::string::npos;
  SetForeignText(Text_UserName, hasName ? name : email.substr(0, email.find('@')));
  SetForeignText(Text_Email, email);
  Image_SignInProvider->sprite = _iconDataSO->TryGetIcon(_userData->singInProvider());
  Image_SignInProvider->SetActive(static_cast<bool>(Image_SignInProvider->sprite));
}

void ProfilePopUpController::Hide(bool refreshUI) {
  if (refreshUI) Analytics::CloseProfilePopUp(EventData("auto"), *_userData);
  RegistrationPanel::Hide(refreshUI);
}

void ProfilePopUpController::Trigger_ButtonClick_Exit() {
  Analytics::CloseProfilePopUp(EventData(_popUpRegistration->Sender), *_userData);
  ManagerSounds::PlayEffect("fx_page17");
  RegistrationPanel::Trigger_ButtonClick_Exit();
}

void ProfilePopUpController::Trigger_ButtonClick_SignOut() {
  Analytics::SignUserOut(EventData(_popUpRegistration->Sender), *_userData);
  ManagerSounds::PlayEffect("fx_page17");
  _eventMediator->SignOutButtonClickEvent.Raise();
}

void ProfilePopUpController::OnDeleteAccountButtonClick() {
  ManagerSounds::PlayEffect("fx_page16");
  if (GivesUpWithoutInternet("profile_popup")) return;
  auto ask = [this] {
    Analytics::DeleteUserAccountButtonClick(EventData(_popUpRegistration->Sender), *_userData);
    _eventMediator->DeleteButtonClickEvent.Raise();
  };
  DoAsGrownUp(GO_ProfileContent->transform->Find("DeleteAccount")->Position(), {this, ask}, "0_2");
}

void RegistrationSuccessfullPanel::Show(bool activatedFromButton, bool refreshUI, bool isSignIn) {
  RegistrationPanel::Show(activatedFromButton, refreshUI, isSignIn);
  if (!LocalizationManager::TryGetTranslation(isSignIn ? _signInSuccessKey : _signUpSuccessKey, _logText->text))
    _logText->text = std::string("You've successfully signed ") + (isSignIn ? "in" : "up");
}

}  // namespace lumo
