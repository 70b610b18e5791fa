#include "pets/developer/content_check.h"

namespace lumo::Pets {

REGISTER_TYPE(PetsContentTest)

void PetsContentTest::TestYard() {
  _figure->Become(_yardData->Pet);
  for (auto& category : _yardData->PetsYardDataList)
    for (auto& item : category.PetsYardDataItemsList)
      if (item.slotType != SlotType::Food && item.slotType != SlotType::Toys && !TryOn(item.slotType, item.ItemDataID))
        return;
  Log::Info("testing complete");
}

void PetsContentTest::TestParallax() {
  if (!TryOn(_parallaxData->ClothesSpritesList)) return;
  Log::Info("testing clothes complete");
  if (TryOn(_parallaxData->AccessorySpritesList)) Log::Info("testing accessories complete");
}

bool PetsContentTest::TryOn(const std::vector<ContentClothes>& groups) {
  for (auto& pet : _parallaxData->ItemPetParallaxList) {
    _figure->Become(pet);
    for (auto& group : groups)
      for (auto& content : group.ContentList)
        if (!TryOn(content.type, content.contentID)) return false;
  }
  return true;
}

bool PetsContentTest::TryOn(SlotType type, const std::string& id) {
  const Ref<Puppet>& puppet = _figure->puppet;
  const std::string slot = PetFigure::SlotOf(type);
  _figure->Wear(type, id);
  if (type == SlotType::Clothes ? puppet->skin == id : puppet->attachments.contains(slot) && puppet->Shown(slot) == id)
    return true;
  Log::Error("name: " + _figure->profile->name);
  Log::Error("slot: " + std::string(EnumName(type)));
  Log::Error("id: " + id);
  Log::Error("something went wrong");
  return false;
}

}  // namespace lumo::Pets
