#include <gmock/gmock.h>

#include <numeric>

#include "../hosted.h"
#include "educational/counting/card_preview.h"
#include "educational/counting/count_fruits.h"
#include "educational/counting/count_on.h"
#include "educational/counting/count_on_ten_frames.h"
#include "educational/counting/find_the_number_blackboard.h"
#include "educational/counting/find_the_number_candle.h"
#include "educational/counting/growing_pattern.h"
#include "educational/counting/number_charts.h"
#include "educational/counting/one_more_one_less.h"
#include "educational/counting/piggy_bank.h"
#include "educational/counting/shape_pattern.h"
#include "educational/counting/subtraction_hints.h"
#include "play/drops.h"

// These children go by what they see and hear, never by the hint hand or an id.
namespace lumo::Educational::Counting {

using testing::Contains;
using testing::IsEmpty;

DROPS(CountingDraggableBase, CountingPlaceBase,
      [](auto& number) { return number.HasDragStarted() ? number.GetCollider() : nullptr; })

class CountingGames : public testing::Test {
 protected:
  void Open(const char* lobby, const char* name) {
    game = Host(child, lobby, name);
    game->onComplete.Add([this] { ++ends; });
  }
  // Plays five rounds without a mistake.
  void PlayRounds(const std::function<void()>& round) {
    for (int played = 0; played < 5; ++played) {
      ASSERT_TRUE(WaitForRound(child));
      round();
      ASSERT_EQ(game->GetMistakeCount(), 0);
      child.sounds.clear();
      child.Wait(1);
    }
    ExpectTheEnd();
  }
  void ExpectTheEnd() {
    EXPECT_TRUE(child.WaitUntil([this] { return ends > 0; }));
    child.Wait(2);
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(child.errors, IsEmpty());
  }

  template <class T>
  static int Shown(const std::vector<Ref<T>>& things) {
    return static_cast<int>(
        std::ranges::count_if(things, [](auto& each) { return each->transform->WorldScale().x > 0.5f; }));
  }
  template <class T>
  static std::vector<Ref<T>> LeftToRight() {
    std::vector<Ref<T>> things = FindAll<T>();
    std::ranges::sort(things, {}, [](auto& each) { return each->Position().x; });
    return things;
  }
  static std::vector<Ref<ItemAnswerDraggable>> Plates(int number) {
    std::vector<Ref<ItemAnswerDraggable>> plates = FindAll<ItemAnswerDraggable>();
    std::erase_if(plates, [&](auto& each) {
      return !each->IsDragEnabled() || each->_contentText->text != std::to_string(number);
    });
    return plates;
  }
  void TapLabelled(int number) {
    for (auto& answer : FindAll<ItemCountingClickable>())
      if (answer->_answerText && answer->_answerText->text == std::to_string(number)) return child.Tap(answer);
    ADD_FAILURE() << "nothing says " << number;
  }
  int NumberHeard() {
    child.Wait(0.2f);
    int last = 0;
    for (auto& sound : child.sounds)
      for (int number = 1; number <= 20; ++number)
        if (sound == Sounds::Number(number)) last = number;
    return last;
  }
  template <class Place>
  void GoOn(const std::vector<Ref<Place>>& row, int first, int step, int given) {
    for (int i = given; i < std::ssize(row); ++i) {
      int number = first + step * i;
      ASSERT_TRUE(child.WaitUntil([&] { return Plates(number).size() == 1; })) << number;
      child.Drag(Plates(number)[0], row[i]);
      EXPECT_THAT(child.sounds, Contains(Sounds::Number(number)));
    }
  }

