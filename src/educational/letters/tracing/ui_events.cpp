#include "educational/letters/tracing/ui_events.h"

#include "educational/framework/sounds.h"
#include "educational/letters/tracing/audio_sources.h"
#include "educational/letters/tracing/shape.h"
#include "engine/app.h"
#include "framework/ui/popups/loader.h"
#include "framework/ui/popups/parental_controller.h"
#include "toolkit/interaction/asks_again.h"

namespace lumo::Educational::Letters::Tracing {

REGISTER_TYPE(UIEvents)
REGISTER_TYPE(UserInputScreen)
REGISTER_TYPE(SettingsScreen)

static constexpr const char *kMenuLine = "fx_tx_trace_choose", *kBooksLine = "fx_tx_trace_books";

void UIEvents::OnFirstFrame() {
  Sounds::Play(kMenuLine);
  AsksAgain::Of(menu, {kBooksLine, kMenuLine});  // and what the books are for
}

bool UIEvents::SelectCatalogue(const std::string& shapesManagerReference) {
  if (isGameLoaded) return false;
  if (shapesManagerReference.empty()) {
    Log::Error("Empty Shapes Manager Reference in the Button Component");
    return false;
  }
  if (!ShapesManager::Named(shapesManagerReference)) {
    Log::Warning("shapesManagerReference is null");
    return false;
  }
  ShapesManager::shapesManagerReference = shapesManagerReference;
  return true;
}

void UIEvents::Trigger_ButtonClick_LoadGame(const std::string& shapesManagerReference) {
  if (isGameLoaded && Device::IsDevelopmentBuild()) Log::Error("Game loading already stated");
  if (!SelectCatalogue(shapesManagerReference)) return;
  Sounds::Play("fx_successhigh1");
  ShapesManager::selectedShapeID = 0;
  LoadGameScene();
}

void UIEvents::LoadAlbumSceneOf(const std::string& shapesManagerReference) {
  if (SelectCatalogue(shapesManagerReference)) LoadScreen("Album");
}

void UIEvents::LoadAlbumScene() {
  if (Get<UserTraceInput>()) return LoadUserInputScene();
  if (!ShapesManager::Named(ShapesManager::shapesManagerReference))
    return Log::Warning("CurrentShapesManager  is null");
  LoadScreen("Album");
}

void UIEvents::AlbumShapeEvent(int ID) {
  Ref<ShapesManager> catalogue = ShapesManager::Named(ShapesManager::shapesManagerReference);
  if (!catalogue) return Log::Warning("active shape manager is null");
  if (isGameLoaded || (DataManager::IsShapeLocked(ID, *catalogue) && !catalogue->testMode)) return;
  ShapesManager::selectedShapeID = ID;
  LoadGameScene();
}

void UIEvents::LoadTypedText(const std::string& text) {
  if (isGameLoaded) return;
  if (!CompoundShape::CanDraw(text)) return AudioSources::PlayLockedSFX();
  if (!Get<UserTraceInput>()) object->Add<UserTraceInput>();
  Get<UserTraceInput>()->text = text;
  LoadGameScene();
}

void UIEvents::LoadSettingsScene() {
  ParentalController::Activate(menu->transform->Find("Settings")->Position(),
                               {this, [this] { LoadScreen("Settings"); }});
}

void UIEvents::LoadGameScene() {
  _cameFromMenu = _screen.empty();
  LoadScreen("Game");
  isGameLoaded = true;
}

void UIEvents::LoadScreen(const std::string& scene) {
  if (isGameLoaded) return;
  for (const char* line : {kMenuLine, kBooksLine}) Sounds::Stop(line);
  UnloadScreen();
  _screen = scene;
  menu->SetActive(false);
  Loader::Show("TEXT_LOADING");
  _load = Scenes::Load(scene);
  _load.OnDone(Callback<bool>(this, [this, scene](bool loaded) {
    Loader::Hide();
    if (scene != _screen) return;
    if (loaded) return backButton->SetActive(true);
    _screen.clear();
    ShowMenu();
  }));
}

void UIEvents::UnloadScreen() {
  const std::string screen = std::exchange(_screen, {});
  const bool isComing = !screen.empty() && !_load.IsDone();
  if (isComing || Scenes::IsLoaded(screen)) Scenes::Unload(screen);  // it is gone already when the app ends
}

void UIEvents::LoadMainScene() {
  if (_screen.empty()) return;
  Sounds::Play("fx_page17");
  UnloadScreen();
  ShowMenu();
}

void UIEvents::GoBack() {
  if (!isGameLoaded || _cameFromMenu) return LoadMainScene();
  Sounds::Play("fx_page17");
  isGameLoaded = false;
  LoadAlbumScene();
}

void UIEvents::LeaveApp() { App::Quit(); }

void UIEvents::DestroyUserTraceInput() {
  if (Ref<Component> typed = Get<UserTraceInput>()) Destroy(typed);
}

void UIEvents::ShowMenu() {
  isGameLoaded = false;
  DestroyUserTraceInput();
  menu->SetActive(true);
  backButton->SetActive(false);
}

void UIEvents::OnDestroy() {
  for (const char* line : {kMenuLine, kBooksLine}) Sounds::Stop(line);
  if (!_screen.empty()) Loader::Hide();
  UnloadScreen();
}

void UserInputScreen::OnFirstFrame() {
  if (Ref<UserTraceInput> typed = FindFirst<UserTraceInput>()) inputField->SetText(typed->text);
}

void UserInputScreen::StartClickEvent() {
  if (!CompoundShape::CanDraw(inputField->text)) inputField->SetText("");  // then it tells again what to type
  FindFirst<UIEvents>()->LoadTypedText(inputField->text);
}

void SettingsScreen::ToggleTracingMode() {
  using enum ShapesManager::TracingMode;
  if (resetDialog->visible) return;
  DataManager::SaveTracingModeValue(DataManager::GetTracingModeValue() == FILL ? LINE : FILL);
  OnChosen();
}

void SettingsScreen::ToggleMusic() {
  if (resetDialog->visible) return;
  DataManager::SaveMusicMuteValue(!DataManager::IsMusicMuted());
  OnChosen();
}

void SettingsScreen::ToggleEffects() {
  if (resetDialog->visible) return;
  DataManager::SaveSFXMuteValue(!DataManager::IsSFXMuted());
  OnChosen();
}

void SettingsScreen::ResetGame() {
  if (!resetDialog->visible) return;
  DataManager::ResetGame();
  OnChosen();
  resetDialog->Hide();
}

void SettingsScreen::OnChosen() {
  AudioSources::PlayButtonClickSFX();
  AudioSources::PlayBackgroundMusic();
  ShowChoices();
}

void SettingsScreen::ShowChoices() {
  lineModeMark->SetActive(DataManager::GetTracingModeValue() == ShapesManager::TracingMode::LINE);
  musicMark->SetActive(!DataManager::IsMusicMuted());
  effectsMark->SetActive(!DataManager::IsSFXMuted());
}

}  // namespace lumo::Educational::Letters::Tracing
