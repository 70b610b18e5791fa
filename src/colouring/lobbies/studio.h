#pragma once

#include "colouring/controller/game_screen.h"
#include "colouring/lobbies/carousels.h"
#include "framework/ui/buttons/button_toggle.h"

// Two other ways to the game screen than the app's tiles. The scenes ColouringStudio and ColouringPicker show them.
namespace lumo::Colouring {

class ItemLobbyButton : public Component {
  FIELDS(Component, gamePlayMode)
  GamePlayMode gamePlayMode = GamePlayMode::SIMPLE_PAINTING;
};

// A large round picture that leads straight to its category.
class ItemBigThumb : public Component {
  FIELDS(Component, itemCategory, CO_itemHitCollider)
  Category itemCategory = Category::NONE;
  bool BigThumbnailClick(Vec2 point) const { return CO_itemHitCollider->Contains(point); }

 private:
  Ref<CircleCollider> CO_itemHitCollider;
};

// A ring of categories over a row of blank sheets; a category opens the pages.
class LobbyMain : public Component {
  FIELDS(Component, SC_ColoringController, _exitButton, _categories, GO_MainLobby, SC_PanelCategory,
         arrayItemLobbyButtons, SC_PanelThumbs, _bigThumb)
  METHODS(Component, Show)
  void Show();
  void OnFirstFrame() override { StartRoutine(Init()); }
  void OnUpdate() override;

 private:
  Routine Init();
  void ShowCategoryLobby(Category category);
  void StartGame(GamePlayMode mode, const Ref<DataColoringCategory>& category);
  Routine OpenPage(Ref<DataColoringCategory> category, size_t index);

  Ref<ColoringController> SC_ColoringController;
  Ref<AbstractExitButton> _exitButton;
  Categories _categories;
  Ref<SceneObject> GO_MainLobby;
  Ref<PanelCategoryThumbnails> SC_PanelCategory;
  std::vector<Ref<ItemLobbyButton>> arrayItemLobbyButtons;
  Ref<PanelThumbs> SC_PanelThumbs;
  Ref<ItemBigThumb> _bigThumb;
};

// A mode's button: a white ring while it is chosen, else a thin dark one.
class ItemBrushType : public Component {
  FIELDS(Component, Image_ButtonOutter, Image_ButtonInner, _scaledSize, _innerGrowth)
  void Init() { _defaultInnerScale = RectOf(*Image_ButtonInner)->SizeDelta(); }
  void Select(bool isSelected);

 private:
  Ref<Image> Image_ButtonOutter, Image_ButtonInner;  // the outer one is stretched over the button
  Vec2 _scaledSize{-0.1f, -0.1f}, _innerGrowth{0.15f, 0.15f}, _defaultInnerScale;
};

// A button for each category, and a switch between few tools and all.
class ColoringCategoryLobby : public Component {
  FIELDS(Component, SC_ColoringController, _exitButton, arrayCategoryElements, _levelToggle, _hardMark)
  METHODS(Component, Trigger_ButtonClick_GameExit)
  struct CategoryElements {
    Ref<DataColoringCategory> SC_DataColoringCategory;
    Ref<ButtonScale> GO_CategoryButton;
    RECORD(SC_DataColoringCategory, GO_CategoryButton)
  };
  static inline PerRun<Event<>> GameLoadEvent, GameExitEvent;

  void SetComplexityLevel(bool isHard);
  void Trigger_ButtonClick_GameExit();
  void OnWake() override { _hardMark->Init(); }
  void OnFirstFrame() override;

 private:
  Routine StartGameLoading(Ref<DataColoringCategory> category);
  void OnGamePlayEnds();

  Ref<ColoringController> SC_ColoringController;
  Ref<AbstractExitButton> _exitButton;  // of its games
  std::vector<CategoryElements> arrayCategoryElements;
  Ref<ButtonToggle> _levelToggle;
  Ref<ItemBrushType> _hardMark;
  bool _isHardMode = false;
  Ref<DataColoringCategory> _running;
};

}  // namespace lumo::Colouring