  lumo::Player child;
  Ref<EducationalGames_GameBase> game;
  int ends = 0;
};

TEST_F(CountingGames, TheWagonsCountUp) {
  Open("Counting", "CountForward");
  PlayRounds([this] {
    auto wagons = LeftToRight<ItemWagon>();
    GoOn(wagons, std::stoi(wagons.at(0)->_wagonText->text), 1, 1);
  });
}

TEST_F(CountingGames, TheNextTrainComesInWithItsEngineAhead) {
  Open("Counting", "CountForward");
  ASSERT_TRUE(WaitForRound(child));
  auto wagons = LeftToRight<ItemWagon>();
  GoOn(wagons, std::stoi(wagons.at(0)->_wagonText->text), 1, 1);
  const Ref<Transform> train = FindFirst<ItemTrain>()->transform;
  auto isNear = [&] { return std::abs(train->Position().x) < 20; };
  ASSERT_TRUE(child.WaitUntil([&] { return !isNear(); }));
  ASSERT_TRUE(child.WaitUntil(isNear));
  EXPECT_GT(train->Position().x, 0) << "it comes from the right, where its last wagon is";
}

TEST_F(CountingGames, TheFlagsCountDown) {
  Open("Numbers", "CountBackwards");
  PlayRounds([this] {
    auto flags = LeftToRight<ItemFlagPlace>();
    int start = std::stoi(flags.at(0)->_flagText->text);
    GoOn(flags, start, -1, 2);
    child.Wait(0.6f);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(flags.at(i)->_flagText->text, std::to_string(start - i));
  });
}

TEST_F(CountingGames, TheBasketSaysHowManyFruitsHangThere) {
  Open("Counting", "CountFruits");
  PlayRounds([this] { TapLabelled(Shown(FindAll<ItemCountable>())); });
  std::vector<Ref<Transform>> harvest = FindFirst<Keepsakes>()->transform->Find("Baskets")->Children();
  harvest.back() = FindAll<Item_Basket>().at(0)->transform;  // the last one has never left
  EXPECT_EQ(harvest.size(), 5) << "all full baskets come to the party";
  for (auto& basket : harvest)
    EXPECT_EQ(std::to_string(basket->GetAllInChildren<ItemCountable>().size()), basket->GetInChildren<Label>()->text);
}

TEST_F(CountingGames, TheBalloonSaysHowManyCountersBothFramesHold) {
  Open("Counting", "CountOnTenFrames");
  PlayRounds([this] {
    EXPECT_EQ(Shown(LeftToRight<ItemFrame>().at(0)->GetCountableList()), 10);
    TapLabelled(Shown(FindAll<ItemCountable>()));
  });
}

TEST_F(CountingGames, TheBlackboardShowsTheNumberThatIsSaidAndSaidAgain) {
  Open("Numbers", "FindTheNumberBlackboard");
  PlayRounds([this] {
    int number = NumberHeard();
    child.sounds.clear();
    child.Wait(5);
    EXPECT_EQ(NumberHeard(), number);
    child.Wait(2);
    child.sounds.clear();
    game->onWishBubbleTap();
    EXPECT_EQ(NumberHeard(), number);
    TapLabelled(number);
  });
}

TEST_F(CountingGames, TheCandlesShowTheNumberThatIsSaid) {
  Open("Numbers", "FindTheNumberCandle");
  PlayRounds([this] {
    auto digit = [](auto& candle) { return candle->_candleContentRenderer->sprite->name.back() - '0'; };
    int number = NumberHeard();
    for (auto& muffin : FindAll<ItemMuffin>()) {
      EXPECT_GT(muffin->_candleFirst->_candleFireGO->transform->LocalScale().x, 0.9f) << "lit again";
      if (10 * digit(muffin->_candleFirst) + digit(muffin->_candleSecond) == number)
        child.Tap(muffin->GetContentTransform());
    }
  });
}

TEST_F(CountingGames, ThePanelHasOneDuckMoreOrLessAsAsked) {
  Open("Counting", "OneMoreOneLess");
  std::set<bool> questions;
  PlayRounds([&] {
    bool more = child.Heard("fx_tx_lumo_one_duck_more");
    questions.insert(more);
    auto panels = FindAll<ItemAnswerContainer>();
    auto ducksOf = [](auto& panel) { return Shown(panel->template GetAllInChildren<ItemCountable>()); };
    int row = Shown(FindAll<ItemCountable>()) - ducksOf(panels.at(0)) - ducksOf(panels.at(1));
    for (auto& panel : panels)
      if (ducksOf(panel) == row + (more ? 1 : -1)) child.Tap(panel);
  });
  EXPECT_EQ(questions.size(), 2u);
}

TEST_F(CountingGames, ThreeCoinsCarryEachNumberAndAHeldOneIsLetGo) {
  Open("Numbers", "PiggyBank");
  std::set<int> asked;
  PlayRounds([&] {
    EXPECT_EQ(NumberHeard(), 0) << "the bubble shows it";
    game->onWishBubbleTap();
    int number = NumberHeard();
    EXPECT_TRUE(asked.insert(number).second);
    auto coins = Plates(number);
    ASSERT_EQ(coins.size(), 3u);
    for (auto& coin : coins) child.Drag(coin, FindFirst<Item_PiggyBank>());
    for (auto& other : FindAll<Item_Coin>()) {
      if (!other->IsDragEnabled()) continue;
      child.Press(other->Position()), child.Step();
      child.MoveTo(FindFirst<Item_PiggyBank>()->Position());
      break;
    }
    child.Wait(1);
    child.Release();
    EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
  });
}

TEST_F(CountingGames, TheChartTakesFlickedBlocksAndEndsOnceThoughTheLastFlyTogether) {
  constexpr float kFlick = 0.05f;  // seconds
  Open("Numbers", "NumberCharts");
  ASSERT_TRUE(WaitForRound(child));
  auto cells = FindAll<ItemNumberPlace>(true);
  std::ranges::sort(cells, {}, [](auto& cell) { return cell->Position().x - 100 * cell->Position().y; });
  int placed = 0;
  for (int pass = 0; pass < 2; ++pass) {
    child.Wait(1.5f);
    for (int number = 1; number <= 20; ++number)
      for (auto& block : Plates(number)) child.Drag(block, cells.at(number - 1), kFlick), ++placed;
  }
  EXPECT_EQ(placed, 6);
  EXPECT_EQ(game->GetMistakeCount(), 0);
  ExpectTheEnd();
}

class AStuckChild : public CountingGames, public testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(AStuckChild, MayCountInPeaceAfterTheFirstRoundAndIsThenAskedAgain) {
  Open("Counting", GetParam().first);
  ASSERT_TRUE(WaitForRound(child) && FollowHint(child));
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(1);
  child.sounds.clear();
  child.Wait(9);
  EXPECT_FALSE(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive());
  EXPECT_THAT(child.sounds, testing::Not(Contains(testing::StartsWith(GetParam().second))));
  child.Wait(15);
  EXPECT_THAT(child.sounds, Contains(testing::StartsWith(GetParam().second)));
}
INSTANTIATE_TEST_SUITE_P(CountingGames, AStuckChild,
                         testing::Values(std::pair("CountFruits", "fx_tx_lumo_how_many_fruits"),
                                         std::pair("OneMoreOneLess", "fx_tx_lumo_one_duck_")),
                         [](auto& info) { return std::string(info.param.first); });

TEST_F(CountingGames, LeavingTheDucksSilencesThemAndTheButtonsMusicComesBack) {
  Open("Counting", "OneMoreOneLess");
  ASSERT_TRUE(WaitForRound(child));
  ASSERT_TRUE(FollowHint(child));
  ASSERT_TRUE(Sounds::IsPlaying("fx_correct1"));
  FindFirst<EducationalGamesLobby>()->Trigger_ButtonClick_OnExitSwipe();
  child.Step();
  EXPECT_FALSE(Sounds::IsPlaying("fx_correct1"));
  child.Wait(1);
  EXPECT_TRUE(Sounds::IsPlaying("music_tropic"));
}

TEST_F(CountingGames, ThePreviewDealsACardAndTurnsItAgainAndAgain) {
  auto preview = SceneObject::Create("Preview")->Add<TestOutAnimation>();
  auto card = preview->_cardCountable = Copy(FindTemplate("RowCard"))->Get<ItemCardCountable>();
  preview->_startPoint = preview->transform;
  card->SetPosition(Vec3(5, 0));
  for (int pass = 0; pass < 2; ++pass) {
    child.Wait(0.5f);
    EXPECT_EQ(card->Position().x, 0);
    EXPECT_FALSE(card->_contentForegroundGO->IsActive());
    child.Wait(1.5f);
    EXPECT_NEAR(card->Position().x, 5, 0.01f);
    EXPECT_TRUE(card->_contentForegroundGO->IsActive());
    preview->isPressd = true;
  }
}

class AnIdleChild : public CountingGames, public testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(AnIdleChild, HearsTheQuestionAndSeesTheHand) {
  Open(GetParam().first, GetParam().second);
  child.sounds.clear();
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }, 20));
  EXPECT_THAT(child.sounds, Contains(testing::StartsWith("fx_tx_lumo_")));
}
INSTANTIATE_TEST_SUITE_P(CountingGames, AnIdleChild,
                         testing::Values(std::pair("Counting", "CountFruits"), std::pair("Counting", "OneMoreOneLess"),
                                         std::pair("Counting", "CountOnTenFrames"),
                                         std::pair("Numbers", "FindTheNumberBlackboard"),
                                         std::pair("Numbers", "PiggyBank"), std::pair("Numbers", "CountBackwards"),
                                         std::pair("Numbers", "NumberCharts"),
                                         std::pair("Numbers", "FindTheNumberCandle")),
                         [](auto& info) { return std::string(info.param.second); });

