#include <gtest/gtest.h>

#include "educational/hosted.h"
#include "educational/letters/letter_rounds.h"
#include "educational/letters/words/sight_words.h"
#include "educational/letters/words/sounding_games.h"
#include "educational/letters/words/spelling_games.h"
#include "framework/core/json_handler.h"

namespace lumo::Educational::Letters::Blending {

static std::string SoundedOut(const lumo::Player& child) {
  std::string heard;
  for (auto& sound : child.sounds)
    for (auto& letter : Alphabet::All())
      if (sound == letter.SoundLine()) heard += letter.lower;
  return heard;
}

TEST(WordGames, TheSoundsThatAreHeardSpellTheRightCardAlone) {
  lumo::Player child;
  auto game = Host<SoundingGame>(child, "Words", "WordPictureCards");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(7.5f);
  const std::string heard = SoundedOut(child);
  EXPECT_EQ(heard.size(), 3u);
  for (auto& card : game->_tapItemsList) EXPECT_EQ(card->IsCorrect, card->_mainText->text == heard);
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }, 10));
}

TEST(WordGames, AWrongCardInterruptsTheSoundsAndTheyBeginAnew) {
  for (const bool areHeardOut : {false, true}) {
    SCOPED_TRACE(areHeardOut ? "not when all were heard" : "");
    lumo::Player child;
    auto game = Host<SoundingGame>(child, "Words", "WordPictureCards");
    ASSERT_TRUE(WaitForRound(child));
    const size_t heard = areHeardOut ? game->AskedWord().text.size() : 1;
    ASSERT_TRUE(child.WaitUntil([&] { return SoundedOut(child).size() == heard; }, 10));
    if (areHeardOut) child.Wait(1);
    child.sounds.clear();
    child.Tap(*std::ranges::find_if(game->_tapItemsList, [](auto& card) { return !card->IsCorrect; }));
    child.Wait(areHeardOut ? 5 : 10);
    EXPECT_TRUE(child.Heard("fx_tx_try_again"));
    EXPECT_EQ(SoundedOut(child), areHeardOut ? "" : game->AskedWord().text);
  }
}

TEST(WordGames, AllStarsShineWellBeforeTheParty) {
  for (const std::string name : {"WordPictureCards", "WordPhotos", "MagicHat", "MagicRabbit"}) {
    SCOPED_TRACE(name);
    lumo::Player child;
    auto game = Host(child, "Words", name);
    ASSERT_TRUE(WaitForRound(child));
    bool celebrates = false;
    game->onCelebrate.Add([&] { celebrates = true; });
    auto isLit = [](auto& star) { return star->Image_Background->sprite == star->Sprite_Active; };
    auto allShine = [&] { return std::ranges::all_of(FindAll<ItemBulletProgressBar>(), isLit); };
    for (int move = 0; move < 100 && !allShine(); ++move) {
      FollowHint(child);
      child.Wait(0.4f);
    }
    child.Wait(1);
    EXPECT_TRUE(allShine());
    EXPECT_FALSE(celebrates);
  }
}

TEST(WordGames, TheMagicHatsAreReadBeforeTheBubbleGoes) {
  for (const uint64_t seed : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}) {
    SCOPED_TRACE(seed);
    AppOptions options = lumo::Player::Quiet();
    options.seed = seed;
    lumo::Player child(options);
    auto game = Host(child, "Words", "MagicHat");
    bool isHidden = false;
    game->onQuestionHide.Add([&] { isHidden = true; });
    game->onQuestionUpdated.Add(
        [&](const LumoQuestion& question) { EXPECT_TRUE(!isHidden || game->IsRoundOpen()) << question.textValue; });
    for (int move = 0; move < 200 && RunningGame() == game; ++move) {
      if (game->IsRoundOpen()) isHidden = false;
      FollowHint(child);
      child.Wait(0.15f);
    }
  }
}

