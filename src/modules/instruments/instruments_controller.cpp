#include "modules/instruments/instruments_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/shared_scene_resources.h"
#include "framework/ui/audio/manager_sounds.h"
#include "framework/ui/utils.h"

namespace lumo::Instruments {

REGISTER_TYPE(InstrumentsPack)
REGISTER_TYPE(MusicalInstrumentGamePlayController)
REGISTER_TYPE(MusicalInstrumentController)

void MusicalInstrumentController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  CallLater(_loadGameDelay, {this, [this] { StartRoutine(LoadMusicalInstrumentLevelGame(_activeModuleGame)); }});
}

void MusicalInstrumentController::OnFirstFrame() {
  if (!_isInitialized && object->scene() == Scenes::Active()) StartRoutine(LoadMusicalInstrumentLevelGame(_testData));
}

Routine MusicalInstrumentController::LoadMusicalInstrumentLevelGame(Ref<ModuleGameData> game) {
  auto play = FindFirst<MusicalInstrumentGamePlayController>();
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  co_await play->StartGame(game);
  ManagerSounds::PlayEffect("fx_tx_instruments_play");
  if (!_exitButtonTemplate) co_return;
  _exitButtonInstance = Copy(_exitButtonTemplate, play->transform);
  _exitButtonInstance->AddListener({this, &MusicalInstrumentController::OnGameExit});
  _exitButtonInstance->Show();
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
}

void MusicalInstrumentController::OnGameExit() {
  _exitButtonInstance->RemoveAllListeners();
  _exitButtonInstance->Hide();
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, GameParameterBuilder::Empty());
  ModuleGameAnalytics::GameExit();
  ManagerSounds::PlayEffect("fx_tx_bye_bye");
  UnloadOwnScene();
}

void MusicalInstrumentGamePlayController::OnWake() {
  constexpr float longestTablet = 1.5f;  // a wider picture has no room for listeners above a tablet's instruments
  const bool isPhone = Utils::GetDeviceType() == MobileDeviceType::PHONE || Screen::Aspect() >= longestTablet;
  _instrumentPackList = (isPhone ? _instrumentPackPhone : _instrumentPackTablet)->_instrumentsList;
  Destroy(Ref<SceneObject>((isPhone ? _instrumentPackTablet : _instrumentPackPhone)->object));
  for (auto& instrument : _instrumentPackList) {
    instrument->SetActive(false);
    instrument->OnInstrumentDeactivateEvent.Add(this, [this] { _canInteract = true; });
    instrument->OnKeyPlayedEvent.Add(_songBird, &SongBird::Hear);
  }
}

Routine MusicalInstrumentGamePlayController::StartGame(Ref<ModuleGameData> game) {
  auto first = std::ranges::find(_instrumentPackList, game, [](auto& each) { return each->_moduleGameData; });
  if (first == _instrumentPackList.end()) {
    Log::Error("No instrument for " + game->DisplayName());
    co_return;
  }
  co_await (*first)->LoadSoundPack();
  _place->sprite = (*first)->_place;
  co_await ActivateInstrument(*first);
  _songBird->FlyTo(*first);
  _canInteract = true;
}

Routine MusicalInstrumentGamePlayController::ActivateInstrument(Ref<InstrumentBase> instrument) {
  _activeInstrument = instrument;
  _nextInstrument = GetNextInstrument();
  instrument->SetActive(true);
  SC_ModeSelectButton->SetActive(instrument->ShowMusicSwitch());
  SC_ModeSelectButton->SetActiveState(instrument->ActiveDataPackIndex() == 0);
  instrument->SelectDataPack(instrument->ActiveDataPackIndex());
  co_await _nextInstrument->LoadSoundPack();
}

Ref<InstrumentBase> MusicalInstrumentGamePlayController::GetNextInstrument() const {
  auto next = std::ranges::find(_instrumentPackList, _activeInstrument) + 1;
  return next == _instrumentPackList.end() ? _instrumentPackList.front() : *next;
}

void MusicalInstrumentGamePlayController::Trigger_ButtonClick_NextInstrument() {
  if (_canInteract && _nextInstrument->IsLoadFinished()) SelectInstrument(_nextInstrument);
}

void MusicalInstrumentGamePlayController::SelectInstrument(Ref<InstrumentBase> instrument) {
  if (instrument == _activeInstrument) return;
  _canInteract = false;
  _activeInstrument->SlideOutLeft();
  ManagerSounds::PlayEffect("fx_swoosh1");
  StartRoutine(ActivateInstrument(instrument));
  _activeInstrument->SlideInRight();
  _songBird->FlyTo(_activeInstrument);
  ShowPlace(instrument->_place);
}

void MusicalInstrumentGamePlayController::ShowPlace(const Ref<Sprite>& place) {
  constexpr float kFadeSeconds = 0.7f;
  _lastPlace->sprite = std::exchange(_place->sprite, place);
  _place->color.a = 0;
  Tween::Fade(_place, 1, kFadeSeconds).OnComplete(this, [this] { _lastPlace->sprite = nullptr; });
}

void MusicalInstrumentGamePlayController::Trigger_ButtonClick_ChangeMusicMode(bool mode) {
  ManagerSounds::PlayEffect("fx_page17");
  _activeInstrument->SelectDataPack(mode ? 0 : 1);
}

void MusicalInstrumentGamePlayController::Trigger_ButtonClick_ExitGame() {
  OnGameEndEvent.Raise();
  ManagerSounds::PlayEffect("fx_page17");
}

}  // namespace lumo::Instruments
