/*
 * Plays many games through one fixture and checks when the hand, the kind word and the question
 * come to a child who is idle or wrong. Each game is a row that names its lobby, itself and the
 * help expected of it. The fixture finds wrong moves by asking the game for a right one and
 * sending it elsewhere, so it needs no knowledge of a game's rules. The tables at the end decide
 * which games run through which test.
 */
#include <gmock/gmock.h>

#include <set>

#include "../hosted.h"
#include "framework/ui/audio/speech.h"

namespace lumo::Educational {

// What a game does for a child who is idle or was wrong twice, in its first round and in a later one.
struct Helped {
  std::string lobby, game;
  Help help;
  bool hasOneRound = false;
  // GoogleTest finds this by argument-dependent lookup and prints the game's name in failures
  // instead of the bytes of the row.
  friend void PrintTo(const Helped& row, std::ostream* out) { *out << row.game; }
};

class GuidedHelp : public testing::TestWithParam<Helped> {
 protected:
  // Returns true at once if a hand is already showing, so callers first let an earlier one go
  // away.
  bool HandComes(float seconds) {
    return child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }, seconds);
  }

  // Tries all that is there until something counts as one.
  bool MakeMistake() {
    // Success is read from the game's own count. A place may turn out to be another right answer
    // or may do nothing, and then the next one is tried.
    const int before = game->GetMistakeCount();
    for (Vec2 place : Places()) {
      // The round is looked at anew for each place, because a try that happened to be right can
      // have closed it.
      const std::optional<Move> right = game->IsRoundOpen() ? MoveOfAnotherPlace(place) : std::nullopt;
      if (!right) continue;
      // In a drag game the right thing is carried to the wrong place; in a tap game the wrong
      // place itself is tapped.
      right->to ? child.Drag(Vec2(right->from), place) : child.Tap(place);
      child.Step(3);
      if (game->GetMistakeCount() > before) return true;
      if (right->to) child.Wait(0.7f);  // it goes home
    }
    return false;
  }

  // Some games have many right moves, and think of any.
  std::optional<Move> MoveOfAnotherPlace(Vec2 place) const {
    // Asks up to 20 times because the answer may differ from call to call. Nothing is returned if
    // each move led to this very place, or as soon as the game has no move.
    for (int tries = 0; tries < 20; ++tries) {
      const std::optional<Move> right = game->NextMove();
      if (!right) return {};
      // A drag counts as going to the same place within 3 units of its target. A tap does so if
      // both points hit the same thing.
      const bool isThere =
          right->to ? Distance(place, Vec2(*right->to)) < 3 : Query::At(place) == Query::At(Vec2(right->from));
      if (!isThere) return right;
    }
    return {};
  }

  std::vector<Vec2> Places() const {
    std::vector<Vec2> places;
    // Where things are dragged, a target need not be touchable itself, so its collider is taken as
    // well.
    for (auto& thing : game->GetAllInChildren<Collider>())
      if (thing->IsTouchable() || game->NextMove()->to) places.push_back(thing->WorldBounds().Center());
    return places;
  }

  // Goes through one round up to the second mistake and leaves the round open. The hand may follow
  // only the second mistake, and the word follows the rhythm given in help.
  void ExpectHelp(bool idleChildGetsHand, bool wrongChildGetsHand) {
    constexpr float kIdle = 16, kAtOnce = 1, kShows = 2.8f, kShakes = 0.8f;
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_EQ(HandComes(kIdle), idleChildGetsHand) << "to an idle child";
    if (!help.words && !help.hand) return;  // it knows no mistake
    for (int mistake = 1; mistake <= 2; ++mistake) {
      // Letting the idle hand come first puts the next one a long way off, so a hand within
      // kAtOnce can only be due to the mistake.
      if (mistake == 2 && idleChildGetsHand) HandComes(kIdle);  // not by chance right after the mistake
      // The longer wait lets a hand that has just been seen finish its show. Otherwise HandComes
      // would find it still active and take it for a new one.
      child.Wait(mistake == 1 || idleChildGetsHand ? kShows : kShakes);
      child.WaitUntil([] { return !Speech::IsSpeaking(); }, 5);  // a word that still sounds isn't said again
      child.sounds.clear();
      ASSERT_TRUE(MakeMistake());
      EXPECT_EQ(HandComes(kAtOnce), mistake == 2 && wrongChildGetsHand) << "after mistake " << mistake;
      child.Wait(help.wordAfter + 0.1f);
      // The word is due at each mistake that help.words divides: with 2 only after the second,
      // with 1 after both. With 0 the first half is false, which also keeps the remainder from
      // dividing by zero.
      EXPECT_EQ(child.Heard(help.word), help.words && mistake % help.words == 0) << "after mistake " << mistake;
    }
  }

  void FinishRound() {
    child.Wait(0.7f);  // what lay wrong goes home
    // The limit of 40 moves ends the loop for a game that doesn't close its round; the wait for
    // the next round then fails.
    for (int moves = 0; moves < 40 && game->IsRoundOpen(); ++moves) {
      FollowHint(child);
      child.Wait(0.6f);
    }
  }

  lumo::Player child;
  const Help help = GetParam().help;
  // Members are initialised in the order of their declaration, so child has to stand above game,
  // whose initialiser passes it to Host.
  Ref<EducationalGames_GameBase> game = Host(child, GetParam().lobby, GetParam().game);
};

