#include "colouring/controller/game_screen.h"

#include "account/gallery/image_share_popup.h"
#include "engine/input/finger.h"
#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/audio/speech.h"
#include "framework/ui/popups/parental_controller.h"
#include "toolkit/effects/any_of.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo::Colouring {

REGISTER_TYPE(GameUIContoller)
REGISTER_TYPE(ColoringController)

using enum GamePlayMode;
constexpr const char* cancelClickSound = "fx_page17";

void GameUIContoller::SetGamePlayViewFrom(GamePlayMode mode) {
  const bool hasButtons = mode != FUN_PAINTING && mode != EASY_PAINTING;
  Go_ColorintUI->SetActive(mode == MULTI_LAYER_PAINTING || mode == SIMPLE_PAINTING || mode == EASY_PAINTING);
  Go_GlowUI->SetActive(mode == GLOW_PAINTING);
  Go_ShareButton->SetActive(hasButtons);
  Go_DeleteButton->SetActive(hasButtons);
  GO_UndoButton->SetActive(hasButtons && mode != SPLASH_PAINTING);
  GO_Gallery->SetActive(mode != MULTI_LAYER_PAINTING && mode != FUN_PAINTING);
}

// ---- into a picture

void ColoringController::Initialize(const Ref<ModuleGameData>& game, const Ref<ModuleData>& module) {
  _moduleGameData = game;
  _moduleData = module;
}

bool ColoringController::HasPages() const {
  return activeGamePlayMode == MULTI_LAYER_PAINTING || activeGamePlayMode == EASY_PAINTING;
}

void ColoringController::StartGame(GamePlayMode mode, const Ref<DataColoringCategory>& category,
                                   const Ref<AbstractExitButton>& exitButton) {
  activeGamePlayMode = mode;
  dataColoringCategory = category;
  ExitButton = exitButton;
  ManagerSounds::PlayBackground(backMusic, 1, 0, 0.25f);
  SC_ChildHelper->CallBackHelpNeeded.Set(this, &ColoringController::ShowHint);
  SC_ChildHelper->Playing();
  if (!HasPages()) return StartGameFromLobby(nullptr);
  SC_CategoryLobby->CallBack_OnCategoryClock = {this,
                                                [this](Ref<LayeredPicture> page) { StartRoutine(OpenPage(page)); }};
  SC_CategoryLobby->CallBack_GameEnds = {this, &ColoringController::EndGame};
  SC_CategoryLobby->Init(category, exitButton);
  ShowPages();
  ManagerSounds::PlayEffect("fx_tx_colouring_pick", 0, 0.8f);
  AsksAgain::Of(SC_CategoryLobby->object, {"fx_tx_colouring_pick"});
}

Ref<PaintingBase> ColoringController::InitActivePaintSystem(GamePlayMode mode) const {
  for (const auto& system : arrayPaintingSystem)
    if (system->gamePlayMode == mode) return system;
  return mode == EASY_PAINTING ? InitActivePaintSystem(MULTI_LAYER_PAINTING) : SC_ActiveColorSystem;
}

// The child sees the choice of pages until the page is read.
Routine ColoringController::OpenPage(Ref<LayeredPicture> page) {
  for (const auto& layer : {page->regions.at(0).sprite, page->details, page->outline, page->behind})
    WantWholePicture(*layer);
  co_await Until(ArePicturesThere);
  Input::IgnorePresses();  // a second tap on the card would paint, and send the hand and the voice away
  StartGameFromLobby(page);
}

void ColoringController::SetHand(bool isLeftHand) { transform->SetLocalScale(Vec3{isLeftHand ? -1.0f : 1.0f, 1, 1}); }

void ColoringController::StartGameFromLobby(const Ref<LayeredPicture>& page, bool isLeftHand) {
  if (page) SC_CategoryLobby->Hide();
  ManagerSounds::StopSound("fx_tx_colouring_pick");
  if (ExitButton) {
    ExitButton->AddListener({this, &ColoringController::Trigger_ButtonClick_Hide});
    ExitButton->Show();
  }
  SetHand(isLeftHand);
  SC_GameUIContoller->SetGamePlayViewFrom(activeGamePlayMode);
  SC_GameUIContoller->ShowGameUI();
  SC_ActiveColorSystem = InitActivePaintSystem(activeGamePlayMode);
  SC_ActiveColorSystem->Init();
  _activeArtboard = SC_ActiveColorSystem->Show(page);
  _hasTouchedPicture = _isApplauded = _isLeaving = false;
  _firstNewsAt.reset();
  ModuleGameAnalytics::GameStart(
      ProcessGameID(_activeArtboard->Name(), _moduleGameData ? _moduleGameData->DisplayName() : "Not Defined"),
      _moduleData ? _moduleData->ModuleName() : "Coloring",
      _moduleGameData ? ModuleGameAnalytics::GetSubModuleName(_moduleGameData) : GameParameterBuilder());
}

