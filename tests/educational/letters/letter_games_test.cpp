#include <gmock/gmock.h>

#include "../hosted.h"
#include "educational/framework/drag_game.h"
#include "educational/framework/items/keepsakes.h"
#include "educational/framework/lobby/progress_bar.h"
#include "educational/letters/abc/candies_in_jars.h"
#include "educational/letters/abc/identify_letters.h"
#include "educational/letters/phonics/phonics_items.h"
#include "educational/letters/phonics/tap_games.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Letters {

TEST(Alphabet, EveryWordFitsItsLetterAndCanBeSeenAndHeard) {
  lumo::Player child;
  OpenLobby(child, "Letters");
  std::vector<Word> words = Alphabet::SpelledWords();
  for (char letter = 'a'; letter <= 'z'; ++letter) {
    for (auto& word : Alphabet::Of(std::string(1, letter)).words) {
      EXPECT_EQ(letter == 'x' ? word.text.back() : word.text.front(), letter);
      words.push_back(word);
    }
  }
  for (auto& word : words) {
    EXPECT_TRUE(word.Picture()) << word.text;
    EXPECT_GT(Sounds::Play(word.Line()), 0) << word.text;
    child.Wait(0.5f);
  }
}

TEST(Alphabet, NoWrongAnswerSoundsOrLooksLikeTheRightOne) {
  lumo::Player child;
  for (int deal = 0; deal < 50; ++deal) {
    EXPECT_THAT(DealLetters("c", {"c", "k", "q", "a", "a", "m"}, 3), testing::UnorderedElementsAre("c", "a", "m"));
    EXPECT_THAT(DealLetters("b", {"d", "p", "q", "a", "m"}, 3), testing::UnorderedElementsAre("b", "a", "m"));
    EXPECT_THAT(DealLetters("v", {"c", "k", "a", "m"}, 3, {"c"}), testing::UnorderedElementsAre("v", "a", "m"));
  }
  LetterList helped = DealLetters("C", {"K", "A"}, 5);  // by the alphabet
  EXPECT_THAT(helped, testing::AllOf(testing::SizeIs(5), testing::IsSupersetOf({"C", "A"})));
  for (auto& letter : helped) EXPECT_EQ(letter, Alphabet::Of(letter).upper);
}

TEST(LetterGames, AllThatWasFoundIsInSightAtTheEnd) {
  struct Case {
    std::string lobby, game;
    int found;
  };
  for (auto& [lobby, game, found] : {Case{"Letters", "FindFirstLetter", 5}, Case{"Words", "WordPhotos", 6},
                                     Case{"Words", "MagicRabbit", 5}, Case{"Words", "MagicHat", 3}}) {
    SCOPED_TRACE(game);
    lumo::Player child;
    Host(child, lobby, game);
    ASSERT_TRUE(PlayToTheEnd(child));
    child.Wait(1);
    const Rect view = Camera::Main()->View();
    auto isInSight = [&](auto& thing) {
      return thing->SR_Sprite->sprite && thing->transform->LocalScale().x > 0.3f && view.Contains(thing->Position());
    };
    auto things = FindFirst<Keepsakes>()->GetAllInChildren<ItemSpriteSizer>();
    EXPECT_EQ(std::ranges::count_if(things, isInSight), found);
    for (auto& star : FindFirst<BulletProgressBar>()->GO_Content->GetAllInChildren<ItemBulletProgressBar>(true))
      EXPECT_EQ(star->Image_Background->sprite, star->Sprite_Active);
  }
}

TEST(LetterGames, AListOfTwoLettersIsAskedWhole) {
  lumo::Player child;
  Assets::Find<ABCGamesStartData>("FindFirstLetterStart")->requiredLettersList = {"b", "d"};
  auto game = Host<LetterBalloonGame>(child, "Letters", "FindFirstLetter");
  std::vector<std::string> asked;
  game->onCorrectAction.Add([&] { asked.push_back(game->_currentAnswer); });
  EXPECT_TRUE(PlayToTheEnd(child));
  EXPECT_THAT(asked, testing::UnorderedElementsAre("b", "d"));
}

TEST(LetterGames, AFingerThatRubsAWrongBalloonMakesOneMistake) {
  lumo::Player child;
  auto game = Host<LetterBalloonGame>(child, "Letters", "UpperToLowercase");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(0.5f);
  auto wrong =
      *std::ranges::find_if(game->SC_ArrayAnswers, [&](auto& one) { return one->Symbol != game->_currentAnswer; });
  child.Drag(Vec2(wrong->Position()) - Vec2(0.5f, 0), Vec2(wrong->Position()) + Vec2(0.5f, 0));
  EXPECT_EQ(game->GetMistakeCount(), 1);
}

