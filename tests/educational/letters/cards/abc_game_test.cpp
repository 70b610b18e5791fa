#include "educational/letters/cards/abc_game.h"

#include <gtest/gtest.h>

#include "educational/letters/cards/scene_effects.h"
#include "framework/core/json_handler.h"
#include "framework/ui/audio/manager_sounds.h"
#include "play/drops.h"
#include "play/game_list.h"
#include "play/visitor.h"

namespace lumo::Educational::Letters {

static Ref<ItemGameCard> CardInTheMiddle() {
  for (auto& card : FindAll<ItemGameCard>())
    if (std::abs(card->Position().x) < 1) return card;
  return nullptr;
}

static void PlayTheCard(Child& child) {
  if (Ref<ItemGameCard> card = CardInTheMiddle()) return child.Tap(card);
  if (Ref<SceneObject> next = FindObject("Go on")) return child.Tap(next);
  for (auto& balloon : FindAll<ItemBallon_Finish>())
    if (balloon->state == ItemBallon_Finish::State::Rising && !balloon->Text->text.empty() &&
        std::abs(balloon->Position().y) < 4)
      return child.Tap(balloon);
  for (auto& element : FindAll<ElementDrag>())
    for (auto& slot : FindAll<ElementSlot>())
      if (!element->IsCompleted && !slot->IsCompleted && slot->ObjectID == element->ObjectID &&
          Camera::Main()->View().Contains(element->Position()))
        return child.Drag(element, slot);
}

static bool ACardIsMarked(Child&) {
  return std::ranges::any_of(FindAll<ItemGameCard>(), [](auto& card) { return card->CheckMark->IsActive(); });
}

static std::vector<Ref<SceneObject>> DevelopersButton() { return {FindObject("Wipe")}; }

DROPS(ElementDrag, ElementSlot,
      [](auto& letter) { return letter.IsHeld() ? letter.transform->Find("Hit")->template Get<Collider>() : nullptr; })
HOW_TO_PLAY(ABCGame, {.move = PlayTheCard, .isDone = ACardIsMarked, .waysOut = DevelopersButton})

TEST(AlphabetCards, AStarterOpensCardsWithoutAnExitButtonAndEffectsPlayOnThem) {
  lumo::Player child;
  Copy(FindTemplate("Sounds"));
  ASSERT_TRUE(child.LoadScene("ABC_OLD"));
  Ref<SceneObject> thing = SceneObject::Create("Thing");
  Ref<ABC_GameStarter> starter = thing->Add<ABC_GameStarter>();
  starter->abcGame = FindFirst<ABCGame>();
  starter->_dataContent = Assets::Find<DataContent>("AlphabetCardsContent");
  starter->StartGame();
  child.Wait(1);
  child.Tap(CardInTheMiddle());
  EXPECT_TRUE(child.WaitUntil([] { return static_cast<bool>(FindFirst<Gameplay_Base>()); }, 1));

  for (Ref<JoltEffect> effect :
       {Ref<JoltEffect>(thing->Add<PunchEffect>()), Ref<JoltEffect>(thing->Add<ShakeEffect>())}) {
    child.Step();
    for (int tap = 0; tap < 2; ++tap) {
      effect->Play();
      EXPECT_TRUE(child.WaitUntil([&] { return effect->Position().Length() > 0.3f; }, 0.5f));
    }
    child.Wait(1.4f);
    EXPECT_LT(effect->Position().Length(), 0.001f);
  }
  thing->Add<ParticleEffect>()->Play("Q");
  EXPECT_EQ(std::ranges::count(FindAll<Label>(), "Q", [](auto& label) { return label->text; }), 1);
  Ref<SpriteRenderer> picture = thing->Add<SpriteRenderer>();
  picture->color = Color::Black;
  thing->Add<FadeEffect>()->InitColor();
  picture->color = Color::White;
  thing->Get<FadeEffect>()->FadeTo(0.5f);
  child.Wait(0.3f);
  EXPECT_EQ(picture->color, Color::Black.WithAlpha(0.5f));
  thing->Add<AudioTrigger>()->soundName = "fx_wrong7";
  thing->Get<AudioTrigger>()->PlayEffect();
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_EQ(child.errors, std::vector<std::string>{});
}

TEST(AlphabetCards, EveryCardHasItsPicturesAndLinesAndAMarkOfItsOwn) {
  lumo::Player child;
  Ref<DataContent> content = Assets::Find<DataContent>("AlphabetCardsContent");
  content->Init();
  for (auto [type, count] :
       {std::pair{CategoryType::LETTERS, 26u}, {CategoryType::WORDS, 20u}, {CategoryType::NUMBERS, 10u}}) {
    auto& cards = content->GetCategoryByType(type).arrayCards;
    EXPECT_EQ(cards.size(), count);
    for (auto& card : cards) {
      SCOPED_TRACE(card.Id);
      EXPECT_FALSE(card.PuzzleCompleted());
      card.SetPuzzleCompleted();
      EXPECT_TRUE(Assets::Find<AudioClip>(card.Line));
      if (type != CategoryType::WORDS)
        EXPECT_EQ(content->PiecesOf(StringUtils::InUpperCase(card.Symbols.front())).size(), 3u);
      for (auto& picture : card.Pictures)
        EXPECT_TRUE(Assets::Find<Sprite>(picture.sprite) && Assets::Find<AudioClip>(picture.line) &&
                    (picture.sound.empty() || Assets::Find<AudioClip>(picture.sound)));
    }
  }
  content->Init();
  EXPECT_TRUE(content->GetCategoryByType(CategoryType::WORDS).arrayCards.back().PuzzleCompleted());
}

static Ref<ABCGame> OpenCards(lumo::Player& child, CategoryType type = CategoryType::LETTERS) {
  SceneObject::Create("Sounds")->Add<ManagerSounds>();
  Scenes::Load("ABC_OLD");
  child.WaitUntil([] { return static_cast<bool>(FindFirst<ABCGame>()); });
  Ref<DataContent> content = Assets::Find<DataContent>("AlphabetCardsContent");
  content->Init();
  Ref<ABCGame> game = FindFirst<ABCGame>();
  game->StartGame(content->GetCategoryByType(type), Copy(FindTemplate("ExitButton"))->Get<AbstractExitButton>());
  child.Wait(0.2f);
  return game;
}

TEST(AlphabetCards, TheRingTurnsByWholeStepsAndTheHandComesAgainAfterAMiss) {
  lumo::Player child;
  Ref<ABCGame> game = OpenCards(child);
  auto settled = [&] {
    child.Wait(1);
    return CardInTheMiddle() ? CardInTheMiddle()->dataCard.Text : "";
  };
  child.Tap(FindObject("Before"));
  EXPECT_EQ(settled(), "Zz");
  child.Drag(Vec2{0, 0}, Vec2{2, 0}, 0.6f);
  ASSERT_EQ(settled(), "Yy");
  child.Tap(CardInTheMiddle());
  Ref<SceneObject> hand = FindFirst<HelpSystem>()->TR_Hand->object;
  ASSERT_TRUE(child.WaitUntil([&] { return hand->IsActive(); }));
  child.Drag(FindAll<ElementDrag>().at(1), FindAll<ElementSlot>().at(0));
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  EXPECT_FALSE(hand->IsActive());
  EXPECT_TRUE(child.WaitUntil([&] { return hand->IsActive(); }, 10));
  child.Wait(1.2f);  // it has a piece on its way
  Ref<ElementDrag> carried = FindAll<ElementDrag>().at(0);
  ASSERT_GT(Distance(carried->Position(), carried->Home), 1);
  child.Drag(carried->Home, FindAll<ElementSlot>().at(0)->Position());
  EXPECT_TRUE(carried->IsCompleted);
  game->Trigger_ButtonCLick_ExitInner();
  EXPECT_EQ(settled(), "Yy");
  EXPECT_FALSE(CardInTheMiddle()->CheckMark->IsActive());
}

// Each can be taken by now.
static bool AreLettersBack(lumo::Player& child) {
  auto canBeTaken = [] { return std::ranges::none_of(FindAll<ElementDrag>(), &ElementDrag::IsCompleted); };
  return child.WaitUntil([&] { return FindFirst<ElementDrag>() && canBeTaken(); }, 20);
}

TEST(AlphabetCards, ALetterSaysItselfInTheChildsHandAndATenIsNoOneAndZero) {
  for (auto [type, turns, line] :
       {std::tuple{CategoryType::WORDS, 0, "fx_tx_c"}, {CategoryType::NUMBERS, 1, "fx_tx_10"}}) {
    lumo::Player child;
    OpenCards(child, type);
    for (; turns > 0; --turns) {
      child.Tap(FindObject("Before"));
      child.Wait(1);
    }
    child.Tap(CardInTheMiddle());
    ASSERT_TRUE(AreLettersBack(child));
    child.Wait(1);
    child.sounds.clear();
    child.Tap(FindAll<ElementDrag>().front());
    EXPECT_TRUE(child.Heard(line));
  }
}

TEST(AlphabetCards, AThumbThatRestsOnALetterSoonLetsItGo) {
  lumo::Player child;
  OpenCards(child);
  child.Tap(CardInTheMiddle());
  ASSERT_TRUE(AreLettersBack(child));
  child.Wait(1);
  Ref<ElementDrag> letter = FindFirst<ElementDrag>();
  child.Press(letter->Position(), 1);
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<HelpSystem>()->TR_Hand->object->IsActive(); }, 25));
  child.Drag(letter->Home, FindFirst<ElementSlot>()->Position());
  EXPECT_TRUE(letter->IsCompleted);
}

