/*
 * Reads the chef's wish off the screen and plays by it. InTheChefsThought compares the pictures in
 * the message box with the icons of the ingredients, and the tests drag its result, or everything
 * else, onto the pizza. The last test needs no play: it calls getSimpleIngredients repeatedly on a
 * small pool.
 */
#include "minigames/story/pizza/pizza_cooking.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::Story {

// Null means that there is no thought, or that no enabled picture in it belongs to an ingredient
// that is ready, so callers poll until they get one.
static Ref<Ingredient_PizzaCooking> InTheChefsThought() {
  auto thought = FindFirst<MessageBox_PizzaCooking>();
  if (!thought) return nullptr;
  for (auto& picture : thought->GetAllInChildren<SpriteRenderer>())
    for (auto& ingredient : FindAll<Ingredient_PizzaCooking>())
      if (ingredient->state == ItemDrag::kReady && picture->Enabled() && picture->sprite == ingredient->Icon())
        return ingredient;
  return nullptr;
}

TEST(PizzaCooking, ThePizzaGetsWhatTheChefThinksOfAndNothingElse) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("PizzaCooking"));
  std::vector<IngredientType> given, shown;
  while (given.size() < 4) {
    ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(InTheChefsThought()); }));
    auto pizza = FindFirst<ItemPizza_PizzaCooking>();
    auto asked = InTheChefsThought();
    for (auto& other : FindAll<Ingredient_PizzaCooking>())
      if (other != asked) child.Drag(other, pizza);
    child.Wait(1);
    // Refused ingredients must leave no slice: in the third round given holds two entries, so
    // exactly two slices may lie there.
    EXPECT_EQ(FindAll<SlicedIngredient_PizzaCooking>().size(), given.size());
    given.push_back(asked->Type());
    child.Drag(asked, pizza);
    child.Wait(0.7f);
  }
  EXPECT_TRUE(given[0] == IngredientType::TomatoSauce && given[1] == IngredientType::Cheese);
  for (auto& layer : FindAll<SlicedIngredient_PizzaCooking>()) shown.push_back(layer->Type());
  // The layers come in whatever order FindAll lists them, so only the sets are compared; the order
  // of giving was checked for the first two above.
  EXPECT_TRUE(std::ranges::is_permutation(shown, given));
}

TEST(PizzaCooking, AnIngredientIsNamedAsItIsPickedUp) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("PizzaCooking"));
  ASSERT_TRUE(child.IdleUntil([] { return static_cast<bool>(InTheChefsThought()); }));
  child.Wait(3);  // until the chef has spoken
  child.Drag(InTheChefsThought(), FindFirst<ItemPizza_PizzaCooking>());
  EXPECT_TRUE(child.Heard("fx_tx_sauce_jar"));
}

TEST(PizzaCooking, NoPizzaGetsBothPeppers) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("PizzaCooking"));
  auto pool = FindAll<Ingredient_PizzaCooking>(true);
  using enum IngredientType;
  // Just the two peppers and ham stay in the pool, so a pair without ham can only be the forbidden
  // one.
  std::erase_if(pool, [](auto& each) { return !Utils::Contains({PepperRed, PepperYellow, Ham}, each->Type()); });
  for (int i = 0; i < 40; ++i) {
    auto picked = Minigame_PizzaCooking::getSimpleIngredients(pool, 2);
    // One of the two must be ham and the other not: a pepper with ham compares false to true and
    // passes, two peppers compare false to false and fail.
    EXPECT_NE(picked.at(0)->Type() == Ham, picked.at(1)->Type() == Ham);
  }
}

}  // namespace lumo::Story
