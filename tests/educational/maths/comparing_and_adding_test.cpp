#include <gmock/gmock.h>

#include "../hosted.h"
#include "educational/framework/items/round_story.h"
#include "educational/maths/addition/question_card.h"
#include "educational/maths/comparing/amounts.h"
#include "educational/maths/drag_piece.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/speech.h"
#include "play/recorded.h"

namespace lumo::Educational::Maths {
namespace {

using Things = std::vector<Ref<Transform>>;

Ref<Transform> Root() { return FindFirst<EducationalGamesLobby>()->RunningGame()->transform; }
bool IsSeen(const Ref<Component>& thing) { return thing->transform->WorldScale().x > 0.1f; }

Things Named(const std::string& beginning, const Ref<Transform>& below = Root()) {
  Things found = below->GetAllInChildren<Transform>();
  std::erase_if(found, [&](auto& thing) { return !thing->Name().starts_with(beginning) || !IsSeen(thing); });
  return found;
}
Things ChildrenOf(const std::string& name) { return Named(name).at(0)->Children(); }
std::string TextOf(const Ref<Transform>& thing) { return thing->GetInChildren<Label>()->text; }
std::string LookOf(const Ref<Transform>& thing) { return thing->GetInChildren<SpriteRenderer>()->sprite->name; }

// What a child can count there; none of it may hide another.
Things Counted(const Ref<Transform>& below, const std::string& name = "CountedPicture") {
  Things things = Named(name, below);
  std::erase_if(things, [](auto& thing) { return !thing->template GetInChildren<SpriteRenderer>()->sprite; });
  for (auto& a : things)
    for (auto& b : things)
      if (a != b) {
        float size = a->GetInChildren<SpriteRenderer>()->WorldBounds().width;
        EXPECT_GE(Distance(a->Position(), b->Position()), size) << name << " in " << below->Name();
      }
  return things;
}
int Count(const Ref<Transform>& below) { return static_cast<int>(Counted(below).size()); }

bool BubbleSays(const std::string& beginning) {
  return std::ranges::any_of(FindAll<Label>(), [&](auto& label) { return label->text.starts_with(beginning); });
}

// ---- what a child who can count would do, from the screen alone

struct Answer {
  Things touched;              // tapped one after the other
  Lines heard = {};            // in this order, before that; without any, the introduction
  Ref<Transform> target = {};  // it is dragged there instead
};

Ref<Transform> WithMost(const Things& things, bool most) {
  return most ? std::ranges::max(things, {}, Count) : std::ranges::min(things, {}, Count);
}

Answer CardWithResult(Sum sum, Lines heard = {}) {
  Things cards = ChildrenOf("Cards");
  std::erase_if(cards, [&](auto& card) { return TextOf(card) != std::to_string(sum.Result()); });
  EXPECT_EQ(cards.size(), 1u);
  return {cards, std::move(heard)};
}

Sum Written(const Ref<Transform>& first, const Ref<Transform>& sign, const Ref<Transform>& second) {
  return {std::stoi(TextOf(first)), std::stoi(TextOf(second)), TextOf(sign) == "-"};
}
Sum OnCard(const Ref<Transform>& card) {
  return Written(Named("First", card).at(0), Named("Sign", card).at(0), Named("Second", card).at(0));
}

Answer SameAmount() {
  Things cards = Named("AmountCard");
  std::ranges::sort(cards, {}, Count);
  cards.erase(Count(cards.at(0)) == Count(cards.at(1)) ? cards.end() - 1 : cards.begin());
  return {cards};
}

Answer LargerOrSmaller() { return {{WithMost(Named("NumberedAmountCard"), BubbleSays("Large"))}}; }
Answer MorePizzas() { return {{WithMost(ChildrenOf("Pizzas"), true)}}; }

Answer FewerFruit() {
  std::string fruit = LookOf(Counted(WithMost(Named("Tree "), false)).at(0));
  Things balloons = Named("Fruit", Named("Balloons").at(0));
  std::erase_if(balloons, [&](auto& picture) { return LookOf(picture) != fruit; });
  return {balloons};
}

Answer Fishes() {
  Things fishes = Counted(Root(), "AquariumFish"), cards = Named("Fish");
  std::ranges::sort(cards, {}, [&](auto& card) { return std::ranges::count(fishes, LookOf(card), LookOf); });
  return {{BubbleSays("More?") ? cards.back() : cards.front()}};
}

Answer OnTheBoard() {
  Things chalk = ChildrenOf("Chalk");
  const Sum sum = Written(chalk.at(0), chalk.at(1), chalk.at(2));
  return CardWithResult(sum, sum.AsQuestion());
}

Answer Cakes() { return CardWithResult({Count(Named("Smaller").at(0)), Count(Named("Larger").at(0))}); }
Answer Dice() {
  return CardWithResult({LookOf(Named("Left die").at(0)).back() - '0', LookOf(Named("Right die").at(0)).back() - '0'});
}

Answer TwoColors() {
  auto inRow = [](const char* row) { return static_cast<int>(Counted(Named(row).at(0), "Thing").size()); };
  Sum sum{inRow("Upper"), inRow("Lower")};
  EXPECT_EQ(OnCard(Named("QuestionCard").at(0)).AsQuestion(), sum.AsQuestion());
  return CardWithResult(sum);
}

Answer WhichPicture() {
  Sum sum = OnCard(Named("QuestionCard").at(0));
  Answer answer{{}, sum.AsSentence()};
  answer.heard.pop_back();  // what it makes isn't told
  for (auto& picture : Named("SumPicture")) {
    Things things = Counted(picture);
    auto others = std::ranges::count_if(things, [&](auto& thing) { return LookOf(thing) != LookOf(things[0]); });
    if (others == sum.second && std::ssize(things) == (sum.isSubtraction ? sum.first : sum.Result()))
      answer.touched.push_back(things.back());
  }
  EXPECT_EQ(answer.touched.size(), 1u);
  return answer;
}

Answer Cars() {
  Ref<Transform> car = FindFirst<DragPiece>()->transform;
  int number = std::stoi(TextOf(car));
  Things boats = ChildrenOf("Boats");
  std::erase_if(boats,
                [&](auto& boat) { return std::stoi(TextOf(boat)) + std::stoi(TextOf(boat).substr(4)) != number; });
  EXPECT_EQ(boats.size(), 1u);
  return {{car}, {Sounds::Number(number)}, boats.at(0)};
}

struct Case {
  const char *lobby, *game;
  int rounds, asksEvery;  // with 0, the first alone
  Answer (*solve)();
  bool hasHand = true;  // for who is idle in the first round
};
void PrintTo(const Case& each, std::ostream* out) { *out << each.game; }

class MathsQuestion : public testing::TestWithParam<Case> {
 protected:
  void ExpectHeard(const Lines& lines) {
    auto next = child.sounds.begin();
    for (auto& line : lines) {
      next = std::find(next, child.sounds.end(), line);
      ASSERT_NE(next++, child.sounds.end()) << line;
    }
  }
  void TapWithTwoFingers(Vec2 place) {
    child.Press(place, 0), child.Press(place, 1), child.Step();
    child.Release(0), child.Release(1), child.Step(2);
  }
  lumo::Player child;
};

// Its eight seconds begin after the question.
bool HandComes(lumo::Player& child) {
  return child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }, 20);
}