TEST(LetterGames, TheHandHelpsUntilTheFirstBalloonIsPoppedThenTheQuestionIsRepeated) {
  lumo::Player child;
  auto game = Host<LetterBalloonGame>(child, "Letters", "UpperToLowercase");
  auto handShows = [] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActiveInHierarchy(); };
  ASSERT_TRUE(child.WaitUntil(handShows));
  ASSERT_TRUE(FollowHint(child));
  ASSERT_TRUE(WaitForRound(child));
  child.sounds.clear();
  EXPECT_FALSE(child.WaitUntil(handShows, 25));
  EXPECT_TRUE(child.Heard("fx_tx_upper_to_lowercase"));
  EXPECT_TRUE(child.Heard(Alphabet::Of(game->_currentAnswer).NameLine()));
}

TEST(LetterGames, ACandyInAWrongJarGoesHomeAndTheDraggingSoundEnds) {
  lumo::Player child;
  auto game = Host<Game_CandlesInJar>(child, "Letters", "CandiesInJars");
  ASSERT_TRUE(WaitForRound(child));
  auto candy = game->_candiesList.back();  // one of the last jar's
  Vec3 home = candy->Position();
  game->_jarsList[0]->_normalColor = Color::Black;
  child.Drag(Vec2(home), Vec2(game->_jarsList[0]->Position()));
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_EQ(game->_jarsList[0]->_jarVisualsList[0]->color, Color::Black) << "a tinted jar keeps its tint";
  EXPECT_TRUE(child.Heard(Alphabet::Of(candy->ObjID).NameLine()));
  EXPECT_LT((candy->Position() - home).Length(), 0.6f);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(LetterGames, AJarTellsWhenItIsTappedAndShakesAboveItsShadow) {
  lumo::Player child;
  auto game = Host<Game_CandlesInJar>(child, "Letters", "CandiesInJars");
  ASSERT_TRUE(WaitForRound(child));
  const auto jar = game->_jarsList[1];
  std::string tapped;
  jar->ObjectClickEvent.Add([&](std::string letter) { tapped += letter; });
  child.Tap(jar);
  EXPECT_EQ(tapped, jar->ObjID);
  jar->_jarPivotTR = jar->_jarVisualsList[0]->transform;
  jar->ShakeJar();
  EXPECT_TRUE(child.WaitUntil([&] { return jar->_jarPivotTR->LocalAngles().z > 3; }, 0.3f));
  EXPECT_EQ(jar->_jarShadowImage->transform->Angles().z, 0);
}

TEST(LetterGames, TheLastCandyStaysInTheJarThatLeantTowardsIt) {
  lumo::Player child;
  auto game = Host<Game_CandlesInJar>(child, "Letters", "CandiesInJars");
  ASSERT_TRUE(WaitForRound(child));
  auto jarOf = [&](auto& candy) {
    return *std::ranges::find_if(game->_jarsList,
                                 [&](auto& jar) { return Alphabet::Of(jar->ObjID).lower == candy->ObjID; });
  };
  for (auto& candy : game->_candiesList) {
    child.Press(candy->Position());
    child.MoveTo(jarOf(candy)->Position() + Vec3(0.5f, 0));
    child.Wait(0.1f);
    child.MoveTo(jarOf(candy)->Position());
    child.Wait(0.3f);  // the jar has grown
    child.Release();
  }
  const auto last = game->_candiesList.back();
  child.Wait(1);
  EXPECT_LT(Distance(last->Position(), jarOf(last)->Position()), 3);
  EXPECT_LT(last->transform->WorldScale().x, 0.7f);
}

TEST(LetterGames, TheSoundThatIsHeardIsTheLetterThatWinsAndAtFirstAnIdleChildSeesTheHand) {
  lumo::Player child;
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "FindTheRabbit");
  for (int round = 0; round < 2; ++round) {
    child.sounds.clear();
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_EQ(std::ranges::count(FindAll<Label>(), game->question.letter, [](auto& label) { return label->text; }), 1)
        << "only its box shows the letter";
    auto handShows = [] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActiveInHierarchy(); };
    EXPECT_EQ(child.WaitUntil(handShows), round == 0);
    auto heard = std::ranges::find_if(game->_tapItemsList, [&](auto& box) {
      return std::ranges::count(child.sounds, "fx_tx_" + box->_mainText->text) > 0;
    });
    ASSERT_NE(heard, game->_tapItemsList.end());
    child.Tap(*heard);
    EXPECT_EQ(game->GetMistakeCount(), 0);
    EXPECT_EQ(game->question.letter, "");
  }
}

