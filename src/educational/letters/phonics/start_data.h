#pragma once

#include "educational/framework/drag_items.h"
#include "educational/framework/items/animal.h"
#include "educational/framework/tap_items.h"
#include "educational/letters/letter_rounds.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters::Phonics {

struct SpritesData {
  Ref<Sprite> MainSprite, AdditionalSprite;  // an item's picture, which is tinted, and its background
  RECORD(MainSprite, AdditionalSprite)
};

// A board with a place for each letter of a round, and one below it for the thing that begins with it.
class LettersPanel : public Component {
  FIELDS(Component, _dragTargetItemsList, _things)
  std::vector<Ref<DragTargetItemBase>> _dragTargetItemsList;
  std::vector<Ref<ItemSpriteSizer>> _things;
};

// A row with a pale spot for each letter of a round.
class LettersContainer : public Component {
  FIELDS(Component, _lettersTextsList)
  std::vector<Ref<Label>> _lettersTextsList;
};

struct LettersPuzzleGameData {
  LetterList LettersList;
  Ref<Phonics::LettersPanel> LettersPanel;
  RECORD(LettersList, LettersPanel)
};

struct TrampolineGameData {
  LetterList LettersList;
  Ref<Phonics::LettersContainer> LettersContainer;
  RECORD(LettersList, LettersContainer)
};

class PhonicsGameStartData : public EducationalGamesStartData {
  FIELDS(EducationalGamesStartData, CorrectLettersList, AllLettersList, TimerTimeStep, BubbleMoveSpeed,
         FlyingMachineSpritesList, PlantsBackground, SpritesData, ItemAnimal, TapPourItem, TrampolineGameDatasList,
         MagicLettersGameDatas, RoundsPerPlay, LetterWalks)
  LetterList CorrectLettersList, AllLettersList;  // those to ask, and those to offer beside them
  int TimerTimeStep = 6;                          // seconds that a letter is asked for at least
  float BubbleMoveSpeed = 10;                     // seconds that a bubble rises
  std::vector<Ref<Sprite>> FlyingMachineSpritesList;
  Ref<Sprite> PlantsBackground;
  Phonics::SpritesData SpritesData;
  Ref<Item_Animal> ItemAnimal;
  Ref<Educational::TapPourItem> TapPourItem;
  std::vector<TrampolineGameData> TrampolineGameDatasList;
  std::vector<LettersPuzzleGameData> MagicLettersGameDatas;  // the letter puzzle's rounds
  int RoundsPerPlay = 0;                                     // where each play takes some of either list only
  std::vector<LetterList> LetterWalks;                       // a play of the bubbles takes one
};

// Which letter each round asks: those of a list in a shuffled order, then any of them.
class AskedLetters {
 public:
  void Take(LetterList letters);
  std::string OfRound(int round) const;

 private:
  LetterList _letters;
};

// The letter that is asked for now. It is only heard: the guide's bubble shows a loudspeaker, which repeats it.
class SoundQuestion {
 public:
  std::string letter;           // empty between rounds
  bool hasIntroduction = true;  // else only the letter is heard

  void Ask(EducationalGames_GameBase& game, const std::string& asked);  // the first one after the introduction
  void Repeat(EducationalGames_GameBase& game, bool withIntroduction = true);
  void Answer(EducationalGames_GameBase& game);                // it was found: it is told with its word
  bool IsBeingAsked() const { return _speaking.IsRunning(); }  // a mistake cuts the introduction short, not the letter

 private:
  Routine Speak(Ref<AudioClip> introduction);
  RoutineHandle _speaking;
  bool _isFirst = true;
};

}  // namespace lumo::Educational::Letters::Phonics
