#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "toolkit/catalogue/carousel_scroll.h"
#include "toolkit/catalogue/module_view_data.h"

// One page of the grid lobby: a module's games.

namespace lumo {

// A game's tile.
class ModuleGameGridIcon : public Component {
  FIELDS(Component, _buttonScale, _buttonImage, _transparentCoverGO, _comingSoonText, _animationOvershoot, _headerText,
         _footerText)
  METHODS(Component, Trigger_ButtonClick_LoadGame)
  Event<Ref<ModuleGameGridIcon>> GameButtonClickEvent;

  virtual void Init(const Ref<ModuleViewData>& moduleViewData, const Ref<ModuleViewGameData>& dataGame);
  virtual void UpdateTextHeader();
  virtual void DoScaleAnimation();  // pops in
  virtual void DoSimpleScale();     // a little jump
  virtual void StopScaleAnimation();
  void UpdateComingSoonBadge();
  void Trigger_ButtonClick_LoadGame();

  const Ref<RectTransform>& ItemRT() const { return _itemRT; }
  const Ref<ModuleViewGameData>& ModuleGameViewData() const { return _dataGame; }

  void OnWake() override { _itemRT = RectOf(*this); }
  void OnEnable() override { UpdateTextHeader(); }  // the language may be another one

 private:
  Ref<ButtonScale> _buttonScale;
  Ref<Image> _buttonImage;
  Ref<SceneObject> _transparentCoverGO;  // over games that are still to come
  Ref<Label> _comingSoonText;
  float _animationOvershoot = 2;
  Ref<RectTransform> _itemRT;
  Ref<Label> _headerText, _footerText;
  Ref<ModuleViewGameData> _dataGame;
  Ref<ModuleViewData> _dataViewIdentifier;
};

// Puts a module's games in another order.
class GridIconSortBehaviour : public Component {
  FIELDS(Component)
  using Games = std::vector<Ref<ModuleViewGameData>>;
  virtual const Games& SortElements(const Games& games) = 0;  // good until the next call
};

// All about cats, then all about dogs. No scene uses it yet.
class PetsGridSortBehaviour : public GridIconSortBehaviour {
 public:
  const Games& SortElements(const Games& games) override;

 private:
  Games _finalArray;
};

class ModuleGridPanelBase : public Component {
  FIELDS(Component, _moduleIdentifier, _itemGridSortBehaviour, _gridButtonItemList)
  Event<std::shared_ptr<IModuleViewStartData>, std::shared_ptr<IModuleStartData>> StartModuleGameEvent;

  virtual void UpdateGridElements(bool shuffle);
  virtual void OnStartGameButtonClick(Ref<ModuleGameGridIcon> icon) = 0;
  virtual void DoAnimation();
  virtual void ResetElements();

  const Ref<ModuleViewData>& ModuleIdentifier() const { return _moduleIdentifier; }
  void SetModuleIdentifier(const Ref<ModuleViewData>& module) { _moduleIdentifier = module; }
  const Ref<lumo::ScrollElement>& ScrollElement();
  const std::vector<Ref<ModuleGameGridIcon>>& Icons() const { return _gridButtonItemList; }

 protected:
  using Games = GridIconSortBehaviour::Games;
  Games GamesInOrder(bool shuffle);

  Ref<ModuleViewData> _moduleIdentifier;
  Ref<lumo::ScrollElement> _scrollElement;  // found on first use: panels are built while the lobby is hidden
  Ref<GridIconSortBehaviour> _itemGridSortBehaviour;
  std::vector<Ref<ModuleGameGridIcon>> _gridButtonItemList;
  Games _shuffledModuleGameList;
};

// For the kinds of start records that a module takes.
template <class T, class V>
class ModuleGridPanelBaseOf : public ModuleGridPanelBase {
 public:
  void InvokeStartGameButtonClickEvent(std::shared_ptr<T> moduleViewStartData, std::shared_ptr<V> moduleStartData) {
    StartModuleGameEvent.Raise(std::move(moduleViewStartData), std::move(moduleStartData));
  }
};

class ModuleGridPanel : public ModuleGridPanelBaseOf<ModuleViewStartData, ModuleStartData> {
 public:
  void OnStartGameButtonClick(Ref<ModuleGameGridIcon> icon) override;
};

}  // namespace lumo
