#include <gmock/gmock.h>

#include "../../hosted.h"
#include "educational/framework/count_and_answer.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/symbol_start_data.h"
#include "educational/letters/alphabet.h"
#include "educational/maths/classic/birds_and_eggs.h"
#include "educational/maths/classic/fruits_in_basket.h"
#include "educational/maths/classic/harvesting_fruits.h"
#include "educational/maths/classic/jigsaw_puzzle.h"
#include "educational/maths/classic/matching_amount.h"
#include "educational/maths/classic/math_balloon.h"
#include "framework/core/json_handler.h"
#include "play/visitor.h"

namespace lumo::Educational::Maths {

class ClassicMaths : public testing::Test {
 protected:
  explicit ClassicMaths(const AppOptions& options = lumo::Player::Quiet()) : child(options) {}
  void TearDown() override { EXPECT_THAT(child.errors, testing::IsEmpty()); }

  void AwaitRound() {
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(0.6f);  // all has its full size
  }
  void TapWithTwoFingers(Vec2 first, Vec2 second) {
    child.Press(first, 0), child.Press(second, 1), child.Step();
    child.Release(0), child.Release(1), child.Step(2);
  }
  // What a child would count: pictures of one kind, none of which may cover another.
  static size_t CountSeen(const std::vector<Ref<SpriteRenderer>>& pictures, const Ref<Sprite>& kind) {
    for (auto& one : pictures)
      for (auto& other : pictures) {
        Vec2 apart = one->Position() - other->Position(), size = one->WorldBounds().Size() * 0.9f;
        EXPECT_TRUE(one == other || std::abs(apart.x) > size.x || std::abs(apart.y) > size.y) << "one hides another";
      }
    return static_cast<size_t>(std::ranges::count_if(pictures, [&](auto& each) { return each->sprite == kind; }));
  }
  static size_t CountSeen(const Ref<PictureGroup>& group) {
    auto& pictures = group->Pictures();
    return CountSeen(pictures, pictures.at(0)->sprite);
  }
  static std::vector<Ref<SpriteRenderer>> Countables() {
    std::vector<Ref<SpriteRenderer>> pictures;
    for (auto& thing : FindAll<CountableObject>()) pictures.push_back(thing->_sizer->SR_Sprite);
    return pictures;
  }
  static Ref<ItemAnswerBalloon> Balloon(size_t number, bool same = true) {
    for (auto& balloon : FindAll<ItemAnswerBalloon>())
      if ((balloon->Text_Number->text == std::to_string(number)) == same) return balloon;
    return nullptr;
  }
  bool Completes() {
    return child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; });
  }
  lumo::Player child;
};

TEST_F(ClassicMaths, AsManyFrogsLookOutOfTheFoamAsThePoppedNumberSays) {
  std::string asked;
  Host(child, "Counting", "PickTheNumber")->onQuestionUpdated.Add([&](LumoQuestion question) {
    asked = question.textValue;
  });
  Ref<Transform> frogs = FindFirst<Keepsakes>()->transform;
  auto seen = [&] {
    return std::ranges::count_if(frogs->GetAllInChildren<SpriteRenderer>(),
                                 [](auto& frog) { return frog->transform->WorldScale().x > 0; });
  };
  for (int round = 0; round < 3; ++round) {
    AwaitRound();
    EXPECT_EQ(seen(), 0);
    ASSERT_TRUE(FollowHint(child));
    EXPECT_TRUE(child.WaitUntil([&] { return std::to_string(seen()) == asked; }, 9));
  }
}

