#include "framework/core/server/base_request_data.h"

namespace lumo {

void BaseRequestData::JsonForm(JsonFields& json) {
  json("lastUpdateTime", lastUpdateTime)("_isDataLoadSuccessfull", _isDataLoadSuccessfull)("_isDebugModeEnabled",
                                                                                           _isDebugModeEnabled);
}

void BaseRequestData::SaveDataToMemory() {
  std::string json;
  if (!_serializationKey.empty()) JsonHandler::TrySaveObjectIntoPlayerPref(_serializationKey, *this, json);
}

void BaseRequestData::LoadDataFromMemory() {
  std::string json;
  if (!_serializationKey.empty()) JsonHandler::TryPopulateObjectFromPlayerPref(_serializationKey, *this, json);
}

bool BaseRequestData::TryDeserializeJsonFromServer(const std::string& jsonText) {
  if (IsDebugModeEnabled()) {
    LoadDataFromMemory();
    return true;
  }
  ResetData();
  lastUpdateTime = SDateTime::UtcNow();
  _isDataLoadSuccessfull = JsonHandler::TryPopulateObjectFromJson(jsonText, *this);
  if (!_isDataLoadSuccessfull) return false;
  _isDataLoadSuccessfull = ValidateDeserializedData();
  if (!_isDataLoadSuccessfull) Log::Warning("Unable To Validate " + name + " While Loading From Server");
  return _isDataLoadSuccessfull;
}

// Only a valid answer replaces the cached one.
void BaseRequestData::UpdateDataFromJson(const std::string& json) {
  if (TryDeserializeJsonFromServer(json)) {
    SaveDataToMemory();
  } else {
    LoadDataFromMemory();
  }
}

Routine BaseRequestData::StartGettingDataFromServer(std::string url) {
  co_await BaseRequestHandler::GetDataFromUrl(url, this);
  int64_t code = _responseData.ResponseCode;
  if (_responseData.RequestStatus == RequestStatus::Success || code == 401 || code == 403 || code == 500) {
    UpdateDataFromJson(_responseData.ResponseString);
  } else {
    LoadDataFromMemory();
  }
}

Routine BaseRequestData::StartPostingDataToServer(std::string url, std::string data) {
  co_await BaseRequestHandler::PostDataToUrl(url, data, this);
  UpdateDataFromJson(_responseData.ResponseString);
}

}  // namespace lumo
