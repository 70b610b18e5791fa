#include <gmock/gmock.h>

#include "framework/ui/audio/speech.h"
#include "minigames/care/bath_toys.h"
#include "minigames/care/bear_family/bear_family.h"
#include "minigames/care/concert.h"
#include "minigames/care/dog_wash.h"
#include "minigames/care/eggs.h"
#include "minigames/care/fruit_juice/fruit_juice.h"
#include "minigames/care/number_balloons.h"
#include "play/child.h"

namespace lumo::Care {

static void PopAndCount(Child& child) {
  for (int number : {1, 2, 3, 4, 5, 6, 7, 8, 9, 1}) {
    Ref<ItemBalloon_NumberBalloons> found;
    ASSERT_TRUE(child.IdleUntil([&] {
      for (auto& balloon : FindAll<ItemBalloon_NumberBalloons>())
        if (balloon->value == number && balloon->GetState() == ItemBalloon::kFlying &&
            std::abs(balloon->Position().y + 3) < 2)
          found = balloon;
      return static_cast<bool>(found);
    })) << number;
    child.sounds.clear();
    child.Tap(found);
    child.Idle(0.4f);
    if (number % 2 == 0) child.Show();
    if (found->GetState() == ItemBalloon::kFlying) continue;  // another number was in front
    EXPECT_TRUE(child.Heard("fx_tx_" + std::to_string(number)));
  }
}
HOW_TO_PLAY(MiniGame_NumberBalloons, {.play = PopAndCount})
HOW_TO_PLAY(MiniGame_Concert, {.patience = 900})  // 21 notes, and the child waits for a hint before each

class CareGames : public testing::Test {
 protected:
  template <class Game>
  Ref<Game> Open(const std::string& scene) {
    EXPECT_TRUE(child.LoadScene("Stage") && child.LoadScene(scene));
    return FindFirst<Game>();
  }
  Child child;
};

TEST_F(CareGames, FruitsThatLandTogetherEachTurnDarkAndTheOrderCountsOnce) {
  auto game = Open<Minigame_FruitJuice>("FruitJuice");
  ASSERT_TRUE(child.IdleUntil([&] { return game->_blender->placeID == kBlenderId; }));
  int fingers = 0;
  for (auto& fruit : game->DemandedFruits()) child.Press(fruit->Position(), fingers++);
  for (int finger = 0; finger < fingers; ++finger) child.MoveTo(game->_blender->HelpPoint(), finger);
  for (int finger = 0; finger < fingers; ++finger) child.Release(finger);
  child.Idle(1);
  for (int i = 0; i < fingers; ++i) EXPECT_LT(game->_messageBox->demandedFruitSprites[i]->Alpha(), 1);
  child.Idle(30);
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 1);
  EXPECT_EQ(game->_glass->juiceRenderer->transform->LocalScale().y, 0) << "no juice without the button";
  child.Tap(game->_blender->startButton);
  EXPECT_TRUE(child.IdleUntil([&] { return game->_glass->juiceRenderer->transform->LocalScale().y > 0.99f; }));
}

TEST_F(CareGames, OnlyTheWishedToyFallsIntoTheTubAndNoWishFollowsTheLast) {
  auto game = Open<MiniGame_Tub>("BathToys");
  auto& wish = game->SC_ItemTub->wishedToy;
  for (size_t left = 5; left > 0; --left) {
    ASSERT_TRUE(child.IdleUntil([&] { return static_cast<bool>(wish); }));
    auto bubbles = game->arrayBubblesActive;
    std::ranges::stable_partition(bubbles, [&](auto& bubble) { return bubble->SR_Toy->sprite != wish; });
    for (auto& bubble : bubbles) child.Tap(bubble);
    EXPECT_EQ(game->arrayBubblesActive.size(), left - 1);
    ASSERT_TRUE(child.IdleUntil([&] { return !wish; }));
  }
  child.Idle(2.5f);
  EXPECT_FALSE(wish);
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 1);
}

TEST_F(CareGames, TheFirstWishedToyIsNamedToo) {
  auto game = Open<MiniGame_Tub>("BathToys");
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_collect_toys"); }));
  child.sounds.clear();
  child.Idle(4);
  EXPECT_TRUE(std::ranges::any_of(child.sounds, [](auto& sound) { return sound.starts_with("fx_tx_"); }));
}

