#include <gmock/gmock.h>

#include <set>

#include "../altered_game.h"
#include "educational/shapes/flat/build_by_yourself.h"
#include "educational/shapes/flat/count_shapes.h"
#include "educational/shapes/flat/drag_and_fill_shapes.h"
#include "educational/shapes/flat/drag_shapes_in_box.h"
#include "educational/shapes/flat/find_the_shape.h"
#include "educational/shapes/flat/lets_build.h"
#include "educational/shapes/flat/shape_to_object.h"
#include "framework/ui/audio/speech.h"
#include "play/child.h"
#include "play/drops.h"
#include "play/looks.h"

namespace lumo::Educational::Shapes::Flat {

using testing::ElementsAre, testing::FloatNear, testing::IsEmpty;

// A square is a rectangle, too, but not the other way round.
static bool IsAlsoA(const std::string& asked, const std::string& id) {
  return asked == "rectangle" && KindOf(id) == "square";
}

static Ref<ItemShapeDraggable> Offered(size_t slot) {
  return FindFirst<DraggableShapesScroller>()->Window().at(slot)->_itemShapeDraggable;
}
static int BuiltCount() { return FindFirst<Panel>()->ShapesTransformParentGO->ChildCount(); }
static void TapTheBin(lumo::Player& child) { child.Tap(FindFirst<Panel>()->transform->Find("Bin")->Position()); }

static void BuildAndClear(Child& child) {
  child.IdleUntil([] { return Offered(0)->Get<Collider>()->IsTouchable(); });
  child.Idle(1);
  int before = BuiltCount();
  auto build = [&](size_t slot, Vec2 to) {
    child.Drag(Offered(slot)->Position(), to);
    child.Show();
  };
  build(0, {-6.1f, -1.9f});
  build(1, {0, -0.5f});
  build(0, {-3.9f, -1.9f});
  build(3, {-5, -0.1f});
  build(0, {8, 4});
  build(2, {0, 1.6f});
  child.Tap(FindFirst<ScrollerButton>());
  child.Wait(0.5f);
  build(0, {5, -0.8f});
  build(1, {5, 1.6f});
  EXPECT_EQ(BuiltCount(), before + 8);
  child.Step(1);
  TapTheBin(child);
  child.Show();
  TapTheBin(child);
  child.Step(2);
  EXPECT_EQ(BuiltCount(), 0);
}
HOW_TO_PLAY_GAME("BuildByYourself", {.play = BuildAndClear})

// What follows the kind tells how it is turned.
static std::string KindIn(const std::string& id) { return id.substr(0, id.find(' ')); }
LOOKS(ItemShapeDraggable, [](auto& shape) { return KindIn(shape._contentID); })
LOOKS(ItemShapePlace, [](auto& place) { return KindIn(place._shapePlaceID); })

// In the pictures of "Let's build" shapes lie on each other.
DROPS(ItemShapeDraggable, ItemShapePlace, [](auto& shape) {
  return shape.IsHeld() && !FindFirst<Game_LetsBuild>() ? shape.template Get<Collider>() : nullptr;
})

TEST(FlatShapes, BuildingKeepsWhatLiesOnThePanelAndOffersEveryShapeInARing) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "BuildByYourself");
  ASSERT_TRUE(child.WaitUntil([] { return Offered(0)->Get<Collider>()->IsTouchable(); }));
  Vec2 first = Offered(0)->Position(), onPanel{2, 1}, beside{-11, 5};
  int finished = 0, spawned = 0, scrolled = 0;
  Offered(0)->DragFinishedEvent.Add([&] { ++finished; });
  FindFirst<ItemDraggableShapeHolder>()->DraggableShapeSpawnedEvent.Add([&](auto) { ++spawned; });
  FindFirst<DraggableShapesScroller>()->ScrollMoveEvent.Add([&](bool) { ++scrolled; });
  child.Drag(first, beside);
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  child.Drag(first, onPanel);
  EXPECT_TRUE(child.Heard("fx_tx_circle"));
  child.Drag(onPanel, onPanel + Vec2{3, 0});
  for (int tap = 0; tap < 2; ++tap) {
    TapTheBin(child);
    child.Wait(0.6f);
  }
  EXPECT_EQ(BuiltCount(), 1) << "a moved shape isn't copied, and slow taps don't clear";
  EXPECT_EQ(std::pair(finished, spawned), std::pair(2, 1));
  child.Drag(onPanel + Vec2{3, 0}, beside);
  child.Wait(1);
  EXPECT_EQ(FindAll<ItemShapeDraggable>().size(), 5u);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  for (auto& button : FindAll<ScrollerButton>()) {
    std::set<ItemShapeDraggable*> seen;
    for (int tap = 0; tap < 8; ++tap) {
      child.Tap(button);
      child.Wait(0.4f);
      seen.insert(Offered(0).Get());
      EXPECT_NEAR(Offered(0)->Position().x, first.x, 0.01f);
    }
    EXPECT_EQ(seen.size(), 8u);
  }
  EXPECT_EQ(scrolled, 16);
  EXPECT_THAT(child.errors, IsEmpty());
}

