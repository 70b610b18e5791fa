#pragma once

#include "pets/yard/yard_items.h"

namespace lumo::Pets {

// The button of one kind of clothing.
class ClothesManagerItem : public Component {
  FIELDS(Component, BS_itemButton, clothesType)
  Ref<ButtonScale> BS_itemButton;
  SlotType clothesType = SlotType::None;
  void SetState(bool active) { BS_itemButton->SetActive(active); }
};

// Remembers what was put on, so that a button can undo it step by step. The yard has its take-off marks instead.
class ClothesManager : public Component {
  FIELDS(Component)
  METHODS(Component, Trigger_ButtonCLick_RemoveRecent)
  Event<SlotType> OnRemoveClothes;
  Event<Ref<ScrollableItem>> OnPreviousClothes;  // what was worn there before

  void ClothesAssigned(const Ref<ScrollableItem>& item) { _arrayAssignedClothes.push_back(item); }
  void Trigger_ButtonCLick_RemoveRecent();
  void RemoveClothes(const Ref<ClothesManagerItem>& item);
  void ClearData() { _arrayAssignedClothes.clear(); }

 private:
  std::vector<Ref<ScrollableItem>> _arrayAssignedClothes;  // oldest first
};

}  // namespace lumo::Pets
