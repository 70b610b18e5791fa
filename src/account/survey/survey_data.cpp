#include "account/survey/survey_data.h"

#include "engine/core/strings.h"
#include "framework/core/json_handler.h"

namespace lumo {

REGISTER_TYPE(SurveyUpload)

namespace {

constexpr const char *kUnsentAnswers = "SurveyUnsentAnswers", *kUnsentUrl = "SurveyUnsentUrl";
constexpr int64_t kMostRangeAnswers = 200;  // each is a button

// Servers differ in their capitals.
Data Member(const Data& object, std::string_view name) {
  for (auto& [key, value] : object.Members())
    if (StringUtils::InLowerCase(key) == name) return value;
  return {};
}

std::string TextOf(const Data& object, std::string_view name) {
  Data value = Member(object, name);
  return value.IsNumber() ? value.ToText() : value.AsText();
}

// None when the bounds are not reasonable.
std::vector<SurveyQuestion::Answer> AnswersOfRange(const Data& range) {
  std::vector<SurveyQuestion::Answer> answers;
  auto from = ParseNumber<int>(TextOf(range, "from")), to = ParseNumber<int>(TextOf(range, "to"));
  int64_t count = from && to ? std::abs(int64_t{*to} - *from) : 0;
  for (int64_t i = 1; i <= count && count <= kMostRangeAnswers; ++i)
    answers.push_back({std::to_string(i), std::to_string(i)});
  return answers;
}

SurveyQuestion ReadQuestion(const Data& item) {
  SurveyQuestion question{
      TextOf(item, "id"), TextOf(item, "text"), TextOf(item, "type"), Member(item, "required").AsBool(), {}};
  Data answers = Member(item, "answers");
  for (auto& answer : answers.Items()) question.Answers.push_back({TextOf(answer, "id"), TextOf(answer, "text")});
  return question;
}

Data ParseList(const std::string& json) {
  Data list;
  return Data::TryParse(json, list) && list.IsList() ? list : Data::List();
}

}  // namespace

std::vector<SurveyQuestion> SurveyQuestion::TryParseJson(const std::string& json) {
  std::vector<SurveyQuestion> questions;
  Data list = ParseList(json);
  for (auto& item : list.Items()) {
    SurveyQuestion question = ReadQuestion(item);
    if (question.Type == "range") question.Answers = AnswersOfRange(Member(item, "range"));
    bool isChoice = question.Type == "range" || question.Type == "radio" || question.Type == "checkbox";
    if (!isChoice && question.Type != "text") {
      Log::Error("this type of question not supported");
    } else if (isChoice && question.Answers.empty()) {
      Log::Error("the question " + question.Id + " has nothing to choose from");
    } else {
      questions.push_back(std::move(question));
    }
  }
  return questions;
}

std::vector<SurveyQuestion> SurveyQuestion::ParseRecords(const std::string& json) {
  std::vector<SurveyQuestion> records;
  Data list = ParseList(json);
  for (auto& item : list.Items()) records.push_back(ReadQuestion(item));
  return records;
}

std::string SurveyQuestion::WriteRecords(const std::vector<SurveyQuestion>& records) {
  Data list = Data::List();
  for (auto& record : records) {
    Data answers = Data::List(), item = Data::Object();
    for (auto& [id, text] : record.Answers) {
      Data answer = Data::Object();
      answer.Members() = {{"id", id}, {"text", text}};
      answers.Add(answer);
    }
    item.Members() = {{"id", record.Id},   {"text", record.Text}, {"type", record.Type},
                      {"required", false}, {"answers", answers},  {"Range", Data()}};
    list.Add(item);
  }
  return list.ToText();
}

std::string SurveyQuestion::SerializeAnswersIntoJsonString(const std::vector<SurveyQuestion>& records) {
  Data list = Data::List();
  for (auto& record : records) {
    Data chosen = Data::List(), text, item = Data::Object();
    if (record.Type == "text") {
      text = record.Answers.empty() ? "" : record.Answers[0].Text;
    } else {
      for (auto& answer : record.Answers) chosen.Add(answer.Id);
    }
    item.Members() = {{"id", record.Id}, {"type", record.Type}, {"answers", chosen}, {"text", text}};
    list.Add(item);
  }
  return list.ToText();
}

void SurveyUpload::Send(const std::string& url, const std::string& answers) {
  Preferences::SetString(kUnsentUrl, url);
  Preferences::SetString(kUnsentAnswers, answers);
  Preferences::Save();
  Instance()->StartRoutine(Instance()->SendStored());
}

// The start has more urgent requests, and the parent's token may be renewed by them.
Routine SurveyUpload::SendAtStart() {
  if (!Preferences::Has(kUnsentAnswers)) co_return;
  co_await Seconds(10);
  if (!_hasTried) co_await SendStored();
}

Routine SurveyUpload::SendStored() {
  _hasTried = true;
  co_await BaseRequestHandler::PostDataToUrl(Preferences::GetString(kUnsentUrl), Preferences::GetString(kUnsentAnswers),
                                             this);
  if (_responseData.RequestStatus != RequestStatus::Success) {
    co_return Log::Error(StringUtils::Fill("FAILED to send Survey Data {0} | {1}",
                                           {std::to_string(_responseData.ResponseCode), _responseData.ResponseString}));
  }
  Log::Warning("Survey data sent currently");
  Preferences::Delete(kUnsentAnswers);
  Preferences::Delete(kUnsentUrl);
  Preferences::Save();
}

}  // namespace lumo