TEST(FlatShapes, WhoLivesInAHouseMovesOutWithItsRoof) {
  lumo::Player child;
  Host(child, "Shapes", "BuildByYourself");
  ASSERT_TRUE(child.WaitUntil([] { return Offered(0)->Get<Collider>()->IsTouchable(); }));
  auto build = [&](Vec2 from, Vec2 to) {
    child.Drag(from, to);
    child.Wait(1);
    return FindAll<Resident>().size();
  };
  Vec2 square = Offered(1)->Position(), triangle = Offered(2)->Position(), roof{0, 1.6f}, aside{6, 1.6f};
  EXPECT_EQ(build(square, {0, -0.5f}), 0u);
  EXPECT_EQ(build(triangle, aside), 0u);
  EXPECT_EQ(build(aside, roof), 1u);
  EXPECT_TRUE(child.Heard("fx_tx_house"));
  EXPECT_EQ(build(roof, aside), 0u);
  EXPECT_THAT(child.errors, IsEmpty());
}

TEST(FlatShapes, ACarHasADriverWhileItStandsOnTwoWheels) {
  lumo::Player child;
  Host(child, "Shapes", "BuildByYourself");
  ASSERT_TRUE(child.WaitUntil([] { return Offered(0)->Get<Collider>()->IsTouchable(); }));
  const Vec2 wheel{-6.4f, -1.9f};  // side by side they reach under its ends, and halfway up
  for (auto [slot, to] : {std::pair{0u, wheel}, {0u, {-3.6f, -1.9f}}, {3u, {-5, -1}}}) {
    EXPECT_FALSE(child.Heard("fx_tx_car"));
    child.Drag(Offered(slot)->Position(), to);
    child.Wait(0.7f);
  }
  EXPECT_TRUE(child.Heard("fx_tx_car"));
  child.Drag(wheel, {9, -1.9f});
  child.Wait(1);
  EXPECT_TRUE(FindAll<Resident>().empty());
}

// One motion that begins within another must not leave things as it found them.
TEST(FlatShapes, ABoxThatIsFedQuicklyKeepsItsSize) {
  for (float pause : {0.15f, 0.25f}) {
    lumo::Player child;
    Host(child, "Shapes", "DragShapesInBox");
    ASSERT_TRUE(WaitForRound(child));
    auto box = FindFirst<Letters::ItemObjectsJar>();
    auto shapes = FindAll<Letters::ItemCandy>();
    std::erase_if(shapes, [&](auto& shape) { return !shape->ObjID.starts_with(box->ObjID); });
    for (size_t i = 0; i < 2; ++i) {
      child.Drag(shapes.at(i)->Position(), box->Position());
      child.Wait(pause);
    }
    child.Wait(2);
    EXPECT_NEAR(box->transform->LocalScale().x, 1, 0.01f);
  }
}

