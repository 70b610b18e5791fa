#pragma once

#include "framework/core/server/base_request_handler.h"
#include "framework/core/singleton.h"

namespace lumo {

// A question as the server asks it. With only the chosen answers in it, it is also the record of what was answered.
struct SurveyQuestion {
  struct Answer {
    std::string Id, Text;
  };
  std::string Id, Text;
  std::string Type;  // "radio", "checkbox", "text" or "range"
  bool Required = false;
  std::vector<Answer> Answers;  // those of a range are numbered from 1

  // Leaves out what can't be asked; none when the text is no list.
  static std::vector<SurveyQuestion> TryParseJson(const std::string& json);
  static std::vector<SurveyQuestion> ParseRecords(const std::string& json);
  static std::string WriteRecords(const std::vector<SurveyQuestion>& records);                    // to go on later
  static std::string SerializeAnswersIntoJsonString(const std::vector<SurveyQuestion>& records);  // for the server
};

// Keeps the answers until the server has taken them, and tries again at each start.
class SurveyUpload : public GenericSingletonClass<SurveyUpload>, public IBaseRequest {
 public:
  static void Send(const std::string& url, const std::string& answers);
  void OnFirstFrame() override { StartRoutine(SendAtStart()); }

  const ResponseData& RequestResponseData() const override { return _responseData; }
  void SetRequestResponseData(ResponseData response) override { _responseData = std::move(response); }
  void ModifyRequestHeader(HttpRequest&) override {}  // the request layer adds the parent's token

 private:
  Routine SendAtStart();
  Routine SendStored();

  ResponseData _responseData;
  bool _hasTried = false;
};

}  // namespace lumo
