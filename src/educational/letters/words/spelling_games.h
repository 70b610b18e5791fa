#pragma once

#include "educational/framework/drag_game.h"
#include "educational/letters/alphabet.h"

// A board shows a picture and its word in faint letters; the child drags a letter card onto each of them. The cards lie
// shuffled. Each finger may hold a card, as soon as that is dealt.
namespace lumo::Educational::Letters::Blending {

struct SpellingTD {
  std::vector<Color> LetterColors;
  float LetterStep = 3.3f, DragCollisionDistance = 2.4f;
  float SpawnDuration = 0.35f, SpawnDelay = 0.25f;
  float WordLetterNormalAlpha = 1;  // a slot's letter is opaque under a card
  Ref<AudioClip> DraggingSound, WrongSound, WordLetterHighlightedSound;
  RECORD(LetterColors, LetterStep, DragCollisionDistance, SpawnDuration, SpawnDelay, DraggingSound, WrongSound,
         WordLetterNormalAlpha, WordLetterHighlightedSound)
};

class SpellingGame : public EducationalDraggingGameBase {
  FIELDS(EducationalDraggingGameBase, _tweaker, _cards, _slots, _objectImage, _board, _boardLeaves, _judgesWhileDealing)
  void Activate(const StartData& startData) override;

 protected:
  virtual std::vector<Word> ChooseWords(const StartData& startData) = 0;
  virtual void OnDealt() {}
  virtual void OnWordWhole() {}
  virtual Routine Praise(bool wasLast) = 0;
  virtual Routine GoOn(bool wasLast) { return EducationalDraggingGameBase::RoundFinishSequence(); }
  virtual void Missed(const Ref<DragTargetItemBase>& slot, bool needsHelp) {}
  void SayWord();

  SpellingTD _tweaker;
  Ref<SpriteRenderer> _objectImage, _board;

 private:
  Routine RoundStartSequence() override;
  Routine RoundFinishSequence() override;
  void OnDragStart(Ref<DraggableItemBase> card) override;
  void OnDragEnd(Ref<DraggableItemBase> card) override;
  void OnDrag(Ref<DraggableItemBase>) override { LightSlotsUnderCards(); }
  void LightSlotsUnderCards();
  void LayOut(const std::string& word);
  void ShowBoard(float scale);
  Routine Ask();

  std::vector<Ref<DraggableItemBase>> _cards;  // enough for the longest word
  std::vector<Ref<DragTargetItemBase>> _slots;
  std::vector<Word> _words;
  bool _boardLeaves = false;         // after the last word
  bool _judgesWhileDealing = false;  // else a card that is let go so early goes home
};

// Three pairs of words that rhyme.
class Game_MakeAWord : public SpellingGame {
  FIELDS(SpellingGame, _objectDataSortList, _boardColor, _strokeColor)
  struct ObjectDataSort {
    std::string FirstData, SecondData;
    RECORD(FirstData, SecondData)
  };

 private:
  std::vector<Word> ChooseWords(const StartData& startData) override;
  void OnWordWhole() override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> card) override;
  Routine Praise(bool wasLast) override;

  std::vector<ObjectDataSort> _objectDataSortList;
  Color _boardColor, _strokeColor;  // while the word is whole
};

// A word for each of six letters of the start data; every letter that lands is named. The hand helps until the first
// letter of a word has landed.
class Game_DragAndFillWords : public SpellingGame {
  FIELDS(SpellingGame, _textWrongColor, _winParticles)

 private:
  std::vector<Word> ChooseWords(const StartData& startData) override;
  void DragItemPlacedOnCorrectLocation(Ref<DraggableItemBase> card) override;
  void OnDealt() override { ArmHelper(); }
  void Missed(const Ref<DragTargetItemBase>& slot, bool needsHelp) override;
  Routine Praise(bool wasLast) override;
  Routine GoOn(bool wasLast) override;

  Color _textWrongColor;
  Ref<ParticleSystem> _winParticles;
};

}  // namespace lumo::Educational::Letters::Blending
