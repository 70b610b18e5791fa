/*
 * Tests subtraction at three levels: the generated questions, a single answer item, and whole
 * rounds of three games that share one set of checks. The played tests read the picture as a list
 * of flags, one for each thing, and hold the written sum and the answer cards against it. So the
 * picture is the measure, and text and cards have to follow it.
 */
#include "educational/counting/subtract_with_picture.h"

#include <gmock/gmock.h>

#include "../hosted.h"
#include "educational/counting/picture_answer.h"

namespace lumo::Educational::Counting {

// With 2 as the smallest number on offer, a left number of 3 leaves only 3 - 1 = 2 as an answer
// from the pool. Both 3 and 4 have to turn up within the 500 draws, and nothing else may.
TEST(SubtractionQuestions, AreRightEvenWhenThePoolBeginsAtTwo) {
  std::set<int> lefts;
  for (int draw = 0; draw < 500; ++draw) {
    QuestionStructure question = MathQuestionGenerator::GenerateSubtractionQuestion({2, 3, 4, 5}, 5, 3, true);
    auto& answers = question.AvailableAnswersList;
    int difference = question.EquationLeftNumber - question.EquationRightNumber;
    ASSERT_GT(difference, 0);
    ASSERT_EQ(question.CorrectAnswer, difference);
    ASSERT_THAT(answers, testing::Contains(difference));
    ASSERT_EQ(std::set(answers.begin(), answers.end()).size(), 3u);
    lefts.insert(question.EquationLeftNumber);
  }
  EXPECT_THAT(lefts, testing::ElementsAre(3, 4));
}

TEST(SubtractionQuestions, APlainAnswerTellsTheLogThatItWasChosen) {
  lumo::Player child;
  auto answer = SceneObject::Create("Answer")->Add<Pictures::ItemAnswer>();
  answer->answerText = answer->object->Add<Label>();
  answer->SetData("4", true);
  answer->OnClick();
  EXPECT_THAT(child.infos, testing::Contains("4"));
}

class SubtractWithPicture : public testing::TestWithParam<const char*> {
 protected:
  // For each thing in the picture, whether it is still there.
  static std::vector<bool> Things() {
    // The three searches cover the three games of the suite. Bulbs and fruits below 0.9 of full
    // size are left out, so callers wait until the picture has grown before they count.
    std::vector<bool> things;
    auto isShown = [](auto& thing) { return thing->LocalScale().x > 0.9f; };
    for (auto& hint : FindAll<HintLightBulbs>())
      for (auto& bulb : hint->_lightSRs)
        if (isShown(bulb->transform)) things.push_back(bulb->sprite == hint->_colorLight);
    for (auto& hint : FindAll<SubtractWithFruitHint>())
      for (auto& fruit : hint->_animateFruits)
        if (isShown(fruit)) things.push_back(fruit->Position().y > 0);
    for (auto& row : FindAll<ExpandableSpriteContainer>())
      for (auto& picture : row->SpawnedSpritesList)
        things.push_back(!picture->SR_Sprite->sprite->name.starts_with("subtract_eaten"));
    return things;
  }
  lumo::Player child;
};

TEST_P(SubtractWithPicture, SumPictureAndRightCardAgree) {
  auto game = Host(child, "TakingAway", GetParam());
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
  EXPECT_THAT(child.sounds, testing::Contains(game->gameIntroductionAudio()->name));
  Ref<QuestionContainer> sum = FindFirst<QuestionContainer>();
  for (int round = 1; round <= 4; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    child.Wait(0.5f);
    std::string left = std::to_string(std::ranges::count(Things(), true));
    EXPECT_EQ(sum->_firstNumberText->text, std::to_string(Things().size()));
    EXPECT_EQ(sum->_secondNumberText->text, std::to_string(std::ranges::count(Things(), false)));
    auto cards = FindAll<Addition::AnswerCard>();
    // Puts the right card first wherever it lies: cards[1] and cards[2] are then wrong ones. One
    // wrong tap a round makes the mistake count equal the round, and a counted late tap would
    // break that.
    std::ranges::stable_partition(cards, [&](auto& card) { return card->AnswerText->text == left; });
    child.Tap(cards[1]);
    EXPECT_EQ(sum->_differenceText->text, "?");
    child.Tap(cards[0]);
    child.Tap(cards[2]);  // too late to count
    EXPECT_EQ(sum->_differenceText->text, left);
    EXPECT_EQ(game->GetMistakeCount(), round);
  }
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST_P(SubtractWithPicture, AfterTwoMistakesWhatIsLeftIsCounted) {
  Host(child, "TakingAway", GetParam());
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(4);
  const auto left = static_cast<int>(std::ranges::count(Things(), true));
  const auto cards = FindAll<Addition::AnswerCard>();
  // A const iterator into cards, found once, so that both mistakes are made on the same card.
  const auto wrong = std::ranges::find_if(cards, [](auto& card) { return !card->IsCorrect; });
  for (int mistake = 0; mistake < 2; ++mistake) {
    child.Tap(*wrong);
    child.Wait(1);
  }
  child.sounds.clear();
  child.Wait(8);
  // Goes one past the end on purpose: with 3 left, 1, 2 and 3 must be heard and 4 must not.
  for (int number = 1; number <= left + 1; ++number)
    EXPECT_EQ(child.Heard(Sounds::Number(number)), number <= left) << number << " of " << left;
}
INSTANTIATE_TEST_SUITE_P(, SubtractWithPicture,
                         testing::Values("SubtractWithBulbs", "SubtractWithFruit", "SubtractWithCakes"));

}  // namespace lumo::Educational::Counting
