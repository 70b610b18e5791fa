#include <gmock/gmock.h>

#include "../engine/test_folder.h"
#include "account/gallery/gallery_files.h"
#include "account/gallery/gallery_popup.h"
#include "account/gallery/image_share_popup.h"
#include "bench/visit.h"
#include "engine/player/census.h"
#include "framework/reports.h"
#include "pets/developer/content_check.h"
#include "pets/photos/pet_photos.h"
#include "pets/train/train.h"
#include "pets/yard/clothes_manager.h"
#include "pets/yard/pets_controller.h"
#include "play/child.h"
#include "play/gate.h"
#include "play/heap.h"

namespace lumo::Pets {

static Ref<MiniGame_Pets_Yard> Yard() { return FindFirst<MiniGame_Pets_Yard>(); }
static Ref<PetFigure> Figure() { return Yard()->GetCurrentPet()->figure; }
static bool IsInYard() { return Yard() && !PetsSceneLoader::IsSwitching() && Yard()->IsFree(); }
static std::vector<std::string> Photos() { return Files::List(GalleryFiles::ImagePath()); }

static void Press(Child& child, const char* name) {
  child.Tap(FindObject(name));
  child.Idle(0.4f);
}

static void BackToYard(Child& child) {
  for (int tries = 0; tries < 30 && !child.IdleUntil(IsInYard, 1); ++tries)
    if (Ref<SceneObject> back = FindObject("Back")) child.Tap(back->GetInChildren<ButtonScale>());
}

static Ref<ScrollableItem> Fetch(Child& child, const std::string& id) {
  for (auto& tab : FindAll<ElementCategory>()) {
    for (Ref<ScrollableItemHolder> holder : tab->ScrollableItemHolderList) {  // a new wish turns the list
      if (holder->item->data.ItemDataID != id) continue;
      child.Tap(tab);
      child.Idle(0.4f);
      for (int i = 0; i < 20 && !holder->object->IsActive(); ++i) Press(child, "Up");
      child.IdleUntil([&] { return !Tween::IsTweening(holder->transform); });  // what still grows can't be picked up
      return holder->item;
    }
  }
  throw std::runtime_error("the board has no " + id);
}

static void Give(Child& child, std::string id, float showAfter = 0) {
  Ref<ScrollableItem> item = Fetch(child, id);
  child.Drag(item, Yard()->GetCurrentPet(), 0.1f);
  if (showAfter > 0) {
    child.Idle(showAfter);
    child.Show();
  }
  EXPECT_TRUE(child.IdleUntil(IsInYard)) << id;
}

static void FollowTheHand(Child& child, const std::set<int>& shownMoves, const std::function<bool()>& until) {
  child.Idle(1);
  for (int moves = 0; !child.IdleUntil(until, 0.2f);) {
    Ref<ChildHelper> hand = FindFirst<ChildHelper>();
    auto hint = hand && !Yard() ? hand->ShownHint() : std::nullopt;
    if (!hint) continue;
    bool isShown = shownMoves.contains(moves++), isBath = FindFirst<MiniGame_Pets_Tub>() != nullptr;
    if (isShown && !isBath) child.Show();
    hint->from == hint->to ? child.Tap(Vec2(hint->from)) : child.Drag(Vec2(hint->from), Vec2(hint->to), 0.1f);
    child.Idle(2);
    if (isShown && isBath) child.Show();
  }
}

static void FollowTheHandHome(Child& child, const std::set<int>& shownMoves) {
  FollowTheHand(child, shownMoves, IsInYard);
}

static void DoEverythingOnce(Child& child) {
  BackToYard(child);
  Give(child, "egg", 2.6f);
  Give(child, "hero");
  Give(child, "pets_hat_crown");
  Give(child, "pets_glasses_heart");
  Give(child, "bone", 2.2f);
  EXPECT_GT(Figure()->dirt->GetIndex(), 0);

  child.Idle(4);  // a photo of the wild child's may still be flying
  const std::vector<std::string> photos = Photos();
  Press(child, "TakePhoto");
  child.Idle(0.3f);
  child.Show();
  EXPECT_TRUE(child.IdleUntil([&] { return !std::ranges::includes(photos, Photos()); }));  // a worker writes it
  child.Idle(3);

  Press(child, "ToBath");
  FollowTheHandHome(child, {1, 3});
  for (const char* line : {"fx_tx_soap", "fx_tx_pets_thing_shower", "fx_tx_pets_thing_towel", "fx_tx_pets_so_clean"})
    EXPECT_TRUE(child.Heard(line)) << line;
  EXPECT_EQ(Figure()->dirt->GetIndex(), 0);

  Press(child, "ToTrain");
  FollowTheHandHome(child, {0, 6, 9, 13});
  EXPECT_TRUE(child.Heard("fx_children_cheer"));
  EXPECT_THAT(child.infos, testing::Contains(testing::HasSubstr("fx_tx_wow (praise) begins")));

  auto wishes = FindFirst<WishBubble>();
  wishes->Trigger_OnCLick();
  EXPECT_TRUE(child.IdleUntil([&] { return !wishes->ActiveBubbleID().empty(); }));
  Give(child, wishes->ActiveBubbleID());
  child.Idle(1);
}

HOW_TO_PLAY(PetsController, {.needsDrawing = true, .play = DoEverythingOnce, .waysOut = [] {
                               return std::vector{FindObject("ToGallery")};
                             }})

static void Visit(Child& child, const std::string& tile) {
  child.drawsEveryFrame = false;
  for (auto& game : GamesOfCatalogue()) {
    if (game.Name() != tile) continue;
    KeepOnlyModule(game.module);
    ASSERT_TRUE(IsInGridLobby() || OpenGridLobby(child));
    child.errors.clear();
    ASSERT_TRUE(OpenFromLobby(child, game));
  }
  child.Idle(1);
}

static void Leave(Child& child) {
  for (int tries = 0; tries < 20 && !child.IdleUntil(IsInGridLobby, 0.5f); ++tries) TakeWayOut(child);
  ASSERT_TRUE(IsInGridLobby());
  child.Idle(1);
}

class PetsYard : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Pets, PetsYard, testing::Values("PetCat", "PetDog"));

