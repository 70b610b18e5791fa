/*
 * Takes a survey from the server's questions to the sent answers. An opening is counted, loads the
 * questions in a routine and builds a page for each; then the start page appears or, after an
 * interrupted visit, the stored answers and page come back. The current stage decides which part
 * of the pop-up is visible, whether time is counted, whether closing saves progress and whether a
 * submit is accepted. Completion, exit page, opening count and answers are kept under preference
 * keys, as the pages themselves are destroyed on closing.
 */
#include "account/survey/survey_pop_up.h"

#include "account/promotion/pop_up_alert.h"
#include "framework/core/analytics/analytics_manager.h"
#include "framework/core/localization_manager.h"
#include "framework/core/persistent_variable.h"
#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(SurveyPopUp)

namespace {

constexpr const char *kNew = "new", *kInterrupt = "interrupt", *kDone = "done";
constexpr const char* kAnsweredValues = "SurveyAnsweredValues";

// Each call makes a new accessor for the same key, so what is set through one is read through the
// next.
PersistentString Completion() { return {"SurveyCompletionValue", kNew}; }
PersistentInteger ExitPage() { return {"SurveyExitPageValue", 0}; }
PersistentInteger OpeningCount() { return {"SurveyStartedCountValue", 0}; }

// Only logs; the opening goes on with the empty address.
void CheckUrlForNullOrEmpty(const std::string& url, const std::string& propertyName) {
  if (url.empty()) Log::Error(propertyName + " is null or empty");
}

class SurveyAnalytics {
 public:
  static void SendSurveyStartAnalytic(const char* type, int startQuestion) {
    AnalyticsManager::LogEvent("survey_start", Visit(type, startQuestion));
  }
  static void SendSurveyInterruptAnalytic(int startQuestion, int exitQuestion, int seconds) {
    AnalyticsManager::LogEvent(
        "survey_exit", Visit(TypeAtEnd(), startQuestion).Add("exit_question", exitQuestion).Add("sec", seconds));
  }
  static void SendSurveyDoneAnalytic(int startQuestion, int seconds) {
    AnalyticsManager::LogEvent("survey_done", Visit(TypeAtEnd(), startQuestion).Add("sec", seconds));
  }

 private:
  // Goes by the opening count, not by saved progress: 1 gives "new", 2 or more gives "continue",
  // even if the earlier opening ended on the start page.
  static const char* TypeAtEnd() { return OpeningCount().GetValue() == 1 ? kNew : "continue"; }
  static GameParameterBuilder Visit(const char* type, int startQuestion) {
    return GameParameterBuilder()
        .Add("type", type)
        .Add("count", OpeningCount().GetValue())
        .Add("start_question", startQuestion);
  }
};

}  // namespace

bool SurveyPopUp::IsDone() { return Completion().GetValue() == kDone; }

void SurveyPopUp::Activate(const std::string& configurationUrl, const std::string& resultSubmitUrl) {
  // The addresses are copied into the callback, so it doesn't depend on the caller's strings still
  // being there.
  PopupManager::GetPopup<SurveyPopUp>(
      [=](Ref<SurveyPopUp> popup) { popup->ActivatePopup(configurationUrl, resultSubmitUrl); });
}

void SurveyPopUp::ActivatePopup(const std::string& configurationUrl, const std::string& resultSubmitUrl) {
  CheckUrlForNullOrEmpty(configurationUrl, "configurationUrl");
  CheckUrlForNullOrEmpty(resultSubmitUrl, "resultSubmitUrl");
  // Must stand before the count below is raised: a call while the survey is open, or after it was
  // sent, is no new opening.
  if (_stage != Stage::Closed || IsDone()) return;
  _resultSubmitUrl = resultSubmitUrl;
  _startedPage = 0;
  SetStage(Stage::Loading);
  Show(true);
  ManagerSounds::PlayEffect("fx_page16");
  // Raised before the routine starts, because the analytics events read this count.
  OpeningCount().SetValue(OpeningCount() + 1);
  StartRoutine(TryLoadJson(configurationUrl));
}

// Takes the address by value: the routine goes on after ActivatePopup has returned, when a
// reference could dangle.
Routine SurveyPopUp::TryLoadJson(std::string url) {
  HttpRequest questions{.url = url};
  BaseRequestHandler::SetHeader(questions, BaseRequestHandler::APPLICATION_LANGUAGE,
                                LocalizationManager::ActiveLanguageUniversalID());
  RoutineRequest request(questions);
  co_await request.Call();
  if (request.Response().Ok()) {
    // The job gets its own copy of the reply's text and so shares nothing with this routine.
    WorkerResult<std::vector<SurveyQuestion>> questions(
        [text = request.Response().body] { return SurveyQuestion::TryParseJson(text); });
    co_await questions;
    for (auto& question : questions.Value()) AddPage(question);
  }
  // A failed request and a reply without questions both end here, as neither added a page. Resume
  // relies on this check, for it needs at least one page.
  if (_itemSurveyPagesList.empty()) {
    ManagerSounds::PlayEffect("fx_wrong7");
    Close();
    PopUp_Alert::Activate("TEXT_SURVEY_NO_QUESTIONS");
  } else if (Completion().GetValue() == kInterrupt) {
    Resume();
    SurveyAnalytics::SendSurveyStartAnalytic(kInterrupt, 1);
  } else {
    SetStage(Stage::StartPage);
    SurveyAnalytics::SendSurveyStartAnalytic(kNew, 0);
  }
}

