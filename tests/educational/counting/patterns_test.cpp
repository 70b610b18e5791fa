#include <gmock/gmock.h>

#include "../hosted.h"
#include "educational/counting/card_row.h"
#include "educational/counting/growing_pattern.h"
#include "educational/counting/shape_pattern.h"

namespace lumo::Educational::Counting {

// Things as they look, left to right; equal looks get equal letters: "ABAB".
template <class T, class Look>
static std::string Letters(const std::vector<T>& row, Look look) {
  std::map<decltype(look(row[0])), char> letters;
  std::string text;
  for (auto& thing : row) text += letters.try_emplace(look(thing), 'A' + letters.size()).first->second;
  return text;
}

static const std::vector<std::string> kColors = {"#ff0000", "#00ff00", "#0000ff"};

TEST(PatternGenerators, InsectRowsFollowTheirRule) {
  std::vector<std::string> names = {"ladybug", "butterfly", "bee"};
  std::vector<InsectPatternData> insects;
  for (auto& name : names) insects.push_back({.InsectName = name});
  auto kind = [](auto& insect) { return insect.InsectName.substr(0, 3); };
  auto color = [](auto& insect) { return insect.InsectColor; };
  auto size = [](auto& insect) { return insect.HeadData.InsectBodyPartSize.x; };
  const std::string same = "AAAAAAAAA", turns = "ABABABABA", grows = "ABAABAAAB";
  const std::vector<std::array<std::string, 5>> rules = {// key, then names, kinds, colours, sizes
                                                         {"growing_pattern", grows, grows, grows, same},
                                                         {"color_pattern", turns, same, turns, same},
                                                         {"size_pattern", turns, same, same, turns},
                                                         {"one_one", turns, turns, same, same}};
  for (int seed = 0; seed < 200; ++seed) {
    Random::SetRunSeed(seed);
    InsectPatternHelper helper;
    helper.FillColorList(kColors);
    auto draw = [&](const std::string& key) { return helper.GetPattern(key, insects, 9, names); };
    for (auto& rule : rules) {
      auto row = draw(rule[0]);
      ASSERT_THAT(rule, testing::ElementsAre(rule[0], Letters(row, [](auto& each) { return each.InsectName; }),
                                             Letters(row, kind), Letters(row, color), Letters(row, size)));
    }
    ASSERT_NE(kind(draw("color_pattern")[0]), "bee");
    ASSERT_NE(kind(draw("growing_pattern")[0]), kind(draw("growing_pattern")[0]));
  }
}

TEST(PatternGenerators, ShapeRowsFollowTheirRule) {
  auto id = [](auto& shape) { return shape.PatternShapeID; };
  auto form = [](auto& shape) { return shape.PatternShapeID[0]; };
  auto color = [](auto& shape) { return shape.ShapeColor; };
  auto size = [](auto& shape) { return shape.ShapeSize; };
  const std::string same = "AAAAAA", turns = "ABABAB";
  const std::vector<std::array<std::string, 5>> rules = {// key, then ids, forms, colours, sizes
                                                         {"one_one", turns, turns, turns, same},
                                                         {"two_one", "AABAAB", "AABAAB", "AABAAB", same},
                                                         {"one_two", "ABBABB", "ABBABB", "ABBABB", same},
                                                         {"one_one_color", turns, same, turns, same},
                                                         {"one_one_size", turns, same, same, turns}};
  for (int seed = 0; seed < 200; ++seed) {
    Random::SetRunSeed(seed);
    ShapePatternHelper helper;
    helper.SetColorList(kColors);
    helper.SetPatternShape({{.PatternShapeID = "a"}, {.PatternShapeID = "b"}});
    helper.SetPatternShape({{.PatternShapeID = "c"}, {.PatternShapeID = "d"}});
    std::vector<PatternShapeType> families = {{{"a", "b"}}, {{"c"}}, {{"d"}}};
    for (auto& rule : rules) {
      auto row = helper.GetPattern(families, rule[0]);
      ASSERT_THAT(rule, testing::ElementsAre(rule[0], Letters(row, id), Letters(row, form), Letters(row, color),
                                             Letters(row, size)));
    }
    std::vector<PatternShape> firsts;
    for (int round = 0; round < 6; ++round) firsts.push_back(helper.GetPattern(families, "one_one_size")[0]);
    ASSERT_EQ(Letters(firsts, form), "ABCDAB") << "every shape has its turn";
  }
}

TEST(MissingNumber, OnlyTheMissingOneOfTheAnswersBelongsToTheRow) {
  for (int minimum : {1, 11}) {
    std::set<int> asked;
    for (int draw = 0; draw < 1000; ++draw) {
      MissingNumber round = MissingNumber::Draw(minimum, minimum + 9);
      ASSERT_TRUE(round.first >= minimum && round.first + 4 <= minimum + 9);
      std::set<int> answers(round.answers.begin(), round.answers.end());
      ASSERT_EQ(answers.size(), 3u);
      for (int answer : answers) ASSERT_EQ(answer >= round.first && answer < round.first + 5, answer == round.missing);
      asked.insert(round.missing);
    }
    EXPECT_EQ(asked.size(), 10u);
  }
}

// ---- played by what is seen

using Look = std::tuple<std::string, float, float, float, float>;

static Look LookOf(const Ref<SpriteRenderer>& picture, float size) {
  return {picture->sprite->name, picture->color.r, picture->color.g, picture->color.b, std::round(size * 100)};
}
static Look LookOf(const Ref<ItemSpriteSizer>& sizer) {
  return LookOf(sizer->SR_Sprite, sizer->transform->LocalScale().x);
}

template <class T>
static std::vector<Ref<T>> LeftToRight() {
  std::vector<Ref<T>> things = FindAll<T>();
  std::ranges::sort(things, {}, [](auto& thing) { return thing->Position().x; });
  return things;
}

// What follows by the shortest period. Where runs grow, the last one goes on until it is longer than the one before.
static Look Continuation(const std::vector<Look>& row) {
  std::vector<int> runs = {0};
  for (auto& look : row) look == row[0] ? void(++runs.back()) : runs.push_back(0);
  if (runs.size() > 2 && runs[1] > runs[0]) return runs.back() > runs[runs.size() - 2] ? row[1] : row[0];
  size_t period = 1;
  while (!std::equal(row.begin() + period, row.end(), row.begin())) ++period;
  return row[row.size() - period];
}

class NextInTheRow : public testing::TestWithParam<const char*> {
 protected:
  static std::vector<Look> Row() {
    std::vector<Look> row;
    for (auto& card : LeftToRight<ItemCardCountable>())
      if (card->_contentForegroundGO->IsActive()) row.push_back(LookOf(card->_spriteSizer));
    auto places = LeftToRight<ItemInsectPattern>();
    std::ranges::stable_sort(places, std::greater(), [](auto& place) { return std::round(place->Position().y); });
    for (auto& place : places)
      if (place->_insectGO->IsActive())
        row.push_back(LookOf(place->_insectBodyRenderer, place->_insectHeadRenderer->transform->LocalScale().x));
    return row;
  }
  static std::map<Look, Vec2> Answers() {
    std::map<Look, Vec2> answers;
    for (auto& card : FindAll<Item_Answer>()) answers[LookOf(card->_itemSpriteSizer)] = card->Position();
    for (auto& insect : FindAll<ItemInsectAnswer>())
      answers[LookOf(insect->_insectBodyRenderer, insect->_insectHeadRenderer->transform->LocalScale().x / 1.5f)] =
          insect->Position();
    return answers;
  }
  // What is asked for is also said, once it has come.
  static std::string NameOf(const Look& look) {
    const std::string game = GetParam(), &picture = std::get<0>(look);
    if (game == "WhatSizeComesNext") return std::get<4>(look) < 100 ? "fx_tx_small" : "fx_tx_big";
    return game == "WhatComesNext" ? "fx_tx_" + picture.substr(picture.find('_') + 1) : "";
  }
  lumo::Player child;
};

TEST_P(NextInTheRow, WhatContinuesItWins) {
  auto game = Host(child, "Patterns", GetParam());
  int won = 0;
  game->onCorrectAction.Add([&] { ++won; });
  for (int round = 1; round <= 4; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    EXPECT_TRUE(Sounds::IsPlaying(game->gameIntroductionAudio()));
    if (round == 1)
      EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
    ASSERT_EQ(Answers().size(), 2u);
    const Look right = Continuation(Row());
    child.Tap(Answers().at(right));
    ASSERT_EQ(won, round);
    if (const std::string name = NameOf(right); !name.empty())
      EXPECT_TRUE(child.WaitUntil([&] { return child.Heard(name); }, 3)) << name;
  }
  EXPECT_THAT(child.errors, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, NextInTheRow,
                         testing::Values("WhatComesNext", "WhatColorComesNext", "WhatSizeComesNext", "GrowingPattern",
                                         "WhatInsectComesNext"));

TEST(GrowingPattern, EndsWithOneGapAndStaysForTheParty) {
  lumo::Player child;
  auto game = Host(child, "Patterns", "GrowingPattern");
  auto isGap = [](const Ref<ItemInsectPattern>& place) { return place->_BubbleGO->IsActive(); };
  std::set<size_t> lengths;
  for (int round = 1; round <= 4; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    auto places = FindAll<ItemInsectPattern>();
    EXPECT_EQ(std::ranges::count_if(places, isGap), 1);
    EXPECT_TRUE(isGap(places.back()));
    lengths.insert(places.size());
    ASSERT_TRUE(FollowHint(child));
    child.Wait(2);
    EXPECT_TRUE(std::ranges::none_of(places, isGap));
  }
  EXPECT_EQ(lengths.size(), 2u) << "the guest isn't always the answer";
  ASSERT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesLobby>()->GamesCompletedInARow() == 1; }));
  EXPECT_EQ(FindAll<ItemInsectPattern>().size(), *lengths.rbegin());
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

