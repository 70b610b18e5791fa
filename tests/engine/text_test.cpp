#include <gtest/gtest.h>

#include "engine/draw/draw_list.h"
#include "engine/engine.h"
#include "engine/player/player.h"

// Labels: which letters stand where, whatever the script, and what markup makes of them.

namespace lumo {

// Keeps what a label draws; text is the only thing that has a texture here.
class DrawnQuads : public DrawList {
 public:
  void Triangles(const Texture*, const Vertex* vertices, size_t count, const uint16_t*, size_t) override {
    quads.emplace_back(vertices, vertices + count);
  }
  std::vector<std::vector<Vertex>> quads;
};

class TextTest : public testing::Test {
 protected:
  Ref<Label> Make(const std::string& text, Vec2 area = {}) {
    Ref<Label> label = SceneObject::Create("Label")->Add<Label>();
    label->text = text;
    label->area = area;
    return label;
  }
  static std::u32string Shown(const Ref<Label>& label) {
    std::u32string shown;
    for (auto& character : label->Characters()) shown += character.code;
    return shown;
  }
  static std::vector<std::vector<Vertex>> Drawn(const Ref<Label>& label) {
    DrawnQuads list;
    label->Draw(list);
    return list.quads;
  }
  static float Left(const Ref<Label>& label, size_t character) {
    return label->Characters().at(character).corners[0].x;
  }
  static Vec2 Middle(const Ref<Label>& label, size_t character) {
    auto& corners = label->Characters().at(character).corners;
    return (corners[0] + corners[2]) / 2;
  }

