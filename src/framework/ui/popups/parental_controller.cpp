/*
 * Puts a three-digit question between a request and its action. Activate keeps the request's
 * callbacks in statics, and Show places the panel so that its arrow points at the asking button;
 * then Ask draws a code, or Rest first waits out a penalty. Taps go through Trigger_ButtonClick,
 * and Hide takes the callbacks out and calls one of them. The waits share the handle _c, so each
 * new one stops the one before.
 */
#include "framework/ui/popups/parental_controller.h"

#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(ButtonAnswer)
REGISTER_TYPE(ParentalController)

void ButtonAnswer::SetValue(int value) {
  answerValue = value;
  Text_Answer->text = std::to_string(value);
}

Routine ButtonAnswer::EnableButton() {
  co_await Seconds(1);
  Enable(true);
}

void ParentalController::Activate(Vec2 p, Callback<> parentalPassedEvent, const std::string& correctArrow,
                                  Callback<CancellationReason> parentalCanceledEvent) {
  PopupManager::GetPopup<ParentalController>([=](Ref<ParentalController> gate) {
    // A gate that is switched off answers at once and stores nothing.
    if (!gate->_IsParentalActive) return parentalPassedEvent();
    _ParentalPassedEvent = parentalPassedEvent;
    _ParentalCanceledEvent = parentalCanceledEvent;
    gate->Show(p, correctArrow);
  });
}

void ParentalController::SetParentalActiveForDebug(bool value) {
  PopupManager::GetPopup<ParentalController>([value](Ref<ParentalController> gate) {
    // Hidden before the switch, so that a request still open gets its answer.
    gate->Hide();
    gate->_IsParentalActive = value;
  });
}

void ParentalController::Init() {
  // Each handler holds its button and not an index, because DrawCode shuffles the array.
  for (auto& button : arrayAnswers) button->onClick.Set({this, [this, button] { Trigger_ButtonClick(*button); }});
}

void ParentalController::Show(Vec2 p, const std::string& correctArrow) {
  SetActive(true);
  PS->Hide();
  Get<Canvas>()->Fit();
  // Kept in the canvas's own space, so that OnUpdate can shift it when the width changes.
  // FitScreen reads this and _correctArrow, so both are set before it.
  _askedAt = transform->ToLocal(p);
  _correctArrow = correctArrow;
  FitScreen();
  ManagerSounds::PlayEffect("fx_page11");
  // A glow still running would go on tinting the images after they are set to white.
  _glow.Kill();
  Image_Back->color = Color::White;
  if (Image_Arrow) Image_Arrow->color = Color::White;
  Time::Now() < _restsUntil ? Rest() : Ask();
}

void ParentalController::Ask() {
  Text_Question->text =
      StringUtils::Fill(Texts::Get("TEXT_TYPE_TO_CONTINUE"), {"<color=#c1ff3d>" + DrawCode() + "<color=#FFFFFF>"});
  EnableButtons(true);
  CloseAfter(8, PopUpAction::TIME_OUT);
}

// Smaller on tablets, where a finger's width is less of the screen, and never wider than the screen.
void ParentalController::FitScreen() {
  constexpr float margin = 0.5f;
  _canvasSize = RectOf(*this)->Size();
  const float usual = Screen::Aspect() < 1.61f ? 0.56f : 1;
  // A panel 12 wide on a canvas 10 wide gets at most (10 - 0.5) / 12, about 0.79. The scale has to
  // be set before GetArrow, which measures the panel as it stands.
  TR_Content->SetLocalScale(std::min(usual, (_canvasSize.x - margin) / RectOf(*TR_Content)->Size().x));
  GetArrow(transform->World().Apply(_askedAt), _correctArrow);
}

// The window has another shape now. The button that asked has gone along with its side of the screen.
void ParentalController::OnUpdate() {
  const float wider = RectOf(*this)->Size().x - _canvasSize.x;
  if (wider == 0) return;
  // Buttons in the middle third stay; those further out keep their distance from the edge. When
  // the width grows from 12 to 15, a button at 5 moves to 6.5, still 1 from the edge. It needs the
  // old width, which FitScreen overwrites.
  if (std::abs(_askedAt.x) > _canvasSize.x / 6) _askedAt.x += std::copysign(1.0f, _askedAt.x) * wider / 2;
  FitScreen();
}

