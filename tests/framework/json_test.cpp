/*
 * Covers reading objects from JSON text, from preferences and from files, and a few text helpers.
 * Bag has defaults in its fields, so the tests can tell what was read from what was left alone.
 * The player's list of warnings shows which failures are reported and which stay silent.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/json_handler.h"
#include "framework/unused/json_file_loader.h"

namespace lumo {

using testing::ElementsAre;
using testing::HasSubstr;

struct Bag {
  std::string owner = "bear";
  int size = 2;
  std::vector<std::string> things{"hat", "ball"};
  RECORD(owner, size, things)
};
const char* const kBag = R"({"owner":"bear","size":2,"things":["hat","ball"]})";

TEST(Json, FillsWhatTheTextHolds) {
  Player player;
  Bag bag;
  // A field the text lacks keeps its value, an unknown one is passed over, and list items are
  // added behind those already there.
  EXPECT_TRUE(JsonHandler::TryPopulateObjectFromJson(R"({"size": 3, "things": ["shoe"], "colour": "red"})", bag));
  EXPECT_EQ(bag.owner, "bear");
  EXPECT_EQ(bag.size, 3);
  EXPECT_THAT(bag.things, ElementsAre("hat", "ball", "shoe"));
  // Valid JSON fails too if it is no object or a field has the wrong type. The last argument turns
  // the warning off.
  for (auto broken : {"", "{", "[1]", "5", R"({"things": 5})"})
    EXPECT_FALSE(JsonHandler::TryPopulateObjectFromJson(broken, bag, false));
  EXPECT_TRUE(player.warnings.empty());
  EXPECT_FALSE(JsonHandler::TryPopulateObjectFromJson("{", bag));
  EXPECT_THAT(player.warnings, ElementsAre(HasSubstr("Unable To Deserialize Data ")));
}

TEST(Json, UnderAPreferenceKey) {
  Player player;
  Bag bag;
  std::string text;
  // A key that isn't there counts as success: the text becomes the bag as it stands, and nothing
  // is stored.
  EXPECT_TRUE(JsonHandler::TryPopulateObjectFromPlayerPref("bag", bag, text));
  EXPECT_EQ(text, kBag);
  EXPECT_EQ(bag.things.size(), 2) << "nothing stands twice";
  EXPECT_FALSE(Preferences::Has("bag"));

  bag.owner = "\"fox\"\n";
  EXPECT_TRUE(JsonHandler::TrySaveObjectIntoPlayerPref("bag", bag, text));
  // Starts empty, so that whatever it holds afterwards came from the saved text.
  Bag read{"", 0, {}};
  EXPECT_TRUE(JsonHandler::TryPopulateObjectFromPlayerPref("bag", read, text));
  EXPECT_EQ(read.owner, bag.owner);
  EXPECT_EQ(read.things, bag.things);

  Preferences::SetString("bag", "{");
  EXPECT_FALSE(JsonHandler::TryPopulateObjectFromPlayerPref("bag", read, text));
  EXPECT_EQ(text, "");
  EXPECT_FALSE(JsonFileLoader::TryLoadJsonFile("bag", read));
  EXPECT_THAT(player.warnings, ElementsAre(HasSubstr(" from Memory, Error: "), HasSubstr("Unable To Load Json File ")));
  // An absent file fails without a warning, unlike a broken one.
  EXPECT_FALSE(JsonFileLoader::TryLoadJsonFile("absent", read));
  EXPECT_EQ(player.warnings.size(), 2);
}

TEST(Texts, Helpers) {
  EXPECT_EQ(StringUtils::FirstCharToUpper("hELLO wORLD"), "Hello world");
  EXPECT_EQ(StringUtils::FirstCharToUpper("äPFEL, ÉCLAIR"), "Äpfel, éclair");
  EXPECT_THROW(StringUtils::FirstCharToUpper(""), std::invalid_argument);
  EXPECT_EQ(StringUtils::Colorize("hi", "red"), "<color=red>hi</color>");
  EXPECT_EQ(StringUtils::Colorize("hi", "red", true), "<color=red><b>hi</b></color>");
  // Filling goes over the text once: the "{1}" put in for {0} isn't filled again, and places
  // without a value or a closing brace stay.
  EXPECT_EQ(StringUtils::Fill("{0}-{1}-{0}-{2}-{x", {"{1}", "b"}), "{1}-b-{1}-{2}-{x");
}

}  // namespace lumo