  Player player;
};

TEST_F(TextTest, EveryScriptHasItsLetters) {
  for (const char* text : {"Hello, world! 1+2=3", "Çok güzel, naïve œuvre", "Привет, ёжик №5", "გამარჯობა, მეგობარო!",
                           "ᲒᲐᲛᲐᲠᲯᲝᲑᲐ", "مرحبا، كيف الحال؟", "“Good” – it’s 5 €…"}) {
    Ref<Label> label = Make(text);
    for (auto& character : label->Characters()) EXPECT_EQ(character.visible, character.code != ' ') << text;
  }
  EXPECT_TRUE(player.warnings.empty()) << player.warnings[0];
}

TEST_F(TextTest, ArabicRunsFromTheRightAndItsNumbersFromTheLeft) {
  Ref<Label> label = Make("عدد 12 و ab");  // letters 0 to 2, digits 4 and 5, Latin 9 and 10
  EXPECT_GT(Left(label, 0), Left(label, 1));
  EXPECT_GT(Left(label, 2), Left(label, 5));
  EXPECT_LT(Left(label, 4), Left(label, 5));
  EXPECT_GT(Left(label, 4), Left(label, 7));
  EXPECT_GT(Left(label, 7), Left(label, 10));
  EXPECT_LT(Left(label, 9), Left(label, 10));

  Ref<Label> latinFirst = Make("ab عدد!");
  EXPECT_LT(Left(latinFirst, 0), Left(latinFirst, 5));
  EXPECT_GT(Left(latinFirst, 3), Left(latinFirst, 5));
  EXPECT_GT(Left(latinFirst, 6), Left(latinFirst, 3)) << "the paragraph runs from the left";
}

TEST_F(TextTest, ArabicLettersJoinAcrossColours) {
  float alone = Make("ب")->TextSize().x;
  float joined = Make("ببب")->TextSize().x;
  EXPECT_LT(joined, alone * 2.5f);
  EXPECT_FLOAT_EQ(Make("ب<color=red>ب</color>ب")->TextSize().x, joined);
}

TEST_F(TextTest, ArabicLooksAsLargeAsLatinAndItsLinesKeepTheirDistance) {
  auto height = [](const Ref<Label>& label) {
    auto& corners = label->Characters().at(0).corners;
    return corners[3].y - corners[0].y;
  };
  EXPECT_NEAR(height(Make("سد")) / height(Make("xx")), 1, 0.06f);

  Ref<Label> lines = Make("ج\nا");  // one reaches far down, the other far up
  EXPECT_GT(lines->Characters().at(0).corners[0].y, lines->Characters().at(2).corners[3].y);
}

TEST_F(TextTest, WrapsBetweenWords) {
  Ref<Label> label = Make("one two three\nfour", {2.6f, 0});
  std::vector<int> lines;
  for (auto& character : label->Characters()) {
    lines.push_back(character.line);
    if (character.visible) {
      EXPECT_GE(character.corners[0].x, -1.3f);
      EXPECT_LE(character.corners[1].x, 1.3f);
    }
  }
  EXPECT_EQ(lines, (std::vector<int>{0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3}));
  EXPECT_FLOAT_EQ(label->TextSize().y, 4);

  label->wrap = false;
  EXPECT_FLOAT_EQ(label->TextSize().y, 2);
  label->wrap = true;
  label->text = "Donaudampfschiff";  // one word: cut rather than led out of its area
  EXPECT_GT(label->TextSize().y, 1);
  EXPECT_LE(label->TextSize().x, 2.61f);
}

TEST_F(TextTest, AreaAsWideAsTheTextDoesNotBreakIt) {
  for (const char* text : {"Well done!", "ყოჩაღ, ბიჭო", "أحسنت يا بطل"}) {
    for (float size : {0.3f, 1.0f, 1.7f}) {
      Ref<Label> label = Make(text);
      label->fontSize = size;
      label->area = {label->TextSize().x, 0};
      EXPECT_FLOAT_EQ(label->TextSize().y, size) << text;
    }
  }
}

TEST_F(TextTest, BestFitShrinksOnlyAsFarAsNeeded) {
  Ref<Label> label = Make("Elephant", {2, 1});
  label->bestFit = true;
  EXPECT_LE(label->TextSize().x, 2);
  EXPECT_GT(label->TextSize().x, 1.95f) << "and not further";
  EXPECT_EQ(label->Characters().back().line, 0) << "rather smaller than cut";

  label->area = {20, 1};
  EXPECT_EQ(label->ShownFontSize(), 1);
  label->area = {0.1f, 0.1f};
  EXPECT_EQ(label->ShownFontSize(), label->minFontSize);
}

TEST_F(TextTest, MarkupIsTakenOutAndAllElseIsShown) {
  const std::pair<const char*, std::u32string> table[] = {
      {"a<b>b</b>c", U"abc"},
      {"<color=#ff8800>x</color><color=red>y", U"xy"},
      {"<size=150%>x</size>", U"x"},
      {"<link=\"more\">x</link>", U"x"},
      {"a<br>b", U"a\nb"},
      {"<b><i>x</b>y</i>z</i>", U"xyz"},
      {"1 < 2 > 0", U"1 < 2 > 0"},
      {"I <3 you", U"I <3 you"},
      {"<color=nothing>x", U"<color=nothing>x"},
      {"<wrong>x", U"<wrong>x"},
      {"x<b", U"x<b"},
      {"a\tb\r\nc", U"a b\nc"},
      {"cut \xE1\x83", U"cut ?"},
  };
  for (auto& [text, shown] : table) EXPECT_EQ(Shown(Make(text)), shown) << text;

  Ref<Label> plain = Make("<b>x</b>");
  plain->rich = false;
  EXPECT_EQ(Shown(plain), U"<b>x</b>");
}

TEST_F(TextTest, TagsChangeColourSizeAndWeight) {
  Ref<Label> label = Make("a<color=#ff0000>b</color>c");
  label->color = {0, 0, 1, 0.5f};
  label->Characters()[2].color = {1, 1, 1, 0};
  auto quads = Drawn(label);
  ASSERT_EQ(quads.size(), 3u);
  EXPECT_EQ(quads[0][0].color, PackColor({0, 0, 1, 0.5f}));
  EXPECT_EQ(quads[1][0].color, PackColor({1, 0, 0, 0.5f})) << "the tag's colour, faded with the label";
  EXPECT_EQ(quads[2][0].color, 0u);

  EXPECT_FLOAT_EQ(Make("<size=200%>a")->TextSize().x, Make("a")->TextSize().x * 2);
  EXPECT_FLOAT_EQ(Make("<size=0.5>a")->TextSize().y, 0.5f);
  EXPECT_NE(Make("<b>mmm</b>")->TextSize().x, Make("mmm")->TextSize().x);
}

TEST_F(TextTest, LinksAreFoundWhereTheyAreSeen) {
  Ref<Label> label = Make("see <link=terms>terms</link> or <link=\"help me\">help</link>");
  label->transform->SetPosition(Vec2{3, -2});
  label->transform->SetAngle(90);
  auto at = [&](size_t character) { return Vec2(label->transform->ToWorld(Middle(label, character))); };
  EXPECT_EQ(label->LinkIndexAt(at(0)), -1);
  EXPECT_EQ(label->LinkIndexAt(at(5)), 0);
  EXPECT_EQ(label->LinkIndexAt(at(14)), 1);
  EXPECT_EQ(label->LinkIndexAt({50, 50}), -1);
}

TEST_F(TextTest, MovedCornersCarryLetterAndOutline) {
  Ref<Label> label = Make("ab");
  label->outlineWidth = 0.05f;
  auto before = Drawn(label);
  ASSERT_EQ(before.size(), 4u) << "outlines first, then the letters";
  for (Vec2& offset : label->Characters()[1].offsets) offset = {2, 3};
  label->area = {10, 1};  // laid out again, but the text is the same
  auto after = Drawn(label);
  for (size_t quad = 0; quad < 4; ++quad) {
    Vec2 moved = after[quad][2].position - before[quad][2].position;
    EXPECT_NEAR(moved.x, quad % 2 ? 2 : 0, 1e-4f);
    EXPECT_NEAR(moved.y, quad % 2 ? 3 : 0, 1e-4f);
  }
  label->text = "cd";
  EXPECT_EQ(label->Characters()[1].offsets[0], Vec2());
  label->fontSize = 0;
  EXPECT_TRUE(Drawn(label).empty());
}

TEST_F(TextTest, IsSeenThoughItGrewFromNothing) {
  Ref<Label> label = Make("a b");
  label->fontSize = 0;
  label->LocalBounds();  // whoever draws asks first whether it is in view
  label->fontSize = 1;
  EXPECT_EQ(Drawn(label).size(), 2u);
}

TEST_F(TextTest, FillsItsRectangleInTheInterface) {
  Ref<RectTransform> rect = CreateUi("Label", nullptr);
  rect->SetPivot({0, 0});
  rect->SetSize({4, 2});
  Ref<Label> label = rect->object->Add<Label>();
  label->text = "x";
  label->align = TextAlign::Right;
  label->anchor = TextAnchor::Top;
  Rect bounds = label->LocalBounds();
  EXPECT_FLOAT_EQ(bounds.Max().x, 4);
  EXPECT_FLOAT_EQ(bounds.Max().y, 2);
}

TEST_F(TextTest, TextsFollowTheLanguage) {
  int changes = 0;
  Texts::OnLanguageChanged().Add([&] { ++changes; });
  Texts::SetLanguage("en");
  std::string english = Texts::Get("TEXT_LOADING");
  Texts::SetLanguage("ka");
  Texts::SetLanguage("ka");
  EXPECT_NE(Texts::Get("TEXT_LOADING"), english);
  EXPECT_EQ(Texts::Get("No such key"), "No such key");
  EXPECT_FALSE(Texts::Has("No such key"));
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(player.errors.empty());
  Texts::SetLanguage("xx");
  EXPECT_EQ(Texts::Language(), "ka");
  EXPECT_EQ(player.errors.size(), 1u);
}

}  // namespace lumo