TEST_P(MathsQuestion, WhatIsSeenAndHeardWinsEachRoundOnce) {
  auto game = Host(child, GetParam().lobby, GetParam().game);
  for (int round = 0; round < GetParam().rounds; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    if (round == 0) EXPECT_EQ(HandComes(child), GetParam().hasHand);
    child.Wait(7);
    Answer answer = GetParam().solve();
    const std::string introduction = game->gameIntroductionAudio()->name;
    if (answer.heard.empty() || (round == 0 && introduction == "fx_tx_which_picture")) answer.heard = {introduction};
    if (round == 0 || (GetParam().asksEvery && round % GetParam().asksEvery == 0))
      ExpectHeard(answer.heard);
    else
      EXPECT_FALSE(child.Heard(introduction) || child.Heard("fx_tx_equals_to_what")) << round;
    EXPECT_EQ(child.Heard("fx_tx_subtract_the_numbers"),
              round == 0 && GetParam().game == std::string("SubtractTwoNumbers"));
    for (auto& thing : answer.touched)
      answer.target ? child.Drag(thing, answer.target) : TapWithTwoFingers(thing->Position());
    ASSERT_EQ(game->GetMistakeCount(), 0);
    child.sounds.clear();
  }
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
  EXPECT_THAT(child.errors, testing::IsEmpty());
  EXPECT_THAT(child.warnings, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, MathsQuestion,
                         testing::ValuesIn(std::vector<Case>{
                             {"Comparing", "SameAmount", 4, 0, SameAmount},
                             {"Comparing", "MorePizzas", 3, 0, MorePizzas},
                             {"Comparing", "LargerAmount", 5, 3, LargerOrSmaller},
                             {"Comparing", "SmallerAmount", 5, 3, LargerOrSmaller},
                             {"Comparing", "TreesWithFruit", 3, 1, FewerFruit},
                             {"Comparing", "CompareFishes", 4, 1, Fishes},
                             {"Adding", "AddTwoNumbers", 4, 1, OnTheBoard},
                             {"TakingAway", "SubtractTwoNumbers", 4, 1, OnTheBoard},
                             {"Adding", "AddWithPicture", 4, 0, Cakes},
                             {"Adding", "AddTwoDice", 4, 0, Dice, false},
                             {"Adding", "AddTwoColors", 4, 0, TwoColors},
                             {"Adding", "WhichPictureAdds", 5, 1, WhichPicture},
                             {"TakingAway", "WhichPictureTakesAway", 4, 1, WhichPicture, false},
                             {"Adding", "SumCars", 4, 0, Cars}}));

TEST(MathsPraise, IsWellDoneAtOnceWhereTheGuideKeepsStill) {
  const std::map<const char*, Answer (*)()> games{{"WhichPictureAdds", WhichPicture}, {"AddTwoColors", TwoColors}};
  for (auto& [name, solve] : games) {
    lumo::Player child;
    Host(child, "Adding", name);
    ASSERT_TRUE(WaitForRound(child));
    child.Tap(solve().touched.at(0));
    EXPECT_TRUE(child.WaitUntil([&] { return child.Heard("fx_tx_lumo_well_done"); }, 0.2f)) << name;
  }
}

// What was right is said after it, however long that takes.
TEST(MathsPraise, ComesOnTime) {
  struct {
    const char *lobby, *game;
    float seconds = 0.2f;
  } const cases[] = {
      {"TakingAway", "SubtractWithFruit"}, {"TakingAway", "SubtractWithCakes"},
      {"TakingAway", "SubtractWithBulbs"}, {"TakingAway", "SubtractTwoNumbers", 1.6f},
      {"Adding", "AddTwoNumbers", 1.6f},   {"Adding", "AddWithPicture", 2.8f},
      {"Adding", "AddTwoDice", 1.6f},      {"Adding", "SumCars", 0.9f},
      {"Comparing", "IsEnough"},           {"Comparing", "LargerAmount", 1.7f},  // the number comes first
      {"Comparing", "BirdsAndEggs", 1.1f}};                                      // here, too
  for (auto& each : cases) {
    lumo::Player child;
    auto game = Host(child, each.lobby, each.game);
    std::vector<Ref<AudioClip>> recordings;
    if (auto question = game->gameIntroductionAudio()) recordings.push_back(RecordedFor(3, question->name));
    for (int number = 0; number <= 20; ++number) recordings.push_back(RecordedFor(0.7f, Sounds::Number(number)));
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(1);
    EXPECT_LT(SecondsUntilPraise(child), each.seconds) << each.game;
  }
}

TEST(MathsPraise, OfASubtractionIsFollowedByTheWholeSum) {
  lumo::Player child;
  Host(child, "TakingAway", "SubtractWithFruit");
  ASSERT_TRUE(WaitForRound(child));
  SecondsUntilPraise(child);
  child.sounds.clear();
  child.Wait(6);
  EXPECT_TRUE(child.Heard("fx_tx_minus") && child.Heard("fx_tx_sums_equals"));
}

TEST(MathsPraise, TellsHowTheAmountsCompare) {
  lumo::Player child;
  Host(child, "Comparing", "MorePizzas");
  ASSERT_TRUE(WaitForRound(child));
  const Things pizzas = ChildrenOf("Pizzas");
  const auto [fewer, more] = std::minmax({Count(pizzas.at(0)), Count(pizzas.at(1))});
  child.Tap(MorePizzas().touched.at(0));
  child.Wait(5);
  const Lines reason = {Sounds::Number(more), "fx_tx_is_more_than", Sounds::Number(fewer)};
  Lines spoken = child.sounds;
  std::erase_if(spoken, [](auto& sound) { return !sound.starts_with("fx_tx_"); });
  EXPECT_FALSE(std::ranges::search(spoken, reason).empty()) << testing::PrintToString(spoken);
}

TEST(MathsPraise, TheFishStayInTheirRowsWhileTheyAreCompared) {
  lumo::Player child;
  Host(child, "Comparing", "CompareFishes");
  ASSERT_TRUE(WaitForRound(child));
  child.sounds.clear();
  child.Tap(Fishes().touched.at(0)->Position());
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard("fx_page17"); }, 10)) << "they swim off";
  EXPECT_TRUE(child.Heard("fx_tx_is_more_than") || child.Heard("fx_tx_is_less_than"));
  EXPECT_FALSE(Speech::IsSpeaking());
}

