#include <gmock/gmock.h>

#include "educational/letters/cards/improved_scroll.h"
#include "educational/letters/cards/scroll_list.h"
#include "engine/player/player.h"

namespace lumo::Educational::Letters {

class CardLists : public testing::Test {
 protected:
  void SetUp() override {
    Copy(FindTemplate("Sounds"));
    ASSERT_TRUE(child.LoadScene("CardListsShowcase"));
    child.Wait(1);
    list = FindFirst<ScrollList>();
  }
  void TearDown() override { EXPECT_THAT(child.errors, testing::IsEmpty()); }
  float SizeOf(int card) const { return list->_arrayCards.at(card)->transform->LocalScale().x; }

  lumo::Player child;
  Ref<ScrollList> list;
};

TEST_F(CardLists, CardsNearTheCursorGrowAndFarOnesAreHidden) {
  list->SetCursorPosition(1.25f);
  EXPECT_NEAR(SizeOf(1), 1 + 0.35f * 0.75f, 0.001f);
  EXPECT_NEAR(SizeOf(2), 1 + 0.35f * 0.25f, 0.001f);
  EXPECT_EQ(FindAll<ItemCard>().size(), 5u);
  for (auto [cursor, card] : {std::pair{2.5f, 2}, {3.5f, 4}}) {
    list->SetCursorPosition(cursor);
    EXPECT_EQ(list->SelectedIndex(), card);
  }
  list->MoveTo(99, 0);
  EXPECT_EQ(list->GetCurrentCard()->dataCard.Text, "Zz");
  list->ScrollToNext();
  child.Wait(0.5f);
  EXPECT_EQ(list->GetCurrentCard()->dataCard.Text, "Aa");
}

TEST_F(CardLists, ARingThatIsFilledAgainShowsNothingOfItsOldCards) {
  Ref<ImprovedScroll> ring = FindFirst<ImprovedScroll>();
  ring->CreateCardsList(
      Assets::Find<DataContent>("AlphabetCardsContent")->GetCategoryByType(CategoryType::NUMBERS).arrayCards);
  EXPECT_FALSE(ring->_arrayItemCards.empty());
  for (auto& card : ring->_arrayItemCards)
    for (auto& label : card->GetAllInChildren<Label>(true))
      EXPECT_THAT(label->text, testing::AnyOf("", card->dataCard.TextHtml));
}

TEST_F(CardLists, ASwipeSnapsToACardAndOnlyATapShowsItOnThePanel) {
  child.Drag(Vec2{0, 4}, Vec2{-7.5f, 4});
  child.Wait(0.5f);
  EXPECT_EQ(list->GetCurrentCard()->dataCard.Text, "Ee");
  EXPECT_NEAR(list->GetCurrentCard()->Position().x, 0, 0.01f);
  EXPECT_TRUE(child.Heard("fx_page17"));
  EXPECT_FALSE(FindFirst<ItemMainCard>());
  child.Tap(list->GetCurrentCard());
  child.Wait(0.5f);
  Ref<ItemMainCard> chosen = FindFirst<ItemMainCard>();
  ASSERT_TRUE(chosen);
  EXPECT_EQ(chosen->Icon->sprite, Assets::Find<Sprite>("egg"));
  child.Drag(Vec2(chosen->Position()), Vec2{0, 4});
  EXPECT_EQ(list->SelectedIndex(), 4) << "the panel covers the list";
  child.Tap(chosen);
  child.Wait(0.5f);
  EXPECT_FALSE(FindFirst<ItemMainCard>());
}

TEST_F(CardLists, TheListIsCollectedAndSpreadAgain) {
  std::string told;
  list->MoveTo(10, 0);
  list->Hide(true, {list.Get(), [&] { told += "hidden "; }}, 0.3f);
  child.Wait(0.5f);
  EXPECT_FALSE(FindFirst<ItemCard>());
  for (auto& card : list->_arrayCards) EXPECT_NEAR(card->Position().x, 0, 0.01f);
  list->Reveal({list.Get(), [&] { told += "revealed"; }});
  child.Wait(1);
  EXPECT_EQ(told, "hidden revealed");
  EXPECT_EQ(FindAll<ItemCard>().size(), 26u);
  EXPECT_NEAR(list->_arrayCards[0]->Position().x, 0, 0.01f);
  EXPECT_NEAR(list->_arrayCards[1]->Position().x, 4.3f, 0.01f);
}

TEST_F(CardLists, TheRingTurnsBothWaysCoastsAndRestsOnItsPlaces) {
  Ref<ImprovedScroll> ring = FindFirst<ImprovedScroll>();
  auto afterASwipe = [&](float by, float seconds) {
    child.Drag(Vec2{0, -3}, Vec2{by, -3}, seconds);
    child.Wait(3);
    EXPECT_NEAR(ring->_arrayItemCards[2]->Position().x, -3.1f, 0.001f);
    return ring->_arrayItemCards[0]->dataCard.Text;
  };
  EXPECT_EQ(afterASwipe(2, 2), "cat");
  EXPECT_EQ(afterASwipe(5, 3), "tent");
  EXPECT_EQ(afterASwipe(-5, 3), "cat");
  EXPECT_THAT(afterASwipe(-6, 0.15f), testing::AnyOf("sun", "bus", "pig", "hat"));
  EXPECT_EQ(list->SelectedIndex(), 2);
  child.Tap(ring->_arrayItemCards[2]);
  child.Wait(0.5f);
  ASSERT_TRUE(FindFirst<ItemMainCard>());
  EXPECT_EQ(FindFirst<ItemMainCard>()->Text->text, ring->_arrayItemCards[2]->dataCard.TextHtml);
}

}  // namespace lumo::Educational::Letters