void ParentalController::Rest() {
  Text_Question->text = Texts::Get("TEXT_ONE_MOMENT");
  for (auto& button : arrayAnswers) {
    button->Text_Answer->text.clear();
    button->Image_Back->sprite = SP_Idle;
    button->Image_Back->color = {1, 1, 1, 0.3f};
  }
  EnableButtons(false);
  _c.Stop();
  _c = StartRoutine(AskAfterRest());
}

Routine ParentalController::AskAfterRest() {
  co_await Seconds(static_cast<float>(_restsUntil - Time::Now()));
  Ask();
}

// Whoever taps at random is let in by chance sooner or later. A grown-up may mistype twice without a wait.
void ParentalController::CountWrongTry() {
  constexpr double forgottenAfter = 5 * 60;
  constexpr int free = 2;
  constexpr int step = 10, longest = 30;  // seconds
  if (Time::Now() - _lastWrongTry > forgottenAfter) _wrongTries = 0;
  _lastWrongTry = Time::Now();
  // The third wrong try in a row costs 10 s, the fourth 20 s, the fifth and later ones 30 s. The
  // wait is looked at in Show, so it meets the next request.
  if (++_wrongTries > free) _restsUntil = Time::Now() + std::min(step * (_wrongTries - free), longest);
}

// Four different digits on the buttons; the first three, in their mixed order, are the code.
std::string ParentalController::DrawCode() {
  std::vector<int> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::string code;
  Utils::Shuffle(arrayAnswers);
  arrayValues.clear();
  _index = 0;
  for (auto& button : arrayAnswers) {
    // Drawn without putting back, so each digit of the code fits just one button.
    button->SetValue(Utils::GetRandomElementAndRemove(digits));
    button->Image_Back->sprite = SP_Idle;
    button->Image_Back->color = Color::White;
    // The fourth button is not in the code but still needs its digit and its fresh look, so the
    // loop goes on.
    if (arrayValues.size() == 3) continue;
    arrayValues.push_back(button->answerValue);
    code += std::to_string(button->answerValue);
  }
  return code;
}

// A fifth of the screen's width or height, 0 to 4.
static int FifthOf(float share) {
  // The share runs from -1 at one edge to 1 at the other: 0.3 gives 3, and -0.2 itself already
  // counts as the middle, 2.
  return share < -0.6f ? 0 : share < -0.2f ? 1 : share < 0.2f ? 2 : share < 0.6f ? 3 : 4;
}

// Arrows sit only around the rim, so the middle rows are pushed to column 0 or 4, and the very
// centre takes "4_2". At an aspect of 4:3 the half width is 10.24: a button at (6, 0) has column 3
// and row 2, which becomes "2_4".
static std::string ArrowFor(Vec2 p) {
  constexpr float halfHeight = 7.68f;
  int column = FifthOf(p.x / (halfHeight * Screen::Aspect())), row = FifthOf(p.y / halfHeight);
  if (column == 2 && row == 2) {
    row = 4;
  } else if (row > 0 && row < 4) {
    column = column < 2 ? 0 : 4;
  }
  return std::to_string(row) + "_" + std::to_string(column);
}

void ParentalController::GetArrow(Vec2 p, const std::string& correctArrow) {
  for (auto& arrow : Back->Children()) arrow->SetActive(false);
  Ref<Transform> arrow = Back->Find("Back_Arrow_" + (correctArrow.empty() ? ArrowFor(p) : correctArrow));
  if (!arrow) return;
  arrow->SetActive(true);
  Image_Arrow = arrow->Get<Image>();
  // KeepOnScreen may have slid the arrows last time; they go back before the tip is measured.
  Back->SetLocalPosition(Vec3());
  Vec2 toTip = arrow->Find("Point")->Position() - TR_Content->Position();
  // Puts the tip on the button: with the tip 3 left of the panel's middle and the button at x = 5,
  // the panel goes to x = 8.
  TR_Content->SetPosition(Vec3(p - toTip));
  KeepOnScreen();
}