TEST(AlphabetCards, WhoChoosesAnotherCategoryWithACardOpenSeesThatAlone) {
  lumo::Player child;
  Ref<ABCGame> game = OpenCards(child);
  child.Tap(CardInTheMiddle());
  child.Wait(1);
  game->StartGame(Assets::Find<DataContent>("AlphabetCardsContent")->GetCategoryByType(CategoryType::NUMBERS), nullptr);
  child.Wait(1);
  EXPECT_FALSE(FindFirst<Gameplay_Base>());
  EXPECT_EQ(CardInTheMiddle()->dataCard.Text, "1");
  for (auto& card : FindAll<ItemGameCard>()) EXPECT_TRUE(card->dataCard.IsNumber) << card->dataCard.Id;
}

TEST(AlphabetCards, ScenesAndCallersHaveASayInAGameplay) {
  lumo::Player child;
  Ref<ABCGame> game = OpenCards(child);
  child.Tap(CardInTheMiddle());
  ASSERT_TRUE(child.WaitUntil([] { return static_cast<bool>(FindFirst<Gameplay_Letters>()); }));
  EXPECT_TRUE(ExitSystem::IsInteractive);
  int introduced = 0, landed = 0;
  Ref<InteractableElement> apple = FindFirst<InteractableElement>();
  apple->OnInteracted.Add([&] { ++introduced; });
  ASSERT_TRUE(AreLettersBack(child));
  EXPECT_EQ(introduced, 1);

  Ref<Gameplay_Letters> gameplay = FindFirst<Gameplay_Letters>();
  Ref<ElementSlot> slot = gameplay->_arraySlots.at(1);
  gameplay->HighlightSlot(slot->ObjectID);
  EXPECT_TRUE(child.WaitUntil([&] { return std::abs(slot->transform->LocalScale().x - 1) > 0.1f; }, 0.4f));
  child.Wait(0.5f);
  EXPECT_EQ(slot->transform->LocalScale().x, 1);

  Ref<HelpSystem> help = FindFirst<HelpSystem>();
  auto handShows = [&] { return help->TR_Hand->object->IsActive(); };
  ASSERT_TRUE(child.WaitUntil(handShows, 10));
  help->Lock();
  help->ResetHelpCount();
  EXPECT_FALSE(child.WaitUntil(handShows, 10));
  help->Unlock();
  EXPECT_TRUE(child.WaitUntil(handShows, 10));

  slot->onCompleted.Add([&] { ++landed; });
  Destroy(Ref<Component>(slot->Get<CircleCollider>()));
  child.Drag(gameplay->_arrayElements.at(1)->Home, slot->Position());
  EXPECT_TRUE(slot->IsCompleted);
  EXPECT_EQ(landed, 1);

  child.sounds.clear();
  gameplay->Anim2Ended();
  EXPECT_TRUE(child.Heard("fx_tx_a"));
  child.Wait(1.1f);
  EXPECT_EQ(introduced, 2);
}

