#include "account/sign_in/registration_events.h"

#include "account/sign_in/manager_registration.h"
#include "framework/core/analytics/analytics_manager.h"

namespace lumo {

REGISTER_TYPE(RegistrationEventMediatorSO)
REGISTER_TYPE(RegistrationAnalyticsHandler)

static GameParameterBuilder SenderAndProvider(const RegistrationEventData& data) {
  return GameParameterBuilder().Add("bid", data.Sender).Add("type", std::string(EnumName(data.Provider)));
}

static void LogOfUser(const std::string& name, const RegistrationEventData& data, const AbstractUserData& user) {
  if (user.isUserSignedIn()) AnalyticsManager::LogEvent(name, SenderAndProvider(data).Add("sub", user.userID()));
}

void RegistrationAnalyticsHandler::SignInShow(const RegistrationEventData& data) {
  AnalyticsManager::LogEvent(data.SignPrefix + "_show", "bid", data.Sender);
}

void RegistrationAnalyticsHandler::SignInClick(const RegistrationEventData& data) {
  _lastSingEvent = data;
  AnalyticsManager::LogEvent(data.SignPrefix + "_click", SenderAndProvider(data));
}

void RegistrationAnalyticsHandler::NextButtonClick(const RegistrationEventData& data) {
  AnalyticsManager::LogEvent(data.SignPrefix + "_next_click", SenderAndProvider(data));
}

void RegistrationAnalyticsHandler::SendForgotPasswordButtonClickEvent(const RegistrationEventData& data) {
  AnalyticsManager::LogEvent("forgot_password", SenderAndProvider(data));
}

void RegistrationAnalyticsHandler::SignInClose(const RegistrationEventData& data) {
  AnalyticsManager::LogEvent(data.SignPrefix + "_close", "bid", data.Sender);
}

void RegistrationAnalyticsHandler::ShowProfilePopUp(const RegistrationEventData& data, const AbstractUserData& user) {
  LogOfUser(data.SignPrefix + "_show", data, user);
}

void RegistrationAnalyticsHandler::CloseProfilePopUp(const RegistrationEventData& data, const AbstractUserData& user) {
  LogOfUser(data.SignPrefix + "_close", data, user);
}

void RegistrationAnalyticsHandler::SignUserOut(const RegistrationEventData& data, const AbstractUserData& user) {
  LogOfUser("sign_out", data, user);
}

void RegistrationAnalyticsHandler::DeleteUserAccountButtonClick(const RegistrationEventData& data,
                                                                const AbstractUserData& user) {
  LogOfUser("delete_account_click", data, user);
}

void RegistrationAnalyticsHandler::OnEnable() {
  ManagerRegistration::CallBack_SignInSuccessfull.Add(this, &RegistrationAnalyticsHandler::OnSignInSuccessfull);
}

void RegistrationAnalyticsHandler::OnDisable() {
  ManagerRegistration::CallBack_SignInSuccessfull.Remove(this, &RegistrationAnalyticsHandler::OnSignInSuccessfull);
}

// A token that was only refreshed or handed over is no sign-in.
void RegistrationAnalyticsHandler::OnSignInSuccessfull() {
  if (!_lastSingEvent || !_gameUserDataSO->isUserSignedIn()) return;
  logdInUserCount.SetValue(logdInUserCount + 1);
  LogOfUser(_lastSingEvent->SignPrefix + "_done", *_lastSingEvent, *_gameUserDataSO);
  AnalyticsManager::SetProperty("sub", _gameUserDataSO->userID());
  AnalyticsManager::SetProperty("accounts", std::to_string(logdInUserCount.GetValue()));
}

}  // namespace lumo