TEST(LetterGames, AWrongCardSaysItsOwnSoundAndTheRightOneItsWord) {
  lumo::Player child;
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "SoundCards");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(5);  // until the question has been asked
  const Letter& asked = Alphabet::Of(game->question.letter);
  auto isRight = [](auto& card) { return card->IsCorrect; };
  auto wrong = *std::ranges::find_if_not(game->_tapItemsList, isRight);
  child.sounds.clear();
  child.Tap(wrong);
  child.Wait(2);
  EXPECT_TRUE(child.Heard(Alphabet::Of(wrong->_mainText->text).SoundLine()));
  EXPECT_FALSE(child.Heard(asked.words[0].Line()));
  child.Tap(*std::ranges::find_if(game->_tapItemsList, isRight));
  EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(asked.words[0].Line()); }, 4));
}

TEST(LetterGames, ACardThatLiesFaceDownOnTheDeckTurnsOverAsItIsDealt) {
  lumo::Player child;
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "SoundCards");
  for (auto& card : game->_tapItemsList) card->transform->SetAngles({180, 0, 5});
  ASSERT_TRUE(WaitForRound(child));
  for (auto& card : game->_tapItemsList) EXPECT_LT((card->transform->Angles() - Vec3{0, 0, 5}).Length(), 0.1f);
}