void MakeFourMistakes(const char* name, const char* cards, Answer (*solve)()) {
  lumo::Player child;
  auto game = Host(child, "Adding", name);
  ASSERT_TRUE(WaitForRound(child));
  Things wrong = ChildrenOf(cards);
  Ref<Transform> right = solve().touched.at(0);
  std::erase_if(wrong, [&](auto& card) { return right->IsChildOf(card); });
  for (int mistakes = 1; mistakes <= 4; ++mistakes) {
    child.sounds.clear();
    child.Tap(Vec2(wrong.at(0)->Position()) + Vec2{1, 0});
    child.Wait(3);
    EXPECT_EQ(game->GetMistakeCount(), mistakes);
    EXPECT_EQ(child.Heard("fx_tx_try_again"), mistakes % 2 == 0);
  }
}
TEST(MathsMistakes, OnlyGrowWithTwoColors) { MakeFourMistakes("AddTwoColors", "Cards", TwoColors); }
TEST(MathsMistakes, OnlyGrowWithPictures) { MakeFourMistakes("WhichPictureAdds", "Pictures", WhichPicture); }

TEST(MathsMistakes, ColorACardForAMoment) {
  struct {
    const char *lobby, *game, *cards;
    Answer (*solve)();
  } const cases[] = {{"Comparing", "SameAmount", "AmountCard", SameAmount},
                     {"Comparing", "LargerAmount", "NumberedAmountCard", LargerOrSmaller},
                     {"Adding", "WhichPictureAdds", "SumPicture", WhichPicture}};
  for (auto& each : cases) {
    SCOPED_TRACE(each.game);
    lumo::Player child;
    Host(child, each.lobby, each.game);
    ASSERT_TRUE(WaitForRound(child));
    const Things cards = Named(each.cards), right = each.solve().touched;
    const auto looks = [&] {
      Lines faces;
      for (auto& card : cards) faces.push_back(LookOf(card));
      return faces;
    };
    const Lines before = looks();
    if (right.size() > 1) child.Tap(right[0]);
    const auto isWrong = [&](auto& card) {
      return std::ranges::none_of(right, [&](auto& thing) { return thing == card || thing->IsChildOf(card); });
    };
    child.Tap(Vec2((*std::ranges::find_if(cards, isWrong))->Position()) + Vec2{1, 0});
    EXPECT_NE(looks(), before);
    child.Wait(0.6f);
    EXPECT_EQ(looks(), before);
  }
}