TEST_F(ClassicMaths, TheBalloonThatSaysHowManyObjectsAreSeenWins) {
  auto game = Host(child, "Numbers", "CountTheObjects");
  for (int round = 0; round < 5; ++round) {
    AwaitRound();
    auto things = FindAll<CountableObject>();
    Utils::Shuffle(things);
    for (size_t i = 0; i < things.size(); ++i) {
      child.Tap(things[i]), child.Tap(things[0]);
      EXPECT_EQ(things[i]->Text_Number->text, std::to_string(i + 1));
    }
    child.Wait(0.5f);
    size_t seen = CountSeen(Countables(), Countables().at(0)->sprite);
    TapWithTwoFingers(Balloon(seen)->Position(), Balloon(seen, false)->Position());
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_TRUE(Completes());
}

class InsectsOnAScreen : public ClassicMaths, public testing::WithParamInterface<Resolution> {
 protected:
  InsectsOnAScreen() : ClassicMaths(OptionsFor(GetParam())) {}
  static AppOptions OptionsFor(Resolution screen) {
    AppOptions options = lumo::Player::Quiet();
    options.width = screen.width;
    options.height = screen.height;
    return options;
  }
  // Wherever they are, but for the one in the guide's bubble.
  static size_t CountOnScreen(const Ref<Sprite>& kind) {
    std::vector<Ref<SpriteRenderer>> pictures = FindAll<SpriteRenderer>();
    std::erase_if(pictures, [&](const Ref<SpriteRenderer>& picture) {
      return picture->sprite != kind || picture->GetInParents<Player>() ||
             !picture->WorldBounds().Overlaps(Camera::Main()->View());
    });
    return CountSeen(pictures, kind);
  }
};

TEST_P(InsectsOnAScreen, AreAsManyAsTheWinningBalloonSaysAndARubbedBalloonIsOneMistake) {
  for (uint64_t seed = 1; seed <= 3; ++seed) {
    Random::SetRunSeed(seed);
    auto game = Host(child, "Numbers", "CountTheInsects");
    Ref<Sprite> asked;
    game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.spriteValue; });
    for (int round = 1; round <= 4; ++round) {
      AwaitRound();
      EXPECT_TRUE(child.Heard("fx_tx_count_insects_" + asked->name.substr(0, asked->name.find('_'))));
      size_t seen = CountOnScreen(asked);
      ASSERT_TRUE(Balloon(seen)) << "none says " << seen;
      Vec2 wrong = Balloon(seen, false)->Position();
      child.Drag(wrong, wrong + Vec2(0.5f, 0.5f), 1);
      EXPECT_EQ(game->GetMistakeCount(), round);
      child.sounds.clear();
      child.Tap(Balloon(seen));
    }
    EXPECT_TRUE(Completes());
  }
}
INSTANTIATE_TEST_SUITE_P(, InsectsOnAScreen, testing::Values(kTablet, kWide, kPhone),
                         [](auto& info) { return "At" + std::to_string(info.param.width); });

TEST_F(ClassicMaths, TheNestWithMoreEggsWinsTwiceAndThenTheOneWithFewer) {
  auto game = Host(child, "Comparing", "BirdsAndEggs");
  for (int round = 0; round < 4; ++round) {
    child.sounds.clear();
    AwaitRound();
    EXPECT_EQ(child.Heard(round < 2 ? "fx_tx_eggs_more" : "fx_tx_eggs_fewer"), round % 2 == 0);
    auto nests = FindAll<ItemNest>();
    size_t left = CountSeen(nests[0]->Eggs), right = CountSeen(nests[1]->Eggs);
    ASSERT_NE(left, right);
    Vec2 answer = nests[(left > right) == (round < 2) ? 0 : 1]->Position();
    auto bird = FindFirst<ItemBird>()->GetInChildren<SpriteRenderer>();
    std::string standing = bird->sprite->name;
    EXPECT_FALSE(standing.ends_with("_seated"));
    child.infos.clear();
    TapWithTwoFingers(answer, answer + Vec2(1, 0));
    child.Wait(0.5f);
    const std::string number = Sounds::Number(static_cast<int>((left > right) == (round < 2) ? left : right));
    EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr(number + " (name) begins")));
    child.Wait(1.2f);
    EXPECT_EQ(bird->sprite->name, standing + "_seated");
    EXPECT_NEAR(bird->Position().x, answer.x, 0.1f);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_TRUE(Completes());
  child.Wait(1);
  for (auto& nest : FindAll<ItemNest>())
    for (auto& chick : nest->Eggs->Pictures()) {
      EXPECT_THAT(chick->sprite->name, testing::HasSubstr("hatched"));
      EXPECT_GT(chick->transform->WorldScale().x, 0.3f);
    }
}

