#include "framework/core/server/base_request_handler.h"

#include "framework/core/json_handler.h"
#include "framework/core/localization_manager.h"
#include "framework/core/server/base_request_data.h"

namespace lumo {

std::string ResponseData::ToString() const {
  return StringUtils::Fill("Request Status {0}, \n Code {1}, \n Data {2} ",
                           {std::string(EnumName(RequestStatus)), std::to_string(ResponseCode), ResponseString});
}

void BaseRequestHandler::SetHeader(HttpRequest& request, const std::string& name, const std::string& value) {
  auto found = std::ranges::find(request.headers, name, &std::pair<std::string, std::string>::first);
  if (found != request.headers.end()) {
    found->second = value;
  } else {
    request.headers.emplace_back(name, value);
  }
}

std::string BaseRequestHandler::GetDeviceAgent() {
  return Http::Encode("Model: " + Device::Model() + ", Name: " + Device::Name() + ", Type: " + Device::Kind() +
                      ", OS: " + Device::OperatingSystem());
}

void BaseRequestHandler::SetBearerToken(HttpRequest& request, const Ref<AbstractUserData>& abstractUserData) {
  std::string token;
  if (!abstractUserData) return Log::Warning("abstractUserData is null");
  if (abstractUserData->GetRawUserToken(token)) SetHeader(request, AUTHORIZATION, "Bearer " + token);
}

void BaseRequestHandler::UpdateRequestHeaders(const Ref<IRequestModifier>& requestModifier, HttpRequest& request) {
  request.timeOut = REQUEST_TIME_OUT;
  SetHeader(request, APPLICATION_LANGUAGE, LocalizationManager::ActiveLanguageUniversalID());
  SetHeader(request, USER_AGENT, GetDeviceAgent());
  SetHeader(request, APPLICATON_VERSION, Device::AppVersion());

  std::string deviceID;
  if (!_AbstractInitData) {
    Log::Error(
        "BaseRequestHandler's AbstractInitData is null, Set it Before Config Initialization Using SetDeviceID Method");
  } else if (_AbstractInitData->GetDeviceID(deviceID)) {
    SetDeviceID(deviceID, request);
  }
  if (!_AbstractUserData) {
    Log::Error(
        "BaseRequestHandler's AbstractUserData is null, Set it Before Config Initialization Using SetBearerToken "
        "Method");
  } else {
    SetBearerToken(request, _AbstractUserData);
  }
  if (requestModifier) requestModifier->ModifyRequestHeader(request);
}

static Routine Send(HttpRequest request, Ref<IBaseRequest> receiver) {
  bool hasNoServer = request.url.empty() || request.url.starts_with('/');
  if (hasNoServer) {
    if (receiver) receiver->SetRequestResponseData({"", RequestStatus::Failed, 0});
    co_return;
  }
  BaseRequestHandler::UpdateRequestHeaders(receiver, request);
  RoutineRequest sent(request);
  co_await sent.Call();
  const HttpResponse& response = sent.Response();
  if (!response.Ok()) {
    std::string shown = request.method == "GET" ? response.body : "";  // a post's answer may repeat a password or token
    std::string line = StringUtils::Fill(
        "Error Loading Data From URL {0}, Error Code {1}, {2} Make sure that url is right and connected to internet",
        {request.url, std::to_string(response.status), shown});
    Log::Warning(request.method == "GET" ? line + ", Error " + response.error : line);
  }
  if (receiver)
    receiver->SetRequestResponseData(
        {response.body, response.Ok() ? RequestStatus::Success : RequestStatus::Failed, response.status});
}

Routine BaseRequestHandler::GetDataFromUrl(std::string url, Ref<IBaseRequest> responseReceiver) {
  HttpRequest request;
  request.url = std::move(url);
  return Send(std::move(request), std::move(responseReceiver));
}

Routine BaseRequestHandler::PostDataToUrl(std::string url, std::string data, Ref<IBaseRequest> baseRequest) {
  HttpRequest request;
  request.method = "POST";
  request.url = std::move(url);
  request.body = std::move(data);
  SetHeader(request, "Content-Type", "application/json");
  return Send(std::move(request), std::move(baseRequest));
}

}  // namespace lumo