TEST(MathsMistakes, BetweenTwoPartsOfAQuestionBringAllOfItAgain) {
  const std::string firstPart = "fx_tx_which_picture_shows";
  auto isNearlyOver = [&] {
    Ref<ItemAudioSource> voice = ManagerSounds::GetPlayingAudioSource(firstPart);
    return voice && voice->source->HasBegun() && voice->source->Length() - voice->source->Time() < 0.3f;
  };
  lumo::Player child;
  Host(child, "TakingAway", "WhichPictureTakesAway");
  ASSERT_TRUE(WaitForRound(child));
  Things wrong = Named("SumPicture");
  const Ref<Transform> right = WhichPicture().touched.at(0);
  std::erase_if(wrong, [&](auto& picture) { return right->IsChildOf(picture); });
  auto tapWrong = [&] { child.Tap(Vec2(wrong.at(0)->Position()) + Vec2{1, 0}); };
  tapWrong();
  ASSERT_TRUE(child.WaitUntil(isNearlyOver));
  tapWrong();
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard("fx_tx_try_again"); }, 1));
  child.sounds.clear();
  child.Wait(10);
  EXPECT_TRUE(child.Heard(firstPart) && child.Heard("fx_tx_sums_equals"));
}

TEST(MathsProgress, TheDiceTellOfTheNextRoundWhenItsCardsAreThere) {
  lumo::Player child;
  auto game = Host(child, "Adding", "AddTwoDice");
  ASSERT_TRUE(WaitForRound(child));
  int round = 0;
  game->onProgressUpdate.Set(game.Get(), [&](int number, int) { round = number; });
  ASSERT_TRUE(FollowHint(child));
  ASSERT_TRUE(child.WaitUntil([&] { return round == 2; }));
  for (auto& card : ChildrenOf("Cards")) EXPECT_TRUE(IsSeen(card));
}

