#include "minigames/dragplace/picture_puzzle.h"

#include <gmock/gmock.h>

#include "minigames/round_game_test.h"

namespace lumo::DragPlace {

using PicturePuzzle = RoundGameTest;

TEST_F(PicturePuzzle, EachPieceShowsItsPartOfAllSpritesOfItsPicture) {
  auto game = Open<MiniGame_Puzzle>("PicturePuzzle");
  const auto hat = Assets::Find<Sprite>("puzzle_card");
  for (auto& picture : game->arrayObjects) {
    picture->arraySR.push_back(Copy(picture->arraySR[0], picture->transform));
    picture->arraySR[1]->sprite = hat;
  }
  for (int round = 0; round < 2; ++round) {
    const auto pieces = Ready(4);
    for (auto& piece : pieces) {
      std::vector<Ref<Sprite>> seen;
      for (auto& part : piece->GetAllInChildren<SpriteRenderer>())
        if (part->mask == MaskInteraction::InsideMask) seen.push_back(part->sprite);
      EXPECT_THAT(seen, testing::ElementsAre(game->arrayObjects[round]->arraySR[0]->sprite, hat));
    }
    for (auto& piece : pieces) Place(piece);
  }
}

TEST_F(PicturePuzzle, AnAnimalWithoutAShadowIsHeardButStaysOnTheGround) {
  auto game = Open<MiniGame_Puzzle>("PicturePuzzle");
  const Ref<ItemObject_Puzzle> animal = game->arrayObjects[0];
  animal->Shadow = nullptr;
  animal->_an = nullptr;
  const float ground = animal->Position().y;
  for (auto& piece : Ready(4)) Place(piece);
  child.sounds.clear();
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard(animal->soundAnimal); }));
  child.Wait(0.1f);
  EXPECT_EQ(animal->Position().y, ground);
  Ready(4);
}

}  // namespace lumo::DragPlace
