#pragma once

#include "framework/core/game_controller_base.h"
#include "pets/bath/bath.h"
#include "pets/yard/yard.h"

namespace lumo::Pets {

struct PetsData {
  Ref<ModuleGameData> dataGames;
  Ref<Pets_Yard_Scriptable> PYD_data;
  RECORD(dataGames, PYD_data)
};

// Starts the yard with the pet of the tapped tile.
class PetsController : public GameControllerBaseOf<ModuleStartData> {
  FIELDS(GameControllerBase, _arrayPetsData)
  void StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) override;

 private:
  Routine LoadPetsGame();
  void OnGameExit(GameParameterBuilder parameterBuilder);

  std::vector<PetsData> _arrayPetsData;
};

// Takes the child from the yard to the bath or the train and back, behind a fade. The yard is only hidden meanwhile;
// the bath stays loaded once it was visited.
class PetsSceneLoader : public Component {
  FIELDS(Component, _fadeImage, _petsAssetReferenceList, _yardReference)
  static void LoadTubScene() { _Instance->Switch(_Instance->ToBath()); }
  static void UnloadTubScene() { _Instance->Switch(_Instance->FromBath()); }
  static void LoadParallaxScene() { _Instance->Switch(_Instance->ToTrain()); }
  static void UnloadParallaxScene();
  static bool IsSwitching() { return _Instance && _Instance->_switch.IsRunning(); }
  void OnWake() override;

 private:
  void Switch(Routine way);
  Routine DoFade(bool cover);
  Routine ShowYard(Ref<ManagerDirt> dirtFromBath);
  Routine ToBath();
  Routine FromBath();
  Routine ToTrain();
  Routine FromTrain();

  static inline Ref<PetsSceneLoader> _Instance;
  Ref<Image> _fadeImage;
  std::vector<Ref<PetsParallaxScriptable>> _petsAssetReferenceList;  // one for each kind of pet
  Ref<MiniGame_Pets_Yard> _yardReference;
  Ref<MiniGame_Pets_Tub> _petsTubReference;
  RoutineHandle _switch;
};

}  // namespace lumo::Pets
