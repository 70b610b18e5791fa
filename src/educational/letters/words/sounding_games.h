#pragma once

#include "educational/framework/fair_draw.h"
#include "educational/framework/items/animal.h"
#include "educational/framework/items/answer_card.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/tap_game.h"
#include "educational/letters/alphabet.h"

// A word is spelled aloud, sound by sound, and the child taps the card that goes with it.
namespace lumo::Educational::Letters::Blending {

// Green when it was right; red for a moment when it was wrong.
class SoundingCard : public EducationalTapItemBase {
  FIELDS(EducationalTapItemBase, _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite, _grows)
  Callback<> onWrong;
  void SetData(const TapItemBaseParameters& parameters) override;
  void SetCorrect(bool doesScale) override;
  void SetWrong() override;

 private:
  void ResetScale() { Tween::Scale(this, 1, 0.15f); }
  Ref<Sprite> _normalBackgroundSprite, _wrongBackgroundSprite, _correctBackgroundSprite;
  bool _grows = true;
};

struct SoundingTD {
  std::vector<std::string> Words;  // each of their letters is heard with its own sound
  Ref<AudioClip> SGCardAnimationSound;
  float SGDelayBeforeAnimation, SGCardAnimationDuration, SGLettersSpellingDelay;
  float SGCardAnimationDelay;     // between two cards; photos come together
  Ref<AudioClip> RFSuccessSound;  // with the right tap, and again with the praise
  float RFDelayAfterSuccessSound, RFDelayAfterCardFinishAnimations, RFDelayAfterCelebrate;
  RECORD(Words, SGCardAnimationSound, SGDelayBeforeAnimation, SGCardAnimationDuration, SGLettersSpellingDelay,
         SGCardAnimationDelay, RFSuccessSound, RFDelayAfterSuccessSound, RFDelayAfterCardFinishAnimations,
         RFDelayAfterCelebrate)
};

class SoundingGame : public EducationalTapGameBase {
  FIELDS(EducationalTapGameBase, _tweaker, _keepsakes)
  void Activate(const StartData& startData) override;
  const Word& AskedWord() const { return Alphabet::Pictured(_wordsToAsk.at(_roundsPlayed)); }

 protected:
  SoundingGame();
  virtual void ChooseWords() {}
  virtual void Deal() = 0;  // the first card is the right one
  virtual Routine BringIn();
  virtual void TakeOut();
  virtual void Solved() {}
  virtual Routine Praise(const Word& word);
  void PlayQuestionAudio() override;  // sounds the word out
  void RepeatQuestion() override { PlayQuestionAudio(); }
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongCard) override;
  void Interrupt(const std::string& line);  // the question, which begins anew after it

  SoundingTD _tweaker{};
  Ref<Keepsakes> _keepsakes;  // one for each round, or none
  std::vector<std::string> _wordsToAsk;
  Routine Ask();
  RoutineHandle _asking;

 private:
  Routine StartRoundSequence() override;
  Routine FinishRoundSequence() override;
  Routine AskAfterwards();

  FairDraw<Ref<EducationalTapItemBase>> _rightCard;
  bool _wasAsked = false;  // in this round; asked again, the whole word follows its sounds
};

// Which picture is the word? It is sounded out from when the cards are dealt, without an introduction. They grow in
// their places. What was found gets a seat on the carousel.
class Game_Cards : public SoundingGame {
  FIELDS(SoundingGame, _wrongCardDataList)
  std::vector<std::string> _wrongCardDataList;  // words that are only offered; without any, the others are

 private:
  void Deal() override;
  void Solved() override;

 protected:
  Vec3 PlaceOfRightCard() const;
};

// The same with photos that slide in and out, past neither stars nor prints. A camera flashes at the right one, and a
// print of it is hung up.
class Game_Photos : public Game_Cards {
  FIELDS(Game_Cards, _cardStartingTansformList, _cardFinishTransfromList, _camera, _flash)
  using Places = std::vector<Ref<Transform>>;  // one for each photo; without any, they are out of sight to the right
  Places _cardStartingTansformList, _cardFinishTransfromList;

 private:
  void Activate(const StartData& startData) override;
  Vec3 PlaceOutside(size_t photo, const Places& places) const;
  Routine BringIn() override;
  void TakeOut() override;
  void Solved() override;

  std::vector<Ref<EducationalTapItemBase>> _photos;  // in the order of those places
  Ref<Transform> _camera;
  Ref<SpriteRenderer> _flash;
};

// With which letter does the animal, or the thing, begin? No hand helps: who is idle or has been wrong twice sees the
// right card glow.
class Game_FirstLetterAnimals : public SoundingGame {
  FIELDS(SoundingGame, _isNotFirstLetterAnimals, _lettersWeUse, _colorDataForLettersList, _animalHolderTransform,
         _picture, _dog, _cat)
  Game_FirstLetterAnimals() { _help.idle = Help::Idle::Never; }

 private:
  void Activate(const StartData& startData) override;
  void ChooseWords() override;
  void Deal() override;
  void SpawnAnimal();
  Routine BringIn() override;
  void Solved() override;
  Routine Praise(const Word& word) override;
  void SayWhatItIs(const Ref<EducationalTapItemBase>& wrongCard) override;
  void ShowIdleHint() override { LetRightCardGlow(); }
  void LetRightCardGlow();
  void BeSad();
  void KeepWithItsLetter(const Word& word);

  bool _isNotFirstLetterAnimals = false;
  std::vector<std::string> _lettersWeUse;  // on wrong cards, once each; then, it may be any
  // The first is the right card's; a wrong one has any. Without them, all letters look as in the template.
  std::vector<Addition::WhichPicture::ColorData> _colorDataForLettersList;
  Ref<Transform> _animalHolderTransform;
  Ref<SpriteRenderer> _picture;
  Ref<Item_Animal> _dog, _cat, _instAnimal;
};

}  // namespace lumo::Educational::Letters::Blending