TEST(LetterGames, ACandyLetGoBeforeTheBoardOpensGoesHomeUnjudged) {
  lumo::Player child;
  auto game = Host<Game_CandlesInJar>(child, "Letters", "CandiesInJars");
  auto candy = game->_candiesList.front();  // one of the first jar's
  ASSERT_TRUE(child.WaitUntil([&] { return candy->SC_ItemInteractable->IsDragEnabled(); }));
  child.Wait(0.2f);
  Vec3 home = candy->Position();
  child.Drag(candy, game->_jarsList[0], 0.15f);
  ASSERT_TRUE(child.Heard("fx_sparklesdrag"));
  child.Wait(1);
  EXPECT_LT((candy->Position() - home).Length(), 0.6f);
  EXPECT_EQ(candy->_symbolText->text, candy->ObjID);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(LetterGames, ACapitalOnTheSmallLettersPlaceGoesHomeAndTheDraggingSoundEndsWithTheLastFinger) {
  lumo::Player child;
  auto game = Host<Game_IdentifyLetters>(child, "Letters", "IdentifyLetters");
  ASSERT_TRUE(WaitForRound(child));
  auto board = game->_miniGamesList.front();
  auto capital = board->_itemDragTextMain, small = board->_itemDragTextSecondary;
  Vec3 home = capital->Position();
  child.Press(Vec2(small->Position()), 1);
  child.MoveTo(Vec2(small->Position()) + Vec2(3, 0), 1);
  child.Drag(capital, board->_letterSecondaryText);
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_LT((capital->Position() - home).Length(), 0.1f);
  EXPECT_TRUE(Sounds::IsPlaying("fx_sparklesdrag"));
  child.Release(1);
  child.Wait(1);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(LetterGames, TwoLettersHeldOverTheirPlacesLightBothOnce) {
  lumo::Player child;
  auto game = Host<Game_IdentifyLetters>(child, "Letters", "IdentifyLetters");
  ASSERT_TRUE(WaitForRound(child));
  auto board = game->_miniGamesList.front();
  child.Press(Vec2(board->_itemDragTextMain->Position()), 1);
  child.Press(Vec2(board->_itemDragTextSecondary->Position()), 2);
  child.sounds.clear();
  for (int step = 0; step < 30; ++step) {
    const Vec2 trembling{0, step % 2 * 0.1f};
    child.MoveTo(Vec2(board->_letterMainText->Position()) + trembling, 1);
    child.MoveTo(Vec2(board->_letterSecondaryText->Position()) + trembling, 2);
    child.Step();
  }
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_page17"), 2);
  EXPECT_EQ(board->_letterMainText->color.a, board->_letterSecondaryText->color.a);
}

TEST(LetterGames, ALetterLetGoOnItsPlaceWhileTheBoardIsClosedGoesHomeUnjudged) {
  lumo::Player child;
  auto game = Host<Game_IdentifyLetters>(child, "Letters", "IdentifyLetters");
  auto board = game->_miniGamesList.front();
  auto capital = board->_itemDragTextMain;
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(0.5f);
  Vec3 home = capital->Position();
  // The board closes under a finger that still holds the capital.
  child.Press(Vec2(home), 1);
  child.MoveTo(Vec2(home) + Vec2(0, 1), 1);
  child.Step(2);
  ASSERT_TRUE(Sounds::IsPlaying("fx_sparklesdrag"));
  board->_initialized = false;
  child.MoveTo(Vec2(board->_letterMainText->Position()), 1);
  child.Step(2);
  child.Release(1);
  child.Wait(1);
  EXPECT_LT((capital->Position() - home).Length(), 0.1f);
  EXPECT_EQ(game->GetMistakeCount(), 0);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(LetterGames, TheMagicLetterThatIsHeardLiesOnTheTrayInEveryRound) {
  lumo::Player child;
  auto game = Host<EducationalDraggingGameBase>(child, "Phonics", "MagicLetters");
  auto& letters = game->_draggableItemBasesList;
  auto isHeard = [&](auto& letter) { return child.Heard("fx_tx_" + letter->_textField->text); };
  for (int round = 0; round < 3; ++round) {
    ASSERT_TRUE(child.WaitUntil([&] { return std::ranges::any_of(letters, isHeard); }));
    for (auto& letter : letters) {
      EXPECT_TRUE(letter->object->IsActiveInHierarchy());
      EXPECT_NEAR(letter->transform->LocalScale().x, 1, 0.1f);
    }
    auto heard = *std::ranges::find_if(letters, isHeard);
    child.Drag(heard, game->_dragTargetItemsBasesList.front());
    ASSERT_TRUE(heard->IsOnCorrectLocation);
    child.sounds.clear();
  }
}

TEST(LetterGames, TheMagicBoxsThingsAreNamedBeforeThePraiseAndTheLastOneClimbsOntoIt) {
  lumo::Player child;
  auto game = Host<EducationalDraggingGameBase>(child, "Phonics", "MagicLetters");
  auto isNamed = [](auto& letter) {
    const auto voice = ManagerSounds::GetPlayingAudioSource(letter.words[0].Line());
    return voice && voice->source->IsPlaying();
  };
  int praised = 0;
  game->onQuestionHide.Add([&] {
    ++praised;
    EXPECT_TRUE(std::ranges::none_of(Alphabet::All(), isNamed)) << "after " << praised;
  });
  ASSERT_TRUE(PlayToTheEnd(child));
  EXPECT_EQ(praised, 5);
  child.Wait(2);
  const Ref<Transform> last = FindFirst<Keepsakes>()->transform->Find("Things")->Children().back();
  EXPECT_GT(last->Position().y, game->_dragTargetItemsBasesList.front()->Position().y + 2);
}

TEST(LetterGames, TheLetterToFindIsHeardAfterTheInstruction) {
  for (std::string name : {"FindTheRabbit", "WaterTheCat", "PlantsAndLetters", "FlyingMachines", "SoundCards",
                           "LetterBubbles", "MagicLetters", "Trampoline"}) {
    SCOPED_TRACE(name);
    lumo::Player child;
    auto game = Host(child, "Phonics", name);
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(6);
    std::string heard;
    for (auto& line : child.infos)
      if (line.find(") begins") != std::string::npos) heard += line + "\n";
    EXPECT_THAT(heard, testing::ContainsRegex(game->gameIntroductionAudio()->name + " .*\n.*\\(name\\).*\n$"));
  }
}

TEST(LetterGames, WithTracksOfItsOwnAGameSaysNoIntroductionButWhatIsAsked) {
  for (auto [lobby, name] : {std::pair{"Phonics", "SoundCards"}, {"Words", "MagicRabbit"}}) {
    SCOPED_TRACE(name);
    lumo::Player child;
    ASSERT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({ "_useNewAudioSystem": true })",
                                                       *FindTemplate(name)->Get<EducationalTapGameBase>()));
    auto game = Host<EducationalTapGameBase>(child, lobby, name);
    ASSERT_TRUE(WaitForRound(child));
    const auto right = *std::ranges::find_if(game->_tapItemsList, [](auto& item) { return item->IsCorrect; });
    const std::string asked = right->_mainText->text;
    for (int time = 0; time < 2; ++time, game->RepeatQuestion()) {
      child.Wait(3);
      EXPECT_TRUE(child.Heard(lobby == std::string("Words") ? WordLine(asked) : Alphabet::Of(asked).SoundLine()));
      EXPECT_FALSE(child.Heard(game->gameIntroductionAudio()->name));
      child.sounds.clear();
    }
  }
}

// Each mistake cuts the introduction short.
TEST(LetterGames, WhatIsToBeFoundIsHeardThoughTheChildIsWrongAgainAndAgain) {
  struct Case {
    std::string lobby, game;
  };
  for (auto& [lobby, name] :
       {Case{"Phonics", "SoundCards"}, Case{"Phonics", "WaterTheCat"}, Case{"Words", "MagicRabbit"}})
    for (float pause : {2.35f, 3.0f}) {
      SCOPED_TRACE(name + ", every " + std::to_string(pause) + " s");
      lumo::Player child;
      auto game = Host<EducationalTapGameBase>(child, lobby, name);
      ASSERT_TRUE(WaitForRound(child));
      auto isRight = [](auto& item) { return item->IsCorrect; };
      const auto right = *std::ranges::find_if(game->_tapItemsList, isRight);
      const auto wrong = *std::ranges::find_if_not(game->_tapItemsList, isRight);
      const std::string asked = right->_mainText->text;
      child.infos.clear();
      for (int mistake = 0; mistake < 4; ++mistake) {
        child.Wait(mistake ? pause : 0.4f);
        child.Tap(wrong);
      }
      const std::string line = lobby == "Words" ? WordLine(asked) : Alphabet::Of(asked).SoundLine();
      EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr(" " + line + " (name) begins")));
    }
}

