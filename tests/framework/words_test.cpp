#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/time_utils.h"
#include "framework/ui/text/localized_text.h"
#include "framework/ui/text/text_formatting.h"
#include "framework/unused/localized_components.h"
#include "framework/unused/rich_text.h"

// Texts as they are put together, and as they change with the language.

namespace lumo {

class WordsTest : public testing::Test {
 protected:
  WordsTest() {
    player.LoadScene("TestMain");
    player.LoadScene("Words");
  }
  template <class T>
  static Ref<T> Find(const char* name) {
    return FindObject(name)->Get<T>();
  }
  Player player;
};

TEST_F(WordsTest, TemplatesAreFilledInOrder) {
  struct Case {
    const char *text, *shown;
  };
  auto filled = Find<RichTextStringFormater>("Filled");
  EXPECT_EQ(filled->GetText(), "<link=\"help\">{C}");
  for (auto& [text, shown] : {Case{"Hello {c}you{/c}", "Hello <color=#FF0000FF>you</color>"},
                              Case{"{name}{name}", "{name} <color=#FF0000FF>{name} <color=#FF0000FF>"}, Case{"", ""}}) {
    filled->UpdateText(text);
    EXPECT_EQ(filled->GetText(), shown);
  }
  filled->arrayFormatSystem = {FormatStringData::CreateNew("", "x")};
  EXPECT_THROW(filled->ReplaceString("text"), std::invalid_argument);

  for (auto& [color, shown] :
       {Case{"#00FF0080", "<color=#00FF0080>x</color>"}, Case{"no colour", "<color=#00000000>x</color>"}})
    EXPECT_EQ(RichTextColorFormatter("[a]", "[/a]", color).FormatString("[a]x[/a]"), shown);
}

TEST_F(WordsTest, AFrameGrowsWithItsText) {
  struct Case {
    const char* text;
    float width;
  };
  auto framed = Find<TextContainerProcessor>("Framed");
  for (auto& [text, width] : {Case{"ab", 1}, Case{"აბგდე", 1.9f}, Case{"12345678901234567890", 5}}) {
    framed->SetText(text);
    EXPECT_NEAR(RectOf(*framed)->Size().x, width, 1e-4f) << text;
    EXPECT_EQ(RectOf(*framed)->Size().y, 2);
  }
}

TEST_F(WordsTest, ATapOnALinkOpensItAndTellsWhich) {
  auto links = Find<TextLinkClickDetector>("Links");
  std::string tapped;
  links->onClick.Add([&](LinkIDData link) { tapped += link.LinkID; });
  for (float y : {3.4f, 2.5f}) player.Tap(Vec2{0, y});
  player.Tap(Vec2{5, 2.5f});
  EXPECT_EQ(tapped, "b");
  EXPECT_THAT(player.infos, testing::Contains("Unable to find link data with ID: 0"));
  std::string opened;
  Files::Read("device/opened_urls.json", opened);
  EXPECT_THAT(opened, testing::HasSubstr("example.com/two"));
}

TEST_F(WordsTest, FollowTheLanguage) {
  struct Case {
    const char *language, *yes;
    float size;
    bool bold;
    float x, angle;
    bool isShown;
  };
  for (auto& [language, yes, size, bold, x, angle, isShown] :
       {Case{"ka", "კი", 0.3f, true, 2, 90, false}, Case{"de", "Ja", 0.4f, false, 2, 90, true},
        Case{"en", "Yes", 0.4f, false, 1, 0, true}}) {
    LocalizationManager::SetActiveLanguage(LocalizationManager::GetLanguageFromName(language));
    EXPECT_EQ(Find<Label>("Yes")->text, yes);
    EXPECT_NEAR(Find<Label>("Sized")->fontSize, size, 1e-5f) << language;
    EXPECT_EQ(Find<Label>("Sized")->bold, bold) << language;
    EXPECT_EQ(Find<Transform>("Placed")->LocalPosition().x, x) << language;
    EXPECT_NEAR(Find<Transform>("Turned")->LocalAngles().z, angle, 0.01f) << language;
    EXPECT_EQ(static_cast<bool>(FindObject("NotGeorgian")), isShown) << language;
  }
  auto fitted = Find<Label>("Fitted");  // Georgian alone has an entry; the others leave it as it is
  EXPECT_EQ(std::tuple(fitted->fontSize, fitted->lineSpacing, fitted->bold), std::tuple(0.3f, 0.8f, true));
  EXPECT_EQ(Vec2(fitted->transform->LocalPosition()), (Vec2{1, 2}));
  EXPECT_EQ(RectOf(*fitted)->Size(), (Vec2{3, 1}));
  player.Step();
  EXPECT_EQ(Find<RectTransform>("Kept")->AnchoredPosition(), (Vec2{3, 0.5f})) << "against the row's layout";
  EXPECT_EQ(LocalizationManager::GetTranslation("TEXT_YES", "de"), "Ja") << "whatever is spoken";
}

TEST(TimeValues, InJson) {
  Player player;
  struct Case {
    const char* json;
    int64_t seconds;  // since 1970
    const char* written;
  };
  constexpr int64_t never = -62135596800;  // the first day of the calendar
  for (auto& [json, seconds, written] :
       {Case{"0", 0, R"("{\"time\":0,\"kind\":2}")"},
        Case{R"("{\"time\":1700000000,\"kind\":1}")", 1700000000, R"("{\"time\":1700000000,\"kind\":1}")"},
        Case{R"("2023-05-01 10:00:00")", 1682935200, R"("{\"time\":1682935200,\"kind\":2}")"},
        Case{R"("2023-05-01T10:00:00+02:00")", 1682928000, R"("{\"time\":1682928000,\"kind\":2}")"},
        Case{"\"soon\"", never, ""}, Case{"null", never, ""}, Case{"1.5", never, ""}}) {
    SDateTime time = SDataTypeCaster::ReadJson(Data::Parse(json), "time");
    EXPECT_EQ(time.EpochTime(), seconds) << json;
    if (*written) EXPECT_EQ(SDataTypeCaster::WriteJson(time).ToText(), written);
  }
  EXPECT_THAT(player.errors,
              testing::ElementsAre("Unable To Parse time null As SDateTime", "Unable To Parse time 1.5 As SDateTime"));
  for (auto& [json, seconds, written] : {Case{"3600", 3600, "\"3600.0\""}, Case{"\"90.0\"", 90, "\"90.0\""},
                                         Case{"\"long\"", 0, "\"0.0\""}, Case{"true", 0, "\"0.0\""}}) {
    STimeSpan span = STimeSpanTypeCaster::ReadJson(Data::Parse(json), "span");
    EXPECT_EQ(span.timeSpanInSeconds(), static_cast<double>(seconds)) << json;
    EXPECT_EQ(STimeSpanTypeCaster::WriteJson(span).ToText(), written);
  }
}

}  // namespace lumo
