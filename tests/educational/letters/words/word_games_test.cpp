#include <gtest/gtest.h>

#include "educational/hosted.h"
#include "educational/letters/words/sounding_games.h"
#include "educational/letters/words/spelling_games.h"

namespace lumo::Educational::Letters::Blending {

TEST(WordGames, TheSoundsThatAreHeardSpellTheRightCardAlone) {
  lumo::Player child;
  auto game = Host<SoundingGame>(child, "Words", "WordPictureCards");
  ASSERT_TRUE(WaitForRound(child));
  child.sounds.clear();
  child.Wait(7.5f);
  std::string heard;
  for (auto& sound : child.sounds)
    for (auto& letter : Alphabet::All())
      if (sound == letter.SoundLine()) heard += letter.lower;
  EXPECT_EQ(heard.size(), 3u);
  for (auto& card : game->_tapItemsList) EXPECT_EQ(card->IsCorrect, card->_mainText->text == heard);
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }, 10));
}

TEST(WordGames, ACardGoesHomeFromAnotherLettersSlotAndStaysOnItsOwn) {
  lumo::Player child;
  auto game = Host<SpellingGame>(child, "Words", "DragAndFillWords");
  ASSERT_TRUE(WaitForRound(child));
  Ref<DraggableItemBase> a = game->_draggableItemBasesList.at(0);
  child.Drag(a, game->_dragTargetItemsBasesList.at(1));
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_LT(Distance(a->Position(), a->InitialPosition), 0.01f);
  child.Drag(a, game->_dragTargetItemsBasesList.at(0));
  EXPECT_TRUE(a->IsOnCorrectLocation);
  EXPECT_TRUE(child.Heard("fx_tx_tessa_a"));
  child.Wait(0.2f);
  EXPECT_TRUE(child.Heard("fx_sparklesdrag"));
  EXPECT_FALSE(Sounds::IsPlaying("fx_sparklesdrag"));
}

}  // namespace lumo::Educational::Letters::Blending
