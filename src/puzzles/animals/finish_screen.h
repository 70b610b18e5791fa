#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/item_particle_system.h"
#include "puzzles/items/item_object.h"

namespace lumo::Puzzles {

struct Animals_Thumbnails {
  std::string animal_name;  // the line that says it
  std::string animal_ID;
  Ref<Sprite> S_animalSprite;
};

// After an animal's six puzzles: other animals to go on with.
class Animals_FinishScreen : public Component {
  FIELDS(Component, _BS_arrayButtonScale, _I_rotatingImage, _rotationTime, _IPS_particleGift, _IPS_particleClicked,
         GO_ScreenContainer, GO_backgroundContainer, _I_caredFor)
  std::vector<Ref<ButtonScale>> _BS_arrayButtonScale;
  Event<std::string> OnNewSelected;
  Event<> OnAppeared;

  void Init(const std::vector<Ref<ItemObject>>& animals);
  void SetRandomThumbnails(const std::string& ID);  // of any animals but this one, which is celebrated
  void Show() { StartRoutine(Enter()); }
  void Hide();
  std::string GetThumbnailPattern() { return std::exchange(_suggestionPattern, {}); }  // all offered since last asked

 private:
  Routine Enter();
  void RotateImage();
  void ButtonScaleInvoker();
  Routine StartNew(Animals_Thumbnails animal, Ref<ButtonScale> button);
  void EnableButtons(bool enabled);

  std::vector<Animals_Thumbnails> _AT_arrayThumbnails;
  Ref<Transform> _I_rotatingImage;
  float _rotationTime = 20;
  Ref<ItemParticleSystem> _IPS_particleGift, _IPS_particleClicked;
  Ref<SceneObject> GO_ScreenContainer, GO_backgroundContainer;
  Ref<Image> _I_caredFor;
  std::string _suggestionPattern;
};

}  // namespace lumo::Puzzles
