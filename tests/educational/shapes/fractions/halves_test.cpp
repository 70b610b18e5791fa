/*
 * Judges the cards of the game by their geometry, not by their data. PartsOf rebuilds a treat as
 * grid cells, removes the cells under the visible lines and measures the connected areas that
 * remain. The test then compares the number of areas with the spoken question, and their evenness
 * with the card's own claim to be correct.
 */
#include "educational/shapes/fractions/halves.h"

#include <gtest/gtest.h>

#include <numbers>

#include "../../hosted.h"

namespace lumo::Educational::Shapes::Fractions {

// The sizes of the parts that the lines leave of the treat, smallest first, counted on a grid.
static std::vector<float> PartsOf(const Ref<ItemCard>& card) {
  // 60 cells of 0.05 reach 3 units to each side, enough for the widest treat below, the triangle
  // with 2.7 at its base.
  constexpr int kReach = 60;
  constexpr float kCell = 0.05f;
  const std::string& name = card->_picture->sprite->name;
  auto isOnTreat = [&](float x, float y) {
    // The outlines are the same on the left and on the right, so one half is enough to describe
    // them.
    x = std::abs(x);
    if (name.ends_with("round")) return std::hypot(x, y) < 2.5f;
    if (name.ends_with("square")) return x < 2.3f && std::abs(y) < 2.3f;
    if (name.ends_with("oblong")) return x < 2.7f && std::abs(y) < 1.7f;
    if (name.ends_with("hexagon")) return x < 2.25f && x / 2 + std::abs(y) * 0.866f < 2.25f;
    if (name.ends_with("triangle")) return y > -2.3f && x < (2.38f - y) * 0.577f;
    return x < std::min(2.5f, (y + 2.3f) * 0.9f) && y < 2.2f;  // roughly a heart
  };
  std::set<std::pair<int, int>> free;
  for (int x = -kReach; x <= kReach; ++x)
    for (int y = -kReach; y <= kReach; ++y)
      if (isOnTreat(static_cast<float>(x) * kCell, static_cast<float>(y) * kCell)) free.insert({x, y});
  // A line that is switched off cuts nothing and must not remove any cells.
  for (auto& line : card->_lines) {
    if (!line->object->IsActiveInHierarchy()) continue;
    float angle = line->transform->LocalAngles().z * std::numbers::pi_v<float> / 180;
    // The cell is turned into the line's own directions. The first test is the distance along the
    // line, up to half its length, and the second the distance across it. The strip is 0.12 wide
    // while a step to a neighbour is 0.05, so the filling below cannot leap over a line.
    std::erase_if(free, [&](auto cell) {
      Vec2 p = Vec2{static_cast<float>(cell.first), static_cast<float>(cell.second)} * kCell -
               Vec2(line->transform->LocalPosition());
      return std::abs(p.x * std::cos(angle) + p.y * std::sin(angle)) < line->size.x / 2 &&
             std::abs(p.y * std::cos(angle) - p.x * std::sin(angle)) < 0.06f;
    });
  }
  std::vector<float> parts;
  while (!free.empty()) {
    std::vector part{free.extract(free.begin()).value()};
    // The part grows while it is being walked, so the loop goes by index: push_back may move the
    // elements and would break iterators. Erasing a neighbour from the free cells as it is added
    // keeps it from being counted twice.
    for (size_t i = 0; i < part.size(); ++i) {
      auto [x, y] = part[i];
      for (auto next : {std::pair{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}})
        if (free.erase(next)) part.push_back(next);
    }
    // Crumbs of five cells or fewer, left where a line meets the rim, are not parts.
    if (part.size() > 5) parts.push_back(static_cast<float>(part.size()));
  }
  std::ranges::sort(parts);
  return parts;
}

TEST(Halves, OnlyTheRightCardHasEqualPartsAndAsManyAsAreAskedFor) {
  const std::map<size_t, std::string> questions{{2, "fx_tx_find_the_object_divided_into_halves"},
                                                {3, "fx_tx_divided_into_thirds"},
                                                {4, "fx_tx_divided_into_4th"}};
  lumo::Player child;
  for (int game = 0; game < 3; ++game) {
    Host(child, "Fractions", "Halves");
    std::set<std::string> treats;
    for (int round = 0; round < 6; ++round) {
      ASSERT_TRUE(WaitForRound(child));
      for (auto& card : FindAll<ItemCard>()) {
        SCOPED_TRACE(card->_picture->sprite->name);
        treats.insert(card->_picture->sprite->name);
        std::vector<float> parts = PartsOf(card);
        // Any number of parts other than 2, 3 or 4 makes at() throw, so the lines below never see
        // an empty list.
        EXPECT_TRUE(child.Heard(questions.at(parts.size())));
        float unevenness = parts.back() / parts.front();
        // Equal parts may differ a little because of the grid: 1000 and 1070 cells give 1.07 and
        // pass. On a wrong card the largest part must be more than twice the smallest.
        EXPECT_TRUE(card->IsCorrect ? unevenness < 1.08f : unevenness > 2) << unevenness;
      }
      // Cleared before the round is solved, so that an old question cannot pass for the one of the
      // next round.
      child.sounds.clear();
      FollowHint(child);
    }
    EXPECT_EQ(treats.size(), 6u);
  }
}

}  // namespace lumo::Educational::Shapes::Fractions
