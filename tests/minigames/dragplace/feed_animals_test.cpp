#include "minigames/dragplace/feed_animals.h"

#include "framework/ui/audio/speech.h"
#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

using FeedAnimalsTest = RoundGameTest;

TEST_F(FeedAnimalsTest, NobodyLeavesWhileItIsToldWhatTheyEat) {
  Open<MiniGame_FeedAnimals>("FeedAnimals");
  auto foods = Ready(3);
  auto animal = FindFirst<ItemAnimal_FeedAnimals>();
  for (auto& food : foods) Place(food);
  ASSERT_TRUE(child.WaitUntil([] { return Speech::IsSpeaking(); }));
  ASSERT_TRUE(child.WaitUntil([&] { return animal->TR_Content->LocalScale().y < 1; }, 20));
  EXPECT_FALSE(Speech::IsSpeaking());
}

TEST_F(FeedAnimalsTest, EachFoodHasANameOfItsOwn) {
  Open<MiniGame_FeedAnimals>("FeedAnimals");
  for (auto& food : FindAll<ItemProduct_FeedAnimals>(true)) {
    child.WaitUntil([] { return !Speech::IsSpeaking(); });
    MiniGameBase::SayNameOf(food->SR_Body->sprite->name);
    EXPECT_TRUE(Speech::IsSpeaking()) << "or it would be called by its animal's: " << food->objectID;
  }
}

TEST_F(FeedAnimalsTest, AFoodLandsOnTheSpriteOfTheOneThatIsShownThen) {
  Open<MiniGame_FeedAnimals>("FeedAnimals");
  auto food = Ready(3)[0];
  auto animal = PlaceFor(food)->Get<ItemAnimal_FeedAnimals>();
  Ref<SceneObject> sprite = SceneObject::Create("Sprite", animal->GO_Item->transform);
  sprite->transform->SetLocalPosition(Vec3{1, 1});
  const Vec3 landing = sprite->transform->Position();
  Place(food);
  ASSERT_TRUE(child.WaitUntil([&] { return !food->object->IsActive(); }));
  EXPECT_LT(Distance(food->Position(), landing), 0.01f);
}

}  // namespace lumo::DragPlace
