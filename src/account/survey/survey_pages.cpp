#include "account/survey/survey_pages.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(ItemSurveyAnswer)
REGISTER_TYPE(ItemSurveyPage)
REGISTER_TYPE(ItemSurveyCommon)

using Answer = SurveyQuestion::Answer;

void ItemSurveyAnswer::SetChecked(bool flag) {
  constexpr Color green{0x5B / 255.0f, 0xC7 / 255.0f, 0x1A / 255.0f, 1};
  constexpr Color ink{0x3E / 255.0f, 0x4A / 255.0f, 0x56 / 255.0f, 1};
  _answerButtonRenderer->color = flag ? green : Color::White;
  if (_checkMarkRenderer) {
    _checkMarkRenderer->SetActive(flag);
  } else {
    _answerDisplayText->color = flag ? Color::White : ink;
  }
}

void ItemSurveyPage::OnWake() {
  if (!_gridLayoutGroup || Screen::Aspect() >= 1.7f) return;
  _gridLayoutGroup->paddingLeft = 3.8f;
  _gridLayoutGroup->paddingTop = -0.6f;
  const Vec2 size{-4, 0};  // free on the right
  const Ref<RectTransform> rect = RectOf(*_gridLayoutGroup);
  rect->SetSizeDelta(size);
  rect->SetAnchoredPosition(size * rect->Pivot());
}

void ItemSurveyPage::SetQuestionsContent(const SurveyQuestion& question) {
  _question = question;
  _answerRoot = {.Id = question.Id, .Text = question.Text, .Type = question.Type};
  SetForeignText(_headerDisplayText, question.Text);
  if (_textInput) {
    _answerRoot.Answers = {{"1", ""}};
    return _textInput->onChanged.Set(this, &ItemSurveyPage::OnTextChange);
  }
  for (auto& answer : question.Answers) {
    Ref<ItemSurveyAnswer> item = _surveyAnswersList.emplace_back(Copy(_answerTemplate, _answersParentTR));
    item->SetAnswersContents(answer);
    item->SetChecked(false);
    item->OnClick().Set(this, [this, answer] { OnAnswerButtonClick(answer); });
  }
}

void ItemSurveyPage::SetRetrievedAnswer(const std::vector<Answer>& answers) {
  if (_textInput) return _textInput->SetText(answers.empty() ? "" : answers[0].Text);
  for (auto& stored : answers) {
    auto offered = std::ranges::find(_question.Answers, stored.Id, &Answer::Id);
    if (offered != _question.Answers.end() && !IsChosen(stored.Id)) Toggle(*offered);
  }
}

bool ItemSurveyPage::IsAnyAnswerChecked() const {
  if (!_question.Required) return true;
  return _textInput ? _textInput->text.find_first_not_of(' ') != std::string::npos : !_answerRoot.Answers.empty();
}

bool ItemSurveyPage::IsChosen(const std::string& id) const {
  return std::ranges::find(_answerRoot.Answers, id, &Answer::Id) != _answerRoot.Answers.end();
}

void ItemSurveyPage::OnAnswerButtonClick(const Answer& answer) {
  ManagerSounds::PlayEffect("fx_page16");
  Toggle(answer);
}

void ItemSurveyPage::Toggle(const Answer& answer) {
  bool wasChosen = IsChosen(answer.Id), isSingleChoice = _question.Type != "checkbox";
  std::erase_if(_answerRoot.Answers, [&](auto& chosen) { return isSingleChoice || chosen.Id == answer.Id; });
  if (!wasChosen) _answerRoot.Answers.push_back(answer);
  for (size_t i = 0; i < _surveyAnswersList.size(); ++i)
    _surveyAnswersList[i]->SetChecked(IsChosen(_question.Answers[i].Id));
  NextButtonActivationEvent(IsAnyAnswerChecked());
}

void ItemSurveyPage::OnTextChange(std::string text) {
  _answerRoot.Answers[0].Text = std::move(text);
  NextButtonActivationEvent(IsAnyAnswerChecked());
}

void ItemSurveyCommon::ShowPage(size_t index, size_t count) {
  _buttonPrevious->SetActive(index > 0);
  _buttonNext->SetActive(index + 1 < count);
  _buttonSubmit->SetActive(index + 1 == count);
  _progressBarRenderer->fillAmount = static_cast<float>(index + 1) / static_cast<float>(count);
}

void ItemSurveyCommon::ActivateNextButton(bool flag) {
  for (auto& button : {_buttonNext, _buttonSubmit}) {
    button->buttonEnabled = flag;
    button->Get<Image>()->sprite = flag ? _buttonActiveSprite : _buttonInactiveSprite;
  }
}

}  // namespace lumo
