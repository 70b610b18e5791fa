// Starts a pet's yard or its train without lobby and loader: `make inspect SCENE=TryPets`. A release has none of this.
#ifndef NDEBUG

#include "pets/train/train.h"
#include "pets/yard/pets_controller.h"

namespace lumo::Pets {

class PetsEditorStarter : public Component {
  FIELDS(Component, scriptable, _parallaxData, _camera, _menu, _exitButtonTemplate)
  METHODS(Component, StartYard, StartTrain)

  void StartYard() { StartRoutine(PlayInYard()); }
  void StartTrain() { StartRoutine(RideAlone()); }

 private:
  static constexpr const char *kYard = "Pets", *kTrain = "MiniGame_Pets_Parallax";

  Routine PlayInYard() {
    _menu->SetActive(false);
    _camera->SetActive(false);  // the yard has its own
    co_await Scenes::Load(kYard);
    auto yard = FindFirst<MiniGame_Pets_Yard>();
    Ref<AbstractExitButton> exitButton = Copy(_exitButtonTemplate, yard->transform);
    yard->StartGameWithPet(scriptable, exitButton);
    exitButton->Show();
    yard->GameExitEvent.Add(this, [](GameParameterBuilder) { Scenes::Unload(kYard); });
    co_await WhileThereIs(kYard);
  }

  Routine RideAlone() {
    _menu->SetActive(false);
    co_await Scenes::Load(kTrain);
    auto train = FindFirst<MiniGamePetsParallax>(true);
    train->InitData(scriptable->Pet, _parallaxData);
    train->ActivateScene();
    co_await WhileThereIs(kTrain);
  }

  Routine WhileThereIs(std::string scene) {
    co_await Until([scene] { return !Scenes::IsLoaded(scene); });
    ManagerSounds::StopAllSounds();
    _camera->SetActive(true);
    _menu->SetActive(true);
  }

  Ref<Pets_Yard_Scriptable> scriptable;
  Ref<PetsParallaxScriptable> _parallaxData;
  Ref<SceneObject> _camera, _menu;
  Ref<AbstractExitButton> _exitButtonTemplate;
};
REGISTER_TYPE(PetsEditorStarter)

}  // namespace lumo::Pets

#endif
