#pragma once

#include "framework/core/json_handler.h"
#include "framework/core/server/base_request_handler.h"

namespace lumo {

// What a server answers: fetches itself, checks itself, and keeps the last good answer for when there is none. Derived
// classes name the answer's fields in JsonForm, after the base's.
class BaseRequestData : public DataAsset, public IBaseRequest {
  FIELDS(DataAsset, _serializationKey, _timeout, _isDebugModeEnabled)
  SDateTime lastUpdateTime = SDateTime::UtcMin();

  int network_timeout() const { return _timeout; }
  bool isLoaded() const { return _isDataLoadSuccessfull; }  // holds a valid answer
  void MarkAsDirty() { _isDataLoadSuccessfull = false; }    // it is to be asked for anew
  // In development builds: what the cache holds counts, whatever servers say.
  bool IsDebugModeEnabled() const { return Device::IsDevelopmentBuild() && _isDebugModeEnabled; }

  Routine GetDataFromServer(std::string url) { return StartGettingDataFromServer(std::move(url)); }
  Routine PostDataToServer(std::string url, std::string data) {
    return StartPostingDataToServer(std::move(url), std::move(data));
  }

  const ResponseData& RequestResponseData() const override { return _responseData; }
  void SetRequestResponseData(ResponseData response) override { _responseData = std::move(response); }
  void ModifyRequestHeader(HttpRequest& request) override { request.timeOut = static_cast<float>(_timeout); }

  virtual void SaveDataToMemory();
  virtual void LoadDataFromMemory();
  virtual bool TryDeserializeJsonFromServer(const JsonText& jsonText);
  virtual bool ValidateDeserializedData() = 0;
  virtual void ResetData() = 0;
  virtual void JsonForm(JsonFields& json);

 protected:
  virtual Routine StartGettingDataFromServer(std::string url);
  virtual Routine StartPostingDataToServer(std::string url, std::string data);

  bool _isDataLoadSuccessfull = false;

 private:
  Routine UpdateDataFromJson();

  std::string _serializationKey;  // of the cache; without one the answer isn't kept
  int _timeout = 6;
  bool _isDebugModeEnabled = false;
  ResponseData _responseData;
};

class AbstractInitData : public BaseRequestData {
  FIELDS(BaseRequestData)
  virtual bool GetDeviceID(std::string& deviceID) const = 0;  // true when the server gave one
};

}  // namespace lumo