// "A B A A B A A ?" would go on with B, too, like the step above, and "A B A A B A ?" like the first one.
TEST(GrowingPattern, WhoRepeatsWhatIsThereIsRight) {
  lumo::Player child;
  auto game = Host(child, "Patterns", "GrowingPattern");
  for (int round = 1; round <= 4; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    std::vector<std::string> row;
    for (auto& place : FindAll<ItemInsectPattern>()) row.push_back(place->_insectHeadRenderer->sprite->name);
    for (size_t period = 2; period + 1 < row.size(); ++period)
      if (std::equal(row.begin() + static_cast<std::ptrdiff_t>(period), row.end() - 1, row.begin()))
        EXPECT_EQ(row.back(), row[row.size() - 1 - period]) << "in round " << round;
    ASSERT_TRUE(FollowHint(child));
    child.Wait(2);
  }
}

TEST(GrowingPattern, IsPlayedWithInsectsThatLackAPart) {
  for (auto part : {"head", "body"}) {
    SCOPED_TRACE(part);
    lumo::Player child;
    OpenLobby(child, "Patterns");
    const Ref<SceneObject> game = FindTemplate("GrowingPattern");
    const auto leaveOut = [part](auto& insect) {
      (part == std::string("head") ? insect->_insectHeadRenderer : insect->_insectBodyRenderer) = nullptr;
    };
    for (auto& place : game->GetAllInChildren<ItemInsectPattern>(true)) leaveOut(place);
    for (auto& answer : game->GetAllInChildren<ItemInsectAnswer>(true)) leaveOut(answer);
    TapButtonOf(child, "GrowingPattern");
    for (int round = 0; round < 2; ++round) {
      ASSERT_TRUE(WaitForRound(child));
      const auto place = FindFirst<ItemInsectPattern>();
      ASSERT_FALSE(place->_insectHeadRenderer && place->_insectBodyRenderer);
      ASSERT_TRUE(FollowHint(child));
      child.Wait(2);
    }
    EXPECT_THAT(child.errors, testing::IsEmpty());
  }
}

