#include "colouring/lobbies/studio.h"

#include "colouring/lobbies/buttons.h"
#include "engine/input/finger.h"

namespace lumo::Colouring {

REGISTER_TYPE(ItemLobbyButton)
REGISTER_TYPE(ItemBigThumb)
REGISTER_TYPE(LobbyMain)
REGISTER_TYPE(ItemBrushType)
REGISTER_TYPE(ColoringCategoryLobby)

Routine LobbyMain::Init() {
  for (const auto& category : _categories) co_await category->LoadThumbnails();
  SC_PanelCategory->Init(_categories);
  SC_PanelCategory->CallBack_OnItemCategoryThumbnailClick = {this, &LobbyMain::ShowCategoryLobby};
  SC_PanelThumbs->Init(_categories);
  SC_PanelThumbs->CallBack_OnThumbClick = {
      this, [this](Ref<DataColoringCategory> category, size_t index) { StartRoutine(OpenPage(category, index)); }};
  for (const auto& button : arrayItemLobbyButtons) {
    button->Get<ButtonScale>()->Init();
    button->Get<ButtonScale>()->onClick.Set(this, [this, button] {
      if (GO_MainLobby->IsActive()) StartGame(button->gamePlayMode, nullptr);
    });
  }
  SC_ColoringController->GameEndEvent.Set(this, &LobbyMain::Show);
  Show();
}

void LobbyMain::Show() {
  _exitButton->Hide();
  SC_PanelThumbs->SetActive(false);
  GO_MainLobby->SetActive(true);
  SC_PanelCategory->Animate();
  _bigThumb->Get<ButtonScaleLovely>()->Bounce();
  for (size_t i = 0; i < arrayItemLobbyButtons.size(); ++i)
    ThumbnailAnimation(0.8f + static_cast<float>(i) * 0.08f, 0.25f, true, arrayItemLobbyButtons[i]->transform);
}

void LobbyMain::OnUpdate() {
  if (!GO_MainLobby->IsActive() || !Finger::Began()) return;
  if (_bigThumb->BigThumbnailClick(Finger::Place())) ShowCategoryLobby(_bigThumb->itemCategory);
}

void LobbyMain::ShowCategoryLobby(Category category) {
  const auto found = std::ranges::find_if(_categories, [=](const auto& each) { return each->category == category; });
  GO_MainLobby->SetActive(false);
  SC_PanelThumbs->SetActive(true);
  SC_PanelThumbs->MoveWithIndex(static_cast<int>(found - _categories.begin()));
  SC_PanelThumbs->Animate();
}

void LobbyMain::StartGame(GamePlayMode mode, const Ref<DataColoringCategory>& category) {
  GO_MainLobby->SetActive(false);
  SC_PanelThumbs->SetActive(false);
  SC_ColoringController->StartGame(mode, category, _exitButton);
}

Routine LobbyMain::OpenPage(Ref<DataColoringCategory> category, size_t index) {
  co_await category->LoadArtboard(index);
  if (!category->LoadedItemArtboard || !SC_PanelThumbs->object->IsActive()) co_return;
  StartGame(GamePlayMode::MULTI_LAYER_PAINTING, category);
  SC_ColoringController->StartGameFromLobby(category->LoadedItemArtboard);
}

// ---- the picker

void ItemBrushType::Select(bool isSelected) {
  Image_ButtonOutter->color = isSelected ? Color::White : Color::Black;
  RectOf(*Image_ButtonOutter)->SetSizeDelta(isSelected ? Vec2{} : _scaledSize);
  RectOf(*Image_ButtonInner)->SetSizeDelta(_defaultInnerScale + (isSelected ? Vec2{} : _innerGrowth));
}

void ColoringCategoryLobby::SetComplexityLevel(bool isHard) {
  _isHardMode = isHard;
  _hardMark->Select(isHard);
}

void ColoringCategoryLobby::OnFirstFrame() {
  _levelToggle->autoEvent.Set(this, &ColoringCategoryLobby::SetComplexityLevel);
  SetComplexityLevel(_isHardMode);
  _exitButton->Hide();
  for (const auto& element : arrayCategoryElements)
    element.GO_CategoryButton->onClick.Set(this, [this, category = element.SC_DataColoringCategory] {
      if (!_running) StartRoutine(StartGameLoading(category));
    });
}

Routine ColoringCategoryLobby::StartGameLoading(Ref<DataColoringCategory> category) {
  _running = category;
  co_await category->LoadThumbnails();
  SC_ColoringController->GameEndEvent.Set(this, &ColoringCategoryLobby::OnGamePlayEnds);
  SC_ColoringController->StartGame(_isHardMode ? GamePlayMode::MULTI_LAYER_PAINTING : GamePlayMode::EASY_PAINTING,
                                   category, _exitButton);
  GameLoadEvent();
  SetActive(false);
}

void ColoringCategoryLobby::OnGamePlayEnds() {
  std::exchange(_running, nullptr)->UnloadThumbnails();
  _exitButton->Hide();
  SetActive(true);
}

void ColoringCategoryLobby::Trigger_ButtonClick_GameExit() {
  if (!_running) GameExitEvent();
}

}  // namespace lumo::Colouring