TEST_P(PetsYard, TakesEveryItemAndIsFreeAgain) {
  Child child;
  Visit(child, GetParam());
  std::set<std::string> clips;
  Figure()->puppet->onClip.Add([&](std::string clip) { clips.insert(clip); });
  for (auto& item : FindAll<ScrollableItem>(true)) {
    const std::string id = item->data.ItemDataID;
    child.sounds.clear();
    Give(child, id);
    child.Idle(0.3f);
    EXPECT_EQ(item->object->IsActive(), !item->IsWorn()) << id;
    if (!item->IsWorn()) {
      EXPECT_THAT(child.sounds, testing::Contains(testing::AnyOf("fx_tinyjump", "fx_page17", "fx_drink1"))) << id;
    }
    Ref<Puppet> puppet = Figure()->puppet;
    EXPECT_EQ(puppet->skin == id || puppet->Shown("Hats") == id || puppet->Shown("Glasses") == id, item->IsWorn())
        << id;
    EXPECT_EQ(puppet->Shown("ball"), "") << id;
  }
  EXPECT_THAT(clips, testing::IsSupersetOf({"toFood", "toWater", "bat", "chase", "catch", "fetch", "dance"}));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(Pets, WhatAnotherHandHoldsOverThePetGoesHomeOnTheWayToTheBath) {
  Child child;
  Visit(child, "PetCat");
  const std::vector<Ref<ScrollableItem>> foods = FindAll<ScrollableItem>();
  child.Press(Vec2(foods[0]->Position()), 1);
  child.MoveTo(Vec2(Yard()->GetCurrentPet()->Position()), 1);
  child.Drag(Vec2(foods[1]->Position()), {-7, -6});
  Press(child, "ToBath");
  child.Release(1);
  EXPECT_TRUE(child.IdleUntil([] { return FindFirst<MiniGame_Pets_Tub>() && !PetsSceneLoader::IsSwitching(); }));
  BackToYard(child);
  EXPECT_TRUE(IsInYard());
  Give(child, "egg");
}

// While the pet is busy nothing can be picked up; a finger that waits on a thing keeps no other from taking it later.
TEST(Pets, WhatAFingerHasWaitedOnAnotherMayTake) {
  Child child;
  Visit(child, "PetCat");
  const std::vector<Ref<ScrollableItem>> foods = FindAll<ScrollableItem>();
  const Vec2 pet = Yard()->GetCurrentPet()->Position();
  child.Drag(Vec2(foods[0]->Position()), pet);
  child.Press(Vec2(foods[1]->Position()) + Vec2{0.2f, 0.2f}, 1);
  EXPECT_FALSE(foods[1]->isInteracted);
  EXPECT_TRUE(child.IdleUntil(IsInYard));
  child.Idle(1);
  child.Press(Vec2(foods[1]->Position()) - Vec2{0.2f, 0.2f});
  child.MoveTo(pet);
  child.Step(3);
  EXPECT_TRUE(foods[1]->isInteracted);
  EXPECT_LT(Distance(foods[1]->Position(), pet), 1);
  child.Release(1);
  EXPECT_TRUE(foods[1]->isInteracted);
  child.Release();
  child.Idle(0.3f);
  EXPECT_FALSE(IsInYard()) << "it has what it was given";
  EXPECT_TRUE(child.IdleUntil(IsInYard));
}

TEST(Pets, WhatAThumbRestsOnAnotherFingerMayTake) {
  Child child;
  Visit(child, "PetCat");
  const Ref<ScrollableItem> food = FindAll<ScrollableItem>()[0];
  child.Press(Vec2(food->Position()), 5);
  child.Idle(3);
  child.Drag(food, Yard()->GetCurrentPet());
  child.Idle(0.3f);
  EXPECT_FALSE(IsInYard()) << "it has what it was given";
  child.Release(5);
  EXPECT_TRUE(child.IdleUntil(IsInYard));

  Press(child, "ToBath");
  ASSERT_TRUE(child.IdleUntil([] { return FindFirst<MiniGame_Pets_Tub>() && !PetsSceneLoader::IsSwitching(); }));
  child.Idle(1);
  const Ref<SceneObject> soap = FindObject("Soap");
  child.Press(Vec2(soap->transform->Position()), 5);
  child.Idle(3);
  child.Drag(soap, FindFirst<ItemPet_Tub>()->TR_SoapPos);
  EXPECT_TRUE(child.IdleUntil([&] { return child.Heard("fx_bubbling"); }, 2)) << "at the first try";
}

TEST(Pets, AnotherFingerThatOnlyTapsOnAHeldThingTakesItFromNobody) {
  Child child;
  Visit(child, "PetCat");
  const Ref<ScrollableItem> food = FindAll<ScrollableItem>()[0];
  child.Press(Vec2(food->Position()));
  child.Idle(3);
  child.Tap(food, 1);
  child.MoveTo(Vec2(Yard()->GetCurrentPet()->Position()));
  child.Release();
  child.Idle(0.3f);
  EXPECT_FALSE(IsInYard()) << "it has what it was given";
}

TEST(Pets, WhoChangesFingersKeepsWhatIsHeld) {
  Child child;
  Visit(child, "PetCat");
  const Ref<ScrollableItem> food = FindAll<ScrollableItem>()[0];
  child.Press(Vec2(food->Position()), 1);
  child.Idle(3);
  child.Press(Vec2(food->Position()));
  child.Release(1);
  child.MoveTo(Vec2(Yard()->GetCurrentPet()->Position()));
  child.Release();
  child.Idle(0.3f);
  EXPECT_FALSE(IsInYard()) << "it has what it was given";
}

TEST(Pets, WhoHasPulledInVainAtAHeldThingDoesNotMoveItFromAfar) {
  Child child;
  Visit(child, "PetCat");
  const Ref<ScrollableItem> food = FindAll<ScrollableItem>()[0];
  const Vec2 home = food->Position(), away{-7, -6};
  child.Press(home, 1);
  child.Idle(1);
  child.Press(home);
  child.MoveTo(away);
  child.Idle(2);
  child.MoveTo(away + Vec2{0, 1});
  EXPECT_TRUE(food->grip.IsBy(1));
  EXPECT_EQ(Vec2(food->Position()), home);
}

TEST(Pets, TwoHandsThatTapInTurnScrollTheBoardWithEachTap) {
  Child child;
  Visit(child, "PetCat");
  const Vec2 arrow = FindObject("Down")->transform->Position();
  child.Press(arrow);
  for (int finger : {1, 0, 1, 0}) {
    child.Wait(0.15f);
    child.Press(arrow, finger);
    child.Release(1 - finger);
  }
  EXPECT_EQ(std::ranges::count(child.sounds, "fx_page17"), 5);
}

TEST(Pets, AThumbThatRestsOnTheBoardKeepsNothingBusy) {
  constexpr int thumb = 5;
  Child child;
  Visit(child, "PetCat");
  const Ref<ScrollableItem> food = FindAll<ScrollableItem>()[0];
  child.Press(Vec2(food->Position()), thumb);
  child.Idle(3);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("fx_sparklesdrag"));
  EXPECT_TRUE(child.IdleUntil([] { return FindFirst<ChildHelper>()->ShownHint().has_value(); }, 15));
  child.Tap(FindAll<ElementCategory>().at(1));
  EXPECT_FALSE(food->object->IsActiveInHierarchy()) << "another tab is open";
  child.Release(thumb);

  child.sounds.clear();
  child.Press(Vec2(FindObject("Down")->transform->Position()), thumb);
  child.Idle(90);
  EXPECT_LE(std::ranges::count(child.sounds, "fx_page17"), FindFirst<ScrollableBase>()->Count());
  child.sounds.clear();
  child.Tap(FindObject("Down"));
  EXPECT_TRUE(child.Heard("fx_page17")) << "another finger scrolls on";
}

