#include "framework/ui/popups/popup_manager.h"

namespace lumo {

REGISTER_TYPE(PopupManager)
REGISTER_TYPE(PopupManagerConfig)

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
