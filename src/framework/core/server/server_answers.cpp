#include "framework/core/server/server_answers.h"

namespace lumo {

REGISTER_TYPE(ServerConfigData)
REGISTER_TYPE(ServerInitData)
REGISTER_TYPE(ModuleConfig)

// A date far ahead is as wrong as an old one: the device's clock was set since.
static bool IsOutdated(const SDateTime& time, double secondsToHold) {
  return std::abs(DateTime::UtcNow().SecondsSince(time.Value())) > secondsToHold;
}

// The addresses in this answer and in ServerInitData get the parent's token and the device's id, so nobody else may
// answer for the server.
void ServerConfigData::ModifyRequestHeader(HttpRequest& request) {
  BaseRequestData::ModifyRequestHeader(request);
  request.staysHome = true;
}

void ServerConfigData::JsonForm(JsonFields& json) {
  BaseRequestData::JsonForm(json);
  json("ttl", ttl)("v", v)("modifyTime", modifyTime)("endpoint", _endpoint)("transfer", _transfer);
}

void ServerConfigData::LoadDataFromMemory() {
  BaseRequestData::LoadDataFromMemory();
  if (IsOutdated(lastUpdateTime, ttl.timeSpanInSeconds())) _isDataLoadSuccessfull = false;
}

// The app's own switch is in no answer, so each new one leaves it as it is.
void ServerConfigData::ResetData() {
  _isDataLoadSuccessfull = _transfer = false;
  v = 0;
  ttl = STimeSpan::Zero();
  modifyTime = SDateTime::UtcMin();
  _endpoint.clear();
}

void ServerInitData::JsonForm(JsonFields& json) {
  BaseRequestData::JsonForm(json);
  std::string id = deviceId;
  json("logins", logins)("ads", ads)("deviceId", id)("surveys", surveys)("registration", RegistrationURL)("reset",
                                                                                                          ResetUrl);
  if (HttpRequest::MayBeInHeader(id)) {
    deviceId = id;
  } else {
    Log::Warning("The server's deviceId holds a line break and is refused");
  }
  json("update", update)("error", error)("lastVersion", lastVersion)("time", time)("country", country)("config",
                                                                                                       config);
}

void ServerInitData::LoadDataFromMemory() {
  logins.clear();
  BaseRequestData::LoadDataFromMemory();
}

void ServerInitData::ResetData() {
  _isDataLoadSuccessfull = update = error = false;
  lastVersion.clear();
  logins.clear();
}

bool ServerInitData::GetDeviceID(std::string& deviceID) const {
  bool isKnown = isLoaded() || !deviceId.empty();
  deviceID = isKnown ? deviceId : Http::Encode(Device::Id());
  return isKnown;
}

void ServerInitData::ModifyRequestHeader(HttpRequest& request) {
  BaseRequestData::ModifyRequestHeader(request);
  request.staysHome = true;
  BaseRequestHandler::SetDeviceKey(request);
  BaseRequestHandler::SetBearerToken(request, _userData);
  std::string id;
  if (GetDeviceID(id)) BaseRequestHandler::SetDeviceID(id, request);
}

void ModuleConfig::JsonForm(JsonFields& json) {
  BaseRequestData::JsonForm(json);
  json("modules", modules)("fairyTales", fairyTales);
}

void ModuleConfig::LoadDataFromMemory() {
  modules.clear();
  fairyTales.clear();
  BaseRequestData::LoadDataFromMemory();
  constexpr double day = 24 * 60 * 60;
  if (IsOutdated(lastUpdateTime, day)) _isDataLoadSuccessfull = false;
}

void ModuleConfig::ResetData() {
  _isDataLoadSuccessfull = false;
  modules.clear();
  fairyTales.clear();
}

}  // namespace lumo
