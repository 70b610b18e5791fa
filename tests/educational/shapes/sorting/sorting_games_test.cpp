#include "educational/shapes/sorting/sorting_games.h"

#include <gmock/gmock.h>

#include "../../hosted.h"
#include "educational/shapes/sorting/card_games.h"

namespace lumo::Educational::Shapes::Sorting {

static bool LookAlike(const Ref<PreviewCard>& a, const Ref<PreviewCard>& b) {
  return a->_shapeImage->sprite == b->_shapeImage->sprite && a->_shapeImage->color == b->_shapeImage->color;
}

// `alike`: how many cards on the screen look like the answer, itself included.
static void PlayWithAMistakeInEachRound(const std::string& name, int alike) {
  lumo::Player child;
  auto game = Host(child, "Sorting", name);
  for (int round = 1; round <= 6; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    auto cards = FindAll<AnswerCard>();
    auto isWrong = [alike](auto& card) {
      return std::ranges::count_if(FindAll<PreviewCard>(),
                                   [&](auto& it) { return LookAlike(card->template Get<PreviewCard>(), it); }) != alike;
    };
    ASSERT_EQ(std::ranges::partition(cards, isWrong).size(), 1u);
    child.sounds.clear();
    child.Tap(cards.front());
    child.Wait(0.7f);
    EXPECT_EQ(child.Heard("fx_tx_try_again"), round % 2 == 0);
    EXPECT_FALSE(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive()) << "who has found one needs no hand";
    child.Tap(cards.back());
    child.Tap(cards.front());
    EXPECT_EQ(game->GetMistakeCount(), round) << "the round was over";
  }
}
TEST(SortingGames, TheOddCardWinsAndEverySecondMistakeGetsAKindWord) { PlayWithAMistakeInEachRound("OddOneOut", 1); }
TEST(SortingGames, TheTwinWinsAndEverySecondMistakeGetsAKindWord) { PlayWithAMistakeInEachRound("FindTheSame", 2); }

TEST(SortingGames, WhatWasTheOddOneIsHungUpWithThoseBefore) {
  lumo::Player child;
  auto game = Host(child, "Sorting", "OddOneOut");
  auto line = FindFirst<Keepsakes>()->transform->Find("Line/Clothes")->Children();
  std::vector<std::pair<Ref<Sprite>, Color>> won, hungUp;
  for (int round = 1; round <= 3; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    auto cards = FindAll<AnswerCard>();
    auto odd = std::ranges::find_if(cards, [](auto& card) { return card->IsCorrect; });
    Ref<SpriteRenderer> picture = (*odd)->Get<PreviewCard>()->_shapeImage;
    won.emplace_back(picture->sprite, picture->color);
    ASSERT_TRUE(FollowHint(child));
  }
  ASSERT_TRUE(WaitForRound(child));
  for (auto& piece : line)
    if (Ref<SpriteRenderer> picture = piece->Get<SpriteRenderer>(); piece->object->IsActive())
      hungUp.emplace_back(picture->sprite, picture->color);
  EXPECT_EQ(hungUp, won);
}

TEST(SortingGames, EveryRoundOfButtonsStartsOnTheTrayWithOneToThreeForEachBasket) {
  lumo::Player child;
  auto game = Host<Game_DragButtons>(child, "Sorting", "SortButtons");
  for (int round = 0; round < 3; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    std::map<std::string, int> kinds;
    for (auto& button : game->_draggableItemBasesList) {
      EXPECT_LT(button->Position().y, -4);
      ++kinds[button->ItemID];
    }
    for (auto& basket : game->_dragTargetItemsBasesList) EXPECT_THAT(kinds[basket->ItemID], testing::AnyOf(1, 2, 3));
    for (size_t i = 0; i < game->_draggableItemBasesList.size(); ++i) ASSERT_TRUE(FollowHint(child));
  }
}

TEST(SortingGames, APotTakesOnlyWhatHasTheColourOfItsPaint) {
  lumo::Player child;
  auto game = Host<Game_Colors>(child, "Sorting", "PaintPots");
  ASSERT_TRUE(WaitForRound(child));
  for (auto& piece : std::vector(game->_draggableItemBasesList)) {
    for (auto& pot : game->_dragTargetItemsBasesList) {
      if (piece->IsOnCorrectLocation) break;
      child.Drag(piece, pot);
      child.Wait(0.6f);
      EXPECT_EQ(piece->IsOnCorrectLocation,
                pot->GetInChildren<SpriteRenderer>()->color == piece->_mainSpriteImage->color);
    }
    EXPECT_TRUE(piece->IsOnCorrectLocation);
  }
}

}  // namespace lumo::Educational::Shapes::Sorting
