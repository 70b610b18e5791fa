#pragma once

#include "educational/counting/counting_items.h"
#include "educational/framework/fair_draw.h"
#include "educational/framework/start_data.h"

// What the counting and pattern games stand on.
namespace lumo::Educational::Counting {

struct CountingSprites {
  Ref<Sprite> CountingSprite;
  float Offset = 0;  // lifts a picture whose feet are low
  RECORD(CountingSprite, Offset)
};

class CountingGamesStarterData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, MinimumNumber, MaximumNumber, RoundCount, CountingGameContentSpriteList)
  int MinimumNumber = 11, MaximumNumber = 20, RoundCount = 5;
  std::vector<CountingSprites> CountingGameContentSpriteList;
};

// With a range for each round.
class CountingGamesDataMultiple : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, CountingGamesDataList, CountingGameContentSpriteList)
  std::vector<CountingDataPair> CountingGamesDataList;
  std::vector<CountingSprites> CountingGameContentSpriteList;
};

// So many different numbers from `min` to `max`, in any order; all of them where there are no more.
std::vector<int> DrawDifferentNumbers(int min, int max, int count);

class CountingGamesBase : public EducationalGamesCommonMethodsBase {
  FIELDS(EducationalGamesCommonMethodsBase, _countingCharacter, _countingClickableList)
  std::optional<Move> NextMove() const override;  // taps the right one of _countingClickableList

 protected:
  // Takes its range and its pictures. Whether RoundCount counts is the game's choice.
  const CountingGamesStarterData& ReadStartData(const StartData& startData);
  void PrepareRound() override;
  bool IsLastRound() const { return _roundsPlayed + 1 >= _roundsToPlay; }  // it isn't tidied up: all stay for the party
  virtual void ChooseQuestion() { onQuestionUpdated(LumoQuestion::OfText(_correctAnswer)); }
  virtual void ChooseRandomSprite() {}
  CountingSprites TakeRandomSprite();  // none comes twice while there are others
  void OnItemCountableClicked(Ref<ItemCountable> countable);

  void AddAnswer(const Ref<ItemCountingClickable>& answer);  // its taps are judged, once the round is open
  void SetRoundOpen(bool open) override;
  int DealNumbers();  // different ones of the range to all answers; returns the one that is right
  void AddCountable(const Ref<ItemCountable>& countable);  // its taps count aloud, once its collider is on

  std::vector<Mover> ThingsToCount() const override;  // those that the child can touch

  // For games that ask for a number by its name.
  std::string AskedNumber() const { return _countingCharacter + _correctAnswer; }
  void AskByVoice();
  void RepeatOnTapsAtTheGuide();  // while _initialized

  std::string _countingCharacter = "fx_tx_lumo_";  // before the number, in the names of the spoken ones
  std::vector<CountingSprites> _countingGameContentSpritesList;
  std::vector<Ref<ItemCountingClickable>> _countingClickableList;
  std::vector<std::string> _answerTextColorsList = {"#8bff85", "#4dfc8b", "#79f4ff", "#dc7dff", "#ffa5a5",
                                                    "#8896ff", "#ffb555", "#fff000", "#C6F77E", "#BA46F4"};
  std::vector<std::string> _answerUniqueColorsList = {"#24ffb9", "#dc7dff", "#ffa248", "#8896ff",
                                                      "#252c9d", "#fff000", "#c74591"};
  int _minimumAnswerValue = 0, _maximumAnswerValue = 0;
  int _countableNumber = 0;  // counted so far in this round

 private:
  void OnLumoClicked();

  std::vector<Ref<ItemCountable>> _countables;
  std::vector<CountingSprites> _usedSprites;
  FairDraw<Ref<ItemCountingClickable>> _rightCard;
};

}  // namespace lumo::Educational::Counting
