#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/ui/screen/screen_utils.h"
#include "framework/unused/random_utils.h"

namespace lumo {

using testing::UnorderedElementsAre;

TEST(Draws, AreFairAndNeverEndless) {
  Player player;
  EXPECT_THAT(Utils::GetElementsDistinctRandomly(std::vector{1, 2, 2, 3}, 3), UnorderedElementsAre(1, 2, 3));
  EXPECT_THAT(Utils::GetElementsDistinctRandomly(std::vector{1, 2, 2}, 9), UnorderedElementsAre(1, 2));
  EXPECT_EQ(Utils::GetRandomUniqueFromLists<int>({1, 2, 3}, {1, 3, 7}), 2);

  constexpr int rounds = 6000;
  struct Ticket : IProbable {
    explicit Ticket(float weight) : weight(weight) {}
    float Probability() const override { return weight; }
    float weight;
  };
  std::vector<Ticket> tickets{Ticket(0), Ticket(1), Ticket(3), Ticket(0)};
  std::map<int, int> drawn;
  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < rounds; ++i) {
    int index = -1;
    RandomUtils::GetRandomFrom(tickets, &index);
    ++drawn[index];
    std::vector<int> list{1, 2, 3};
    Utils::Shuffle(list);
    ++orders[list];
  }
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn[1], rounds / 4, 200);
  EXPECT_EQ(orders.size(), 6u);
  for (auto& [order, times] : orders) EXPECT_NEAR(times, rounds / 6, 150) << testing::PrintToString(order);
}

TEST(ScreenSides, StopAtTheNotchOnlyWhereAsked) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  Screen::SetSize(2000, 1000);
  Screen::SetSafeArea({100, 0, 1900, 900});
  float unit = Camera::Main()->halfHeight * 2 / 1000;  // of a pixel
  struct Case {
    SafeSides sides;
    Vec2 center, extents;  // in pixels from the screen's centre
  };
  for (auto& [sides, center, extents] :
       {Case{{}, {0, 0}, {1000, 500}}, Case{{.left = true}, {50, 0}, {950, 500}},
        Case{{.top = true}, {0, -50}, {1000, 450}}, Case{{true, true, true, true}, {50, -50}, {950, 450}}}) {
    WorldBox box = ScreenUtils::GetScreenBounds(sides);
    EXPECT_NEAR(box.center.x, center.x * unit, 1e-3f);
    EXPECT_NEAR(box.center.y, center.y * unit, 1e-3f);
    EXPECT_NEAR(box.extents.x, extents.x * unit, 1e-3f);
    EXPECT_NEAR(box.extents.y, extents.y * unit, 1e-3f);
  }
}

TEST(Shakes, EndExactlyWhereTheyBeganOrStopWhenKilled) {
  Player player;
  Ref<SceneObject> thing = SceneObject::Create("Thing");
  thing->transform->SetPosition(Vec3{1, 2, 3});
  Utils::ShakePositionXY(thing->transform, 2, 2, 0.4f, false);
  player.Wait(0.2f);
  EXPECT_NE(thing->transform->Position(), Vec3(1, 2, 3));
  player.Wait(0.3f);
  EXPECT_EQ(thing->transform->Position(), Vec3(1, 2, 3));
  EXPECT_EQ(Tween::RunningCount(), 0);

  Utils::ShakeRotationXY(thing->transform, 20, 20, 0.2f, true);
  player.Wait(2);
  EXPECT_GT(Tween::RunningCount(), 0) << "goes on";
  Utils::DOKillChildren(thing->transform);
  player.Wait(1);
  EXPECT_EQ(Tween::RunningCount(), 0);
}

}  // namespace lumo