TEST_P(GuidedHelp, ComesAsTheGameMeansIt) {
  using enum Help::Idle;
  // A row such as sort, with neither words nor a hand, is checked only for the idle hand, since
  // ExpectHelp returns before the mistakes.
  ExpectHelp(help.idle != Never, help.hand);
  if (GetParam().hasOneRound) return;
  FinishRound();
  SCOPED_TRACE("in a later round");
  const bool isHandOver = help.until == Help::Until::Game;
  // In later rounds an idle child gets the hand only with Each, and Until::Game takes away both
  // kinds of hand, though not the word.
  ExpectHelp(help.idle == Each && !isHandOver, help.hand && !isHandOver);
}

class GuidedSpeech : public GuidedHelp {};

TEST_P(GuidedSpeech, NothingMoreIsSaidAboutAMistakeOnceTheChildIsRight) {
  ASSERT_TRUE(WaitForRound(child));
  for (int mistake = 0; mistake < 2; ++mistake) {
    child.Wait(1);
    ASSERT_TRUE(MakeMistake());
  }
  ASSERT_TRUE(child.WaitUntil([&] { return FollowHint(child); }));
  // Corrections that began before the right move are allowed, so the log is emptied only after it.
  child.infos.clear();
  child.Wait(4);
  EXPECT_THAT(child.infos, testing::Not(testing::Contains(testing::HasSubstr("(correction) begins"))));
}

TEST_P(GuidedSpeech, AQuestionThatWasCutShortByAMistakeIsAskedAgain) {
  ASSERT_TRUE(WaitForRound(child));
  // Has to be read before the mistakes, while the round's own question is still the latest one.
  const std::string question = Speech::LastQuestion();
  for (int mistake = 0; mistake < 2; ++mistake) ASSERT_TRUE(MakeMistake());
  child.sounds.clear();
  child.Wait(8);
  EXPECT_TRUE(child.Heard(question));
}

static bool HearsQuestion() {
  return std::ranges::any_of(Audio::Playing(), [](auto& voice) {
    // A voice can be in the list before it sounds, so HasBegun keeps one that is merely due from
    // counting as heard.
    const std::string& kind = voice->Clip()->kind;
    return (kind == "question" || kind == "instruction") && voice->HasBegun();
  });
}

class GuidedQuestion : public GuidedHelp {};

// No hand comes there that would ask it again.
TEST_P(GuidedQuestion, IsAskedAgainAfterASingleMistakeInALaterRound) {
  ASSERT_TRUE(WaitForRound(child));
  FinishRound();
  ASSERT_TRUE(WaitForRound(child));
  ASSERT_TRUE(child.WaitUntil(HearsQuestion, 5));
  ASSERT_TRUE(MakeMistake());
  // Without this step the last check would be met by the first question still sounding, not by a
  // new one.
  ASSERT_TRUE(child.WaitUntil([] { return !HearsQuestion(); }, 0.5f)) << "the mistake cuts it short";
  EXPECT_TRUE(child.WaitUntil(HearsQuestion, 4));
}

class GuidedStart : public GuidedHelp {};

// It was the right answer that cut the question short.
TEST_P(GuidedStart, IsntExplainedAgainAfterASingleMistakeToWhoHasBeenRight) {
  ASSERT_TRUE(WaitForRound(child));
  ASSERT_TRUE(child.WaitUntil(HearsQuestion, 5));
  ASSERT_TRUE(FollowHint(child));
  // The silence comes from the right answer, before any mistake. What follows shows that such a
  // cut doesn't count as a question left unheard.
  ASSERT_TRUE(child.WaitUntil([] { return !HearsQuestion(); }, 0.5f));
  child.Wait(3);
  ASSERT_TRUE(MakeMistake());
  EXPECT_FALSE(child.WaitUntil(HearsQuestion, 4));
}

