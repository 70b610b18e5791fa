/*
 * Plays the games about sizes by what a child hears and sees. Helper functions measure the things
 * on the screen, order them from least to most and read from the last question which end is
 * wanted. One test runs this through all the planned games, with wrong, repeated and late taps.
 * The remaining tests look at single games and things: cats, outlines, unknown sizes, arriving
 * animals and the drawing of train shapes.
 */
#include <gmock/gmock.h>

#include "../altered_game.h"
#include "educational/framework/tap_game.h"
#include "educational/shapes/sizes/cat_caring.h"
#include "educational/shapes/sizes/cups.h"
#include "educational/shapes/sizes/dog_feeding.h"
#include "educational/shapes/sizes/eating_growing.h"
#include "educational/shapes/sizes/item_heights_animals.h"
#include "educational/shapes/sizes/newer/shape_content_generator.h"

namespace lumo::Educational::Shapes::Sizes {

// A thing as the child sees it: where to tap, and how long, high or full it is.
struct Seen {
  Vec2 at;
  float amount;
};

static float Amount(const Ref<ItemSizesComparable>& item, bool byHeight) {
  // Cups are compared by the height of their liquid and bowls by how far the visible layer stands
  // above the bowl, since the vessels' own sizes say nothing about how full they are.
  if (auto cup = item.As<ItemSizes_Cup>()) return cup->_liquidRenderer->WorldBounds().height;
  if (auto bowl = item.As<Item_Bowl>()) {
    // Food goes first: the water layer is measured only when the food layer is switched off.
    auto layer = bowl->_foodContentGO->object->IsActive() ? bowl->_foodContentGO : bowl->_waterContentGO;
    return layer->Position().y - bowl->Position().y;
  }
  Vec2 size = item->GetAllInChildren<SpriteRenderer>().back()->WorldBounds().Size();  // on a panel, what lies on it
  // The last picture may be a mere detail, narrower than the thing itself, and then the thing's
  // own size counts. The long panel is the exception, because there the smaller picture lying on
  // it is what is compared.
  if (size.x < item->PictureSize().x && item->GetSpriteRenderer()->sprite->name != "size_long_panel")
    size = item->PictureSize();
  return byHeight ? size.y : size.x;
}

static std::vector<Seen> LeastFirst(bool byHeight = false) {
  std::vector<Seen> seen;
  // The games build on two different kinds of items, so both are collected. Things that cannot be
  // tapped are left out of the first kind.
  for (auto& item : FindAll<ItemSizesComparable>())
    if (item->IsTappable()) seen.push_back({Vec2(item->GetContentTransform()->Position()), Amount(item, byHeight)});
  for (auto& item : FindAll<EducationalTapItemBase>())
    seen.push_back({Vec2(item->Position()), item->_objectImage->WorldBounds().width});
  std::ranges::sort(seen, {}, &Seen::amount);
  return seen;
}

static std::string LastQuestion(const lumo::Player& child) {
  // Searched from the end, because the sounds of earlier rounds are still in the list. If no
  // question about sizes has been heard, the result is empty.
  auto found = std::find_if(child.sounds.rbegin(), child.sounds.rend(),
                            [](auto& sound) { return sound.starts_with("fx_tx_size_"); });
  return found == child.sounds.rend() ? "" : *found;
}

static bool AsksForLeast(const std::string& question) {
  // Part of a word is enough, so small also finds smaller and smallest. A question with none of
  // these words is taken to ask for the most.
  return testing::Value(question, testing::ContainsRegex("small|short|low|less"));
}

struct Plan {
  // One digit stands for one round: 22333 means two rounds with two things and then three rounds
  // with three.
  std::string game, counts;  // how many things each round shows
  friend void PrintTo(const Plan& plan, std::ostream* out) { *out << plan.game; }
};

class SizeGames : public testing::TestWithParam<Plan> {};

TEST_P(SizeGames, WhatIsHeardAndSeenDecides) {
  lumo::Player child;
  auto game = Host(child, "Sizes", GetParam().game);
  int won = 0, completed = 0;
  game->onCorrectAction.Add([&] { ++won; });
  game->onComplete.Add([&] { ++completed; });
  // This game begins with the choice of a cat, which is not a question about sizes. The choice
  // must not count as a correct action either, or the number of wins below would be one too high.
  if (game.As<Game_CatCaring>()) {
    ASSERT_TRUE(WaitForRound(child) && FollowHint(child));
  }
  int round = 0;
  for (char count : GetParam().counts) {
    ASSERT_TRUE(WaitForRound(child));
    std::string question = LastQuestion(child);
    SCOPED_TRACE(question);
    std::vector<Seen> seen = LeastFirst(GetParam().game == "Heights");
    ASSERT_EQ(std::ssize(seen), count - '0');
    // Two things are compared, as in larger, and three call for the superlative, as in largest.
    EXPECT_EQ(question.ends_with("est"), count == '3');
    // From here on the first entry is the right answer and the second its closest rival, whichever
    // end was asked for.
    if (!AsksForLeast(question)) std::ranges::reverse(seen);
    // minmax returns references to the two amounts, so the list must not change while they are in
    // use. Amounts of 2 and 2.4 have a ratio of 1.2 and would be too close.
    auto [less, more] = std::minmax(seen[0].amount, seen[1].amount);
    EXPECT_GT(more / less, 1.25f) << "the answer is plain";

    child.Tap(seen[1].at);
    child.Wait(0.8f);
    // The variable counts mistakes, not rounds. Every round adds two, which is why half of it is
    // the number of wins: after three rounds there are 6 mistakes and 3 wins.
    EXPECT_EQ(game->GetMistakeCount(), ++round);
    child.Tap(seen[1].at);
    // Short enough that the wrong thing is still shaking when the right one is tapped.
    child.Wait(0.1f);
    child.Tap(seen[0].at);
    EXPECT_EQ(game->GetMistakeCount(), ++round) << "a wrong thing keeps its place and can be tapped again";
    child.Wait(0.7f);
    child.Tap(seen[1].at);
    child.Tap(seen[0].at);
    EXPECT_EQ(game->GetMistakeCount(), round) << "the round is closed, also for a thing that was still shaking";
    EXPECT_EQ(won, round / 2);
  }
  EXPECT_TRUE(child.WaitUntil([&] { return completed == 1; }));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Sizes, SizeGames,
                         testing::Values(Plan{"BigFish", "22223333"}, Plan{"SizePicnic", "22223333"},
                                         Plan{"Heights", "22223333"}, Plan{"LongerShorter", "22223333"},
                                         Plan{"Cups", "222222"}, Plan{"EatingGrowing", "22333"},
                                         Plan{"DogFeeding", "2222"}, Plan{"CatCaring", "2222"},
                                         Plan{"PondFish", "222333"}, Plan{"SnackTable", "222333"},
                                         Plan{"LongTrains", "222333"}),
                         [](auto& info) { return info.param.game; });

TEST(SizesCatCaring, OfTwoCatsTappedAtOnceOneStaysAndIsDressed) {
  lumo::Player child;
  Host(child, "Sizes", "CatCaring");
  ASSERT_TRUE(WaitForRound(child));
  auto cats = FindAll<Item_Cat>();
  // Both fingers go down before one step and come up before the next, so the two taps reach the
  // game together.
  child.Press(Vec2(cats.at(0)->BodyPoint()), 0), child.Press(Vec2(cats.at(2)->BodyPoint()), 1);
  child.Step();
  child.Release(0), child.Release(1), child.Step(2);
  // One cat must remain: not two because both were tapped, and not none because each sent the
  // other away.
  ASSERT_EQ(FindAll<Item_Cat>().size(), 1u);
  ASSERT_TRUE(WaitForRound(child) && FollowHint(child));
  child.Wait(2);
  EXPECT_EQ(FindFirst<Item_Cat>()->_petAnimator->skin, "Pink Shirt");
  EXPECT_TRUE(PlayToTheEnd(child));
  EXPECT_EQ(FindAll<Item_Cat>().size(), 1u) << "the others don't come back for the party";
}

TEST(SizesCatCaring, WhoseContainerIsSwitchedOffIsUndressedAndAtHomeAgain) {
  lumo::Player child;
  Host(child, "Sizes", "CatCaring");
  for (int round = 0; round < 2; ++round) {
    ASSERT_TRUE(WaitForRound(child) && FollowHint(child));
  }
  child.Wait(3);
  // The hidden cats are collected too, because all of them must be visible again once the
  // container is switched off.
  auto cats = FindAll<Item_Cat>(true);
  auto container = SceneObject::Create("Cats")->Add<ItemCat_CatContainer>();
  // The container is made after play and given the cats by hand, so what is tested is its own
  // tidying up and not that of the game.
  Field<std::vector<Ref<Item_Cat>>>(container, "_catList") = cats;
  container->SetActive(false);
  EXPECT_EQ(FindAll<Item_Cat>().size(), cats.size());
  for (auto& cat : cats) {
    EXPECT_EQ(cat->_petAnimator->skin, "Naked");
    EXPECT_EQ(cat->transform->LocalPosition(), Vec3());
  }
}

TEST(SizesThings, HaveTheOutlineThatTheirDataGiveThem) {
  for (std::string name : {"BigFish", "CatCaring", "SizePicnic", "Heights", "DogFeeding"}) {
    lumo::Player child;
    const Ref<Sprite> rim = Assets::Find<Sprite>("figure_circle_rim");
    HostAltered(child, "Sizes", name, [&](Template game, Start start) {
      // Every comparable thing gets an outline without a picture, which the game then has to fill
      // in.
      for (auto& item : game->GetAllInChildren<ItemSizesComparable>(true))
        Field<Ref<SpriteRenderer>>(item, "_objectOutlineRenderer") =
            SceneObject::Create("Outline", item->transform)->Add<SpriteRenderer>();
      // For the other games this cast gives null and the step is passed over. Just two games get
      // the rim through their data here, and the rest must arrive at the same picture without
      // help.
      if (auto* data = dynamic_cast<SizeGamesHeightData*>(&start))
        for (auto& set : data->SizeGamesPairsList)
          for (auto& thing : set.SizePairsDataList) thing.AnimalOutlineSprite = rim;
      if (auto dog = game->Get<Game_DogFeeding>())
        for (auto& level : Field<std::vector<DogFeeding_levels>>(dog, "_dogFeeding_LevelsList"))
          for (auto& thing : level.FeedingLevelDataList) thing.ObjectSpriteOutline = rim;
    });
    ASSERT_TRUE(WaitForRound(child));
    if (name == "CatCaring") {
      // The sizes to compare come after the choice of the cat, so that choice is made first.
      ASSERT_TRUE(FollowHint(child) && WaitForRound(child));
    }
    for (auto& item : FindAll<ItemSizesComparable>())
      EXPECT_EQ(item->transform->Find("Outline")->Get<SpriteRenderer>()->sprite, rim) << name;
  }
}

TEST(SizesThings, OfAnUnknownSizeKeepTheirOwn) {
  lumo::Player child;
  Host(child, "Sizes", "DogFeeding");
  auto bowl = CopyAt(FindTemplate("SizeBowl"), {})->Get<Item_Bowl>();
  bowl->SetActive(true);
  // A size that the bowl does not know. Filling still runs, but both layers must end at height 0.
  bowl->SetID("medium");
  bowl->FillBowlFood(0.1f, Ease::Linear);
  bowl->FillBowlWater(0.1f, Ease::Linear);
  child.Wait(0.2f);
  EXPECT_EQ(bowl->_foodContentGO->LocalPosition().y, 0);
  EXPECT_EQ(bowl->_waterContentGO->LocalPosition().y, 0);

  auto food = FindTemplate("EatingGrowing")->GetInChildren<ItemFood>(true);
  const Ref<Sprite> picture = Assets::Find<Sprite>("duck");
  for (std::string kind : {"carrot", "corn", "bone"}) {
    // For each kind of food an unknown size must leave the picture at its natural measure.
    food->SetSpriteBasedOnType({picture, "tiny", kind});
    EXPECT_EQ(food->PictureSize(), picture->Size()) << kind;
  }
}

TEST(SizesEatingGrowing, EachAnimalHopsInFromTheRightAndStandsWhereTheFirstStood) {
  lumo::Player child;
  Host(child, "Sizes", "EatingGrowing");
  ASSERT_TRUE(WaitForRound(child));
  auto animal = FindFirst<ItemEatingAnimal>();
  const Vec3 place = animal->Position();
  ASSERT_TRUE(FollowHint(child));
  // The same object is used again for the next animal: it disappears, comes back to the right of
  // its place and is at the old spot when the next round is ready.
  ASSERT_TRUE(child.WaitUntil([&] { return !animal->object->IsActive(); }));
  ASSERT_TRUE(child.WaitUntil([&] { return animal->object->IsActive(); }));
  EXPECT_GT(animal->Position().x, place.x);
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_EQ(animal->Position(), place);
}

TEST(SizesAnimal, GrowsInTellsOfATapAndIsWholeAgainOnceHidden) {
  lumo::Player child;
  Host(child, "Sizes", "Heights");
  ASSERT_TRUE(WaitForRound(child));
  auto animal = CopyAt(FindTemplate("HeightsAnimal"), {0, 5, -5})->Get<ItemHeightsAnimals>();
  int taps = 0;
  animal->ObjectClickedEvent.Set(animal.Get(), [&](Ref<ItemHeightsAnimals>) { ++taps; });
  Ref<Sprite> duck = Assets::Find<Sprite>("duck");
  // The last value scales the picture, so the height after growing is one and a half times that of
  // the sprite.
  animal->SetData(duck, nullptr, 1.5f);
  animal->Spawn();
  child.Wait(0.5f);
  EXPECT_NEAR(animal->PictureSize().y, duck->Size().y * 1.5f, 0.01f);
  child.Tap(Vec2(animal->Position()));
  EXPECT_EQ(taps, 1);
  animal->Hide();
  child.Wait(0.5f);
  EXPECT_FALSE(animal->object->IsActive());
  // The scale must be back at 1 although hiding has just ended, so that the object can be used
  // again.
  EXPECT_EQ(animal->transform->LocalScale().x, 1);
}

TEST(SizesTrains, EachShapeComesOnceAndAllAgainInTheNextGame) {
  lumo::Player child;
  auto generator = Assets::Find<ShapeContentGenerator>("LongerTrains");
  ASSERT_TRUE(generator);
  for (int game = 0; game < 20; ++game) {
    // This draw leaves the generator partly used, and from the second pass on it even comes after
    // three draws. Init has to bring all shapes back, or the three draws below could not all be
    // different.
    generator->GenerateContent();  // a game that was left early
    generator->Init();
    std::set<std::string> drawn;
    for (int i = 0; i < 3; ++i) drawn.insert(generator->GenerateContent().MainData.MainSprite->name);
    EXPECT_EQ(drawn.size(), 3u);
  }
}

}  // namespace lumo::Educational::Shapes::Sizes
