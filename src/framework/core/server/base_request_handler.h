#pragma once

#include "framework/core/server/abstract_user_data.h"

namespace lumo {

enum class RequestStatus { Success = 0, Failed = 1 };

struct ResponseData {
  std::string ResponseString;
  lumo::RequestStatus RequestStatus = lumo::RequestStatus::Failed;
  int64_t ResponseCode = 0;  // 0 when no answer came
  std::string ToString() const;
};

// Inside a routine: the request is given up together with the routine that waits for it.
class RoutineRequest {
 public:
  explicit RoutineRequest(HttpRequest request) : _call(Http::Send(std::move(request))) {}
  RoutineRequest(const RoutineRequest&) = delete;
  ~RoutineRequest() { _call.Cancel(); }
  const HttpCall& Call() const { return _call; }
  const HttpResponse& Response() const { return _call.Response(); }

 private:
  HttpCall _call;
};

// May change a request just before it is sent.
class IRequestModifier {
 public:
  virtual ~IRequestModifier() = default;
  virtual void ModifyRequestHeader(HttpRequest& request) = 0;
};

class IBaseRequest : public IRequestModifier {
 public:
  virtual const ResponseData& RequestResponseData() const = 0;
  virtual void SetRequestResponseData(ResponseData response) = 0;
};

class AbstractInitData;

// Talks to the maker's servers, with the headers that they want.
class BaseRequestHandler {
 public:
  static constexpr float REQUEST_TIME_OUT = 30;
  static constexpr const char* REMOTE_DEVICE_ID = "X-Device-Id";
  static constexpr const char* USER_AGENT = "X-User-Agent";
  static constexpr const char* APPLICATON_VERSION = "X-Client-Version";
  static constexpr const char* APPLICATION_LANGUAGE = "Accept-Language";
  static constexpr const char* LOCAL_DEVICE_ID = "X-Device-Key";
  static constexpr const char* AUTHORIZATION = "Authorization";

  // The receiver gets the answer, error answers too.
  static Routine GetDataFromUrl(std::string url, Ref<IBaseRequest> responseReceiver);
  static Routine PostDataToUrl(std::string url, std::string data, Ref<IBaseRequest> baseRequest);

  static void UpdateRequestHeaders(const Ref<IRequestModifier>& requestModifier, HttpRequest& request);
  static void SetHeader(HttpRequest& request, const std::string& name,
                        const std::string& value);  // in place of an earlier one
  static void SetBearerToken(HttpRequest& request, const Ref<AbstractUserData>& abstractUserData);
  static void SetDeviceKey(HttpRequest& request) { SetHeader(request, LOCAL_DEVICE_ID, Http::Encode(Device::Id())); }
  static void SetDeviceID(const std::string& deviceID, HttpRequest& request) {
    SetHeader(request, REMOTE_DEVICE_ID, deviceID);
  }
  static std::string GetDeviceAgent();

  // Where the device's id and the parent's token come from.
  static void SetInitData(const Ref<AbstractInitData>& abstractInitData) { _AbstractInitData = abstractInitData; }
  static void SetUserData(const Ref<AbstractUserData>& abstractUserData) { _AbstractUserData = abstractUserData; }

 private:
  static inline Ref<AbstractInitData> _AbstractInitData;
  static inline Ref<AbstractUserData> _AbstractUserData;
};

}  // namespace lumo
