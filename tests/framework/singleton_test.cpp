#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/scriptable_config.h"

namespace lumo {

using testing::ElementsAre;

class Choir : public GenericSingletonClass<Choir> {
  FIELDS(SingletonClass)
  static inline std::vector<std::string> told;
  void OnInstanceAwake() override { told.push_back("wake " + Name()); }
  void OnInstanceDestroy() override { told.push_back("end " + Name()); }
};
REGISTER_TYPE(Choir)

class Singletons : public testing::Test {
 protected:
  Singletons() { Choir::told.clear(); }
  Player player;
};

TEST_F(Singletons, AreMadeOnFirstUse) {
  EXPECT_FALSE(Choir::IsInitialized());
  EXPECT_TRUE(Choir::told.empty());
  Ref<Choir> choir = Choir::Instance();
  EXPECT_EQ(choir->Name(), "Choir  Auto Generated Singleton");
  EXPECT_EQ(Choir::Instance(), choir);
  EXPECT_THAT(Choir::told, ElementsAre("wake Choir  Auto Generated Singleton"));
}

TEST_F(Singletons, TheFirstToWakeStays) {
  Ref<SceneObject> first = SceneObject::Create("First"), second = SceneObject::Create("Second");
  Ref<Choir> choir = first->Add<Choir>();
  second->Add<Choir>();
  EXPECT_FALSE(second);
  EXPECT_EQ(Choir::Instance(), choir);
  EXPECT_THAT(Choir::told, ElementsAre("wake First", "end Second"));
  EXPECT_THAT(player.warnings, ElementsAre("Removing Duplicate Instance Of Choir"));
  Destroy(first);
  EXPECT_FALSE(Choir::IsInitialized());
  EXPECT_NE(Choir::Instance(), choir);
}

TEST_F(Singletons, OneThatSleepsInAHiddenObjectIsFound) {
  Ref<SceneObject> hidden = SceneObject::Create("Hidden");
  hidden->SetActive(false);
  Ref<Choir> choir = hidden->Add<Choir>();
  EXPECT_EQ(Choir::Instance(), choir);
  EXPECT_TRUE(Choir::told.empty());
  hidden->SetActive(true);
  EXPECT_THAT(Choir::told, ElementsAre("wake Hidden"));
}

TEST_F(Singletons, OutliveTheirSceneOnlyWhenTold) {
  for (bool isKept : {false, true}) {
    ASSERT_TRUE(player.LoadScene("Backdrop"));
    Ref<SceneObject> object = SceneObject::Create("Stage");
    object->SetActive(false);
    Ref<Choir> choir = object->Add<Choir>();
    choir->_dontDestroyOnLoad = isKept;
    object->SetActive(true);
    SceneOperation load = Scenes::LoadAlone("TestMain");
    player.WaitUntil([&] { return load.IsDone(); });
    EXPECT_EQ(Choir::IsInitialized(), isKept);
  }
}

class ChoirConfig : public ScriptableConfig<ChoirConfig> {
  FIELDS(DataAsset, songs)
  int songs = 0, initialized = 0;
  void Initialize() override {
    ScriptableConfigBase::Initialize();
    ++initialized;
  }
};
REGISTER_TYPE(ChoirConfig)

TEST(Configurations, AreLoadedOnceByTheirClassName) {
  Player player;
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(ChoirConfig::DefaultInstance("Nowhere"));
  std::string line = "Unable to load T from Resources path: \"Nowhere\"";
  EXPECT_THAT(player.errors, ElementsAre(line, line));
  for (auto name : {"", "Nowhere"}) {
    Ref<ChoirConfig> config = ChoirConfig::DefaultInstance(name);
    ASSERT_TRUE(config);
    EXPECT_EQ(config->songs, 3);
    EXPECT_EQ(config->initialized, 1);
  }
}

}  // namespace lumo
