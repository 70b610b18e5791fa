#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "test_folder.h"

namespace lumo {

class ShapeTweaks : public DataAsset {
  FIELDS(Asset, count, next, parts)
 public:
  int count = 0;
  Ref<ShapeTweaks> next;
  std::vector<Ref<ShapeTweaks>> parts;
  int nextCountAtLoad = -1;
  static inline int released = 0;

  void OnLoaded() override { nextCountAtLoad = next ? next->count : -1; }
  void OnReleased() override { ++released; }
};
REGISTER_TYPE(ShapeTweaks)

class Stamp : public Asset {
 public:
  static inline int alive = 0;
  Stamp() { ++alive; }
  ~Stamp() override { --alive; }
};

class AssetsTest : public testing::Test {
 protected:
  void Start() { app = std::make_unique<App>(folder.Quiet()); }
  void WriteData(const std::string& file, const std::string& text) { folder.Write("content/data/" + file, text); }

  TestFolder folder;
  std::unique_ptr<App> app;
};

TEST_F(AssetsTest, OneObjectHoweverItIsReached) {
  WriteData(
      "shapes/TestRound.json",
      R"({"type": "ShapeTweaks", "count": 3, "next": "TestSquare", "parts": [{"type": "ShapeTweaks", "count": 9}]})");
  WriteData("TestSquare.json", R"({"type": "ShapeTweaks", "count": 4, "next": "shapes/TestRound"})");
  Start();
  Ref<ShapeTweaks> round = Assets::Find<ShapeTweaks>("TestRound");
  ASSERT_TRUE(round);
  EXPECT_EQ(round->parts.at(0)->count, 9);
  EXPECT_EQ(round->next->next, round);
  EXPECT_EQ(round->nextCountAtLoad, 4);
  EXPECT_EQ(round->next->nextCountAtLoad, 3) << "told before all it refers to was read";
  for (auto* address : {"shapes/TestRound", "data/shapes/TestRound.json", "TestRound.json"})
    EXPECT_EQ(Assets::Find<ShapeTweaks>(address), round) << address;

  round->count = 7;
  round = nullptr;
  Assets::FreeUnused();
  app->Step();
  EXPECT_EQ(Assets::Find<ShapeTweaks>("TestRound")->count, 7) << "what a run changes lasts for the run";
  app = nullptr;
  EXPECT_EQ(ShapeTweaks::released, 3);
}

TEST_F(AssetsTest, BrokenContentNamesFileAndLine) {
  const std::vector<std::array<std::string, 3>> table = {
      {"Typo", "{\"type\": \"ShapeTweaks\",\n\"cuont\": 3}", "data/Typo.json:2: "},
      {"Cut", "{\"type\": \"ShapeTweaks\",\n\n\"count\": ", "data/Cut.json:3: "},
      {"NoType", "{\n\"type\": \"ShapeTwaeks\"}", "data/NoType.json:2: "},
      {"Untyped", "\n{\"count\": 3}", "data/Untyped.json:2: a data asset needs a \"type\""},
      {"NoFriend", "{\"type\": \"ShapeTweaks\",\n\"next\": \"Nobody\"}", "data/NoFriend.json:2: "},
  };
  for (auto& [name, text, message] : table) WriteData(name + ".json", text);
  Start();
  for (auto& [name, text, message] : table) {
    auto load = Assets::Load<ShapeTweaks>(name);
    app->Step();
    EXPECT_TRUE(load.IsDone());
    EXPECT_FALSE(load.Succeeded());
    EXPECT_NE(load.Error().find(message), std::string::npos) << load.Error();
    EXPECT_THROW(Assets::Find<ShapeTweaks>(name), DataError) << "a broken asset is not kept half read";
  }
}

TEST_F(AssetsTest, LoadsAreDoneInTheNextFrame) {
  WriteData("TestB.json", R"({"type": "ShapeTweaks", "count": 2, "labels": ["test_small"]})");
  WriteData("TestA.json", R"({"type": "ShapeTweaks", "count": 1, "labels": ["test_small", "red"]})");
  WriteData("TestC.json", R"({"type": "ShapeTweaks", "count": 3, "labels": ["red"]})");
  Start();
  auto list = Assets::Load<ShapeTweaks>(std::vector<std::string>{"TestC", "TestA"});
  auto label = Assets::LoadLabel<ShapeTweaks>("test_small");
  auto missing = Assets::Load<ShapeTweaks>("Nobody");
  auto released = Assets::Load<ShapeTweaks>("TestA");
  int calls = 0, callsAfterRelease = 0;
  list.OnDone([&] { ++calls; });
  released.OnDone([&] { ++callsAfterRelease; });
  released.Release();
  EXPECT_FALSE(list.IsDone());
  app->Step();
  ASSERT_TRUE(list.Succeeded());
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(callsAfterRelease, 0);
  EXPECT_EQ(list.Results().at(0)->count, 3);
  EXPECT_EQ(list.Results().at(1)->count, 1);
  ASSERT_EQ(label.Results().size(), 2u);
  EXPECT_EQ(label.Results()[0]->name, "TestA");
  EXPECT_TRUE(missing.IsDone());
  EXPECT_FALSE(missing.Succeeded());
  EXPECT_FALSE(released.Succeeded());
  list.Release();
  list.Release();
  EXPECT_TRUE(list.IsReleased());
}

TEST_F(AssetsTest, FreesWhatNothingRefersTo) {
  Start();
  RegisterAssetLoader(typeid(Stamp), [](const std::string& name) -> std::unique_ptr<Asset> {
    return name == "star" || name == "moon" ? std::make_unique<Stamp>() : nullptr;
  });
  Ref<Stamp> star = Assets::Find<Stamp>("stamps/star.png");
  Assets::Find<Stamp>("moon");
  EXPECT_EQ(star, Assets::Find<Stamp>("star"));
  EXPECT_FALSE(Assets::Find<Stamp>("sun"));
  Assets::Add(std::make_unique<Stamp>());
  for (auto* nothing : {"", "stamps/"}) EXPECT_FALSE(Assets::Find<Stamp>(nothing)) << "made by code, without a name";
  EXPECT_EQ(Stamp::alive, 3);
  Assets::FreeUnused();
  EXPECT_EQ(Stamp::alive, 3) << "it is a request";
  app->Step();
  EXPECT_EQ(Stamp::alive, 1);
  EXPECT_TRUE(star);
}

TEST_F(AssetsTest, FilesOfTheContent) {
  folder.Write("content/list.json", "source");
  folder.Write("build/content/list.json", "made");
  folder.Write("build/content/test_sounds/a.ogg", "");
  folder.Write("content/test_sounds/b.ogg", "");
  folder.Write("private.txt", "");
  Start();
  EXPECT_EQ(Assets::ReadFile("list.json"), "made");
  EXPECT_EQ(Assets::FilesIn("test_sounds", ".ogg").size(), 2u);
  EXPECT_FALSE(Assets::FileExists("../private.txt"));
  EXPECT_THROW(Assets::ReadFile("nothing.json"), DataError);
}

TEST_F(AssetsTest, FilesAreFoundByKindAndNameInAnyFolder) {
  folder.Write("content/farm/cow/test_notes/moo.txt", "moo");
  folder.Write("content/farm/my_test_notes/baa.txt", "baa");
  Start();
  EXPECT_EQ(Assets::ReadFile("test_notes/moo.txt"), "moo");
  EXPECT_FALSE(Assets::FileExists("test_notes/baa.txt"));
  EXPECT_EQ(Assets::FilesIn("test_notes", ".txt"), std::vector<std::string>{"farm/cow/test_notes/moo.txt"});
}

namespace Farm {
struct Cart : DataAsset {};
namespace Cow {
struct Cart : DataAsset {};
}  // namespace Cow
}  // namespace Farm
namespace Mine {
struct Cart : DataAsset {};
}  // namespace Mine

TEST(Data, AKeyMayNotStandTwiceInAnObjectOfAnySize) {
  for (int count : {2, 32, 50'000}) {
    std::string members;
    for (int i = 0; i < count; ++i) members += "\"k" + std::to_string(i) + "\": {\"k0\": 1}, ";
    EXPECT_EQ(Data::Parse("{" + members + "\"last\": 1}").Size(), count + 1u);
    EXPECT_THROW(Data::Parse("{" + members + "\"k0\": 1}"), DataError) << count;
    EXPECT_THROW(Data::Parse("{" + members + "\"last\": 1, \"last\": 2}"), DataError) << count;
  }
}

TEST(Types, ContentGetsTheTypeWhoseCodeLiesBesideIt) {
  TypeInfo::Register("Cart", DescribeType<Farm::Cart>, "src/farm/cart.cpp");
  TypeInfo::Register("Cart", DescribeType<Farm::Cow::Cart>, "src/farm/cow.cpp");
  TypeInfo::Register("Cart", DescribeType<Mine::Cart>, "src/mine/cart.cpp");
  struct Case {
    const char *name, *file, *found;
  } cases[] = {
      {"Cart", "farm/cow/scenes/Cow.json", "Farm::Cow::Cart"},
      {"Cart", "mine/scenes/Pit.json", "Mine::Cart"},
      {"Cow::Cart", "mine/scenes/Pit.json", "Farm::Cow::Cart"},
  };
  for (auto& each : cases) EXPECT_EQ(TypeInfo::Find(each.name, each.file)->name, each.found) << each.file;
  for (const char* doubtful : {"common/scenes/Road.json", "farm/cowboy/scenes/Cowboy.json"})
    EXPECT_THROW(TypeInfo::Find("Cart", doubtful), DataError) << doubtful;
  EXPECT_FALSE(TypeInfo::Find("ow::Cart"));
}

}  // namespace lumo
