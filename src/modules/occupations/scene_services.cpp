#include "modules/occupations/scene_services.h"

#include "modules/occupations/event_controller.h"

namespace lumo::Occupations {

REGISTER_TYPE(InputHandler)
REGISTER_TYPE(VfxHandler)

// The row moves along with the finger, so a swipe ends on the character where it began.
void InputHandler::OnPointerClick(PointerEvent& event) {
  constexpr float longestTap = 0.06f;  // of the screen's width
  if (!clickable || (event.position - event.pressPosition).Length() > longestTap * Screen::Size().x) return;
  onClick();
  onClickPosition(WorldPointOf(event));
}

void InputHandler::OnPointerDown(PointerEvent& event) {
  if (!selectionBehaviour || _beingDragged || _beingSelected) return;
  _finger.Take(event.fingerId);
  _beingSelected = true;
  onBeginSelect();
  _hold = StartRoutine(Hold());
}

Routine InputHandler::Hold() {
  constexpr float dragTimeThreshold = 0.3f;
  for (float held = 0; held < dragTimeThreshold; held += Time::Delta()) {
    onSelect(held / dragTimeThreshold);
    co_await NextFrame();
  }
  _beingDragged = true;
  onBeginDrag();
}

void InputHandler::OnPointerUp(PointerEvent& event) {
  if (_beingSelected && _finger.IsBy(event.fingerId)) Deselect();
}

void InputHandler::OnPointerExit(PointerEvent& event) {
  if (_beingSelected && !_beingDragged && _finger.IsBy(event.fingerId)) Deselect();
}

void InputHandler::Deselect() {
  _hold.Stop();
  _beingDragged = _beingSelected = false;
  onDeselect();
}

void InputHandler::OnBeginDrag(PointerEvent& event) {
  if (!draggable || selectionBehaviour || _finger.IsHeld()) return;
  _finger.Take(event.fingerId);
  _beingDragged = true;
}

void InputHandler::OnDrag(PointerEvent& event) {
  if (!draggable || !_beingDragged || !_finger.IsBy(event.fingerId)) return;
  onDrag ? onDrag(WorldPointOf(event)) : SetPosition(WorldPointOf(event));
}

void InputHandler::OnEndDrag(PointerEvent& event) {
  if (!draggable || !_finger.IsBy(event.fingerId)) return;
  _finger.LetGo();
  onDragEnd(WorldPointOf(event));
  _beingDragged = false;
  if (_beingSelected) Deselect();
}

Ref<SceneObject> ObjectPool::Instantiate(const Ref<SceneObject>& original, const Ref<Transform>& parent) {
  auto& instances = _instances[original.Get()];
  std::erase_if(instances, [](auto& instance) { return !instance; });
  auto free = std::find_if(instances.rbegin(), instances.rend(),
                           [](auto& instance) { return !instance->IsActiveInHierarchy(); });
  if (free == instances.rend()) return instances.emplace_back(Copy(original, parent));
  Ref<SceneObject> instance = *free;
  instance->transform->SetParent(parent);
  instance->transform->SetLocalPosition(Vec3{});
  instance->transform->SetAngle(0);
  instance->SetActive(true);
  return instance;
}

void ObjectPool::ClearPool() {
  for (auto& [original, instances] : std::exchange<Instances>(_instances, {}))
    for (auto& instance : instances)
      if (instance) Destroy(instance);
}

Ref<VfxObject> VfxHandler::RequestVfx(VfxName vfxName, const Ref<Transform>& parent) {
  if (!_instance) return nullptr;
  auto info = std::ranges::find(_instance->VfxInfos, vfxName, &VfxInfo::vfxName);
  if (info == _instance->VfxInfos.end()) return nullptr;
  Ref<VfxObject> effect = ObjectPool::Instantiate(info->effect, parent)->Get<VfxObject>();
  if (effect) effect->initLocalScale = {info->SizeMult, info->SizeMult, info->SizeMult};
  return effect;
}

void VfxHandler::OnEnable() { EventController::OnRequestVfx.AddListener(this, &VfxHandler::RequestLooseVfx); }

void VfxHandler::OnDisable() { EventController::OnRequestVfx.RemoveListener(this, &VfxHandler::RequestLooseVfx); }

static Routine CallAfter(Ref<Component> mono, float delay, Callback<> action) {
  co_await Seconds(delay);
  if (mono->IsActiveAndEnabled()) action();
}

void DelayedCallBack(Component& mono, float delay, Callback<> action) {
  mono.StartRoutine(CallAfter(&mono, delay, std::move(action)));
}

Vec2 WorldPointOf(const PointerEvent& event) { return Camera::Main()->ScreenToWorld(event.position); }

}  // namespace lumo::Occupations
