#include "minigames/dragplace/box_colors_editions.h"

#include <set>

#include "minigames/round_game_test.h"
#include "toolkit/scenery/reunion.h"

namespace lumo::DragPlace {

using ToyChests = RoundGameTest;

TEST_F(ToyChests, EveryRoundHasThreeColoursOnThreeSpots) {
  Open<MiniGame_BoxColors1>("ToyChests");
  int64_t instructions = 0;
  for (int round = 0; round < 5; ++round) {
    auto toys = Ready(3);
    if (round == 0) child.Wait(1.5f);  // a quick child needs no instruction
    std::set<std::string> toyColours, boxColours;
    std::set<float> spots;
    for (auto& toy : toys) toyColours.insert(toy->objectID);
    for (auto& box : FindAll<ItemBox_BoxColors>()) {
      boxColours.insert(box->placeID);
      spots.insert(box->Position().x);
    }
    EXPECT_EQ(toyColours.size(), 3u);
    EXPECT_EQ(boxColours, toyColours);
    EXPECT_EQ(spots.size(), 3u);
    instructions += std::ranges::count(child.sounds, "fx_tx_sort_by_colors");
    for (auto& toy : toys) {
      child.sounds.clear();
      Place(toy);
      EXPECT_TRUE(child.Heard("fx_tx_color_" + toy->objectID));
    }
  }
  child.Idle(2);
  EXPECT_EQ(wins, 1);
  EXPECT_EQ(instructions, 1);
}

TEST_F(ToyChests, WhatWasPutAwayInEarlierRoundsIsOutAgainForTheParty) {
  Open<MiniGame_BoxColors1>("ToyChests");
  constexpr int rounds = 5;
  std::multiset<std::string> putAway, shown;
  for (int round = 1; round <= rounds; ++round) {
    for (auto& toy : Ready(3)) {
      if (round < rounds) putAway.insert(toy->SR_Body->sprite->name);
      Place(toy);
    }
  }
  child.Idle(6);
  for (auto& picture : FindFirst<Reunion>()->GetAllInChildren<SpriteRenderer>()) shown.insert(picture->sprite->name);
  EXPECT_EQ(shown, putAway);
}

TEST_F(ToyChests, APartyMayBeginWhileTheLastFlowersComeUpInTheirBed) {
  Open<MiniGame_BoxColors_KW1>("FlowerPots");
  Ref<Reunion> bed = FindFirst<Reunion>();
  for (int more : {0, 1}) bed->places.push_back(Copy(bed->places[static_cast<size_t>(more)], bed->transform));
  for (int round = 0; round < 5; ++round)
    for (auto& flower : Ready(3)) Place(flower);
  child.Idle(3);
  EXPECT_TRUE(std::ranges::all_of(bed->places, [](auto& place) { return Tween::IsTweening(place); })) << "all hop";
}

TEST_F(ToyChests, ATapIsATapWhateverTheOtherHandHolds) {
  Open<MiniGame_BoxColors_KW1>("FlowerPots");
  auto flowers = Ready(3);
  child.Press(flowers[0]->Position());
  child.Press(flowers[1]->Position(), 1);
  child.Release();
  EXPECT_TRUE(IsHintShown());
}

TEST_F(ToyChests, TheInstructionEndsAsTheChildBegins) {
  Open<MiniGame_BoxColors1>("ToyChests");
  auto isSaid = [] { return static_cast<bool>(ManagerSounds::GetPlayingAudioSource("fx_tx_sort_by_colors")); };
  ASSERT_TRUE(child.WaitUntil(isSaid, 20));
  child.Press(Ready(3)[0]->Position());
  child.Step(2);
  EXPECT_FALSE(isSaid());
}

TEST_F(ToyChests, AtNightAToySaysItsNameAndItsBoxItsColour) {
  Open<MiniGame_BoxColors_KW2>("NightToys");
  auto toy = Ready(1).front();
  EXPECT_TRUE(child.Heard(toy->Get<ItemProduct_BoxColors_KW2>()->soundName));
  Place(toy);
  EXPECT_TRUE(child.Heard("fx_tx_color_" + toy->objectID));
}

}  // namespace lumo::DragPlace