TEST(LetterGames, AMistakeInAGameThatWasLeftDoesntPutTheNextOnesLetterBeforeItsInstruction) {
  lumo::Player child;
  auto isRight = [](auto& item) { return item->IsCorrect; };
  auto game = Host<EducationalTapGameBase>(child, "Phonics", "WaterTheCat");
  ASSERT_TRUE(WaitForRound(child));
  child.Tap(*std::ranges::find_if_not(game->_tapItemsList, isRight));
  ASSERT_EQ(game->GetMistakeCount(), 1);
  auto lobby = FindFirst<EducationalGamesLobby>();
  lobby->Trigger_ButtonClick_OnExitSwipe();
  child.Wait(1);
  child.sounds.clear();
  TapButtonOf(child, "SoundCards");
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard("fx_tx_sound_cards"); }));
  auto& cards = lobby->RunningGame().As<EducationalTapGameBase>()->_tapItemsList;
  const std::string asked = (*std::ranges::find_if(cards, isRight))->_mainText->text;
  EXPECT_FALSE(child.Heard(Alphabet::Of(asked).SoundLine()));
}

class LetterBubbles : public testing::Test {
 protected:
  std::string LettersAskedInAWalk();
  lumo::Player child;
};

std::string LetterBubbles::LettersAskedInAWalk() {
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  std::vector<Vec2> inSight;
  auto twoAreInSight = [&] {
    inSight.clear();
    for (auto& bubble : game->_tapItemsList)
      if (bubble->_mainText->text == game->question.letter && std::abs(bubble->Position().y) < 7)
        inSight.emplace_back(bubble->Position());
    return inSight.size() >= 2;
  };
  std::string asked;
  EXPECT_TRUE(WaitForRound(child));
  for (int pair = 0; pair < 100 && !game->question.letter.empty(); ++pair) {
    if (!asked.ends_with(game->question.letter)) asked += game->question.letter;
    if (!child.WaitUntil(twoAreInSight, 120)) return asked + " and stuck";
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
      for (int finger : {0, 1})
        child.UseFinger(finger, phase, Camera::Main()->WorldToScreen(inSight[static_cast<size_t>(finger)]));
      child.Step();
    }
    child.Wait(0.8f);
  }
  EXPECT_EQ(game->GetMistakeCount(), 0);
  return asked;
}

TEST_F(LetterBubbles, TwoPoppedInOneFrameLeadOnByOneLetterAndEveryLetterIsAsked) {
  EXPECT_THAT(LettersAskedInAWalk(), testing::AnyOf("satpin", "mdgoc", "kerhb", "flujv", "wxyzq"));
}