TEST(Pets, EachKindOfWishComesOnceAndEndsOnlyWithItsItem) {
  Child child;
  Visit(child, "PetCat");
  auto bubble = FindFirst<WishBubble>();
  std::set<std::string> kinds;
  for (int i = 0; i < 4; ++i) {
    bubble->Trigger_OnCLick();
    ASSERT_TRUE(child.IdleUntil([&] { return !bubble->ActiveBubbleID().empty(); }));
    std::string wish = bubble->ActiveBubbleID();
    Give(child, wish == "egg" ? "shrimp" : "egg");
    EXPECT_EQ(bubble->ActiveBubbleID(), wish);
    Give(child, wish);
    EXPECT_EQ(bubble->ActiveBubbleID(), "");
    Ref<ScrollableItem> item = Fetch(child, wish);
    bool isDrink = wish == "water" || wish == "milk";
    kinds.insert(item->IsWorn() ? "worn" : isDrink ? "drink" : std::string(EnumName(item->data.slotType)));
    child.Idle(1);
  }
  EXPECT_THAT(kinds, testing::SizeIs(4));
}

TEST(Pets, TheHandShowsTheTabsFirstAndThenHowThingsAreGiven) {
  Child child;
  Visit(child, "PetCat");
  auto hand = FindFirst<ChildHelper>();
  ASSERT_TRUE(child.IdleUntil([&] { return hand->ShownHint().has_value(); }, 10));
  EXPECT_LT(Distance(hand->ShownHint()->from, FindAll<ElementCategory>().at(1)->Position()), 1);
  ASSERT_TRUE(child.IdleUntil([&] { return !hand->ShownHint(); }, 10));
  ASSERT_TRUE(child.IdleUntil([&] { return hand->ShownHint().has_value(); }, 20));
  EXPECT_LT(Distance(hand->ShownHint()->to, Yard()->GetCurrentPet()->Position()), 1);
}