TEST_F(ClassicMaths, BunchesBelongToTheirNumberAndStayDraggableAfterAnyDrop) {
  auto game = Host(child, "Numbers", "FruitsInBasket");
  for (int round = 1; round <= 5; ++round) {
    AwaitRound();
    auto basketOf = [](const DragItem& bunch) {
      auto baskets = FindAll<ItemBasket>();
      std::string seen = std::to_string(CountSeen(bunch->GetInChildren<PictureGroup>()));
      return *std::ranges::find_if(baskets, [&](auto& basket) { return basket->Text_Number->text == seen; });
    };
    auto bunches = FindAll<DraggableItemBase>();
    auto hasStroke = [](const DragItem& bunch) {
      return bunch->GetInChildren<PictureGroup>()->Pictures().at(0)->transform->ChildCount() > 0;
    };
    child.Drag(bunches[0], basketOf(bunches[1]));
    EXPECT_TRUE(std::ranges::all_of(bunches, hasStroke));
    for (size_t i : {1, 2, 0}) child.Drag(bunches[i], basketOf(bunches[i])), child.Wait(0.6f);
    for (auto& bunch : bunches) EXPECT_NEAR(bunch->Position().x, basketOf(bunch)->Position().x, 0.1f);
    EXPECT_TRUE(std::ranges::none_of(bunches, hasStroke));
    EXPECT_EQ(game->GetMistakeCount(), round);
  }
  EXPECT_TRUE(Completes());
}

TEST_F(ClassicMaths, BunchesAppearWhenTheRecordSays) {
  auto game = Host(child, "Numbers", "FruitsInBasket");
  ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_tweaker": { "GSDelayBeforeIntroAudio": 3 } })", *game));
  child.Wait(2.9f);
  EXPECT_FALSE(child.Heard("fx_pop1"));
  child.Wait(0.5f);
  EXPECT_TRUE(child.Heard("fx_pop1"));
}

TEST_F(ClassicMaths, AHarvestBasketSaysHowManyFruitsLieInIt) {
  Host(child, "Numbers", "HarvestingFruits");
  AwaitRound();
  auto baskets = FindAll<ItemObjectsBasket>();
  auto missing = [&] {
    int count = 0;
    for (auto& basket : baskets)
      for (auto& fruit : basket->_missing->Pictures()) count += fruit->IsActiveAndEnabled();
    return count;
  };
  EXPECT_EQ(missing(), std::ssize(FindAll<DraggableItemBase>()));
  while (FollowHint(child)) child.Wait(0.6f);
  EXPECT_EQ(missing(), 0);
  EXPECT_FALSE(baskets.empty());
  for (auto& basket : baskets) {
    std::vector<Ref<SpriteRenderer>> fruits;
    for (auto& fruit : basket->GetAllInChildren<DraggableItemBase>()) fruits.push_back(fruit->_mainSpriteImage);
    EXPECT_EQ(std::to_string(CountSeen(fruits, basket->_neededObject->SR_Sprite->sprite)), basket->Text_Number->text);
  }
}

TEST_F(ClassicMaths, WhoComesOutOfAPictureIsCounted) {
  Host(child, "Numbers", "JigsawNumbers");
  ASSERT_TRUE(PlayToTheEnd(child));
  for (const char* number : {"fx_tx_lumo_1", "fx_tx_lumo_2", "fx_tx_lumo_3"}) EXPECT_TRUE(child.Heard(number));
  for (auto& picture : FindAll<SpriteRenderer>())
    EXPECT_FALSE(picture->Name().starts_with("Hero")) << "it is in the whole picture, too";
}

TEST_F(ClassicMaths, APictureIsPutTogetherThoughNobodyLeavesIt) {
  OpenLobby(child, "Shapes");
  Assets::Find<JigsawPuzzleStartData>("JigsawShapesStart")->Heroes.clear();
  TapButtonOf(child, "JigsawShapes");
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_TRUE(PlayToTheEnd(child));
  EXPECT_FALSE(child.Heard("boing") || child.Heard("fx_horn2"));
}

TEST_F(ClassicMaths, WhoHasLeftAPictureStaysAwayWhenThatShrinks) {
  Host(child, "Comparing", "JigsawComparing");
  float smallest = 1;
  for (int i = 0; i < 2000 && RunningGame(); ++i) {
    if (i % 4 == 0) FollowHint(child);
    child.Wait(0.1f);
    for (auto& picture : FindAll<SpriteRenderer>())
      if (picture->Name().starts_with("Hero"))
        smallest = std::min(smallest, picture->GetInParents<SpriteMask>()->transform->LocalScale().x);
  }
  EXPECT_FALSE(RunningGame());
  EXPECT_EQ(smallest, 1);
}

