#include "minigames/dragplace/numbers_game.h"

#include "framework/core/localization_manager.h"
#include "framework/ui/audio/speech.h"
#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

class TeacherSums : public RoundGameTest, public testing::WithParamInterface<bool> {};

TEST_P(TeacherSums, WhatIsWrittenSpokenAndAcceptedAgree) {
  bool isGeorgian = GetParam();
  auto game = Open<MiniGame_Numbers>("TeacherSums");
  if (isGeorgian) LocalizationManager::SetActiveLanguage(LocalizationManager::Georgian());
  for (int round = 0; round < 6; ++round) {
    auto cards = Ready(3);
    std::string a = game->arrayPlaces[AppleSums::kFirst]->Text->text,
                b = game->arrayPlaces[AppleSums::kSecond]->Text->text;
    std::string sum = std::to_string(std::stoi(a) + std::stoi(b));
    EXPECT_TRUE(child.Heard("fx_tx_" + a + (isGeorgian ? "s_1" : "")));
    EXPECT_TRUE(child.Heard("fx_tx_" + b));
    std::erase_if(cards, [&](const Ref<Product>& card) { return card->Get<ItemProduct_Numbers>()->Text->text != sum; });
    ASSERT_EQ(cards.size(), 1u);
    child.sounds.clear();
    DragTo(cards[0], game->arrayPlaces[AppleSums::kAnswer]);
    child.Idle(1.5f);
    EXPECT_TRUE(child.Heard("fx_tx_" + sum + (isGeorgian ? "s_2" : "")));
    child.sounds.clear();
  }
  EXPECT_EQ(wins, 1);
}
INSTANTIATE_TEST_SUITE_P(InEnglishAndGeorgian, TeacherSums, testing::Bool());

using Sums = RoundGameTest;

TEST_F(Sums, TeacherAsksOnceTheSumIsReadOut) {
  auto game = Open<MiniGame_Numbers>("TeacherSums");
  ASSERT_TRUE(child.IdleUntil([&] { return child.Heard(game->childHelper->question); }));
  EXPECT_TRUE(child.Heard("fx_tx_equals_to_what"));
}

TEST_F(Sums, CardInTheHandIsNamedByItsNumber) {
  Open<MiniGame_Numbers>("TeacherSums");
  Ref<Product> card = Ready(3)[1];
  ASSERT_TRUE(child.IdleUntil([] { return Speech::SilentFor() > 1; }));
  child.sounds.clear();
  child.Tap(Vec2(card->Position()));
  EXPECT_TRUE(child.Heard("fx_tx_" + card->objectID));
}

TEST_F(Sums, CountInApplesAndTheirGapFitsEveryCard) {
  auto game = Open<MiniGame_Numbers_KW2>("SumGame");
  for (auto& card : Ready(3)) EXPECT_EQ(card->SR_Body->sprite, game->arrayPlaces[AppleSums::kAnswer]->SR_Main->sprite);
  for (auto part : {AppleSums::kFirst, AppleSums::kSecond}) {
    auto& number = game->arrayPlaces[part];
    auto apples = std::ranges::count_if(number->arrayApples, [](auto& apple) { return apple->object->IsActive(); });
    EXPECT_EQ(std::to_string(apples), number->Text->text);
  }
}

TEST_F(Sums, ApplesJoinInOneRowUnderTheRightAnswer) {
  auto game = Open<MiniGame_Numbers_KW2>("SumGame");
  for (int round = 0; round < 2; ++round) {
    auto cards = Ready(3);
    std::string answer = game->arrayPlaces[AppleSums::kAnswer]->placeID;
    DragTo(*std::ranges::find(cards, answer, &Product::objectID), game->arrayPlaces[AppleSums::kAnswer]);
    child.Wait(1.5f);
    std::vector<float> row;
    for (auto part : {AppleSums::kFirst, AppleSums::kSecond})
      for (auto& apple : game->arrayPlaces[part]->arrayApples)
        if (apple->object->IsActive()) row.push_back(apple->Position().x);
    ASSERT_EQ(std::to_string(row.size()), answer);
    for (size_t i = 1; i < row.size(); ++i) EXPECT_NEAR(row[i] - row[i - 1], row[1] - row[0], 0.01f);
    EXPECT_GT(row[1], row[0]);
    EXPECT_NEAR((row.front() + row.back()) / 2, game->arrayPlaces[AppleSums::kAnswer]->Position().x, 0.1f);
  }
}

TEST_F(Sums, AnAnswerPlaceWithoutAPictureTakesItsCard) {
  auto game = Open<MiniGame_Numbers_KW2>("SumGame");
  const Ref<ItemShape_Numbers> place = game->arrayPlaces[AppleSums::kAnswer];
  place->SR_Main = nullptr;
  const auto cards = Ready(3);
  DragTo(*std::ranges::find(cards, place->placeID, &Product::objectID), place);
  child.Idle(1);
  EXPECT_EQ(game->SC_ProgressIndicator->AddedCount(), 1);
}

}  // namespace lumo::DragPlace