TEST(Pets, AWishThatComesWhileThingsAreBusyLiesOnTopAfterwardsAndIsNamedWhenGiven) {
  for (bool isHeld : {false, true}) {
    Child child;
    Visit(child, "PetCat");
    FindFirst<WishBubble>()->SetSceneChanged(true);  // no other wishes
    auto strip = FindFirst<ScrollableBase>();
    const Ref<ScrollableItem> food = strip->GetActiveContent()->item;
    isHeld ? child.Press(Vec2(food->Position())) : child.Drag(food, Yard()->GetCurrentPet(), 0.1f);
    const std::string wish = FindFirst<ElementCategory>()->ScrollableItemHolderList.back()->item->data.ItemDataID;
    FindFirst<ItemSideBoard>()->ShowWished(wish);
    child.Idle(isHeld ? 5 : 1);
    ASSERT_EQ(Yard()->IsFree(), isHeld);
    EXPECT_EQ(food->isInteracted, isHeld) << "it would vanish from the finger";
    child.Release();
    ASSERT_TRUE(child.IdleUntil(IsInYard));
    child.Idle(0.5f);
    const Ref<ScrollableItem> top = strip->GetActiveContent()->item;
    EXPECT_EQ(top->data.ItemDataID, wish) << "held: " << isHeld;
    child.Drag(top, Yard()->GetCurrentPet());
    EXPECT_TRUE(child.Heard(top->data.called));
  }
}

TEST(Pets, AClosedTabBeckonsAsLongAsItsThingIsWishedFor) {
  Child child;
  Visit(child, "PetCat");
  auto board = FindFirst<ItemSideBoard>();
  const Ref<ElementCategory> toys = board->EC_categories.at(1);
  auto isLarger = [&] { return toys->transform->LocalScale().x > 1.1f; };
  board->ShowWished(toys->ScrollableItemHolderList.back()->item->data.ItemDataID);
  child.Idle(15);
  EXPECT_TRUE(child.IdleUntil(isLarger, 1));
  child.Tap(toys);
  EXPECT_FALSE(child.IdleUntil(isLarger, 1)) << "it is open";
}

TEST(Pets, ADirtyPetWishesForTheBathWhichRefusesToolsOutOfTurn) {
  Child child;
  Visit(child, "PetDog");
  auto bubble = FindFirst<WishBubble>();
  bubble->SetSceneChanged(true);  // no other wishes
  for (const char* toy : {"ball", "bone", "tennis"}) Give(child, toy);
  EXPECT_EQ(bubble->ActiveBubbleID(), "bath");
  Press(child, "ToBath");
  child.Idle(1);
  child.Drag(FindObject("Towel"), FindObject("Chest"));
  EXPECT_TRUE(child.Heard("fx_wrong7"));
  BackToYard(child);
  EXPECT_EQ(Figure()->dirt->GetIndex(), 3);
  Press(child, "ToBath");
  FollowTheHandHome(child, {});
  EXPECT_EQ(bubble->ActiveBubbleID(), "");
  for (auto& mud : Figure()->dirt->ID_arrayDirt) EXPECT_EQ(mud->Alpha(), 0);
}

TEST(Pets, APetThatTheWishedToyHasMadeDirtySaysThatItWantsABath) {
  Child child;
  Visit(child, "PetDog");
  auto bubble = FindFirst<WishBubble>();
  bubble->Init({{"toys", {Fetch(child, "bone")->data}}});
  bubble->SetSceneChanged(true);  // no wish yet
  for (const char* toy : {"ball", "tennis"}) Give(child, toy);
  bubble->SetSceneChanged(false);
  bubble->Trigger_OnCLick();
  ASSERT_TRUE(child.IdleUntil([&] { return bubble->ActiveBubbleID() == "bone"; }));
  Give(child, "bone");
  EXPECT_TRUE(child.IdleUntil([&] { return child.Heard("fx_tx_pets_dirty"); }, 12));
}

