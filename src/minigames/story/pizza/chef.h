#pragma once

#include "engine/puppet/puppet.h"
#include "minigames/story/pizza/ingredients.h"
#include "toolkit/effects/floating_item.h"

namespace lumo::Story {

// The chef's thought: two dots and a cloud with an ingredient in it.
class MessageBox_PizzaCooking : public Component {
  FIELDS(Component, _ingredientIcon, _cloud, _cloudScaleAmplitude, _animationDuration)
  void Init();
  void Show(const Ref<Ingredient_PizzaCooking>& ingredient);
  void Hide();

 private:
  Routine Open();
  Routine Close();
  Ref<Transform> Dot(size_t index) const { return _floatingItems->Items().at(index)->transform; }

  Ref<SpriteRenderer> _ingredientIcon;
  Ref<Transform> _cloud;
  float _cloudScaleAmplitude = 1.06f, _animationDuration = 0.8f;
  Ref<FloatingItemsContainer> _floatingItems;
};

class ItemChef_PizzaCooking : public Component {
  FIELDS(Component, _messageBox, _chatBox, _animator, _minTimer, _maxTimer)
  bool IsSpawned = false;

  void Init();
  void Spawn();
  // The sauce first, then the cheese, then any of those that are left.
  Ref<Ingredient_PizzaCooking> DemandIngredient(const std::vector<Ref<Ingredient_PizzaCooking>>& ingredients);
  void HideMessageBox() { _messageBox->Hide(); }
  void GetReadyToMakePizzaAnimation();
  void PlayIdleAnimation() { _animator->Rest(); }
  void SetIsChoosingIngredients(bool choosing) { _isChoosingIngredients = choosing; }  // he smiles now and then
  void OnUpdate() override;

 private:
  Routine JumpIn();
  Routine Greet();
  void UpdateTimer() { _timer = Random::Range(_minTimer, _maxTimer); }

  Ref<MessageBox_PizzaCooking> _messageBox;
  Ref<Transform> _chatBox;
  Ref<Puppet> _animator;
  float _minTimer = 4, _maxTimer = 8, _timer = 0;
  bool _isChoosingIngredients = false;
};

}  // namespace lumo::Story
