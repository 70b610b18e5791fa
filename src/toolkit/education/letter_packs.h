#pragma once

#include "toolkit/education/education_data.h"

namespace lumo {

// The letters of each language, loaded when they are asked for; one language at a time.
class DataLocalPackCollection : public DataAsset {
 public:
  struct DataLocal {
    std::string dataLocalPack;  // the asset's name
    std::string localID;        // the language
    RECORD(dataLocalPack, localID)
  };
  FIELDS(DataAsset, _arrayLocalRefrancePack)

  Routine LoadDataLocal(std::string localID);
  void Release() { _localHandle.Release(); }  // the pack can be read until the next one comes
  const Ref<DataLocalPack>& dataLocalPack() const { return _dataLocalPack; }

 private:
  std::vector<DataLocal> _arrayLocalRefrancePack;
  AssetLoad<DataLocalPack> _localHandle;
  Ref<DataLocalPack> _dataLocalPack;
};

}  // namespace lumo