TEST(FlatShapes, TheColumnIsStackedFromTheTop) {
  EXPECT_THAT(ColumnCenters({2, 1, 1.5f}, 1.7f),
              ElementsAre(FloatNear(5.405f, 1e-3f), FloatNear(3.055f, 1e-3f), FloatNear(0.955f, 1e-3f)));
}

TEST(FlatShapes, OnlyADropOnAWrongOutlineIsAMistake) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "FillTheTriangles");
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_TRUE(child.Heard("fx_tx_fill_shapes_triangles"));
  Ref<ItemShapeDraggable> piece = FindFirst<ItemShapeDraggable>();
  Vec2 home = piece->Position();
  child.Drag(home, {-12, 5});
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 0);
  for (auto& place : FindAll<ItemShapePlace>()) {
    if (place->_shapePlaceID == piece->_contentID) continue;
    child.Drag(home, place->Position());
    child.Wait(1);
  }
  EXPECT_EQ(game->GetMistakeCount(), 3);
  EXPECT_NEAR(piece->Position().x, home.x, 0.01f);

  Ref<ItemShapeDraggable> other = FindAll<ItemShapeDraggable>().at(1);
  for (auto& place : FindAll<ItemShapePlace>())
    if (place->_shapePlaceID == other->_contentID) child.Drag(other->Position(), place->Position());
  child.Wait(1);
  child.Drag(home, other->Position());
  EXPECT_EQ(game->GetMistakeCount(), 4) << "a wrong outline stays wrong when it is filled";

  constexpr int kLayer = 5;
  auto wall = SceneObject::Create("Wall")->Add<BoxCollider>();
  wall->SetPosition(Vec2{-12, 5});
  wall->object->layer = kLayer;
  for (auto [layers, depth] : {std::pair(1 << kLayer, std::optional<float>()), {0, wall->Position().z}}) {
    const int before = game->GetMistakeCount();
    piece->DropLayerMask = layers, piece->ZDepth = depth;
    child.Wait(1);
    child.Drag(home, {-12, 5});
    EXPECT_EQ(game->GetMistakeCount(), before + 1) << "the wall takes no shape";
  }
}

TEST(FlatShapes, WhatLiesOnAnOutlineLightsUpWithIt) {
  lumo::Player child;
  HostAltered(child, "Shapes", "FillTheTriangles", [](Template game, Start) {
    for (auto& place : game->GetAllInChildren<ItemShapePlace>(true))
      Field<std::vector<Ref<SpriteRenderer>>>(place, "_outlineShapeRendererList") = {
          SceneObject::Create("Detail", place->transform)->Add<SpriteRenderer>()};
  });
  ASSERT_TRUE(WaitForRound(child));
  auto place = FindFirst<ItemShapePlace>();
  auto detail = place->transform->Find("Detail")->Get<SpriteRenderer>();
  child.Press(Vec2(FindFirst<ItemShapeDraggable>()->Position()));
  for (auto [at, alpha] : {std::pair(Vec2(place->Position()), 1.0f), {Vec2{-12, 5}, 0.6f}}) {
    child.MoveTo(at + Vec2{0.2f, 0}), child.Step();
    child.MoveTo(at), child.Step(2);
    EXPECT_FLOAT_EQ(detail->color.a, alpha);
  }
}

TEST(FlatShapes, WhatWasHiddenForAMomentCanBeDraggedAgain) {
  lumo::Player child;
  Host(child, "Shapes", "FillTheTriangles");
  ASSERT_TRUE(WaitForRound(child));
  auto piece = FindFirst<ItemShapeDraggable>();
  for (bool again : {true, false}) {
    piece->Hide(again, 0.1f, Ease::Linear);
    child.Wait(0.2f);
    piece->Spawn(false, 0.1f, Ease::Linear);
    child.Wait(0.2f);
    child.Press(Vec2(piece->Position()));
    child.MoveTo(Vec2(piece->Position()) + Vec2{-1, 0});
    child.Step(2);
    EXPECT_EQ(piece->IsHeld(), again);
    child.Release();
    child.Wait(1);
  }
}

