#include <gmock/gmock.h>
#include <sys/stat.h>
#include <unistd.h>

#include <thread>

#include "engine/phases.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "test_folder.h"

namespace lumo {

class StorageTest : public testing::Test {
 protected:
  StorageTest() { Restart(); }
  void Restart() { StartStorage(folder.Quiet()); }
  TestFolder folder;
};

TEST_F(StorageTest, PreferencesLastAcrossRuns) {
  Preferences::SetInt("played", 3);
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetFloat("whole", 2);
  Preferences::SetString("pet", "კატა\n\"\xff");
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  Preferences::Save();
  Preferences::SetInt("played", 4);  // never saved
  Restart();
  EXPECT_EQ(Preferences::GetInt("played"), 3);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Preferences::GetFloat("whole"), 2);
  EXPECT_EQ(Preferences::GetString("pet").substr(0, 14), "კატა\n\"") << "one bad byte must not cost the rest";
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::GetInt("pet", 5), 5) << "kept as another kind";
  Preferences::DeleteAll();
  EXPECT_FALSE(Preferences::Has("played"));
}

TEST_F(StorageTest, PreferencesAreSavedWheneverTheAppIsLeft) {
  std::unique_ptr<App> app;
  std::pair<const char*, std::function<void()>> ways[] = {{"paused", [] { App::SetPaused(true); }},
                                                          {"out of focus", [] { App::SetFocused(false); }},
                                                          {"ended", [&] { app = nullptr; }}};
  for (auto& [what, leave] : ways) {
    app = std::make_unique<App>(folder.Quiet());
    Preferences::SetString("left", what);
    leave();
    Restart();
    EXPECT_EQ(Preferences::GetString("left"), what);
  }
}

TEST_F(StorageTest, AFileCutOffHalfWayFallsBackToTheLastGoodOne) {
  Preferences::SetInt("stars", 1);
  Preferences::Save();
  Preferences::SetInt("stars", 2);
  Preferences::Save();
  std::string whole = folder.Read("data/preferences.json");
  for (size_t length = 0; length + 1 < whole.size(); length += 5) {
    folder.Write("data/preferences.json", whole.substr(0, length));
    Restart();
    ASSERT_EQ(Preferences::GetInt("stars"), 1) << "cut off after " << length;
  }
  Preferences::SetInt("moons", 1);
  Preferences::Save();
  folder.Write("data/preferences.json", "");
  Restart();
  EXPECT_EQ(Preferences::GetInt("stars"), 1) << "the damaged file took the good one's place";
}

TEST_F(StorageTest, ADamagedFileThatCanStillBeReadIsNotBelievedOverTheLastGoodOne) {
  for (int stars : {111, 222}) {
    Preferences::SetInt("stars", stars);
    Preferences::Save();
  }
  const std::string whole = folder.Read("data/preferences.json");
  for (size_t at = 0; at < whole.size(); ++at) {
    std::string damaged = whole;
    damaged[at] ^= 1;
    folder.Write("data/preferences.json", damaged);
    Restart();
    ASSERT_THAT(Preferences::GetInt("stars"), testing::AnyOf(111, 222)) << damaged;
  }
  for (const char* emptied : {"{}", "{\"values\": {}}"}) {
    folder.Write("data/preferences.json", emptied);
    Restart();
    EXPECT_EQ(Preferences::GetInt("stars"), 111) << emptied;
  }
  std::filesystem::remove(folder.path / "data/preferences.backup.json");
  folder.Write("data/preferences.json", "{\"values\": {\"stars\": 3}}");
  Restart();
  EXPECT_EQ(Preferences::GetInt("stars"), 3) << "from before files had a sum";
}

TEST_F(StorageTest, SecretsAreNotReadable) {
  Preferences::SetSecret("token", "sesame-open");
  Preferences::Save();
  EXPECT_EQ(folder.Read("data/preferences.json").find("sesame"), std::string::npos);
  struct stat key;
  ASSERT_EQ(stat((folder.path / "data/secret.key").c_str(), &key), 0);
  EXPECT_EQ(key.st_mode & 0777, 0600u);
  Restart();
  EXPECT_EQ(Preferences::GetSecret("token"), "sesame-open");
  EXPECT_EQ(Preferences::GetString("token", "none"), "none");
  folder.Write("data/secret.key", std::string(32, 'x'));
  Restart();
  EXPECT_EQ(Preferences::GetSecret("token"), "");
}