class GuidedAnswer : public GuidedHelp {
 protected:
  void ExpectAnswerToEndQuestion() {
    // The first wait lets the question fade out. The second stretch of 1.3 seconds is watched for
    // a new one and ends before the next round asks its own.
    constexpr float kItsLastWords = 1.1f, kBeforeTheNextRound = 1.3f;
    ASSERT_TRUE(FollowHint(child));
    child.Wait(kItsLastWords);
    EXPECT_FALSE(child.WaitUntil(HearsQuestion, kBeforeTheNextRound));
  }
};

TEST_P(GuidedAnswer, EndsTheQuestionWhoeverAskedIt) {
  // Both ways are played in one game, in rounds that follow each other: the answer that ends the
  // first pass also leads to the round of the second.
  for (const bool isAskedByMistakes : {false, true}) {
    SCOPED_TRACE(isAskedByMistakes ? "after two mistakes" : "after a tap on the guide");
    ASSERT_TRUE(WaitForRound(child));
    // After a second of silence the round's own question is over, so the one caught below was
    // asked by the tap or the mistakes.
    ASSERT_TRUE(child.WaitUntil([] { return Speech::SilentFor() > 1; }));
    if (!isAskedByMistakes) game->PlayerTapEvent();
    for (int mistake = 0; isAskedByMistakes && mistake < 2; ++mistake) {
      child.Wait(0.5f);
      ASSERT_TRUE(MakeMistake());
    }
    // Catches the question within its first tenth of a second, so that the answer falls into it
    // and not after it.
    ASSERT_TRUE(child.WaitUntil([] { return Speech::SinceQuestion() < 0.1f; }, 3));
    child.Wait(0.2f);
    ExpectAnswerToEndQuestion();
  }
}

// One row for each game. Fields that a row doesn't name keep the defaults of Help, so an empty
// pair of braces expects exactly those. A final true marks a game whose later rounds aren't
// checked.
static std::vector<Helped> Table() {
  using enum Help::Idle;
  using enum Help::Until;
  const std::string plain = "fx_tx_try_again";
  const Help card{.until = Game, .word = plain, .wordAfter = 0.5f};
  const Help clock{.idle = Never, .until = Game, .word = plain, .wordAfter = 0.5f};
  const Help tap{.until = Game, .hand = 0, .word = plain}, sort{.idle = Never, .hand = 0, .words = 0};
  const Help letter{.until = Game, .word = "fx_tx_tessa_try_again"};
  const Help word{.until = Game, .hand = 0, .words = 1, .word = plain, .wordAfter = 0.5f};
  return {
      {"Letters", "CandiesInJars", letter, true},
      {"Letters", "FindFirstLetter", letter},
      {"Letters", "UpperToLowercase", letter},
      {"Words", "DragAndFillWords", {.idle = Each, .until = Round, .word = letter.word}},
      {"Words", "WordPictureCards", word},
      {"Words", "WordPhotos", word},
      {"Phonics", "SoundCards", tap},
      {"Counting", "CountBirds", {}},
      {"Counting", "CountFishes", {}},
      {"Counting", "CountFruits", {}},
      {"Counting", "CountOnTenFrames", {}},
      {"Counting", "CountForward", {.idle = Never}},
      {"Counting", "OneMoreOneLess", {}},
      {"Numbers", "CountBackwards", {}},
      {"Numbers", "FillMissingCard", {}},
      {"Numbers", "FindTheNumberBlackboard", {}},
      {"Numbers", "FindTheNumberCandle", {}},
      {"Numbers", "NumberCharts", {}, true},
      {"Numbers", "RepresentNumbers", {}},
      {"Patterns", "GrowingPattern", {}},
      {"Patterns", "ShapePattern", {}},
      {"Patterns", "WhatComesNext", {}},
      {"TakingAway", "SubtractWithFruit", {.until = Game}},
      {"Numbers", "CountTheObjects", {.idle = Each}},
      {"Numbers", "DragAndFill", {.until = Game}, true},
      {"Numbers", "FruitsInBasket", {.until = Game}},
      {"Numbers", "HarvestingFruits", {.idle = Each, .until = Round}},
      {"Numbers", "PickSimilarNumbers", {.idle = Each, .until = Round}},
      {"Numbers", "CountTheInsects", {.idle = Never, .hand = 0}},
      {"Comparing", "BirdsAndEggs", {.until = Round, .hand = 0, .word = plain, .wordAfter = 0.5f}},
      {"Comparing", "CompareFishes", tap},
      {"Comparing", "LargerAmount", {.until = Game, .hand = 0, .word = plain, .wordAfter = 0.5f}},
      {"Comparing", "MorePizzas", tap},
      {"Comparing", "TreesWithFruit", tap},
      {"Adding", "AddTwoDice", {.idle = Never, .hand = 0, .words = 1, .word = plain, .wordAfter = 0.5f}},
      {"Adding", "AddWithPicture", word},
      {"Adding", "AddTwoNumbers", {.until = Game, .words = 1, .word = plain, .wordAfter = 0.5f}},
      {"Adding", "AddTwoColors", card},
      {"Adding", "WhichPictureAdds", card},
      {"Adding", "SumCars", {.until = Game, .words = 0}},
      {"TakingAway",
       "WhichPictureTakesAway",
       {.idle = Never, .until = Game, .hand = 0, .word = plain, .wordAfter = 0.5f}},
      {"Sizes", "BigFish", {}},
      {"Sizes", "DogFeeding", {}},
      {"Sizes", "Cups", {}},
      {"Sizes", "SizePicnic", {.idle = Each}},
      {"Sizes", "Heights", {}},
      {"Sizes", "LongerShorter", {}},
      {"Sizes", "EatingGrowing", {}},
      {"Sizes", "PondFish", tap},
      {"Sizes", "SnackTable", tap},
      {"Sizes", "LongTrains", tap},
      {"Shapes", "BuildByYourself", {.idle = Each, .hand = 0}, true},
      {"Shapes", "CountShapes", {.idle = Never, .hand = 0}},
      {"Shapes", "CountSides", {.idle = Never, .hand = 0}},
      {"Shapes", "FillTheCircles", {}, true},
      {"Shapes", "DragShapesInBox", {.idle = Each}},
      {"Shapes", "FindTheShape", {.idle = Each}},
      {"Shapes", "LetsBuild", {.idle = Each}},
      {"Shapes", "ShapeToObject", {.idle = Each}},
      {"Shapes", "FindTheSphere", tap},
      {"Shapes", "ShapesInLife", tap},
      {"Shapes", "ShapeTrain", tap},
      {"Shapes", "SolidsInBox", sort},
      {"Shapes", "SolidsPuzzle", sort},
      {"Shapes", "FillTheBoard", sort},
      {"Sorting", "PaintPots", sort},
      {"Sorting", "SortButtons", sort},
      {"Sorting", "OddOneOut", card},
      {"Sorting", "FindTheSame", card},
      {"Time", "MatchingClock", clock},
      {"Time", "ReadTheClock", clock},
      {"Fractions", "Halves", clock},
      {"Fractions", "EqualParts", {.idle = Never, .until = Game, .hand = 0, .word = plain}},
      {"Fractions", "FillTheFraction", {.idle = Each, .until = Round, .words = 0}},
  };
}

