/*
 * Changes scenes and start data and checks that the games cope. The table of sparse scenes feeds
 * one test, which plays each changed game to its end and allows no errors. The tests after it
 * check that scales and pictures set in a scene survive the start of the game. The changes are
 * made in the callback given to HostAltered, mostly through Field, which reaches a member by its
 * type and name.
 */
#include <gmock/gmock.h>

#include "altered_game.h"
#include "educational/framework/items/animal.h"
#include "educational/shapes/flat/count_shapes.h"
#include "educational/shapes/flat/drag_and_fill_shapes.h"
#include "educational/shapes/flat/find_the_shape.h"
#include "educational/shapes/flat/shape_to_object.h"
#include "educational/shapes/fractions/halves.h"
#include "educational/shapes/sizes/cat_caring.h"
#include "educational/shapes/sizes/cups.h"
#include "educational/shapes/sorting/sorting_games.h"
#include "educational/shapes/time/clocks.h"

namespace lumo::Educational::Shapes {

static void ForgetClips(Template game, const std::vector<std::string>& names) {
  // The fields are looked up by name at run time, so renaming a clip in a game has to be followed
  // in the lists given here.
  for (auto& name : names) Field<Ref<AudioClip>>(game->Get<EducationalGames_GameBase>(), name) = nullptr;
}

// A game whose scene or start data leave something out, or hold more than they need.
struct Sparse {
  std::string lobby, game, what;
  Change change;
  // GoogleTest finds this function by argument type and uses it to name the case when it reports a
  // failure.
  friend void PrintTo(const Sparse& sparse, std::ostream* out) { *out << sparse.game << " " << sparse.what; }
};

class SparseScenes : public testing::TestWithParam<Sparse> {};

TEST_P(SparseScenes, ArePlayedToTheirEnd) {
  lumo::Player child;
  HostAltered(child, GetParam().lobby, GetParam().game, GetParam().change);
  EXPECT_TRUE(PlayToTheEnd(child));
  // Reaching the end is not enough: a game that gets there while reporting errors fails as well.
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

static const Sparse kSparse[] = {
    {"Sizes", "DogFeeding", "FindsItsDog",
     [](Template game, Start) {
       // The game loses its reference to the animal while the animal itself stays in the scene, so
       // it has to be found from there.
       Field<Ref<Item_Animal>>(game->Get<EducationalGames_GameBase>(), "_itemAnimal") = nullptr;
     }},
    {"Sizes", "CatCaring", "WithItsCatsInAContainer",
     [](Template game, Start) {
       auto cats = game->GetAllInChildren<Sizes::Item_Cat>(true);
       // The container is put on the object that already holds the first cat, so the cats keep
       // their place in the scene.
       auto container = cats.at(0)->transform->Parent()->object->Add<Sizes::ItemCat_CatContainer>();
       Field<std::vector<Ref<Sizes::Item_Cat>>>(container, "_catList") = cats;
     }},
    {"Sizes", "Heights", "WithoutAnimalsForSomeRounds",
     [](Template, Start start) {
       // The cast to a reference throws if the start data are of another kind, so the change
       // cannot be skipped unnoticed. Afterwards rounds 3 and 7 have no pairs of their own.
       std::erase_if(dynamic_cast<Sizes::SizeGamesHeightData&>(start).SizeGamesPairsList,
                     [](auto& set) { return set.Round == 3 || set.Round == 7; });
     }},
    {"Sizes", "PondFish", "WithoutQuestions",
     [](Template game, Start) {
       // All four question clips are taken away, so the rounds have to go on without waiting for a
       // clip to end.
       ForgetClips(
           game, {"_largerQuestionTrack", "_largestQuestionTrack", "_smallerQuestionTrack", "_smallestQuestionTrack"});
     }},
    {"Shapes", "FillTheTriangles", "WithPlainPieces",
     [](Template game, Start) {
       // The pieces lose their sorting behaviour and get a round collider in place of the box, so
       // neither may be taken for granted when a piece is dragged.
       for (auto& piece : game->GetAllInChildren<Flat::ItemShapeDraggable>(true)) {
         Field<Ref<ItemInteractableSortingBehaviour>>(piece, "_sortingBehaviour") = nullptr;
         Destroy(piece->Get<BoxCollider>());
         piece->object->Add<CircleCollider>()->radius = 1;
       }
     }},
    {"Shapes", "FillTheSquares", "WithAnchorsForTwoKinds",
     [](Template game, Start) {
       auto rules = game->Get<Flat::Game_DragAndFillShapes>();
       // The exchange leaves the game's own list of anchors empty, so the places can come only
       // from the containers below. Squares get all the anchors, while the entry for circles has
       // an object but no anchors.
       auto anchors = std::exchange(Field<std::vector<Ref<Transform>>>(rules, "_anchors"), {});
       Field<std::vector<Flat::ItemShapeContainer>>(rules, "_shapePlaceContainerList") = {
           {Flat::Shape_Type::CIRCLE, SceneObject::Create("For circles", rules->transform), {}},
           {Flat::Shape_Type::SQUARE, anchors[0]->Parent()->object, anchors}};
     }},
    {"Shapes", "ShapeToObject", "WithoutThingsForACircleAndWithoutSquares",
     [](Template game, Start) {
       // Two gaps at once: the circle is still a shape but has no thing to go with it, and the
       // square is missing among the shapes on offer.
       auto things = game->GetInChildren<Flat::ShapeAssociatedObject>(true);
       std::erase_if(Field<std::vector<Flat::ShapeAssociatedItem>>(things, "_shapeAssociatedItemsList"),
                     [](auto& thing) { return thing.ShapeID == "circle"; });
       std::erase_if(game->GetInChildren<ShapeObjectHelper>(true)->_availableShapeList,
                     [](auto& shape) { return shape.CardID == "square"; });
     }},
    {"Sorting", "SortButtons", "WithAStoredCount",
     [](Template game, Start) {
       auto& kinds = Field<std::vector<SpritesData>>(game->Get<Sorting::Game_DragButtons>(), "_spritesDatasList");
       // Gives the kinds three different stored counts: 2 for the square, 1 for the flower and 0
       // for the others.
       for (auto& kind : kinds) kind.Capacity = kind.SpriteID == "square" ? 2 : kind.SpriteID == "flower" ? 1 : 0;
     }},
    {"Time", "ReadTheClock", "WithNoMoreThanAHand",
     [](Template game, Start) {
       // Without the hour mark, a clock has to show its time by what is left to it.
       for (auto& clock : game->GetAllInChildren<Times::AnalogClock>(true))
         Field<Ref<Transform>>(clock, "_hourMark") = nullptr;
     }},
    {"Fractions", "Halves", "InSixths",
     [](Template game, Start) {
       auto rules = game->Get<Fractions::Game_Halves>();
       // Every version of every shape is set to six cuts, the right ones and the wrong ones alike,
       // which is more than the four that the game's own test expects at most.
       for (auto& shape : Field<std::vector<Fractions::ShapeData>>(rules, "_shapeDatasList"))
         for (auto& version : shape.CutVersionsList) version.CutCount = 6;
     }},
};

// The two strings are joined into the test's name, such as DogFeedingFindsItsDog. GoogleTest wants
// such names unique and made of letters, digits and underscores, so the descriptions in the table
// have no spaces.
INSTANTIATE_TEST_SUITE_P(Shapes, SparseScenes, testing::ValuesIn(kSparse),
                         [](auto& info) { return info.param.game + info.param.what; });

// ---- what the scene gives a thing, it keeps

TEST(SceneOptions, ThingsGrowToTheScaleThatTheirSceneGaveThem) {
  using Thing = std::function<Ref<Transform>(const SceneObject& game)>;
  // Each function finds one growing thing in a scene. It is used twice, to set the scale before
  // play and to read it afterwards, so both times it must lead to the same thing.
  const std::map<std::pair<std::string, std::string>, Thing> things = {
      {{"Sizes", "Cups"}, [](auto& game) { return game.template GetInChildren<Sizes::ItemJug>(true)->transform; }},
      {{"Shapes", "CountShapes"},
       [](auto& game) { return game.template GetInChildren<Flat::ItemCountableShape>(true)->Picture(); }},
      {{"Shapes", "FindTheShape"},
       [](auto& game) {
         auto balloon = game.template GetInChildren<Flat::ItemShapeBalloon>(true);
         return balloon->template GetInChildren<ShapeObject>(true)->transform;
       }},
      {{"Shapes", "FillTheCircles"}, [](auto& game) { return game.transform->Find("Panel"); }},
      {{"Shapes", "LetsBuild"}, [](auto& game) { return game.transform->Find("Building"); }},
  };
  for (auto& [name, thing] : things) {
    lumo::Player child;
    // A scale of 0.7 tells a thing that grows back to its own scale from one that simply grows to
    // 1.
    auto game =
        HostAltered(child, name.first, name.second, [&](Template scene, Start) { thing(*scene)->SetLocalScale(0.7f); });
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_NEAR(thing(*game->object)->LocalScale().y, 0.7f, 1e-3f) << name.second;
  }
}

static Ref<ItemSpriteSizer> PutIntoBox(const Ref<SpriteRenderer>& picture) {
  // The box is hung where the picture was before the picture moves into it, so the picture stays
  // in the same branch of the scene.
  auto box = SceneObject::Create("Box", picture->transform->Parent())->Add<ItemSpriteSizer>();
  picture->transform->SetParent(box->transform);
  box->SR_Sprite = picture;
  box->rectSize = {2, 2};
  return box;
}

TEST(SceneOptions, APictureOfAnySizeFitsIntoItsBox) {
  lumo::Player child;
  auto game = HostAltered(child, "Shapes", "ShapeToObject", [](Template scene, Start) {
    auto thing = scene->GetInChildren<Flat::ShapeAssociatedObject>(true);
    Field<Ref<ItemSpriteSizer>>(thing, "ObjectSpriteSizer") =
        PutIntoBox(Field<Ref<SpriteRenderer>>(thing, "_objectPicture"));
  });
  ASSERT_TRUE(WaitForRound(child));
  // The longer side is measured, as a picture that is not square can fill the box in one direction
  // only.
  Vec2 size = FindFirst<Flat::ShapeAssociatedObject>()->Picture().WorldBounds().Size();
  EXPECT_NEAR(std::max(size.x, size.y), 2, 0.01f);

  HostAltered(child, "Fractions", "Halves", [](Template scene, Start) {
    for (auto& card : scene->GetAllInChildren<Fractions::ItemCard>(true)) {
      Field<Ref<ItemSpriteSizer>>(card, "_mainSpriteSizer") = PutIntoBox(card->_picture);
      // The card's main picture is exchanged as well, and the mask has to follow it. Otherwise the
      // old outline would cut the new picture.
      Field<Ref<Sprite>>(card, "_mainSprite") = Assets::Find<Sprite>("duck");
    }
  });
  ASSERT_TRUE(WaitForRound(child));
  auto card = FindFirst<Fractions::ItemCard>();
  size = card->_picture->WorldBounds().Size();
  EXPECT_NEAR(std::max(size.x, size.y), 2, 0.01f);
  EXPECT_EQ(card->_mask->sprite->name, "duck");
}

}  // namespace lumo::Educational::Shapes
