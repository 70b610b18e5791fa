#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/item_particle_system.h"
#include "framework/ui/popups/popup_manager.h"

namespace lumo {

enum class CancellationReason { OUTSIDE_CLICK = 0, WRONG_COMBINATION = 1, TIME_OUT = 2 };

// One of the gate's numbers.
class ButtonAnswer : public ButtonScale {
  FIELDS(ButtonScale, Image_Back, Text_Answer)
  int answerValue = 0;
  Ref<Image> Image_Back;
  Ref<Label> Text_Answer;
  void SetValue(int value);
  Routine EnableButton();                                                   // in a second
  void OnPointerUp(PointerEvent& event) override { OnPointerExit(event); }  // shrinks back without lingering
};

// Asks for a grown-up before anything that leaves the app or changes its settings: three digits, tapped in order. After
// some wrong tries it rests for a moment.
class ParentalController : public PopUpBase {
  FIELDS(PopUpBase, PS, Color_Glow1, Color_Glow2, SP_Idle, SP_Correct, SP_Wrong, Back, arrayAnswers, Text_Question)
  METHODS(PopUpBase, Trigger_TouchBack)
  // `p` is the place of the button that asks; the gate points at it. `correctArrow`, such as "4_2" (row, column from
  // the lower left), chooses the arrow by hand.
  static void Activate(Vec2 p, Callback<> parentalPassedEvent, const std::string& correctArrow = "",
                       Callback<CancellationReason> parentalCanceledEvent = {});
  static void SetParentalActiveForDebug(bool value);  // switched off, it lets everybody pass

  void Init() override;
  void OnUpdate() override;
  void Trigger_TouchBack();
  void Trigger_ButtonClick(ButtonAnswer& button);
  void Hide();

 private:
  enum class PopUpAction { NONE = 0, PASSED = 1, FAILED = 2, TIME_OUT = 3 };
  using PopUpBase::Hide;
  using PopUpBase::Show;
  void Show(Vec2 p, const std::string& correctArrow);
  void FitScreen();
  void Ask();
  void Rest();
  Routine AskAfterRest();
  void CountWrongTry();
  std::string DrawCode();
  void GetArrow(Vec2 p, const std::string& correctArrow);
  void KeepOnScreen();
  void EnableButtons(bool on);
  void CloseAfter(float time, PopUpAction action);
  Routine DelayClose(float time, PopUpAction action);
  void Glow();

  static inline PerRun<Callback<>> _ParentalPassedEvent;
  static inline PerRun<Callback<CancellationReason>> _ParentalCanceledEvent;

  Ref<ItemParticleSystem> PS;
  Color Color_Glow1, Color_Glow2;
  Ref<Sprite> SP_Idle, SP_Correct, SP_Wrong;
  Ref<Transform> Back;     // holds an arrow for each place around the panel, with a "Point" at its tip
  Ref<Image> Image_Arrow;  // none until one fitted
  std::vector<Ref<ButtonAnswer>> arrayAnswers;
  std::vector<int> arrayValues;  // the code
  Ref<Label> Text_Question;
  size_t _index = 0;    // digits that were right so far
  int _wrongTries = 0;  // in a row
  double _lastWrongTry = 0, _restsUntil = 0;
  RoutineHandle _c;
  Sequence _glow;
  PopUpAction _popUpAction = PopUpAction::NONE;
  Vec2 _askedAt;     // where the button stands on the canvas
  Vec2 _canvasSize;  // that it is fitted to
  std::string _correctArrow;
  bool _IsParentalActive = true;
};

}  // namespace lumo
