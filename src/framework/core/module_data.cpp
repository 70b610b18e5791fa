/*
 * Looks up games in a module's list and hands the module's name down to each of them.
 */
#include "framework/core/module_data.h"

namespace lumo {

REGISTER_TYPE(ModuleGameData)
REGISTER_TYPE(ModuleData)

bool ModuleData::Contains(const Ref<ModuleGameData>& moduleGame) const {
  return std::ranges::find(_moduleGameDataList, moduleGame) != _moduleGameDataList.end();
}

void ModuleData::Init() {
  for (auto& game : _moduleGameDataList) game->SetModuleName(_moduleName);
}

}  // namespace lumo
