#pragma once

#include "educational/framework/drag_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/letters/alphabet.h"

// A board shows a picture and its word in faint letters; the child drags a letter card onto each of them. The cards lie
// shuffled. Each finger may hold a card, as soon as that is dealt.
namespace lumo::Educational::Letters::Blending {

// What the records of both games share.
struct SpellingTD {
  std::vector<Color> LetterColors;
  float LetterStep, DragCollisionDistance;
  Ref<AudioClip> DraggingSound;
  RECORD(LetterColors, LetterStep, DragCollisionDistance, DraggingSound)
};

class SpellingGame : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase, _cards, _slots, _objectImage, _board, _keepsakes)
  void Activate(const StartData& startData) override;
  void RepeatQuestion() override;

 protected:
  SpellingGame() { _help.guideIsSad = true; }
  virtual const SpellingTD& Common() const = 0;
  virtual std::vector<Word> ChooseWords(const StartData& startData) = 0;
  virtual Routine ShowWord() = 0;                 // deals the cards, too
  virtual Routine EndWord(const Word& word) = 0;  // praises, and clears it away
  virtual Routine GoOn() { return EducationalDraggingGameBase::RoundFinishSequence(); }
  virtual bool JudgesWhileDealing() const { return false; }  // else a card that is let go so early goes home
  virtual void Light(const Ref<DragTargetItemBase>& slot, bool lit) { slot->SetHighlighted(lit); }
  virtual std::string LineOf(const Letter& letter) const = 0;  // its name or its sound, heard wherever it is dropped
  virtual void Missed(const Ref<DragTargetItemBase>& slot) {}

  void Deal(const Ref<DraggableItemBase>& card, float duration, const Sounds::Sound& sound);
  void ScaleSlots(float scale, float duration);
  void ScalePicture(float scale, float duration) { Tween::Scale(_objectImage, scale * 1.5f, duration); }
  void SetDragTimes(float returning, float placing, float jumpHeight);

  Ref<SpriteRenderer> _objectImage, _board;
  std::vector<Word> _words;
  Ref<Keepsakes> _keepsakes;  // one for each word

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void OnDragStart(Ref<DraggableItemBase> card) override;
  void OnDragEnd(Ref<DraggableItemBase> card) override;
  void OnDrag(Ref<DraggableItemBase>) override { LightSlotsUnderCards(); }
  void LightSlotsUnderCards();
  void LayOut(const std::string& word);
  void SayWord();

  std::vector<Ref<DraggableItemBase>> _cards;  // enough for the longest word
  std::vector<Ref<SimpleDraggingContainer>> _slots;
};

struct BlendingMakeAWordTD : SpellingTD {
  FIELDS(SpellingTD, SGCardAnimationSound, SGDelayBetweenObjects, SGLettersAnimationDuraion, SGCardAnimationDuration,
         SGCardAnimationDelay, DragAnimationDuration, RFSuccessSound, RFItemAnimationSound, RFDelayAfterSuccessSound,
         RFFinishAnimationDelay, RFDelayAfterCelebrate, RFItemAnimationDelay, RFDelayBeforeCelebrate)
  Ref<AudioClip> SGCardAnimationSound;
  float SGDelayBetweenObjects, SGLettersAnimationDuraion, SGCardAnimationDuration, SGCardAnimationDelay;
  float DragAnimationDuration;
  Ref<AudioClip> RFSuccessSound, RFItemAnimationSound;
  float RFDelayAfterSuccessSound, RFFinishAnimationDelay;  // until the board lights up, and how fast it does
  float RFDelayAfterCelebrate, RFItemAnimationDelay, RFDelayBeforeCelebrate;
};

// Three pairs of words that rhyme.
class Game_MakeAWord : public SpellingGame {
  FIELDS(SpellingGame, _tweaker, _objectDataSortList, _boardColor, _strokeColor)
  struct ObjectDataSort {
    std::string FirstData, SecondData;
    RECORD(FirstData, SecondData)
  };

