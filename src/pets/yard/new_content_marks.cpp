#include "pets/yard/new_content_marks.h"

namespace lumo::Pets {

void PetsNewContentJson::GetDataAboutItems(std::vector<PetsContentData>& contentData, const std::string& petID) {
  _playerPrefsKey = "PetsNewContent" + petID;
  _newContentItemsList = RetrieveData(Preferences::GetString(_playerPrefsKey));
  for (auto& category : contentData) {
    for (auto& item : category.PetsYardDataItemsList) {
      bool isKnown = false;
      for (auto& record : _newContentItemsList) {
        if (record.ItemID != item.ItemDataID) continue;
        item._isUsed = record.IsUsedItem;
        isKnown = true;
      }
      if (item._isNew && !isKnown) _newContentItemsList.push_back({item.ItemDataID, true, item._isUsed});
    }
  }
  Store();
}

void PetsNewContentJson::MarkItemUsed(const std::string& itemID) {
  for (auto& record : _newContentItemsList)
    if (record.ItemID == itemID) record.IsUsedItem = true;
  Store();
}

std::vector<PetsNewContentJson::NewContentItems> PetsNewContentJson::RetrieveData(const std::string& json) {
  Data stored;
  std::vector<NewContentItems> records;
  if (!Data::TryParse(json, stored)) return records;
  for (const Data& each : stored.Items())
    if (each["ElementCategoryID"].IsText())
      records.push_back({each["ElementCategoryID"].AsText(), each["HasNewItem"].AsBool(), each["IsUsedItem"].AsBool()});
  return records;
}

void PetsNewContentJson::Store() const {
  Data list = Data::List();
  for (auto& record : _newContentItemsList) {
    Data each = Data::Object();
    each.Set("ElementCategoryID", record.ItemID);
    each.Set("HasNewItem", record.IsNewItem);
    each.Set("IsUsedItem", record.IsUsedItem);
    list.Add(std::move(each));
  }
  Preferences::SetString(_playerPrefsKey, list.ToText());
}

}  // namespace lumo::Pets
