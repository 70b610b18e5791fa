#include "educational/counting/subtract_with_picture.h"

#include "educational/counting/counting_items.h"
#include "educational/framework/items/round_story.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_SubtractWithPicture)

// Before it rides in, so that no empty card is seen.
void Game_SubtractWithPicture::Warmup(const StartData&) {
  _questionContainer->ResetScale();
  _hintBase->ResetScale();
  _blockAnswersContainer->ResetScale();
}

void Game_SubtractWithPicture::Activate(const StartData&) {
  for (int number = _firstNumberRangeToAskMin; number < _firstNumberRangeToAskMax; ++number)
    _answersPoolList.push_back(number);
  ListenToTheGuide();
  _clickDetector->ClickDetectedEvent.Set(this, &Game_SubtractWithPicture::ClickDetectedEvent);
  StartRoutine(StartSequence());
}

Routine Game_SubtractWithPicture::StartSequence() {
  const auto& td = _tweaker;
  onProgressUpdate(_roundsPlayed + 1, _roundsToPlay);
  AssignQuestionData();
  co_await Seconds(td.DelayBetweenSpawns);
  co_await _questionContainer->AnimateQuestionIntro(td.SpawnSound, td.DelayBetweenSpawns);
  co_await _hintBase->AnimateHintIntro(_currentQuestion.EquationLeftNumber, _currentQuestion.CorrectAnswer,
                                       td.SpawnSound);
  co_await _blockAnswersContainer->AnimateIntro(td.SpawnSound, td.DelayBetweenSpawns);
  co_await Seconds(td.DelayBetweenSpawns);
  SetRoundOpen(true);
  if (_roundsPlayed == 0) PlayQuestionAudio();
}

void Game_SubtractWithPicture::AssignQuestionData() {
  const int lastAnswer = _currentQuestion.CorrectAnswer;
  for (int tries = 0; tries < 10 && _currentQuestion.CorrectAnswer == lastAnswer; ++tries)
    _currentQuestion = MathQuestionGenerator::GenerateSubtractionQuestion(_answersPoolList, _maxAnswer,
                                                                          _blockAnswersContainer->AnswersCount(), true);
  WriteQuestion("?");
  _blockAnswersContainer->SetData(_currentQuestion.AvailableAnswersList, _colorDataList,
                                  _currentQuestion.CorrectAnswer);
  SetRandomColor();
}

void Game_SubtractWithPicture::SetRandomColor() {
  for (auto& label : _allTMPsThatShouldChangeColors) {
    const ColorData& colors = Random::Element(_colorDataList);
    label->color = colors.ShapeColor;
    label->outlineColor = colors.StrokeColor;
  }
}

void Game_SubtractWithPicture::ClickDetectedEvent(Ref<Clickable> clickable) {
  Ref<Addition::AnswerCard> card = clickable ? _blockAnswersContainer->GetAnswerByObj(clickable->object) : nullptr;
  if (!card) return;
  if (card->IsCorrect) return OnWin(card);
  StopSpeaking();
  Sounds::PlayIfNumber(card->AnswerText->text);
  StartRoutine(card->SetWrongSequence());
  Mistake();
}

void Game_SubtractWithPicture::OnWin(const Ref<Addition::AnswerCard>& itemAnswer) {
  SetRoundOpen(false);
  Sounds::Stop(gameIntroductionAudio());
  Tween::Scale(_differenceBackgroundObj, 0.0f, 0.2f);
  WriteQuestion(std::to_string(_currentQuestion.CorrectAnswer));
  StartRoutine(itemAnswer->SetCorrectSequence());
  StartRoutine(RoundFinishSequence());
}

Routine Game_SubtractWithPicture::RoundFinishSequence() {
  const auto& td = _tweaker;
  onProgressUpdate(++_roundsPlayed + 1, _roundsToPlay);
  ShowWhatIsLeft();
  Speak(Utils::GetMergedArray(Lines{Sounds::Praise()}, WrittenSum().AsSentence()));
  co_await Seconds(td.EndingDelay);
  co_await _speech;
  RoundStory::GoOn(*this, _roundsPlayed);
  co_await _blockAnswersContainer->AnimateOutro(td.SpawnSound, td.DelayBetweenSpawns);
  co_await _hintBase->AnimateHintOutro(td.SpawnSound);
  co_await _questionContainer->AnimateQuestionOutro(td.SpawnSound, td.DelayBetweenSpawns);
  co_await Seconds(td.DelayBetweenDespawns);
  StartRoutine(_roundsPlayed == _roundsToPlay ? GameFinishSequence() : StartSequence());
}

Maths::Sum Game_SubtractWithPicture::WrittenSum() const {
  return {.first = _currentQuestion.EquationLeftNumber,
          .second = _currentQuestion.EquationRightNumber,
          .isSubtraction = true};
}

std::vector<Ref<Transform>> Game_SubtractWithPicture::WhatIsLeft() const {
  std::vector<Ref<Transform>> things = _hintBase->Things();
  things.resize(static_cast<size_t>(_currentQuestion.CorrectAnswer));
  return things;
}

std::vector<Mover> Game_SubtractWithPicture::ThingsToCount() const {
  const std::vector<Ref<Transform>> things = WhatIsLeft();
  return {things.begin(), things.end()};
}

void Game_SubtractWithPicture::ShowWhatIsLeft() {
  const std::vector<Ref<Transform>> things = WhatIsLeft();
  SingInTurn(things, std::vector<bool>(things.size()), _hop);
}

// In place of the sum comes what the child has done it all for.
Routine Game_SubtractWithPicture::GameFinishSequence() {
  Tween::Scale(_questionContainer, 0.0f, 0.3f);
  if (_prizes) GrowIn(_prizes, 1, 0.4f, Ease::OutBack);
  co_await Seconds(_tweaker.EndingDelay);
  Sounds::Play("fx_tx_lumo_well_done");
  onComplete();
}

std::optional<Move> Game_SubtractWithPicture::NextMove() const {
  auto& cards = _blockAnswersContainer->_answersList;
  auto& right = *std::ranges::find_if(cards, [](auto& card) { return card->IsCorrect; });
  return Move{.from = right->Position() + Vec3(1, 0), .glow = right->_helperGlow};
}

void Game_SubtractWithPicture::SetRoundOpen(bool open) {
  EducationalGames_GameBase::SetRoundOpen(open);
  _clickDetector->SetClickEnabled(open);
}

void Game_SubtractWithPicture::WriteQuestion(const std::string& difference) {
  _questionContainer->SetData(_currentQuestion.EquationLeftNumber, _currentQuestion.EquationRightNumber, difference);
}

}  // namespace lumo::Educational::Counting