TEST_F(StorageTest, PathsStayInTheDataFolder) {
  folder.Write("outside.txt", "private");
  folder.Write("data/inside.txt", "mine");
  std::string bytes;
  std::string absolute = (folder.path / "outside.txt").string();
  for (std::string path : {"../outside.txt", "a/../../outside.txt", "./../outside.txt", "..", absolute.c_str()}) {
    EXPECT_FALSE(Files::Read(path, bytes)) << path;
    EXPECT_FALSE(Files::Write(path, "x")) << path;
    EXPECT_FALSE(Files::Delete(path)) << path;
    EXPECT_FALSE(Files::Exists(path)) << path;
  }
  EXPECT_EQ(folder.Read("outside.txt"), "private");
  EXPECT_TRUE(Files::Read("a/../inside.txt", bytes));
  EXPECT_EQ(bytes, "mine");
}

TEST_F(StorageTest, WritesLeaveTheOldFileOrTheNewOne) {
  EXPECT_TRUE(Files::Write("gallery/b.png", "b"));
  EXPECT_TRUE(Files::Write("gallery/a.png", "a"));
  folder.Write("data/gallery/c.png.1-1.unfinished", "half");
  EXPECT_EQ(Files::List("gallery"), (std::vector<std::string>{"a.png", "b.png"}));
  std::string error;
  EXPECT_FALSE(Files::Write("gallery", "a folder stands here", &error));
  EXPECT_NE(error, "");
  EXPECT_EQ(Files::List("").size(), 1u) << "the temporary file is gone";
  EXPECT_GT(Files::ModifiedAt("gallery/a.png"), 1e9);
  EXPECT_EQ(Files::ModifiedAt("gallery/none.png"), 0);
}

TEST_F(StorageTest, WhatAKilledSaveLeftGoesAtTheNextStart) {
  const std::string running = "data/gallery/a.png.1-1.unfinished";  // process 1 always runs
  for (auto& file : {std::string("data/a.json.999999999-1.unfinished"), running,
                     "data/gallery/b.png." + std::to_string(getpid()) + "-7.unfinished"})
    folder.Write(file, "half");
  Restart();
  std::vector<std::string> left;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder.path / "data"))
    if (entry.is_regular_file()) left.push_back(entry.path().lexically_relative(folder.path));
  EXPECT_EQ(left, std::vector{running});
}

TEST_F(StorageTest, TheLastOfManyWritesWins) {
  AppOptions options = folder.Quiet();
  options.stepped = false;
  App app(options);
  int done = 0;
  for (int i = 0; i < 50; ++i)
    Files::WriteLater("picture", std::to_string(i), [&](bool isWritten) { done += isWritten; });
  Files::WriteLater("../picture", "x", [&](bool isWritten) { done += !isWritten; });
  for (int i = 0; i < 1000 && done < 51; ++i) {
    app.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  EXPECT_EQ(done, 51);
  EXPECT_EQ(folder.Read("data/picture"), "49");
}

TEST_F(StorageTest, DeletedRecordsStayAway) {
  AppOptions options = folder.Quiet();
  options.stepped = false;
  for (int run = 0; run < 20; ++run) {
    App app(options);
    for (int line = 0; line < 5; ++line) Files::AppendLater("events.jsonl", "private\n", 1 << 20);
    Files::Delete("events.jsonl");
  }
  EXPECT_FALSE(std::filesystem::exists(folder.path / "data/events.jsonl")) << folder.Read("data/events.jsonl");
}

TEST_F(StorageTest, AChangeOutlivesAKillAFewSecondsLater) {
  Player player(folder.Quiet());
  for (int second = 0; second < 3; ++second) {  // further changes don't put it off
    Preferences::SetInt("wins " + std::to_string(second), 1);
    player.Wait(1);
  }
  Restart();
  EXPECT_EQ(Preferences::GetInt("wins 0"), 1);
}

}  // namespace lumo