// Those that rise still count for a while, or a finger on its way would be wrong.
TEST_F(LetterBubbles, NoBubbleOfTheLetterBeforeLeadsOnToTheNext) {
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  ASSERT_TRUE(WaitForRound(child));
  const std::string first = game->question.letter;
  for (int pop = 0; pop < 400 && (game->question.letter.empty() || game->question.letter == first); ++pop) {
    FollowHint(child);
    child.Wait(0.2f);
  }
  const std::string second = game->question.letter;
  ASSERT_TRUE(!second.empty() && second != first);
  child.Wait(7);
  for (auto& bubble : game->_tapItemsList) EXPECT_EQ(bubble->IsCorrect, bubble->_mainText->text == second);
}

TEST(LetterGames, OnATabletNoLetterBubbleRisesBehindTheLoudspeaker) {
  AppOptions tablet = lumo::Player::Quiet();
  tablet.width = 1024, tablet.height = 768;
  lumo::Player child(tablet);
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  ASSERT_TRUE(WaitForRound(child));
  const Ref<Collider> cloud = FindFirst<Educational::Player>()->BubbleCollider;
  auto oneIsBehind = [&] {
    return std::ranges::any_of(game->_tapItemsList, [&](auto& bubble) {
      return bubble->template Get<Collider>()->Contains(cloud->Position());
    });
  };
  EXPECT_FALSE(child.WaitUntil(oneIsBehind, 20));
}

TEST_F(LetterBubbles, TheHandRisesWithItsBubbleAndGoesWithIt) {
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  const Ref<SceneObject> hand = FindFirst<EducationalGamesHelper>()->GO_Hand;
  auto shown = [&] {
    auto bubble = std::ranges::find_if(game->_tapItemsList, [&](auto& each) {
      return each->IsCorrect && Distance(each->Position(), hand->transform->Position()) < 1.7f;
    });
    return bubble == game->_tapItemsList.end() ? nullptr : *bubble;
  };
  ASSERT_TRUE(child.WaitUntil([&] { return hand->IsActive(); }, 60));
  Ref<EducationalTapItemBase> bubble = shown();
  ASSERT_TRUE(bubble);
  child.Wait(1);
  EXPECT_EQ(shown(), bubble);
  child.Tap(bubble);
  child.Step(2);
  EXPECT_FALSE(hand->IsActive());
}

TEST_F(LetterBubbles, OthersThatBurstLeaveTheGlowThatHelps) {
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  auto glow = [&] {
    float brightest = 0;
    for (auto& bubble : game->_tapItemsList)
      if (bubble->_helperGlow->object->IsActiveInHierarchy())
        brightest = std::max(brightest, bubble->_helperGlow->SR_Main->color.a);
    return brightest;
  };
  ASSERT_TRUE(child.WaitUntil([&] { return glow() > 0.1f; }, 60));
  child.Wait(0.8f);
  EXPECT_GT(glow(), 0.5f);
}

TEST_F(LetterBubbles, TheAskedLetterIsNeverLongInComing) {
  constexpr float kStep = 0.25f;
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "LetterBubbles");
  ASSERT_TRUE(WaitForRound(child));
  auto isThere = [&](auto& bubble) {
    return bubble->IsCorrect && bubble.template As<TapBubbleItem>()->_collider->Enabled() &&
           std::abs(bubble->Position().y) < 7;
  };
  float missing = 0, longest = 0;
  for (float time = 0; time < 60; time += kStep) {
    child.Wait(kStep);
    if (!game) break;  // all are found
    const auto there = std::ranges::find_if(game->_tapItemsList, isThere);
    const bool isMissing = !game->question.letter.empty() && there == game->_tapItemsList.end();
    longest = std::max(longest, missing = isMissing ? missing + kStep : 0);
    if (there != game->_tapItemsList.end()) child.Tap(*there);
  }
  EXPECT_LT(longest, 3);
}

TEST_F(LetterBubbles, ALongWalkLeavesOutItsMiddle) {
  auto start = Assets::Find<Phonics::PhonicsGameStartData>("LetterBubblesStart");
  start->LetterWalks = {{"s", "a", "t", "p", "i", "n", "m", "d"}};
  EXPECT_EQ(LettersAskedInAWalk(), "satpmd");
}

}  // namespace lumo::Educational::Letters
