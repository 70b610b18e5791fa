#include <gtest/gtest.h>

#include "framework/core/scene_loader.h"
#include "puzzles/framework/scene_components.h"
#include "puzzles/islands.h"
#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

// What an island and its puzzles do when they are told to.

TEST(PuzzleCalls, AnIslandGoesAndComesAtOnceAndAnItemSwells) {
  Child child;
  OpenIsland(child, "Map_Farm");
  const Ref<PuzzleMap> map = FindFirst<PuzzleMap>();
  const Ref<SceneObject> island = FindObject("Island");
  map->HideMap(true, 2);
  child.Idle(0.5f);
  map->HideMap(false, 0);
  EXPECT_FALSE(island->IsActiveInHierarchy());
  map->SetActive(true);
  map->ShowMap(false, 1);
  EXPECT_EQ(island->transform->Position().x, 0);
  EXPECT_EQ(FindObject("Outlook")->transform->Get<SpriteRenderer>()->color.a, 1);

  const Ref<ItemStand> stand = map->arrayStands.at(0);
  const float scale = stand->itemObject->transform->LocalScale().x;
  stand->Select();
  child.Wait(0.13f);
  EXPECT_NEAR(stand->itemObject->transform->LocalScale().x, 1.15f * scale, 0.02f);
  child.Wait(0.3f);
  EXPECT_FLOAT_EQ(stand->itemObject->transform->LocalScale().x, scale);
}

TEST(PuzzleCalls, APuzzleThatIsHiddenEndsAndTakesItsIslandAlong) {
  Child child;
  OpenIsland(child, "Map_Farm");
  const Ref<ScenePuzzle> puzzle = ScenePuzzle::Instance;
  TapStandOf(child, "pig");
  ASSERT_TRUE(PlayIslandUntil(child, [&] { return puzzle->isPuzzleComplite; }));
  const TypeInfo* type = TypeInfo::Of(*puzzle);
  *static_cast<std::string*>(type->FindField("_categoryID")->address(type->fromObject(&*puzzle))) = "Farm";
  puzzle->Hide();
  child.Idle(1);
  EXPECT_FALSE(SceneLoader::IsSceneLoaded("Map_Farm"));
  EXPECT_FALSE(puzzle->object->IsActive());
  EXPECT_TRUE(FindAll<ItemObject>().empty());
  for (auto& voice : Audio::Playing()) EXPECT_FALSE(voice->Clip()->name.starts_with("music")) << voice->Clip()->name;
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(PuzzleCalls, ABalloonThatLeavesAtTheLeftComesBackAtTheRight) {
  Child child;
  OpenIsland(child, "Map_Farm");
  const Ref<BalloonParalex> layer = FindFirst<BalloonParalex>(true);
  layer->StartParalex();
  const Ref<Transform> balloon = layer->transform->Find("Bunch")->Child(0);
  const float start = balloon->Position().x;
  layer->UpdateTime(10 * (start + 100 + 3));  // a tenth of the way is theirs; their ends are 15 and -100
  EXPECT_NEAR(balloon->Position().x, 12, 0.01f);
}

TEST(PuzzleCalls, ASliderThatWasHiddenInTheHandComesBackAtRest) {
  Child child;
  ASSERT_TRUE(child.LoadScene("PuzzleButtonShowcase"));
  child.Wait(0.3f);
  const Ref<SwipeableButton> slider = FindFirst<SwipeableButton>();
  const Ref<Transform> knob = FindObject("Canvas knob")->transform;
  const Vec2 start = knob->Position();
  child.Press(start);
  for (float way : {1.0f, 2.0f}) child.MoveTo(start - Vec2{way, 0});
  ASSERT_LT(knob->Position().x, start.x - 0.5f);
  slider->Hide();
  slider->ResetPosition();
  slider->Show();
  EXPECT_EQ(Vec2(knob->Position()), start);
}

TEST(PuzzleCalls, TouchesAreSeenByTheCameraThatWasNamedFirst) {
  using Touches = CrossPlatformInputRoreDiziro;
  Child child;
  ASSERT_TRUE(child.LoadScene("PuzzleRounds"));
  auto cameraAt = [](float x) {
    const Ref<Camera> camera = SceneObject::Create("Aside")->Add<Camera>();
    camera->SetPosition(Vec3{x, 0, -10});
    return camera;
  };
  Touches::SetMainCamera(cameraAt(50));
  Touches::SetMainCamera(cameraAt(80));
  child.Press({3, 0});
  EXPECT_NEAR(Touches::InputWorldPosition.x, 53, 0.05f);
}

}  // namespace lumo::Puzzles
