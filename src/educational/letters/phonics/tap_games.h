#pragma once

#include "educational/letters/phonics/start_data.h"

namespace lumo::Educational::Letters::Phonics {

struct PhonicsTapTD {
  float SGDelay = 0.3f, SGAnimationDuration = 0.3f, SGAnimationDelay = 0.15f, RFDelayAfterAnswer = 0.6f;
  float MoveDuration = 0.6f, PouringDuration = 0.7f;  // of what pours, flies or is dealt
  std::string SGAnimationSound = "fx_pop1", RFSuccessSound = "fx_cartoonsuccess1";
  Ref<ColorDataContainer> ColorsData;
  RECORD(SGDelay, SGAnimationDuration, SGAnimationDelay, RFDelayAfterAnswer, MoveDuration, PouringDuration,
         SGAnimationSound, RFSuccessSound, ColorsData)
};

// A letter's sound is heard, and the child taps the thing with that letter. A game tells how its things come, and what
// the right answer brings about.
class PhonicsTapGame : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker)
  SoundQuestion question;

  void Activate(const StartData& startData) override;

 protected:
  virtual Routine BringIn() { return PopItems(true); }
  virtual Routine Reward() = 0;               // and take the things away
  virtual Routine TakeLeave() { co_return; }  // under the last praise
  virtual Ref<Sprite> PictureOf(size_t item) const { return _phonicsGameStartData->SpritesData.MainSprite; }

  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  void PlayQuestionAudio() override { question.Repeat(*this, true); }
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongItem) override;
  Routine PopItems(bool in);
  Routine Praise();
  bool IsOver() const { return _roundsPlayed >= _roundsToPlay; }

  PhonicsTapTD _tweaker;
  Ref<PhonicsGameStartData> _phonicsGameStartData;
  Ref<EducationalTapItemBase> _correctCard;

 private:
  void BuildRound(const std::string& letter);
  AskedLetters _correctLettersList;
};

}  // namespace lumo::Educational::Letters::Phonics