TEST(FlatShapes, EachNewPieceOfAPictureLiesAsFarBesideItsSpotAsTheFirst) {
  constexpr float kAside = 0.3f;
  lumo::Player child;
  HostAltered(child, "Shapes", "LetsBuild", [](Template game, Start) {
    game->transform->Find("Piece")->Get<ItemShapeDraggable>()->OffsetVector = {kAside, 0};
  });
  const Vec3 spot = FindObject("Tray", true)->transform->Position();
  for (int move = 0; move < 3; ++move) {
    ASSERT_TRUE(WaitForRound(child));
    for (auto& piece : FindAll<ItemShapeDraggable>())
      if (piece->Get<Collider>()->IsTouchable()) {
        EXPECT_NEAR(piece->Position().x, spot.x + kAside, 0.01f);
      }
    ASSERT_TRUE(FollowHint(child));
    child.Wait(1);
  }
}

TEST(FlatShapes, EachWheelIsExplainedButTheLastShapeAndTheCarStaysForTheParty) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "FillTheCircles");
  ASSERT_TRUE(WaitForRound(child));
  auto isSentence = [](const std::string& sound) { return sound.ends_with("_is_circle"); };
  for (int left = 4; left > 0; --left) {
    ASSERT_TRUE(child.WaitUntil([] { return !Speech::IsSpeaking(); }, 10));
    child.sounds.clear();
    ASSERT_TRUE(FollowHint(child));
    child.Wait(2);
    EXPECT_EQ(std::ranges::any_of(child.sounds, isSentence), left > 1);
  }
  for (int i = 0; i < 20 && RunningGame() == game; ++i, child.Wait(0.2f))
    EXPECT_LT(FindObject("Car")->transform->LocalPosition().x, 5);
}

TEST(FlatShapes, EveryBuiltPictureHasOnePieceOnEachPlace) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "LetsBuild");
  int built = 0;
  game->onProgressUpdate.Add([&](int, int) {
    ++built;
    for (auto& place : FindAll<ItemShapePlace>())
      EXPECT_EQ(std::ranges::count_if(FindAll<ItemShapeDraggable>(),
                                      [&](auto& piece) {
                                        return piece->_contentID == place->_shapePlaceID &&
                                               (piece->Position() - place->Position()).Length() < 0.01f;
                                      }),
                1);
  });
  EXPECT_TRUE(PlayToTheEnd(child));
  EXPECT_EQ(built, 4);
}

TEST(FlatShapes, BoxesTakeAllShapesAndLookAlikesNeverMeet) {
  for (int draw = 0; draw < 100; ++draw) {
    EXPECT_THAT(DrawBoxCounts(3, 9), testing::AnyOf(ElementsAre(2, 2, 5), ElementsAre(2, 3, 4)));
    ShapeBoxDataHelper helper;
    auto first = helper.GetRandomShapesList(), second = helper.GetRandomShapesList();
    for (std::string kind : {"square", "rectangle", "pentagon", "hexagon"})
      EXPECT_NE(Utils::Contains(first, kind), Utils::Contains(second, kind));
    EXPECT_NE(Utils::Contains<std::string>(first, "square"), Utils::Contains<std::string>(first, "rectangle"));
  }
}

TEST(FlatShapes, FlatBoxesWearThePicturesThatTheirSceneHasForThem) {
  lumo::Player child;
  HostAltered(child, "Shapes", "DragShapesInBox2D", [](Template game, Start) {
    auto& signs = Field<ShapeBoxDataHelper>(game->Get<Game_DragShapesInBox>(), "_shapeBoxDataHelper");
    for (const char* kind : {"square", "rectangle", "pentagon", "hexagon"})
      signs._availableShapeList.push_back({.CardID = kind, .ShapeData = {.ShapeSprite = Assets::Find<Sprite>("duck")}});
  });
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_EQ(std::ranges::count_if(FindAll<Letters::ItemObjectsJar>(),
                                  [](auto& box) {
                                    auto sign = box->template GetInChildren<ShapeObject>()->GetObjectRenderer();
                                    return sign->sprite->name == "duck";
                                  }),
            2)
      << "the third one, a triangle or a circle, has none";
}

