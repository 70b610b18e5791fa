#include "minigames/dragplace/item_bruvo.h"

#include <gtest/gtest.h>

#include "play/child.h"

namespace lumo::DragPlace {

TEST(ItemBruvo, WearsItsBeltLighterThanItsBody) {
  Player player;
  auto bear = SceneObject::Create("Bear")->Add<ItemBruvo>();
  bear->SR_Body = bear->object->Add<SpriteRenderer>();
  bear->SR_Belt = SceneObject::Create("Belt", bear->transform)->Add<SpriteRenderer>();
  bear->arrayColors = {{1, 0.5f, 0, 1}};
  bear->SetRandomColor();
  EXPECT_EQ(bear->SR_Body->color.ToHtml(), bear->arrayColors[0].ToHtml());
  EXPECT_EQ(bear->SR_Belt->color.ToHtml(), (Color{1, 0.6f, 0, 1}).ToHtml());
}

}  // namespace lumo::DragPlace
