#pragma once

#include "educational/letters/tracing/dialog.h"
#include "engine/ui/input_field.h"

namespace lumo::Educational::Letters::Tracing {

// The menu of the scene "Tracing". It loads one screen at a time onto its easel.
class UIEvents : public Component {
  FIELDS(Component, menu, backButton)
  METHODS(Component, Trigger_ButtonClick_LoadGame, LoadAlbumSceneOf, LoadSettingsScene, LoadUserInputScene, GoBack,
          LeaveApp)
  Ref<SceneObject> menu, backButton;
  bool isGameLoaded = false;

  void Trigger_ButtonClick_LoadGame(const std::string& shapesManagerReference);
  void LoadAlbumSceneOf(const std::string& shapesManagerReference);
  void LoadAlbumScene();     // of the current catalogue; a typed text has its field instead
  void LoadSettingsScene();  // for grown-ups
  void LoadUserInputScene() { LoadScreen("UserInput"); }
  void AlbumShapeEvent(int ID);
  void LoadTypedText(const std::string& text);
  void LoadMainScene();
  void GoBack();  // to the screen that the child came from
  void LeaveApp();
  void OnFirstFrame() override;
  void OnDestroy() override;

 private:
  bool SelectCatalogue(const std::string& shapesManagerReference);
  void DestroyUserTraceInput();
  void LoadGameScene();
  void LoadScreen(const std::string& scene);
  void UnloadScreen();
  void ShowMenu();
  std::string _screen;  // loaded or on its way
  SceneOperation _load;
  bool _cameFromMenu = true;
};

// The scene "UserInput".
class UserInputScreen : public Component {
  FIELDS(Component, inputField)
  METHODS(Component, StartClickEvent)
  Ref<InputField> inputField;
  void StartClickEvent();
  void OnFirstFrame() override;
};

// The scene "Settings".
class SettingsScreen : public Component {
  FIELDS(Component, lineModeMark, musicMark, effectsMark, resetDialog)
  METHODS(Component, ToggleTracingMode, ToggleMusic, ToggleEffects, ResetGame)
  Ref<SceneObject> lineModeMark, musicMark, effectsMark;
  Ref<Dialog> resetDialog;

  void ToggleTracingMode();
  void ToggleMusic();
  void ToggleEffects();
  void ResetGame();
  void OnFirstFrame() override { ShowChoices(); }

 private:
  void OnChosen();
  void ShowChoices();
};

}  // namespace lumo::Educational::Letters::Tracing