TEST(FlatShapes, TheRightBalloonTellsHowManyOfTheAskedKindAreSeen) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "CountShapes");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = KindOf(question.shapePropertiesData.CardID); });
  for (int round = 0; round < 5; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_TRUE(child.Heard("fx_tx_count_shapes_" + asked + "s"));
    int count = 0;
    for (auto& shape : FindAll<ItemCountableShape>()) {
      child.Tap(shape);
      EXPECT_EQ(shape->Number, KindOf(shape->GetID()) == asked ? ++count : 0);
      EXPECT_FALSE(IsAlsoA(asked, shape->GetID()));
      const Vec3 corner = shape->Picture()->GetInChildren<ShapeObject>()->GetCorner(2);
      EXPECT_LT((shape->GO_Number->transform->Position() - corner).Length(), 0.9f) << "it bumps";
    }
    child.sounds.clear();
    for (auto& balloon : FindAll<ItemAnswerBalloon>())
      if (balloon->Symbol == std::to_string(count)) child.Tap(balloon);
    EXPECT_TRUE(child.Heard("fx_successhigh1"));
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
}

TEST(FlatShapes, WhoIsIdleAfterTwoMistakesHearsTheAskedShapesCounted) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "CountShapes");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = KindOf(question.shapePropertiesData.CardID); });
  ASSERT_TRUE(WaitForRound(child));
  const auto count = std::ranges::count_if(FindAll<ItemCountableShape>(),
                                           [&](auto& shape) { return KindOf(shape->GetID()) == asked; });
  for (auto& balloon : FindAll<ItemAnswerBalloon>())
    if (balloon->Symbol != std::to_string(count)) child.Tap(balloon);
  EXPECT_EQ(game->GetMistakeCount(), 2);
  child.sounds.clear();
  EXPECT_TRUE(child.WaitUntil([&] { return child.Heard("fx_tx_lumo_2"); }, 60));
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(FlatShapes, WhoSlidesOverTwoWrongBalloonsToTheRightOneHearsTheShapesCountedOnce) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "CountShapes");
  ASSERT_TRUE(WaitForRound(child));
  const Vec2 right = game->NextMove()->from;
  for (auto& balloon : FindAll<ItemAnswerBalloon>()) {
    const Vec2 place = balloon->Position();
    if (Distance(place, right) < 1 || game->GetMistakeCount() == 2) continue;
    game->GetMistakeCount() ? child.MoveTo(place) : child.Press(place);
    child.Step(2);
  }
  EXPECT_EQ(game->GetMistakeCount(), 2);
  child.MoveTo(right), child.Step(2), child.Release();
  child.sounds.clear();
  child.Wait(5);
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_tx_lumo_1"), 1);
}

TEST(FlatShapes, WhoMissesABalloonByALittleMaySlideOntoItAfterAWhile) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "CountShapes");
  ASSERT_TRUE(WaitForRound(child));
  const Ref<Collider> right = Query::At(Vec2(game->NextMove()->from));
  Vec2 beside = right->Position();
  while (right->Contains(beside)) beside.y -= 0.1f;
  beside.y -= 0.3f;  // it floats
  child.Press(beside);
  child.Wait(1.5f);
  EXPECT_TRUE(game->IsRoundOpen());
  for (int step = 1; step <= 10; ++step) child.MoveTo(beside + Vec2{0, static_cast<float>(step) * 0.09f});
  EXPECT_FALSE(game->IsRoundOpen());
}

