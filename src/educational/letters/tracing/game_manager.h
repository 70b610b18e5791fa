#pragma once

#include "educational/letters/tracing/tracer.h"
#include "engine/ui/input_field.h"

// Tracing without the guide: the scene "Tracing" leads to the scene "Game", a carousel of a whole catalogue.
namespace lumo::Educational::Letters::Tracing {

// While there is one, its text is traced in place of a catalogue.
class UserTraceInput : public Component {
  FIELDS(Component, text)
  std::string text;
};

class GameManager : public Component {
  FIELDS(Component, tracer, timer, shapeParent, sentence, browseButtons, shapeOrder, descriptionText, shapePicture,
         ConfettiParticle, _arrayCorrectShapeSounds)
  METHODS(Component, NextClickEvent, PreviousClickEvent, Spell, ResetShape)
  Ref<Tracer> tracer;
  Ref<Timer> timer;
  Ref<Transform> shapeParent;
  Ref<CompoundShape> sentence;
  Ref<SceneObject> browseButtons;
  Ref<Label> shapeOrder, descriptionText;
  Ref<SpriteRenderer> shapePicture;
  Ref<ItemParticleSystem> ConfettiParticle;
  std::vector<std::string> _arrayCorrectShapeSounds{"fx_tx_wow", "fx_tx_nice", "fx_tx_good_job", "fx_tx_great",
                                                    "fx_tx_smart"};

  void NextClickEvent() { Browse(1, true); }
  void PreviousClickEvent() { Browse(-1, true); }
  void Spell();
  void ResetShape();
  void SetPaused(bool paused);
  void OnFirstFrame() override;

 private:
  void Browse(int step, bool hasSound);
  void CreateCarousel(bool moveRight);
  void StartTrace();
  Routine OnShapeComplete();
  Ref<ShapesManager> _catalogue;  // none for a typed text
  Ref<Shape> currentShape;
  bool _isScrolling = false;
};

// The help button: it writes a stroke for the child, three times; then it offers three more.
class Booster : public Component {
  FIELDS(Component, game, number, renewHelpBoosterDialog)
  METHODS(Component, HelpUserBoosterClick, RenewHelpBooster)
  Ref<GameManager> game;
  Ref<Label> number;
  Ref<SceneObject> renewHelpBoosterDialog;

  void HelpUserBoosterClick();
  void RenewHelpBooster();

 private:
  void SetValue(int helps);
  int value = 0;
};

// The way from the menu to the scene "Game" and back.
class UIEvents : public Component {
  FIELDS(Component, menu, backButton, inputField, lineModeMark)
  METHODS(Component, LoadLetters, LoadNumbers, LoadShapes, LoadTypedText, ToggleTracingMode, LoadMainScene)
  Ref<SceneObject> menu, backButton, lineModeMark;
  Ref<InputField> inputField;
  bool isGameLoaded = false;

  void Trigger_ButtonClick_LoadGame(const std::string& shapesManagerReference);
  void LoadLetters() { Trigger_ButtonClick_LoadGame("ComboShapesManager"); }
  void LoadNumbers() { Trigger_ButtonClick_LoadGame("NShapesManager"); }
  void LoadShapes() { Trigger_ButtonClick_LoadGame("GShapeManager"); }
  void LoadTypedText();
  void ToggleTracingMode();
  void LoadMainScene();
  void OnFirstFrame() override { ShowTracingMode(); }
  void OnDestroy() override;

 private:
  void LoadGameScene();
  void ShowMenu();
  void ShowTracingMode();
};

}  // namespace lumo::Educational::Letters::Tracing
