#include "pets/yard/clothes_manager.h"

namespace lumo::Pets {

REGISTER_TYPE(ClothesManager)
REGISTER_TYPE(ClothesManagerItem)

void ClothesManager::Trigger_ButtonCLick_RemoveRecent() {
  Play("fx_page17");
  auto& worn = _arrayAssignedClothes;
  if (worn.empty()) return;
  const SlotType type = worn.back()->data.slotType;
  worn.pop_back();
  OnRemoveClothes.Raise(type);
  auto previous = std::find_if(worn.rbegin(), worn.rend(), [type](auto& item) { return item->data.slotType == type; });
  if (previous != worn.rend()) OnPreviousClothes.Raise(*previous);
}

void ClothesManager::RemoveClothes(const Ref<ClothesManagerItem>& item) {
  OnRemoveClothes.Raise(item->clothesType);
  item->transform->SetParent(transform);
  item->SetState(false);
}

}  // namespace lumo::Pets
