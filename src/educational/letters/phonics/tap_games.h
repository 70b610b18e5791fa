#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/letters/phonics/start_data.h"

namespace lumo::Educational::Letters::Phonics {

// A letter's sound is heard, and the child taps the thing with that letter. A game tells how its things come, and what
// the right answer brings about.
class PhonicsTapGame : public EducationalTapGameBase {
 public:
  SoundQuestion question;

  void Activate(const StartData& startData) override;

 protected:
  virtual const TapLettersTD& Timings() const = 0;
  virtual Routine BringIn() { return PopItems(true); }
  virtual Routine Reward() { co_return; }     // and take the things away
  virtual Routine TakeLeave() { co_return; }  // under the last praise
  virtual Ref<Sprite> PictureOf(size_t item) const { return _phonicsGameStartData->SpritesData.MainSprite; }

  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void RepeatQuestion() override { question.Repeat(*this); }
  bool AsksAgainAtOnce() const override { return !question.IsBeingAsked(); }
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) override;
  Routine PopItems(bool in);
  Routine Praise();
  bool IsOver() const { return _roundsPlayed >= _roundsToPlay; }

  Ref<PhonicsGameStartData> _phonicsGameStartData;
  Ref<EducationalTapItemBase> _correctCard;

 private:
  void BuildRound(const std::string& letter);
  AskedLetters _correctLettersList;
  FairDraw<std::ptrdiff_t> _rightPlace;
};

// One with a record of its own kind.
template <class Record>
class TunedPhonicsTapGame : public PhonicsTapGame {
  FIELDS(PhonicsTapGame, _tweaker)

 protected:
  const TapLettersTD& Timings() const override { return _tweaker; }
  Record _tweaker{};
};

}  // namespace lumo::Educational::Letters::Phonics