TEST(AlphabetCards, AsManyLettersEndThePartyAsItHasPoints) {
  lumo::Player child;
  OpenCards(child);
  Ref<SceneFinish> party = FindFirst<SceneFinish>(true);
  bool isOver = false;
  party->CallBack_Done = {party.Get(), [&] { isOver = true; }};
  party->Activate({"a"});
  Ref<FinishPoints> stars = FindFirst<FinishPoints>();
  stars->SetTotalPoints(2);
  EXPECT_EQ(std::ranges::count_if(stars->Sprites, [](auto& star) { return star->object->IsActive(); }), 2);
  for (int letters = 1; letters <= 2; ++letters) {
    FindFirst<BallonsController>()->CallBackFinish(false);
    child.Wait(1.2f);
    EXPECT_EQ(isOver, letters == 2);
  }
}

TEST(AlphabetCards, AFlickRunsOnForSeveralCardsAndStopsOnOne) {
  lumo::Player child;
  OpenCards(child);
  child.Drag(Vec2{3, 0}, Vec2{-3, 0}, 0.05f);
  child.Wait(5);
  ASSERT_TRUE(CardInTheMiddle());
  EXPECT_NEAR(CardInTheMiddle()->Position().x, 0, 0.01f);
  EXPECT_GT(CardInTheMiddle()->dataCard.Text, "Cc");
}

