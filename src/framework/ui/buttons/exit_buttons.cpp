#include "framework/ui/buttons/exit_buttons.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(TapExitButton)
REGISTER_TYPE(SwipeExitButton)
REGISTER_TYPE(ExitSystem)
REGISTER_TYPE(ExitButton_AB)

void AbstractExitButton::Exit() {
  ManagerSounds::PlayEffect("fx_page16");
  ExitEvent().Raise();
}

void SwipeExitButton::OnFirstFrame() {
  Vec2 start = _swipeRectTransform->AnchoredPosition();
  _startPosition = start;
  _endPosition = Vec3{_swipeTargetPoint->AnchoredPosition().x, start.y};
  _middlePosition = _startPosition + (_endPosition - _startPosition) * 0.6f;
  _defaultColor = _swipeImage->color;
  _isInitialized = true;
}

void SwipeExitButton::ShowHeld(bool held) {
  _swipeImage->color = _bodyImage->color = held ? Color::White : _defaultColor;
}

void SwipeExitButton::ResetPosition() {
  if (!_isInitialized) return;
  _swipeRectTransform->SetAnchoredPosition(_startPosition);
  _finger.LetGo();
  ShowHeld(false);
  _dragToExitText->SetActive(false);
}

void SwipeExitButton::OnPointerDown(PointerEvent&) {
  ShowHeld(true);
  _dragToExitText->SetActive(true);
}

void SwipeExitButton::OnPointerUp(PointerEvent&) {
  ShowHeld(false);
  _dragToExitText->SetActive(true);  // tells a child that tapped what to do; the end of a drag hides it
}

void SwipeExitButton::OnBeginDrag(PointerEvent& event) {
  if (_finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  _dragLastPosition = event.position;
}

void SwipeExitButton::OnDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  Ref<Camera> camera = Camera::Main();
  float unitsPerPixel = camera ? camera->halfHeight * 2 / static_cast<float>(Screen::Height()) : 0.01f;
  float moved = (event.position.x - _dragLastPosition.x) * unitsPerPixel / transform->WorldScale().x;
  Vec3 candidate{_swipeRectTransform->AnchoredPosition().x + moved, _startPosition.y};
  _dragLastPosition = event.position;
  if (IsBetweenPoints(candidate, _startPosition, _endPosition)) _swipeRectTransform->SetAnchoredPosition(candidate);
}

void SwipeExitButton::OnEndDrag(PointerEvent& event) {
  if (!_finger.IsBy(event.fingerId)) return;
  bool isFar = IsBetweenPoints(_swipeRectTransform->AnchoredPosition(), _middlePosition, _endPosition);
  ResetPosition();
  if (isFar) Exit();
}

bool SwipeExitButton::IsBetweenPoints(Vec3 point, Vec3 start, Vec3 end) {
  auto turnsBack = [](Vec2 a, Vec2 b) { return Dot(a.Normalized(), b.Normalized()) < 0; };
  return turnsBack(end - start, point - end) && turnsBack(start - end, point - start);
}

static constexpr float kExitTrack = 2.48f;

void ExitSystem::Show() {
  SetActive(true);
  IsInteractive = true;
}

void ExitSystem::Hide() {
  SetActive(false);
  IsInteractive = false;
}

bool ExitSystem::GetIsDrag() const { return !_exitButton_AB || _exitButton_AB->GetIsDrag(); }

void ExitSystem::OnFirstFrame() { Rest(); }

void ExitSystem::Rest() {
  _state = 0;
  Text_Instruction->SetAlpha(0);
  SR_Back->color = Color::White.WithAlpha(_defaultAlpha);
  TR_X->SetLocalPosition(Vec3());
}

void ExitSystem::FadeTo(float back, float instruction) {
  Tween::KillTarget(SR_Back);
  Tween::KillTarget(Text_Instruction);
  Tween::Fade(SR_Back, back, 0.05f);
  Tween::Fade(Text_Instruction, instruction, 0.05f);
}

void ExitSystem::DoExit() {
  Tween::KillTarget(TR_X);
  Tween::KillTarget(Text_Instruction);
  Rest();
  Exit();
}

float ExitSystem::KnobPlace(Vec3 world) const {
  return std::clamp(transform->ToLocal(world - _diffPos).x, 0.0f, kExitTrack);
}

void ExitSystem::Grab(const Touch& touch, Vec3 world) {
  _touch.Take(touch.fingerId);
  _state = 1;
  FadeTo(1, 1);
  Tween::KillTarget(TR_X);
  _diffPos = world - TR_X->Position();
}

void ExitSystem::Follow(const Touch& finger, Vec3 world) {
  if (!IsOver(finger)) return TR_X->SetLocalPosition(Vec3{KnobPlace(world), TR_X->LocalPosition().y});
  _state = 0;
  if (finger.phase == TouchPhase::Ended && KnobPlace(world) >= kExitTrack) return DoExit();
  FadeTo(_defaultAlpha, 0);
  Tween::MoveLocalX(TR_X, 0, 0.05f);
}

void ExitSystem::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!IsInteractive || !camera) return;
  if (_state == 1) {
    const Touch& finger = _touch.Follow();
    return Follow(finger, camera->ScreenToWorld(finger.position));
  }
  for (const Touch& touch : Input::Touches()) {
    Vec3 world = camera->ScreenToWorld(touch.position);
    if (touch.phase == TouchPhase::Began && buttonCollider2D->Contains(world)) return Grab(touch, world);
  }
}

void ExitButton_AB::ChangeButtons(bool state) {
  GO_buttonSlide->SetActive(state);
  GO_buttonTap->SetActive(!state);
}

void ExitButton_AB::ToggleExitButton() {
  _isDrag = T_toggle->isOn;
  RichText_text->text = _isDrag ? "Drag button" : "Tap button";
  ChangeButtons(_isDrag);
}

void ExitButton_AB::OnFirstFrame() {
  if (Ref<ButtonScale> button = GO_buttonTap->Get<ButtonScale>()) button->Init();
}

}  // namespace lumo
