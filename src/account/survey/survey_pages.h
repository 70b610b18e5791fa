#pragma once

#include "account/survey/survey_data.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/text/text_formatting.h"

namespace lumo {

// One answer to choose: a line with a check mark, or a number on its button.
class ItemSurveyAnswer : public Component {
  FIELDS(Component, _answerButton, _answerDisplayText, _checkMarkRenderer, _answerButtonRenderer)
  void SetAnswersContents(const SurveyQuestion::Answer& answer) { SetForeignText(_answerDisplayText, answer.Text); }
  void SetChecked(bool flag);
  Event<>& OnClick() { return _answerButton->onClick; }

 private:
  Ref<ButtonScale> _answerButton;
  Ref<Label> _answerDisplayText;
  Ref<Image> _checkMarkRenderer, _answerButtonRenderer;
};

// One question with its answers, or with a field for the parent's own words.
class ItemSurveyPage : public Component {
  FIELDS(Component, _headerDisplayText, _answerTemplate, _textInput, _answersParentTR, _gridLayoutGroup)
  Callback<bool> NextButtonActivationEvent;

  void SetQuestionsContent(const SurveyQuestion& question);
  void SetRetrievedAnswer(const std::vector<SurveyQuestion::Answer>& answers);
  const SurveyQuestion& GetAnswer() const { return _answerRoot; }
  bool IsAnyAnswerChecked() const;  // or none is needed
  void OnWake() override;

 private:
  void OnAnswerButtonClick(const SurveyQuestion::Answer& answer);
  void Toggle(const SurveyQuestion::Answer& answer);
  void OnTextChange(std::string text);
  bool IsChosen(const std::string& id) const;

  Ref<Label> _headerDisplayText;
  Ref<ItemSurveyAnswer> _answerTemplate;
  Ref<InputField> _textInput;
  Ref<Transform> _answersParentTR;
  Ref<LayoutGroup> _gridLayoutGroup;                      // is moved and narrowed on a tablet
  std::vector<Ref<ItemSurveyAnswer>> _surveyAnswersList;  // one for each answer of the question
  SurveyQuestion _question, _answerRoot;
};

// The buttons below the pages, and the bar that shows how far it is.
class ItemSurveyCommon : public Component {
  FIELDS(Component, _buttonNext, _buttonSubmit, _buttonPrevious, _buttonInactiveSprite, _buttonActiveSprite,
         _progressBarRenderer)
  void ShowPage(size_t index, size_t count);
  void ActivateNextButton(bool flag);  // on the last page, the one that sends

 private:
  Ref<ButtonScale> _buttonNext, _buttonSubmit, _buttonPrevious;
  Ref<Sprite> _buttonInactiveSprite, _buttonActiveSprite;
  Ref<Image> _progressBarRenderer;
};

}  // namespace lumo
