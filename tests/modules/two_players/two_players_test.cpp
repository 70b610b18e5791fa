#include <gtest/gtest.h>

#include "engine/test_folder.h"
#include "framework/core/game_controller_base.h"
#include "framework/core/localization_manager.h"
#include "modules/two_players/answer_games.h"
#include "modules/two_players/balloons_game.h"
#include "modules/two_players/vs_controller.h"
#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo::TwoPlayers {
namespace {

using Answers = std::vector<Ref<KW_VS_Answer>>;

Answers AnswersOf(bool isPlayerOne) {
  auto game = FindFirst<AnswerGame>();
  return isPlayerOne ? game->arrayP1Answers : game->arrayP2Answers;
}

// By what the child sees and hears.
bool IsRight(const Child& child, const Ref<KW_VS_Answer>& answer, bool isPlayerOne) {
  if (auto game = FindFirst<KW_VS_CountingGame>()) {
    auto things = isPlayerOne ? game->SC_P1QuestionContainer : game->SC_P2QuestionContainer;
    return answer->Text_Number->text == std::to_string(things->GetAllInChildren<SpriteRenderer>().size());
  }
  const Ref<Sprite>& picture = answer->Image_Content->sprite;
  if (FindFirst<KW_VS_SimilarGame>())
    return std::ranges::any_of(AnswersOf(!isPlayerOne),
                               [&](auto& each) { return each->Image_Content->sprite == picture; });
  return child.sounds.back().ends_with("fx_tx_" + picture->name);
}

// Where this child touches for a point, or for a mistake; nowhere while there is no question.
std::optional<Vec2> Target(const Child& child, bool isPlayerOne, bool right = true) {
  if (auto game = FindFirst<KW_VS_BalloonsGame>()) {
    auto balloon = game->BalloonOf(isPlayerOne);
    if (!balloon || !balloon->IsWhole() || balloon->transform->LocalScale().x < 1) return {};
    return right ? Vec2(balloon->Position()) : Vec2{3.3f, isPlayerOne ? -7.5f : 7.5f};
  }
  const Answers answers = AnswersOf(isPlayerOne);
  if (std::ranges::any_of(answers, [](auto& each) { return each->TR_Card->LocalScale().x != 1; })) return {};
  if (std::ranges::count_if(answers, [&](auto& each) { return IsRight(child, each, isPlayerOne); }) != 1) return {};
  for (auto& answer : answers)
    if (IsRight(child, answer, isPlayerOne) == right) return Vec2(answer->TR_Card->Position());
  return {};
}

bool TapIfShown(Child& child, const char* name) {
  auto button = FindObject(name);
  if (button) child.Tap(button, Child::kFreeFinger);
  return static_cast<bool>(button);
}

void Answer(Child& child) {
  if (FindObject("Begin")) child.Idle(1.2f), child.Show();
  if (TapIfShown(child, "Begin") || TapIfShown(child, "Resume")) return child.Idle(0.3f);
  if (!Target(child, true) && TapIfShown(child, "Hear again")) child.Idle(0.2f);
  const bool isPlayerOne = FindFirst<KW_VS_GameBase>()->Score(false) >= 3;
  auto target = Target(child, isPlayerOne);
  if (!target) return;
  child.Tap(*target);
  child.Idle(0.5f);
}

void Leave(Child& child) {
  for (const char* button : {"Go home", "Give up", "Begin", "Pause"})
    if (TapIfShown(child, button)) return;
}

HOW_TO_PLAY(VSGameController, {.move = Answer,
                               .isDone =
                                   [](Child&) {
                                     auto replay = FindObject("Replay");
                                     return replay && replay->transform->LocalScale().x >= 1;
                                   },
                               .waysOut = [] { return std::vector{FindObject("Give up"), FindObject("Go home")}; },
                               .leave = Leave})

class TwoPlayers : public testing::TestWithParam<std::string> {
 protected:
  void Open() {
    child.Open();
    game = FindFirst<KW_VS_GameBase>();
    child.Idle(0.6f);
  }
  void Begin() {
    Open();
    TapIfShown(child, "Begin");
  }
  void AwaitQuestion() {
    child.Idle(0.6f);
    ASSERT_TRUE(child.IdleUntil([&] { return Target(child, true) && Target(child, false); }));
    child.Idle(0.5f);
  }
  void TouchTogether(const std::vector<Vec2>& points) {
    int finger = 0;
    for (Vec2 point : points) child.UseFinger(finger++, TouchPhase::Began, Camera::Main()->WorldToScreen(Vec3(point)));
    child.Step();
    while (finger > 0) child.Release(--finger);
    child.Idle(0.3f);
  }
  void Touch(bool isPlayerOne, bool right) {
    AwaitQuestion();
    TouchTogether({Target(child, isPlayerOne, right).value()});
  }
  std::pair<int, int> Scores() const { return {game->Score(true), game->Score(false)}; }

