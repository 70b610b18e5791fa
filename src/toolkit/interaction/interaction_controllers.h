#pragma once

#include "toolkit/interaction/interactable_items.h"

namespace lumo::LumoInteractions {

enum class InteractionMessage {
  DRAG_BEGIN = 0,
  CORRECT = 1,
  WRONG = 2,
  FINISH = 3,
  HIGHLIGHT = 4,
  HIGHLIGHT_OFF = 5,
  HELP = 6
};

// Runs one round: tells the game through ActionEvent what the child did, and goes on once the game has played its
// reaction and calls Correct or Wrong with the items of the message.
class InteractionControllerBase : public Component {
  FIELDS(Component)
  using Item = Ref<InteractableItemBase>;
  Event<InteractionMessage, Item, Item> ActionEvent;

  virtual void Reset() { Enable(true); }
  virtual void Correct(Item item1, Item item2) {}
  virtual void Wrong(Item item1, Item item2) {}
  virtual void Enable(bool isEnabled) { _isEnabled = isEnabled; }
  virtual void AddCorrect() { ++_correctCount; }
  virtual void GetHelp() {}  // asks for a HELP message that names what is still to be done

  bool IsEnabled() const { return _isEnabled; }
  void SetData(int totalCorrectCount);
  bool IsFinished() const { return _correctCount >= _totalCorrectCount; }

 protected:
  void GoOnOrFinish(const Item& item1, const Item& item2);

  bool _isEnabled = false;
  int _totalCorrectCount = 0, _correctCount = 0;
};

class DragController : public InteractionControllerBase {
  FIELDS(InteractionControllerBase, DragItemList, DragTargetItemList, _isRestrictedToSingleDrag,
         _scaleDownOnCorrectMatch, _dragDistance, colliderType)
  std::vector<Ref<DragItemBase>> DragItemList;
  std::vector<Ref<DragTargetItemBase>> DragTargetItemList;
  Event<Ref<DragItemBase>> DragCorrectEvent;
  ColliderType colliderType = ColliderType::COLLIDER;

  void Reset() override;
  void Correct(Item dragItem, Item targetItem) override;
  void Wrong(Item item1, Item item2) override { Enable(true); }
  void Enable(bool isEnabled) override;
  void GetHelp() override;
  virtual void OnDragBegin(Ref<DragItemBase> dragItem);
  virtual void OnDrag(Ref<DragItemBase> dragItem) { TryToHighlightTarget(dragItem); }
  virtual void OnDragEnd(Ref<DragItemBase> dragItem);

  void EnableEvents(bool enable);
  void ActiveAllDraggables(bool isActive, const Ref<DragItemBase>& exception);
  void TryToHighlightTarget(const Ref<DragItemBase>& dragItem) {
    HighlightTarget(GetCollidedTarget(dragItem), dragItem);
  }
  void HighlightTarget(const Ref<DragTargetItemBase>& targetItem, const Ref<DragItemBase>& dragItem);
  Ref<DragTargetItemBase> GetCollidedTarget(const Ref<DragItemBase>& dragItem) const;

 private:
  bool _isRestrictedToSingleDrag = true, _scaleDownOnCorrectMatch = true;
  float _dragDistance = 0;
};

class TapController : public InteractionControllerBase {
  FIELDS(InteractionControllerBase, TapItemsList)
  std::vector<Item> TapItemsList;

  void Reset() override;
  void Correct(Item item, Item extra) override;
  void Wrong(Item item1, Item item2) override { Enable(true); }
  void Enable(bool isEnabled) override;
  void GetHelp() override;
  virtual void OnTap(Item tapItem);
  Item HitPoint(Vec2 p) const;

  void OnUpdate() override;
};

}  // namespace lumo::LumoInteractions
