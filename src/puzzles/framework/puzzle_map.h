#pragma once

#include "framework/core/module_data.h"
#include "framework/ui/buttons/button_physics.h"
#include "framework/ui/buttons/exit_buttons.h"
#include "framework/ui/item_particle_system.h"
#include "puzzles/framework/puzzle_level.h"

namespace lumo::Puzzles {

// Where one item waits on the island. The item is no child of it: it stays when the stand goes.
class ItemStand : public Component {
  FIELDS(Component, Button_Main, itemScale)
  METHODS(Component, Trigger_ButtonClick_Select)
  Ref<ItemObject> itemObject;
  Ref<ButtonPhysics> Button_Main;
  Callback<Ref<ItemStand>> CallBack_Start;

  void Init(const Ref<ItemObject>& original);
  void BackToNormal();
  void Trigger_ButtonClick_Select() { CallBack_Start(this); }
  void Select();              // the item swells once
  float GetAnimTime() const;  // of the item's action

 private:
  int _defaultSoringOrderObject = 0;
  float itemScale = 0.4f;
};

// An island of items. The tapped one shows itself off and then begins a loop of puzzles in the puzzle scene.
class PuzzleMap : public Component {
  FIELDS(Component, PLB_puzzleLevel, backGroundColor, arrayStands, PS_ConfettiParticle, globalMapSound, arrayMapSounds,
         mapNameSound, standClickSound, arrayParalexSounds, arrayBackDecorations, TR_Island, _ambientVolume)
  static inline PerRun<Callback<std::string>> StartPuzzleGameEvent;  // with the item's name
  static inline PerRun<Callback<std::string>> EndPuzzleGameEvent;
  Ref<PuzzleLevelBase> PLB_puzzleLevel;
  std::vector<Ref<ItemStand>> arrayStands;

  void Init(const Ref<ModuleGameData>& game, const Ref<ModuleData>& module, const Ref<AbstractExitButton>& exitButton);
  void Trigger_ButtonClick_Select(const Ref<ItemStand>& stand);
  bool AreItemsOut() const { return arrayStands.at(0)->object->IsActiveInHierarchy(); }
  void HideMap(bool anim, float time);
  void ShowMap(bool anim, float time);
  void ShowAgain();
  void StopAllSounds();
  void OnGameExit();
  static std::string ProcessGameID(std::string gameID);

 private:
  Routine JoinPuzzleScene();
  void LetLeave();
  Routine StartThreeAnimation();
  Routine StartGameDelay(Ref<ItemStand> stand);
  Routine MakeStandAnimationAnim(Ref<ItemStand> chosen);
  void StartScenePuzzle(const Ref<ItemObject>& item);
  Tween SlideIsland(float fromX, float toX, float seconds);
  void FadeDecorations(float from, float to, float seconds);
  void SetStandsActive(bool active);
  void PlayMapAudio();
  void StopMapAudio();
  void StopSoundFully();
  void PlayParallaxSound();

  Color backGroundColor;
  Ref<ItemParticleSystem> PS_ConfettiParticle;
  std::string globalMapSound, mapNameSound, standClickSound;
  std::vector<std::string> arrayMapSounds;      // what else is heard here; the first ends as a puzzle begins
  std::vector<std::string> arrayParalexSounds;  // one of them is heard during the puzzles
  std::vector<Ref<SpriteRenderer>> arrayBackDecorations;
  Ref<Transform> TR_Island;
  float _ambientVolume = 1;

  Ref<AbstractExitButton> _exitButton;
  Ref<ModuleGameData> _moduleGame;
  Ref<ModuleData> _moduleData;
  std::string _paralaxSound;
  bool _isPuzzleSceneReady = false;
};

}  // namespace lumo::Puzzles
