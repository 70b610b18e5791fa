#pragma once

#include "educational/letters/cards/carousel_scroll.h"
#include "educational/letters/cards/gameplays.h"
#include "educational/letters/cards/scene_finish.h"
#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/buttons/exit_buttons.h"

namespace lumo::Educational::Letters {

// Plays the gameplays of one card, one after the other, and then opens the finish screen.
class SceneGame : public Component {
  FIELDS(Component, SC_SceneFinish, _help, _templates, _exitButton)
  void Activate(const DataCard& card);
  void Hide();

 private:
  void LoadSublevel(float delayTime);
  void Trigger_ButtonClick_Next();
  void DestroyGame();

  Ref<SceneFinish> SC_SceneFinish;
  Ref<HelpSystem> _help;
  Ref<AbstractExitButton> _exitButton;  // may be missing
  std::vector<Ref<Gameplay_Base>> _templates;
  Ref<Gameplay_Base> currentGamePlay;
  DataCard _dataCard;
  size_t _sublevelsPointer = 0;
};

// The card lobby: the carousel, an open card, its balloons, and the carousel again with that card marked.
class ABCGame : public Component {
  FIELDS(Component, SC_CarouselScroll, SC_SceneFinish, SC_SceneGame, Text_Header, _resetButton)
  METHODS(Component, Trigger_ButtonCLick_ExitInner, Trigger_ButtonClick_ExitGame)
  Callback<> CallBack_OnGameEnd;
  void StartGame(const DataCategory& category, const Ref<AbstractExitButton>& exitButton);
  void Trigger_ButtonCLick_ExitInner();  // from a card to the carousel
  void Trigger_ButtonClick_ExitGame();
  void OnWake() override;

 private:
  void Response_OnItemGameCartClick(Ref<ItemGameCard> card);
  void OnFinishDone(bool isManual);
  void ResetPlayerPreps();

  Ref<CarouselScroll> SC_CarouselScroll;
  Ref<SceneFinish> SC_SceneFinish;
  Ref<SceneGame> SC_SceneGame;
  Ref<Label> Text_Header;
  Ref<ButtonScale> _resetButton;
  Ref<AbstractExitButton> _exitButton;
  Ref<ItemGameCard> _openCard;
};

// Opens the card lobby without the module's controller, and so without an exit button. No scene uses it yet.
class ABC_GameStarter : public Component {
  FIELDS(Component, abcGame, _dataContent, categoryType)
  METHODS(Component, StartGame)
  Ref<ABCGame> abcGame;
  Ref<DataContent> _dataContent;
  CategoryType categoryType = CategoryType::LETTERS;
  void StartGame();
};

}  // namespace lumo::Educational::Letters
