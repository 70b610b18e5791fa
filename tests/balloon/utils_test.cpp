#include "balloon/utils.h"

#include <gmock/gmock.h>

#include "engine/player/player.h"

namespace lumo {

TEST(BalloonAdventureUtils, DrawNothingFromNothing) {
  using BalloonAdventure::Utils;
  Player player;
  ASSERT_TRUE(player.LoadScene("SharedPieces"));
  std::vector<Ref<SceneObject>> toys{FindObject("Car"), nullptr, FindObject("Duck")}, none;
  EXPECT_FALSE(Utils::GetRandomElement(none));
  EXPECT_FALSE(Utils::GetRandomElementAndRemove(none));
  EXPECT_THAT(Utils::GetElementsDistinctRandomly(toys, 2), testing::UnorderedElementsAre(toys[0], toys[2]));
  for (auto [count, error] : {std::pair{3, "Too many null references in the list, loop will infinite"},
                              {4, "Not enough members in the list, loop will infinite"}}) {
    auto draw = [&toys, wanted = count] { Utils::GetElementsDistinctRandomly(toys, wanted); };
    EXPECT_THAT(draw, testing::ThrowsMessage<std::invalid_argument>(testing::StrEq(error)));
  }
  Ref<Transform> duck = toys[2]->transform;
  Utils::StartFloatingInTheAir(duck);
  player.Wait(3.3f);
  Vec3 away = duck->LocalPosition() - Vec3{4.4f, -5.4f};
  EXPECT_GT(away.Length(), 0.001f);
  EXPECT_LT(away.Length(), 0.21f);
  Utils::StopFloatingInAir(duck);
  player.Wait(1);
  EXPECT_EQ(duck->LocalPosition(), Vec3());
  EXPECT_EQ(duck->Angles(), Vec3());
}

}  // namespace lumo