TEST(MathsStories, AnAnimalHopsAsFarAsTheDiceShow) {
  lumo::Player child;
  Host(child, "Adding", "AddTwoDice");
  for (int round = 1; round <= 2; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    const Ref<Transform> card = Dice().touched.at(0);
    const int sum = std::stoi(TextOf(card));
    child.Tap(card->Position());
    child.Wait(1.5f);
    const Vec3 stone = Named("Stone " + std::to_string(sum)).at(0)->Position();
    EXPECT_NEAR(Named("Racer " + std::to_string(round)).at(0)->Position().x, stone.x, 0.01f);
  }
}

TEST(MathsStories, GoOnOnceTheSolutionWasHeard) {
  struct Story {
    const char *lobby, *game, *heard;
  };
  for (auto& [lobby, name, heard] : {Story{"Adding", "WhichPictureAdds", "fx_tx_sums_equals"},
                                     {"TakingAway", "SubtractWithBulbs", "fx_tx_sums_equals"},
                                     {"Counting", "CountOnTenFrames", "fx_tx_lumo_10"}}) {
    lumo::Player child;
    Host(child, lobby, name);
    ASSERT_TRUE(WaitForRound(child));
    ASSERT_TRUE(FollowHint(child));
    const Ref<Animator> story = FindFirst<RoundStory>()->Get<Animator>();
    ASSERT_TRUE(child.WaitUntil([&] { return story->IsInState("1"); }, 20));
    EXPECT_THAT(child.sounds, testing::Contains(heard)) << name;
  }
}

TEST(MathsStories, TheHorseHasAnAppleOfEachSumAtTheParty) {
  lumo::Player child;
  bool isParty = false;
  Host(child, "Adding", "AddTwoNumbers")->onParty.Add([&] { isParty = true; });
  ASSERT_TRUE(child.WaitUntil([&] { return isParty || (FollowHint(child), false); }, 90));
  child.Wait(1);
  EXPECT_EQ(Named("Apple ").size(), 4u);
}

TEST(MathsStories, TheCarsOfAllSumsGoByOneBoat) {
  lumo::Player child;
  Host(child, "Adding", "SumCars");
  std::vector<std::string> cars, convoy;
  for (int round = 0; round < 4; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    cars.push_back(FindFirst<DragPiece>()->Picture->SR_Sprite->sprite->name);
    child.Drag(FindFirst<DragPiece>(), Cars().target);
  }
  ASSERT_TRUE(child.WaitUntil([] { return Named("Car ").size() == 4; }, 12));
  for (auto& car : Named("Car ")) convoy.push_back(LookOf(car));
  EXPECT_EQ(convoy, cars);
}

TEST(MathsTaps, CountTheFishOfEachKind) {
  lumo::Player child;
  Host(child, "Comparing", "CompareFishes");
  ASSERT_TRUE(WaitForRound(child));
  std::map<std::string, int> counted;
  for (auto& fish : Named("AquariumFish")) {
    child.Wait(1);
    child.sounds.clear();
    child.Tap(fish->Position());
    const std::string number = Sounds::Number(++counted[LookOf(fish)]);
    EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(number); }, 1)) << number;
  }
  EXPECT_EQ(counted.size(), 2u);
}

TEST(MathsTaps, OnTheGuideAreAnsweredWhileTheCardsAreStillDealt) {
  lumo::Player child;
  auto game = Host(child, "Comparing", "SameAmount");
  child.Wait(1);
  game->PlayerTapEvent();
  child.Wait(0.1f);
  EXPECT_TRUE(child.Heard("fx_tx_same_amount"));
}

