#include "framework/ui/popups/popup_manager.h"

namespace lumo {

REGISTER_TYPE(PopupManager)
REGISTER_TYPE(PopupManagerConfig)

Routine AddressablePopupAsset::LoadAsset() {
  if (!BeginLoad(_addressableLoadStatus)) co_return;
  co_await NextFrame();
  _runtimePopup = FindTemplate(PopupAssetReference);
  _addressableLoadStatus = _runtimePopup ? LoadStatus::Successfull : LoadStatus::Failed;
  Log::Info(std::string(EnumName(_addressableLoadStatus)));
}

void PopupManagerConfig::Initialize() {
  for (auto& name : _popUpTemplateList) {
    Ref<SceneObject> found = name.empty() ? nullptr : FindTemplate(name);
    Ref<PopUpBase> popup = found ? found->Get<PopUpBase>() : nullptr;
    if (!popup) {
      Log::Error(
          "#PopupManagerConfig.Initialize: Popup inside PopupManagerConfig list not set to an Instance of an Object");
      continue;
    }
    PopUpBase& concrete = *popup;
    _popupTemplateDictionary.emplace(typeid(concrete), found);
  }
}

Routine PopupManagerConfig::InstantiatePopup(std::type_index popupType, Ref<Transform> parent, Report report) {
  auto found = _popupTemplateDictionary.find(popupType);
  if (found == _popupTemplateDictionary.end()) {
    report(LoadStatus::Failed, nullptr);
  } else {
    report(LoadStatus::Successfull, Copy(found->second, parent)->Get<PopUpBase>());
  }
  co_return;
}

Routine PopupManagerConfig::InstantiateAddressablePopup(const TypeInfo& popupType, Ref<Transform> parent,
                                                        Report report) {
  std::string fullName = popupType.name;
  Log::Info("Start Loading " + fullName);
  std::string simpleName = fullName.substr(fullName.rfind(':') + 1);
  auto asset = std::ranges::find(_addressablePopupAssets, simpleName, &AddressablePopupAsset::PopupTypeName);
  if (asset == _addressablePopupAssets.end()) co_return;
  co_await asset->LoadAsset();
  if (asset->LoadStatus() == LoadStatus::Successfull) {
    report(LoadStatus::Successfull, Copy(asset->RuntimePopup(), parent)->Get<PopUpBase>());
  } else {
    report(LoadStatus::Failed, nullptr);
  }
}

const PopupManager::InstantiatedPopupData* PopupManager::TryGetActivePopup(std::type_index popupType) {
  auto found = std::ranges::find(_InstantiatedPopupList, popupType, &InstantiatedPopupData::PopupType);
  return found == _InstantiatedPopupList.end() ? nullptr : &*found;
}

Ref<PopupManagerConfig> PopupManager::PopupManagerConfig() { return lumo::PopupManagerConfig::DefaultInstance(); }

void PopupManager::GetPopup(std::type_index popupType, Ready onPopupReady,
                            std::function<void()> onPopupCreationFailed) {
  if (const InstantiatedPopupData* existing = TryGetActivePopup(popupType))
    return onPopupReady(existing->PopupInstance);
  Ref<PopupManager> manager = Instance();
  manager->StartRoutine(manager->Create(popupType, std::move(onPopupReady), std::move(onPopupCreationFailed)));
}

Routine PopupManager::Create(std::type_index popupType, Ready onPopupReady,
                             std::function<void()> onPopupCreationFailed) {
  Ref<lumo::PopupManagerConfig> config = PopupManagerConfig();
  Ref<PopUpBase> made;
  if (config) {
    co_await config->InstantiatePopup(popupType, transform,
                                      [&made](LoadStatus, Ref<PopUpBase> popup) { made = popup; });
  }
  if (!made) {
    if (onPopupCreationFailed) onPopupCreationFailed();
    co_return;
  }
  made->Init();
  _InstantiatedPopupList.push_back({popupType, made});
  onPopupReady(made);
}

}  // namespace lumo
