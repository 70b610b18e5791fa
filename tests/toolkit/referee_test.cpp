/*
 * Drives the drag-and-drop mini game in the scene "Referee" through a simulated player: fingers
 * are pressed and moved, time is stepped on, and then item states, positions, scales and played
 * sounds are compared. Some tests go through real touches, others set a position or state and call
 * the static touch methods of MiniGameBase directly. Effects such as lighting up, flying home or
 * speaking take time, so a wait stands between the act and its check. Sounds gather in
 * player.sounds, which tests clear before the part they want to hear.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/audio/manager_sounds.h"
#include "toolkit/minigame/mini_game_base.h"
#include "toolkit/scenery/party_guests.h"
#include "toolkit/story/story_game.h"

namespace lumo {

class RefereeTest : public testing::Test {
 protected:
  // The order counts: the scene has to run for two frames before the game is looked up and
  // initialised. EXPECT_TRUE doesn't stop a failed load, so the lines after it run all the same.
  RefereeTest() {
    EXPECT_TRUE(player.LoadScene("Referee"));
    player.Step(2);
    game = FindFirst<MiniGameBase>();
    game->Init();
    item = FindFirst<ItemDrag>();
  }
  // Each test here also demands that nothing was logged as an error, so a test that provokes
  // errors on purpose can't use this fixture.
  ~RefereeTest() override { EXPECT_THAT(player.errors, testing::IsEmpty()); }

  // Declared first and therefore destroyed last, after the references below have let go.
  Player player;
  Ref<MiniGameBase> game;
  Ref<ItemDrag> item;
};

TEST_F(RefereeTest, OnePlaceLightsUpAndKeepsItsLight) {
  struct Move {
    float x;
    std::string lit;
  };
  struct Case {
    const char* name;
    bool nearestCounts;
    std::vector<Move> moves;
  } cases[] = {
      {"left to right", false, {{-4, ""}, {-1, "Left"}, {0.5f, "Left"}, {1.3f, ""}, {1.3f, "Right"}, {4, ""}}},
      {"right to left", false, {{1, "Right"}, {-0.1f, "Right"}, {-1.3f, ""}, {-1.3f, "Left"}}},
      {"the nearest, right to left", true, {{1, "Right"}, {-0.1f, ""}, {-0.1f, "Left"}}},
  };
  for (auto& each : cases) {
    game->isDistanceBasedTouch = each.nearestCounts;
    for (auto& [x, expected] : each.moves) {
      item->SetPosition(Vec3{x, 0});
      MiniGameBase::TouchMoveProduct(item->Position(), item);
      // Gives the scale time to change, as a place counts as lit only above 1.1.
      player.Wait(0.2f);
      std::string lit;
      // The names are strung together, so two places lit at once give a text that matches no
      // expected value.
      for (auto& place : FindAll<ItemPlaceBase>())
        if (place->transform->LocalScale().x > 1.1f) lit += place->Name();
      EXPECT_EQ(lit, expected) << each.name << " at " << x;
    }
    // The second case ends with "Left" alight while the third expects "Right" after a single move,
    // so the touch has to be ended in between.
    MiniGameBase::TouchUpSimpleProduct();
    player.Wait(0.2f);
  }
}

TEST_F(RefereeTest, AnItemBelongsToTheFingerThatTookIt) {
  Vec2 on = item->Position(), away{-4, 5};
  // The rows are one story and can't be reordered: each begins with the fingers, state and
  // position that the row before left behind.
  struct Case {
    const char* name;
    std::function<void()> act;
    int state;
    // The item keeps its distance to the finger: gripped 0.4 right of its middle and led to 2.4,
    // it stands at 2.
    float x;
  } cases[] = {
      {"slid onto it", [&] { player.Press(away), player.MoveTo(on), player.Release(); }, ItemDrag::kReady, 0},
      {"taken at its edge", [&] { player.Press(on + Vec2{0.4f, 0}), player.MoveTo({2.4f, 5}); }, ItemDrag::kDragged, 2},
      {"a second finger comes and goes", [&] { player.Press({2, 5}, 1), player.MoveTo(away, 1), player.Release(1); },
       ItemDrag::kDragged, 2},
      {"a call comes in", [&] { Input::Cancel(0), player.Step(2); }, ItemDrag::kReleased, 2},
      {"out of reach", [&] { player.Drag({2, 5}, away); }, ItemDrag::kReleased, 2},
  };
  for (auto& each : cases) {
    each.act();
    EXPECT_EQ(item->state, each.state) << each.name;
    EXPECT_NEAR(item->Position().x, each.x, 0.01f) << each.name;
  }
}

TEST_F(RefereeTest, OfTwoItemsThatLieOverEachOtherAFingerTakesTheFrontOne) {
  const Ref<ItemDrag> other = Copy(item, item->transform->Parent());
  // Both orders are tried, so neither age nor place in the hierarchy can decide, only depth.
  for (auto& [front, behind] : {std::pair{item, other}, {other, item}}) {
    // The smaller z is in front. Both share x and y, so the finger hits the two of them.
    front->transform->SetPosition({front->Position().x, front->Position().y, -1});
    behind->transform->SetPosition({front->Position().x, front->Position().y, 0});
    player.Press(Vec2(front->Position()));
    player.Step();
    EXPECT_EQ(front->state, ItemDrag::kDragged);
    EXPECT_EQ(behind->state, ItemDrag::kReady);
    player.Release();
    player.Step();
    // In the second round this item lies behind and is expected to be kReady still.
    front->SetState(ItemDrag::kReady);
  }
}

// Rounds 0 and 2 shake the item and say "try again"; round 1 sends it back with ToBack, which says
// nothing.
TEST_F(RefereeTest, AWrongDropGoesHomeAsItWas) {
  // Stores the home while the item still stands there; the loop then moves it away to x 3.
  item->SetDefaultPoint();
  std::vector<bool> heard;
  for (int i = 0; i < 3; ++i) {
    player.Wait(2);  // what is being said isn't said again
    player.sounds.clear();
    item->SetPosition(Vec3{3, 0});
    item->SetState(ItemDrag::kReleased);
    if (i == 1) {
      item->ToBack(true);
    } else {
      item->ShakeAndBack();
    }
    // The way home takes between 0.4 and 0.6 seconds: after the first wait the item is still
    // kReleased, after the second it is kReady.
    player.Wait(0.4f);
    EXPECT_EQ(item->state, ItemDrag::kReleased) << "nobody takes it in flight";
    player.Wait(0.2f);
    EXPECT_EQ(item->state, ItemDrag::kReady);
    EXPECT_EQ(item->Position(), Vec3(0, 5));
    EXPECT_NEAR(item->transform->LocalAngles().z, 20, 0.01f);
    EXPECT_EQ(item->SR_Body->color, Color::White);
    heard.push_back(player.Heard("fx_tx_try_again"));
  }
  EXPECT_THAT(heard, testing::ElementsAre(true, false, true));
}

TEST_F(RefereeTest, AStorysItemThatIsSentBackWithoutAJumpStaysWhereItIsOutOfReach) {
  // The story item sits on the same object and borrows picture and collider from the plain one,
  // which is hidden so that the two don't compete for the finger.
  const Ref<StoryDragItem> toy = item->object->Add<StoryDragItem>();
  toy->SR_Body = item->SR_Body;
  toy->colliderProduct = item->colliderProduct;
  item->SetState(ItemDrag::kHidden);
  toy->SetDefaultPoint();
  // Sent back once with the finger still down and once after it was lifted.
  for (const bool isReleased : {false, true}) {
    toy->SetState(ItemDrag::kReady);
    const Vec2 from = toy->Position(), to = from - Vec2{3, 1};
    player.Press(from);
    player.MoveTo(to);
    if (isReleased) player.Release();
    player.Step(2);
    toy->ToBack(false);
    const Vec3 there = toy->Position();
    // Home is at least 3.16 away from this point, the length of (3, 1), so a toy that had gone
    // back would fail here.
    EXPECT_LT(Distance(Vec2(there), to), 2);
    EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource(StoryDragItem::kDragSfx));
    player.Release();
    player.Drag(there, {4, -3});
    // Leaves time for a late movement to show before the position is compared.
    player.Wait(1);
    EXPECT_EQ(toy->Position(), there);
    EXPECT_TRUE(toy->object->IsActiveInHierarchy());
    EXPECT_EQ(toy->SR_Body->order, 5);
  }
}

// The second line waits for the first: two seconds on, the name is over and "try again" is
// sounding.
TEST_F(RefereeTest, AQuickChildHearsTryAgainAfterTheNameOfTheThing) {
  ManagerSounds::PlayEffect("fx_tx_watermelon");
  item->PlayTryAgainItem();
  player.Wait(2);
  EXPECT_FALSE(ManagerSounds::GetPlayingAudioSource("fx_tx_watermelon"));
  EXPECT_TRUE(ManagerSounds::GetPlayingAudioSource("fx_tx_try_again"));
}

TEST_F(RefereeTest, PraiseTakesTurns) {
  // Plays six praises, two seconds apart, and returns a copy of what was heard, so the next call
  // may clear the list.
  auto praise = [&] {
    player.sounds.clear();
    for (int i = 0; i < 6; ++i) {
      MiniGameBase::PlayGoodJob();
      player.Wait(2);
    }
    return player.sounds;
  };
  std::vector<std::string> firstRound = praise();
  EXPECT_THAT(firstRound, testing::ElementsAre("fx_tx_good_job", "fx_tx_great", "fx_tx_nice", "fx_tx_smart",
                                               "fx_tx_well_done", "fx_tx_wow"));
  // A line asked for by name uses up no turn: the six praises after it are again all different,
  // though their order is free.
  MiniGameBase::PlayGoodJob("fx_tx_bye_bye");
  EXPECT_THAT(praise(), testing::UnorderedElementsAreArray(firstRound));
}

TEST_F(RefereeTest, TheQuestionIsSaidAgainWhereTheHandShowsItselfInSilence) {
  const std::string question = "fx_tx_sort_by_color", other = "fx_tx_match_colors";
  // Returns only what the hand itself sets off, since the list is cleared after the silence. The
  // calls follow each other on one clock: once the question starts, the hand comes after 1, 7.3
  // and 11.6 seconds, and only the last one repeats it.
  auto heardAfter = [&](float silence) {
    player.Wait(silence);
    player.sounds.clear();
    MiniGameBase::childHelper->Activate(Vec3());
    player.Wait(0.3f);
    return player.sounds;
  };
  EXPECT_THAT(heardAfter(5), testing::IsEmpty()) << "nothing was asked yet";
  ManagerSounds::PlayEffect(question);
  EXPECT_THAT(heardAfter(1), testing::IsEmpty()) << "it is being said";
  EXPECT_THAT(heardAfter(6), testing::IsEmpty()) << "it was heard just before";
  EXPECT_THAT(heardAfter(4), testing::ElementsAre(question));
  // A question set here goes before the one that was last heard.
  MiniGameBase::childHelper->question = other;
  player.Tap(Vec2{-4, -5});  // who plays isn't left alone with it
  EXPECT_THAT(heardAfter(6), testing::ElementsAre(other));
}

TEST_F(RefereeTest, WhatIsPickedUpInSilenceIsNamed) {
  struct Case {
    const char *id, *heard;
  };
  // The sound needn't be spelled like the id: "christmas_tree" is called "tree" and "red" is a
  // colour. An id without a name stays silent, and by the fixture's check logs no error either.
  for (auto& [id, heard] : {Case{"christmas_tree", "fx_tx_tree"}, Case{"heart_red", "fx_tx_heart"},
                            Case{"red", "fx_tx_color_red"}, Case{"7", ""}, Case{"who_knows", ""}}) {
    // Without a picture, the name can only come from objectID.
    item->SR_Body = nullptr;
    item->objectID = id;
    player.Wait(2);
    player.sounds.clear();
    MiniGameBase::TouchDownProduct({}, item);
    player.Step(2);
    // An empty text stands for no sound at all, not for a sound with an empty name.
    EXPECT_EQ(player.sounds, *heard ? std::vector<std::string>{heard} : std::vector<std::string>()) << id;
  }
}

TEST_F(RefereeTest, WhoLeftInAnEarlierRoundComesBackForThePartyAndWhoIsStillThereStays) {
  Ref<Transform> gone = FindObject("Left")->transform, there = FindObject("Right")->transform;
  auto party = game->object->Add<PartyGuests>();
  party->guests = {gone, there};
  party->seats = {SceneObject::Create("Seat")->transform};
  party->seats[0]->SetPosition(Vec3{3, 3});
  // As a child of the absent guest the item vanishes and returns together with it.
  item->transform->SetParent(gone);
  const Vec3 place = there->Position();
  // The party has to run while both guests are present; only then does one leave.
  player.Wait(0.3f);
  gone->SetActive(false);
  // The end of the game starts the party. There is one seat for two guests, and the one who was
  // gone gets it.
  game->CallBack_OnGameEnd.Raise("Win");
  player.Wait(1);
  EXPECT_TRUE(gone->object->IsActiveInHierarchy());
  EXPECT_EQ(gone->Position(), Vec3(3, 3));
  EXPECT_EQ(there->Position(), place);
  const Vec3 seat = item->Position();
  player.Drag(Vec2(seat), {0, -5});
  EXPECT_NEAR(item->Position().x, seat.x, 0.01f) << "it only looks on";
}

}  // namespace lumo