TEST(Pets, AHatSpringsBackFromTheLawnAndComesOffByItsMark) {
  Child child;
  Visit(child, "PetCat");
  Ref<ScrollableItem> hat = Fetch(child, "pets_hat_party");
  Vec2 holder = hat->Position();
  int drags = 0, assigned = 0;
  hat->DraggingAction.Add([&] { ++drags; });
  Yard()->GetCurrentPet()->OnClothesAssigned.Add([&] { ++assigned; });
  child.Drag(holder, Vec2(-7, -6));
  EXPECT_EQ(Vec2(hat->Position()), holder);
  Give(child, "pets_hat_party");
  EXPECT_EQ(drags, 2);
  EXPECT_EQ(assigned, 1);
  EXPECT_EQ(Figure()->puppet->Shown("Hats"), "pets_hat_party");
  child.Tap(holder);
  EXPECT_EQ(Figure()->puppet->Shown("Hats"), "");
  EXPECT_TRUE(hat->object->IsActive());
  Press(child, "Down");
  EXPECT_EQ(FindFirst<ScrollableBase>()->GetActiveContent()->item->data.ItemDataID, "pets_hat_woolly");
}

TEST(Pets, UndoingTakesTheLastThingOffAndBringsBackWhatWasWornThere) {
  Child child;
  Visit(child, "PetCat");
  Ref<ItemPet> pet = Yard()->GetCurrentPet();
  auto list = pet->object->Add<ClothesManager>();
  list->OnRemoveClothes.Add(&*pet, &ItemPet::RemoveClothes);
  list->OnPreviousClothes.Add(&*pet, &ItemPet::PreviousClothesHelper);
  for (const char* id : {"pets_hat_party", "hero", "pets_hat_crown"}) {
    Give(child, id);
    list->ClothesAssigned(Fetch(child, id));
  }
  for (const char* worn : {"hero pets_hat_party", "clothes_0 pets_hat_party", "clothes_0 ", "clothes_0 "}) {
    list->Trigger_ButtonCLick_RemoveRecent();
    child.Idle(0.3f);
    EXPECT_EQ(Figure()->puppet->skin + " " + Figure()->puppet->Shown("Hats"), worn);
  }
  EXPECT_TRUE(Fetch(child, "pets_hat_party")->object->IsActive());
}

TEST(Pets, AllClothesFitAndTheCheckNamesOneThatDoesNot) {
  Child child;
  child.LoadScene("TryPetClothes");
  for (const char* button : {"Cat yard", "Cat train", "Dog yard", "Dog train"}) Press(child, button);
  for (const char* line : {"testing complete", "testing clothes complete", "testing accessories complete"})
    EXPECT_EQ(std::ranges::count(child.infos, line), 2) << line;
  EXPECT_THAT(child.errors, testing::IsEmpty());
  FindObject("Cats")->Get<PetsContentTest>()->_yardData->PetsYardDataList[3].PetsYardDataItemsList[1].ItemDataID =
      "fez";
  Press(child, "Cat yard");
  EXPECT_THAT(child.errors, testing::IsSupersetOf({"name: PetGinger", "slot: Hats", "id: fez"}));
  EXPECT_EQ(std::ranges::count(child.infos, "testing complete"), 2);
}

TEST(Pets, YardAndTrainCanBeTriedWithoutTheLobby) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("TryPets"));
  for (auto& [button, starts] : {std::pair("Cat yard", "Yard"), std::pair("Dog train", "Train")}) {
    Press(child, button);
    EXPECT_TRUE(child.IdleUntil([starts] { return FindObject(starts) && FindFirst<AbstractExitButton>(); }, 5));
    child.Idle(2);
    child.Tap(FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>());
    EXPECT_TRUE(child.IdleUntil([] { return static_cast<bool>(FindObject("Menu")); }, 5)) << button;
  }
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

static int64_t Reported(const std::string& name) {
  const GameParameterBuilder data = MiniGame_PetsAnalytics::GetAnalyticsData();
  for (auto& parameter : data.GetParameters())
    if (parameter->GetParameterName() == name) return static_cast<LongParameter&>(*parameter).Value;
  return -1;
}

TEST(Pets, BathAndTrainReportHowFarTheChildCame) {
  Child child;
  Visit(child, "PetDog");
  Give(child, "hero");
  Reports reports;
  Press(child, "ToBath");
  child.Idle(1);
  child.Drag(FindObject("Towel"), FindObject("Chest"));
  FollowTheHandHome(child, {});
  Press(child, "ToTrain");
  child.Idle(2);
  BackToYard(child);
  MiniGame_PetsAnalytics::LogExit("visit");
  using testing::MatchesRegex;
  EXPECT_THAT(
      reports.lines,
      testing::ElementsAre(MatchesRegex("pets_bath_start .*"), MatchesRegex("pets_bath_done .* mistakes=1 rounds=4"),
                           MatchesRegex("pets_train_start .*"), MatchesRegex("pets_train_exit .* mistakes=0 rounds=0"),
                           MatchesRegex("visit .* cloth_used=1 .*")));
  EXPECT_GT(Reported("sec_yard"), 0);
  MiniGame_PetsAnalytics::ResetYardTracking();
  MiniGame_PetsAnalytics::DeactivateTracking();
  child.Idle(3);
  EXPECT_EQ(Reported("sec_yard"), 0);
}

