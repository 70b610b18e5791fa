#include "app/grid_lobby/grid_lobby.h"

#include "framework/core/remote/remote_config_manager.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/popups/loader.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo {

REGISTER_TYPE(GridLobby)
REGISTER_TYPE(ModuleDot)
REGISTER_TYPE(GridElementDescriptionBehaviour)

void GridLobby::Init(const Ref<ModuleViewCollection>& moduleCollection, bool shuffle) {
  ChooseExtension();
  _moduleCollection = moduleCollection;
  if (!_selectedModule) _selectedModule = (*moduleCollection)[0];
  if (!_isInitialize) CreatePanels();
  _isInitialize = true;
  for (auto& panel : _gridItemList) panel->UpdateGridElements(shuffle);
  _carouselScroll->Init();
  for (auto& panel : _gridItemList) {
    panel->StartModuleGameEvent.Remove(this, &GridLobby::OnStartModuleGameEvent);
    panel->StartModuleGameEvent.Add(this, &GridLobby::OnStartModuleGameEvent);
  }
  UpdateCanvasPixelSize();
  UpdateButtonState();
}

void GridLobby::ChooseExtension() {
  _activeLobbyExtension = LobbyExtension::ChooseActive(_lobbyExtensionList, _applicationConfigProvider);
  bool isGeorgian = false;
  if (_activeLobbyExtension && RemoteConfigManager::TryGetBool("georgian_mode", isGeorgian) && isGeorgian)
    _activeLobbyExtension->EnableGeorgianState();
}

void GridLobby::CreatePanels() {
  for (auto& module : *_moduleCollection) {
    Ref<SceneObject> copy = Copy(module->GetModuleGridItemTemplate(Utils::GetDeviceType()), _scrollContentTR);
    Ref<ModuleGridPanelBase> panel = copy->Get<ModuleGridPanelBase>();
    panel->SetModuleIdentifier(module);
    panel->ScrollElement()->PaginationID = static_cast<int>(_gridItemList.size());
    panel->object->Add<CanvasGroup>();
    _gridItemList.push_back(panel);
  }
  AsksAgain::Of(object, {"fx_tx_lumo_pick_a_game"})->PointWith(_hand, [this] { return FirstGameInFront(); });
}

Ref<Transform> GridLobby::FirstGameInFront() const {
  if (!IsReady()) return nullptr;
  const auto page = static_cast<size_t>(_carouselScroll->ElementInFront()->PaginationID);
  return _gridItemList.at(page)->Icons().at(0)->transform;
}

void GridLobby::UpdateButtonState() {
  if (_activeLobbyExtension) _activeLobbyExtension->UpdateButtonState();
}

void GridLobby::Activate() {
  SetActive(true);
  UpdateButtonState();
  UpdateCanvasPixelSize();
  ActivateCarouselScroll();
}

// The window has another shape: the panels are measured anew, and the one in front stays there.
void GridLobby::OnUpdate() {
  if (!IsReady()) return;
  NameNewPage();
  DimNeighbours();
  TurnPageSigns();
  if (_aspect == Screen::Aspect()) return;
  UpdateCanvasPixelSize();
  _carouselScroll->AddLayoutStateUpdateEvent({this,
                                              [this, front = _carouselScroll->ElementInFront()] {
                                                _carouselScroll->MoveTo(front);
                                                _carouselScroll->RemoveLayoutStateUpdateEventListeners();
                                              }},
                                             false);
  _carouselScroll->ForceRecalculateLayout();
}

void GridLobby::UpdateCanvasPixelSize() {
  const float aspect = _aspect = Screen::Aspect();
  constexpr float height = 15.36f, designedAspect = 16.0f / 9;
  if (!_enableCustomScaling) return;
  _gridLobbyCanvas->referenceHeight = height * std::pow(designedAspect / aspect, 1 - HeightMatch(aspect));
  _gridLobbyCanvas->Fit();
}

