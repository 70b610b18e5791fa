#pragma once

#include "educational/framework/tap_game.h"
#include "educational/framework/tap_items.h"
#include "educational/letters/letter_rounds.h"

// Magic hats with a word on each; out of a right one hops a rabbit.
namespace lumo::Educational::Letters {

// An empty list stands for all sight words.
class SightWordsGameStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, CorrectWordsList, AllWordsList)
  std::vector<std::string> CorrectWordsList, AllWordsList;
};

class SightWordHat : public TapBoxItem {
 public:
  void SetCorrect(bool doesScale) override;  // and says its word
};

class SightWordsGame : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker)
  void Activate(const StartData& startData) override;

 protected:
  virtual void Dress(const std::vector<std::string>& words) = 0;  // one for each hat, the round's word first
  TapLettersTD _tweaker{};

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void CheckWin() override;
  Routine ScaleHats(float scale);

  std::vector<std::string> _correctWordsList, _allWordsList;
};

// The rabbit hides under the word that is asked.
class Game_MagicRabbit : public SightWordsGame {
  void Dress(const std::vector<std::string>& words) override;
  void PlayQuestionAudio() override;
  Routine Ask();

  std::string _correctWord;
  RoutineHandle _asking;
};

// There is a surprise in every hat, the rabbit among them: the child hears each word by tapping it.
class Game_MagicHat : public SightWordsGame {
  FIELDS(SightWordsGame, _surprises)

 private:
  void Dress(const std::vector<std::string>& words) override;
  std::vector<Ref<Sprite>> _surprises;
};

}  // namespace lumo::Educational::Letters
