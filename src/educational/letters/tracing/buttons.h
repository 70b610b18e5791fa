#pragma once

#include "educational/letters/tracing/dialog.h"
#include "educational/letters/tracing/tracer.h"

namespace lumo::Educational::Letters::Tracing {

// What the buttons ask of the game that they stand in.
class ITracingExtension {
 public:
  virtual ~ITracingExtension() = default;
  virtual void Trigger_ButtonClick_NextShape(bool hasSound) = 0;
  virtual void Trigger_ButtonClickPreviousShape(bool hasSound) {}
  virtual void Spell() = 0;
  virtual void ResetShape() = 0;
};

// The helps that are left.
class Booster : public Component {
  FIELDS(Component, number)
  METHODS(Component, ResetValue)
  Ref<Label> number;  // may be missing

  int GetValue() const { return value; }
  void DecreaseValue() { SetValue(std::max(value - 1, 0)); }
  void ResetValue() { SetValue(3); }
  void OnWake() override { SetValue(value); }

 private:
  void SetValue(int helps);
  int value = 0;
};

// A colour to trace in; the chosen one pulses.
class Pencil : public Component {
  FIELDS(Component, color, picture)
  Color color;
  Ref<SpriteRenderer> picture;

  void EnableSelection() { picture->Get<TransformScale>()->Run(); }
  void DisableSelection() { picture->Get<TransformScale>()->Stop(); }
  void OnFirstFrame() override { picture->color = color; }
};

// Template "TracingButtons". Pencils lie there while a shape is traced; then the arrows take their place.
class TracingButtons : public Component {
  FIELDS(Component, booster, renewHelpBoosterDialog, pencils, browseButtons, speakButton)
  METHODS(Component, NextClickEvent, PreviousClickEvent, SpeechClickEvent, ResetShapeClickEvent, HelpUserBoosterClick,
          RenewHelpBooster)
  Ref<Booster> booster;
  Ref<Dialog> renewHelpBoosterDialog;
  Ref<SceneObject> pencils, browseButtons, speakButton;
  bool browses = true;

  void Serve(ITracingExtension& game, const Ref<Tracer>& tracer);  // the game outlives its buttons
  void NextClickEvent();
  void PreviousClickEvent();
  void SpeechClickEvent();
  void ResetShapeClickEvent();
  void HelpUserBoosterClick();
  void RenewHelpBooster();
  void OnUpdate() override;

 private:
  void PencilClickEvent(const Ref<Pencil>& pencil);
  void ShowRenewHelpBoosterDialog();
  bool IsRunning() const { return _tracer && _tracer->isRunning; }
  ITracingExtension* IResumable = nullptr;
  Ref<Tracer> _tracer;
};

}  // namespace lumo::Educational::Letters::Tracing