TEST(AlphabetCards, AFlickRunsAsFarOnAFasterMonitor) {
  auto cardAfterAFlick = [](int framesBetweenMoves) {
    lumo::Player child;
    OpenCards(child);
    auto wait = [&] {
      for (int i = 0; i < framesBetweenMoves; ++i) child.PassFrame(lumo::Player::kFrame / framesBetweenMoves);
    };
    const Vec2 middle = Screen::Size() / 2;
    Input::Press(0, middle), wait();
    for (float way : {60.0f, 120.0f, 180.0f, 240.0f}) Input::MoveTo(0, middle - Vec2{way, 0}), wait();
    Input::Release(0);
    child.Wait(5);
    return CardInTheMiddle()->dataCard.Text;
  };
  const std::string usual = cardAfterAFlick(1);
  EXPECT_GT(usual, "Cc");
  EXPECT_EQ(cardAfterAFlick(2), usual);
}

TEST(AlphabetCards, TheCardOfXKeepsOffANotchSaysThatItEndsItsWordsAndLeadsToTheMenusMusic) {
  Child child;
  OpenCards(child);
  Screen::SetSafeArea({Screen::Size().x / 10, 0, Screen::Size().x * 0.9f, Screen::Size().y});
  for (int step = 0; step < 3; ++step) {
    child.Tap(FindObject("Before"));
    child.Idle(0.5f);
  }
  child.Tap(CardInTheMiddle());
  child.Idle(1);
  Ref<SpriteRenderer> frame = FindObject("Frame")->Get<SpriteRenderer>();
  EXPECT_GT(frame->Position().x - frame->size.x / 2, Camera::Main()->ScreenToWorld(Screen::SafeArea().Min()).x);
  for (int moves = 0; moves < 100 && !ACardIsMarked(child); ++moves) {
    PlayTheCard(child);
    child.IdleUntil([&] { return ACardIsMarked(child); }, 1);
  }
  EXPECT_TRUE(child.Heard("fx_tx_is_at_the_end_of"));
  EXPECT_FALSE(child.Heard("fx_tx_is_for"));
  child.Idle(1);
  EXPECT_TRUE(ManagerSounds::GetPlayingAudioSource("background_menu"));
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("music_tropic"));
}

