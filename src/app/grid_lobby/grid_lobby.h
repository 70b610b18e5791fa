#pragma once

#include "app/scenes/lobby_extension.h"
#include "toolkit/catalogue/module_grid_panel.h"
#include "toolkit/minigame/child_helper.h"

namespace lumo {

// A carousel with a panel of games for each module. The scene has one for phones and one for tablets.
class GridLobby : public Component {
  FIELDS(Component, _lobbyExtensionList, _applicationConfigProvider, _carouselScroll, _scrollContentTR,
         _gridLobbyCanvas, _pageSignsTR, _enableCustomScaling, _hand)
  METHODS(Component, OnHome_ButtonClick, SayName)
  Callback<std::shared_ptr<IModuleStartData>> StartModuleGameEvent;
  Callback<> HomeButtonClickEvent;

  void Init(const Ref<ModuleViewCollection>& moduleCollection, bool shuffle);
  void Activate();
  void Hide();
  void SetSelectedModule(const Ref<ModuleViewData>& module);
  void MoveToSelectedScrollElement();
  void DoGridItemAnimation();
  void GoTo(const Ref<ModuleViewData>& module);
  void UpdateButtonState();

  Ref<ScrollElement> GetScrollElement(const Ref<ModuleViewData>& module) const;
  const std::vector<Ref<ModuleGridPanelBase>>& GridItemList() const { return _gridItemList; }
  const Ref<CarouselScroll>& Carousel() const { return _carouselScroll; }
  bool IsReady() const { return _carouselScroll->State() == CarouselScroll::LayoutState::UPDATED; }

  // How far the canvas follows the screen's height and not its width.
  static float HeightMatch(float aspect) { return LineSolver(-0.75f, 1.975f).Solve(aspect, 0.4f, 1); }
  void OnStartModuleGameEvent(std::shared_ptr<IModuleViewStartData> viewStartData,
                              std::shared_ptr<IModuleStartData> startData);
  void OnUpdate() override;
  void OnHome_ButtonClick() { HomeButtonClickEvent(); }
  void SayName();  // of the page in front

 private:
  void ChooseExtension();
  void CreatePanels();
  Ref<Transform> FirstGameInFront() const;
  void UpdateCanvasPixelSize();
  void ActivateCarouselScroll();
  void CarouselScrollRecalculate();
  void NameNewPage();
  void DimNeighbours();
  void TurnPageSigns();
  Ref<ModuleGridPanelBase> PanelOf(const Ref<ModuleViewData>& module) const;

  std::vector<Ref<LobbyExtension>> _lobbyExtensionList;  // one per edition
  Ref<LobbyExtension> _activeLobbyExtension;
  Ref<ApplicationConfigProvider> _applicationConfigProvider;
  Ref<CarouselScroll> _carouselScroll;
  Ref<Transform> _scrollContentTR;
  std::vector<Ref<ModuleGridPanelBase>> _gridItemList;
  Ref<Canvas> _gridLobbyCanvas;
  Ref<Transform> _pageSignsTR;
  float _signInFront = 0;  // on its way from one to the next
  bool _enableCustomScaling = false;
  Ref<ChildHelper> _hand;
  Ref<ModuleViewCollection> _moduleCollection;
  bool _isInitialize = false;
  float _aspect = 0;                    // that it is fitted to
  Ref<ModuleViewData> _selectedModule;  // the carousel moves there when the lobby shows
  Ref<ScrollElement> _namedPage;        // the last one whose name was said
  float _restingAt = 0, _restedFor = 0;
};

// The dot for a module's page shows its picture: a child who can't read sees what lies on either side, and taps it.
class ModuleDot : public Component, public PointerClickHandler {
  FIELDS(Component, _picture)
  void OnWake() override { _picture->sprite = Module()->ModuleSprite(); }
  void OnPointerClick(PointerEvent&) override { GetInParents<GridLobby>()->GoTo(Module()); }

 private:
  Ref<ModuleViewData> Module() const;
  Ref<Image> _picture;
};

// Name and description of the module in front: "Colours - Sort and match".
class GridElementDescriptionBehaviour : public CarouselScrollBehaviour {
  FIELDS(CarouselScrollBehaviour, _gridLobby, _headerRT, _descriptionText, _footerText, _moduleImage)
  void Initialize(const Ref<CarouselScroll>&) override { RebuildLayout(_headerRT); }
  void UpdateScroll(const Ref<CarouselScroll>&) override {}
  void OnScrollChange(const Ref<ScrollElement>& element) override;
  void OnFinishScrollUpdate(const Ref<CarouselScroll>&) override { RebuildLayout(_headerRT); }
  void Clear() override {}

  void UpdateImageIcons(const Ref<Sprite>& sprite);
  void UpdateTextHeader(const std::string& term);

 private:
  void TurnToReader();

  Ref<GridLobby> _gridLobby;
  Ref<RectTransform> _headerRT;
  Ref<Label> _descriptionText, _footerText;
  Ref<Image> _moduleImage;
  bool _beginsRight = false;
};

}  // namespace lumo
