#include "minigames/dragplace/sort_size.h"

#include "bench/visit.h"
#include "minigames/dragplace/harvest.h"
#include "minigames/dragplace/under_water.h"
#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

// The hand comes unasked in the first round only; later a tap on a thing brings it.
static void AskTheHand(Child& child) {
  const Ref<ProgressIndicator> stars = FindFirst<ProgressIndicator>();
  if (DoWhatTheHandShows(child) || !stars || stars->AddedCount() == 0) return;
  for (auto& thing : FindAll<ItemDrag>())
    if (thing->state == ItemDrag::kReady) return child.Tap(Vec2(thing->HelpPoint()));
}
HOW_TO_PLAY(MiniGame_SortSize, {.move = AskTheHand})
HOW_TO_PLAY(MiniGame_UnderWater, {.move = AskTheHand})
HOW_TO_PLAY(MiniGame_SortSize_KW2, {.move = DoWhatTheHandShows})

using SandPails = RoundGameTest;

TEST_F(SandPails, APailTakesOnlyWhatIsAsBigAsItLooks) {
  auto game = Open<MiniGame_SortSize>("SandPails");
  auto things = Ready(3);
  std::ranges::sort(things, {}, [](auto& thing) { return thing->transform->LocalScale().y; });
  auto pails = game->arrayBoxes;
  std::ranges::sort(pails, {}, [](auto& pail) { return pail->TR_Box->LocalScale().y; });
  DragTo(things[0], pails[2]);
  child.Idle(1);
  EXPECT_EQ(things[0]->state, ItemDrag::kReady);
  for (size_t i = 0; i < 3; ++i) {
    DragTo(things[i], pails[i]);
    EXPECT_EQ(things[i]->state, ItemDrag::kTaken);
  }
  child.Idle(1);
  for (const char* size : {"fx_tx_small", "fx_tx_medium", "fx_tx_big"}) EXPECT_TRUE(child.Heard(size));
  Ready(3);
  EXPECT_TRUE(things[0]->object->IsActiveInHierarchy()) << "the pail keeps it";
  EXPECT_FALSE(child.IdleUntil([&] { return IsHintShown(); }, 30)) << "in the second round a child has to ask";
  child.Tap(Ready(3)[0]);
  child.Step(2);
  EXPECT_TRUE(IsHintShown());
}

TEST_F(SandPails, AThingLetGoOverAButtonGoesHome) {
  Open<MiniGame_SortSize>("SandPails");
  Ref<RectTransform> button = CreateUi("Button", SceneObject::Create("Canvas")->Add<Canvas>()->transform);
  button->SetSize({2, 2});
  button->SetPosition(Vec3{-8, 6});
  button->object->Add<Image>();
  auto thing = Ready(1).front();
  child.Drag(thing, button);
  ASSERT_TRUE(Input::IsOverUi(0));
  child.Idle(1);
  EXPECT_EQ(thing->state, ItemDrag::kReady);
}

using UnderTheSea = RoundGameTest;

// The shark is the first to turn round when it was the last to be placed.
TEST_F(UnderTheSea, WhoWasPlacedLastStaysInTheRingAtAHundredFramesASecond) {
  auto game = Open<MiniGame_UnderWater>("UnderWaterShapes");
  for (auto& level : game->arrayDataLevelFish) {
    auto creatures = Ready(level.arrayProducts.size());
    std::ranges::partition(creatures, [](auto& creature) { return creature->objectID != "shark"; });
    for (auto& creature : creatures) Place(creature);
  }
  for (int frame = 0; frame < 500; ++frame) child.PassFrame(0.01);
  ASSERT_EQ(wins, 1);
  for (auto& creature : game->arrayDataLevelFish.back().arrayProducts)
    EXPECT_TRUE(Camera::Main()->View().Contains(creature->Position())) << creature->objectID;
}

}  // namespace lumo::DragPlace