// Of each round, as it opens.
static std::vector<std::string> WrongCardsOfAllRounds(lumo::Player& child, const std::string& name,
                                                      const std::string& options) {
  EXPECT_TRUE(JsonHandler::TryPopulateObjectFromJson(options, *FindTemplate(name)->Get<SoundingGame>()));
  auto game = Host<SoundingGame>(child, "Words", name);
  std::vector<std::string> texts;
  for (int round = 0; round < 6; ++round) {
    EXPECT_TRUE(WaitForRound(child));
    for (auto& card : game->_tapItemsList)
      if (!card->IsCorrect) texts.push_back(card->_mainText->text);
    FollowHint(child);
    child.Wait(1);
  }
  return texts;
}

TEST(WordGames, ASceneMayNameWhatTheWrongCardsShow) {
  {
    lumo::Player child;
    for (auto& word : WrongCardsOfAllRounds(child, "WordPictureCards", R"({ "_wrongCardDataList": ["frog", "crab"] })"))
      EXPECT_TRUE(word == "frog" || word == "crab") << word;
  }
  lumo::Player child;
  auto letters = WrongCardsOfAllRounds(child, "FirstLetterAnimals", R"({ "_lettersWeUse": ["s", "z", "o", "a"] })");
  letters.resize(4);  // then it may be any
  EXPECT_TRUE(std::ranges::is_permutation(letters, std::vector<std::string>{"s", "z", "o", "a"}));
}

TEST(WordGames, NoOtherPictureCouldBeCalledByTheWord) {
  for (int play = 0; play < 5; ++play) {
    AppOptions options = lumo::Player::Quiet();
    options.seed = static_cast<uint64_t>(play) + 1;
    lumo::Player child(options);
    const std::string words = R"({ "_tweaker": { "Words": ["hat", "cap", "bus", "van", "sun", "pig"] } })";
    EXPECT_TRUE(JsonHandler::TryPopulateObjectFromJson(words, *FindTemplate("WordPictureCards")->Get<SoundingGame>()));
    auto game = Host<SoundingGame>(child, "Words", "WordPictureCards");
    for (int round = 0; round < 6; ++round) {
      ASSERT_TRUE(WaitForRound(child));
      for (auto& card : game->_tapItemsList)
        EXPECT_FALSE(Utils::Contains(Alphabet::Pictured(card->_mainText->text).also, game->AskedWord().text));
      FollowHint(child);
      child.Wait(1);
    }
  }
}

TEST(WordGames, PhotosComeFromAndGoToThePlacesThatTheirSceneHas) {
  lumo::Player child;
  auto game = Host<Game_Photos>(child, "Words", "WordPhotos");
  for (int photo = 0; photo < 3; ++photo)
    for (auto [places, x] :
         {std::pair{&game->_cardStartingTansformList, -25.0f}, {&game->_cardFinishTransfromList, 25.0f}})
      places->emplace_back(SceneObject::Create("Place")->transform)->SetPosition(Vec2{x, 3.0f * photo});
  const auto photos = game->transform->Find("Photos")->GetAllInChildren<SoundingCard>(true);
  auto isAt = [&](const Game_Photos::Places& places) {
    return [&] {
      for (size_t i = 0; i < photos.size(); ++i)
        if (Distance(photos[i]->Position(), places[i]->Position()) > 1.5f) return false;
      return true;
    };
  };
  EXPECT_TRUE(child.WaitUntil(isAt(game->_cardStartingTansformList), 2));
  ASSERT_TRUE(WaitForRound(child));
  ASSERT_TRUE(FollowHint(child));
  EXPECT_TRUE(child.WaitUntil(isAt(game->_cardFinishTransfromList), 5));
}

