/*
 * Plays the lobby with three tiny games, one each for tapping, dragging and number plates, and
 * checks what surrounds a round: the guide, the stars, the hand, the onlookers, the reports and
 * the way from game to game. The small games set up their items and leave the rest to their base
 * classes. Most tests start a game through Host, act as a child would or fire the game's events
 * directly, and read the result from the scene, the sounds heard or the report lines. Some
 * finished games lead on by themselves to the next one in the same lobby.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "../hosted.h"
#include "educational/counting/counting_drag_game.h"
#include "educational/framework/drag_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/lobby/host.h"
#include "educational/framework/lobby/module_controller.h"
#include "educational/framework/tap_items.h"
#include "framework/core/json_handler.h"
#include "framework/reports.h"
#include "play/recorded.h"

// The lobby and the three kinds of round, played with the smallest games that stand on them.
namespace lumo::Educational {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The first two of three are right.
class TapTrial : public EducationalTapGameBase {
  void Activate(const StartData& startData) override {
    _help = {.word = "fx_tx_try_again"};
    EducationalTapGameBase::Activate(startData);
  }
  Routine StartRoundSequence() override {
    StartRoundStartActions();
    for (auto& item : _tapItemsList) item->SetData({.IsCorrect = item != _tapItemsList.back()});
    onQuestionUpdated(LumoQuestion::OfText("round " + std::to_string(_roundsPlayed + 1)));
    // The loop isn't stopped anywhere in this class. Tests rely on that to see that it falls
    // silent when the game is gone.
    Sounds::Loop("fx_bubbling");
    co_await EducationalTapGameBase::StartRoundSequence();
  }
  Routine FinishRoundSequence() override {
    FinishRoundStartActions();
    co_await EducationalTapGameBase::FinishRoundSequence();
  }
};
REGISTER_TYPE(TapTrial)

// "a", "b" and a distractor.
class DragTrial : public EducationalDraggingGameBase {
 public:
  void ShowHandAfterMistakes() { _help.hand = 2; }

 private:
  Routine RoundStartSequence() override {
    OnRoundStartSequenceStarted();
    const char* ids[] = {"a", "b", ""};
    for (size_t i = 0; i < 3; ++i) {
      // After the first round the items still lie where they were dragged, so they are reset
      // before they get their new ids. The first round has nothing to reset.
      if (_roundsPlayed > 0) _draggableItemBasesList[i]->ResetItem();
      _draggableItemBasesList[i]->SetData(SpritesData(), ids[i]);
      // Only two targets get an id, so the third item fits nowhere and the round has to end
      // without it.
      if (i < 2) _dragTargetItemsBasesList[i]->SetData(ids[i]);
    }
    RefreshDraggables();
    co_await EducationalDraggingGameBase::RoundStartSequence();
  }
  Routine RoundFinishSequence() override {
    OnRoundFinishedSequenceStarted();
    co_await Seconds(1);
    co_await EducationalDraggingGameBase::RoundFinishSequence();
  }
};
REGISTER_TYPE(DragTrial)

class PlatesTrial : public Counting::CountingGamesDraggingBase {
  // Fails on request, depending on the name in the start data: "lost" fails here, "broken" only in
  // Activate, so both stages of a start can be tested.
  void Warmup(const StartData& startData) override {
    if (startData->GameName == "lost") throw std::runtime_error("the plates are lost");
  }
  void Activate(const StartData& startData) override {
    if (startData->GameName == "broken") throw std::runtime_error("a plate is missing");
    for (auto& plate : _draggableBaseList) {
      plate->Init();
      AddListeners(plate);
    }
    PrepareRound();
    SetRoundOpen(true);
  }
  // Has no show of its own and goes straight to the check whether the game is complete.
  Routine RoundEndSequence() override { co_return CheckForGameCompletion(); }
};
REGISTER_TYPE(PlatesTrial)

class GuidedLobby : public testing::Test {
 protected:
  // An error that a test doesn't take out of the log itself makes that test fail here.
  ~GuidedLobby() override { EXPECT_THAT(child.errors, IsEmpty()); }
  static Ref<EducationalGamesLobby> Lobby() { return FindFirst<EducationalGamesLobby>(); }
  static Ref<Player> Guide() { return FindFirst<Player>(); }
  // One character for each bullet of the progress bar, "*" where it is lit: "*." after the first
  // of two rounds. Without a bar the result is empty.
  static std::string Stars() {
    std::string stars;
    for (auto& bullet : FindAll<ItemBulletProgressBar>())
      stars += bullet->Image_Background->sprite == bullet->Sprite_Active ? '*' : '.';
    return stars;
  }
  long TimesHeard(const std::string& sound) const { return std::ranges::count(child.sounds, sound); }
  // Both fingers go down within one frame and up within one frame, so the game has to settle two
  // taps that arrive together.
  void TapBoth(Vec2 a, Vec2 b) {
    child.Press(a, 0), child.Press(b, 1), child.Step();
    child.Release(0), child.Release(1), child.Step(3);
  }
  void GoBack() {
    child.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    child.Wait(1);
  }

  lumo::Player child;
  Reports reports;
};

TEST_F(GuidedLobby, WalksFromGameToGameAndReportsEach) {
  auto first = Host<TapTrial>(child, "Trial", "Tap trial");
  ASSERT_TRUE(first);
  EXPECT_EQ(FindAll<LobbyGamesStack>(true).size(), 2u) << "a full stack is followed by scenery";
  EXPECT_EQ(Vec2(first->Position()), Vec2());
  EXPECT_EQ(Stars(), "..");
  child.Tap(first->_tapItemsList[2]);
  std::string starsInTheEnd;
  // The stars are read at the moment of the celebration, because the bar is gone once the guide
  // walks on.
  first->onCelebrate.Add([&] { starsInTheEnd = Stars(); });
  ASSERT_TRUE(PlayToTheEnd(child));
  EXPECT_EQ(starsInTheEnd, "**");
  EXPECT_EQ(Guide()->State(), ANIMATION_STATE::Dancing);
  child.Wait(1.1f);
  // The first game has already been reported by now, so this balloon appears in the second game's
  // line: 0 popped there, 1 here.
  FindFirst<BalloonSystem>()->HitPoint(FindFirst<ItemBalloon>()->Position());

  ASSERT_TRUE(child.WaitUntil([] { return Lobby()->RunningGame().As<DragTrial>() != nullptr; }));
  // The reference turns false once its object is destroyed, so this shows that the old game is
  // really gone.
  EXPECT_FALSE(first);
  EXPECT_FALSE(Sounds::IsPlaying("fx_bubbling"));
  EXPECT_EQ(Vec2(Lobby()->RunningGame()->Position()), Vec2());
  EXPECT_NEAR(Guide()->Position().x, -13.8f, 0.5f);
  ASSERT_TRUE(PlayToTheEnd(child));

  ASSERT_TRUE(child.WaitUntil([] { return Lobby()->ShowsButtons(); })) << "the third game can't be loaded";
  EXPECT_THAT(std::exchange(child.errors, {}), ElementsAre("Assets Are Not Loaded"));
  const std::string both = " started_from=next streak=1 history=SIZES_Tap_trial;SIZES_DragTrial";
  EXPECT_THAT(reports.lines,
              ElementsAre("game_start game_id=SIZES_Tap_trial started_from=lobby streak=0 history=SIZES_Tap_trial",
                          "game_done game_id=SIZES_Tap_trial started_from=lobby streak=0 history=SIZES_Tap_trial "
                          "mistakes=1 balloons_popped=0",
                          "game_start game_id=SIZES_DragTrial" + both,
                          "game_done game_id=SIZES_DragTrial" + both + " mistakes=0 balloons_popped=1"));
}

TEST_F(GuidedLobby, TheGuideWaitsAmongTheButtonsAndIsNeverThereTwice) {
  ASSERT_TRUE(Host(child, "Trial", "Tap trial"));
  EXPECT_TRUE(child.Heard("fx_tx_lumo_pick_a_game"));
  // The figure among the buttons and the guide beside the game take turns: while one is there, the
  // other must not be.
  EXPECT_FALSE(FindFirst<LobbyHost>());
  GoBack();
  ASSERT_TRUE(FindFirst<LobbyHost>());
  child.Tap(Vec2(FindFirst<LobbyHost>()->Position()) + Vec2{0, 1});
  EXPECT_TRUE(child.Heard("fx_happySound"));
  EXPECT_FALSE(Guide());
  // Once on opening the lobby and once on coming back.
  EXPECT_EQ(TimesHeard("fx_tx_lumo_pick_a_game"), 2) << "who comes back is greeted, too";
}

TEST_F(GuidedLobby, TheWayBackLeadsToTheStackOfTheLastGame) {
  // A 4:3 screen shows less of the row of stacks than a wide one, so the view has to be scrolled
  // to bring the button in whole.
  Screen::SetSize(1024, 768);
  ASSERT_TRUE(Host(child, "Counting", "CountForward"));
  ASSERT_TRUE(WaitForRound(child) && PlayToTheEnd(child));
  ASSERT_TRUE(child.WaitUntil([] { return static_cast<bool>(Lobby()->RunningGame()); }));
  GoBack();
  const Rect view = Camera::Main()->View(), button = RectOf(*Lobby()->Buttons().at(4))->WorldRect();
  EXPECT_TRUE(view.Contains(button.Min()) && view.Contains(button.Max()));
}

TEST_F(GuidedLobby, AGameThatFailsToStartLeadsBackToTheButtons) {
  OpenLobby(child, "Trial");
  Ref<EducationalGamesStartData> start = Assets::Find<EducationalGamesStartData>("PlatesTrialStart");
  for (auto& [state, error] : {std::pair("lost", "the plates are lost"), std::pair("broken", "a plate is missing")}) {
    // The name is changed in the loaded asset itself, so the game started below reads it.
    start->GameName = state;
    TapButtonOf(child, "PlatesTrial");
    EXPECT_FALSE(Lobby()->ShowsButtons());
    EXPECT_TRUE(child.WaitUntil([] { return Lobby()->ShowsButtons(); }));
    EXPECT_THAT(std::exchange(child.errors, {}), ElementsAre(testing::HasSubstr(error)));
  }
  // The start is reported before the game is known to run, so a failed one leaves its line as
  // well.
  EXPECT_THAT(reports.lines.front(), testing::StartsWith("game_start game_id=NUMBERS_COUNTING_PlatesTrial"));
}

TEST_F(GuidedLobby, ALeftGameTakesEverythingWithIt) {
  ASSERT_TRUE(Host(child, "Trial", "Tap trial"));
  Ref<EducationalGamesStartData> start = Assets::Find<EducationalGamesStartData>("TapTrialStart");
  // A mark on the loaded asset: if the empty name is back later, the asset was let go and read
  // again from its file.
  start->GameName = "used";
  // The test's own reference would keep the asset loaded, so it has to be given up before going
  // back.
  start = nullptr;
  GoBack();
  EXPECT_TRUE(Lobby()->ShowsButtons());
  EXPECT_FALSE(FindFirst<TapTrial>(true) || Guide());
  EXPECT_EQ(Tween::RunningCount(), 0);
  // Put in beforehand so that the comparison holds whether or not that line is still sounding.
  std::set<std::string> heard{"fx_tx_lumo_pick_a_game"};  // the lobby may still say it
  for (auto& voice : Audio::Playing()) heard.insert(voice->Clip()->name);
  EXPECT_THAT(heard, ElementsAre("fx_tx_lumo_pick_a_game", "music_tropic"));
  EXPECT_EQ(Assets::Find<EducationalGamesStartData>("TapTrialStart")->GameName, "") << "read anew";
  EXPECT_THAT(reports.lines.back(), testing::EndsWith("mistakes=0 completion=0 state=mid balloons_popped=0"));

  TapButtonOf(child, "PlatesTrial");
  child.Wait(3);
  GoBack();
  // The two lines are the start and the end of the first game. The second was left while the guide
  // was still on the way, so it adds neither.
  EXPECT_EQ(reports.lines.size(), 2u) << "a walk that is broken off is no game";

  TapButtonOf(child, "PlatesTrial");
  ASSERT_TRUE(WaitForRound(child) && PlayToTheEnd(child));
  EXPECT_TRUE(child.WaitUntil([] { return Lobby()->RunningGame().As<TapTrial>() != nullptr; })) << "round again";
}

TEST_F(GuidedLobby, TheGuideShowsAndRepeatsTheQuestion) {
  auto game = Host(child, "Trial", "Tap trial");
  child.Wait(4);
  Ref<Label> question = game->questionPosition->Get<Label>();
  EXPECT_EQ(question->text, "round 1");
  // The bubble is told to hide and to show in the same frame. The later request has to win, or the
  // label would end up shrunk.
  game->onQuestionHide();
  game->onQuestionUpdated(LumoQuestion::OfText("7"));
  child.Wait(1);
  EXPECT_EQ(question->transform->WorldScale().x, 1) << "hidden and asked in one frame";

  child.Tap(question);
  // Heard once when the round began and once for the tap.
  EXPECT_EQ(TimesHeard("fx_tx_lumo_more"), 2) << "by itself";
  child.Wait(2);

  int bubbleTaps = 0;
  game->onWishBubbleTap.Set([&] { ++bubbleTaps; });
  child.Tap(question);
  // With a listener set, a tap on the bubble goes to the game and no longer repeats the question.
  // The count of 3 after the tap on the guide confirms it: the bubble added nothing to the 2.
  EXPECT_EQ(bubbleTaps, 1);
  child.Tap(Vec2(Guide()->Position()) + Vec2{0, 2});
  EXPECT_EQ(TimesHeard("fx_tx_lumo_more"), 3);
  EXPECT_EQ(Guide()->State(), ANIMATION_STATE::Happy);
}

TEST_F(GuidedLobby, TwoMistakesBringTheHandAlsoWhereItIsAtRest) {
  auto game = Host<TapTrial>(child, "Trial", "Tap trial");
  child.Wait(1);
  game->ForceStopHelper();  // as most games do after their first round
  auto handShows = [] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); };
  // One pass for each mistake: the first may bring no hand within 4 seconds, the second has to.
  for (bool isSecond : {false, true}) {
    child.Tap(game->_tapItemsList[2]);
    EXPECT_EQ(child.WaitUntil(handShows, 4), isSecond);
  }
}

TEST_F(GuidedLobby, AHandThatHasNothingToShowComesLater) {
  auto game = Host<TapTrial>(child, "Trial", "Tap trial");
  child.Wait(1);
  const auto& item = game->_tapItemsList[0];
  // With both right answers inactive there is no move to show. The helper has to try again later
  // instead of giving up, since nothing else calls it once an item is back.
  item->IsActive = game->_tapItemsList[1]->IsActive = false;
  auto handShows = [] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); };
  EXPECT_FALSE(child.WaitUntil(handShows, 12));
  item->IsActive = true;
  EXPECT_TRUE(child.WaitUntil(handShows, 9));
}

TEST_F(GuidedLobby, GameGuideAndQuestionHaveTheirOwnRoomOnEveryScreen) {
  // Left, bottom, width and height in world units: the game's room reaches from -10 to 16.5 across
  // and from -7.3 to 6.3 upwards.
  const Rect game{-10, -7.3f, 26.5f, 13.6f};
  // With a height of 768 the widths run from 4:3 to more than 2:1.
  for (int width : {1024, 1152, 1366, 1706}) {
    SCOPED_TRACE(width);
    Screen::SetSize(width, 768);
    ASSERT_TRUE(Host(child, "Trial", "Tap trial"));
    child.Wait(4);
    const Rect view = Camera::Main()->View(), figure = Guide()->GetInChildren<Puppet>()->WorldBounds();
    for (const Rect& seen : {game, figure, Guide()->BubbleCollider->WorldBounds()})
      EXPECT_TRUE(view.Contains(seen.Min()) && view.Contains(seen.Max()));
    constexpr float kTouch = 0.6f;  // an ear, a tail
    // Being apart in one direction is enough: the guide may stand to the left of the game or below
    // it.
    EXPECT_TRUE(figure.Max().x < game.Min().x + kTouch || figure.Max().y < game.Min().y + kTouch);
  }
}

TEST_F(GuidedLobby, AnAnimalComesToWatchWithEachStarAndAllToTheParty) {
  auto inSight = [] {
    const Rect view = Camera::Main()->View();
    return std::ranges::count_if(FindFirst<Onlookers>()->GetAllInChildren<Puppet>(),
                                 [&](auto& animal) { return view.Overlaps(animal->WorldBounds()); });
  };
  for (int width : {1024, 1706}) {
    SCOPED_TRACE(width);
    Screen::SetSize(width, 768);
    auto game = Host(child, "Trial", "Tap trial");
    for (int star = 0; star < 2; ++star) {
      child.Wait(1);
      // Looks before the progress is raised: none at first, then the one that the first star
      // brought. The celebration brings the number to 5.
      EXPECT_EQ(inSight(), star);
      game->onProgressUpdate(star + 2, 3);
    }
    game->onCelebrate();
    child.Wait(1);
    EXPECT_EQ(inSight(), 5);
  }
}

TEST_F(GuidedLobby, OnAPhoneNoAnimalSitsBehindAnAnswer) {
  Screen::SetSize(1706, 768);
  auto game = Host(child, "Counting", "CountFruits");
  child.Wait(5);
  std::vector<Rect> baskets;
  // Picks the answer baskets by their place: of all the boxes only those whose lower edge is below
  // -6 count.
  for (auto& basket : game->GetAllInChildren<BoxCollider>())
    if (basket->WorldBounds().y < -6) baskets.push_back(basket->WorldBounds());
  ASSERT_EQ(baskets.size(), 3);
  // Full progress and the celebration together bring the onlookers in, whatever the child has done
  // so far.
  game->onProgressUpdate(6, 6);
  game->onCelebrate();
  child.Wait(1);
  int animals = 0;
  for (auto& animal : FindFirst<Onlookers>()->GetAllInChildren<Puppet>()) {
    ++animals;
    for (const Rect& basket : baskets)
      EXPECT_TRUE(animal->Position().x < basket.x || animal->Position().x > basket.Max().x);
  }
  // Without any animal the loop above would check nothing and still pass.
  EXPECT_GT(animals, 0);
}

TEST_F(GuidedLobby, OnATabletNoEarsOrAntlersReachTheAnswers) {
  Screen::SetSize(1024, 768);
  auto game = Host(child, "TakingAway", "SubtractWithFruit");
  child.Wait(7);
  const auto answers = game->GetAllInChildren<BoxCollider>();
  ASSERT_EQ(answers.size(), 3);
  game->onProgressUpdate(6, 6);
  game->onCelebrate();
  child.Wait(1);
  const auto animals = FindFirst<Onlookers>()->GetAllInChildren<Puppet>();
  ASSERT_EQ(animals.size(), 5);  // of six kinds, of which two are tall
  for (auto& animal : animals) {
    Rect cheering = animal->WorldBounds();
    // The height grows upwards from the lower edge, so the box also covers the top of a hop.
    cheering.height += 0.4f;  // it hops
    for (auto& answer : answers) EXPECT_FALSE(answer->WorldBounds().Overlaps(cheering)) << animal->skin;
  }
}

TEST_F(GuidedLobby, WhoIsTooTallForTheRoomBelowTheGameKeepsNobodyElseAway) {
  Screen::SetSize(1706, 768);
  constexpr float kCard = 6.9f, kRoom = 2.85f;  // three cards side by side, above the other animals' hops
  for (int visit = 0; visit < 4; ++visit) {
    SCOPED_TRACE(visit);
    auto game = Host(child, "Trial", "Tap trial");
    child.Wait(1);
    float x = -2;
    for (auto& item : game->GetAllInChildren<EducationalTapItemBase>()) {
      item->transform->SetLocalScale(1.5f);
      // The cards stand at x = -2, 4.9 and 11.8, and the exchange moves x on for the next one.
      // Half a card is added to the height so that the lower edges, not the middles, lie 2.85
      // above the bottom of the view.
      item->SetPosition(Vec2{std::exchange(x, x + kCard), Camera::Main()->View().y + kRoom + kCard / 2});
    }
    child.Wait(0.3f);
    game->onProgressUpdate(6, 6);
    child.Wait(1);
    // Inactive animals are included here, because the one that doesn't fit is switched off, not
    // removed.
    for (auto& animal : FindFirst<Onlookers>()->GetAllInChildren<Puppet>(true))
      EXPECT_EQ(animal->object->IsActive(), animal->skin != "goat") << animal->skin;
  }
}

TEST_F(GuidedLobby, NoAnimalSitsOnWhatGrowsBesideTheWay) {
  Screen::SetSize(1024, 768);
  auto game = Host(child, "Shapes", "FindTheShape");
  game->onProgressUpdate(6, 6);
  game->onCelebrate();
  child.Wait(1);
  constexpr float kToes = 0.1f;
  const Rect view = Camera::Main()->View();
  int plants = 0;
  for (auto& plant : FindAll<SpriteRenderer>()) {
    const Rect grows = plant->WorldBounds();
    // Keeps only wayside plants that are in view and whose tops stay at or below -8.
    if (!plant->object->name.starts_with("Wayside") || grows.Max().y > -8 || !view.Overlaps(grows)) continue;
    ++plants;
    for (auto& animal : FindFirst<Onlookers>()->GetAllInChildren<Puppet>())
      EXPECT_TRUE(std::abs(animal->Position().x - grows.Center().x) > 1.5f ||
                  grows.Max().y < animal->Position().y + kToes);
  }
  EXPECT_GT(plants, 0);
}

TEST_F(GuidedLobby, KeepsakesTakeTheirPlacesWhileTheGameIsAlreadyOver) {
  auto game = Host(child, "Letters", "UpperToLowercase");
  auto pupils = game->GetInChildren<Keepsakes>(true);
  pupils->AddAll();
  child.Wait(1);
  // Both events come in the same frame, so the places have to be taken while the end of the game
  // is already under way.
  game->onCelebrate();
  game->onComplete();
  child.Wait(0.95f);
  std::vector<float> seats;
  for (auto& pupil : pupils->transform->Children()) seats.push_back(pupil->Position().x);
  ASSERT_GT(seats.size(), 3);
  // Neighbours in the order of the children sit 4.3 apart, with the later ones further to the
  // right.
  for (size_t i = 1; i < seats.size(); ++i) EXPECT_NEAR(seats[i] - seats[i - 1], 4.3f, 0.1f) << i;
}

TEST_F(GuidedLobby, PraiseBreaksOffAQuestionButLetsAnAnswerBeHeard) {
  ASSERT_TRUE(Host(child, "Trial", "Tap trial"));
  child.Wait(4);
  for (auto& [line, isHeardOut] : {std::pair("fx_tx_lumo_13", true), std::pair("fx_tx_lumo_how_many_fruits", false)}) {
    Sounds::Play(line);
    child.Wait(0.3f);
    Sounds::Play("fx_tx_lumo_success_1");
    child.Wait(0.2f);
    EXPECT_EQ(Sounds::IsPlaying(line), isHeardOut) << line;
    const float praised = ManagerSounds::GetPlayingAudioSource("fx_tx_lumo_success_1")->source->Time();
    // The praise waits at time 0 while an answer is still being said. After a question, which it
    // cuts off, it is already running.
    EXPECT_EQ(praised == 0, isHeardOut) << "one voice at a time";
    child.Wait(2);
  }
}

TEST_F(GuidedLobby, ATapRoundEndsOnceAndTheHandShowsWhatIsLeft) {
  auto game = Host<TapTrial>(child, "Trial", "Tap trial");
  auto& items = game->_tapItemsList;
  EXPECT_EQ(items[2]->object->GetAll<EducationalTapItemBase>().size(), 1u) << "the box has replaced the plain item";
  EXPECT_TRUE(items[2]->_mainText);
  for (long mistakes : {1, 2}) {
    child.Tap(items[2]);
    child.Wait(0.5f);
    // The word comes at the second mistake only: 0 times after the first, once after the second.
    EXPECT_EQ(TimesHeard("fx_tx_try_again"), mistakes - 1);
    EXPECT_EQ(Vec2(items[2]->Position()), (Vec2{8, 0}));
  }
  child.Tap(items[0]);
  // The second tap on the same answer must not stand in for the other right one, so the round
  // stays open and the hand points to items[1].
  child.Tap(items[0]);
  Ref<SceneObject> hand = FindFirst<EducationalGamesHelper>()->GO_Hand;
  ASSERT_TRUE(child.WaitUntil([&] { return hand->IsActive(); }, 10));
  EXPECT_LT(Distance(hand->transform->Position(), items[1]->Position()), 0.8f);

  TapBoth(items[1]->Position(), items[2]->Position());
  // Of the two taps in one frame the right one ends the round, and the wrong one no longer counts.
  EXPECT_EQ(game->GetMistakeCount(), 2);
  child.Wait(1);
  EXPECT_EQ(Stars(), "*.");
}

TEST_F(GuidedLobby, AfterEverySecondMistakeTheQuestionIsHeardAgainUnlessTheChildGoesOn) {
  auto game = Host<TapTrial>(child, "Trial", "Tap trial");
  // Held in a variable for the whole test, so that the recording stays in place of the usual one.
  const Ref<AudioClip> kindWord = RecordedFor(1.5f, "fx_tx_try_again");  // the child goes on while it is said
  child.Wait(5);
  auto& items = game->_tapItemsList;
  // The question sounds once by itself. The first two mistakes bring it again, which makes 2;
  // after the next two the child goes on in time, so it stays at 2.
  for (auto& [goesOn, timesAsked] : {std::pair(false, 2), std::pair(true, 2)}) {
    for (int mistake = 0; mistake < 2; ++mistake) {
      child.Tap(items[2]);
      child.Wait(0.5f);
    }
    // Together with the half second in the loop, the right tap comes 1.1 seconds after the second
    // mistake, inside the 1.5 seconds of the word.
    child.Wait(0.6f);
    if (goesOn) child.Tap(items[0]);
    child.Wait(5);
    EXPECT_EQ(TimesHeard("fx_tx_lumo_more"), timesAsked) << goesOn;
  }
}

TEST_F(GuidedLobby, AGameWithSoundsOfItsOwnLeavesOutTheUsualOnes) {
  OpenLobby(child, "Trial");
  auto& tapGame = *FindTemplate("TapTrial")->Get<TapTrial>();
  // Changes the template before the button is tapped, because the game is made from it and later
  // changes would come too late.
  ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_useNewAudioSystem": true })", tapGame));
  TapButtonOf(child, "Tap trial");
  ASSERT_TRUE(WaitForRound(child));
  child.Tap(Lobby()->RunningGame().As<TapTrial>()->_tapItemsList[2]);
  EXPECT_EQ(Lobby()->RunningGame()->GetMistakeCount(), 1);
  GoBack();
  auto& dragGame = *FindTemplate("DragTrial")->Get<DragTrial>();
  ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_hasCustomQuestionAudio": true })", dragGame));
  TapButtonOf(child, "DragTrial");
  ASSERT_TRUE(WaitForRound(child));
  child.Tap(Guide());
  EXPECT_FALSE(child.Heard("fx_wrong7") || child.Heard("fx_tx_lumo_more"));
}

TEST_F(GuidedLobby, AStackThatIsFilledAnewShowsItsNewGamesAlone) {
  OpenLobby(child, "Trial");
  const auto stack = FindFirst<LobbyGamesStack>();
  const auto games = [&] {
    std::vector<std::shared_ptr<LobbyData>> shown;
    for (auto& button : stack->ActiveGamesList) shown.push_back(button->Game());
    return shown;
  };
  const auto all = games();
  ASSERT_GT(all.size(), 1);
  // First fewer games than before, then more again. Counting the button children as well shows
  // that no old button stays behind.
  for (const auto& some : {std::vector{all[1]}, all}) {
    stack->SetData(some, 0, "");
    EXPECT_EQ(games(), some);
    EXPECT_EQ(stack->GetAllInChildren<EducationalGamesLobbyButton>().size(), some.size());
  }
}

TEST_F(GuidedLobby, OnePartyBeginsWithTheGamesCelebrationAndTheGuideWaitsForIt) {
  const auto isWalking = [] { return Guide()->State() == ANIMATION_STATE::Walking; };
  struct Ending {
    float celebration;  // seconds before the game's end; some have none
    float untilTheWalk;
  };
  // The party lasts 4 seconds from its start, but the guide stays at least 1 second after the
  // game's end: 0.5 + 3.5 = 4, while after 6 seconds of celebration 1 is still to come.
  for (auto& ending : {Ending{0, 4}, Ending{0.5f, 3.5f}, Ending{6, 1}}) {
    SCOPED_TRACE(ending.celebration);
    auto game = Host(child, "Trial", "Tap trial");
    int parties = 0, questions = 0;
    game->onParty.Add([&] { ++parties; });
    game->PlayerTapEvent.Set(game.Get(), [&] { ++questions; });
    child.Tap(Guide());
    EXPECT_EQ(questions, 1);
    if (ending.celebration > 0) game->onCelebrate();
    child.Wait(ending.celebration);
    EXPECT_EQ(parties, ending.celebration > 0);
    game->onComplete();
    // A game without a celebration starts its party here; one that has celebrated must not start a
    // second.
    EXPECT_EQ(parties, 1);
    child.Tap(Guide());
    EXPECT_EQ(questions, 1) << "there is nothing left to ask";
    // Looks 0.3 seconds before the walk is due and again 0.1 seconds after, which pins the moment
    // from both sides.
    child.Wait(ending.untilTheWalk - 0.3f);
    EXPECT_EQ(Stars(), "**");
    EXPECT_FALSE(isWalking());
    child.Wait(0.4f);
    EXPECT_EQ(Stars(), "");
    EXPECT_TRUE(isWalking());
  }
}

TEST_F(GuidedLobby, DraggedItemsGoToTheirOwnTargetOrHome) {
  auto game = Host<DragTrial>(child, "Trial", "DragTrial");
  auto& items = game->_draggableItemBasesList;
  auto& targets = game->_dragTargetItemsBasesList;
  Vec3 home = items[0]->Position();
  child.Drag(items[0], targets[1]);
  // A right move, but made while the first item is still flying home, so it must not be taken.
  child.Drag(items[1], targets[1], 0.1f);
  EXPECT_FALSE(items[1]->IsOnCorrectLocation) << "nothing moves until the wrong one is home";
  child.Wait(0.6f);
  EXPECT_EQ(items[0]->Position(), home);

  child.Drag(items[0], targets[0]);
  child.Wait(0.6f);
  EXPECT_EQ(items[0]->Position(), targets[0]->Position());
  child.Drag(Vec2(items[0]->Position()), Vec2(home));
  // An item that has found its target stays there, even when it is pulled towards its old home.
  EXPECT_EQ(items[0]->Position(), targets[0]->Position());
  child.Drag(items[1], targets[1]);
  child.Wait(1.2f);
  EXPECT_EQ(Stars(), "*.") << "the distractor needs no place";

  // Wild play could hit the exit and leave the game, so the button is taken away first.
  FindFirst<AbstractExitButton>()->Hide();
  child.PlayWildly(8);
  // The wild taps and drags may already have finished the game. Then playing to the end can fail,
  // and the count of completed games decides.
  EXPECT_TRUE(PlayToTheEnd(child) || Lobby()->GamesCompletedInARow() == 1);
}

TEST_F(GuidedLobby, WhatWasPutInItsPlaceGoesOnHoppingWhenTheGameIsOver) {
  auto game = Host<DragTrial>(child, "Trial", "DragTrial");
  bool isOver = false;
  game->onComplete.Add([&] { isOver = true; });
  for (int moves = 0; moves < 300 && !isOver; ++moves) {
    FollowHint(child);
    // Wakes as soon as the game is over, so that the samples below begin right then.
    child.WaitUntil([&] { return isOver; }, 0.4f);
  }
  const Ref<DraggableItemBase> placed = game->_draggableItemBasesList[0];
  const float ground = placed->Position().y;
  float highest = ground, lowest = ground;
  // Samples 1.2 seconds in steps of a tenth and compares the highest with the lowest point, so it
  // doesn't matter where in a hop the first one falls.
  for (int i = 0; i < 12; ++i) {
    child.Wait(0.1f);
    highest = std::max(highest, placed->Position().y);
    lowest = std::min(lowest, placed->Position().y);
  }
  EXPECT_GT(highest - lowest, 0.3f);
}

TEST_F(GuidedLobby, AChildWhoTapsInsteadOfDraggingIsShownHowWhereAHandMayCome) {
  auto game = Host<DragTrial>(child, "Trial", "DragTrial");
  Ref<SceneObject> hand = FindFirst<EducationalGamesHelper>()->GO_Hand;
  child.Wait(1);
  for (int tap = 1; tap <= 4; ++tap) {
    // Switched on while the game runs. Two taps without a hand come before it; with it, the third
    // still brings none and the fourth does.
    if (tap == 3) game->ShowHandAfterMistakes();
    child.Tap(game->_draggableItemBasesList[1]);
    child.Wait(0.2f);
    EXPECT_EQ(hand->IsActive(), tap == 4);
  }
}

TEST_F(GuidedLobby, NumberPlatesAreDraggedSideBySide) {
  auto game = Host(child, "Trial", "PlatesTrial");
  auto plates = FindAll<Counting::ItemAnswerDraggable>();
  auto places = FindAll<Counting::CountingPlaceBase>();
  Vec2 homes[] = {plates[0]->Position(), plates[1]->Position()};
  for (int i : {0, 1}) child.Press(homes[i], i);
  child.Step();
  for (int i : {0, 1}) child.MoveTo(homes[i] + Vec2{0, 0.5f}, i);
  child.Step();
  // One finger ends over empty ground, the other over a place for which its plate is wrong.
  child.MoveTo({12, 0}, 0), child.MoveTo(places[0]->Position(), 1), child.Step(2);
  child.Release(0), child.Step(2);
  // The sound of dragging belongs to both fingers: it goes on while one of them still holds a
  // plate and ends with the last.
  EXPECT_TRUE(Sounds::IsPlaying("fx_sparklesdrag"));
  EXPECT_EQ(game->GetMistakeCount(), 0) << "let go over nothing";
  child.Release(1), child.Wait(1);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
  EXPECT_EQ(game->GetMistakeCount(), 1);
  for (int i : {0, 1}) EXPECT_LT(Distance(plates[i]->Position(), homes[i]), 0.01f);
  // The plate was marked as wrong and has to be white again once it is home.
  EXPECT_EQ(plates[1]->GetColor(), Color::White);
  EXPECT_TRUE(child.Heard("fx_kid_boy_2") && !child.Heard("fx_tx_lumo_2"));
  EXPECT_TRUE(PlayToTheEnd(child));
}

TEST_F(GuidedLobby, ThatCannotBeLoadedHandsBackToItsHost) {
  // The record names a scene that doesn't exist, so loading has to fail.
  Data record = Data::Parse(R"({ "type": "ModuleGameData", "_sceneReference": "NoSuchLobby" })", "test");
  Ref<ModuleGameData> tile = dynamic_cast<ModuleGameData*>(Assets::Make(record, "test"));
  auto controller = SceneObject::Create("Controller")->Add<MathGamesController>();
  std::string told;
  controller->StartGameplayEvent.Set([&] { told += "start"; });
  controller->UnloadGameplaySceneEvent.Set([&] { told += "unload"; });
  controller->StartGame(std::make_shared<ModuleStartData>(tile, nullptr, Vec3()));
  child.Wait(1);
  // The host hears only that the scene was unloaded, never that play began, so it isn't left
  // waiting.
  EXPECT_EQ(told, "unload");
  EXPECT_FALSE(std::exchange(child.errors, {}).empty());
}

TEST_F(GuidedLobby, TheDevelopersReloadLeadsBackToTheGame) {
  auto before = Host<DragTrial>(child, "Trial", "DragTrial");
  ASSERT_TRUE(child.LoadScene("DebugTools"));
  FindObject("Reload")->Get<ButtonScale>()->onClick();
  // Asking that the old game be gone keeps the check from being met by the one that was running
  // before the reload.
  EXPECT_TRUE(child.WaitUntil([&] { return !before && Lobby() && Lobby()->RunningGame().As<DragTrial>(); }));
}

TEST_F(GuidedLobby, EveryLandscapeScrollsWithoutGaps) {
  for (auto& file : Assets::FilesIn("templates", "Landscape.json")) {
    std::string name = std::filesystem::path(file).stem();
    Ref<ParallaxActivator> land = Copy(FindTemplate(name))->Get<ParallaxActivator>();
    land->SetAllLayersActive();
    child.Wait(6);
    // The layers come in pairs that follow each other round. After 6 seconds of scrolling the two
    // must still be one width of 36 apart, or a gap or an overlap would show.
    for (size_t i = 0; i < land->arrayParallaxToLayer.size(); i += 2) {
      auto& layers = land->arrayParallaxToLayer;
      EXPECT_NEAR(std::abs(layers[i].parallax->Position().x - layers[i + 1].parallax->Position().x), 36, 0.01f) << name;
    }
    // Each landscape is removed before the next one is copied, so only one scrolls at a time.
    Destroy(Ref<SceneObject>(land->object));
  }
}

}  // namespace
}  // namespace lumo::Educational
