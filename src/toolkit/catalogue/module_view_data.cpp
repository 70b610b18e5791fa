/*
 * Carries the catalogue's flags into the games' own records and keeps the ordered list of modules.
 * Initialize goes from the collection to each module and on to its games. It has to run before the
 * flags are read, since ModuleViewGameData's getters ask the record.
 */
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

REGISTER_TYPE(ModuleViewGameData)
REGISTER_TYPE(ModuleViewData)
REGISTER_TYPE(ModuleViewCollection)
REGISTER_TYPE(ModuleViewSettings)
REGISTER_TYPE(ModuleViewStateStore)

void ModuleViewGameData::SetData(const Ref<ModuleViewData>&, const Ref<ApplicationConfig>&) {
  _moduleGameData->SetIsComingSoon(_isComingSoon);
  _moduleGameData->SetPlayAudioOnGameStart(_playAudioOnGameStart);
}

void ModuleViewData::Initialize(const Ref<ApplicationConfig>& applicationConfig) {
  // The games' flags are in place before the module's own Init runs.
  InitializeViewData(applicationConfig);
  _moduleData->Init();
}

void ModuleViewData::InitializeViewData(const Ref<ApplicationConfig>& applicationConfig) {
  for (auto& game : _moduleViewGameDataList) game->SetData(this, applicationConfig);
}

const Ref<SceneObject>& ModuleViewData::GetModuleGridItemTemplate(MobileDeviceType deviceType) const {
  // The flag decides, not whether a tablet template has been set.
  bool forTablet = _hasTabletVersion && deviceType == MobileDeviceType::TABLET;
  return forTablet ? _moduleGridItemTemplateForTablet : _moduleGridItemTemplate;
}

void ModuleViewCollection::Initialize(const Ref<ApplicationConfig>& applicationConfig) {
  for (auto& module : _moduleCollectionList) module->Initialize(applicationConfig);
}

void ModuleViewCollection::Insert(int index, const Item& item) {
  // Count() itself is allowed and appends: with 3 modules, 0 to 3 will do and 4 throws.
  if (index < 0 || index > Count()) throw std::out_of_range("no place " + std::to_string(index) + " in the list");
  _moduleCollectionList.insert(_moduleCollectionList.begin() + index, item);
}

// Takes out the first match only.
bool ModuleViewCollection::Remove(const Item& item) {
  int index = IndexOf(item);
  if (index >= 0) RemoveAt(index);
  return index >= 0;
}

void ModuleViewCollection::RemoveAt(int index) {
  if (index < 0 || index >= Count()) throw std::out_of_range("no place " + std::to_string(index) + " in the list");
  _moduleCollectionList.erase(_moduleCollectionList.begin() + index);
}

int ModuleViewCollection::IndexOf(const Item& item) const {
  auto found = std::ranges::find(_moduleCollectionList, item);
  return found == _moduleCollectionList.end() ? -1 : static_cast<int>(found - _moduleCollectionList.begin());
}

}  // namespace lumo
