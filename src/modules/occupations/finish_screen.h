#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "framework/ui/item_particle_system.h"
#include "modules/occupations/trade.h"

namespace lumo::Occupations {

// After the work is done: three other trades to choose from, or the way out of the module.
class FinishScreen : public Component {
  FIELDS(Component, _panel, _particleGift, _starsParticle, _characterButtonList, _rotatingImage, _xButton,
         _buttonClickSound)
  METHODS(Component, OnXButtonClicked)
 public:
  void Show();
  void Hide();  // at once; it can be shown again
  void OnXButtonClicked();

 private:
  void SetRandomThumbnails();
  Routine Open();
  void ButtonScaleInvoker();
  Routine ReLoadScene(CharacterType selectedCharacter, Vec3 pos);

  Ref<Transform> _panel, _rotatingImage;
  Ref<ItemParticleSystem> _particleGift, _starsParticle;
  std::vector<Ref<ButtonScale>> _characterButtonList;
  Ref<ButtonScale> _xButton;
  std::string _buttonClickSound;
};

}  // namespace lumo::Occupations