 private:
  const SpellingTD& Common() const override { return _tweaker; }
  std::vector<Word> ChooseWords(const StartData& startData) override;
  bool JudgesWhileDealing() const override { return true; }
  Routine ShowWord() override;
  Routine EndWord(const Word& word) override;
  std::string LineOf(const Letter& letter) const override { return letter.SoundLine(); }  // "c, a, t, cat!"
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> card) override;

  BlendingMakeAWordTD _tweaker{};
  std::vector<ObjectDataSort> _objectDataSortList;
  Color _boardColor, _strokeColor;  // while the word is whole
};

struct DragAndFillWordsTD : SpellingTD {
  FIELDS(SpellingTD, WordLetterHighlightedSound, WordLetterNormalAlpha, WordLetterHighlightedAlpha, BoardAnimationSound,
         WordAnimationSound, DraggableSpawnAnimationSound, MainSpriteAnimationDuration,
         DelayAfterMainSpriteAnimationStart, BoardAnimationDuration, DelayAfterBoardAnimationStart,
         WordAnimationDuration, DelayAfterWordAnimation, DraggableSpawnAnimationDuration, DraggableSpawnDelay,
         FRDraggableAnimationSound, FRMainSpriteAnimationSound, FRStartDelay, FRDelayAfterWordSound,
         FRDelayAfterCorrectAction, FRDraggableAnimationDuration, FRDelayAfterDraggableAnimation,
         FRMainSpriteAnimationDuration, FRDelayAfterMainSpriteAnimation, FGBoardAnimationSound,
         FGBoardAnimationDuration, FGDelayAfterBoardAnimation, DEDraggableReturningSound, DEDraggableCorrectSound,
         DEDraggableReturningDuration, DEDraggableCorrectJumpHeight, DEDraggableCorrectMoveDuration)
  Ref<AudioClip> WordLetterHighlightedSound;
  float WordLetterNormalAlpha, WordLetterHighlightedAlpha;  // a faint letter lights up under a card

  Ref<AudioClip> BoardAnimationSound, WordAnimationSound, DraggableSpawnAnimationSound;
  float MainSpriteAnimationDuration, DelayAfterMainSpriteAnimationStart;
  float BoardAnimationDuration, DelayAfterBoardAnimationStart, WordAnimationDuration, DelayAfterWordAnimation;
  float DraggableSpawnAnimationDuration, DraggableSpawnDelay;

  Ref<AudioClip> FRDraggableAnimationSound, FRMainSpriteAnimationSound;
  float FRStartDelay, FRDelayAfterWordSound, FRDelayAfterCorrectAction;
  float FRDraggableAnimationDuration, FRDelayAfterDraggableAnimation;
  float FRMainSpriteAnimationDuration, FRDelayAfterMainSpriteAnimation;

  Ref<AudioClip> FGBoardAnimationSound;
  float FGBoardAnimationDuration, FGDelayAfterBoardAnimation;

  Ref<AudioClip> DEDraggableReturningSound, DEDraggableCorrectSound;
  float DEDraggableReturningDuration, DEDraggableCorrectJumpHeight, DEDraggableCorrectMoveDuration;
};

// A word for each letter of the start data; every letter that lands is named. The hand helps until the first letter of
// a word has landed.
class Game_DragAndFillWords : public SpellingGame {
  FIELDS(SpellingGame, _tweaker, _textWrongColor, _winParticles)

 private:
  const SpellingTD& Common() const override { return _tweaker; }
  std::vector<Word> ChooseWords(const StartData& startData) override;
  Routine ShowWord() override;
  Routine EndWord(const Word& word) override;
  Routine GoOn() override;
  void Light(const Ref<DragTargetItemBase>& slot, bool lit) override;
  std::string LineOf(const Letter& letter) const override { return letter.NameLine(); }
  void Missed(const Ref<DragTargetItemBase>& slot) override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> card) override;
  void ClearAwayLetters();

  DragAndFillWordsTD _tweaker{};
  Color _textWrongColor;
  Ref<ParticleSystem> _winParticles;
};

}  // namespace lumo::Educational::Letters::Blending