// What callers can ask of the games' things.
class CountingThings : public testing::Test {
 protected:
  template <class T>
  static Ref<T> In(const char* game) {
    return Copy(FindTemplate(game))->GetInChildren<T>(true);
  }
  lumo::Player child;
};

TEST_F(CountingThings, ComeAndGoAtTheSizeThatIsWanted) {
  const auto basket = In<Item_Basket>("CountFruits");
  basket->_contentPivotGO->SetLocalScale(0.8f);
  basket->Init();
  basket->Hide(0.1f, 0, Ease::Linear);
  const auto pig = In<Item_PiggyBank>("PiggyBank");
  pig->Hide();
  const auto insect = In<ItemInsectPattern>("GrowingPattern");
  insect->Spawn(0.1f, 0.7f, Ease::Linear);
  child.Wait(0.5f);
  EXPECT_EQ(basket->_contentPivotGO->LocalScale().x, 0.8f);
  EXPECT_EQ(pig->_contentTR->LocalScale().x, 0);
  EXPECT_EQ(insect->transform->LocalScale().x, 0.7f);
  bool isGone = false;
  insect->Hide(0.1f, 0.3f, Ease::Linear, [&] { isGone = true; });
  child.Wait(0.2f);
  EXPECT_TRUE(isGone && !insect->object->IsActive());
  EXPECT_EQ(insect->transform->LocalScale().x, 0.3f);
}