TEST_F(ClassicMaths, CardsThatShowTheSameAmountMatchAndAHastyThirdCardIsNoMistake) {
  auto game = Host(child, "Numbers", "MatchingAmount");
  AwaitRound();
  auto cards = FindAll<MathGameItemMatchingCard>();
  std::ranges::sort(cards, {}, [](auto& card) { return card->_pictures->transform->ChildCount(); });
  for (size_t i : {0, 2, 4}) child.Tap(cards[i]);
  child.Tap(cards[5]), child.Wait(2.5f);
  for (size_t i : {0, 2}) child.Tap(cards[i]), child.Tap(cards[i + 1]), child.Wait(0.7f);
  for (auto& card : cards) EXPECT_TRUE(card->IsMatched);
  EXPECT_EQ(game->GetMistakeCount(), 0);
}

TEST_F(ClassicMaths, EverySecondPairThatDoesntMatchBringsTheInstructionAgain) {
  auto game = Host(child, "Numbers", "MatchingAmount");
  AwaitRound();
  const std::string instruction = game->gameIntroductionAudio()->name;
  auto cards = FindAll<ItemMatchingCardBase>();
  const auto other = std::ranges::find_if(cards, [&](auto& card) { return card->CardID != cards[0]->CardID; });
  for (int mistake = 1; mistake <= 4; ++mistake) {
    SCOPED_TRACE(mistake);
    if (mistake % 2) game->PlayerTapEvent();  // the first card's name will cut it short
    child.Wait(0.5f);
    child.sounds.clear();
    for (auto& card : {cards[0], *other}) child.Tap(card), child.Wait(0.8f);
    child.Wait(5);
    EXPECT_EQ(game->GetMistakeCount(), mistake);
    EXPECT_EQ(child.Heard(instruction), mistake % 2 == 0);
  }
}

TEST_F(ClassicMaths, WhoAsksTheGuideAndIsWrongOnceHearsWhatToPop) {
  auto game = Host(child, "Numbers", "PickSimilarNumbers");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.textValue; });
  AwaitRound();
  child.Wait(3);
  game->PlayerTapEvent();
  child.Wait(0.5f);
  child.sounds.clear();
  const auto balloons = FindAll<ItemMathBalloon>();
  child.Tap(*std::ranges::find_if(balloons, [&](auto& balloon) { return balloon->Symbol() != asked; }));
  child.Wait(5);
  EXPECT_TRUE(child.Heard(game->gameIntroductionAudio()->name));
  EXPECT_TRUE(child.Heard("fx_tx_lumo_" + asked));
}

TEST_F(ClassicMaths, ARoundEndsWithTheLastBalloonThatShowsTheAskedNumber) {
  auto game = Host(child, "Numbers", "PickSimilarNumbers");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.textValue; });
  for (int round = 0; round < 5; ++round) {
    AwaitRound();
    EXPECT_TRUE(child.Heard("fx_tx_lumo_" + asked));
    for (auto& balloon : FindAll<ItemMathBalloon>()) {
      if (balloon->Text_Number->text == asked) child.Tap(balloon);
      EXPECT_EQ(balloon->isPopped, balloon->Text_Number->text == asked);
    }
  }
  EXPECT_TRUE(Completes());
}

TEST_F(ClassicMaths, OfTwoBalloonsThatDriftTogetherTheTappedOneIsMeant) {
  constexpr Vec2 kApart{3.8f, 0}, kEdge{1.7f, 0};
  std::string asked;
  auto game = Host(child, "Numbers", "PickSimilarNumbers");
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.textValue; });
  AwaitRound();
  const auto balloons = FindAll<ItemMathBalloon>();
  auto isRight = [&](auto& balloon) { return balloon->Symbol() == asked; };
  const auto right = *std::ranges::find_if(balloons, isRight), wrong = *std::ranges::find_if_not(balloons, isRight);
  for (auto& balloon : {right, wrong}) balloon->StopRoutines(), Tween::KillTarget(balloon->transform);
  wrong->SetPosition(right->Position() + kApart);
  child.Tap(Vec2(wrong->Position()) - kEdge);
  EXPECT_FALSE(right->isPopped);
  child.Wait(0.5f);  // it wobbles
  child.Tap(Vec2(right->Position()) + kEdge);
  EXPECT_TRUE(right->isPopped);
  child.Tap(Vec2(right->Position()) + kEdge);
  EXPECT_EQ(game->GetMistakeCount(), 2) << "where one has popped, the other one's rim is touched";
}

