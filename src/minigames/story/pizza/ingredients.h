#pragma once

#include "toolkit/story/story_game.h"

namespace lumo::Story {

enum class IngredientType {
  TomatoSauce = 1,
  Ham,
  Mushroom,
  Olive,
  Pineapple,
  Salami,
  Cheese,
  Herbs,
  PepperRed,
  PepperYellow,
  Tomato,
  Onion,
  Bacon
};

// Its objectID is empty while it waits in the frame, "pizza" while the chef asks for it, then "used".
class Ingredient_PizzaCooking : public StoryDragItem {
  FIELDS(StoryDragItem, _dragParticles, _renderer, _type)
  bool IsSpawned = false;

  Ref<Sprite> Icon() const { return _renderer->sprite; }
  IngredientType Type() const { return _type; }
  float RendererHeight() const { return _renderer->WorldBounds().Size().y; }
  void SetNewSprite(const Ref<Sprite>& sprite) { _renderer->sprite = sprite; }

  void Init() override;
  void EmplaceInFrame(const Ref<Transform>& parent, Vec2 point);
  void Spawn();
  void OnPizzaEnter(const Ref<Transform>& pizza);
  void Hide(bool anim) override;

 private:
  Ref<Renderer> Picture() const override { return _renderer; }
  void SetCarried(bool carried) override;

  Ref<ItemParticleSystem> _dragParticles;
  Ref<SpriteRenderer> _renderer;
  IngredientType _type = IngredientType::TomatoSauce;
};

// Holds the ingredients of one pizza in a column.
class IngredientsFrame_PizzaCooking : public Component {
  FIELDS(Component, _renderer, _maxHeightIngredient)
  bool IsSpawn = false;
  void Init() { _pitch = _maxHeightIngredient->RendererHeight(); }
  void Spawn(size_t ingredientCount);
  void Populate(const std::vector<Ref<Ingredient_PizzaCooking>>& ingredients);  // from the bottom up

 private:
  Ref<SpriteRenderer> _renderer;
  Ref<Ingredient_PizzaCooking> _maxHeightIngredient;
  float _pitch = 0;
};

// An ingredient as it lies on the pizza; its children are the slices.
class SlicedIngredient_PizzaCooking : public Component {
  FIELDS(Component, _type)
  IngredientType Type() const { return _type; }
  void Init();
  void Show(int layerNumOnPizza);
  void Hide() { SetActive(false); }

 private:
  IngredientType _type = IngredientType::TomatoSauce;
  std::vector<Ref<SpriteRenderer>> _slicesRenderers;
  int _startingLayerOrder = 0;
};

}  // namespace lumo::Story