TEST(FlatShapes, EveryRoundOfBalloonsShowsAndSaysTheKindThatItAccepts) {
  for (auto name : {"FindTheShape", "PickSimilarShapes"}) {
    lumo::Player child;
    auto game = Host(child, "Shapes", name);
    std::string asked;
    game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = KindOf(question.shapePropertiesData.CardID); });
    for (int round = 0; round < 5; ++round) {
      ASSERT_TRUE(WaitForRound(child));
      EXPECT_TRUE(child.Heard(SpokenName(asked)));
      EXPECT_TRUE(child.WaitUntil([] { return !Speech::IsSpeaking(); }));  // what is being said isn't begun anew
      child.sounds.clear();
      for (auto& balloon : FindAll<ItemShapeBalloon>()) {
        EXPECT_FALSE(IsAlsoA(asked, balloon->Symbol()));
        if (KindOf(balloon->Symbol()) == asked) child.Tap(balloon);
      }
      EXPECT_EQ(child.Heard(SpokenName(asked)), name == std::string("FindTheShape"));
      EXPECT_FALSE(FollowHint(child)) << "the round is over";
    }
    EXPECT_EQ(game->GetMistakeCount(), 0);
  }
}

TEST(FlatShapes, AfterTwoMistakesAShapeIsAskedForByItsNameAgainUntilOneIsFound) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "PickSimilarShapes");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = KindOf(question.shapePropertiesData.CardID); });
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(3);
  child.sounds.clear();
  const auto balloons = FindAll<ItemShapeBalloon>();
  auto wrong = std::ranges::find_if(balloons, [&](auto& balloon) { return KindOf(balloon->Symbol()) != asked; });
  for (int mistake = 0; mistake < 2; ++mistake) child.Tap(*wrong), child.Wait(0.6f);
  EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(SpokenName(asked)); }, 6));
  EXPECT_TRUE(Sounds::IsPlaying(game->gameIntroductionAudio()));
  ASSERT_TRUE(FollowHint(child));
  child.Wait(0.3f);
  EXPECT_FALSE(Sounds::IsPlaying(game->gameIntroductionAudio()));
}

TEST(FlatShapes, AShapeThatHasJustBeenNamedIsNotNamedAgain) {
  lumo::Player child;
  auto game = Host<Game_FindTheShape>(child, "Shapes", "FindTheShape");
  ASSERT_TRUE(WaitForRound(child));
  ASSERT_TRUE(child.WaitUntil([] { return !Speech::IsSpeaking(); }, 6));
  child.sounds.clear();
  game->RepeatQuestion();
  child.Wait(0.1f);
  EXPECT_THAT(child.sounds, testing::IsEmpty());
}

TEST(FlatShapes, ASlidingFingerMakesOneMistakeAndTheRightShapeLandsOnTheThing) {
  lumo::Player child;
  auto game = Host(child, "Shapes", "ShapeToObject");
  ASSERT_TRUE(WaitForRound(child));
  std::string thing = game->transform->Find("Thing")->Get<SpriteRenderer>()->sprite->name;
  for (auto& balloon : FindAll<ItemAnswerBalloon>())
    if (!thing.starts_with("shape_thing_" + balloon->Symbol))
      child.Drag(balloon->Position(), Vec2(balloon->Position()) + Vec2{0.6f, 0});
  EXPECT_EQ(game->GetMistakeCount(), 3);
  ASSERT_TRUE(FollowHint(child));
  child.Wait(1.6f);
  for (auto& balloon : FindAll<ItemAnswerBalloon>()) {
    if (!thing.starts_with("shape_thing_" + balloon->Symbol)) continue;
    Transform& shape = *balloon->GetShape()->GetObjectRenderer()->transform;
    EXPECT_LT((shape.Position() - game->transform->Find("Thing")->Position()).Length(), 0.01f);
    EXPECT_NEAR(shape.WorldScale().y, 2.3f, 0.05f) << "the size that things are drawn in";
  }
}

}  // namespace lumo::Educational::Shapes::Flat
