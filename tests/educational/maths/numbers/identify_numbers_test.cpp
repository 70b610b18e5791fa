#include "educational/maths/numbers/identify_numbers.h"

#include <gmock/gmock.h>

#include "../../hosted.h"
#include "educational/maths/numbers/place_numbers.h"
#include "educational/maths/numbers/reassemble_numbers.h"

namespace lumo::Educational::Maths {

TEST(IdentifyNumbers, EveryGameShowsAndSaysItsNumberAndBeginsWithItsCardsAtTheSide) {
  lumo::Player child;
  Host(child, "Numbers", "IdentifyNumbers7To10");
  for (int number : {7, 8, 9, 10})
    for (int game = 0; game < 2; ++game) {
      ASSERT_TRUE(WaitForRound(child));
      for (auto& group : FindFirst<MathGames_MiniGameBase>()->GetAllInChildren<PictureGroup>())
        EXPECT_EQ(std::ssize(group->GetAllInChildren<SpriteRenderer>()), number);
      for (auto& item : FindAll<DraggableItemBase>()) EXPECT_GT(item->Position().x, 9);
      child.sounds.clear();
      while (FollowHint(child)) child.Wait(0.4f);
      EXPECT_TRUE(child.Heard(Sounds::Number(number)));
    }
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(IdentifyNumbers, TheTaskIsHeardAgainAfterTwoMistakes) {
  lumo::Player child;
  Host(child, "Numbers", "IdentifyNumbers1To3");
  ASSERT_TRUE(WaitForRound(child));
  child.Wait(4);
  child.sounds.clear();
  for (int mistake = 0; mistake < 2; ++mistake) DropBeside(child), child.Wait(1);
  child.Wait(4);
  EXPECT_TRUE(child.Heard(FindFirst<MathGames_MiniGameBase>()->gameIntroductionAudio()->name));
}

TEST(IdentifyNumbers, AGameThatIsToldToGreetDoesSoBeforeItsInstruction) {
  lumo::Player child;
  Host(child, "Numbers", "IdentifyNumbers1To3");
  child.Wait(8);
  child.sounds.clear();
  Ref<Game_PlaceNumbersV1> game = FindFirst<Game_PlaceNumbersV1>();
  game->startedFromLobby = true;
  game->Begin({1, {Assets::Find<Sprite>("apple")}}, true);
  child.Step(2);
  EXPECT_TRUE(std::ranges::any_of(std::array{"1", "2", "3"},
                                  [&](std::string n) { return child.Heard("fx_tx_lumo_hello_" + n); }));
  EXPECT_FALSE(child.Heard(game->gameIntroductionAudio()->name));
  EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(game->gameIntroductionAudio()->name); }));
}

TEST(IdentifyNumbers, WhereverThePiecesOfAFigureWaitNoneLiesOnAnother) {
  constexpr float kRim = 0.2f;  // the empty edge of their pictures
  lumo::Player child;
  auto game = Host(child, "Numbers", "IdentifyNumbers1To3")->GetInChildren<Game_ReassembleTheNumbers>(true);
  for (int number = 1; number <= 10; ++number) {
    const std::string name = "NumberFigure" + std::to_string(number);
    std::vector<Vec2> sizes;
    for (auto& piece : Copy(FindTemplate(name))->GetAllInChildren<ItemNumberDrag>())
      sizes.push_back(piece->SR_TargetRenderer->WorldBounds().Size() * piece->RestingScale());
    const auto places = game->transform->Find(sizes.size() > 3 ? "Four places" : "Three places")->Children();
    for (size_t i = 0; i < sizes.size(); ++i)
      for (size_t j = 0; j < i; ++j)
        for (auto& here : places)
          for (auto& there : places) {
            const Vec2 apart = Vec2(here->Position() - there->Position()), needed = (sizes[i] + sizes[j]) / 2;
            if (here != there)
              EXPECT_TRUE(std::abs(apart.x) > needed.x - kRim || std::abs(apart.y) > needed.y - kRim) << name;
          }
  }
}

}  // namespace lumo::Educational::Maths
