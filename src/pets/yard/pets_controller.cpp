#include "pets/yard/pets_controller.h"

#include "framework/core/analytics/module_game_analytics.h"
#include "framework/core/scene_loader.h"
#include "framework/core/shared_scene_resources.h"
#include "pets/train/train.h"

namespace lumo::Pets {

REGISTER_TYPE(PetsController)
REGISTER_TYPE(PetsSceneLoader)

static const std::string kBathScene = "MiniGame_Pets_Tub", kTrainScene = "MiniGame_Pets_Parallax";

void PetsController::StartModuleGameplay(const std::shared_ptr<ModuleStartData>& moduleStartData) {
  _activeModuleGame = moduleStartData->ModuleGame();
  FinishLoadingSceneEvent.Raise(_activeModuleGame, _moduleData);
  ModuleGameAnalytics::GameStart(_activeModuleGame);
  StartRoutine(LoadPetsGame());
}

Routine PetsController::LoadPetsGame() {
  co_await Seconds(_loadGameDelay);
  auto category = std::ranges::find(_arrayPetsData, _activeModuleGame, &PetsData::dataGames);
  if (category == _arrayPetsData.end()) {
    Log::Error("No pet for " + _activeModuleGame->DisplayName());
    co_return OnGameExit({});
  }
  auto yard = FindFirst<MiniGame_Pets_Yard>();
  SharedSceneResources::SetPhysicsRaycasterActive(true);
  _exitButtonInstance = Copy(_exitButtonTemplate, yard->transform);
  yard->StartGameWithPet(category->PYD_data, _exitButtonInstance);
  _exitButtonInstance->Show();
  yard->GameExitEvent.Add(this, &PetsController::OnGameExit);
  StartGameplayEvent.Raise(_activeModuleGame, _moduleData);
  MiniGame_PetsAnalytics::SetGameIDAndType(ModuleGameAnalytics::CurrentGameID.value_or(""),
                                           ModuleGameAnalytics::AgeAndHandPreferences());
  MiniGame_PetsAnalytics::TrackYard();
}

void PetsController::OnGameExit(GameParameterBuilder parameterBuilder) {
  Play("fx_tx_bye_bye");
  SharedSceneResources::SetPhysicsRaycasterActive(false);
  if (_exitButtonInstance) _exitButtonInstance->Hide();
  ExitFromGameplayEvent.Raise(_activeModuleGame, _moduleData, parameterBuilder);
  ModuleGameAnalytics::GameExit(parameterBuilder);
  SceneLoader::UnloadSceneAsync(kBathScene);
  UnloadOwnScene();
}

void PetsSceneLoader::OnWake() {
  if (_Instance) return Destroy(Ref<SceneObject>(object));
  _Instance = this;
}

// A developer may try the train alone: then there is no yard to go back to.
void PetsSceneLoader::UnloadParallaxScene() {
  if (!_Instance) return void(Scenes::Unload(kTrainScene));
  _Instance->Switch(_Instance->FromTrain());
}

// Two fingers may press two buttons in one frame: the first way is taken.
void PetsSceneLoader::Switch(Routine way) {
  if (!IsSwitching()) _switch = StartRoutine(std::move(way));
}

// The cover keeps taps off, but not drags: those are switched off beside it.
Routine PetsSceneLoader::DoFade(bool cover) {
  constexpr float seconds = 0.4f;
  co_await NextFrame();  // what is let go below asks IsSwitching()
  _fadeImage->SetActive(true);
  ManagerInteractions::SetState(false);
  Tween::Fade(_fadeImage, cover ? 1 : 0, seconds);
  co_await Seconds(seconds);
  if (cover) co_return;
  _fadeImage->SetActive(false);
  ManagerInteractions::SetState(true);
}

Routine PetsSceneLoader::ShowYard(Ref<ManagerDirt> dirtFromBath) {
  WantPicturesBelow(*_yardReference->object);  // those of the bath or the train took their room
  co_await Until(ArePicturesThere);
  _yardReference->ActivateScene(dirtFromBath);
  co_await DoFade(false);
  _yardReference->AfterSceneActivation();
}

// Where it can't be loaded, the child is back in the yard; so with the train.
Routine PetsSceneLoader::ToBath() {
  co_await DoFade(true);
  _yardReference->DeactivateScene();
  Ref<PetFigure> pet = _yardReference->GetCurrentPet()->figure;
  if (!_petsTubReference) {
    co_await Scenes::Load(kBathScene);
    _petsTubReference = FindFirst<MiniGame_Pets_Tub>(true);
    if (!_petsTubReference) {
      co_await ShowYard(nullptr);
      co_return;
    }
    _petsTubReference->Init(pet->profile);
  }
  _petsTubReference->SetCharacter(pet->dirt->GetIndex(), pet->dirt->GetAlpha());
  _petsTubReference->ActivateScene();
  co_await DoFade(false);
}

Routine PetsSceneLoader::FromBath() {
  co_await DoFade(true);
  _petsTubReference->DeactivateScene();
  co_await ShowYard(_petsTubReference->GetTubPet()->figure->dirt);
}

Routine PetsSceneLoader::ToTrain() {
  Play("fx_page11", 0.7f);
  co_await DoFade(true);
  Ref<PetProfile> pet = _yardReference->GetCurrentPet()->figure->profile;
  auto data = std::ranges::find(_petsAssetReferenceList, pet->petType, [](auto& each) { return each->petType; });
  _yardReference->DeactivateScene();
  co_await Scenes::Load(kTrainScene);
  auto train = FindFirst<MiniGamePetsParallax>(true);
  if (!train) {
    co_await ShowYard(nullptr);
    co_return;
  }
  train->InitData(pet, *data);
  co_await DoFade(false);
  train->ActivateScene();
}

Routine PetsSceneLoader::FromTrain() {
  co_await DoFade(true);
  co_await Scenes::Unload(kTrainScene);
  Assets::FreeUnused();
  co_await ShowYard(nullptr);
}

}  // namespace lumo::Pets
