#pragma once

#include <typeindex>

#include "framework/core/load_status.h"
#include "framework/core/scriptable_config.h"
#include "framework/ui/popups/pop_up_base.h"

namespace lumo {

// A pop-up whose template is loaded on demand.
class AddressablePopupAsset {
 public:
  std::string PopupTypeName;
  std::string PopupAssetReference;  // name of the template
  RECORD(PopupTypeName, PopupAssetReference)

  Routine LoadAsset();
  Ref<SceneObject> RuntimePopup() const { return _runtimePopup; }
  lumo::LoadStatus LoadStatus() const { return _addressableLoadStatus; }

 private:
  Ref<SceneObject> _runtimePopup;
  lumo::LoadStatus _addressableLoadStatus = LoadStatus::None;
};

// The templates of the pop-ups, one for each class.
class PopupManagerConfig : public ScriptableConfig<PopupManagerConfig> {
  FIELDS(DataAsset, _popUpTemplateList, _addressablePopupAssets)
  using Report = std::function<void(LoadStatus, Ref<PopUpBase>)>;

  void Initialize() override;
  Routine InstantiatePopup(std::type_index popupType, Ref<Transform> parent, Report onPopupInstantiateSuccess);
  Routine InstantiateAddressablePopup(const TypeInfo& popupType, Ref<Transform> parent,
                                      Report onPopupInstantiateSuccess);

 private:
  std::vector<std::string> _popUpTemplateList;  // names of templates
  std::map<std::type_index, Ref<SceneObject>> _popupTemplateDictionary;
  std::vector<AddressablePopupAsset> _addressablePopupAssets;
};

// Makes each pop-up once, on first use, and keeps it for the run.
class PopupManager : public GenericSingletonClass<PopupManager> {
 public:
  // At once when the pop-up exists, else when it has been made.
  template <class T>
  static void GetPopup(std::function<void(Ref<T>)> onPopupReady, std::function<void()> onPopupCreationFailed = {}) {
    GetPopup(
        typeid(T),
        [ready = std::move(onPopupReady)](Ref<PopUpBase> popup) {
          if (ready) ready(popup.As<T>());
        },
        std::move(onPopupCreationFailed));
  }

  struct InstantiatedPopupData {
    std::type_index PopupType;
    Ref<PopUpBase> PopupInstance;
  };
  static const InstantiatedPopupData* TryGetActivePopup(std::type_index popupType);
  static Ref<lumo::PopupManagerConfig> PopupManagerConfig();

  void OnInstanceAwake() override { _dontDestroyOnLoad = true; }

 private:
  using Ready = std::function<void(Ref<PopUpBase>)>;
  static void GetPopup(std::type_index popupType, Ready onPopupReady, std::function<void()> onPopupCreationFailed);
  Routine Create(std::type_index popupType, Ready onPopupReady, std::function<void()> onPopupCreationFailed);

  static inline PerRun<std::vector<InstantiatedPopupData>> _InstantiatedPopupList;
};

}  // namespace lumo
