#include "toolkit/education/letter_packs.h"

namespace lumo {

REGISTER_TYPE(DataLocalPackCollection)

Routine DataLocalPackCollection::LoadDataLocal(std::string localID) {
  auto entry = std::ranges::find(_arrayLocalRefrancePack, localID, &DataLocal::localID);
  if (entry == _arrayLocalRefrancePack.end()) {
    Log::Error("DatLocal with local: \"" + localID + "\" Is Null");
    co_return;
  }
  Release();
  auto load = _localHandle = Assets::Load<DataLocalPack>(entry->dataLocalPack);
  co_await load;
  if (load.IsReleased()) co_return;  // another language was asked for meanwhile
  _dataLocalPack = load.Result();
  if (!_dataLocalPack) Log::Error("Error Loading DataLocalPack for lang " + localID);
}

}  // namespace lumo