TEST_F(CountingThings, ARowOfShapesComesAnewEachTime) {
  const auto panel = In<ItemPatternPanel>("ShapePattern");
  const auto seen = [&] {
    return std::ranges::count_if(panel->_itemSpriteSizerList,
                                 [](auto& shape) { return shape->transform->LocalScale().x > 0.9f; });
  };
  panel->Spawn(0.1f, Ease::Linear);
  for (int time = 0; time < 2; ++time) {
    panel->StartRoutine(panel->SpawnPattern(1, {}));
    EXPECT_EQ(seen(), 0);
    child.Wait(2);
    EXPECT_EQ(seen(), 6);
  }
}

TEST_F(CountingThings, BulbsChangeTheirColorsAndAFruitFalls) {
  const auto bulbs = In<HintLightBulbs>("SubtractWithBulbs");
  std::set<std::string> colors;
  for (int time = 0; time < 20; ++time) {
    bulbs->SetUpLights();
    colors.insert(bulbs->_lightSRs[0]->color.ToHtml());
  }
  EXPECT_GT(colors.size(), 1);
  const Ref<Transform> fruit = In<SubtractWithFruitHint>("SubtractWithFruit")->_animateFruits[0];
  SubtractWithFruitHint::AnimateFalling(fruit);
  child.Wait(0.6f);
  EXPECT_NEAR(fruit->LocalPosition().y, -5, 0.5f);
}

TEST_F(CountingThings, ACandleStandsWhereItsDigitWants) {
  const auto candle = In<ItemCandle>("FindTheNumberCandle");
  const Ref<Transform> picture = candle->GetInChildren<SpriteRenderer>(true)->transform;
  const float home = picture->LocalPosition().x;
  for (const float offset : {0.5f, 0.2f, 0.0f}) {
    candle->SetData({.CandleOffset = {offset, 0}});
    EXPECT_NEAR(picture->LocalPosition().x, home + offset, 1e-4f);
  }
}

TEST(CountingNumbers, TheChartAlwaysHasSixGapsThatAreNoNeighbours) {
  std::vector<int> cells(20);
  std::iota(cells.begin(), cells.end(), 0);
  for (int draw = 0; draw < 2000; ++draw) {
    std::vector<int> gaps = NumberChartRandomizer::GetRandomCellIndexes(cells, 6);
    ASSERT_EQ(std::set(gaps.begin(), gaps.end()).size(), 6u);
    for (int gap : gaps) ASSERT_THAT(gaps, testing::Not(Contains(testing::AnyOf(gap + 1, gap + 5))));
  }
  EXPECT_THAT(NumberChartRandomizer::GetRandomCellIndexes({3, 4, 9}, 2),
              testing::AnyOf(testing::ElementsAre(4), testing::UnorderedElementsAre(3, 9)));
}

TEST(CountingNumbers, TheTwoOnTheBlackboardDifferAndStayInTheRange) {
  for (int draw = 0; draw < 500; ++draw) {
    auto [asked, other] = Game_FindTheNumberBlackboard::DrawNumbers(1, 3);
    ASSERT_NE(asked, other);
    ASSERT_THAT((std::vector{asked, other}), testing::IsSubsetOf({1, 2, 3}));
  }
}

}  // namespace lumo::Educational::Counting
