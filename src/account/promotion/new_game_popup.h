#pragma once

#include "framework/ui/popups/popup_manager.h"
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

class ConditionBase : public Component {
 public:
  virtual bool CanDoAction() = 0;
};

class AlwaysTrue : public ConditionBase {
 public:
  bool CanDoAction() override { return true; }
};

// Holds the first time it is asked on this device, if the language is right then.
class PopUpShowCondition : public ConditionBase {
  FIELDS(Component, _persistentName, _languageMatchTypeList)
  bool CanDoAction() override;

 private:
  std::string _persistentName;
  std::vector<Ref<LanguageIdentifier>> _languageMatchTypeList;  // none means all
};

// Suggests one module.
class NewGamePopupPanel : public Component {
  FIELDS(Component, _moduleIdentifier, _popupActivationCondition, Image_Module, Text_Description)
  Ref<ModuleViewData> ModuleData() const { return Assets::Find<ModuleViewData>(_moduleIdentifier); }
  std::string ModuleName() const { return ModuleData()->ModuleData()->ModuleName(); }
  bool CanOpenPopUp() { return ModuleData() && _popupActivationCondition->CanDoAction(); }
  void Show();
  void Hide() { SetActive(false); }

 private:
  std::string _moduleIdentifier;  // by name, for not every build has every module
  Ref<ConditionBase> _popupActivationCondition;
  Ref<Image> Image_Module;
  Ref<Label> Text_Description;
};

// At a start, from the second day on: shows the next suggestion whose condition holds.
class NewGamePopupController : public PopUpBase {
  FIELDS(PopUpBase, _temporaryPopUpsPanelList)
  METHODS(PopUpBase, OnSubmitButtonClick, OnCloseButtonClick)
  // Once for each Activate: whether a suggestion was taken, and its module.
  static inline PerRun<Event<bool, Ref<ModuleViewData>>> PopUpHideEvent;
  static void Activate(bool playAudio);

  void Show(bool anim) override;
  void Hide(bool anim) override;
  void OnSubmitButtonClick();
  void OnCloseButtonClick();

 private:
  bool TakeAnswer(const char* event);

  std::vector<Ref<NewGamePopupPanel>> _temporaryPopUpsPanelList;
  Ref<NewGamePopupPanel> _temporaryPopUpsPanel;
  size_t _currentActivePanelIndex = 0;
  bool _waitsForAnswer = false;
};

}  // namespace lumo
