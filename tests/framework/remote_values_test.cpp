/*
 * Checks the way of a value from the service to the game, then remote tests, experiments and core
 * variables. The service is played by a text file with one "key = value" per line: Start writes
 * it, loads the scene, hands over the settings and waits for the load. After that the tests ask
 * through the TryGet calls and read what was sent from the event file. The preferences carry
 * values from one run to the next, so a test fills them before Start to stand for an earlier run.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/core/core_variable.h"
#include "framework/core/remote/remote_config_manager.h"
#include "framework/core/remote/remote_test.h"
#include "framework/unused/experiment_debugger.h"
#include "framework/unused/experiment_kinds.h"
#include "framework/unused/remote_listener.h"
#include "moody_server.h"

namespace lumo {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class RemoteValuesTest : public testing::Test {
 protected:
  // A start of the app with what the service says.
  void Start(const std::string& values) {
    // The file has to be written first, as the load reads it. The asserts here leave Start but not
    // the test that called it.
    Files::Write("cloud/remote_values.txt", values);
    ASSERT_TRUE(player.LoadScene("TestMain"));
    RemoteConfigManager::Instance()->SetDataRemoteVariable(settings);
    ASSERT_TRUE(player.WaitUntil(RemoteConfigManager::IsLoadFinished, 20));
  }
  std::string SentEvents() {
    // A frame has to pass before logged events are in the file.
    player.Step();
    std::string events;
    Files::Read("cloud/events.jsonl", events);
    return events;
  }
  // Fails the test if the key gives no value. With tells set, the use is reported to the analytics
  // as well, which is why it is off by default.
  template <class T, class TryGet>
  T Get(TryGet tryGet, const std::string& key, bool tells = false) {
    T value{};
    EXPECT_TRUE(tryGet(key, value, tells)) << key;
    return value;
  }

  Player player;
  // The order of this list matters to the test with the wrong type: "late" comes after "speed".
  Ref<RemoteConfigSettings> settings =
      MakeAsset<RemoteConfigSettings>(R"({ "type": "RemoteConfigSettings", "_remoteVariableList": [
    { "type": "RemoteBoolVariable", "dataVariableKey": "Snow Mode", "eventName": "snow" },
    { "type": "RemoteLongVariable", "dataVariableKey": "count", "value": 3 },
    { "type": "RemoteDoubleVariable", "dataVariableKey": "speed", "value": 1.5 },
    { "type": "RemoteStringVariable", "dataVariableKey": "song", "value": "a" },
    { "type": "RemoteLongVariable", "dataVariableKey": "group", "_isUnique": true, "value": 7 },
    { "type": "RemoteLongVariable", "dataVariableKey": "late", "value": 1 } ] })");
};

TEST_F(RemoteValuesTest, ServiceThenStoreThenDefault) {
  Preferences::SetFloat("speed", 2.5f);  // from an earlier run
  Preferences::SetInt("group", 1);
  Preferences::SetInt("group_isDataAssigned", 1);
  // Each line tests one rule: 4294967298 is 2^32 + 2 and leaves 2 as an int, "song" is split at
  // the first equals sign only, "speed" is absent and falls back to the stored 2.5 before the
  // default 1.5, and "group" keeps its stored 1 because it is marked as assigned.
  Start("Snow Mode = TRUE\ncount = 4294967298\nsong = la = la\ngroup = 2\nother = x");
  // Case and spaces don't count in a key.
  EXPECT_TRUE(Get<bool>(RemoteConfigManager::TryGetBool, "SNOWmode"));
  EXPECT_EQ(Get<int>(RemoteConfigManager::TryGetInt, "count"), 2) << "the low 32 bits";
  EXPECT_EQ(Get<float>(RemoteConfigManager::TryGetFloat, "speed"), 2.5f);
  EXPECT_EQ(Get<std::string>(RemoteConfigManager::TryGetString, "song"), "la = la");
  EXPECT_EQ(Get<int>(RemoteConfigManager::TryGetInt, "group"), 1) << "given once and for all";
  EXPECT_THAT(player.errors, ElementsAre());

  // Starts as true to show that a failed call overwrites it. A key of another type fails silently,
  // an unknown key adds an error line.
  bool value = true;
  EXPECT_FALSE(RemoteConfigManager::TryGetBool("song", value, false));
  EXPECT_FALSE(value);
  EXPECT_THAT(player.errors, ElementsAre()) << "of another type: no line";
  EXPECT_FALSE(RemoteConfigManager::TryGetBool("other", value, false));
  EXPECT_EQ(player.errors.size(), 1);
}

TEST_F(RemoteValuesTest, TheFirstUseOfARemoteValueIsToldOnce) {
  Start("Snow Mode = 1");
  EXPECT_TRUE(Get<bool>(RemoteConfigManager::TryGetBool, "Snow Mode"));
  EXPECT_THAT(SentEvents(), Not(HasSubstr("snow")));
  // Both calls ask to be told, yet the event is sent once: the first and the last place where it
  // is found are the same. The plain call before them sent nothing.
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(Get<bool>(RemoteConfigManager::TryGetBool, "Snow Mode", true));
  // Nothing came from the service for this key, so its use isn't told although that was asked for.
  Get<std::string>(RemoteConfigManager::TryGetString, "song", true);  // not from the service
  std::string events = SentEvents();
  EXPECT_THAT(events, HasSubstr(R"("property":"Snow Mode","value":"True")"));
  EXPECT_NE(events.find(R"("event":"snow")"), std::string::npos);
  EXPECT_EQ(events.find(R"("event":"snow")"), events.rfind(R"("event":"snow")"));
  EXPECT_THAT(events, Not(HasSubstr("song")));
}

TEST_F(RemoteValuesTest, AFileWithAMistakeLeavesAllAsItWas) {
  Preferences::SetInt("count", 5);
  // The second line has no equals sign. The good first line is dropped with it, so Snow Mode stays
  // false and "count" keeps the stored 5.
  Start("Snow Mode = 1\nnonsense");
  EXPECT_THAT(player.errors, ElementsAre(HasSubstr("remote_values.txt:2")));
  EXPECT_FALSE(Get<bool>(RemoteConfigManager::TryGetBool, "Snow Mode", true));
  EXPECT_EQ(Get<int>(RemoteConfigManager::TryGetInt, "count"), 5);
  // The unique value is settled by this failed load too, so later runs keep it.
  EXPECT_EQ(Preferences::GetInt("group_isDataAssigned"), 1) << "unique ones stay as they are now";
}

TEST_F(RemoteValuesTest, AValueOfTheWrongTypeStopsThere) {
  // Values are handed out in order until one doesn't fit: Snow Mode is set, "speed" keeps its
  // default, and "late" keeps 1 although the service said 9.
  Start("Snow Mode = 1\nspeed = fast\nlate = 9");
  EXPECT_THAT(player.errors, ElementsAre(HasSubstr("\"fast\"")));
  EXPECT_TRUE(Get<bool>(RemoteConfigManager::TryGetBool, "Snow Mode"));
  EXPECT_EQ(Get<float>(RemoteConfigManager::TryGetFloat, "speed"), 1.5f);
  EXPECT_EQ(Get<int>(RemoteConfigManager::TryGetInt, "late"), 1);
}

TEST_F(RemoteValuesTest, TheFileNamesWhatCanBeSet) {
  // No file is written here; the load itself leaves one, with the known keys as lines that are
  // commented out.
  ASSERT_TRUE(player.LoadScene("TestMain"));
  ASSERT_TRUE(player.WaitUntil(RemoteConfigManager::IsLoadFinished));
  std::string file;
  EXPECT_TRUE(Files::Read("cloud/remote_values.txt", file));
  EXPECT_THAT(file, HasSubstr("\n#georgian_mode = False\n"));
}

TEST_F(RemoteValuesTest, ADeletedInstallationLeavesNothingOfEarlierRuns) {
  for (auto file : {"cloud/events.jsonl", "cloud/crashes.jsonl"}) Files::Write(file, "{}\n");
  RemoteConfigManager::Instance()->DeleteUserData();
  player.Step(2);
  EXPECT_THAT(player.errors, ElementsAre("Deleted User Data"));
  for (auto file : {"cloud/events.jsonl", "cloud/crashes.jsonl"}) EXPECT_FALSE(Files::Exists(file)) << file;
}

TEST_F(RemoteValuesTest, TheRecordOfWhatWasSentForgetsItsOldestLines) {
  std::string old;
  while (old.size() < 1 << 20) old += "{\"old\":1}\n";
  Files::Write("cloud/events.jsonl", old);
  CloudServices::LogEvent("new", {});
  std::string events = SentEvents();
  EXPECT_LT(events.size(), old.size());
  // The cut falls between two lines: what remains begins with a whole one.
  EXPECT_TRUE(events.starts_with("{\"old\":1}\n"));
  EXPECT_NE(events.find("\"new\""), std::string::npos);
}

class SwitchCounter : public Component {
  METHODS(Component, Yes, No)
  void Yes() { ++yes; }
  void No() { ++no; }
  int yes = 0, no = 0;
};
REGISTER_TYPE(SwitchCounter)

TEST_F(RemoteValuesTest, ListenersHearOfTheirSwitch) {
  // The listener exists before the values are loaded, so it has to wait for them and then call
  // exactly one of its two events.
  Ref<SceneObject> object = SceneObject::Create("early");
  Ref<SwitchCounter> counter = object->Add<SwitchCounter>();
  Ref<RemoteListener> listener = object->Add<RemoteListener>();
  listener->remoteID = "snowmode";
  listener->targetValue = true;
  listener->OnValueEquals.Add(counter, &SwitchCounter::Yes);
  listener->OnValueNotEquals.Add(counter, &SwitchCounter::No);
  Start("Snow Mode = 1");
  EXPECT_EQ(counter->yes, 1);
  listener->targetValue = false;
  // Switching it off and on makes it compare again, now with the new target: the value is still
  // true, so the other event is called.
  listener->SetEnabled(false);
  listener->SetEnabled(true);
  EXPECT_EQ(counter->yes, 1);
  EXPECT_EQ(counter->no, 1);
}

// ---- remote tests

class TestFamily : public RemoteTestBase {
  FIELDS(RemoteTestBase)
  std::string applied;

 protected:
  void InitializeTestVariables() override {}
  void SetRemoteTestGroupData() override {
    // The order of the two conditions matters: CanActivateTest reads entry 0, which is there only
    // in a valid group.
    if (IsTestGroupValid() && CanActivateTest()) Activate();
  }
  void ActivateTest() override { applied = GetValidRemoteTestData()[0].Data["look"].AsText(); }
  void SetDefaultValues() override { applied = "default"; }
  bool CanActivateTest() override { return GetValidRemoteTestData()[0].To == TestActivationType::All; }
};
REGISTER_TYPE(TestFamily)

TEST_F(RemoteValuesTest, AFamilyOfTestsNeedsExactlyOneVariant) {
  ASSERT_TRUE(player.LoadScene("RemoteTests"));
  // Good has one variant, as "undefined" counts as none, and its look is used although HasData is
  // false. Twice has two and is reported with both names. Neither value of Bad can be read: one is
  // a list, the other has a number as its Data.
  Start(
      "Good_a = {\"VID\": \"1\", \"To\": \"All\", \"Data\": {\"look\": \"red\"}, \"HasData\": false}\nGood_b = "
      "undefined\n"
      "Twice_a = {}\nTwice_b = {\"VID\": \"2\"}\nBad_a = [1]\nBad_b = {\"Data\": 5}");
  player.Step(5);
  std::vector<Ref<TestFamily>> families = FindAll<TestFamily>();
  std::vector<std::string> applied;
  for (auto& family : families) applied.push_back(family->applied);
  // One entry for each family in the scene; the last three have no single valid variant and fall
  // back.
  EXPECT_THAT(applied, ElementsAre("red", "default", "default", "default"));
  EXPECT_EQ(families[0]->State(), TestActivationState::Active);
  EXPECT_EQ(Preferences::GetInt("remote_test_twice_test_activation_state"), 2);
  EXPECT_THAT(
      SentEvents(),
      HasSubstr(R"("event":"Error_MultipleValueTest","parameters":{"TestVID01":"Twice_a","TestVID11":"Twice_b"})"));
  EXPECT_EQ(player.warnings.size(), 2) << "of the two that can't be read";
}

// ---- experiments

class TestExperiment : public StringExperiment {
 public:
  // Variants are named by their place, "0", "1" and so on, so an expected name is also the number
  // that gets stored. "default" is used when none of them can be.
  explicit TestExperiment(const std::string& name, std::vector<float> weights = {}) {
    SetExperimentParameters(name, {1, "default"});
    for (size_t i = 0; i < weights.size(); ++i) AddVariant({weights[i], std::to_string(i)});
  }
};

TEST(Experiments, AnInstallationKeepsItsVariant) {
  Player player;
  std::map<std::string, int> drawn;
  for (int i = 0; i < 400; ++i)
    ++drawn[TestExperiment("many" + std::to_string(i), {1, 1, 2}).ActiveVariant().VariantID()];
  // Weights 1, 1 and 2 share 400 draws as 100, 100 and 200. The tolerances are about four standard
  // deviations (10 and 8.7), so chance alone will hardly break this. Each draw needs a name of its
  // own, or the stored variant would come back.
  EXPECT_NEAR(drawn["2"], 200, 40);
  EXPECT_NEAR(drawn["0"], 100, 35);

  struct Case {
    const char* name;
    std::vector<float> weights;
    int stored;  // before
    const char* variant;
    int storedAfter;
  };
  // Without any weight the last variant is taken. A stored 1 wins over weights that would draw 2,
  // and a stored number beyond the list gives the default but is left as it was.
  for (auto& [name, weights, stored, variant, storedAfter] :
       std::vector<Case>{{"no weights", {0, 0, 0}, -1, "2", 2},
                         {"no variants", {}, -1, "default", 0},
                         {"kept", {0, 0, 1}, 1, "1", 1},
                         {"too far", {1, 1, 1}, 5, "default", 5}}) {
    if (stored >= 0) Preferences::SetInt(name, stored);
    EXPECT_EQ(TestExperiment(name, weights).ActiveVariant().VariantID(), variant) << name;
    EXPECT_EQ(Preferences::GetInt(name), storedAfter) << name;
  }
  TestExperiment twice("twice", {1});
  // A variant with a name that is already there is not added, and the default isn't in the list
  // either.
  twice.AddVariant({1, "0"});
  EXPECT_EQ(twice.VariantList().size(), 1);
}

TEST(Experiments, TestersChooseAVariantForTheNextStart) {
  Player player;
  // The row with the template stays outside the list, so the dropdowns counted below are the ones
  // made for experiments.
  Ref<SceneObject> list = SceneObject::Create("List"), row = SceneObject::Create("Row");
  Ref<ExperimentEntry> entry = row->Add<ExperimentEntry>();
  entry->_nameLabel = row->Add<Label>();
  entry->_options = row->Add<Dropdown>();
  Ref<ExperimentDebugger> debugger = list->Add<ExperimentDebugger>();
  debugger->_entryTemplate = entry;
  debugger->ContentTransformTR = list->transform;
  TestExperiment experiment("looks", {0, 1, 0});
  experiment.ActiveVariant();
  // Asking twice must not make a second row.
  experiment.ActiveVariant();
  std::vector<Ref<Dropdown>> lists = list->GetAllInChildren<Dropdown>();
  ASSERT_EQ(lists.size(), 1);
  EXPECT_THAT(lists[0]->options, ElementsAre("0", "1", "2"));
  EXPECT_EQ(lists[0]->value, 1);
  lists[0]->SetValue(2);
  // The choice is stored but leaves the running experiment alone; a new object with the same name
  // stands for the next start and takes it up.
  EXPECT_EQ(experiment.ActiveVariant().VariantID(), "1");
  EXPECT_EQ(TestExperiment("looks", {0, 1, 0}).ActiveVariant().VariantID(), "2");
}

TEST(CoreVariables, StartEachRunAtTheirDefault) {
  Player player;
  auto variable = MakeAsset<IntegerVariable>(R"({"type": "IntegerVariable", "_defaultValue": 3})");
  // A second reference to the same asset, to show that the value belongs to the asset and not to
  // the holder.
  Ref<IntegerVariable> sameForAll = variable;
  EXPECT_EQ(variable->Value(), 3);
  variable->SetValue(4);
  // Changes the default but not the current 4; loading the asset again then sets the value to 5.
  variable->SetDefaultValue(5, false);
  EXPECT_EQ(sameForAll->Value(), 4);
  variable->OnLoaded();
  EXPECT_EQ(sameForAll->Value(), 5);
}

}  // namespace lumo
