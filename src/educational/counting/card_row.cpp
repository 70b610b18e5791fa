#include "educational/counting/card_row.h"

#include "toolkit/effects/effects.h"

namespace lumo::Educational::Counting {

REGISTER_TYPE(Game_FillMissingCard)
REGISTER_TYPE(Game_WhatComesNext)
REGISTER_TYPE(ItemCardCountable)

// ---- a round of either game

void CardRowGameBase::Init() {
  for (auto& card : _cardCountableList) {
    card->Init();
    card->EnableCollider(false);  // a number said while the cards are dealt would cut the question short
  }
  for (auto& answer : _answerList) {
    answer->Init();
    AddAnswer(answer);
  }
}

void CardRowGameBase::PrepareRound() {
  CountingGamesBase::PrepareRound();
  SetCardsOnStartPosition();
  SetCards();
  StartRoutine(RoundStartSequence());
}

void CardRowGameBase::SetCardsOnStartPosition() {
  for (auto& card : _cardCountableList) card->SetStartingTransform(_startPointTR);
  for (auto& answer : _answerList) answer->ResetPosition();
}

void CardRowGameBase::HideCard(size_t index, std::string answer) {
  _correctAnswer = std::move(answer);
  _correctCard = _cardCountableList.at(index);
  _correctCard->SetIsUnknown(true);
}

Routine CardRowGameBase::DealCards() {
  const FillMissingCardTD& td = _tweaker;
  co_await Seconds(td.DelayBeforeRoundStart);
  for (auto& card : _cardCountableList) {
    Sounds::Play(td.CardSpawnSound);
    card->Deal(td);
    co_await Seconds(td.DelayAfterSingleCardSpawn);
  }
  co_await Seconds(td.DelayAfterAllCardSpawn);
  for (auto& card : _cardCountableList) {
    Sounds::Play(td.CardsRotateSound);
    card->TryRotateInnerContent(td.CardsRotateTime, td.CardsRotateEase);
    co_await Seconds(td.DelayAfterSingleCardRotate);
  }
  co_await Seconds(td.DelayAfterAllCardsRotate);
  co_await SpawnOneByOne(_answerList, td);
}

Routine CardRowGameBase::RoundEndSequence() {
  constexpr float kSizeOfACard = 0.79f;
  const FillMissingCardTD& td = _tweaker;
  Ref<Item_Answer> right = WithID(_answerList, _correctAnswer);
  co_await Seconds(td.DelayBeforeRoundEnd);

  Sounds::Play(td.CorrectCardMoveSound);
  Tween::Scale(right, kSizeOfACard, td.CorrectCardMoveTime);
  Tween::Move(right, _correctCard->Position(), td.CorrectCardMoveTime).SetEase(td.CorrectCardMoveEase);
  Sounds::Play(td.AnswerHideSound);
  for (auto& answer : _answerList)
    if (answer != right) answer->Hide(td.AnswerHideTime, 0, td.AnswerHideEase);
  co_await Seconds(td.DelayAfterAllAnswersHide);
  _correctCard->Activate(false);
  co_await CountRow();
  OnRowComplete();
  co_await Seconds(td.DelayBeforeCardsHide);

  if (!IsLastRound() || _clearsLastRow) {
    Sounds::Play(td.CardHideSound);
    for (auto& card : _cardCountableList) card->ScaleOverTime(0, true, td.CardHideTime, td.CardHideEase);
    right->Hide(td.CardHideTime, 0, td.CardHideEase);
  }
  co_await Seconds(td.DelayAfterAllCardHide);
  CheckForGameCompletion();
}

void CardRowGameBase::SetRoundOpen(bool open) {
  for (auto& card : _cardCountableList) card->EnableCollider(open);
  CountingGamesBase::SetRoundOpen(open);
}

// ---- fill the missing card

MissingNumber MissingNumber::Draw(int minimum, int maximum) {
  constexpr int kRowLength = 5, kWrongAnswers = 2;
  int end = Random::Range(minimum, maximum + 1);
  int lowestLast = minimum < 11 ? 5 : 15;  // below it, the row begins at that end
  MissingNumber round{.first = end >= lowestLast ? end - kRowLength + 1 : end};
  round.missing = round.first + Random::Range(0, kRowLength);
  std::vector<int> outside;
  for (int number = minimum; number <= maximum; ++number)
    if (number < round.first || number >= round.first + kRowLength) outside.push_back(number);
  round.answers = Utils::GetElementsDistinctRandomly(outside, kWrongAnswers);
  round.answers.push_back(round.missing);
  Utils::Shuffle(round.answers);
  return round;
}

void Game_FillMissingCard::Activate(const StartData& startData) {
  _roundsToPlay = ReadStartData(startData).RoundCount;
  ListenToTheGuide();
  Init();
  for (auto& card : _cardCountableList) card->ItemCountableClickEvent.Set(this, &Game_FillMissingCard::OnCardClicked);
  PrepareRound();
}

void Game_FillMissingCard::SetCards() {
  if (_roundsPlayed > 0) BringEmptyBus();
  MissingNumber& round = _numbers;
  _rightAnswer.Next([&] {
    round = MissingNumber::Draw(_minimumAnswerValue, _maximumAnswerValue);
    return std::ranges::find(round.answers, round.missing) - round.answers.begin();
  });
  Utils::Shuffle(_answerTextColorsList);
  for (size_t i = 0; i < _answerList.size(); ++i) {
    _answerList[i]->SetNumber(round.answers.at(i));
    _answerList[i]->SetColor(_answerTextColorsList.at(i));
  }
  for (size_t i = 0; i < _cardCountableList.size(); ++i) {
    _cardCountableList[i]->SetText(std::to_string(round.first + static_cast<int>(i)));
    _cardCountableList[i]->SetColor(_answerTextColorsList.at(_answerList.size() + i));
  }
  HideCard(round.missing - round.first, std::to_string(round.missing));
}

Routine Game_FillMissingCard::RoundStartSequence() {
  if (_roundsPlayed > 0) co_await Seconds(kBusArrival);  // the cards are for its windows
  co_await DealCards();
  co_await Sounds::Say(gameIntroductionAudio());
  SetRoundOpen(true);
}

// Who can't read the numbers yet hears which one was missing.
Routine Game_FillMissingCard::CountRow() {
  std::vector<Mover> windows(_cardCountableList.begin(), _cardCountableList.end());
  windows.at(static_cast<size_t>(_numbers.missing - _numbers.first)) = WithID(_answerList, _correctAnswer);
  co_await CountAloud(std::move(windows), {.first = _numbers.first});
}

// The full bus honks and drives off. An empty one comes for the next round.
void Game_FillMissingCard::OnRowComplete() {
  if (IsLastRound()) return;
  constexpr float kBump = 0.15f, kBumpTime = 0.1f, kStart = 0.5f, kDrive = 1.3f;
  Sounds::Play("fx_car_horn_1");
  std::vector<Ref<Transform>> aboard{_bus, WithID(_answerList, _correctAnswer)->transform};
  for (auto& card : _cardCountableList) aboard.push_back(card->transform);
  for (auto& each : aboard) {
    Tween::MoveY(each, kBump, kBumpTime).SetRelative().SetLoops(16, LoopType::Yoyo);
    Tween::MoveX(each, kBusWay, kDrive).SetRelative().SetDelay(kStart).SetEase(Ease::InQuad);
  }
}

void Game_FillMissingCard::BringEmptyBus() {
  const float stop = _bus->Position().x - kBusWay;
  _bus->SetPosition(_bus->Position() - Vec3{2 * kBusWay, 0});
  Tween::MoveX(_bus, stop, kBusArrival);
}

void Game_FillMissingCard::OnCardClicked(Ref<ItemCountable> card) {
  constexpr float kBetweenNumbers = 0.7f;
  std::string number = card.As<ItemCardCountable>()->GetNumber();
  if (number.empty() || !_canPlayCardSound || Sounds::IsPlaying(_countingCharacter + number)) return;
  _canPlayCardSound = false;
  Sounds::Play(_countingCharacter + number);
  CallLater(kBetweenNumbers, {this, [this] { _canPlayCardSound = true; }});
}

// ---- what comes next

void Game_WhatComesNext::Activate(const StartData& startData) {
  auto& data = StartDataAs<PatternGamesStartedData>(startData);
  _shapePatternHelper.SetPatternShape(data.PatternShapeList);
  _shapePatternHelper.SetColorList(_answerUniqueColorsList);
  _patternShapeTypeList = data.PlayableShapeTypesList;
  _cardsPatternList = data.PatternSequenceList;
  Utils::Shuffle(_cardsPatternList);
  _cardsPatternList = SeparateEqualKeys(_cardsPatternList);
  SetGameIntroductionAudio(data.GameIntroAudio);
  _asksFor = data.GamePatternType;
  ListenToTheGuide();
  Init();
  PrepareRound();
}

void Game_WhatComesNext::SetCards() {
  _row = _shapePatternHelper.GetPattern(_patternShapeTypeList, _cardsPatternList.at(_roundsPlayed));
  size_t last = _cardCountableList.size() - 1;
  for (size_t i = 0; i <= last; ++i) {
    _cardCountableList[i]->SetSprite(_row.at(i).PatternShapeSprite);
    _cardCountableList[i]->SetColor(_row[i].ShapeColor);
    _cardCountableList[i]->ScaleContent(_row[i].ShapeSize);
  }
  HideCard(last, _row.at(last).PatternShapeID);
  const std::ptrdiff_t rightOne = _rightAnswer.Next([] { return Random::Range(0, 2); });
  SetAnswer(rightOne, _row[last]);
  SetAnswer(1 - rightOne,
            *std::ranges::find_if(_row, [&](auto& shape) { return shape.PatternShapeID != _correctAnswer; }));
}

// The row shows things without their plates, and so does its last one now.
void Game_WhatComesNext::CompleteRow() {
  PopAway(WithID(_answerList, _correctAnswer), 0.15f);
  _cardCountableList.back()->Reveal();
}

std::string Game_WhatComesNext::NameOfAnswer() const {
  const PatternShape& answer = _row.back();
  if (_asksFor == PatternGamesStartedData::PatternType::COLOR) return NameOfColor(answer.ShapeColor);
  if (_asksFor == PatternGamesStartedData::PatternType::GROWING) return "fx_tx_" + answer.PatternShapeID;
  return NameOfSize(answer.ShapeSize == std::ranges::max(_row, {}, &PatternShape::ShapeSize).ShapeSize);
}

// What is larger, or else what comes first, has the low note.
void Game_WhatComesNext::OnRowComplete() {
  CompleteRow();
  Sounds::Play(NameOfAnswer());
  const std::string lowOne = std::ranges::max_element(_row, {}, &PatternShape::ShapeSize)->PatternShapeID;
  std::vector<Ref<Transform>> cards;
  for (auto& card : _cardCountableList) cards.push_back(card->transform);
  std::vector<bool> isLow;
  for (size_t i = 0; i < cards.size(); ++i) isLow.push_back(_row.at(i).PatternShapeID == lowOne);
  SingInTurn(cards, isLow);
}

void Game_WhatComesNext::SetAnswer(std::ptrdiff_t index, const PatternShape& patternShape) {
  const Ref<Item_Answer>& answer = _answerList.at(index);
  answer->SetSprite(patternShape.PatternShapeSprite);
  answer->SetContentSize(patternShape.ShapeSize);
  answer->SetColor(patternShape.ShapeColor);
  answer->SetID(patternShape.PatternShapeID);
}

Routine Game_WhatComesNext::RoundStartSequence() {
  co_await DealCards();
  SetRoundOpen(true);
  PlayQuestionAudio();
}

Routine Game_WhatComesNext::RoundEndSequence() {
  Sounds::Stop(gameIntroductionAudio());
  return CardRowGameBase::RoundEndSequence();
}

// ---- a card

void ItemCardCountable::SetText(const std::string& text) {
  for (auto& label : {_cardNumberText, _cardNumberRim})
    if (label) label->text = text;
  _number = text;
}

void ItemCardCountable::SetColor(const std::string& colorHtml) {
  if (_useSprite) return ItemCountable::SetColor(colorHtml);
  if (Color::TryParse(colorHtml, _cardNumberText->color))
    _cardNumberText->outlineColor = Darker(_cardNumberText->color, 0.1f);
}

void ItemCardCountable::SetStartingTransform(const Ref<Transform>& pointTR) {
  _isUnknown = false;
  _questionMarkGO->SetActive(false);
  SetBackgroundActive();
  transform->SetLocalScale(1);
  transform->SetAngles({90, 0, 90});
  SetPosition(pointTR->Position());
  SetActive(true);
}

void ItemCardCountable::SetBackgroundActive() {
  _contentBackgroundGO->SetActive(true);
  _contentBackgroundGO->transform->SetLocalAngles({});
  _contentForegroundGO->SetActive(false);
  _contentForegroundGO->transform->SetLocalAngles({0, -90, 0});
}

void ItemCardCountable::Reveal() {
  SetActive(true);
  _questionMarkGO->SetActive(false);
  _contentBackgroundGO->SetActive(false);
  _contentForegroundGO->SetActive(true);
  _contentForegroundGO->transform->SetLocalAngles({});
}

void ItemCardCountable::Deal(const FillMissingCardTD& td) {
  Tween::Rotate(this, {}, td.CardSpawnTime).SetEase(td.CardSpawnEase);
  GoToPosition({}, true, td.CardMoveTime, td.CardMoveEase, true);
}

void ItemCardCountable::TryRotateInnerContent(float time, Ease ease) {
  if (_isUnknown) {
    _questionMarkGO->SetActive(true);
    Tween::Scale(_questionMarkGO, 1, time).SetFrom(0.0f).SetEase(ease);
    return;
  }
  Tween::RotateLocal(_contentBackgroundGO, {0, 90, 0}, time / 2).SetEase(ease).OnComplete(this, [=, this] {
    _contentBackgroundGO->SetActive(false);
    _contentForegroundGO->SetActive(true);
    Tween::RotateLocal(_contentForegroundGO, {}, time / 2).SetEase(ease);
  });
}

}  // namespace lumo::Educational::Counting