TEST(Pets, WhoHesitatesHearsAgainWhoGoesWhereAtTheStationButNotInTheYard) {
  Child child;
  Visit(child, "PetCat");
  Press(child, "ToTrain");
  const char* instruction = "fx_tx_pets_train_board";
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard(instruction); }, 30));
  ASSERT_TRUE(child.IdleUntil([&] { return !ManagerSounds::GetPlayingAudioSource(instruction); }, 10));
  EXPECT_TRUE(child.IdleUntil([&] { return ManagerSounds::GetPlayingAudioSource(instruction) != nullptr; }, 30));
  child.Idle(12);
  BackToYard(child);
  child.sounds.clear();
  child.Idle(8);
  EXPECT_FALSE(child.Heard(instruction));
}

TEST(Pets, WhatIsHeldOverAWagonLeavesTheWishInSightAndIsForWhoSitsInIt) {
  Child child;
  Visit(child, "PetDog");
  Press(child, "ToTrain");
  FollowTheHand(child, {}, [&] { return child.Heard("fx_tx_pets_train_dress"); });
  ASSERT_TRUE(child.IdleUntil([] { return FindFirst<ChildHelper>()->ShownHint().has_value(); }, 30));
  Vec2 gift(FindFirst<ChildHelper>()->ShownHint()->from), wagon(FindObject("Wagon 1")->transform->Position());
  child.Press(gift);
  child.MoveTo(wagon + Vec2(0, 1));
  child.Idle(0.5f);
  const Rect wish = FindFirst<WishBubble_Parallax>()->GetInChildren<Renderer>()->WorldBounds();
  EXPECT_LT(wish.Max().y, Camera::Main()->View().Max().y);
  child.Release();
  child.Idle(1);
  EXPECT_EQ(FindAll<Item_Parallax>().size(), 2u);
}

