#include "educational/counting/count_animals.h"

#include <gmock/gmock.h>

#include "../hosted.h"

namespace lumo::Educational::Counting {

class CountAnimals : public testing::TestWithParam<const char*> {
 protected:
  // Those that the child can see.
  static std::vector<Ref<ItemCountable>> Animals() {
    std::vector<Ref<ItemCountable>> animals = FindAll<ItemCountable>();
    std::erase_if(animals, [](auto& animal) { return animal->transform->LocalScale().x < 0.9f; });
    return animals;
  }
  static Ref<Item_Answer> Card(size_t number, bool same) {
    for (auto& card : FindAll<Item_Answer>())
      if ((card->_answerText->text == std::to_string(number)) == same) return card;
    return nullptr;
  }
  lumo::Player child;
};

TEST_P(CountAnimals, TheCardThatSaysWhatIsSeenWins) {
  auto game = Host(child, "Counting", GetParam());
  std::set<std::string> pictures;
  for (int round = 1; round <= 5; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    auto animals = Animals();
    pictures.insert(animals.at(0)->_spriteSizer->SR_Sprite->sprite->name);
    Utils::Shuffle(animals);
    for (size_t i = 0; i < animals.size(); ++i) {
      child.sounds.clear();
      child.Tap(animals[i]);
      EXPECT_EQ(animals[i]->_numberText->text, std::to_string(i + 1));
      EXPECT_THAT(child.sounds, testing::ElementsAre(Sounds::Number(static_cast<int>(i + 1))));
    }
    child.Wait(0.5f);
    child.Tap(animals[0]);
    EXPECT_EQ(animals[0]->_numberText->text, "1") << "counted once";

    child.Tap(Card(animals.size(), false));
    child.Wait(0.7f);
    EXPECT_EQ(FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive() && round > 1, round % 2 == 0);
    child.Press(Card(animals.size(), true)->Position(), 0), child.Press(Card(animals.size(), false)->Position(), 1);
    child.Step();
    child.Release(0), child.Release(1), child.Step(2);
    EXPECT_EQ(game->GetMistakeCount(), round) << "the second finger came too late";
  }
  EXPECT_EQ(pictures.size(), 5u);
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST_P(CountAnimals, AreCountedAloudAfterTwoMistakesAndAfterTheRightAnswer) {
  auto game = Host(child, "Counting", GetParam());
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(1);
  const int count = static_cast<int>(Animals().size());
  auto lastNumbers = [&] {
    std::vector<std::string> numbers;
    for (auto& sound : child.sounds)
      if (sound.starts_with("fx_tx_lumo_") && std::isdigit(sound.back())) numbers.push_back(sound);
    return numbers;
  };
  for (int mistake = 0; mistake < 2; ++mistake) {
    child.Tap(Card(count, false));
    child.Wait(1);
  }
  child.sounds.clear();
  const std::string question = game->gameIntroductionAudio()->name;
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard(question); }, 20));
  EXPECT_EQ(std::ssize(lastNumbers()), count);
  EXPECT_EQ(lastNumbers().back(), Sounds::Number(count));

  child.Tap(Card(count, true));
  child.Wait(0.1f);
  child.sounds.clear();
  auto swells = [](auto& animal) { return animal->_spriteSizer->transform->LocalScale().x > 1.1f; };
  EXPECT_TRUE(child.WaitUntil([&] { return std::ranges::any_of(Animals(), swells); }, 5)) << "though it sways";
  child.Wait(0.7f * static_cast<float>(count) + 4);
  ASSERT_FALSE(lastNumbers().empty());
  EXPECT_EQ(lastNumbers().back(), Sounds::Number(count));
}
INSTANTIATE_TEST_SUITE_P(, CountAnimals, testing::Values("CountBirds", "CountFishes"));

TEST(CountingNumbers, AreDifferentAndWithinTheRange) {
  std::set<int> ever;
  for (int draw = 0; draw < 200; ++draw) {
    std::vector<int> numbers = DrawDifferentNumbers(11, 20, 3);
    EXPECT_EQ(std::set(numbers.begin(), numbers.end()).size(), 3u);
    ever.insert(numbers.begin(), numbers.end());
  }
  EXPECT_THAT(ever, testing::ElementsAre(11, 12, 13, 14, 15, 16, 17, 18, 19, 20));
  EXPECT_THAT(DrawDifferentNumbers(1, 2, 3), testing::UnorderedElementsAre(1, 2));
}

}  // namespace lumo::Educational::Counting
