#include "toolkit/interaction/interaction_controllers.h"

namespace lumo {

REGISTER_TYPE(LumoInteractions::DragController)
REGISTER_TYPE(LumoInteractions::TapController)

namespace LumoInteractions {

void InteractionControllerBase::SetData(int totalCorrectCount) {
  _totalCorrectCount = totalCorrectCount;
  _correctCount = 0;
}

void InteractionControllerBase::GoOnOrFinish(const Item& item1, const Item& item2) {
  AddCorrect();
  if (!IsFinished()) return Enable(true);
  ActionEvent.Raise(InteractionMessage::FINISH, item1, item2);
}

void DragController::Reset() {
  Enable(true);
  for (auto& item : DragItemList) item->Reset();
  for (auto& target : DragTargetItemList) {
    target->Reset();
    if (colliderType == ColliderType::DISTANCE) target->SetCollisionDistance(_dragDistance);
  }
}

void DragController::Enable(bool isEnabled) {
  EnableEvents(isEnabled);
  for (auto& item : DragItemList) item->Enable(isEnabled);
  for (auto& target : DragTargetItemList) target->Enable(isEnabled);
}

void DragController::EnableEvents(bool enable) {
  for (auto& item : DragItemList) {
    item->BeginDragEvent.Clear();
    item->DragEvent.Clear();
    item->DragEndEvent.Clear();
    if (!enable) continue;
    item->BeginDragEvent.Add(this, &DragController::OnDragBegin);
    item->DragEvent.Add(this, &DragController::OnDrag);
    item->DragEndEvent.Add(this, &DragController::OnDragEnd);
  }
}

void DragController::ActiveAllDraggables(bool isActive, const Ref<DragItemBase>& exception) {
  for (auto& item : DragItemList)
    if (item != exception) item->Enable(isActive);
}

void DragController::OnDragBegin(Ref<DragItemBase> dragItem) {
  ActiveAllDraggables(false, dragItem);
  ActionEvent.Raise(InteractionMessage::DRAG_BEGIN, dragItem, nullptr);
}

void DragController::OnDragEnd(Ref<DragItemBase> dragItem) {
  HighlightTarget(nullptr, nullptr);
  Ref<DragTargetItemBase> target = GetCollidedTarget(dragItem);
  if (!target || !target->CheckMatch(dragItem)) return ActionEvent.Raise(InteractionMessage::WRONG, dragItem, target);
  DragCorrectEvent.Raise(dragItem);
  ActionEvent.Raise(InteractionMessage::CORRECT, dragItem, target);
}

Ref<DragTargetItemBase> DragController::GetCollidedTarget(const Ref<DragItemBase>& dragItem) const {
  for (auto& target : DragTargetItemList)
    if (target->CheckCollision(dragItem)) return target;
  return nullptr;
}

void DragController::HighlightTarget(const Ref<DragTargetItemBase>& targetItem, const Ref<DragItemBase>& dragItem) {
  for (auto& target : DragTargetItemList) {
    bool isWanted = target == targetItem;
    if (target->IsHighlighted == isWanted) continue;
    target->Highlight(isWanted);
    ActionEvent.Raise(isWanted ? InteractionMessage::HIGHLIGHT : InteractionMessage::HIGHLIGHT_OFF, dragItem, target);
  }
}

void DragController::Correct(Item dragItem, Item targetItem) {
  targetItem->Done();
  dragItem->Done();
  GoOnOrFinish(dragItem, targetItem);
}

void DragController::GetHelp() {
  auto item = std::ranges::find_if(DragItemList, [](auto& each) { return !each->IsDone(); });
  if (item == DragItemList.end()) return ActionEvent.Raise(InteractionMessage::HELP, nullptr, nullptr);
  auto target = std::ranges::find_if(DragTargetItemList, [&](auto& each) { return each->ItemID == (*item)->ItemID; });
  if (target == DragTargetItemList.end()) return ActionEvent.Raise(InteractionMessage::HELP, nullptr, nullptr);
  ActionEvent.Raise(InteractionMessage::HELP, *item, *target);
}

void TapController::Reset() {
  Enable(true);
  for (auto& item : TapItemsList) item->Reset();
}

void TapController::Enable(bool isEnabled) {
  _isEnabled = isEnabled;
  for (auto& item : TapItemsList) item->Enable(isEnabled);
}

void TapController::OnUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!_isEnabled || !camera) return;
  for (auto& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began) OnTap(HitPoint(camera->ScreenToWorld(touch.position)));
}

InteractionControllerBase::Item TapController::HitPoint(Vec2 p) const {
  for (auto& collider : Query::AllAt(p)) {
    if (Item item = collider->Get<InteractableItemBase>()) return item;
    Ref<Transform> parent = collider->transform->Parent();
    if (Item item = parent ? parent->Get<InteractableItemBase>() : nullptr) return item;
  }
  return nullptr;
}

void TapController::OnTap(Item tapItem) {
  if (!_isEnabled || !tapItem || !tapItem->IsEnabled()) return;
  Enable(false);
  bool isRight = tapItem->ItemID == "True";
  ActionEvent.Raise(isRight ? InteractionMessage::CORRECT : InteractionMessage::WRONG, tapItem, nullptr);
}

void TapController::Correct(Item item, Item extra) {
  item->Done();
  GoOnOrFinish(item, extra);
}

void TapController::GetHelp() {
  auto item = std::ranges::find_if(TapItemsList, [](auto& each) { return !each->IsDone(); });
  ActionEvent.Raise(InteractionMessage::HELP, item == TapItemsList.end() ? nullptr : *item, nullptr);
}

}  // namespace LumoInteractions

}  // namespace lumo
