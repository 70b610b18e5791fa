#include "toolkit/interaction/shared_touch_manager.h"

namespace lumo {

REGISTER_TYPE(InteractableBase)
REGISTER_TYPE(DraggableBase)
REGISTER_TYPE(ManagerInteractions)

void InteractableBase::OnFirstFrame() {
  if (selfInit) Init();
}

void InteractableBase::Init() {
  col = Get<Collider>();
  ManagerInteractions::Register(this);
}

void InteractableBase::OnInteractBegin(Vec2 point) {
  if (!_interactCondition) return;
  isInteracted = true;
  touchPosition = point;
  touchOffset = point - Vec2(Position());
}

void InteractableBase::OnInteractMove(Vec2 point) {
  touchDelta = point - touchPosition;
  touchPosition = point;
  deltaSum += touchDelta;
}

void InteractableBase::OnInteractStatic(Vec2) { touchDelta = {}; }

void InteractableBase::OnInteractEnd() {
  isInteracted = false;
  deltaSum = {};
}

void InteractableBase::Clear() {
  Tween::KillTarget(transform);
  StopRoutines();
}

void DraggableBase::OnInteractMove(Vec2 point) {
  InteractableBase::OnInteractMove(point);
  DragCondition() ? OnDragConditionMet() : OnDragConditionNotMet();
}

void DraggableBase::Drag() { SetPosition(Vec3(touchPosition - touchOffset, 0)); }

void ManagerInteractions::OnWake() {
  if (!instance) instance = this;
}

void ManagerInteractions::Register(const Ref<InteractableBase>& interactable) {
  if (!instance) {
    Ref<SceneObject> made = SceneObject::Create("ManagerInteractions", interactable->transform);
    made->transform->SetParent(nullptr, false);  // of the same scene, and hidden with nobody
    made->Add<ManagerInteractions>();
  }
  instance->_isActive = true;
  instance->_arrayInteractableBase.push_back(interactable);
}

void ManagerInteractions::SetState(bool active) {
  if (!instance) return;
  if (!active) instance->OnInactive.Raise();
  instance->SetEnabled(active);
}

void ManagerInteractions::OnUpdate() {
  if (!_isActive) return;
  UpdateTouches();
  for (size_t i = _arrayInteractableBase.size(); i-- > 0;) {
    if (i >= _arrayInteractableBase.size()) continue;  // one of them looked for others and the dead were dropped
    if (Ref<InteractableBase> each = _arrayInteractableBase[i]) each->Run();
  }
}

Ref<InteractableBase> ManagerInteractions::FindObjectForTouch(Vec2 position) {
  std::erase_if(_arrayInteractableBase, [](auto& each) { return !each || !each->col; });
  Ref<InteractableBase> top;
  for (auto& each : _arrayInteractableBase)
    if ((!top || each->interactableLayer >= top->interactableLayer) && each->col->Contains(position)) top = each;
  return top;
}

void ManagerInteractions::UpdateTouches() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  for (const Touch& touch : Input::Touches())
    if (touch.fingerId < MAX_TOUCH_DETECT_COUNT) Follow(touch, camera->ScreenToWorld(touch.position));
  if (Input::Touches().empty()) EndForgotten();
}

void ManagerInteractions::Follow(const Touch& touch, Vec2 point) {
  if (touch.phase == TouchPhase::Began) return Begin(touch.fingerId, point);
  if (IsOver(touch)) return Lift(touch.fingerId);
  Ref<InteractableBase> held = _touchReferences[static_cast<size_t>(touch.fingerId)];
  if (!held || !held->isInteracted) return;
  if (!held->grip.IsHeld()) return LetGo(touch.fingerId);
  if (!held->grip.IsBy(touch.fingerId)) {
    if (!touch.hasMoved) return;
    const Vec2 before = Camera::Main()->ScreenToWorld(touch.position - touch.delta);
    if (IsOnlyRestedOn(*held)) return HandOver(*held, touch.fingerId, before);
    const bool goesOnAlone = !held->col->Contains(point);
    if (goesOnAlone) _touchReferences[static_cast<size_t>(touch.fingerId)] = nullptr;
    return;
  }
  if (touch.phase == TouchPhase::Moved) return held->OnInteractMove(point);
  held->OnInteractStatic(point);
  bool slidAway = held && held->col && !held->col->Contains(point);
  if (slidAway) LetGo(touch.fingerId);
}

// By a thumb. It goes with the next one that drags it, while a button answers each.
bool ManagerInteractions::IsOnlyRestedOn(const InteractableBase& thing) {
  const Touch* holder = Input::Find(thing.grip.Last().fingerId);
  return holder && !IsOver(*holder) && !IsBusy(*holder);
}

void ManagerInteractions::Begin(int finger, Vec2 point) {
  const Ref<InteractableBase> found = isElementSelected ? nullptr : FindObjectForTouch(point);
  _touchReferences[static_cast<size_t>(finger)] = found;
  if (!found) return;
  if (found->isInteracted) {
    if (found.As<DraggableBase>()) return;
    LetGo(found->grip.Last().fingerId);
  }
  _isTouchReferencesDirty = true;
  found->grip.Take(finger);
  if (!allowMultiTouch && found->GetInteractCondition()) {
    isElementSelected = true;
    selectedFingerID = finger;
  }
  found->OnInteractBegin(point);
}

// Let go, it would be on its way home, and couldn't be taken.
void ManagerInteractions::HandOver(InteractableBase& held, int finger, Vec2 point) {
  _touchReferences[static_cast<size_t>(held.grip.Last().fingerId)] = nullptr;
  held.grip.Take(finger);
  held.InteractableBase::OnInteractBegin(point);
}

// Who changes fingers keeps what both lie on.
void ManagerInteractions::Lift(int finger) {
  const Ref<InteractableBase> held = _touchReferences[static_cast<size_t>(finger)];
  if (held && held->isInteracted && held->grip.IsBy(finger))
    for (const Touch& other : Input::Touches()) {
      const Vec2 point = Camera::Main()->ScreenToWorld(other.position);
      const bool liesOnIt = other.fingerId < MAX_TOUCH_DETECT_COUNT && !IsOver(other) && held->col->Contains(point);
      if (liesOnIt && _touchReferences[static_cast<size_t>(other.fingerId)] == held)
        return HandOver(*held, other.fingerId, point);
    }
  LetGo(finger);
}

void ManagerInteractions::LetGo(int finger) {
  if (finger == selectedFingerID) isElementSelected = false;
  Ref<InteractableBase> held = std::exchange(_touchReferences[static_cast<size_t>(finger)], nullptr);
  if (!held || (held->grip.IsHeld() && !held->grip.IsBy(finger))) return;  // another one has taken it since
  held->grip.LetGo();
  if (held->isInteracted) held->OnInteractEnd();
}

void ManagerInteractions::EndForgotten() {
  isElementSelected = false;
  if (!std::exchange(_isTouchReferencesDirty, false)) return;
  for (int finger = 0; finger < MAX_TOUCH_DETECT_COUNT; ++finger) {
    auto& held = _touchReferences[static_cast<size_t>(finger)];
    if (held && held->isInteracted) Log::Error("Unusual Case");
    LetGo(finger);
  }
}

}  // namespace lumo