// What would stand beside the screen comes in, and the arrow slides along the panel.
void ParentalController::KeepOnScreen() {
  Rect panel = Image_Back->WorldBounds(), screen = RectOf(*this)->WorldRect();
  // Positive moves right, negative left. A panel reaching from -12 to -2 on a screen that starts
  // at -10 gives 2: the panel moves 2 right and the arrows 2 back left, so the tip stays on the
  // button.
  float inwards = std::max(screen.x - panel.x, 0.0f) - std::max(panel.Max().x - screen.Max().x, 0.0f);
  TR_Content->SetPosition(TR_Content->Position() + Vec3{inwards, 0});
  Back->SetPosition(Back->Position() - Vec3{inwards, 0});
}

void ParentalController::EnableButtons(bool on) {
  for (auto& button : arrayAnswers) button->Enable(on);
}

void ParentalController::Trigger_ButtonClick(ButtonAnswer& button) {
  // Stops the countdown from Ask, so that it cannot close the gate between two digits.
  _c.Stop();
  // A right button stays enabled, but tapped again it is wrong, since no digit comes twice. After
  // the third right one all are disabled, which keeps _index within the code.
  if (button.answerValue != arrayValues.at(_index)) {
    ManagerSounds::PlayEffect("fx_parentalfail");
    button.Image_Back->sprite = SP_Wrong;
    EnableButtons(false);
    CountWrongTry();
    return CloseAfter(0.5f, PopUpAction::FAILED);
  }
  button.Image_Back->sprite = SP_Correct;
  if (++_index < arrayValues.size()) {
    ManagerSounds::PlayEffect("fx_page17");
    return;
  }
  ManagerSounds::PlayEffect("fx_successhigh5");
  _wrongTries = 0;
  EnableButtons(false);
  Glow();
  CloseAfter(0.65f, PopUpAction::PASSED);
}

void ParentalController::Glow() {
  PS->Play();
  _glow = Sequence();
  // Each colour takes 0.1 s to come, 0.1 s to go and 0.22 s of pause, so the second flash ends at
  // 0.62 s, just before the gate closes at 0.65 s.
  for (Color glow : {Color_Glow1, Color_Glow2}) {
    for (Color color : {glow, Color::White}) {
      _glow.Append(Tween::Color(Image_Back, color, 0.1f));
      if (Image_Arrow) _glow.Join(Tween::Color(Image_Arrow, color, 0.1f));
    }
    _glow.AppendInterval(0.22f);
  }
}

void ParentalController::CloseAfter(float time, PopUpAction action) {
  _c.Stop();
  _c = StartRoutine(DelayClose(time, action));
}

Routine ParentalController::DelayClose(float time, PopUpAction action) {
  _popUpAction = action;
  co_await Seconds(time);
  // A wrong digit has already sounded when it was tapped.
  if (action == PopUpAction::TIME_OUT) ManagerSounds::PlayEffect("fx_parentalfail");
  if (action != PopUpAction::PASSED) Input::IgnorePresses();  // whoever types on would open what lies below
  Hide();
}

void ParentalController::Trigger_TouchBack() {
  ManagerSounds::PlayEffect("fx_page14");
  Hide();
}

// The request is over before its answer goes out, so that the answer may be the next request.
void ParentalController::Hide() {
  // A gate already hidden has given its answer, so a second call must not give another.
  if (!object->IsActive()) return;
  _glow.Kill();
  EnableButtons(true);  // one that another finger still holds shrinks back only so
  SetActive(false);
  PopUpAction action = std::exchange(_popUpAction, PopUpAction::NONE);
  Callback<> passed = std::exchange<Callback<>>(_ParentalPassedEvent, {});
  Callback<CancellationReason> canceled = std::exchange<Callback<CancellationReason>>(_ParentalCanceledEvent, {});
  switch (action) {
    case PopUpAction::PASSED: return passed();
    case PopUpAction::FAILED: return canceled(CancellationReason::WRONG_COMBINATION);
    case PopUpAction::TIME_OUT: return canceled(CancellationReason::TIME_OUT);
    case PopUpAction::NONE: return canceled(CancellationReason::OUTSIDE_CLICK);
  }
}

}  // namespace lumo