TEST(WhatInsectComesNext, WhoTheChildPlacesMovesIntoTheHotel) {
  lumo::Player child;
  auto game = Host(child, "Patterns", "WhatInsectComesNext");
  for (int round = 0; round < 5; ++round) {
    ASSERT_TRUE(WaitForRound(child));
    ASSERT_TRUE(FollowHint(child));
    child.Wait(1);
    auto placed = FindAll<ItemInsectPattern>().back()->_contentGO->GetAllInChildren<SpriteRenderer>();
    const auto look = [](const std::vector<Ref<SpriteRenderer>>& parts) {
      return std::tuple(parts.at(0)->sprite, parts.at(1)->sprite, parts.at(1)->color);
    };
    const auto expected = look(placed);
    child.Wait(2.5f);
    std::vector<Ref<Transform>> guests = game->GetInChildren<Keepsakes>()->transform->Children();
    std::erase_if(guests, [](auto& room) { return !room->object->IsActive(); });
    ASSERT_EQ(guests.size(), round + 1u);
    EXPECT_EQ(look(guests.back()->GetAllInChildren<SpriteRenderer>()), expected);
  }
}

TEST(FillMissingCard, CardsSayTheirNumbersButTheHiddenOne) {
  lumo::Player child;
  Host(child, "Numbers", "FillMissingCard");
  ASSERT_TRUE(child.WaitUntil([&] { return child.Heard("fx_tx_lumo_missing_number"); }));
  for (auto& card : FindAll<ItemCardCountable>()) child.Tap(card);
  EXPECT_EQ(child.sounds.back(), "fx_tx_lumo_missing_number") << "no number into the question";
  ASSERT_TRUE(WaitForRound(child));
  EXPECT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
  child.sounds.clear();
  std::vector<std::string> shown;
  for (auto& card : LeftToRight<ItemCardCountable>()) {
    if (card->_contentForegroundGO->IsActive()) shown.push_back("fx_tx_lumo_" + card->_cardNumberText->text);
    child.Tap(card);
    child.Wait(0.8f);
  }
  EXPECT_EQ(shown.size(), 4u);
  EXPECT_THAT(child.sounds, testing::ElementsAreArray(shown));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

TEST(ShapePattern, TakesOnlyWhatTheModelShowsAboveAndHintsAtNothingAfterwards) {
  lumo::Player child;
  auto game = Host(child, "Patterns", "DifferentShapePattern");
  ASSERT_TRUE(child.WaitUntil([] { return FindFirst<EducationalGamesHelper>()->GO_Hand->IsActive(); }));
  auto panels = FindAll<ItemPatternPanel>();
  auto model = std::ranges::max(panels, {}, [](auto& panel) { return panel->Position().y; })->_itemSpriteSizerList;
  auto places = LeftToRight<ItemPatternPlace>();
  auto onTray = [](const Look& look) -> Ref<ItemPatternDraggable> {
    for (auto& piece : FindAll<ItemPatternDraggable>())
      if (piece->IsDragEnabled() && LookOf(piece->_itemSpriteSizer) == look) return piece;
    return nullptr;
  };
  child.Drag(onTray(LookOf(model[0])), places[1]);
  EXPECT_EQ(game->GetMistakeCount(), 1);
  for (size_t i = 0; i < places.size(); ++i) {
    child.Wait(1.2f);
    ASSERT_TRUE(onTray(LookOf(model[i])));
    child.Drag(onTray(LookOf(model[i])), places[i]);
  }
  EXPECT_EQ(game->GetMistakeCount(), 1);
  EXPECT_FALSE(FollowHint(child));
  EXPECT_THAT(child.errors, testing::IsEmpty());
}

}  // namespace lumo::Educational::Counting
