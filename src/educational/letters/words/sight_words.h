#pragma once

#include "educational/framework/items/keepsakes.h"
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
  Callback<> onOpened;
  void SetCorrect(bool doesScale) override;  // and says its word
};

class SightWordsGame : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker, _keepsakes)
  void Activate(const StartData& startData) override;

 protected:
  virtual void Dress(const std::vector<std::string>& words) = 0;  // one for each hat, the round's word first
  virtual void Opened(const Ref<SightWordHat>& hat) { _lastOpened = hat; }
  virtual void Keep() = 0;                  // what came out of the round's last hat
  virtual Routine ReadAll() { co_return; }  // when all are opened; the question stays for as long
  TapLettersTD _tweaker{};
  Ref<Keepsakes> _keepsakes;  // one for each round
  Ref<SightWordHat> _lastOpened;

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  Routine ScaleHats(float scale);

  std::vector<std::string> _correctWordsList, _allWordsList;
  std::set<std::string> _known;  // the others come first
};

// The rabbit hides under the word that is asked. At first the guide's bubble shows it; later the child listens, and
// sees it after a mistake.
class Game_MagicRabbit : public SightWordsGame {
  void Dress(const std::vector<std::string>& words) override;
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongHat) override;
  void Keep() override;
  void PlayQuestionAudio() override;
  bool AsksAgainAtOnce() const override { return !_asking.IsRunning(); }  // the word still comes
  Routine Ask();

  std::string _correctWord;
  RoutineHandle _asking;
};

// Out of every hat comes what its word means, or a surprise where that can't be shown: the child hears each word by
// tapping it, and sees it in the guide's bubble. Then they are read once more, from left to right. Out of each round's
// last hat comes somebody, ever bigger.
class Game_MagicHat : public SightWordsGame {
  FIELDS(SightWordsGame, _startData, _finds, _meanings, _surprises, _guests, _bigGuests)
  StartData _startData;  // with it, it plays without a lobby

 private:
  void OnFirstFrame() override;
  void Dress(const std::vector<std::string>& words) override;
  void Opened(const Ref<SightWordHat>& hat) override;
  void Keep() override;
  Routine ReadAll() override;
  Ref<Sprite> MeaningOf(const std::string& word) const;
  Ref<Keepsakes> _finds;  // one for each hat of each round
  std::vector<Word> _meanings;
  std::vector<Ref<Sprite>> _surprises, _guests, _bigGuests;
};

}  // namespace lumo::Educational::Letters