TEST(MathsTaps, TheHandLeadsToTwoAlikeThoughTheOddCardWasChosen) {
  lumo::Player child;
  auto game = Host(child, "Comparing", "SameAmount");
  ASSERT_TRUE(WaitForRound(child));
  const Things alike = SameAmount().touched;
  for (auto& card : Named("AmountCard"))
    if (!Utils::Contains(alike, card)) child.Tap(card->Position());
  ASSERT_TRUE(HandComes(child));
  for (auto& card : alike) child.Tap(card->Position()), child.Wait(0.2f);
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_FALSE(game->IsRoundOpen());
}

TEST(MathsTaps, ReadASumOut) {
  lumo::Player child;
  Host(child, "Adding", "AdditionSentences");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(4);
  for (auto& sentence : Named("QuestionCard")) {
    child.sounds.clear();
    child.Tap(sentence->Position());
    child.Wait(4);
    Lines spoken = child.sounds;
    std::erase_if(spoken, [](auto& sound) { return !sound.starts_with("fx_tx_"); });
    EXPECT_EQ(spoken, OnCard(sentence).AsQuestion());
  }
}

TEST(MathsSentences, TakeTheirColorsInTheOrderGiven) {
  lumo::Player child;
  const auto card = Copy(FindTemplate("QuestionCard"))->Get<QuestionCard>();
  const std::vector<Color> colors = {Color::Red, Color::Green, Color::Blue, Color::Yellow, Color::Gray};
  for (const bool hasAnswer : {false, true}) {
    card->SetQuestion({2, 3}, {colors, colors}, hasAnswer);
    const auto colorOf = [&](const char* label) { return card->transform->Find(label)->Get<Label>()->color; };
    EXPECT_EQ(colorOf("First"), colors[0]);
    EXPECT_EQ(colorOf("Second"), colors[1]);
    EXPECT_EQ(colorOf("Sign"), colors[hasAnswer ? 3 : 2]);
  }
}

TEST(MathsSentences, TakeOnlyTheirOwnResults) {
  lumo::Player child;
  auto game = Host(child, "Adding", "AdditionSentences");
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_TRUE(HandComes(child));
  for (auto& sentence : Named("QuestionCard"))
    for (auto& number : FindAll<DragPiece>()) {
      if (!number->RestsAtHome()) continue;
      child.Drag(Vec2(number->Position()), Vec2(sentence->Position()) + Vec2(4, -1));  // half of it lies on the "?"
      child.Wait(0.3f);
      EXPECT_EQ(number->RestsAtHome(), number->Text->text != std::to_string(OnCard(sentence).Result()));
    }
  EXPECT_EQ(game->GetMistakeCount(), 0) << "it keeps them to itself";
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
}