std::string ColoringController::ProcessGameID(const std::string& gameID, const std::string& moduleGameName) {
  std::string id = gameID.substr(gameID.find('_') + 1);
  if (!id.empty()) id = StringUtils::FirstCharToUpper(id);
  return id == "Artboard" ? moduleGameName : id;
}

// ---- out of it

void ColoringController::Trigger_ButtonClick_Hide() {
  ModuleGameAnalytics::GameExit();
  if (ExitButton) ExitButton->RemoveListener({this, &ColoringController::Trigger_ButtonClick_Hide});
  ManagerSounds::PlayEffect(cancelClickSound);
  // The smallest leave with the flat hand, and it must not paint as they go.
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Ended && Input::IsOverUi(touch.fingerId)) SC_CommandInvoker->UndoHand(touch);
  SC_ActiveColorSystem->Hide();
  SC_GameUIContoller->HideGameUI();
  if (IsWorthSaving()) return SaveAndLeave();
  ForgetWhenBlank();
  AfterPicture();
}

// The picture stays on the desk until it is taken, and a blank sheet until it is saved.
void ColoringController::SaveAndLeave() {
  _isLeaving = true;
  _activeArtboard->HideHiddenElements();
  auto leavePage = [this] {
    if (HasPages()) AfterPicture();
  };
  auto showOrEnd = [this, page = _activeArtboard->Name(), isPraised = _isApplauded](std::string path) {
    if (!HasPages()) return AfterPicture();
    if (!path.empty()) SC_CategoryLobby->ShowNewPicture(page, isPraised);
  };
  SC_renderArtboard->RenderToGallery(_activeArtboard, {this, leavePage}, {this, showOrEnd});
}

void ColoringController::AfterPicture() {
  _isLeaving = true;
  if (HasPages()) {
    ShowPages();
  } else {
    ClearColoringSystem();
    EndGame();
  }
}

void ColoringController::ShowPages() {
  if (_activeArtboard) ClearColoringSystem();
  _isLeaving = false;
  Speech::ForgetQuestion();  // how to paint
  SC_CategoryLobby->Show();
}

void ColoringController::ClearColoringSystem() {
  Destroy(Ref<SceneObject>(_activeArtboard->object));
  SC_ActiveColorSystem->Clear();
  SC_CommandInvoker->Clear();
  if (dataColoringCategory) dataColoringCategory->UnloadArtboard();
  Assets::FreeUnused();
}

void ColoringController::EndGame() {
  SC_CategoryLobby->SetActive(false);
  SC_ChildHelper->Stop();
  ManagerSounds::UnloadTempAudio();
  GameEndEvent();
}

// ---- a finished page lives; the child may go on

void ColoringController::ApplaudWhenFinished() {
  constexpr double kPause = 1.5;  // seconds without a touch: the child looks at it
  constexpr float kNameFirst = 1;
  if (_isApplauded || Time::Real() - _lastTouch < kPause || !_activeArtboard || !SC_ActiveColorSystem->IsFinished())
    return;
  _isApplauded = true;
  const Deed deed = dataColoringCategory->DeedOf(_activeArtboard->Name());
  SC_ActiveColorSystem->ComeAlive(deed.act);
  if (!deed.voice.empty()) ManagerSounds::PlayEffect(deed.voice, 0, kNameFirst);
  LetThemePlay(*dataColoringCategory);
  _confetti->Play();
  ManagerSounds::PlayEffect("fx_children_cheer");
  const std::string name = dataColoringCategory->SpokenNameOf(_activeArtboard->Name());
  if (!name.empty()) ManagerSounds::PlayEffect(name);
  ManagerSounds::PlayEffect(AnyOf("fx_tx_lumo_success_", 9));
}