TEST_F(CareGames, ADogStaysMuddyUntilAllAreInTheirOwnTubs) {
  auto game = Open<MiniGame_DogWash>("DogWash");
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_dog_wash_tubs"); }));
  for (bool isOwn : {false, true})
    for (auto& dog : game->arrayDogs) {
      auto tub =
          std::ranges::find_if(game->arrayTashti, [&](auto& t) { return (t->placeID == dog->objectID) == isOwn; });
      child.Drag(dog->HelpPoint(), (*tub)->HelpPoint());
      child.Idle(1.2f);
      EXPECT_EQ(dog->state == ItemDrag::kReady, !isOwn);
      EXPECT_EQ(dog->SC_Foam->array[0]->Alpha(), isOwn ? 1 : 0);
      EXPECT_EQ(dog->SC_Dirt->array[0]->Alpha(), 1);
    }
  child.Idle(5);
  for (auto& dog : game->arrayDogs) EXPECT_EQ(dog->SC_Dirt->array[0]->Alpha(), 0);
}

TEST_F(CareGames, ADogsPlaceIsThereOrGoneAtOnceAndTakesNothingAsItGoes) {
  auto game = Open<MiniGame_DogWash>("DogWash");
  child.Step();
  game->StopRoutines();
  for (auto& place : game->GetAllInChildren<ItemPlace_DogWash>(true)) {
    for (Ref<Transform> up = place->transform; up != game->transform; up = up->Parent()) up->object->SetActive(true);
    place->Hide(false);
    EXPECT_FALSE(place->object->IsActive()) << place->Name();
    place->Show(false);
    child.Wait(0.11f);
    EXPECT_GT(place->GetInChildren<SpriteRenderer>()->WorldBounds().width, 1) << place->Name();
    EXPECT_EQ(place->state, CarePlace::kOpen);
    place->Hide(true);
    EXPECT_TRUE(place->object->IsActive()) << "it shrinks";
    EXPECT_NE(place->state, CarePlace::kOpen);
    child.Wait(0.3f);
    EXPECT_FALSE(place->object->IsActive()) << place->Name();
  }
}

TEST_F(CareGames, AToyFallsFromABubbleThatPopsWithoutAnEffect) {
  auto game = Open<MiniGame_Tub>("BathToys");
  for (auto& bubble : game->arrayBubblesLib) bubble->PS_Blow = nullptr;
  ASSERT_TRUE(child.IdleUntil([&] { return static_cast<bool>(game->SC_ItemTub->wishedToy); }));
  for (auto& bubble : std::vector(game->arrayBubblesActive)) child.Tap(bubble);
  child.Wait(1);
  ASSERT_EQ(game->arrayBubblesFinished.size(), 1u);
  EXPECT_TRUE(game->arrayBubblesFinished[0]->GO_Water->IsActive());
}

TEST_F(CareGames, ADogTakesItsBoneAlsoFromTheHand) {
  auto game = Open<MiniGame_DogWash>("DogWash");
  for (int move = 0; move < 5000 && !child.Heard("fx_tx_dog_wash_bones"); ++move) child.MoveHelpfully();
  for (auto& wish : game->arrayMessages) {
    auto bone = std::ranges::find(game->arrayBones, wish->placeID, [](auto& b) { return b->objectID; });
    const Ref<SpriteRenderer> shadow = (*bone)->SR_Shadow;
    EXPECT_TRUE(shadow->object->IsActive());
    child.Drag((*bone)->HelpPoint(), wish->GetInParents<ItemHome_DogWash>()->Dog()->HelpPoint());
    EXPECT_EQ((*bone)->state, ItemDrag::kTaken) << wish->placeID;
    EXPECT_FALSE(shadow->object->IsActive()) << "in the air";
    child.Idle(1.2f);
    EXPECT_NEAR((*bone)->Position().y, game->arrayHomes[0]->Position().y - 1.5f, 0.01f) << "all in one row";
    EXPECT_TRUE(shadow->object->IsActive());
  }
}

TEST_F(CareGames, WhoLeftAnotherGameAfterAMistakeIsPraisedForTheRightEgg) {
  Speech::NoteMistake();
  auto game = Open<MiniGame_Eggs1>("Eggs");
  for (int move = 0; game->SC_ProgressIndicator->AddedCount() == 0 && move < 500; ++move) child.MoveHelpfully();
  EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr("(praise) begins")));
}

