#pragma once

#include "minigames/story/pizza/ingredients.h"
#include "toolkit/effects/effects.h"

namespace lumo::Story {

class ItemPizza_PizzaCooking;
class PizzaBox_PizzaCooking;

// What the pizza also is while it is carried to the oven.
class DragablePizza_PizzaCooking : public StoryDragItem {
 public:
  Ref<ItemPizza_PizzaCooking> AsPlace;
  float CookDuration = 0;
  bool IsBaked = false;

  void Enable(const Ref<ItemPizza_PizzaCooking>& pizza, float cookDuration);
};

// One object for all pizzas of a game. It reports each ingredient that has landed on it.
class ItemPizza_PizzaCooking : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, _dough, _rawDough, _cookedDough, _samiBakedDoughColor, _cheeseRenderer, _sauceRenderer,
         _slicedIngredients, _takeParticles, _onPizzaBakedParticles, _sliceEffect, _pizzaTaker, _pizzaTakerHandle,
         _cookDuration, _bounceDur, _bounceStrength, _bounceStrengthDough, _bounceDoughDur, _takerEase, _douhEase,
         _rotateAngle, _scaleDownPercentage, _animationDuration, _moveOffset, _jumpStrength, _posTime, _duration,
         _scaleTimePosOffset, _fullDuration)
  Event<Ref<Ingredient_PizzaCooking>> takeCallback;

  void Init() override;
  Routine Spawn();  // over when it lies on the table
  void SetCheeseSprite(const Ref<Sprite>& sprite) { _cheeseRenderer->sprite = sprite; }
  void SetSauceSprite(const Ref<Sprite>& sprite) { _sauceRenderer->sprite = sprite; }
  void Touching() override;
  void Take(const Ref<ItemDrag>& item) override;

  Tween ResizeBeforeConvert() { return Tween::Scale(this, 1.1f, 1); }
  void ConverToDragable();
  void GotoFire();
  bool IsBaked() const { return _asDragable && _asDragable->IsBaked; }
  Routine PlayOnBakeFxes();
  Routine GotoBox(Ref<PizzaBox_PizzaCooking> box);  // over when it lies in it
  void ConvertToItemPlace();
  Ref<Transform> Dough() const { return _dough->transform; }  // with all that lies on it

 private:
  Ref<SlicedIngredient_PizzaCooking> GetRecievedIngredient(const Ref<Ingredient_PizzaCooking>& ingredient) const;
  void IngredientLanded(const Ref<Ingredient_PizzaCooking>& ingredient);
  void StartCookAnimation();
  void BakeDough(float duration);
  void StopCookAnimation(float duration);
  void StartFloatInFirePlaceAfterBake();
  Tween StopFloatInFirePlace();

  Ref<SpriteRenderer> _dough, _cheeseRenderer, _sauceRenderer;
  Ref<Sprite> _rawDough, _cookedDough;
  Color _samiBakedDoughColor;
  std::vector<Ref<SlicedIngredient_PizzaCooking>> _slicedIngredients;
  Ref<ParticleElement> _takeParticles;
  Ref<ItemParticleSystem> _onPizzaBakedParticles;
  Ref<SceneObject> _sliceEffect, _pizzaTakerHandle;
  Ref<SpriteRenderer> _pizzaTaker;  // the peel
  float _cookDuration = 4;
  float _bounceDur = 0.3f, _bounceStrength = 0.4f, _bounceStrengthDough = 0.6f, _bounceDoughDur = 0.4f;
  Ease _takerEase = kDefaultEase, _douhEase = kDefaultEase;  // of the peel's bounce and of the dough's
  float _rotateAngle = 4, _animationDuration = 1.6f;         // in the oven
  int _scaleDownPercentage = 92;
  float _moveOffset = 1.5f, _jumpStrength = 10, _posTime = 0.13f, _duration = 0.7f;  // on the way to the box
  float _scaleTimePosOffset = 0.28f, _fullDuration = 1;

  Ref<DragablePizza_PizzaCooking> _asDragable;
  Ref<Transform> _startParent;
  Vec3 _posOnTable;
  int _currentIngredientRecievedCount = 0;
};

}  // namespace lumo::Story
