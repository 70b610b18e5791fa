/*
 * Takes the preference file through saving, loading, damage and failure. PlayerPreferences holds
 * the values in memory, Save writes them to one file and Initialize replaces them with what the
 * file holds; ObjectGraph reads the bytes and throws on what it can't follow. Saves can overlap,
 * so the tests step the player before they judge the file or the error texts.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/unused/preference_file/object_graph.h"
#include "framework/unused/preference_file/player_preferences.h"
#include "framework/unused/preference_file/serialization_tester.h"

namespace lumo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

static const std::string kFile = "PlayerPreferences.dat";

// The state is read back from the log, so this returns the last info line, the one that LogState
// has just written.
static std::string State(Player& player) {
  PlayerPreferences::LogState();
  return player.infos.back();
}

static std::string Saved() {
  std::string bytes;
  Files::Read(kFile, bytes);
  return bytes;
}

TEST(PreferenceFile, GivesBackWhatWasSaved) {
  Player player;
  EXPECT_EQ(PlayerPreferences::PrefLoadError(), "") << "there was no file yet";
  PlayerPreferences::Initialize();
  EXPECT_NE(PlayerPreferences::PrefLoadError(), "") << "an empty file holds no store";

  PlayerPreferences::SetBool("brave", true);
  // A bool and an int may share a name: each kind has its own entry, and both are checked below.
  PlayerPreferences::SetInt("brave", 5);
  PlayerPreferences::SetInt("coins", -7);
  PlayerPreferences::SetFloat("speed", 0.1f);
  // The last letter takes three bytes in UTF-8, so the text is 303 bytes long: too long for a
  // length of one byte, and longer in bytes than in letters.
  PlayerPreferences::SetString("long", std::string(300, 'x') + "ა");
  EXPECT_EQ(PlayerPreferences::GetInt("new", 3), 3);
  std::string before = State(player);
  EXPECT_THAT(before, HasSubstr("brave lives at True.\ncoins lives at -7.\nspeed lives at 0.1.\nlong lives at xxx"));

  PlayerPreferences::Save();
  PlayerPreferences::SetInt("coins", 8);
  PlayerPreferences::Save();
  PlayerPreferences::SetInt("coins", 9);
  PlayerPreferences::Save();
  // Read before any frame has passed, so the last values can't all be in it yet; three frames
  // later the file holds 9.
  std::string first = Saved();
  player.Step(3);
  EXPECT_NE(Saved(), first) << "one more save follows those that came meanwhile";
  // Bytes behind the end of the store must not disturb the reading.
  Files::Write(kFile, Saved() + "left over");
  // This 10 is not saved, so Initialize has to bring back the 9.
  PlayerPreferences::SetInt("coins", 10);
  PlayerPreferences::Initialize();
  EXPECT_EQ(PlayerPreferences::PrefLoadError(), "");
  EXPECT_EQ(PlayerPreferences::GetInt("coins", 0), 9);
  EXPECT_EQ(PlayerPreferences::GetInt("brave", 0), 5);
  // One character less: "-7" has become "9".
  EXPECT_EQ(State(player).size(), before.size() - 1);
}

TEST(PreferenceFile, DamageIsFoundOut) {
  Player player;
  PlayerPreferences::SetInt("a", 1);
  PlayerPreferences::SetString("b", "text");
  PlayerPreferences::Save();
  std::string good = Saved();
  // Every shorter beginning of a good file must throw, the empty one included.
  for (size_t length = 0; length < good.size(); ++length)
    EXPECT_THROW(ObjectGraph(good.substr(0, length)), std::runtime_error) << length;
  for (size_t at = 0; at < good.size(); ++at) {  // any byte may be wrong: it reads or it throws
    for (int wrong : {0, 1, 9, 127, 255}) {
      std::string bad = good;
      bad[at] = static_cast<char>(wrong);
      // Only a runtime_error counts as a refusal; any other exception ends the test as a failure.
      try {
        ObjectGraph graph(bad);
      } catch (const std::runtime_error&) {
      }
    }
  }
  ObjectGraphWriter deep(1);
  for (int id = 1; id < 100'000; ++id) deep.List(id, 1, "");
  EXPECT_THROW(ObjectGraph(deep.End()), std::runtime_error) << "it must not use up the stack";
}

TEST(PreferenceFile, AFailedSaveTellsWhyUntilTheNext) {
  Player player;
  Files::Delete(kFile);
  // A file inside makes the path a folder, so the store can't be written there. Two failed saves
  // in a row leave one error line.
  Files::Write(kFile + "/in the way", "");
  PlayerPreferences::SetInt("a", 1);
  PlayerPreferences::Save();
  PlayerPreferences::Save();
  player.Step(3);
  EXPECT_NE(PlayerPreferences::PrefSaveError(), "");
  EXPECT_THAT(player.errors, ElementsAre("Failed to serialize. Reason: " + PlayerPreferences::PrefSaveError()));
  // The folder has to be emptied before it can be deleted itself.
  Files::Delete(kFile + "/in the way");
  Files::Delete(kFile);
  PlayerPreferences::Save();
  player.Step(3);
  EXPECT_EQ(PlayerPreferences::PrefSaveError(), "");
  EXPECT_NE(Saved(), "");
}

TEST(PreferenceFile, ATrialInTheFieldTellsWhenBothStoresWereWritten) {
  Player player;
  ASSERT_TRUE(player.LoadScene("TestMain"));
  SceneObject::Create("Tester")->Add<SerializationTester>();
  // Long enough for both trials, t1 and t2, to finish and report.
  player.Wait(11.5f);
  std::string events;
  Files::Read("cloud/events.jsonl", events);
  for (const char* property : {"app_pp_test_t1", "custom_pp_test_t1", "app_pp_test_t2", "custom_pp_test_t2"})
    EXPECT_THAT(events, HasSubstr(property));
  EXPECT_THAT(events, Not(HasSubstr("error")));
  EXPECT_EQ(PlayerPreferences::GetInt("player_pref_save_test_key_t2", 0), 1);
  EXPECT_GT(Saved().size(), 3000);
}

}  // namespace lumo
