/*
 * Fills a request's data object from a server answer and falls back on the copy in the
 * preferences. Both the get and the post path end in UpdateDataFromJson, which saves a valid
 * answer and otherwise reloads the saved one. Without a serialization key, nothing is saved or
 * reloaded.
 */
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

bool BaseRequestData::TryDeserializeJsonFromServer(const JsonText& jsonText) {
  if (IsDebugModeEnabled()) {
    // In debug mode the answer is ignored, and the result is true even if nothing was stored.
    LoadDataFromMemory();
    return true;
  }
  // Clears old values first, since fields that the answer leaves out would otherwise keep them.
  ResetData();
  // Assigned after the JSON is read, which may itself carry this field and lastUpdateTime.
  _isDataLoadSuccessfull = JsonHandler::TryPopulateObjectFromJson(jsonText, *this);
  lastUpdateTime = SDateTime::UtcNow();  // whatever date the answer names
  if (!_isDataLoadSuccessfull) return false;
  _isDataLoadSuccessfull = ValidateDeserializedData();
  if (!_isDataLoadSuccessfull) Log::Warning("Unable To Validate " + name + " While Loading From Server");
  return _isDataLoadSuccessfull;
}

// Only a valid answer replaces the cached one.
Routine BaseRequestData::UpdateDataFromJson() {
  constexpr size_t manyValues = 20'000;  // of a large catalogue
  // The worker gets its own copy of the text, so it doesn't depend on _responseData while it runs.
  WorkerResult<JsonText> answer([text = _responseData.ResponseString] {
    JsonText json(text);
    json.Refuse(manyValues);
    return json;
  });
  co_await answer;
  if (TryDeserializeJsonFromServer(answer.Value())) {
    SaveDataToMemory();
  } else {
    LoadDataFromMemory();
  }
}

Routine BaseRequestData::StartGettingDataFromServer(std::string url) {
  co_await BaseRequestHandler::GetDataFromUrl(url, this);
  int64_t code = _responseData.ResponseCode;
  // For these codes the body is still read as an answer; other failures go straight to the stored
  // copy.
  if (_responseData.RequestStatus == RequestStatus::Success || code == 401 || code == 403 || code == 500) {
    co_await UpdateDataFromJson();
  } else {
    LoadDataFromMemory();
  }
}

Routine BaseRequestData::StartPostingDataToServer(std::string url, std::string data) {
  co_await BaseRequestHandler::PostDataToUrl(url, data, this);
  co_await UpdateDataFromJson();
}

}  // namespace lumo
