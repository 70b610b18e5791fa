#pragma once

#include "educational/letters/abc/alphabet_game.h"
#include "toolkit/education/item_interactable.h"
#include "toolkit/layout/item_sprite_sizer.h"

namespace lumo::Educational::Letters {

// Template "DragText": a letter to drag.
class ItemDragText : public Component {
  FIELDS(Component, _helperGlow, _correctParticles, Interactable, SortingBehaviour, _letterText)
  Event<Ref<ItemDragText>> OnDragStartEvent, OnDragEvent, OnDragEndEvent;
  std::string TextID;

  void SetLetter(const std::string& letter);
  void SetStrokeActive(bool active) { _letterText->outlineWidth = active ? 0.04f : 0; }
  void ScaleUp(float toSize) { Tween::Scale(_letterText, toSize / _letterText->fontSize, 0.15f); }
  void ScaleDown() { Tween::Scale(_letterText, 1, 0.15f); }
  void PlayCorrectParticles() { _correctParticles->Play(); }
  void GoHome(const Ref<AudioClip>& sound);
  void OnWake() override;

  Ref<HelperGlow> _helperGlow;
  Ref<ItemParticleSystem> _correctParticles;
  Ref<ItemInteractable> Interactable;
  Ref<ItemInteractableSortingBehaviour> SortingBehaviour;
  Ref<Label> _letterText;
};

struct IdentifyLettersTD {
  Ref<AudioClip> WordLetterHighlightedSound;
  float WordLetterNormalAlpha, WordLetterHighlightedAlpha;

  Ref<AudioClip> GSTextAnimationSound, GSDraggableAnimationSound;
  float GSStartDelay, GSTextAnimationDuration, GSDelayAfterTextAnimation, GSDraggableAnimationDuration;

  Ref<AudioClip> FGWinParticlesSound, FGTextAnimationSound;
  float FGStartDelay, FGDelayAfterWinParticles, FGDraggableAnimationDuration, FGDelayAfterDraggableAnimation;
  float FGTextAnimationDuration, FGSpriteAnimationDuration, FGDelayAfterAnimationsFinish;

  Ref<AudioClip> DraggingSound, DEDraggableReturningSound, DEDraggableCorrectSound;
  float DragCollisionDistance, DEDraggableCorrectJumpHeight, DEDraggableCorrectMoveDuration;
  RECORD(WordLetterHighlightedSound, WordLetterNormalAlpha, WordLetterHighlightedAlpha, GSTextAnimationSound,
         GSDraggableAnimationSound, GSStartDelay, GSTextAnimationDuration, GSDelayAfterTextAnimation,
         GSDraggableAnimationDuration, FGWinParticlesSound, FGTextAnimationSound, FGStartDelay,
         FGDelayAfterWinParticles, FGDraggableAnimationDuration, FGDelayAfterDraggableAnimation,
         FGTextAnimationDuration, FGSpriteAnimationDuration, FGDelayAfterAnimationsFinish, DraggingSound,
         DEDraggableReturningSound, DEDraggableCorrectSound, DragCollisionDistance, DEDraggableCorrectJumpHeight,
         DEDraggableCorrectMoveDuration)
};

enum class IdentifyLettersMiniGameType { G1, G4 };  // a picture with its word; a picture for each case

// One board for one letter: its capital and its small form go onto their places.
class Game_IdentifyLettersG1 : public Component {
  FIELDS(Component, _gameType, _winParticles, _letterWordText, _letterMainText, _letterSecondaryText, _itemDragTextMain,
         _itemDragTextSecondary, _itemSpriteSizerMain, _itemSpriteSizerSecondary, _textWrongColor, _textNormalColor)
  Event<> onStart, onOpen, onTouch, onPlaced, onWrongAction, onCorrectAction, onPictureLeaves, onComplete;

  void Activate(const Letter& letter, const IdentifyLettersTD& tweaker);
  std::optional<Move> NextMove() const;
  const Ref<ItemSpriteSizer>& NewPicture() const;  // the one that no earlier board has shown

  IdentifyLettersMiniGameType _gameType = IdentifyLettersMiniGameType::G1;
  Ref<ItemParticleSystem> _winParticles;
  Ref<Label> _letterWordText, _letterMainText, _letterSecondaryText;
  Ref<ItemDragText> _itemDragTextMain, _itemDragTextSecondary;
  Ref<ItemSpriteSizer> _itemSpriteSizerMain, _itemSpriteSizerSecondary;
  Color _textWrongColor, _textNormalColor;
  bool _initialized = false;  // the board is open
  int mistakes = 0;           // with all letters

 private:
  Routine StartGameSequence();
  Routine FinishGameSequence();
  Routine SayWords();
  // What appears, and later disappears, in one step.
  struct Part {
    std::vector<Ref<Label>> texts;
    Ref<ItemSpriteSizer> picture;
  };
  std::array<Part, 2> Parts() const;
  void OnDragStart(Ref<ItemDragText> item);
  void OnDrag(Ref<ItemDragText>) { LightPlaces(); }
  void OnDragEnd(Ref<ItemDragText> item);
  void Place(const Ref<ItemDragText>& item);
  void LightPlaces();
  Ref<Label> FreePlaceBelow(const Ref<ItemDragText>& item) const;
  bool IsAtFreePlace(const Ref<ItemDragText>& item, const Ref<Label>& place) const;
  Ref<Label> PlaceOf(const Ref<ItemDragText>& item) const;
  std::array<Ref<ItemDragText>, 2> Items() const { return {_itemDragTextMain, _itemDragTextSecondary}; }

  IdentifyLettersTD _tweaker{};  // of the game
  const Letter* _currentLetter = nullptr;
  std::vector<Ref<Label>> _filledLettersList;
};

// Plays every board for each of its letters.
class Game_IdentifyLetters : public AlphabetGame {
  FIELDS(AlphabetGame, _tweaker, _miniGamesList, _boardObj, _keepsakes)
  IdentifyLettersTD _tweaker{};
  std::vector<Ref<Game_IdentifyLettersG1>> _miniGamesList;
  Ref<SceneObject> _boardObj;
  Ref<Keepsakes> _keepsakes;  // two for each letter

  void Activate(const StartData& startData) override;
  std::optional<Move> NextMove() const override { return _miniGamesList[_currentGameIndex]->NextMove(); }

 private:
  void StartGame();
  void LetPictureOut();
  Routine PlayIntroductionAudio();
  Routine LoadNextGame();

  RoutineHandle _introducing;
  size_t _currentGameIndex = 0, _currentNumberIndex = 0;
};

}  // namespace lumo::Educational::Letters