TEST(AlphabetCards, TheSecondCardHasMusicTooAndSoHaveItsBalloons) {
  Visitor child(FindGame("AlphabetCards/LetterCards"), kTablet);
  child.Open();
  child.PlayToTheEnd();
  for (bool balloons : {true, false}) {
    auto isThere = [&] { return static_cast<bool>(FindFirst<SceneFinish>()) == balloons; };
    for (; !isThere(); child.IdleUntil(isThere, 1)) PlayTheCard(child);
  }
  child.Idle(5);  // the ear that comes with every visitor would miss it
  child.Leave();
}

TEST(AlphabetCards, OfTwoBalloonsTheOneInFrontPopsAndItIsTheNewer) {
  lumo::Player child;
  OpenCards(child);
  FindFirst<SceneFinish>(true)->Activate({"a"});
  auto balloons = FindAll<ItemBallon_Finish>(true);
  const DataColorBalloon look{Color::White, Assets::Find<Sprite>("balloon_red")};
  for (auto [older, newer] : {std::pair{10, 11}, {13, 12}}) {
    for (int index : {older, newer}) balloons.at(index)->SetData(look, {0, 0}, 0, "");
    child.Step();
    child.Tap(balloons[newer]);
    EXPECT_EQ(balloons[newer]->state, ItemBallon_Finish::State::Popped);
    EXPECT_EQ(balloons[older]->state, ItemBallon_Finish::State::Rising);
    balloons[older]->Hide();
  }
}

TEST(AlphabetCards, WhoDrumsOnThePartysWayOutSeesTheCards) {
  lumo::Player child;
  OpenCards(child);
  child.Tap(CardInTheMiddle());
  child.Wait(1);
  Ref<SceneFinish> party = FindFirst<SceneFinish>(true);
  party->Activate({"a"});
  child.Wait(1);
  for (int taps = 0; taps < 4; ++taps) {
    party->Trigger_ButtonClick_Home();
    child.Wait(0.1f);
  }
  EXPECT_EQ(FindFirst<CarouselScroll>()->Get<CanvasGroup>()->alpha, 1);
}

TEST(AlphabetCards, OnlyADeveloperCanWipeThePreferences) {
  lumo::Player child;
  OpenCards(child);
  Preferences::SetInt("kept", 1);
  child.Tap(FindObject("Carousel")->transform->Find("Wipe"));
  child.Wait(0.5f);
  EXPECT_EQ(Preferences::Has("kept"), !Device::IsDevelopmentBuild());
  EXPECT_EQ(child.Running().ShouldQuit(), Device::IsDevelopmentBuild());
}

class EveryAlphabetCard : public testing::TestWithParam<CategoryType> {};

TEST_P(EveryAlphabetCard, IsPlayedToItsMark) {
  Child child;
  OpenCards(child, GetParam());
  for (Ref<ItemGameCard> card; (card = CardInTheMiddle()) && !card->dataCard.PuzzleCompleted();) {
    for (int moves = 0; moves < 100 && !card->CheckMark->IsActive(); ++moves) {
      if (!FindFirst<SceneFinish>()) PlayTheCard(child);  // the balloons end by themselves
      child.Idle(1);
    }
    ASSERT_TRUE(card->dataCard.PuzzleCompleted()) << card->dataCard.Id;
    child.IdleUntil([&] { return CardInTheMiddle() && CardInTheMiddle() != card; }, 3);
  }
  for (auto& card : Assets::Find<DataContent>("AlphabetCardsContent")->GetCategoryByType(GetParam()).arrayCards)
    EXPECT_TRUE(card.PuzzleCompleted()) << card.Id;
  EXPECT_EQ(child.errors, std::vector<std::string>{});
  EXPECT_EQ(child.warnings, std::vector<std::string>{});
}

INSTANTIATE_TEST_SUITE_P(AlphabetCards, EveryAlphabetCard,
                         testing::Values(CategoryType::LETTERS, CategoryType::WORDS, CategoryType::NUMBERS),
                         [](auto& info) { return std::string(EnumName(info.param)); });

}  // namespace lumo::Educational::Letters