TEST(MathsSentences, AreAllSolvedAlsoWithoutSounds) {
  lumo::Player child;
  Host(child, "Adding", "AdditionSentences");
  ManagerSounds::SetSoundsOn(false);
  EXPECT_TRUE(PlayToTheEnd(child));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(MathsSentences, ANumberThatIsOnlyMovedInItsTrayIsNoAnswer) {
  lumo::Player child;
  Host(child, "Adding", "AdditionSentences");
  ASSERT_TRUE(WaitForRound(child));
  for (auto& number : FindAll<DragPiece>()) {
    child.Drag(Vec2(number->Position()), Vec2(number->Position()) + Vec2(0.5f, 0.4f));
    child.Wait(0.3f);
    EXPECT_TRUE(number->RestsAtHome());
  }
  EXPECT_FALSE(child.Heard("fx_tx_try_again"));
}

TEST(MathsSentences, ASolvedSumIsHeardOutThoughTheNextNumberIsPickedUp) {
  lumo::Player child;
  Host(child, "Adding", "AdditionSentences");
  ASSERT_TRUE(WaitForRound(child));
  const Things sentences = Named("QuestionCard");
  const std::string result = std::to_string(OnCard(sentences[0]).Result());
  for (auto& number : FindAll<DragPiece>())
    if (number->Text->text == result) child.Drag(Vec2(number->Position()), Vec2(sentences[0]->Position()));
  child.sounds.clear();
  for (auto& number : FindAll<DragPiece>())
    if (number->RestsAtHome()) {
      child.Press(Vec2(number->Position()));
      child.MoveTo(Vec2());
      break;
    }
  child.Wait(6);
  EXPECT_TRUE(child.Heard(OnCard(sentences[0]).AsSentence().back()));
}

TEST(MathsSentences, WhoHasSolvedASumAndIsWrongOnceIsToldAgainWhatToDoOnlyIfItHasAsked) {
  for (const bool hasAsked : {false, true}) {
    SCOPED_TRACE(hasAsked);
    lumo::Player child;
    auto game = Host(child, "Adding", "AdditionSentences");
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(4);
    ASSERT_TRUE(FollowHint(child));
    if (hasAsked) child.Wait(5), game->PlayerTapEvent();
    child.Wait(0.5f);
    child.sounds.clear();
    const auto numbers = FindAll<DragPiece>();
    const auto wrong = std::ranges::find_if(numbers, [](auto& number) { return number->RestsAtHome(); });
    for (auto& sentence : Named("QuestionCard"))
      if (std::to_string(OnCard(sentence).Result()) != (*wrong)->Text->text) {
        child.Drag(Vec2((*wrong)->Position()), Vec2(sentence->Position()));
        break;
      }
    child.Wait(6);
    EXPECT_TRUE(child.Heard("fx_tx_try_again"));
    EXPECT_EQ(child.Heard(game->gameIntroductionAudio()->name), hasAsked);
  }
}

TEST(MathsFeeding, TheHandWaitsAsLongAsTheRecordSays) {
  constexpr float kWait = 5;
  lumo::Player child;
  auto game = Host(child, "Comparing", "IsEnough");
  ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_tweaker": { "GSDelayAfterQuestionAudio": 5 } })", *game));
  ASSERT_TRUE(WaitForRound(child));
  const Ref<EducationalGamesHelper> hand = FindFirst<EducationalGamesHelper>();
  child.Wait(hand->maxTimer + kWait - 1);
  EXPECT_FALSE(hand->GO_Hand->IsActive());
  child.Wait(2);
  EXPECT_TRUE(hand->GO_Hand->IsActive());
}

TEST(MathsFeeding, GivesEachAnimalOneThing) {
  lumo::Player child;
  Host(child, "Comparing", "IsEnough");
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_TRUE(HandComes(child));
  Things animals = Named("EnoughAnimal"), foods = Named("DragPiece");
  ASSERT_EQ(animals.size(), foods.size());
  for (auto& food : {foods[0], foods[1]}) {
    child.Drag(food, animals[0]);
    child.Wait(0.6f);
  }
  auto hasStroke = [](const auto& food) {
    return static_cast<bool>(food->template Get<DragPiece>()
                                 ->Picture->SR_Sprite->transform->Find("Stroke")
                                 ->template Get<SpriteRenderer>()
                                 ->sprite);
  };
  EXPECT_FALSE(hasStroke(foods[0]));
  EXPECT_TRUE(hasStroke(foods[1]));
  EXPECT_FALSE(foods[0]->Get<DragPiece>()->RestsAtHome());
  EXPECT_TRUE(foods[1]->Get<DragPiece>()->RestsAtHome());
  EXPECT_LT(Distance(Named("Next food").at(0)->Position(), foods[1]->Position()), 0.1f);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(MathsDraws, KeepToTheirLimitsAndHaveOneRightAnswer) {
  for (int draw = 0; draw < 2000; ++draw) {
    Sum sum = DrawAddition(NumbersFrom(1, 20), 8, 10), difference = DrawSubtraction(NumbersFrom(1, 20));
    EXPECT_LE(sum.first + sum.second, 10);
    EXPECT_GE(difference.first - difference.second, 1);
    EXPECT_THAT(SplitInTwo(6, {1, 2, 4, 6}).first, testing::AnyOf(2, 4));
    auto [left, right] = DrawUnequalCounts(3, 6);
    EXPECT_TRUE(left != right && left + right <= 10 && std::min(left, right) >= 3);
    for (bool takesAway : {false, true}) {
      auto pictures = DrawPictureSums(takesAway, 3);
      EXPECT_EQ(std::ranges::count(pictures, pictures[0].Result(), &Sum::Result), 1);
      for (auto& each : pictures) EXPECT_GE(std::min({each.first, each.second, each.Result()}), 1);
    }
  }
}

}  // namespace
}  // namespace lumo::Educational::Maths