void ColoringController::LetThemePlay(const DataColoringCategory& theme) {
  if (const Treat treat = theme.TreatOf(_activeArtboard->Name()); treat.size.x > 0)
    _activeArtboard->GetInChildren<Hero>()->BeEaten(Rect::Around(treat.at, treat.size));
  if (theme.finale) Copy(theme.finale, _activeArtboard->transform);
}

// ---- a kill or an empty battery costs ten seconds at most

bool ColoringController::IsWorthSaving() const {
  return !_isLeaving && _activeArtboard && SC_ActiveColorSystem->hasBeenDrawn &&
         !SC_ActiveColorSystem->IsBlankAgain() && activeGamePlayMode != FUN_PAINTING;
}

void ColoringController::KeepNowAndThen() {
  constexpr double kRest = 2, kLatest = 6;  // seconds
  const double now = Time::Real();
  if (_firstNewsAt && (now - _lastTouch > kRest || now - *_firstNewsAt > kLatest)) KeepNews();
}

// An empty sheet is no picture, though its draft may show what was taken off again.
void ColoringController::ForgetWhenBlank() {
  if (_activeArtboard && SC_ActiveColorSystem->IsBlankAgain()) SC_renderArtboard->BeginNewFile(*_activeArtboard);
}

void ColoringController::KeepNews() {
  ForgetWhenBlank();
  if (!IsWorthSaving() || SC_renderArtboard->KeepDraft(_activeArtboard)) _firstNewsAt.reset();
}

// Who logs out goes to the desktop's menu first, and then the display ends without a word.
void ColoringController::OnAppFocus(bool focused) {
  if (!focused && _firstNewsAt) KeepNews();
}

void ColoringController::OnAppPause(bool paused) {
  if (!paused) return;
  KeepNews();
  SC_renderArtboard->TakeAllNow();
}

// ---- the buttons

void ColoringController::Trigger_ButtonClick_Clear() {
  SC_renderArtboard->BeginNewFile(*_activeArtboard);
  SC_ActiveColorSystem->Clear();
  SC_CommandInvoker->Clear();
  _isApplauded = false;
  ManagerSounds::PlayEffect(cancelClickSound);
}

void ColoringController::Trigger_ButtonClick_Undo() {
  SC_CommandInvoker->Undo();
  ManagerSounds::PlayEffect(cancelClickSound);
  ForgetWhenBlank();
}

void ColoringController::Trigger_ButtonClick_Share() {
  ManagerSounds::PlayEffect(cancelClickSound);
  auto share = [](std::string path) {
    if (!path.empty()) ImageSharePopup::Activate(path, false);
  };
  auto save = [this, share] {
    if (_activeArtboard) SC_renderArtboard->RenderToGallery(_activeArtboard, {}, share);
  };
  ParentalController::Activate(SC_GameUIContoller->Go_ShareButton->transform->Position(), {this, save});
}

// ---- the hand, for a child who hasn't begun

void ColoringController::OnUpdate() {
  if (_isLeaving) return;
  KeepNowAndThen();
  NoticeFirstStroke();
  if (!Input::IsChildBusy()) return ApplaudWhenFinished();
  _lastTouch = Time::Real();
  if (!_firstNewsAt) _firstNewsAt = _lastTouch;
  SC_ChildHelper->Playing();
}

// Or a tap; but a thumb that holds the tablet may lie there from the start.
void ColoringController::NoticeFirstStroke() {
  const Touch& finger = Finger::Now();
  const bool paints = finger.fingerId != -1 && (finger.hasMoved || finger.phase == TouchPhase::Ended);
  if (_activeArtboard && paints && !Finger::IsOverUi() && _activeArtboard->Bounds().Contains(Finger::Place()))
    _hasTouchedPicture = true;
}

void ColoringController::ShowHint() {
  if (SC_CategoryLobby->object->IsActive()) {
    const auto& pages = SC_CategoryLobby->_arrayLobbyIcons;
    auto isNew = [](auto& page) { return page->object->IsActive() && !page->HasOwnPicture(); };
    const auto next = std::ranges::find_if(pages, isNew);
    return SC_ChildHelper->Activate((next == pages.end() ? pages.at(0) : *next)->Position());
  }
  if (!_activeArtboard || _hasTouchedPicture) return;
  SC_ActiveColorSystem->ShowHow(*SC_ChildHelper);
}

}  // namespace lumo::Colouring