// Some have several right answers in a round.
static std::vector<Helped> SomeOfThem() {
  std::vector<Helped> rows = Table();
  // Filters the full table instead of listing rows anew; a name that is missing there would simply
  // drop out without an error.
  std::erase_if(rows, [](auto& row) {
    const std::set<std::string> some{"CandiesInJars", "DragAndFillWords", "DragShapesInBox",
                                     "FindTheSphere", "CountSides",       "SoundCards"};
    return !some.count(row.game);
  });
  return rows;
}

// The help is left empty in this and the next two tables, because the tests that use them look
// only at the lobby and the game.
static const Helped kAsking[] = {{"Words", "MagicRabbit", {}},
                                 {"Shapes", "FindTheSphere", {}},
                                 {"Shapes", "ShapesInLife", {}},
                                 {"Shapes", "ShapeTrain", {}},
                                 {"Shapes", "BuildByYourself", {}}};

static const Helped kAskingEachTime[] = {{"Counting", "OneMoreOneLess", {}}, {"Comparing", "TreesWithFruit", {}},
                                         {"Adding", "AddTwoNumbers", {}},    {"Shapes", "CountSides", {}},
                                         {"Shapes", "CountCorners", {}},     {"Shapes", "FindTheSphere", {}}};

static const Helped kWithManyAnswers[] = {
    {"Letters", "IdentifyLetters", {}}, {"Words", "DragAndFillWords", {}}, {"Numbers", "HarvestingFruits", {}}};

// GoogleTest needs unique names within a suite, so a game may have only one row in each table.
static std::string NameOf(const testing::TestParamInfo<Helped>& info) { return info.param.game; }
INSTANTIATE_TEST_SUITE_P(Games, GuidedHelp, testing::ValuesIn(Table()), NameOf);
INSTANTIATE_TEST_SUITE_P(Games, GuidedSpeech, testing::ValuesIn(SomeOfThem()), NameOf);
INSTANTIATE_TEST_SUITE_P(Games, GuidedQuestion, testing::ValuesIn(kAskingEachTime), NameOf);
INSTANTIATE_TEST_SUITE_P(Games, GuidedStart, testing::ValuesIn(kWithManyAnswers), NameOf);
INSTANTIATE_TEST_SUITE_P(Games, GuidedAnswer, testing::ValuesIn(kAsking), NameOf);

}  // namespace lumo::Educational
