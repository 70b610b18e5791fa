#pragma once

#include "framework/core/game_controller_base.h"
#include "framework/ui/buttons/button_toggle.h"
#include "modules/instruments/song_bird.h"

namespace lumo::Instruments {

// The instruments laid out for one class of device, in the order in which they come.
class InstrumentsPack : public Component {
  FIELDS(Component, _instrumentsList)
  std::vector<Ref<InstrumentBase>> _instrumentsList;
};

// One instrument is on the stage; the next has its sounds ready and slides in at the press of a button.
class MusicalInstrumentGamePlayController : public Component {
  FIELDS(Component, _instrumentPackPhone, _instrumentPackTablet, SC_ModeSelectButton, _place, _lastPlace, _songBird)
  METHODS(Component, Trigger_ButtonClick_NextInstrument, Trigger_ButtonClick_ChangeMusicMode,
          Trigger_ButtonClick_ExitGame)
  Event<> OnGameEndEvent;
  Routine StartGame(Ref<ModuleGameData> game);
  void Trigger_ButtonClick_NextInstrument();
  void Trigger_ButtonClick_ChangeMusicMode(bool mode);
  void Trigger_ButtonClick_ExitGame();
  void OnWake() override;

 private:
  void SelectInstrument(Ref<InstrumentBase> instrument);
  Routine ActivateInstrument(Ref<InstrumentBase> instrument);
  void ShowPlace(const Ref<Sprite>& place);
  Ref<InstrumentBase> GetNextInstrument() const;

  Ref<InstrumentsPack> _instrumentPackPhone, _instrumentPackTablet;
  std::vector<Ref<InstrumentBase>> _instrumentPackList;
  Ref<ButtonToggle> SC_ModeSelectButton;
  Ref<InstrumentBase> _activeInstrument, _nextInstrument;
  Ref<SpriteRenderer> _place, _lastPlace;
  Ref<SongBird> _songBird;
  bool _canInteract = false;
};

// The instruments are played in the module's own scene, which goes when the child leaves.
class MusicalInstrumentController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _testData)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;
  void OnFirstFrame() override;

 private:
  Routine LoadMusicalInstrumentLevelGame(Ref<ModuleGameData> game);
  void OnGameExit();

  Ref<ModuleGameData> _testData;  // played when the scene is opened without a lobby
};

}  // namespace lumo::Instruments