TEST_F(ClassicMaths, ABalloonWithoutAPaletteGivesItsLetterAnyColor) {
  const auto balloon = Copy(FindTemplate("MathBalloon"))->Get<ItemMathBalloon>();
  balloon->SetActive(true);
  balloon->paintNumber = true;
  balloon->arrayVisualVariations.clear();
  balloon->SetDefaultVariables();
  std::set<std::string> colors;
  for (int round = 0; round < 10; ++round) {
    balloon->SetData("a");
    colors.insert(balloon->Text_Number->color.ToHtml());
  }
  EXPECT_GT(colors.size(), 7);
}

TEST_F(ClassicMaths, NoBalloonCanBeTakenForTheAskedLetter) {
  Assets::Find<ABCGamesStartData>("PickSimilarSoundsStart")->requiredLettersList = {"B", "D", "M"};
  Host(child, "Letters", "PickSimilarSounds");
  for (int round = 0; round < 3; ++round) {
    AwaitRound();
    ASSERT_TRUE(FollowHint(child));
    const auto balloons = FindAll<ItemMathBalloon>();
    const std::string asked =
        (*std::ranges::find_if(balloons, [](auto& balloon) { return balloon->isPopped; }))->Symbol();
    const auto wrong = *std::ranges::find_if(balloons, [&](auto& balloon) { return balloon->Symbol() != asked; });
    child.Tap(wrong);
    EXPECT_TRUE(child.Heard("fx_tx_tessa_" + StringUtils::InLowerCase(wrong->Symbol()))) << "it tells its own name";
    for (auto& balloon : balloons) {
      EXPECT_TRUE(asked == "M" || balloon->Symbol() == asked || balloon->Symbol() == "M") << asked;
      if (balloon->Symbol() == asked && !balloon->isPopped) child.Tap(balloon);
    }
  }
  EXPECT_TRUE(Completes());
}

TEST_F(ClassicMaths, AChildNamesTheNumberOfTheSoapBubble) {
  auto game = Host(child, "Counting", "PickTheNumber");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.textValue; });
  AwaitRound();
  EXPECT_TRUE(child.Heard("fx_kid_boy_" + asked));
}

TEST_F(ClassicMaths, AfterTwoMistakesANumberIsAskedForByItsNameAgain) {
  auto game = Host(child, "Counting", "PickTheNumber");
  std::string asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.textValue; });
  AwaitRound();
  child.Wait(3);
  child.sounds.clear();
  const auto balloons = FindAll<ItemMathBalloon>();
  auto wrong = std::ranges::find_if(balloons, [&](auto& balloon) { return balloon->Symbol() != asked; });
  for (int mistake = 0; mistake < 2; ++mistake) child.Tap(*wrong), child.Wait(0.6f);
  child.Wait(5);
  EXPECT_TRUE(child.Heard(game->gameIntroductionAudio()->name));
  EXPECT_TRUE(child.Heard("fx_kid_boy_" + asked));
}

TEST_F(ClassicMaths, AnIdleChildIsShownWhichInsectsToCountAndNotTheNumber) {
  auto game = Host(child, "Numbers", "CountTheInsects");
  Ref<Sprite> asked;
  game->onQuestionUpdated.Add([&](LumoQuestion question) { asked = question.spriteValue; });
  auto isFaded = [](auto& insect) { return insect->color.a < 1; };
  ASSERT_TRUE(child.WaitUntil([&] {
    EXPECT_FALSE(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive());
    return std::ranges::any_of(Countables(), isFaded);
  }));
  for (auto& insect : Countables()) EXPECT_EQ(isFaded(insect), insect->sprite != asked);
}

TEST_F(ClassicMaths, AnIdleChildIsShownAPairOfCardsAgainAndAgain) {
  Host(child, "Numbers", "MatchingAmount");
  AwaitRound();
  auto shown = [] {
    auto cards = FindAll<MathGameItemMatchingCard>();
    std::erase_if(cards, [](auto& card) { return !card->IsShown(); });
    return cards;
  };
  for (int hint = 0; hint < 2; ++hint) {
    ASSERT_TRUE(child.WaitUntil([&] { return shown().size() == 2; }));
    EXPECT_EQ(shown()[0]->CardID, shown()[1]->CardID);
    ASSERT_TRUE(child.WaitUntil([&] { return shown().empty(); }));
  }
}