TEST(Pets, ThingsKeepTheirScenesPlaceAndSizeAndWhatItLeavesOutIsNotMissed) {
  TestFolder folder;
  folder.WriteChanged("pets/yard/scenes/Pets.json", {{R"("SR_FrontRenderer": "Dish",)", ""},
                                                     {R"("name": "ToBath",)", R"("name": "ToBath", "scale": 0.8,)"}});
  folder.WriteChanged("pets/bath/scenes/MiniGame_Pets_Tub.json",
                      {{R"("name": "Towel",)", R"("name": "Towel", "at": [0.5, 0.2], "scale": [-0.8, 0.8],)"},
                       {R"("at": [0, 5.9],)", R"("at": [0, 5.9], "scale": 0.9,)"}});
  folder.WriteChanged(
      "pets/train/scenes/MiniGame_Pets_Parallax.json",
      {{R"("SR_Glow": "Shine",)", ""},
       {R"("at": [0, -2.4],)", R"("at": [1, -2.4],)"},
       {R"("at": [2.4, 7.6],)", R"("at": [2.4, 7.6], "scale": 0.8,)"},
       {R"("name": "Wagon 1", "template": "Wagon",)", R"("name": "Wagon 1", "template": "Wagon", "scale": 0.9,)"}});
  Child child(folder.Quiet());
  Visit(child, "PetCat");
  auto look = [](const char* name) {
    const Transform& thing = *FindObject(name)->transform;
    return std::pair(thing.LocalPosition(), thing.LocalScale());
  };
  const auto button = look("ToBath");
  FindFirst<ItemButton>()->ScaleButton();
  child.Idle(0.3f);
  EXPECT_LT(look("ToBath").second.x, 0.9f);
  child.Idle(2);
  EXPECT_EQ(look("ToBath"), button);

  Press(child, "ToBath");
  child.Idle(1);
  const auto towel = look("Towel");
  child.Drag(FindObject("Towel"), FindObject("Chest"));
  child.Idle(1);
  EXPECT_EQ(look("Towel"), towel) << "refused";
  FollowTheHand(child, {}, [&] { return child.Heard("fx_tx_pets_so_clean"); });
  EXPECT_EQ(look("Towel"), towel) << "used";
  EXPECT_EQ(look("Shower").second.x, 0.9f);
  FollowTheHandHome(child, {});

  Press(child, "ToTrain");
  FollowTheHand(child, {}, [&] { return child.Heard("fx_tx_pets_train_board"); });
  EXPECT_EQ(look("Train").first.x, 1);
  const Ref<Item_Wagon> wagon = FindFirst<Item_Wagon>();
  const Ref<PetProfile> owner = wagon->owner;
  wagon->SetContent(Assets::Find<PetProfile>("PetBiscuit"));
  EXPECT_EQ(wagon->owner, owner);
  FollowTheHand(child, {}, [&] { return child.Heard("fx_tx_pets_train_wish"); });
  child.Idle(2);
  EXPECT_NEAR(FindFirst<WishBubble_Parallax>()->transform->LocalScale().x, 0.8f * 0.9f, 0.001f) << "its second wish";
  FollowTheHandHome(child, {});
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(Pets, APopUpForPetsGetsAsWideAsTheirPhotoNeeds) {
  TestFolder folder;
  folder.WriteChanged(
      "pets/yard/scenes/Pets.json",
      {{R"({ "template": "ImageSharePopup",)",
        R"({ "template": "ImageSharePopup", "ImageSharePopup": { "isPetsGame": true, "Image_Share_Pets": "Picture" },)"}});
  Child child(folder.Quiet());
  Visit(child, "PetDog");
  const Ref<Transform> popUp = FindFirst<ImageSharePopup>(true)->transform;
  auto size = [&](const char* part) { return RectOf(*popUp->Find(part))->Size(); };
  const Vec2 panel = size("Panel"), picture = size("Panel/Picture");
  for (int width : {20, 60}) {
    const float wide = static_cast<float>(width) / 20;
    Files::Write("photo.png",
                 Pixels::From(width, 20, std::vector<uint8_t>(static_cast<size_t>(width) * 80, 255)).ToPng());
    ImageSharePopup::Activate("photo.png", false);
    child.Idle(1);
    EXPECT_EQ(size("Panel"), Vec2(std::max(panel.x, panel.y * wide), panel.y));
    EXPECT_EQ(size("Panel/Picture"), Vec2(picture.y * wide, picture.y));
    FindFirst<ImageSharePopup>()->Hide(false);
  }
}

TEST(Pets, AYardWithoutExitButtonIsLeftForBathAndTrainAndFoundAgain) {
  Child child;
  ASSERT_TRUE(child.LoadScene("Stage") && child.LoadScene("Pets"));
  Yard()->StartGameWithPet(Assets::Find<Pets_Yard_Scriptable>("PetsCatYard"), nullptr);
  child.Idle(1);
  for (const char* way : {"ToBath", "ToTrain"}) {
    Press(child, way);
    child.Idle(1);
    child.sounds.clear();
    if (auto bath = FindFirst<MiniGame_Pets_Tub>()) bath->Trigger_OnClick_Unload(false);
    if (auto train = FindFirst<MiniGamePetsParallax>()) train->Trigger_ButtonClick_Unload(false);
    EXPECT_TRUE(child.IdleUntil(IsInYard)) << way;
    EXPECT_FALSE(child.Heard("fx_page11"));
    child.Idle(2);
  }
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(Pets, TheBoardCanBeClosedAndTakesAnotherPetsThings) {
  Child child;
  Visit(child, "PetCat");
  auto board = FindFirst<ItemSideBoard>();
  board->ResetBoard();
  EXPECT_FALSE(FindFirst<ScrollableItem>());
  child.Tap(board->EC_categories[0]);
  child.Idle(1);
  board->SB_scrollableBase->Scroll(0);
  child.Idle(1);
  EXPECT_EQ(FindAll<ScrollableItem>().size(), 3u);

  const auto dog = Assets::Find<Pets_Yard_Scriptable>("PetsDogYard");
  board->Init(*dog);
  child.Idle(1);
  for (size_t i = 0; i < board->EC_categories.size(); ++i) {
    std::vector<std::string> shown, wanted;
    for (auto& holder : board->EC_categories[i]->ScrollableItemHolderList)
      shown.push_back(holder->item->data.ItemDataID);
    for (auto& item : dog->PetsYardDataList[i].PetsYardDataItemsList) wanted.push_back(item.ItemDataID);
    EXPECT_EQ(shown, wanted);
  }
  Give(child, "bone");
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(Pets, APetAskedForATrickDoesItOnceAndTakesNothingMeanwhile) {
  Child child;
  Visit(child, "PetDog");
  child.Idle(5);  // it has said hello
  int tricks = 0;
  Figure()->puppet->onClip.Add([&](std::string clip) { tricks += clip == "dance"; });
  for (int i = 0; i < 2; ++i) {
    Yard()->GetCurrentPet()->OnPlayAnimation("Happy", 1);
    child.Idle(0.5f);
    EXPECT_FALSE(Yard()->IsFree());
  }
  EXPECT_TRUE(child.IdleUntil(IsInYard));
  child.Idle(3);
  EXPECT_EQ(tricks, 1);
}

TEST(Pets, ALonelyPetSleepsUntilItIsTapped) {
  Child child;
  Visit(child, "PetCat");
  FindFirst<WishBubble>()->SetSceneChanged(true);
  child.Idle(20);
  EXPECT_EQ(Figure()->puppet->ClipName(), "sleep");
  child.Tap(Yard()->GetCurrentPet());
  EXPECT_EQ(Figure()->puppet->ClipName(), "wake");
}

TEST(Pets, ManyTripsLeaveNothingBehind) {
  Child child;
  Visit(child, "PetCat");
  std::vector<std::pair<size_t, size_t>> counts;
  std::vector<size_t> bytes;
  for (int trip = 0; trip < 6; ++trip) {
    for (const char* way : {"ToBath", "ToTrain"}) {
      Press(child, way);
      child.Idle(3);
      ASSERT_FALSE(Yard());
      BackToYard(child);
    }
    counts.emplace_back(FindAll<Transform>(true).size(), LoadedAssets().size());
    bytes.push_back(HeapBytes());
  }
  EXPECT_EQ(counts.back().first, counts[1].first);
  EXPECT_LE(counts.back().second, counts[1].second + 4);  // sounds that came by chance
  EXPECT_LT(bytes.back(), bytes[2] + 200'000);
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(Pets, AWayThatCannotBeOpenedLeadsBackToTheYard) {
  TestFolder folder;
  folder.Write("content/pets/bath/scenes/MiniGame_Pets_Tub.json", "{");
  folder.Write("content/pets/train/scenes/MiniGame_Pets_Parallax.json", "{");
  Child child(folder.Quiet());
  Visit(child, "PetCat");
  for (const char* way : {"ToBath", "ToTrain"}) {
    Press(child, way);
    EXPECT_TRUE(child.IdleUntil(IsInYard, 3)) << way;
  }
  Leave(child);
}

TEST(Pets, IsLeftInAReactionAndInAFade) {
  Child child;
  Visit(child, "PetDog");
  child.Drag(Fetch(child, "water"), Yard()->GetCurrentPet());
  child.Idle(1.5f);
  ASSERT_FALSE(Yard()->IsFree());
  Leave(child);
  Visit(child, "PetDog");
  child.Tap(FindObject("ToTrain"));
  ASSERT_TRUE(PetsSceneLoader::IsSwitching());
  FindFirst<AbstractExitButton>()->GetInChildren<ButtonScale>()->onClick.Raise();  // no finger gets past the cover
  Leave(child);
  EXPECT_FALSE(FindFirst<PetFigure>(true));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

class PetsStoredMarks : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Pets, PetsStoredMarks, testing::Values("", "[{\"ElementCat", "{\"a\": 1}", "[7, null]"));

TEST_P(PetsStoredMarks, AUsedItemIsNoLongerNewAtTheNextVisit) {
  Child child;
  Preferences::SetString("PetsNewContentGinger", GetParam());
  auto isNew = [&](const char* id) { return Fetch(child, id)->GetInParents<ScrollableItemHolder>()->HasNewItem(); };
  Visit(child, "PetCat");
  EXPECT_TRUE(isNew("hero"));
  Give(child, "hero");
  Leave(child);
  EXPECT_THAT(Preferences::GetString("PetsNewContentGinger"),
              testing::HasSubstr(R"({"ElementCategoryID":"hero","HasNewItem":true,"IsUsedItem":true})"));
  Visit(child, "PetCat");
  EXPECT_FALSE(isNew("hero"));
  EXPECT_TRUE(isNew("pets_hat_crown"));
}

TEST(Pets, APhotoThatCannotBeWrittenDoesNotFlyAndIsNotCounted) {
  AppOptions options = Player::Quiet();
  options.draws = true;
  Child child(options);
  Visit(child, "PetDog");
  Files::Write("artboard_gallery", "a file in the folder's place");
  Press(child, "TakePhoto");
  EXPECT_FALSE(FindObject("Print"));
  EXPECT_EQ(Reported("photos_taken"), 0);
  Files::Delete("artboard_gallery");
  child.Idle(1);
  Press(child, "TakePhoto");
  child.Idle(0.3f);
  EXPECT_TRUE(FindObject("Print"));
  EXPECT_EQ(Reported("photos_taken"), 1);
  EXPECT_THAT(Files::List(GalleryFiles::ImagePath()), testing::ElementsAre(testing::StartsWith("Dog_")));
  child.Idle(4);
  for (int i = 0; i < 2; ++i) {
    FindFirst<GalleryRendererPets>()->RenderToGallery({-4, -3, 8, 6}, {80, 60}, "Portrait", {}, false);
    child.Idle(0.5f);
  }
  EXPECT_EQ(Files::List(GalleryFiles::ImagePath()).size(), 2u) << "the second one took the first one's place";
  std::string portrait;
  Files::Read(GalleryFiles::ImagePath("Portrait.png"), portrait);
  EXPECT_EQ(Pixels::Decode(portrait).width, 80);
  Files::Delete(GalleryFiles::ThumbnailPath("Portrait.png"));
  Press(child, "ToGallery");
  EXPECT_FALSE(FindFirst<GalleryElement>()) << "a child alone does not get there";
  PassTheGate(child);
  child.Tap(FindFirst<GalleryElement>());
  child.Idle(1);
  EXPECT_EQ(FindObject("Placeholder")->Get<Label>()->text, "Name of the dog");
  ImageSharePopup::CallBack_OnShareOpen.Raise("artboard_gallery/Image/colouring_train_1.png");
  EXPECT_EQ(FindObject("Placeholder")->Get<Label>()->text, "Your name") << "a painted train is no pet";
}

TEST(Pets, APhotoCostsTheChildNoPainting) {
  AppOptions options = Player::Quiet();
  options.draws = true;
  Child child(options);
  std::vector<std::string> paintings;
  for (int i = 0; i < 40; ++i) paintings.push_back(GalleryFiles::NewFileName("colouring_page_" + std::to_string(i)));
  std::ranges::sort(paintings);
  for (auto& file : paintings)
    for (auto& path : {GalleryFiles::ImagePath(file), GalleryFiles::ThumbnailPath(file)}) Files::Write(path, "painted");
  Visit(child, "PetDog");
  Press(child, "TakePhoto");
  child.Idle(4);
  EXPECT_THAT(Photos(), testing::IsSupersetOf(paintings));
  EXPECT_EQ(Photos().size(), 41u);
}

}  // namespace lumo::Pets
