#pragma once

#include "pets/pets_data.h"

namespace lumo::Pets {

// Remembers, for each pet, which of the new items the child has used: those lose their label for good.
class PetsNewContentJson {
 public:
  void GetDataAboutItems(std::vector<PetsContentData>& contentData, const std::string& petID);
  void MarkItemUsed(const std::string& itemID);

 private:
  struct NewContentItems {
    std::string ItemID;
    bool IsNewItem, IsUsedItem;
  };
  static std::vector<NewContentItems> RetrieveData(const std::string& json);  // none from a garbled text
  void Store() const;

  std::vector<NewContentItems> _newContentItemsList;
  std::string _playerPrefsKey;
};

}  // namespace lumo::Pets