TEST(WordGames, TheMagicHatsPlayWithoutALobbyWhereTheirSceneHasTheWords) {
  lumo::Player child;
  Copy(FindTemplate("Sounds"));
  SceneObject::Create("Camera")->Add<Camera>()->object->tag = "MainCamera";
  FindTemplate("MagicHat")->Get<Game_MagicHat>()->_startData = Assets::Find<EducationalGamesStartData>("MagicHatStart");
  auto game = Copy(FindTemplate("MagicHat"))->Get<Game_MagicHat>();
  bool isOver = false;
  game->onComplete.Add([&] { isOver = true; });
  for (int taps = 0; taps < 100 && !isOver; ++taps) {
    if (auto move = game->IsRoundOpen() ? game->NextMove() : std::nullopt) child.Tap(Vec2(move->from));
    child.Wait(1);
  }
  EXPECT_TRUE(isOver);
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(WordGames, TheLettersNeverLieSoThatTheWordCanBeRead) {
  for (const std::string word : {"up", "egg", "cat", "rabbit"}) {
    for (int deal = 0; deal < 100; ++deal) {
      std::string dealt(word.size(), ' ');
      for (size_t i = 0; size_t place : MixUp(word)) dealt[place] = word[i++];
      EXPECT_NE(dealt, word);
      EXPECT_TRUE(std::ranges::is_permutation(dealt, word));
    }
  }
}

TEST(WordGames, WhoIsWrongTwiceOrIdleSeesTheRightLetterGlow) {
  lumo::Player child;
  auto game = Host<SoundingGame>(child, "Words", "FirstLetterAnimals");
  ASSERT_TRUE(WaitForRound(child));
  auto isRight = [](auto& card) { return card->IsCorrect; };
  const auto right = *std::ranges::find_if(game->_tapItemsList, isRight);
  const auto wrong = *std::ranges::find_if_not(game->_tapItemsList, isRight);
  auto glows = [&] { return right->_helperGlow->SR_Main->color.a > 0.5f; };
  child.Wait(3);  // the look at the next move made it glow, too
  child.Tap(wrong);
  EXPECT_FALSE(child.WaitUntil(glows, 3));
  child.Tap(wrong);
  EXPECT_TRUE(child.WaitUntil(glows, 3));
  EXPECT_TRUE(child.Heard(Alphabet::Of(wrong->_mainText->text).SoundLine()));
  child.Wait(3);
  EXPECT_TRUE(child.WaitUntil(glows, 40));
}

TEST(WordGames, AnAnimalThatIsTappedAsItComesStandsOnItsPodiumAfterwards) {
  lumo::Player child;
  auto game = Host(child, "Words", "FirstLetterAnimals");
  const Ref<Transform> holder = game->transform->Find("Holder"), animal = holder->Find("Shown");
  const Vec3 place = animal->LocalPosition();
  auto isShown = [&] { return animal->object->IsActiveInHierarchy(); };
  auto isHalfGrown = [&] { return holder->LocalScale().x > 0.3f && holder->LocalScale().x < 0.8f; };
  for (int i = 0; i < 100 && !child.WaitUntil(isShown, 0.1f); ++i) FollowHint(child);  // the cat may come first
  ASSERT_TRUE(child.WaitUntil(isHalfGrown, 10));
  child.Tap(animal->Position());
  child.Wait(2);
  EXPECT_LT((animal->LocalPosition() - place).Length(), 0.01f);
}

TEST(WordGames, TheGuideRepeatsTheTaskAndWhoIsIdleHearsTheWordAsWell) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", "MakeAWord");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(5);
  child.sounds.clear();
  game->PlayerTapEvent();
  child.Wait(4);
  EXPECT_EQ(child.sounds, std::vector<std::string>{"fx_tx_words_make"});
  game->RepeatQuestion();
  child.Wait(4);
  std::string word;
  for (auto& slot : game->_dragTargetItemsBasesList) word += slot->ItemID;
  EXPECT_EQ(child.sounds.back(), WordLine(word));
}

TEST(WordGames, AWordThatIsMadeIsPraisedBeforeItIsReadOut) {
  lumo::Player child;
  Host(child, "Words", "MakeAWord");
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_LT(SecondsUntilPraise(child), 1);
  child.infos.clear();
  child.Wait(3);
  EXPECT_TRUE(
      std::ranges::any_of(child.infos, [](auto& line) { return line.find("fx_tx_word_") != std::string::npos; }));
}

