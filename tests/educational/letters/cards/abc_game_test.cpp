#include "educational/letters/cards/abc_game.h"

#include <gtest/gtest.h>

#include "framework/ui/audio/manager_sounds.h"
#include "play/child.h"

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

HOW_TO_PLAY(ABCGame, {.move = PlayTheCard, .isDone = ACardIsMarked})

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
      for (auto& picture : card.Pictures)
        EXPECT_TRUE(Assets::Find<Sprite>(picture.sprite) && Assets::Find<AudioClip>(picture.line));
    }
  }
  content->Init();
  EXPECT_TRUE(content->GetCategoryByType(CategoryType::WORDS).arrayCards.back().PuzzleCompleted());
}

static Ref<ABCGame> OpenLetterCards(lumo::Player& child) {
  SceneObject::Create("Sounds")->Add<ManagerSounds>();
  Scenes::Load("ABC_OLD");
  child.WaitUntil([] { return static_cast<bool>(FindFirst<ABCGame>()); });
  Ref<DataContent> content = Assets::Find<DataContent>("AlphabetCardsContent");
  content->Init();
  Ref<ABCGame> game = FindFirst<ABCGame>();
  game->StartGame(content->GetCategoryByType(CategoryType::LETTERS),
                  Copy(FindTemplate("ExitButton"))->Get<AbstractExitButton>());
  child.Wait(0.2f);
  return game;
}

TEST(AlphabetCards, TheRingTurnsByWholeStepsAndTheHandComesAgainAfterAMiss) {
  lumo::Player child;
  Ref<ABCGame> game = OpenLetterCards(child);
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
  EXPECT_FALSE(hand->IsActive());
  EXPECT_TRUE(child.WaitUntil([&] { return hand->IsActive(); }, 10));
  game->Trigger_ButtonCLick_ExitInner();
  EXPECT_EQ(settled(), "Yy");
  EXPECT_FALSE(CardInTheMiddle()->CheckMark->IsActive());
}

}  // namespace lumo::Educational::Letters
