#pragma once

#include "minigames/rocket/builder/rocket.h"

namespace lumo::RocketAdventure {

class ItemTrafficLight_RocketAdventurePart1 : public Component {
  FIELDS(Component, _shadow, _hideParticles, _lightings)
  Routine Show();  // drops from the sky
  void Hide();
  void LightNext() { _lightings.at(_lit++)->SetActive(true); }

 private:
  Ref<Transform> _shadow;
  Ref<ItemParticleSystem> _hideParticles;
  std::vector<Ref<SceneObject>> _lightings;
  size_t _lit = 0;
};

class ItemStarButton_RocketAdventurePart1 : public Component {
  FIELDS(Component, _collider, _disabled, _enabled, _hideParticles)
  Tween Show();
  void Hide();
  void EnableAsBtn() { _isEnabled = true; }
  bool IsEnabled() const { return _isEnabled; }
  bool TryClick();  // once in each launch

 private:
  void Light(bool on);

  Ref<Collider> _collider;
  Ref<SceneObject> _disabled, _enabled;  // its dark and its lit look
  Ref<ItemParticleSystem> _hideParticles;
  bool _isEnabled = false;
};

// Three stars to press, in any order: each lights a bulb, says the next number and makes the rocket rumble more.
class RocketStarter_RocketAdventurePart1 : public Component {
  FIELDS(Component, _traffincLight, _btnPressedParticles, _buttons)
  void ShowStuff(const Ref<ItemRocket_RocketAdventurePart1>& rocket);
  Ref<ItemStarButton_RocketAdventurePart1> NextButton() const;  // none while nothing is to be pressed
  void OnUpdate() override;

 private:
  Routine Show();
  void Pressed(Vec3 at);
  Routine HideStuff();

  Ref<ItemTrafficLight_RocketAdventurePart1> _traffincLight;
  Ref<ItemParticleSystem> _btnPressedParticles;
  std::vector<Ref<ItemStarButton_RocketAdventurePart1>> _buttons;
  Ref<ItemRocket_RocketAdventurePart1> _currentRocket;
  int _step = 0;
};

}  // namespace lumo::RocketAdventure