TEST(WordGames, ACardGoesHomeFromAnotherLettersSlotAndStaysOnItsOwn) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", "DragAndFillWords");
  ASSERT_TRUE(WaitForRound(child));
  Ref<DraggableItemBase> a = game->_draggableItemBasesList.at(0);
  child.Drag(a, game->_dragTargetItemsBasesList.at(1));
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_TRUE(child.Heard("fx_tx_tessa_" + a->ItemID));
  child.sounds.clear();
  EXPECT_LT(Distance(a->Position(), a->InitialPosition), 0.01f);
  child.Drag(a, game->_dragTargetItemsBasesList.at(0));
  EXPECT_TRUE(a->IsOnCorrectLocation);
  EXPECT_TRUE(child.Heard("fx_tx_tessa_" + a->ItemID));
  child.Wait(0.2f);
  EXPECT_TRUE(child.Heard("fx_sparklesdrag"));
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(WordGames, TwoFingersCarryTwoCards) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", "DragAndFillWords");
  ASSERT_TRUE(WaitForRound(child));
  const auto cards = game->_draggableItemBasesList;
  const auto slots = game->_dragTargetItemsBasesList;
  child.Press(Vec2(cards[0]->Position()), 1);
  child.MoveTo(Vec2(slots[0]->Position()), 1);
  child.Drag(cards[1], slots[1]);
  child.Wait(0.5f);
  EXPECT_TRUE(cards[1]->IsOnCorrectLocation);
  EXPECT_TRUE(Sounds::IsPlaying("fx_sparklesdrag"));
  child.Release(1);
  child.Wait(0.5f);
  EXPECT_TRUE(cards[0]->IsOnCorrectLocation);
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

TEST(WordGames, TheLastWordLeavesTheWagonForGoodAndItsPassengersStay) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", "DragAndFillWords");
  bool isComplete = false;
  game->onComplete.Add([&] { isComplete = true; });
  for (int move = 0; move < 1000 && !isComplete; ++move) {
    FollowHint(child);
    child.Wait(0.1f);
  }
  ASSERT_TRUE(isComplete);
  const Ref<Transform> passengers = game->transform->Find("Passengers");
  for (int frame = 0; frame < 150; ++frame) {  // then the guide walks on
    child.Step();
    for (const char* leaves : {"Board", "Board/Shown", "Board/DragCard 1"})
      ASSERT_LT(game->transform->Find(leaves)->WorldScale().x, 0.05f) << leaves << " in frame " << frame;
    for (auto& passenger : passengers->Children())
      if (passenger->object->IsActive()) ASSERT_GT(passenger->WorldScale().x, 0.5f);
  }
}

// The first card goes to its slot while the others are still dealt.
static bool AnEarlyCardCounts(const std::string& name) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", name);
  auto& cards = game->_draggableItemBasesList;
  EXPECT_TRUE(child.WaitUntil([&] { return !cards.empty() && cards[0]->transform->LocalScale().x > 0.5f; }));
  auto isItsSlot = [&](auto& slot) { return slot->ItemID == cards[0]->ItemID; };
  child.Drag(cards[0], *std::ranges::find_if(game->_dragTargetItemsBasesList, isItsSlot), 0.05f);
  EXPECT_TRUE(child.Heard("fx_sparklesdrag"));
  child.Wait(2);
  EXPECT_EQ(game->GetMistakeCount(), 0);
  const bool counts = cards[0]->IsOnCorrectLocation;
  EXPECT_TRUE(PlayToTheEnd(child));
  return counts;
}

TEST(WordGames, AnEarlyCardCountsWhenAWordIsMade) { EXPECT_TRUE(AnEarlyCardCounts("MakeAWord")); }
TEST(WordGames, AnEarlyCardGoesHomeWhenAWordIsFilled) { EXPECT_FALSE(AnEarlyCardCounts("DragAndFillWords")); }

}  // namespace lumo::Educational::Letters::Blending
