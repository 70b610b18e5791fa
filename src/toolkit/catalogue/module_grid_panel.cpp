/*
 * Fills a module's grid of tiles with its games and turns a tap on a tile into a request to start
 * that game. UpdateGridElements puts the games in order and hands each to the tile with the same
 * index, so the module has to be set first. A tapped tile raises its own event; the panel answers
 * by packing the game and module into two start records and raising StartModuleGameEvent. The
 * growing and shrinking of tiles is asked for separately and doesn't depend on what they hold.
 */
#include "toolkit/catalogue/module_grid_panel.h"

#include "framework/ui/text/text_formatting.h"

namespace lumo {

REGISTER_TYPE(ModuleGameGridIcon)
REGISTER_TYPE(PetsGridSortBehaviour)
REGISTER_TYPE(ModuleGridPanel)

void ModuleGameGridIcon::Init(const Ref<ModuleViewData>& moduleViewData, const Ref<ModuleViewGameData>& dataGame) {
  _dataGame = dataGame;
  _dataViewIdentifier = moduleViewData;
  _buttonScale->Init();
  // Taken here as well as in OnWake, so ItemRT() is set whichever of the two runs first.
  _itemRT = RectOf(*this);
  if (dataGame->GameSprite()) _buttonImage->sprite = dataGame->GameSprite();
  UpdateTextHeader();
  UpdateComingSoonBadge();
}

void ModuleGameGridIcon::UpdateComingSoonBadge() {
  if (!_dataGame || !_comingSoonText) return;
  _comingSoonText->SetActive(_dataGame->IsComingSoon());
  if (_transparentCoverGO) _transparentCoverGO->SetActive(_dataGame->IsComingSoon());
}

void ModuleGameGridIcon::UpdateTextHeader() {
  // Both are hidden first, so a tile that is filled again doesn't keep the last game's text.
  // OnEnable also calls this, possibly before Init, hence the check for a game below.
  if (_headerText) _headerText->SetActive(false);
  if (_footerText) _footerText->SetActive(false);
  if (!_dataGame || !_dataGame->HasLobbyHeader()) return;
  if (!_footerText) {
    return Log::Error("You are trying to Enable Header for grid lobby item " + _dataGame->AnalyticsID() +
                      " that does not have assigned Header And Footer Text Components");
  }
  _footerText->SetActive(true);
  std::string text = LocalizationManager::GetTranslation(_dataGame->LobbyHeaderText());
  _footerText->text = RichTextColorFormatter("{0}", "{1}", "#FFCF3C").FormatString(text);
}

void ModuleGameGridIcon::DoScaleAnimation() {
  transform->SetLocalScale(0);
  Tween::Scale(this, 1, 0.3f).SetEase(Ease::OutBack, _animationOvershoot);
}

void ModuleGameGridIcon::DoSimpleScale() {
  // A jump cut short would leave the tile at an odd size, so each one starts afresh from 1.
  Tween::KillTarget(transform);
  transform->SetLocalScale(1);
  Tween::PunchScale(this, {0.06f, 0.06f, 0.06f}, {.duration = 0.2f}).SetEase(Ease::OutBack, 2);
}

// Leaves the tile at size 0, out of sight until DoScaleAnimation or DoSimpleScale brings it back.
void ModuleGameGridIcon::StopScaleAnimation() {
  Tween::KillTarget(transform);
  transform->SetLocalScale(0);
}

void ModuleGameGridIcon::Trigger_ButtonClick_LoadGame() {
  GameButtonClickEvent.Raise(this);
  _buttonImage->transform->SetLocalScale({1, 1, 0});
}

// Looks for the words anywhere in the name, minding capitals. "Dog A", "Cat B", "Dog C" become
// "Cat B", "Dog A", "Dog C"; a name with neither word is left out.
const GridIconSortBehaviour::Games& PetsGridSortBehaviour::SortElements(const Games& games) {
  Games sorted;
  for (const char* pet : {"Cat", "Dog"})
    std::ranges::copy_if(games, std::back_inserter(sorted),
                         [pet](auto& game) { return game->Name().find(pet) != std::string::npos; });
  // The caller gets a reference, so the result has to outlive the call.
  return _finalArray = std::move(sorted);
}

const Ref<lumo::ScrollElement>& ModuleGridPanelBase::ScrollElement() {
  if (!_scrollElement) _scrollElement = GetInChildren<lumo::ScrollElement>(true);
  return _scrollElement;
}

// An earlier shuffle is kept as long as the module has as many games as then.
ModuleGridPanelBase::Games ModuleGridPanelBase::GamesInOrder(bool shuffle) {
  const Games& catalogue = _moduleIdentifier->ModuleViewGameDataList();
  if (shuffle) {
    _shuffledModuleGameList = catalogue;
    Utils::Shuffle(_shuffledModuleGameList);
  }
  // The list is empty before the first shuffle, so its size differs and a module with games shows
  // them in catalogue order.
  const Games& order = _shuffledModuleGameList.size() == catalogue.size() ? _shuffledModuleGameList : catalogue;
  Games games;
  // Two passes keep the order within each group: A, B (coming soon), C become A, C, B.
  for (bool isComingSoon : {false, true})
    std::ranges::copy_if(order, std::back_inserter(games),
                         [=](auto& game) { return game->IsComingSoon() == isComingSoon; });
  return _itemGridSortBehaviour ? _itemGridSortBehaviour->SortElements(games) : games;
}

void ModuleGridPanelBase::UpdateGridElements(bool shuffle) {
  Games games = GamesInOrder(shuffle);
  for (size_t i = 0; i < games.size(); ++i) {
    // Throws when there are more games than tiles; tiles beyond the last game aren't touched.
    Ref<ModuleGameGridIcon> icon = _gridButtonItemList.at(i);
    icon->Init(_moduleIdentifier, games[i]);
    // Removed first, so that filling a tile again doesn't add a second handler.
    icon->GameButtonClickEvent.Remove(this, &ModuleGridPanelBase::OnStartGameButtonClick);
    icon->GameButtonClickEvent.Add(this, &ModuleGridPanelBase::OnStartGameButtonClick);
  }
}

void ModuleGridPanelBase::DoAnimation() {
  for (auto& icon : _gridButtonItemList) icon->DoScaleAnimation();
}

void ModuleGridPanelBase::ResetElements() {
  for (auto& icon : _gridButtonItemList) icon->StopScaleAnimation();
}

void ModuleGridPanel::OnStartGameButtonClick(Ref<ModuleGameGridIcon> icon) {
  Ref<ModuleViewGameData> game = icon->ModuleGameViewData();
  InvokeStartGameButtonClickEvent(
      std::make_shared<ModuleViewStartData>(game, _moduleIdentifier, icon->Position()),
      std::make_shared<ModuleStartData>(game->ModuleGameData(), _moduleIdentifier->ModuleData(), icon->Position()));
}

}  // namespace lumo
