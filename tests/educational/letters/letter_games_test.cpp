#include <gmock/gmock.h>

#include "../hosted.h"
#include "educational/letters/abc/candies_in_jars.h"
#include "educational/letters/phonics/tap_games.h"

namespace lumo::Educational::Letters {

TEST(Alphabet, EveryWordFitsItsLetterAndCanBeSeenAndHeard) {
  lumo::Player child;
  OpenLobby(child, "Letters");
  std::vector<Word> words = Utils::GetMergedArray(Alphabet::ThreeLetterWords(), Alphabet::FourLetterWords());
  for (char letter = 'a'; letter <= 'z'; ++letter) {
    for (auto& word : Alphabet::Of(std::string(1, letter)).words) {
      EXPECT_EQ(letter == 'x' ? word.text.back() : word.text.front(), letter);
      words.push_back(word);
    }
  }
  for (auto& word : words) {
    EXPECT_TRUE(word.Picture()) << word.text;
    EXPECT_GT(Sounds::Play(word.Line()), 0) << word.text;
    child.Wait(0.5f);
  }
}

TEST(Alphabet, NoWrongAnswerSoundsLikeTheRightOne) {
  lumo::Player child;
  for (int deal = 0; deal < 50; ++deal)
    EXPECT_THAT(DealLetters("c", {"c", "k", "q", "a", "a", "m"}, 3), testing::UnorderedElementsAre("c", "a", "m"));
  EXPECT_THROW(DealLetters("c", {"k", "a"}, 3), DataError);
}

TEST(LetterGames, AFingerThatRubsAWrongBalloonMakesOneMistake) {
  lumo::Player child;
  auto game = Host<LetterBalloonGame>(child, "Letters", "UpperToLowercase");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(0.5f);
  auto wrong =
      *std::ranges::find_if(game->SC_ArrayAnswers, [&](auto& one) { return one->Symbol != game->_currentAnswer; });
  child.Drag(Vec2(wrong->Position()) - Vec2(0.5f, 0), Vec2(wrong->Position()) + Vec2(0.5f, 0));
  EXPECT_EQ(game->GetMistakeCount(), 1);
}

TEST(LetterGames, ACandyInAWrongJarGoesHomeAndTheDraggingSoundEnds) {
  lumo::Player child;
  auto game = Host<Game_CandlesInJar>(child, "Letters", "CandiesInJars");
  ASSERT_TRUE(WaitForRound(child));
  auto candy = game->_candiesList.back();  // one of the last jar's
  Vec3 home = candy->Position();
  child.Drag(Vec2(home), Vec2(game->_jarsList[0]->Position()));
  child.Wait(1);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_LT((candy->Position() - home).Length(), 0.6f);
  EXPECT_FALSE(Sounds::IsPlaying(kDraggingSound));
}

TEST(LetterGames, TheSoundThatIsHeardIsTheLetterThatWinsAndAnIdleChildSeesTheHand) {
  lumo::Player child;
  auto game = Host<Phonics::PhonicsTapGame>(child, "Phonics", "FindTheRabbit");
  for (int round = 0; round < 2; ++round) {
    child.sounds.clear();
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActiveInHierarchy(); }));
    auto heard = std::ranges::find_if(game->_tapItemsList, [&](auto& box) {
      return std::ranges::count(child.sounds, "fx_tx_" + box->_mainText->text) > 0;
    });
    ASSERT_NE(heard, game->_tapItemsList.end());
    child.Tap(*heard);
    EXPECT_EQ(game->GetMistakeCount(), 0);
    EXPECT_EQ(game->question.letter, "");
  }
}

}  // namespace lumo::Educational::Letters
