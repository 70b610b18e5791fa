#pragma once

#include "minigames/story/pizza/chef.h"
#include "minigames/story/pizza/pizza.h"
#include "minigames/story/pizza/stations.h"

// Pizza cooking: the chef asks for sauce, cheese and two toppings; the pizza goes into the oven, then into a box that
// the child closes. Four pizzas, which are eaten together in the end.

namespace lumo::Story {

class Minigame_PizzaCooking : public StoryGame {
  FIELDS(StoryGame, _celebrateParticles, _readyToBakeParticles, _ingredientsFrame, _chef, _pizza, _pizzaBox, _fire,
         _souce, _cheese, _ingredients, _souceSpritesOnFrame, _souceSpritesSliced, _cheeseSpritesOnFrame,
         _cheeseSpritesSliced, _plates)
  enum class StageState { Ingredients, CookPizza, Done, Box };
  using Ingredients = std::vector<Ref<Ingredient_PizzaCooking>>;

  void Init() override;
  void OnFirstFrame() override;
  static Ingredients getSimpleIngredients(Ingredients pool, size_t count);  // different ones, one pepper at most

 private:
  Routine RunStartup();
  Routine SpawnIngredients();
  void ChooseSauceAndCheese();
  Routine DemandAfter(float seconds);
  void IngredientTaken(Ref<Ingredient_PizzaCooking> ingredient);
  void IngredientLanded(std::string, Ref<ItemPlaceBase>);
  Routine ManageLevel();
  Routine BakePizza();
  Routine BoxPizza();
  Routine NextPizza();
  Routine FinishGame();
  void OnHelperNeeded(const Ref<ItemDrag>& tapped) override;
  void ActivateHelperHandForPizzaBox();

  Ref<ItemParticleSystem> _celebrateParticles, _readyToBakeParticles;
  Ref<IngredientsFrame_PizzaCooking> _ingredientsFrame;
  Ref<ItemChef_PizzaCooking> _chef;
  Ref<ItemPizza_PizzaCooking> _pizza;
  Ref<PizzaBox_PizzaCooking> _pizzaBox;
  Ref<Fire_PizzaCooking> _fire;
  Ref<Ingredient_PizzaCooking> _souce, _cheese;
  Ingredients _ingredients;  // the toppings
  // Each variant as it stands in the frame, and as it is spread on the pizza.
  std::vector<Ref<Sprite>> _souceSpritesOnFrame, _souceSpritesSliced, _cheeseSpritesOnFrame, _cheeseSpritesSliced;

  std::vector<Ref<Transform>> _plates;  // each pizza is served there in the end

  Ingredients _spawningIngredients;  // not yet on the pizza
  Ref<Ingredient_PizzaCooking> _currentDemandedIngredient;
  StageState _state = StageState::Ingredients;
  int _scoreCount = 0;
};

}  // namespace lumo::Story