// Copies the template for the question's type; a type other than "text" or "range" gets the choice
// page. The page starts hidden, since SurveyPagesController shows one at a time, and it tells the
// shared buttons when the parent may go on.
void SurveyPopUp::AddPage(const SurveyQuestion& question) {
  auto& kind = question.Type == "text"    ? _textPageTemplate
               : question.Type == "range" ? _rangePageTemplate
                                          : _choicePageTemplate;
  Ref<ItemSurveyPage> page = _itemSurveyPagesList.emplace_back(Copy(kind, _surveyPagesParentTR));
  page->SetQuestionsContent(question);
  page->SetActive(false);
  page->NextButtonActivationEvent = {_surveyPageCommon, &ItemSurveyCommon::ActivateNextButton};
}

// The server may have changed its questions since.
void SurveyPopUp::Resume() {
  std::vector<SurveyQuestion> stored = SurveyQuestion::ParseRecords(Preferences::GetString(kAnsweredValues));
  // An answer comes back only if the same Id is still at the same position. With a, b, c stored
  // and a, c received, only a is restored: position 1 now compares b with c.
  for (size_t i = 0; i < std::min(stored.size(), _itemSurveyPagesList.size()); ++i)
    if (stored[i].Id == _itemSurveyPagesList[i]->GetAnswer().Id)
      _itemSurveyPagesList[i]->SetRetrievedAnswer(stored[i].Answers);
  // The stored page may lie past the end of a shorter survey: page 5 of a survey that now has 3
  // pages becomes 2, the last index.
  _startedPage = std::clamp<int>(ExitPage(), 0, static_cast<int>(_itemSurveyPagesList.size()) - 1);
  SetStage(Stage::Questions);
  SurveyPagesController(static_cast<size_t>(_startedPage));
}

// Sets each part on or off, so no caller has to hide what the previous stage showed. Close sets
// _stage without this; the next opening's Loading puts the parts right.
void SurveyPopUp::SetStage(Stage stage) {
  _stage = stage;
  _loadingGO->SetActive(stage == Stage::Loading);
  _surveyPageStartGO->SetActive(stage == Stage::StartPage);
  _surveyPagesParentTR->SetActive(stage == Stage::Questions);
  _surveyPageCommon->SetActive(stage == Stage::Questions);
  _surveyPageEndGO->SetActive(stage == Stage::Finished);
}

void SurveyPopUp::SurveyPagesController(size_t index) {
  if (index >= _itemSurveyPagesList.size()) return;  // two fingers in one frame
  _pageIndexCounter = index;
  for (size_t i = 0; i < _itemSurveyPagesList.size(); ++i) _itemSurveyPagesList[i]->SetActive(i == index);
  _surveyPageCommon->ShowPage(index, _itemSurveyPagesList.size());
  // The button state belongs to the page just shown, so it is worked out anew on each change of
  // page.
  _surveyPageCommon->ActivateNextButton(_itemSurveyPagesList[index]->IsAnyAnswerChecked());
}

void SurveyPopUp::OnUpdate() {
  if (_stage == Stage::Questions) _secondsPassedSinceSurvey += Time::Delta();
}

void SurveyPopUp::OnStartSurvey_ButtonClicked() {
  SetStage(Stage::Questions);
  SurveyPagesController(0);
}

void SurveyPopUp::OnNextButtonClick() {
  ManagerSounds::PlayEffect("fx_page16");
  SurveyPagesController(_pageIndexCounter + 1);
}

void SurveyPopUp::OnPreviousButtonClick() {
  ManagerSounds::PlayEffect("fx_page15");
  // On page 0 the unsigned subtraction wraps to the largest size_t, which SurveyPagesController
  // rejects, so the page stays.
  SurveyPagesController(_pageIndexCounter - 1);
}

void SurveyPopUp::OnSubmitButtonClick() {
  // A second tap finds the stage Finished and sends nothing more.
  if (_stage != Stage::Questions) return;
  ManagerSounds::PlayEffect("fx_page16");
  SetStage(Stage::Finished);
  Completion().SetValue(kDone);
  SurveyAnalytics::SendSurveyDoneAnalytic(_startedPage, static_cast<int>(_secondsPassedSinceSurvey));
  // Records reads the answers from the pages, so this has to happen before Close destroys them.
  SurveyUpload::Send(_resultSubmitUrl, SurveyQuestion::SerializeAnswersIntoJsonString(Records()));
}

void SurveyPopUp::Trigger_ButtonClick_Close() {
  ManagerSounds::PlayEffect("fx_page17");
  if (_stage == Stage::Questions) {
    // Comes before the event, which reads the ExitPage written here. Closing from the start page
    // saves nothing, so the next opening begins there again.
    SaveProgress();
    SurveyAnalytics::SendSurveyInterruptAnalytic(_startedPage, ExitPage(), static_cast<int>(_secondsPassedSinceSurvey));
  }
  Preferences::Save();
  Close();
}

void SurveyPopUp::SaveProgress() {
  Preferences::SetString(kAnsweredValues, SurveyQuestion::WriteRecords(Records()));
  Completion().SetValue(kInterrupt);
  ExitPage().SetValue(static_cast<int>(_pageIndexCounter));
}

// The app may be closed from outside, too.
void SurveyPopUp::OnAppPause(bool paused) {
  if (paused && _stage == Stage::Questions) SaveProgress();
}

void SurveyPopUp::Close() {
  Hide(false);
  // The exchange empties the list first, so the next opening starts without old pages and its
  // check for missing questions holds.
  for (auto& page : std::exchange(_itemSurveyPagesList, {})) Destroy(Ref<SceneObject>(page->object));
  _stage = Stage::Closed;
}

// Keeps the order of the pages, on which the comparison by position in Resume depends.
std::vector<SurveyQuestion> SurveyPopUp::Records() const {
  std::vector<SurveyQuestion> records;
  for (auto& page : _itemSurveyPagesList) records.push_back(page->GetAnswer());
  return records;
}

}  // namespace lumo