TEST_F(ClassicMaths, WithHintsInTheFirstRoundOnlyTwoMistakesStillBringTheHandOnce) {
  auto game = Host(child, "Numbers", "CountTheObjects");
  ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_help": { "idle": "First" } })", *game));
  auto handShows = [] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); };
  auto idle = [&] {
    for (int second = 0; second < 12; ++second) {
      child.Wait(1);
      EXPECT_FALSE(handShows());
    }
  };
  AwaitRound();
  child.Tap(Balloon(Countables().size()));
  AwaitRound();
  idle();
  for (int mistake = 0; mistake < 2; ++mistake) child.Tap(Balloon(Countables().size(), false)), child.Wait(0.4f);
  EXPECT_TRUE(handShows());
  ASSERT_TRUE(child.WaitUntil([&] { return !handShows(); }));
  idle();
}

class IdleInClassicMaths : public testing::TestWithParam<std::pair<const char*, const char*>> {};

TEST_P(IdleInClassicMaths, HearsTheTaskAndSeesTheHand) {
  lumo::Player child;
  auto game = Host(child, GetParam().first, GetParam().second);
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
  if (Ref<AudioClip> task = game->gameIntroductionAudio()) EXPECT_TRUE(child.Heard(task->name));
}
INSTANTIATE_TEST_SUITE_P(, IdleInClassicMaths,
                         testing::Values(std::pair("Numbers", "CountTheObjects"),
                                         std::pair("Comparing", "BirdsAndEggs"),
                                         std::pair("Letters", "PickSimilarSounds"),
                                         std::pair("Numbers", "HarvestingFruits"),
                                         std::pair("Numbers", "FruitsInBasket"), std::pair("Numbers", "DragAndFill"),
                                         std::pair("Numbers", "IdentifyNumbers1To3")),
                         [](auto& info) { return info.param.second; });

TEST(ClassicMathsDraws, TheTwoTreesOfARoundNeverBearTheSameNumber) {
  for (int draw = 0; draw < 500; ++draw) {
    std::vector<int> numbers = DrawHarvests({2, 3}, {2, 3, 4}, 3);
    ASSERT_EQ(numbers.size(), 6u);
    EXPECT_THAT(numbers, testing::IsSupersetOf({2, 3}));
    for (size_t i : {0, 2, 4}) EXPECT_NE(numbers[i], numbers[i + 1]);
  }
}

TEST(ClassicMathsDraws, EveryMemoryRoundHasThreeDifferentPairs) {
  for (int draw = 0; draw < 500; ++draw) {
    std::multiset<std::string> dealt;
    for (auto& deal : DealPairs({"1", "2", "3", "4", "5"}, 3, 3, false)) {
      EXPECT_EQ(std::set(deal.begin(), deal.end()).size(), 3u);
      dealt.insert(deal.begin(), deal.end());
    }
    EXPECT_EQ(dealt.size(), 9u);
    for (const char* symbol : {"1", "2", "3", "4", "5"}) EXPECT_THAT(dealt.count(symbol), testing::AnyOf(1u, 2u));
  }
}

TEST(ClassicMathsDraws, LettersThatLookAlikeNeverMeetInAMemoryRound) {
  lumo::Player child;
  OpenLobby(child, "Letters");
  const auto start = Assets::Find<ABCGamesStartData>("MatchingLettersStart");
  for (int draw = 0; draw < 1000; ++draw)
    for (auto& deal : DealPairs(PickForAPlay(start->requiredLettersList, start->LettersPerPlay), 3, 3, true))
      for (size_t i = 0; i < deal.size(); ++i)
        for (size_t j = 0; j < i; ++j)
          ASSERT_FALSE(Letters::Alphabet::CanBeConfused(deal[i], deal[j])) << deal[i] << deal[j];
}

TEST(ClassicMathsDraws, APairOfLettersShowsTwoThings) {
  for (uint64_t seed = 1; seed <= 5; ++seed) {
    lumo::Player child;
    Random::SetRunSeed(seed);
    Host(child, "Letters", "MatchingLetters");
    child.Wait(1.5f);
    std::map<std::string, std::set<Object*>> shown;
    for (auto& card : FindAll<ItemMatchingCardBase>())
      shown[card->CardID].insert(card->GetInChildren<ItemSpriteSizer>(true)->SR_Sprite->sprite.Get());
    EXPECT_THAT(shown, testing::Each(testing::Pair(testing::_, testing::SizeIs(2)))) << seed;
  }
}

}  // namespace lumo::Educational::Maths