  Visitor child{FindGame("TwoPlayers/Versus" + GetParam()), kWide};
  Ref<KW_VS_GameBase> game;
};

TEST_P(TwoPlayers, AnswersInOneFrameCountForBothUpToASharedWin) {
  Begin();
  for (int point = 1; point <= 10; ++point) {
    AwaitQuestion();
    TouchTogether({Target(child, point % 2).value(), Target(child, !(point % 2)).value()});
    ASSERT_EQ(Scores(), std::pair(point, point));
  }
  EXPECT_TRUE(FindObject("Winner 1") && FindObject("Winner 2"));
  EXPECT_NEAR(FindObject("Winner 2")->transform->Up().y, -1, 0.01f);
  child.Idle(1.5f);
  TapIfShown(child, "Replay");
  Touch(false, true);
  EXPECT_EQ(Scores(), std::pair(0, 1));
}

TEST_P(TwoPlayers, AMistakeCostsAPointIfThereIsOneAndTheExitTellsIt) {
  Begin();
  Touch(false, true);
  Touch(false, true);
  AwaitQuestion();
  TouchTogether({Target(child, true, false).value(), Target(child, false, false).value()});
  EXPECT_EQ(Scores(), std::pair(0, 1));
  EXPECT_TRUE(child.Heard("fx_wrong7"));

  std::string told;
  game->CallBack_OnGameExit.Add([&](GameParameterBuilder builder) {
    for (auto& each : builder.GetParameters())
      told += each->GetParameterName() + "=" + std::to_string(dynamic_cast<LongParameter&>(*each).Value) + " ";
  });
  child.Leave();
  EXPECT_EQ(told, "rounds_played=1 mistakes=1 sounds_used=1 midgame_exit=-1 ");
}

TEST_P(TwoPlayers, IsUprightExplainsItselfOnceAndHoldsItsCountdownWhilePaused) {
  const Orientation before = Device::ScreenOrientation();
  Open();
  EXPECT_LT(Screen::Aspect(), 1);
  EXPECT_TRUE(child.sounds.back().starts_with("fx_tx_versus_"));
  child.Leave();
  EXPECT_EQ(Device::ScreenOrientation(), before);

  child.sounds.clear();
  Open();
  EXPECT_FALSE(FindObject("Begin"));
  TapIfShown(child, "Pause");
  child.Idle(5);
  EXPECT_TRUE(child.Heard("fx_tx_3"));
  EXPECT_FALSE(child.Heard("fx_tx_2"));
  TapIfShown(child, "Resume");
  AwaitQuestion();
}

TEST_P(TwoPlayers, IsExplainedAndPlayedInAnotherLanguageOnTheNarrowestPhone) {
  LocalizationManager::SetActiveLanguage(LocalizationManager::Georgian());
  child.Idle(1);
  Open();
  EXPECT_TRUE(FindObject("Begin"));
  Screen::SetSize(360, 800);
  child.afterFrame = [] {
    const Rect view = Camera::Main()->View();
    for (auto& collider : FindFirst<KW_VS_GameBase>()->GetAllInChildren<Collider>())
      ASSERT_LT(std::abs(collider->Position().x) + 1, view.width / 2) << collider->Name();
  };
  child.Step(2);
  child.PlayToTheEnd();
  EXPECT_EQ(Scores(), std::pair(10, 3));
  EXPECT_TRUE(std::ranges::any_of(child.sounds, [](auto& name) { return name.find("have_winner") != name.npos; }));
}

TEST_P(TwoPlayers, ASecondTapOnPauseOrResumeDoesNothing) {
  Begin();
  Touch(false, true);
  AwaitQuestion();
  for (const char* button : {"Pause", "Resume"}) {
    const Vec2 place = Vec2(FindObject(button)->transform->Position()) + Vec2{0.5f, 0.5f};
    child.Tap(place);
    child.Wait(0.15f);
    child.Tap(place);
    child.Idle(0.6f);
    EXPECT_EQ(FindObject("Resume") != nullptr, button == std::string("Pause"));
    EXPECT_EQ(Scores(), std::pair(0, 1));
  }
}

TEST(TwoPlayersBalloons, OneWithoutItsBurstVanishesInSilenceAndScoresNothing) {
  TestFolder folder;
  folder.WriteChanged("modules/two_players/scenes/VersusBalloons.json", {{R"("PS_Blow": "Burst",)", ""}});
  Child child(folder.Quiet());
  ASSERT_TRUE(OpenAlone(child, "VersusBalloons"));
  child.Idle(0.6f);
  TapIfShown(child, "Begin");
  ASSERT_TRUE(child.IdleUntil([&] { return Target(child, true).has_value(); }, 9));
  auto game = FindFirst<KW_VS_BalloonsGame>();
  const auto balloon = game->BalloonOf(true);
  child.Tap(*Target(child, true));
  child.Idle(1);
  EXPECT_FALSE(balloon->IsWhole());
  EXPECT_TRUE(game->BalloonOf(true)->IsWhole()) << "the next one";
  EXPECT_EQ(game->Score(true), 0);
  EXPECT_FALSE(child.Heard("fx_balloons"));
}

TEST(TwoPlayersBalloons, AHandThatHitsTheBalloonWithOneOfTwoFingersDoesNotMiss) {
  Child child;
  ASSERT_TRUE(OpenAlone(child, "VersusBalloons"));
  child.Idle(0.6f);
  TapIfShown(child, "Begin");
  for (int points = 1; points <= 4; ++points) {
    ASSERT_TRUE(child.IdleUntil([&] { return Target(child, true).has_value(); }, 9));
    child.Idle(0.6f);
    const Vec2 balloon = *Target(child, true), beside = *Target(child, true, false);
    for (int finger : {0, 1}) {
      const bool isOnIt = finger == points % 2;
      child.UseFinger(finger, TouchPhase::Began, Camera::Main()->WorldToScreen(Vec3(isOnIt ? balloon : beside)));
      if (points > 2) child.Step(2);  // one after the other
    }
    child.Step();
    for (int finger : {0, 1}) child.Release(finger);
    child.Idle(0.5f);
    EXPECT_EQ(FindFirst<KW_VS_BalloonsGame>()->Score(true), points);
  }
  child.Idle(0.5f);
  const Vec2 beside = Target(child, true, false).value();
  for (int finger : {0, 1, 2}) child.Press(beside, finger);
  child.Idle(0.5f);
  EXPECT_EQ(FindFirst<KW_VS_BalloonsGame>()->Score(true), 3) << "a whole hand beside it costs one";
}

TEST(TwoPlayersBalloons, OnesThatHaveBurstGoThoughNobodyWins) {
  Child child;
  ASSERT_TRUE(OpenAlone(child, "VersusBalloons"));
  child.Idle(0.6f);
  TapIfShown(child, "Begin");
  for (int turn = 0; turn < 12; ++turn) {
    ASSERT_TRUE(child.IdleUntil([&] { return Target(child, true).has_value(); }, 9));
    child.Tap(*Target(child, true));
    child.Idle(1);
    child.Tap(*Target(child, true, false));
  }
  child.Idle(3);
  EXPECT_EQ(FindAll<KW_VS_BalloonsGameBalloon>().size(), 2u);
}

TEST(TwoPlayersVoice, AWordEndsWithItsQuestion) {
  Child child;
  ASSERT_TRUE(OpenAlone(child, "VersusVoice"));
  child.Idle(0.6f);
  TapIfShown(child, "Begin");
  child.WaitUntil([&] { return Target(child, true) && child.sounds.back() != "fx_page16"; });
  const std::string word = child.sounds.back();
  child.Wait(0.2f);
  child.Tap(*Target(child, true));
  child.Wait(0.15f);
  for (auto& voice : Audio::Playing()) EXPECT_NE(voice->Clip()->name, word);
}

class AnswerGames : public TwoPlayers {};

TEST_P(AnswerGames, ARightTouchBringsBothTheNextQuestionAtOnceAndItsNameIsSaidOnce) {
  Begin();
  AwaitQuestion();
  const Vec2 right = Target(child, true).value();
  child.sounds.clear();
  TouchTogether({right});
  for (auto& answer : FindAll<KW_VS_Answer>()) EXPECT_EQ(answer->TR_Card->LocalScale().x, 1);
  child.Idle(3);
  EXPECT_EQ(std::ranges::count_if(child.sounds, [](auto& name) { return name.starts_with("fx_tx_"); }),
            GetParam() == "Voice");
}

TEST_P(AnswerGames, AHandThatTouchesTheNeighbourOfTheRightCardMakesNoMistake) {
  Begin();
  Touch(true, true);
  AwaitQuestion();
  const Vec2 right = Target(child, true).value();
  child.Press(Target(child, true, false).value(), 1);
  child.Press(right);
  child.Idle(0.3f);
  EXPECT_EQ(Scores(), std::pair(2, 0));
  for (int finger : {0, 1}) child.Release(finger);

  AwaitQuestion();
  TouchTogether({Target(child, true, false).value(), Target(child, false).value()});
  EXPECT_EQ(Scores(), std::pair(1, 1)) << "the other child's hand is another one";
}

TEST_P(AnswerGames, TwoFingersOnOneWrongCardAreOneMistake) {
  Begin();
  for (int question = 0; question < 3; ++question) Touch(true, true);
  AwaitQuestion();
  const Vec2 wrong = Target(child, true, false).value();
  TouchTogether({wrong, wrong + Vec2{0.3f, 0}});
  EXPECT_EQ(Scores().first, 2);
}

TEST_P(AnswerGames, WhoSlapsAllCardsGainsNothing) {
  Begin();
  for (int question = 0; question < 3; ++question) Touch(true, true);
  AwaitQuestion();
  const Vec2 right = Target(child, true).value();
  std::vector<Vec2> cards;
  for (auto& answer : AnswersOf(true)) cards.push_back(answer->TR_Card->Position());
  std::ranges::sort(cards, std::ranges::greater(), [&](Vec2 card) { return Distance(card, right); });
  for (int finger = 0; Vec2 card : cards) child.Press(card, finger++);
  child.Idle(0.3f);
  EXPECT_LE(Scores().first, 3);
}

TEST_P(AnswerGames, WhoTouchesTheNextCardsTooEarlyLosesNoPoint) {
  Begin();
  Touch(true, true);
  child.Wait(0.13f);  // answers count again in a moment
  std::vector<Vec2> cards;
  for (auto& answer : AnswersOf(true)) cards.push_back(answer->TR_Card->Position());
  TouchTogether(cards);
  EXPECT_EQ(Scores(), std::pair(1, 0));
}

INSTANTIATE_TEST_SUITE_P(Versus, AnswerGames, testing::Values("Similar", "Voice", "Counting"),
                         [](auto& each) { return each.param; });
INSTANTIATE_TEST_SUITE_P(Versus, TwoPlayers, testing::Values("Balloons", "Similar", "Voice", "Counting"),
                         [](auto& each) { return each.param; });

}  // namespace
}  // namespace lumo::TwoPlayers