// The tiles of the pages beside this one look in from both sides.
void GridLobby::DimNeighbours() {
  constexpr float faintest = 0.35f, pagesAway = 0.6f;
  for (auto& panel : _gridItemList) {
    const auto& page = *panel->ScrollElement();
    const float away = std::abs(page.position().x) / page.WorldSize().x;
    panel->Get<CanvasGroup>()->alpha = Lerp(1.0f, faintest, Clamp01(away / pagesAway));
  }
}

// The sign of the page in front stands in the middle, and as many beside it as there is room for.
void GridLobby::TurnPageSigns() {
  constexpr float step = 1.6f, rim = 0.8f, partASecond = 9;
  const auto& signs = _pageSignsTR->Children();
  const auto count = static_cast<float>(signs.size());
  auto theShorterWay = [count](float way) { return Repeat(way + count / 2, count) - count / 2; };
  const auto front = static_cast<float>(_carouselScroll->ElementInFront()->PaginationID);
  _signInFront += theShorterWay(front - _signInFront) * std::min(1.0f, partASecond * Time::Delta());
  const float room = _gridLobbyCanvas->referenceHeight * _aspect / 2 - rim;
  for (size_t i = 0; i < signs.size(); ++i) {
    const float x = step * theShorterWay(static_cast<float>(i) - _signInFront);
    signs[i]->SetLocalPosition(Vec2{x, 0});
    signs[i]->SetActive(std::abs(x) < room);
  }
}

void GridLobby::ActivateCarouselScroll() {
  Loader::Show("TEXT_LOADING");
  _carouselScroll->Show();
  _carouselScroll->AddLayoutStateUpdateEvent({this, &GridLobby::CarouselScrollRecalculate}, true);
}

void GridLobby::CarouselScrollRecalculate() {
  Loader::Hide();
  MoveToSelectedScrollElement();
  DimNeighbours();
  _signInFront = static_cast<float>(_carouselScroll->ElementInFront()->PaginationID);
  TurnPageSigns();
  DoGridItemAnimation();
  _carouselScroll->RemoveLayoutStateUpdateEventListeners();
}

Ref<ModuleGridPanelBase> GridLobby::PanelOf(const Ref<ModuleViewData>& module) const {
  auto found = std::ranges::find(_gridItemList, module, [](auto& panel) { return panel->ModuleIdentifier(); });
  return found == _gridItemList.end() ? nullptr : *found;
}

Ref<ScrollElement> GridLobby::GetScrollElement(const Ref<ModuleViewData>& module) const {
  Ref<ModuleGridPanelBase> panel = PanelOf(module);
  return panel ? panel->ScrollElement() : nullptr;
}

void GridLobby::SetSelectedModule(const Ref<ModuleViewData>& module) {
  _selectedModule = module;
  _namedPage = nullptr;
}

// Once it has come to rest.
void GridLobby::NameNewPage() {
  constexpr float restSeconds = 0.3f;
  const float x = _carouselScroll->Content()->Position().x;
  const bool rests = x == std::exchange(_restingAt, x) && !_carouselScroll->ScrollRect()->IsDragged();
  _restedFor = rests ? _restedFor + Time::Delta() : 0;
  if (_restedFor > restSeconds && _namedPage != _carouselScroll->ElementInFront()) SayName();
}

// The line is called like the text: "TEXT_LOBBY_COLOURS" is read aloud by "fx_tx_lobby_colours".
void GridLobby::SayName() {
  constexpr std::string_view text = "TEXT_";
  _namedPage = _carouselScroll->ElementInFront();
  const auto page = static_cast<size_t>(_namedPage->PaginationID);
  Ref<Transform> sign = _pageSignsTR->Children().at(page);
  Tween::KillTarget(sign, true);
  Tween::PunchScale(sign, {0.5f, 0.5f, 0}, {.duration = 0.8f, .vibrato = 3});
  std::string name = _gridItemList.at(page)->ModuleIdentifier()->DescriptionText();
  if (!name.starts_with(text)) return;
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
  ManagerSounds::PlayEffect("fx_tx_" + name.substr(text.size()));
}

