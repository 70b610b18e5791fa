#pragma once

#include "educational/counting/counting_game.h"
#include "educational/counting/pattern_generators.h"
#include "educational/framework/fair_draw.h"

// Fill the missing card, what comes next: a row of cards is dealt and turned, all but one. The child taps what belongs
// there, and it flies into the row.
namespace lumo::Educational::Counting {

struct FillMissingCardTD {
  float DelayBeforeRoundStart = 0.1f, CardSpawnTime = 0.4f, CardMoveTime = 0.4f;
  float DelayAfterSingleCardSpawn = 0.4f, DelayAfterAllCardSpawn = 0.1f;
  float CardsRotateTime = 0.4f, DelayAfterSingleCardRotate = 0.4f, DelayAfterAllCardsRotate = 0.4f;
  float AnswerSpawnTime = 0.4f, DelayAfterAnswerSpawn = 0.4f;
  float DelayBeforeRoundEnd = 1, CorrectCardMoveTime = 0.4f, AnswerHideTime = 0.4f, DelayAfterAllAnswersHide = 0.4f;
  float DelayBeforeCardsHide = 0.7f, CardHideTime = 0.4f, DelayAfterAllCardHide = 0.5f;
  Ease CardSpawnEase = Ease::InSine, CardMoveEase = Ease::InCirc, CardsRotateEase = Ease::InSine;
  Ease AnswerSpawnEase = Ease::InSine, CorrectCardMoveEase = Ease::InSine;
  Ease AnswerHideEase = Ease::OutSine, CardHideEase = Ease::OutSine;
  Ref<AudioClip> CardSpawnSound, CardsRotateSound, AnswerSpawnSound, CorrectCardMoveSound, AnswerHideSound,
      CardHideSound;
  RECORD(DelayBeforeRoundStart, CardSpawnTime, CardMoveTime, DelayAfterSingleCardSpawn, DelayAfterAllCardSpawn,
         CardsRotateTime, DelayAfterSingleCardRotate, DelayAfterAllCardsRotate, AnswerSpawnTime, DelayAfterAnswerSpawn,
         DelayBeforeRoundEnd, CorrectCardMoveTime, AnswerHideTime, DelayAfterAllAnswersHide, DelayBeforeCardsHide,
         CardHideTime, DelayAfterAllCardHide, CardSpawnEase, CardMoveEase, CardsRotateEase, AnswerSpawnEase,
         CorrectCardMoveEase, AnswerHideEase, CardHideEase, CardSpawnSound, CardsRotateSound, AnswerSpawnSound,
         CorrectCardMoveSound, AnswerHideSound, CardHideSound)
};

// Template "RowCard": a back, and a face with a number or a picture.
class ItemCardCountable : public ItemCountable {
  FIELDS(ItemCountable, _contentBackgroundGO, _contentForegroundGO, _questionMarkGO, _cardNumberText, _cardNumberRim,
         _useSprite)
  Ref<SceneObject> _contentBackgroundGO, _contentForegroundGO, _questionMarkGO;
  Ref<Label> _cardNumberText, _cardNumberRim;
  bool _useSprite = false;  // SetColor tints the picture, not the text

  void SetIsUnknown(bool isUnknown) { _isUnknown = isUnknown; }
  void SetText(const std::string& text);
  std::string GetNumber() const { return _isUnknown ? "" : _number; }
  void SetColor(const std::string& colorHtml) override;
  void SetStartingTransform(const Ref<Transform>& pointTR);  // face down and edge-on, so that it isn't seen
  void TryRotateInnerContent(float time, Ease ease);         // face up; the unknown one shows its question mark
  void Deal(const FillMissingCardTD& td);                    // it turns upright and flies home
  void Reveal();                                             // what the unknown one stood for

 private:
  void SetBackgroundActive();

  bool _isUnknown = false;
  std::string _number;
};

class CardRowGameBase : public CountingGamesBase {
  FIELDS(CountingGamesBase, _tweaker, _cardCountableList, _answerList, _startPointTR, _clearsLastRow)

 protected:
  void Init() override;
  void PrepareRound() override;
  void SetCardsOnStartPosition();
  virtual Routine CountRow() { co_return; }
  virtual void OnRowComplete() {}
  virtual void SetCards() = 0;  // fills cards and answers, and calls HideCard for one
  void HideCard(size_t index, std::string answer);
  Routine DealCards();
  void SetRoundOpen(bool open) override;
  Routine RoundEndSequence() override;

  std::vector<Ref<ItemCardCountable>> _cardCountableList;
  std::vector<Ref<Item_Answer>> _answerList;
  FairDraw<std::ptrdiff_t> _rightAnswer;  // its index

 private:
  FillMissingCardTD _tweaker;
  Ref<Transform> _startPointTR;  // where the cards are dealt from
  bool _clearsLastRow = false;   // others come to the party in its place
  Ref<ItemCardCountable> _correctCard;
};

// Five numbers in their order, one of them asked, and three answers.
struct MissingNumber {
  int first = 0, missing = 0;
  std::vector<int> answers;
  static MissingNumber Draw(int minimum, int maximum);
};

class Game_FillMissingCard : public CardRowGameBase {
  FIELDS(CardRowGameBase, _bus)
  void Activate(const StartData& startData) override;

 private:
  void SetCards() override;
  Routine CountRow() override;
  void OnRowComplete() override;
  void BringEmptyBus();
  Routine RoundStartSequence() override;
  void OnCardClicked(Ref<ItemCountable> card);

  static constexpr float kBusWay = 32, kBusArrival = 0.8f;

  Ref<Transform> _bus;
  MissingNumber _numbers;
  bool _canPlayCardSound = true;
};

class Game_WhatComesNext : public CardRowGameBase {
  FIELDS(CardRowGameBase)
  void Activate(const StartData& startData) override;

 private:
  void SetCards() override;
  void OnRowComplete() override;
  void SetAnswer(std::ptrdiff_t index, const PatternShape& patternShape);
  void CompleteRow();
  std::string NameOfAnswer() const;
  Routine RoundStartSequence() override;
  Routine RoundEndSequence() override;

  PatternGamesStartedData::PatternType _asksFor;
  ShapePatternHelper _shapePatternHelper;
  std::vector<std::string> _cardsPatternList;  // a key for each round
  std::vector<PatternShapeType> _patternShapeTypeList;
  std::vector<PatternShape> _row;
};

}  // namespace lumo::Educational::Counting