TEST_F(CareGames, ABearTakesItsSoapBeforeTheOthersHaveTheirs) {
  Open<Minigame_BearFamily>("BearFamily");
  for (int move = 0; move < 5000 && !child.Heard("fx_tx_we_need_soap"); ++move) child.MoveHelpfully();
  Ref<ItemDragable_BearFamily> soap;
  ASSERT_TRUE(child.WaitUntil([&] {
    for (auto& item : FindAll<ItemDragable_BearFamily>())
      if (item->kind == ItemDragable_BearFamily::Kind::Soap && item->state == ItemDrag::kReady) soap = item;
    return static_cast<bool>(soap);
  }));
  for (auto& bear : FindAll<ItemBear_BearFamily>())
    if (bear->placeID == soap->objectID) child.Drag(soap->HelpPoint(), bear->HelpPoint(), 0.2f);
  EXPECT_EQ(soap->state, ItemDrag::kTaken);
}

TEST_F(CareGames, ABearKnocksForItsSoupOnlyWhileSomebodyIsThere) {
  Open<Minigame_BearFamily>("BearFamily");
  for (int move = 0; move < 5000 && !child.Heard("fx_bears_knock"); ++move) child.MoveHelpfully();
  child.Idle(185);
  child.sounds.clear();
  child.Idle(5);
  EXPECT_FALSE(child.Heard("fx_bears_knock"));
  child.Tap(Vec2{0, 7});
  child.Idle(2);
  EXPECT_TRUE(child.Heard("fx_bears_knock"));
}

TEST_F(CareGames, TheBearsAreAllInBedAtTheWinAlsoAfterAGameThatWasLeftAtBedtime) {
  auto inBed = [](auto& bear) { return bear->body->ClipName() == "sleep"; };
  auto game = Open<Minigame_BearFamily>("BearFamily");
  for (int move = 0; move < 5000 && std::ranges::none_of(game->arrayBears, inBed); ++move) child.MoveHelpfully();
  ASSERT_TRUE(std::ranges::any_of(game->arrayBears, inBed));
  game->RemoveGame();
  Scenes::Unload("BearFamily");
  child.Step(5);
  ASSERT_TRUE(child.LoadScene("BearFamily"));
  game = FindFirst<Minigame_BearFamily>();
  int asleepAtTheWin = -1;
  game->CallBack_OnGameEnd.Add(
      [&](std::string) { asleepAtTheWin = static_cast<int>(std::ranges::count_if(game->arrayBears, inBed)); });
  for (int move = 0; move < 5000 && asleepAtTheWin < 0; ++move) child.MoveHelpfully();
  EXPECT_EQ(asleepAtTheWin, 3);
}

TEST_F(CareGames, TheConcertsInstrumentsJoinThePieceOnAnEighthAndInItsChord) {
  EXPECT_NEAR(Assets::Find<AudioClip>("music_concert")->length, LengthOfThePiece(), 0.02f);
  struct Case {
    float tap, sounds;
    std::string chord;
  };
  for (auto& [tap, sounds, chord] : std::vector<Case>{{0, 0, "c"},
                                                      {0.1f, 0.259f, "c"},
                                                      {0.28f, 0.28f, "c"},
                                                      {2, 2.069f, "f"},
                                                      {8.5f, 8.534f, "am"},
                                                      {16.5f, 16.552f, "c"}}) {
    EXPECT_NEAR(tap + CueAt(tap).delay, sounds, 0.002f);
    EXPECT_EQ(CueAt(tap).chord, chord) << tap;
  }
}

TEST(BlenderButton, BlinksThroughItsColoursUntilItIsStopped) {
  Player player;
  auto button = SceneObject::Create("Button")->Add<BlenderButton_FruitGame>();
  button->_renderer = button->object->Add<SpriteRenderer>();
  button->_blinkGradient = {Color::Black, Color::Red, Color::Black};
  button->_doBlink = true;
  button->StartBlinking();
  player.Wait(1.5f);
  EXPECT_GT(button->_renderer->color.r, 0.9f);
  EXPECT_EQ(button->_renderer->color.g, 0);
  button->StopBlink();
  player.Wait(0.3f);
  EXPECT_EQ(button->_renderer->color, Color::White);
}

}  // namespace lumo::Care