void GridLobby::MoveToSelectedScrollElement() {
  if (_selectedModule) _carouselScroll->MoveTo(GetScrollElement(_selectedModule));
}

void GridLobby::DoGridItemAnimation() {
  if (Ref<ModuleGridPanelBase> panel = PanelOf(_selectedModule)) panel->DoAnimation();
}

void GridLobby::GoTo(const Ref<ModuleViewData>& module) {
  if (!IsReady() || _carouselScroll->ElementInFront() == GetScrollElement(module)) return;
  ManagerSounds::PlayEffect("fx_page11");
  SetSelectedModule(module);
  MoveToSelectedScrollElement();
  DoGridItemAnimation();
}

void GridLobby::OnStartModuleGameEvent(std::shared_ptr<IModuleViewStartData> viewStartData,
                                       std::shared_ptr<IModuleStartData> startData) {
  StartModuleGameEvent(startData);
  _selectedModule = viewStartData->ModuleViewData();
  _namedPage = _carouselScroll->ElementInFront();  // who goes to a neighbour isn't told what it leaves
}

void GridLobby::Hide() {
  for (auto& panel : _gridItemList) panel->ResetElements();
  SetActive(false);
}

Ref<ModuleViewData> ModuleDot::Module() const {
  auto& panels = GetInParents<GridLobby>()->GridItemList();
  return panels.at(static_cast<size_t>(transform->SiblingIndex()))->ModuleIdentifier();
}

void GridElementDescriptionBehaviour::OnScrollChange(const Ref<ScrollElement>& element) {
  for (auto& panel : _gridLobby->GridItemList()) {
    if (panel->ScrollElement() != element) continue;
    UpdateTextHeader(panel->ModuleIdentifier()->DescriptionText());
    return UpdateImageIcons(panel->ModuleIdentifier()->ModuleSprite());
  }
}

void GridElementDescriptionBehaviour::UpdateImageIcons(const Ref<Sprite>& sprite) {
  if (_moduleImage) _moduleImage->sprite = sprite;
}

static std::vector<std::string> Split(const std::string& text, std::string_view separator) {
  std::vector<std::string> parts;
  size_t start = 0;
  for (size_t end; (end = text.find(separator, start)) != std::string::npos; start = end + separator.size())
    parts.push_back(text.substr(start, end - start));
  parts.push_back(text.substr(start));
  return parts;
}

// Picture and words begin on the side where the language does.
void GridElementDescriptionBehaviour::TurnToReader() {
  bool fromRight = Texts::IsRightToLeft(Texts::Language());
  if (fromRight == std::exchange(_beginsRight, fromRight)) return;
  for (auto& label : {_descriptionText, _footerText})
    if (label) label->align = fromRight ? TextAlign::Right : TextAlign::Left;
  Ref<RectTransform> picture = _moduleImage ? RectOf(*_moduleImage) : nullptr;
  if (picture) picture->SetAnchors({fromRight ? 1.0f : 0.0f, 0.5f}, {fromRight ? 1.0f : 0.0f, 0.5f});
  for (auto& part : {picture, _headerRT})
    if (part) part->SetAnchoredPosition(part->AnchoredPosition() * Vec2{-1, 1});
}

void GridElementDescriptionBehaviour::UpdateTextHeader(const std::string& term) {
  TurnToReader();
  std::string translation;
  std::vector<std::string> parts;
  if (LocalizationManager::TryGetTranslation(term, translation)) parts = Split(translation, " - ");
  if (parts.empty() || parts.size() > 2) parts = {"\"## UNSET ##\"", "\"********** UNSET **********\""};
  parts.resize(2);
  if (_descriptionText) _descriptionText->text = parts[0];
  if (_footerText) {
    _footerText->text = parts[1];
    _footerText->SetActive(!parts[1].empty());
  }
  RebuildLayout(_headerRT);
}

}  // namespace lumo
