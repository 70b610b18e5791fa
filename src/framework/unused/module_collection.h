/*
 * Two assets that build on each other: the settings refer to one collection, which lists modules,
 * so exchanging that reference exchanges the whole set of modules.
 */
#pragma once

#include "framework/core/module_data.h"

namespace lumo {

class ModuleCollectionData : public DataAsset {
  FIELDS(DataAsset, _moduleCollectionList)
  std::vector<Ref<ModuleData>> _moduleCollectionList;
};

class ModuleGameSettings : public DataAsset {
  FIELDS(DataAsset, _activeModuleCollectionData)
  const Ref<lumo::ModuleCollectionData>& ModuleCollectionData() const { return _activeModuleCollectionData; }
  void SetModuleCollectionData(const Ref<lumo::ModuleCollectionData>& data) { _activeModuleCollectionData = data; }

 private:
  Ref<lumo::ModuleCollectionData> _activeModuleCollectionData;
};

}  // namespace lumo
