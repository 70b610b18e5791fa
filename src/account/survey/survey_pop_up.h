/*
 * Declares the survey pop-up, which moves through its stages from loading to the end page.
 * Activate is the way in; the buttons then change the page or the stage, and both closing and
 * pausing the app store an unfinished survey. The pages hold the answers, and Records gathers them
 * when they are saved or sent.
 */
#pragma once

#include "account/survey/survey_pages.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

// The server's questions for parents, a page for each. Closed half-way it goes on there; once sent it never opens
// again.
class SurveyPopUp : public PopUpBase {
  FIELDS(PopUpBase, _textPageTemplate, _choicePageTemplate, _rangePageTemplate, _surveyPageCommon, _surveyPagesParentTR,
         _surveyPageStartGO, _surveyPageEndGO, _loadingGO)
  METHODS(PopUpBase, OnStartSurvey_ButtonClicked, OnNextButtonClick, OnPreviousButtonClick, OnSubmitButtonClick)
  static void Activate(const std::string& configurationUrl, const std::string& resultSubmitUrl);
  // Reads the stored completion, so it needs no open pop-up.
  static bool IsDone();

  void OnStartSurvey_ButtonClicked();
  void OnNextButtonClick();
  void OnPreviousButtonClick();
  void OnSubmitButtonClick();
  void Trigger_ButtonClick_Close() override;
  void OnUpdate() override;
  void OnAppPause(bool paused) override;

 private:
  // Closed is also what ActivatePopup requires before it opens; Questions is the one stage that
  // counts time, saves progress and accepts a submit.
  enum class Stage { Closed, Loading, StartPage, Questions, Finished };
  void ActivatePopup(const std::string& configurationUrl, const std::string& resultSubmitUrl);
  Routine TryLoadJson(std::string url);
  void AddPage(const SurveyQuestion& question);
  void Resume();
  void SetStage(Stage stage);
  void SurveyPagesController(size_t index);  // shows that page
  void SaveProgress();
  void Close();
  std::vector<SurveyQuestion> Records() const;

  Ref<ItemSurveyPage> _textPageTemplate, _choicePageTemplate, _rangePageTemplate;
  Ref<ItemSurveyCommon> _surveyPageCommon;
  Ref<Transform> _surveyPagesParentTR;
  Ref<SceneObject> _surveyPageStartGO, _surveyPageEndGO, _loadingGO;
  std::vector<Ref<ItemSurveyPage>> _itemSurveyPagesList;
  std::string _resultSubmitUrl;
  Stage _stage = Stage::Closed;
  // Counts from 0 and is stored as the exit page.
  size_t _pageIndexCounter = 0;
  // Page on which this visit began: 0, or the restored page after an interruption.
  int _startedPage = 0;
  float _secondsPassedSinceSurvey = 0;  // over all openings of this run
};

}  // namespace lumo
