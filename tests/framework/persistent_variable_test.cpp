/*
 * Checks how persistent variables sit on top of the preferences: a variable reads its key on first
 * use, writes the default if there is none, and then keeps its own copy. The tests look at both
 * sides, the variable and the stored value, and at the file on disk.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/persistent_variable.h"

namespace lumo {

TEST(PersistentVariables, FirstReadWritesTheDefaultAndHoldsForTheRun) {
  Player player;
  PersistentBoolean sound("sound", true);
  EXPECT_FALSE(sound.isInitialized());
  EXPECT_TRUE(sound);
  EXPECT_TRUE(sound.isInitialized());
  EXPECT_EQ(Preferences::GetInt("sound"), 1);

  // Two variables with one key don't hear of each other; a new one reads the store afresh.
  PersistentBoolean another("sound", true);
  another.SetValue(false);
  EXPECT_TRUE(sound) << "this one has read already";
  EXPECT_FALSE(PersistentBoolean("sound", true));
}

TEST(PersistentVariables, StoredForms) {
  Player player;
  DateTime party = DateTime::At(2026, 12, 24, 18, 30, 0, DateTimeKind::Utc), first = DateTime::At(2020, 1, 1);
  Preferences::SetInt("two", 2);
  EXPECT_FALSE(PersistentBoolean("two", true)) << "only 1 is true";
  EXPECT_EQ(PersistentInteger("two", 5), 2);
  PersistentTime("time", first).SetValue(party);
  EXPECT_EQ(Preferences::GetString("time"), "2026-12-24T18:30:00.0000000Z");
  EXPECT_EQ(PersistentTime("time", first), party);
  // Text that isn't a time gives the default but stays in the store.
  Preferences::SetString("time", "tomorrow");
  EXPECT_EQ(PersistentTime("time", first), first);
  EXPECT_EQ(Preferences::GetString("time"), "tomorrow");
}

TEST(PersistentVariables, ALockKeepsThemAsTheyAre) {
  Player player;
  // The lock is the presence of the key, not its value: 0 locks too. A locked variable without a
  // stored value gives its default and doesn't write it.
  for (auto key : {"absent_Lock", "known_Lock"}) Preferences::SetInt(key, 0);
  Preferences::SetInt("known", 7);
  for (auto& [key, value] : {std::pair("absent", 3), std::pair("known", 7)}) {
    PersistentInteger variable(key, 3);
    EXPECT_TRUE(variable.IsLocked());
    EXPECT_EQ(variable, value);
    variable.SetValue(9);
    EXPECT_EQ(variable, value);
  }
  EXPECT_FALSE(Preferences::Has("absent"));
  EXPECT_EQ(Preferences::GetInt("known"), 7);
}

TEST(PersistentVariables, ReachTheDiskOnlyWhenAsked) {
  Player player;
  auto onDisk = [] {
    std::string text;
    Files::Read("preferences.json", text);
    return text.find("stars") != std::string::npos;
  };
  PersistentInteger stars("stars", 0);
  stars.SetValue(1, false);
  EXPECT_FALSE(onDisk());
  stars.SetValue(2, true);
  EXPECT_TRUE(onDisk());
}

}  // namespace lumo
